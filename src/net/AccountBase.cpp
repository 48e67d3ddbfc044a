/*
 * Turns numbered messages from the server into handler calls and stored property values on the
 * player's entity. The number alone decides how the bytes are read, as text, as an unsigned number
 * or as three floats. A value that arrives before its handler may be told is stored silently, and
 * CallPropertyChanges tells it later. Numbers without a case are passed over unread.
 */
#include "net/AccountBase.h"

#include <utility>

void AccountBase::OnRemoteCall(const EntityMethod& method, ByteReader& stream) {
    switch (method.id) {
        case 9: return onDebugEvent(stream.Text());
        case 10: return onLoadingEvent_Protobuf(stream.Text());
        case 11: return onCommonEvent_Protobuf(stream.Text());
        case 12: return onCommonEvent_Protobuf_List(stream.Text());
    }
}

void AccountBase::OnPropertyUpdate(const EntityProperty& property, ByteReader& stream) {
    // The value is read from the stream and stored either way; only the handler call depends on
    // this flag.
    const bool tell = property.IsBase() ? inited : inWorld;
    const auto text = [&](std::string& value, void (AccountBase::*changed)(const std::string&)) {
        const std::string old = std::exchange(value, std::string(stream.Text()));
        if (tell) (this->*changed)(old);
    };
    const auto number = [&](std::uint32_t& value, void (AccountBase::*changed)(std::uint32_t)) {
        const std::uint32_t old = std::exchange(value, stream.Number<std::uint32_t>());
        if (tell) (this->*changed)(old);
    };
    const auto place = [&](std::array<float, 3>& value) {
        for (float& axis : value) axis = stream.Number<float>();
    };
    switch (property.id) {
        case 1: return text(playerName, &AccountBase::onPlayerNameChanged);
        case 2: return number(playerID, &AccountBase::onPlayerIDChanged);
        case 3: return text(avatarUrl, &AccountBase::onAvatarUrlChanged);
        case 9: return number(playerID_cell, &AccountBase::onPlayerID_cellChanged);
        case 10: return text(playerName_cell, &AccountBase::onPlayerName_cellChanged);
        case 11: return text(avatarUrl_cell, &AccountBase::onAvatarUrl_cellChanged);
        case 40000: return place(position);
        case 40001: return place(direction);
    }
}

void AccountBase::CallPropertyChanges() {
    // These numbers are aliases, not the ids of OnPropertyUpdate: playerName is 7 here and 1
    // there. A base property is due only before the entity is in the world, a cell property only
    // once it is, so entering the world does not tell base values twice.
    const auto due = [this](int alias) {
        const EntityProperty& property = *definition->Property(alias);
        return property.IsBase() ? inited && !inWorld : inWorld;
    };
    if (due(3)) onAvatarUrlChanged(avatarUrl);
    if (due(4)) onAvatarUrl_cellChanged(avatarUrl_cell);
    if (due(5)) onPlayerIDChanged(playerID);
    if (due(6)) onPlayerID_cellChanged(playerID_cell);
    if (due(7)) onPlayerNameChanged(playerName);
    if (due(8)) onPlayerName_cellChanged(playerName_cell);
}

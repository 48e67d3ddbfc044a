// The part of the player's entity that follows from the server's definitions: its properties, and the way from numbers to methods.
#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "net/KbeLink.h"

class EntityBaseEntityCall_AccountBase : public EntityCall {
public:
    using EntityCall::EntityCall;
    void reqCommonEvent_Protobuf(std::string_view blob) const { Call("reqCommonEvent_Protobuf", blob); }
    void reqCommonEvent_Protobuf_List(std::string_view blob) const { Call("reqCommonEvent_Protobuf_List", blob); }
    void reqDebugEvent(std::string_view text) const { Call("reqDebugEvent", text); }
    void reqLoadingEvent_Protobuf(std::string_view blob) const { Call("reqLoadingEvent_Protobuf", blob); }
};

class AccountBase : public Entity {
public:
    std::unique_ptr<EntityBaseEntityCall_AccountBase> baseEntityCall;
    std::string avatarUrl, avatarUrl_cell, playerName, playerName_cell;
    std::uint32_t playerID = 0, playerID_cell = 0;

    // With the old value; for a value that came with the entity, with that value, once it has started.
    virtual void onAvatarUrlChanged(const std::string&) {}
    virtual void onAvatarUrl_cellChanged(const std::string&) {}
    virtual void onPlayerIDChanged(std::uint32_t) {}
    virtual void onPlayerID_cellChanged(std::uint32_t) {}
    virtual void onPlayerNameChanged(const std::string&) {}
    virtual void onPlayerName_cellChanged(const std::string&) {}

    virtual void onCommonEvent_Protobuf(std::string_view blob) = 0;
    virtual void onCommonEvent_Protobuf_List(std::string_view blob) = 0;
    virtual void onDebugEvent(std::string_view text) = 0;
    virtual void onLoadingEvent_Protobuf(std::string_view blob) = 0;

    void OnBasePart() override { baseEntityCall = std::make_unique<EntityBaseEntityCall_AccountBase>(*this); }
    void OnPropertyUpdate(const EntityProperty& property, ByteReader& stream) override;
    void CallPropertyChanges() override;
    void OnRemoteCall(const EntityMethod& method, ByteReader& stream) override;
};

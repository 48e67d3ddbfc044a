/*
 * Keeps the composed picture in the player's local data as one text. Save turns the stickers into
 * Json, that into a protobuf message, and its bytes into Base64; Read goes the same way back. Both
 * must agree on the class name and the field names. CheckVersion has to run before the first Read,
 * or data of another version would be parsed.
 */
#include "game/clipart/ClipArtSnapShot.h"

#include "lib/Base64.h"
#include "lib/Log.h"
#include "net/MyProtoBufDataUtils.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr const char *version = "2.6.3", *versionKey = "Player_Prefab_ClipArtVersion", *key = "Player_Prefab_ClipArtSnapShot";
const std::string className = "ProtoBufData.Loacl_Repeated_ClipArtSnapShot";
}  // namespace

void ClipArtSnapShot::CheckVersion() {
    const std::string saved = PlayerPrefabsUtil::GetPlayerData(versionKey);
    // A player with no version entry yet also fails this test: any kept picture is deleted and the
    // version written.
    if (saved == version) return;
    Log::Warning("ClipArtMenu: Clear data of " + (saved.empty() ? "old version" : "version " + saved) + ", set version " + version);
    // Deleted before the new version is written: if the run ends between the two, the next check
    // deletes again instead of taking old data for new.
    PlayerPrefabsUtil::DeletePlayerDataKey(key);
    PlayerPrefabsUtil::SavePlayerData(versionKey, version);
}

// An empty list is written too, so a cleared canvas stays cleared.
void ClipArtSnapShot::Save(const std::vector<StickerSnapShot>& stickers) {
    Json list = Json::array();
    for (const StickerSnapShot& one : stickers)
        list.push(Json::object({{"id", one.id}, {"type", static_cast<int>(one.type)}, {"x", one.position.x}, {"y", one.position.y}, {"w", one.size.x},
                                {"h", one.size.y}, {"roteZ", one.roteZ}, {"flipX", one.flipX}}));
    const IMessage message = MyProtoBufDataUtils::JsonToIMessageWithName(Json::object({{"ls", list}}), className);
    PlayerPrefabsUtil::SavePlayerData(key, Base64::Encode(MyProtoBufDataUtils::IMessageSerialize(message)));
}

std::vector<StickerSnapShot> ClipArtSnapShot::Read() {
    std::vector<StickerSnapShot> stickers;
    const std::string text = PlayerPrefabsUtil::GetPlayerData(key);
    if (text.empty()) return stickers;
    try {
        const IMessage picture = MyProtoBufDataUtils::IMessageDeserializeFromBase64(text, className);
        for (const Json& one : picture.json["ls"]) {
            const auto number = [&one](const char* name) { return static_cast<float>(one[name].f64()); };
            // Kind and id aren't checked here; LoadSnapShot drops those that the table doesn't
            // know.
            stickers.push_back({static_cast<StickerType>(one["type"].i32()), one["id"].i32(), {number("x"), number("y")}, {number("w"), number("h")}, number("roteZ"), one["flipX"].boolean()});
        }
    } catch (const std::exception& error) {
        Log::Warning("ClipArtMenu: the saved picture can't be read: " + std::string(error.what()));
        // Stickers read before the error go as well, so a damaged picture comes back empty, not in
        // part.
        stickers.clear();
    }
    return stickers;
}

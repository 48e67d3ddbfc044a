// The stickers: of pictures that players compose themselves, by kind, and of the guild's chat.
//
// Who keeps a picture names its stickers by kind and place in the list: new ones come at the end, and none ever goes.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/DateUtils.h"
#include "data/GameDataManager.h"
#include "engine/Sprite.h"

enum class StickerType { None = 0, Cat, Furn, GardenDeco, Prop, Title, HeadFrame };

struct StickerConfig : BaseTimeChecker {
    std::string id, refId;                       // a cat's number or an item's id; its kind
    explicit StickerConfig(const Json& row);     // throws for a time that is none
    bool IsContain() const;                      // the player has what it shows
    int GetGardenDecoId() const;                 // 1 for all that doesn't stand in gardens
    SpritePtr GetPicture() const;                // of a cat, its face
};

struct ChatStickersConfig {
    std::string refId;
    int resId = 0;                               // its picture among ResType::ChatStickersDir
};

class StickerLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Sticker;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const StickerConfig* GetStickerConfig(StickerType type, int index) const;  // null: there is none
    int GetStickerTotalCount(StickerType type) const;                          // with those that are over
    const std::vector<ChatStickersConfig>& GetChatStickerConfigs() const { return chatStickers; }
    std::string GetChatStickerResId(int index) const;  // the picture's key: the first one's where there is none, "" without any

private:
    std::map<StickerType, std::vector<StickerConfig>> stickerType;
    std::vector<ChatStickersConfig> chatStickers;
};

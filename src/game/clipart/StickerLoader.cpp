/*
 * Loads the sticker table and answers what a sticker is, whether the player has it and which
 * picture stands for it. Each kind has its own list, and a sticker is addressed by its kind and
 * its place there. A row's refId holds the number of its kind and decides how its id is read: as a
 * cat or as an item. A second, separate list serves the chat stickers.
 */
#include "game/clipart/StickerLoader.h"

#include <cstdlib>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "data/ResManager.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/tables/ContentCheck.h"

using MyJsonUtils::ParseInt;
using MyJsonUtils::readString;

StickerConfig::StickerConfig(const Json& row)
    : BaseTimeChecker(readString(row, "start"), readString(row, "end")), id(readString(row, "id")), refId(readString(row, "refId")) {}

bool StickerConfig::IsContain() const {
    if (ParseInt(refId) == static_cast<int>(StickerType::Cat)) return Data<PlayerCatsData>().UnlockedCatContainCat(std::atoi(id.c_str()));
    return Data<ItemPlayerData>().IsFindItem(id);
}
int StickerConfig::GetGardenDecoId() const {
    // Takes the number behind the first underscore: "30_12" gives 12. Without one, npos + 1 wraps
    // to 0 and the whole id is parsed. Other kinds get 1, so callers check the kind as well.
    return ParseInt(refId) == static_cast<int>(StickerType::GardenDeco) ? ParseInt(id.substr(id.find('_') + 1)) : 1;
}
SpritePtr StickerConfig::GetPicture() const {
    const auto type = static_cast<StickerType>(ParseInt(refId));
    // Cats are answered first, because their ids are not looked up in the bonus table; any other
    // id that this table lacks gives null.
    if (type == StickerType::Cat) return ItemPictures::GetCatFaceByCatId(id);
    if (!Table<AdvBonusLoader>().Find(id)) return nullptr;
    if (type == StickerType::HeadFrame) return ItemPictures::GetAvaterSpriteById(id);
    return type == StickerType::Furn ? ItemPictures::GetFurnSpriteByItemId(id) : ItemPictures::GetAdvBonusSpriteById(id);
}

void StickerLoader::LoadGameObjectData(const Json& data) {
    // Cleared first, so that loading again doesn't double the rows. Pointers handed out by
    // GetStickerConfig end here.
    stickerType.clear();
    chatStickers.clear();
    // The order of the rows matters: saved pictures keep a sticker's place in its list, so a row
    // put in between would turn later ones into others.
    for (const auto& [kind, rows] : Rows(data, "stickerType").members())
        for (const Json& row : rows["sticker"]) stickerType[static_cast<StickerType>(ParseInt(kind))].emplace_back(row);
    for (const Json& row : Rows(data, "chatStickers")) chatStickers.push_back({readString(row, "refId"), MyJsonUtils::readInt(row, "resId")});
}
void StickerLoader::Check(const ContentCheck& check) const {
    for (const auto& [kind, stickers] : stickerType)
        for (const StickerConfig& sticker : stickers) {
            if (kind == StickerType::Cat) check.Cat("Sticker", ParseInt(sticker.id));
            else check.Item("Sticker", sticker.id);
        }
    for (const ChatStickersConfig& sticker : chatStickers) check.Picture("Sticker", "ChatStickersDir/" + std::to_string(sticker.resId));
}

const StickerConfig* StickerLoader::GetStickerConfig(StickerType type, int index) const {
    // A kind without rows counts 0, so no index passes and at() isn't reached for it.
    return index >= 0 && index < GetStickerTotalCount(type) ? &stickerType.at(type)[index] : nullptr;
}
int StickerLoader::GetStickerTotalCount(StickerType type) const {
    const auto stickers = stickerType.find(type);
    return stickers == stickerType.end() ? 0 : static_cast<int>(stickers->second.size());
}
std::string StickerLoader::GetChatStickerResId(int index) const {
    if (chatStickers.empty()) return "";
    // Any index out of range falls back to the first: with three stickers, both -1 and 7 give
    // number 0.
    const auto known = index >= 0 && static_cast<std::size_t>(index) < chatStickers.size() ? static_cast<std::size_t>(index) : 0;
    return std::to_string(chatStickers[known].resId);
}

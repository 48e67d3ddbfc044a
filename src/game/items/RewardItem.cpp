/*
 * Turns reward texts into values and back, and finds what a display says of them. The constructor
 * parses; GetRewardStr writes items and cats again. Pictures, names and counts come from
 * KnownLook, which asks the loaded tables, and GetLook puts a placeholder where that finds no
 * picture, so the cards and lists built on it need no case for unknown ids. The last part reads
 * and writes whole lists, and draws from them by id and weight.
 */
#include "game/items/RewardItem.h"

#include <stdexcept>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Graphic.h"
#include "engine/Text.h"
#include "game/building/HotelLevelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "lib/Log.h"
#include "ui/menus/UIConstant.h"

RewardItem::RewardItem(const std::string& text) : rewardItemWeight(1) {
    const std::vector<std::string> parts = MyStringUtil::Split(text, '@');
    if (parts.size() > 1) rewardItemWeight = MyJsonUtils::ParseFloat(parts[1]);
    // The weight is cut off before the split at "#", or it would stick to the last field. Without
    // "@" find returns npos and substr keeps the whole text.
    const std::string body = text.substr(0, text.find('@'));
    const std::vector<std::string> fields = MyStringUtil::Split(body, '#');
    const auto field = [&](std::size_t i) {
        if (i >= fields.size()) throw std::runtime_error("\"" + text + "\" is no whole reward");
        return fields[i];
    };
    rewardType = static_cast<RewardType>(MyJsonUtils::ParseInt(field(0)));
    switch (rewardType) {
        // Returns before an id is asked for, so "2" alone is a valid text.
        case RewardType::CatCloness: return;
        case RewardType::Item: rewardItemNum = MyJsonUtils::ParseInt(field(2)); break;
        // The count is optional here: "4#12" leaves 0, which means the whole cat, while "4#12#30"
        // means thirty pieces. An item without a count throws instead.
        case RewardType::CatPiece: rewardItemNum = fields.size() > 2 ? MyJsonUtils::ParseInt(fields[2]) : 0; break;
        case RewardType::CookBook: rewardItemNum = 1; break;
        case RewardType::PerDeco:
        case RewardType::HotelOutSide:
        case RewardType::HotelBuilding: break;
        // An unknown type such as 3 does not throw, so the rest of its list can still be read. The
        // number is kept and the id stays empty; GetLook then shows the placeholder.
        default: Log::Warning("发现残留的未知奖励！，请检查策划表！sourceStr:" + body); return;
    }
    rewardItemID = field(1);
}

// A cat's count below 1 is left out, and the constructor reads that back as 0, the whole cat. An
// item's count is written even when it is 0.
std::string RewardItem::GetRewardStr() const {
    const std::string count = "#" + std::to_string(rewardItemNum);
    if (rewardType == RewardType::Item) return "1#" + rewardItemID + count;
    if (rewardType == RewardType::CatPiece) return "4#" + rewardItemID + (rewardItemNum < 1 ? "" : count);
    return "";
}

// --- displays ---

namespace {
// By number: ids come from servers too.
int NumberOf(const std::string& id) { return id == "0" || MyStringUtil::IsStrPositiveInteger(id) ? MyJsonUtils::ParseInt(id) : -1; }

// Null when the table is not there, or has no such cat. An id that is no number is looked up as -1
// instead of being parsed.
const CatInfo_BaseInfo* CatOf(const std::string& id) {
    const auto* cats = FindTable<CatsInfoLoader>();
    return cats ? cats->GetBaseInfo(NumberOf(id)) : nullptr;
}
const Item* Catalogued(const std::string& id) {
    const auto* catalogue = FindTable<AdvBonusLoader>();
    return catalogue ? catalogue->Find(id) : nullptr;
}

// A skin that the table lacks still gets a general name, so the caller needs no null check.
std::string SkinName(const RewardItem& reward) {
    const auto* table = FindTable<HotelLevelLoader>();
    const HotelItemData* skin = table ? table->SkinOf(reward) : nullptr;
    return skin ? skin->name : "新旅馆外观";
}
// The thousands say what it decorates: the sky, the street, the mailbox, the cats' house.
SpritePtr OutSidePicture(int id) {
    constexpr ResType kinds[] = {ResType::HotelOutsideIcon, ResType::HotelStreetIcon, ResType::HotelMailBoxIcon, ResType::HotelDormIcon};
    // Sky ids are first checked against the icons and then shown with a picture from SkyIcon. If
    // the icon is missing, the line below asks for it again and returns its null.
    if (id >= 0 && id < 1000 && ResManager::GetSprite(kinds[0], id)) return Pictures::Find("SkyIcon/" + std::to_string(id));
    // 2015 gives kinds[2], the mailbox, and picture 15. The range check keeps the index within the
    // four kinds and also turns away the -1 of an id that is no number.
    return id >= 0 && id < 4000 ? ResManager::GetSprite(kinds[id / 1000], id % 1000) : nullptr;
}
}  // namespace

const Item* RewardItem::GetRwdItem() const { return rewardType == RewardType::Item ? Catalogued(rewardItemID) : nullptr; }
int RewardItem::GetCatId() const {
    if (rewardType != RewardType::CatPiece) throw std::runtime_error("解析奖励错误");
    return MyJsonUtils::ParseInt(rewardItemID);
}
const CatInfo_BaseInfo* RewardItem::Cat() const { return rewardType == RewardType::CatPiece ? CatOf(rewardItemID) : nullptr; }

// Only a missing icon counts as unknown. A name that was found survives beside the placeholder
// picture, and the count is shown only above 1.
RewardLook RewardItem::GetLook() const {
    RewardLook look = KnownLook();
    if (look.icon) return look;
    Log::Warning("a reward without a look: " + std::to_string(static_cast<int>(rewardType)) + "#" + rewardItemID);
    return {Pictures::Find("ui/unknown"), look.name.empty() ? "神秘礼物" : look.name, rewardItemNum > 1 ? std::to_string(rewardItemNum) : ""};
}
// An empty look, or one without an icon, tells GetLook to step in. The catalogue is asked for
// every type, since a cookbook takes its dish's name from there; the cases that need the item
// check it for null themselves.
RewardLook RewardItem::KnownLook() const {
    const Item* item = Catalogued(rewardItemID);
    const std::string count = std::to_string(rewardItemNum);
    switch (rewardType) {
        case RewardType::Item:
            if (!item) return {};
            return {ResManager::GetSprite(ResType::Item_AdvBonus, item->resId), item->name, count};
        case RewardType::PerDeco:
            if (!item) return {};
            // Avatars have pictures of their own, found by the reward's id; the other decorations
            // use the resId of the catalogue.
            return {item->itemType == ItemType::Avatar ? ItemPictures::GetAvaterSpriteById(rewardItemID) : ResManager::GetSprite(ResType::Item_AdvBonus, item->resId),
                    item->itemType == ItemType::TapEffect ? "点击特效" : item->name, ""};
        case RewardType::CatPiece:
            if (!Cat()) return {};
            // The whole cat shows its bare name and no count; pieces get "碎片" behind the name and
            // their number.
            return {ResManager::GetSprite(ResType::Cat_Face, Cat()->resID), Cat()->name + (IsWholeCat() ? "" : "碎片"), IsWholeCat() ? "" : count};
        case RewardType::CookBook: return {Pictures::Find("ui/recipe"), item ? item->name + "菜谱" : "新菜谱", ""};
        case RewardType::CatCloness: return {Pictures::Find("ui/heart"), "猫咪好感度", rewardItemNum > 0 ? count : ""};
        case RewardType::CustomCloness: return {Pictures::Find("ui/heart"), "客人好感度", rewardItemNum > 0 ? count : ""};
        case RewardType::HotelOutSide: return {OutSidePicture(NumberOf(rewardItemID)), SkinName(*this), ""};
        case RewardType::HotelBuilding: return {ResManager::GetSprite(ResType::HotelBuildingIcon, rewardItemID), SkinName(*this), ""};
    }
    return {};
}

// For pieces this is the cat's bare name, unlike the look's, so that GetRwdDes can add "碎片" itself
// without doubling it.
std::string RewardItem::GetRwdItemName() const { return Cat() ? Cat()->name : GetLook().name; }
std::string RewardItem::GetRwdItemDesc() const {
    if (const auto* cat = Cat()) return cat->meetDescribe;
    switch (rewardType) {
        case RewardType::CookBook: return "学会它，厨房就能多做一道菜。";
        case RewardType::CatCloness:
        case RewardType::CustomCloness: return "和你更亲近了一点点。";
        case RewardType::HotelOutSide:
        case RewardType::HotelBuilding: return "给旅馆换上一身新打扮。";
        default: break;
    }
    // Items and decorations arrive here, and also cats that the table lacks; what the catalogue
    // lacks has an empty text.
    const Item* item = Catalogued(rewardItemID);
    return item ? item->detail : "";
}
std::string RewardItem::GetRwdDes() const {
    const std::string name = GetRwdItemName(), count = std::to_string(rewardItemNum);
    if (rewardType == RewardType::CatPiece) return IsWholeCat() ? "“" + name + "”" : count + " x “" + name + "”碎片";
    // An item always tells its number, even "1 x"; other kinds only above 1, since decorations and
    // skins are read with a count of 0.
    return rewardType == RewardType::Item || rewardItemNum > 1 ? count + " x " + name : name;
}
std::string RewardItem::GetDecorationKind() const {
    const Item* item = rewardType == RewardType::PerDeco ? Catalogued(rewardItemID) : nullptr;
    if (!item) return "";
    switch (item->itemType) {
        case ItemType::AvatarFrame: return "头像框";
        case ItemType::Avatar: return "头像";
        case ItemType::PlayerTitle: return "头衔";
        case ItemType::TapEffect: return "点击特效";
        default: return item->name;
    }
}

// Works on any card: children that it lacks are skipped. An empty count clears the text, so a
// reused card keeps no old number.
void RewardItem::ShowOn(GameObject& card) const {
    const RewardLook look = GetLook();
    if (Image* icon = card.Find<Image>("Icon")) icon->SetSprite(look.icon);
    if (Text* name = card.Find<Text>("Desc")) name->SetText(look.name);
    if (Text* count = card.Find<Text>("Count")) count->SetText(look.count.empty() ? "" : "x" + look.count);
}
void RewardItem::SetRwdItemSprite(Image& image, bool needScale) const {
    image.SetSprite(GetLook().icon);
    const bool cat = rewardType == RewardType::CatPiece || rewardType == RewardType::CatCloness;
    // The scale is written for both cases, so an image that showed a cat before goes back to 1 for
    // the next reward.
    if (needScale) image.Object().SetLocalScale(cat ? 1.7f : 1.0f);
}
Vec2 RewardItem::GetRwdItemIconSize() const {
    const Item* item = GetRwdItem();
    return item && item->itemType == ItemType::Gift ? Vec2{40, 40} : Vec2{55, 55};
}

void RewardItem::OnClick() const {
    switch (rewardType) {
        case RewardType::Item:
        case RewardType::PerDeco: SceneManager::GetInstance().PushUIPanel("CommonItemInfoView", {rewardItemID}); return;
        case RewardType::CatPiece: SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Box_CatPreview, {rewardItemID}); return;
        case RewardType::CatCloness: SceneManager::GetInstance().ShowCommonLineTip("猫咪和你更亲近啦~"); return;
        default: return;
    }
}

std::vector<RewardItem> RewardItemConfig::GetRwdList(const Json& array) { return MyJsonUtils::ReadRewardItemList(array); }
std::string RewardItemConfig::GetString(const std::vector<RewardItem>& list) {
    std::string text;
    for (const RewardItem& reward : list) {
        const RewardLook look = reward.GetLook();
        // Uncounted rewards are written as one: a whole cat becomes "1x" and its name. The
        // separator goes before each entry but the first.
        text += (text.empty() ? "" : "、") + (look.count.empty() ? "1" : look.count) + "x" + look.name;
    }
    return text;
}

// --- reads, texts, draws ---

RewardItem MyJsonUtils::ReadRewardItem(const Json& object, const std::string& key) { return RewardItem(readString(object, key)); }
RewardItem CommonUtils::readRewardItem(const Json& object, const std::string& key) { return MyJsonUtils::ReadRewardItem(object, key); }
std::vector<RewardItem> MyJsonUtils::ReadRewardItemList(const Json& object, const std::string& key) { return ReadRewardItemList(object[key]); }
std::vector<RewardItem> MyJsonUtils::ReadRewardItemList(const Json& array) {
    std::vector<RewardItem> rewards;
    // Each text goes through the parsing constructor, so one malformed entry throws and no list is
    // returned.
    for (const std::string& text : ReadStringList(array)) rewards.emplace_back(text);
    return rewards;
}
Json MyJsonUtils::RewardItemListToJsonArray(const std::vector<RewardItem>& list) {
    Json array = Json::array();
    // One entry per reward, in the same order; a kind that has no text leaves an empty string in
    // its place.
    for (const RewardItem& reward : list) array.push(reward.GetRewardStr());
    return array;
}
std::vector<std::string> MyStringUtil::RewardList2StringList(const std::vector<RewardItem>& rewards) {
    std::vector<std::string> texts;
    for (const RewardItem& reward : rewards) texts.push_back(reward.GetRewardStr());
    return texts;
}

// Takes entries out of its own copy of the list, so none is drawn twice and the caller's list
// stays whole. Asking for 10 out of 3 entries gives all 3. The weights have no say in which entry
// is drawn: they are the amounts, so two drawn entries of one id with 2 and 3 add up to 5.
OrderedMap<std::string, int> DoRandomUtils::ChooseAimTypeItem(std::vector<RewardItem> list, int typeAmount) {
    OrderedMap<std::string, int> chosen;
    for (; typeAmount > 0 && !list.empty(); --typeAmount) {
        const auto one = list.begin() + Random::Range(0, static_cast<int>(list.size()));
        // The cast drops the fraction: a weight of 2.9 counts as 2.
        chosen[one->rewardItemID] += static_cast<int>(one->rewardItemWeight);
        list.erase(one);
    }
    return chosen;
}
// Here the weights are weights for the draw: one id listed with 1 and again with 2 enters it once,
// with 3.
std::vector<std::string> DoRandomUtils::ChooseItemsRandomly(const std::vector<RewardItem>& list, int totalAmount) {
    OrderedMap<std::string, float> weights;
    for (const RewardItem& reward : list) weights[reward.rewardItemID] += reward.rewardItemWeight;
    return DrawIds(weights, totalAmount);
}

/*
 * Holds the player's item counts and the marks of what is new, and sends the requests that change
 * the bag. AddItem and ReduceItem only ask; a reply then reaches Apply, which hands its list to
 * ReplaceItemList and on to SetTotals. SetTotals writes totals, not differences, passes money on
 * to the currency module and marks items met for the first time; after that OnModifySuccess tells
 * the listeners. An entry at 0 still means that the item is known, so entries are kept when the
 * counts are zeroed. The marks live in a list of their own, saved on the device when they change.
 */
#include "game/items/ItemPlayerData.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/messages/MessageManager.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr int ReqAddItem = 2602, ReqReduceItem = 2603;
// IsFurnSuitCollected compares with 8, so it has to change together with this.
constexpr int suitPieces = 9;

// atoi stops at the underscore, so "6_21" gives type 6; an id without a leading number gives 0.
ItemType TypeOf(const std::string& itemID) { return static_cast<ItemType>(std::atoi(itemID.c_str())); }

// Food for the kitchen, furniture and the like come in numbers: only what is worth a look is marked.
bool IsMarkedNew(ItemType type) {
    switch (type) {
        case ItemType::Money: case ItemType::FoodMat: case ItemType::Furniture: case ItemType::Material: case ItemType::Head:
        case ItemType::CollectGameItem: case ItemType::SoundPack: case ItemType::GiftPack: case ItemType::Coupon: return false;
        // A type not named above is marked, so a newly added type gets marks unless it is listed
        // there.
        default: return true;
    }
}

// The same four types that IsUserProfileHasNewGet asks about; the two have to change together.
bool IsOfTheProfile(ItemType type) {
    return type == ItemType::AvatarFrame || type == ItemType::Avatar || type == ItemType::PlayerTitle || type == ItemType::TapEffect;
}

// Throws instead of giving null, so callers can use the result at once.
CurrencyPlayerData& Purse() {
    if (auto* purse = FindData<CurrencyPlayerData>()) return *purse;
    throw std::runtime_error("there is no currency module");
}
const AdvBonusLoader& Catalogue() {
    if (const auto* catalogue = FindTable<AdvBonusLoader>()) return *catalogue;
    throw std::runtime_error("there is no item catalogue");
}

// The usage goes out as its number in text, None as "-1". Putting a value in the middle of
// ItemUsage would change what the later ones send.
Json Change(int type, ItemUsage src, const Json& list) {
    return Json::object({{"type", type}, {"src", std::to_string(static_cast<int>(src))}, {"itemList", list}});
}

ItemPlayerData::Counts Merged(const ItemPlayerData& bag, std::initializer_list<ItemType> types) {
    ItemPlayerData::Counts merged;
    // The first type that holds an id decides its count; a later one adds nothing to it.
    for (const ItemType type : types)
        if (const auto* counts = bag.GetItemDict(type))
            for (const auto& [itemID, count] : *counts)
                if (!merged.Contains(itemID)) merged.Set(itemID, count);
    return merged;
}
}  // namespace

void ItemPlayerData::InitData() {
    for (const int event : {ReqAddItem, ReqReduceItem})
        QEventSystem::GetInstance().Register(event, this, [this](int key, const Json& reply) { Apply(reply, key == ReqAddItem); });
    ReadLocalItemNewGetData();
    LastAmountUpdateKey = 0;
}

// Writes past SetTotals on purpose of the result: a snapshot marks nothing as new and sends no
// events of its own.
void ItemPlayerData::ToRead(const Json& snapshot) {
    for (const auto& [type, totals] : MyJsonUtils::GetItemFromServerItemData(snapshot["itemPlayerData"]))
        for (const auto& [itemID, count] : totals) allItemDict[type].Set(itemID, count);
}

void ItemPlayerData::ReconnectionRead(const Json& snapshot) {
    // What the snapshot leaves out must end at 0. The entries stay, or SetTotals would take the
    // next gain of an old item for its first and mark it new.
    for (auto& [type, counts] : allItemDict)
        for (auto& [itemID, count] : counts) count = 0;
    ToRead(snapshot);
    // Decorations were zeroed with the rest and come back from a list of their own.
    ReplacePerDecoItemList(snapshot["perDecoPD"]["unlocked"]);
    // Sent once, after both parts, so listeners read finished counts.
    OnModifySuccess();
}

// --- requests ---

bool ItemPlayerData::AllMoney(const Counts& items) const {
    // An id the catalogue lacks counts as not money, which sends the whole list down the item
    // path.
    return std::all_of(items.begin(), items.end(), [](const auto& entry) {
        const Item* item = Catalogue().GetItem(entry.first);
        return item && item->itemType == ItemType::Money;
    });
}

ItemPlayerData::Entries ItemPlayerData::AddItem(const Counts& items, ItemUsage src, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage,
                                                bool isShowUpMenu) {
    const Json list = MyJsonUtils::GetServerJsonArrayFromItem(items);
    if (list.empty()) return {};
    // Raised when the request is made, before any reply, so it says nothing of success. An empty
    // list has already returned.
    Gains.Raise(items);
    Entries entries;
    if (AllMoney(items)) {
        // Each currency gets its own request and its own copy of both callbacks, so with two
        // currencies success can run twice. That is why they are not moved here, as they are
        // below.
        for (const auto& [itemID, count] : items)
            entries.push_back(Purse().AddCurrency(static_cast<CurrencyKind>(Catalogue().GetItem(itemID)->id), count, owner, success, fail, isMergetMessage, isShowUpMenu));
        return entries;
    }
    return {GameKbeManager::GetInstance().ReqMsg(Change(602, src, list), isMergetMessage, owner, std::move(success), std::move(fail), isShowUpMenu)};
}
ItemPlayerData::Entries ItemPlayerData::AddItem(const std::string& itemID, int num, ItemUsage src, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage) {
    Counts one;
    one.Set(itemID, num);
    return AddItem(one, src, owner, std::move(success), std::move(fail), isMergetMessage);
}
ItemPlayerData::Entries ItemPlayerData::AddItem(const std::vector<RewardItem>& rewards, ItemUsage src, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage) {
    Counts sums;
    // Repeated ids are added up: rewards of 3 and 2 of one item go out as a single entry of 5.
    for (const RewardItem& reward : rewards) sums[reward.rewardItemID] += reward.rewardItemNum;
    return AddItem(sums, src, owner, std::move(success), std::move(fail), isMergetMessage);
}

void ItemPlayerData::AddItemList(const std::vector<ItemData>& items, ItemUsage src) {
    // AddItem takes the currency path only when the whole list is money, so the two are parted
    // first. If one half is empty, AddItem returns without a request for it.
    Counts money, others;
    for (const ItemData& one : items) (one.item->itemType == ItemType::Money ? money : others)[one.item->itemID] += one.num;
    AddItem(others, src, this);
    AddItem(money, src, this);
}

ItemPlayerData::Entries ItemPlayerData::ReduceItem(const Counts& items, ItemUsage src, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage,
                                                   bool isShowUpMenu) {
    const Json list = MyJsonUtils::GetServerJsonArrayFromItem(items);
    if (list.empty()) return {};
    if (AllMoney(items)) {
        // AddItem loops over several currencies, but here they are refused as a whole: nothing is
        // sent, and neither callback runs.
        if (items.Size() > 1) {
            Log::Error("暂不支持同时处理多条金币修改！ count:" + std::to_string(items.Size()));
            return {};
        }
        const auto& [itemID, count] = *items.begin();
        return {Purse().ReduceCurrency(static_cast<CurrencyKind>(Catalogue().GetItem(itemID)->id), count, owner, std::move(success), std::move(fail), isMergetMessage, isShowUpMenu)};
    }
    return {GameKbeManager::GetInstance().ReqMsg(Change(603, src, list), isMergetMessage, owner, std::move(success), std::move(fail), isShowUpMenu)};
}
ItemPlayerData::Entries ItemPlayerData::UseItem(const std::string& itemID, int num, ItemUsage src, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage) {
    Counts one;
    one.Set(itemID, num);
    return ReduceItem(one, src, owner, std::move(success), std::move(fail), isMergetMessage);
}

void ItemPlayerData::Req_UseGiftPack(const std::string& itemID, const Owner& owner, std::function<void()> success) {
    // The content of the reply is dropped, and success may be left empty.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 604}, {"item", itemID}}), owner, [success = std::move(success)](const Json&) {
        if (success) success();
    });
}

// --- queries ---

int ItemPlayerData::GetItemAmount(const std::string& itemID) const {
    // An id has the form type_number; without the underscore the answer is 0, not an error.
    if (itemID.find('_') == std::string::npos) return 0;
    // The currency module is asked for these three, not the bag's own entries. Other ids fall
    // through to the dictionary.
    if (itemID == Const::GoldId) return Purse().GetCurrency(CurrencyKind::Gold);
    if (itemID == Const::CrystalId) return Purse().GetCurrency(CurrencyKind::Crystal);
    if (itemID == Const::SnapperId) return Purse().GetCurrency(CurrencyKind::Snapper);
    return GetItemAmount(TypeOf(itemID), itemID);
}
int ItemPlayerData::GetItemAmount(ItemType type, const std::string& itemID) const {
    const Counts* counts = GetItemDict(type);
    // A missing type, a missing entry and a count of 0 all answer 0; IsFindItem tells whether
    // there is an entry.
    const int* count = counts ? counts->Find(itemID) : nullptr;
    return count ? *count : 0;
}
int ItemPlayerData::GetItemAmount_Type(ItemType type) const {
    int sum = 0;
    if (const Counts* counts = GetItemDict(type))
        for (const auto& [itemID, count] : *counts) sum += count;
    return sum;
}
bool ItemPlayerData::IsFindItem(const std::string& itemID) const {
    if (itemID.find('_') == std::string::npos) return false;
    const Counts* counts = GetItemDict(TypeOf(itemID));
    // Money counts as known even without an entry here.
    return TypeOf(itemID) == ItemType::Money || (counts && counts->Contains(itemID));
}
bool ItemPlayerData::IsHaveItem(const std::vector<RewardItem>& rewards) const {
    return std::all_of(rewards.begin(), rewards.end(), [this](const RewardItem& reward) { return GetItemAmount(reward.rewardItemID) >= reward.rewardItemNum; });
}
ItemPlayerData::Counts ItemPlayerData::GetAllAdvItem() const { return Merged(*this, {ItemType::Collection, ItemType::FoodMat, ItemType::Basic, ItemType::Tickets}); }
ItemPlayerData::Counts ItemPlayerData::GetFoodMaterialsItem() const { return Merged(*this, {ItemType::FoodMat, ItemType::Basic}); }
// Counts furniture ids, not pieces: five of the same chair count once.
int ItemPlayerData::GetTotalDecoTypeCount() const {
    const Counts* furniture = GetItemDict(ItemType::Furniture);
    return furniture ? static_cast<int>(furniture->Size()) : 0;
}

// --- replies ---

void ItemPlayerData::Apply(const Json& reply, bool isAdd) {
    const std::string name = isAdd ? "ItemPlayerData::ReqAddItem" : "ItemPlayerData::ReqReduceItem";
    // Goes out before the state is tested and the counts are written, so a listener gets the raw
    // reply and still reads the old amounts.
    QEventSystem::GetInstance().Send(isAdd ? ClientMessageConst::itemAddSuccess : ClientMessageConst::itemReduceSuccess, reply);
    if (const int state = reply["state"].i32(); state != 1) return Log::Warning(name + " , state = " + std::to_string(state) + ", fail!");
    // A reply with refreshTime is only logged; its totals are not written.
    if (reply.has("refreshTime")) return Log::Warning(name + ",This Is A ReSend Message");
    const int key = reply["key"].i32();
    if (key != 0 && key < LastAmountUpdateKey) Log::Warning(name + ",This Is A OutDate Message");
    LastAmountUpdateKey = key;
    ReplaceItemList(reply["itemList"]);
}

void ItemPlayerData::ReplaceItemList(const Json& itemList) {
    // The types are all written before the one OnModifySuccess, so its listeners don't see half a
    // reply.
    for (const auto& [type, totals] : MyJsonUtils::GetItemFromServerItemData(itemList)) SetTotals(type, totals, true);
    OnModifySuccess();
}

void ItemPlayerData::SetTotals(ItemType type, const Counts& totals, bool marks) {
    Counts& counts = allItemDict[type];
    for (const auto& [itemID, count] : totals) {
        // Sent before the count is stored, so a listener asking for the amount still gets the old
        // one.
        if (type == ItemType::FoodProduct && count == 0) QEventSystem::GetInstance().Send(ClientMessageConst::ProductSoldOut, Json::object({{"pdList", itemID}}));
        // Has to be asked before Set, which creates the entry. An item that fell to 0 keeps its
        // entry and is not marked again when it comes back.
        const bool first = !counts.Contains(itemID);
        counts.Set(itemID, count);
        // Steps over a one-digit type and the underscore, so an id ending in _3 after one digit
        // gives currency 3.
        if (type == ItemType::Money) Purse().SetupCurrency(static_cast<CurrencyKind>(std::atoi(itemID.c_str() + 2)), count);
        // marks is false when ReplacePerDecoItemList restores decorations, so those light no dot
        // and get no mark.
        if (first && marks && IsOfTheProfile(type)) MessageManager::GetInstance().AddRedDotMessageKey(RD_16(), 0);
        if (first && marks && IsMarkedNew(type)) AddAndSaveLocalItemNewGetData(itemID);
        if (itemID == Const::CatLotTicketId) QEventSystem::GetInstance().Send(ClientMessageConst::LotteryTicketModified);
    }
    // Once for the whole list, when each currency in it has been set.
    if (type == ItemType::Money) Purse().DoAfterCurrencyModify();
}

void ItemPlayerData::OnModifySuccess() {
    QEventSystem::GetInstance().Send(ClientMessageConst::itemModifySuccess);
    ModifySuccess.Raise();
}

void ItemPlayerData::allItemDictClear() {
    // Unlike the zeroing on reconnection this drops the entries, so SetTotals meets each item as a
    // first one again. The marks are left alone.
    for (auto& [type, counts] : allItemDict) counts.Clear();
}

// --- what is new ---

bool ItemPlayerData::IsItemNewGet(const std::string& itemID) const {
    const int* flag = itemNewGetList.Find(itemID);
    return flag && *flag == 1;
}
bool ItemPlayerData::IsItemTypeHasNewGet(const std::vector<ItemType>& types) const {
    return std::any_of(itemNewGetList.begin(), itemNewGetList.end(), [&](const auto& entry) {
        return entry.second == 1 && std::find(types.begin(), types.end(), TypeOf(entry.first)) != types.end();
    });
}
bool ItemPlayerData::IsAvatarHasNewGet() const {
    // Goes by the catalogue's list of avatars, so a marked avatar that is not in it doesn't count.
    const std::vector<std::string>& offered = Catalogue().GetAllAvatar();
    return std::any_of(offered.begin(), offered.end(), [this](const std::string& itemID) { return IsItemNewGet(itemID); });
}

void ItemPlayerData::ClearNewTag(ItemType type) {
    bool changed = false;
    // exchange gives the old flag, so the loop learns whether a mark was really taken away; the
    // list is saved once at the end, and only then.
    for (auto& [itemID, flag] : itemNewGetList)
        if (TypeOf(itemID) == type) changed |= std::exchange(flag, 0) != 0;
    if (changed) SaveLocalItemNewGetData();
}
void ItemPlayerData::ClearNewTag(const std::string& itemID) {
    // An id without an entry goes on and is stored as 0. It then counts as seen, and
    // AddAndSaveLocalItemNewGetData won't mark it later.
    if (const int* flag = itemNewGetList.Find(itemID); flag && *flag == 0) return;
    itemNewGetList.Set(itemID, 0);
    SaveLocalItemNewGetData();
}
void ItemPlayerData::AddAndSaveLocalItemNewGetData(const std::string& itemID) {
    // An entry of 0 stops this as well, so an item already seen doesn't become new again.
    if (itemNewGetList.Contains(itemID)) return Log::Warning("Zuvo::ItemPlayerData::AddAndSaveLocalItemNewGetData::重复标记为 new ");
    itemNewGetList.Set(itemID, 1);
    SaveLocalItemNewGetData();
}

void ItemPlayerData::CheckUserProfileRD() const {
    // Worked out afresh from the marks, so it can put the dot out as well as light it.
    MessageManager::GetInstance().Set(RD_16(), IsUserProfileHasNewGet());
}

void ItemPlayerData::ReadLocalItemNewGetData() {
    const auto saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(Const::Player_Prefs_Key_ItemNewGetData);
    if (!saved) return;
    const std::vector<std::string> items = MyJsonUtils::ReadStringList(*saved, "ItemList");
    const std::vector<int> flags = MyJsonUtils::ReadIntList(*saved, "ItemNewFlagList");
    if (items.size() != flags.size()) Log::Warning("Zuvo::ItemPlayerData::ReadLocalItemNewGetData::数据不匹配");
    // The two lists belong together by index. If they hold 5 ids and 4 flags, the first 4 pairs
    // are taken.
    for (std::size_t i = 0; i < std::min(items.size(), flags.size()); ++i) itemNewGetList.Set(items[i], flags[i]);
}
void ItemPlayerData::SaveLocalItemNewGetData() const {
    Json items = Json::array(), flags = Json::array();
    // Both lists are filled in one pass, which keeps each flag at the index of its id for the
    // reader above.
    for (const auto& [itemID, flag] : itemNewGetList) {
        items.push(itemID);
        flags.push(flag);
    }
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_ItemNewGetData, Json::object({{"ItemList", items}, {"ItemNewFlagList", flags}}).dump());
}

// --- decorations ---

void ItemPlayerData::ReplacePerDecoItemList(const Json& unlocked) {
    for (const Json& entry : unlocked) {
        // "18#1_2_5" splits into "18" and "1_2_5" and gives 18_1, 18_2 and 18_5, each with a count
        // of 1. An entry without '#' gives no ids.
        const std::vector<std::string> parts = MyStringUtil::Split(entry.str(), '#');
        Counts owned;
        for (const std::string& refId : parts.size() > 1 ? MyStringUtil::Split(parts[1], '_') : std::vector<std::string>()) owned.Set(parts[0] + "_" + refId, 1);
        // Only the ids handed over are written; decorations of that type missing from the list
        // keep their count.
        SetTotals(TypeOf(parts[0]), owned, false);
    }
}
void ItemPlayerData::AddDecoration(const std::string& itemID) {
    Counts one;
    one.Set(itemID, 1);
    // Written at once, without a request, and with marks on, so a first decoration can show as
    // new.
    SetTotals(TypeOf(itemID), one, true);
    OnModifySuccess();
}
std::vector<std::string> ItemPlayerData::GetPerfDecoList(ItemType type) const {
    std::vector<std::string> ids;
    // Lists each known id whatever its count; IsDecoUnlock tells whether it is owned.
    if (const Counts* counts = GetItemDict(type))
        for (const auto& [itemID, count] : *counts) ids.push_back(itemID);
    return ids;
}

std::vector<std::string> ItemPlayerData::GetDecoSuit(int suitId) {
    std::vector<std::string> pieces;
    // The part is the last digit of the number: suit 12 has the pieces 6_121 to 6_129. A tenth
    // part would run into the next suit's numbers.
    for (int part = 1; part <= suitPieces; ++part) pieces.push_back("6_" + std::to_string(suitId * 10 + part));
    return pieces;
}
int ItemPlayerData::GetCollectProgressOfSuit(int suitId) const {
    const std::vector<std::string> pieces = GetDecoSuit(suitId);
    return static_cast<int>(std::count_if(pieces.begin(), pieces.end(), [this](const std::string& piece) { return IsHaveItem(piece); }));
}
std::vector<bool> ItemPlayerData::GetCollectionInfoOfSuit(const std::vector<std::string>& pieces) const {
    std::vector<bool> owned;
    // A list of another length gives an empty result, not a row of false, and the percentage below
    // then comes to 0.
    if (pieces.size() != suitPieces) Log::Warning("ItemPlayerData::GetCollectProgressOfSuit== Invalid decoIdArray!! " + std::to_string(pieces.size()));
    else for (const std::string& piece : pieces) owned.push_back(GetItemAmount(piece) != 0);
    return owned;
}
int ItemPlayerData::GetCollectProgressOfSuit(const std::vector<std::string>& pieces) const {
    const std::vector<bool> owned = GetCollectionInfoOfSuit(pieces);
    // Multiplied before dividing, as these are whole numbers: 4 of 9 gives 400 / 9 = 44, while 4 /
    // 9 would already be 0. All nine give 100.
    return static_cast<int>(std::count(owned.begin(), owned.end(), true)) * 100 / suitPieces;
}

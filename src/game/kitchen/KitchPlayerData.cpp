/*
 * Mirrors the server's kitchen data: recipes, production lines and the cats at their posts. A
 * snapshot fills everything through ToRead, and afterwards the handlers set up in InitData apply
 * each successful reply through the same three setters. The Req methods only send; they change
 * nothing here themselves. The list of recipes already looked at is separate, and lives in the
 * player's local preferences.
 */
#include "game/kitchen/KitchPlayerData.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/RewardItem.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr int UnlockItem = 811, LevelUpItem = 812, CompoundItem = 813, UpdateCreateTime = 814, GetItem = 815, UnlockCreateLine = 816, SetCat = 821;
constexpr const char* saveLocalReadKitchenKey = "saveLocalReadKitchenKey";

void ShowRewards(const Json& rewards) { PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(rewards)); }

constexpr int recipeLine = 8;      // of achievements
}  // namespace

const FoodProductItem* KitchenItemData::GetFood() const { return Table<AdvBonusLoader>().getFoodProductInfoByRefId(itemID); }

void KitchPlayerData::InitData() {
    // Ties a handler to one request number. The handler keeps its own copy of apply and runs it
    // only when the reply's state is 1; other states are logged and leave the data alone.
    const auto on = [this](int request, auto&& apply) {
        QEventSystem::GetInstance().Register(KbeConst::Client_Start + request, this, [=](int, const Json& reply) {
            if (const int state = reply["state"].i32(); state == 1) apply(reply);
            else Log::Warning("KitchenPlayerData " + std::to_string(request) + " , state = " + std::to_string(state) + ", fail!");
        });
    };
    on(UnlockItem, [this](const Json& reply) {
        SetItem(reply["itemData"].str());
        // Only an unlock adds a recipe to the collection, so the other replies don't move this
        // achievement.
        Data<AchievementPlayerData>().ReqUpdateAchievement(AchievementType::Collect, recipeLine, 1, this);
    });
    on(LevelUpItem, [this](const Json& reply) { SetItem(reply["itemData"].str()); });
    on(CompoundItem, [this](const Json& reply) {
        ShowRewards(reply["rwdList"]);
        SetItem(reply["itemData"].str());
    });
    on(GetItem, [this](const Json& reply) {
        ShowRewards(reply["rwdList"]);
        // This reply can touch several recipes, so its itemData is a list, where the replies above
        // carry a single record.
        for (const Json& record : reply["itemData"]) SetItem(record.str());
    });
    on(UpdateCreateTime, [this](const Json& reply) { SetLines(reply["createDataList"]); });
    on(UnlockCreateLine, [this](const Json& reply) { SetLines(reply["createDataList"]); });
    on(SetCat, [this](const Json& reply) { SetCats(reply["catData"]); });
}

void KitchPlayerData::ToRead(const Json& snapshot) {
    const Json& data = snapshot["kitchenPlayerData"];
    // SetItem, SetLines and SetCats merge into what is there, so the old state has to be wiped
    // first or recipes and lines missing from the snapshot would survive.
    kitchenItemDataDic.Clear();
    allCreateLineList.clear();
    allKitchenCatPosDic.fill(0);
    for (const Json& record : data["itemData"]) SetItem(record.str());
    SetLines(data["createDataList"]);
    SetCats(data["catData"]);
    const auto seen = PlayerPrefabsUtil::GetPlayerDataJsonObject(saveLocalReadKitchenKey);
    // With nothing saved on the device the list is empty, and each recipe counts as unread.
    readLocalKitchenItemList = seen ? MyJsonUtils::ReadStringList(*seen, "dataList") : std::vector<std::string>();
}

// Passes on the number of recipes known, so it needs the dictionary that ToRead has filled.
void KitchPlayerData::InitOver() { Data<AchievementPlayerData>().CatchUp(AchievementType::Collect, recipeLine, static_cast<int>(kitchenItemDataDic.Size())); }

// "8_3#2#150#12" is dish 8_3 at level 2, with totals of 150 money and 12 items. The totals may be
// left out: "8_3#3" then raises the level and keeps 150 and 12.
void KitchPlayerData::SetItem(const std::string& text) {
    MyJsonUtils::ReadOne("recipe", [&] {
        const std::vector<std::string> fields = MyStringUtil::Split(text, '#');
        const KitchenItemData* known = GetKitchenItemData(fields[0]);
        // Works on a copy and stores it last, so a record that fails halfway leaves the known
        // recipe unchanged.
        KitchenItemData recipe = known ? *known : KitchenItemData{};
        recipe.itemID = fields[0];
        // The level is required: at() throws if the record has only an id.
        recipe.itemLevel = MyJsonUtils::ParseInt(fields.at(1));
        if (fields.size() > 2) recipe.totalMoney = MyJsonUtils::ParseInt(fields[2]);
        if (fields.size() > 3) recipe.totalItemNum = MyJsonUtils::ParseInt(fields[3]);
        kitchenItemDataDic[recipe.itemID] = recipe;
    });
}
// Lines and posts that a reply doesn't name stay as they are.
void KitchPlayerData::SetLines(const Json& records) {
    // Grows but never shrinks: with three lines known, a reply of two records updates the first
    // two and keeps the third.
    allCreateLineList.resize(std::max(allCreateLineList.size(), records.size()));
    for (std::size_t i = 0; i < records.size(); ++i)
        MyJsonUtils::ReadOne("stove", [&] {
            const std::vector<std::string> fields = MyStringUtil::Split(records[i].str(), '#');
            // Both fields are replaced: a record without a time sets it to 0, and an empty id
            // means that the line stands still.
            allCreateLineList[i] = {fields[0], fields.size() > 1 ? std::stoll(fields[1]) : 0};
        });
}
void KitchPlayerData::SetCats(const Json& cats) {
    // A cat's index is its post in the order of KitchenCatPosEnum. Stopping at the shorter length
    // ignores extra entries and keeps the posts that a short list doesn't reach.
    for (std::size_t i = 0; i < std::min(cats.size(), allKitchenCatPosDic.size()); ++i) allKitchenCatPosDic[i] = cats[i].i32();
}

bool KitchPlayerData::CheckItemHasRead(const std::string& itemID) const {
    return std::find(readLocalKitchenItemList.begin(), readLocalKitchenItemList.end(), itemID) != readLocalKitchenItemList.end();
}
void KitchPlayerData::AddLocalData(const std::string& itemID) {
    // Each id is stored once, and a repeated call writes nothing.
    if (CheckItemHasRead(itemID)) return;
    readLocalKitchenItemList.push_back(itemID);
    // The preference holds the whole list under one key, so it is written out in full each time,
    // in the shape that ToRead reads back.
    Json list = Json::array();
    for (const std::string& seen : readLocalKitchenItemList) list.push(seen);
    PlayerPrefabsUtil::SavePlayerData(saveLocalReadKitchenKey, Json::object({{"dataList", list}}).dump());
}

// Returns whatever the message manager hands out for this request. The recipe itself changes when
// the reply reaches the handler in InitData.
MergetMessageData* KitchPlayerData::ReqUnlockItemData(const std::string& itemID, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage) {
    return GameKbeManager::GetInstance().ReqMsg(Json::object({{"type", UnlockItem}, {"itemID", itemID}}), isMergetMessage, owner, std::move(success), std::move(fail));
}
MergetMessageData* KitchPlayerData::ReqLevelUpItemData(const std::string& itemID, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage) {
    return GameKbeManager::GetInstance().ReqMsg(Json::object({{"type", LevelUpItem}, {"itemID", itemID}}), isMergetMessage, owner, std::move(success), std::move(fail));
}
void KitchPlayerData::ReqCompoundItemData(const std::string& itemID, int num, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // The number of portions travels as text inside a list: 3 portions become ["3#0"].
    const Json request = Json::object({{"type", CompoundItem}, {"itemID", itemID}, {"data", Json::array({std::to_string(num) + "#0"})}});
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, owner, std::move(success), std::move(fail));
}

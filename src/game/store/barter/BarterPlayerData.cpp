/*
 * Keeps how often each offer was taken, per shop, and carries out exchanges with the server. A
 * shop's counts are fetched once when first asked for, then raised locally after each successful
 * exchange, and fetched anew after a reconnection. A shop counts as known as soon as it has an
 * entry in dic_barterHistory, even an empty one, so entries may come only from a full answer.
 * Replies update the counts before callers are told, so a caller can redraw straight from
 * GetBarterHisValue.
 */
#include "game/store/barter/BarterPlayerData.h"

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/RewardItem.h"
#include "game/messages/MessageManager.h"
#include "game/texts/VertifyUtils.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "sdk/GameSDKManager.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
constexpr int History = 5601, Barter = 5602, MultipleBarter = 5603;

void ShowRewards(const Json& reply) { PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply["rewardList"])); }

// Shop "5", offer "2", three times reads "5:2:3". The number is left out where the shop or the
// offer itself is the trouble.
std::string Why(int state, const std::string& shop, const std::string& barter, int times) {
    const std::string which = shop + ":" + barter, howOften = which + ":" + std::to_string(times);
    switch (state) {
        case -2: return "无效的兑换商店：" + which;
        case -3: return "无效的兑换商品：" + which;
        case -4: return "无剩余兑换次数：" + howOften;
        case -5: return "兑换商店未开启：" + which;
        case -6: return "兑换所需道具不足：" + howOften;
        default: return "兑换道具失败：" + howOften;
    }
}
}  // namespace

Json BarterReqConfig::ToJson() const { return Json::object({{"storeKey", storeKey}, {"barterKey", barterKey}, {"barterTimes", barterTimes}}); }
std::string BarterReqConfig::ToString() const { return "{" + storeKey + "-" + barterKey + "-" + std::to_string(barterTimes) + "}"; }

// --- the history ---

void BarterPlayerData::GetBarterHis(const std::string& shop, const std::string& barter, const Owner& owner, std::function<void(int)> onResult) {
    // A known shop is answered at once, before this call returns; otherwise onResult comes with
    // the reply. Callers must be ready for both.
    if (IsShopHisRequied(shop)) return onResult(GetBarterHisValue(shop, barter));
    // Serves success and failure. It copies shop and barter, since the references may be gone by
    // the time the reply is here.
    const auto tell = [=, this](const Json&) { onResult(GetBarterHisValue(shop, barter)); };
    ReqBarterHis({shop}, owner, tell, tell);
}
// 0 means never taken or not yet known; IsShopHisRequied tells the two apart.
int BarterPlayerData::GetBarterHisValue(const std::string& shop, const std::string& barter) const {
    const auto known = dic_barterHistory.find(shop);
    if (known == dic_barterHistory.end()) return 0;
    const auto taken = known->second.find(barter);
    return taken == known->second.end() ? 0 : taken->second;
}

// A shop whose question was not answered is asked again the next time.
void BarterPlayerData::ReqBarterHis(const std::vector<std::string>& shops, const Owner& owner, ReplyCall success, ReplyCall fail) {
    Json keys = Json::array();
    for (const std::string& shop : shops) keys.push(shop);
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", History}, {"storeKeys", keys}}), owner, [=, this](const Json& reply) {
        // Stored first, so that success already finds the new counts. A failure stores nothing,
        // which leaves the shop unknown or with its former counts.
        ReadHistory(shops, reply);
        if (success) success(reply);
    }, std::move(fail), false);
}
void BarterPlayerData::InitOver() {
    const bool isBound = VertifyUtils::IsValidPhoneNumber_CN(GameKbeManager::GetInstance().getUserId());
    // The dot is for players whose user id is not a phone number, and not on the channels that
    // IsHWChannel names.
    if (!isBound && !GameSDKManager::IsHWChannel(GameSDKManager::curSDKChannel)) MessageManager::GetInstance().AddRedDotMessageKey(RD_34(), 0);
}
void BarterPlayerData::ReconnectionRead(const Json&) {
    // The keys of the map are the known shops. Their old counts stay in use until the reply
    // replaces them, and the event goes out only after that. With no shop known, nothing is asked.
    std::vector<std::string> shops;
    for (const auto& [shop, taken] : dic_barterHistory) shops.push_back(shop);
    if (!shops.empty()) ReqBarterHis(shops, this, [](const Json&) { QEventSystem::GetInstance().Send(ClientMessageConst::LateDataRead); });
}
void BarterPlayerData::ReadHistory(const std::vector<std::string>& shops, const Json& reply) {
    const Json &history = reply["barterHis"], &states = reply["shopStates"];
    // Replies are matched to shops by position and key, so one of another size is dropped whole
    // and the old counts remain.
    if (history.size() != shops.size() || states.size() != shops.size()) return Log::Warning("BarterPlayerData: the history of other shops than those asked for: " + reply.dump());
    for (std::size_t i = 0; i < shops.size(); ++i) {
        // Creates the entry even if no record follows: a shop from which nothing was taken is then
        // known and not asked for again. Clearing drops counts that the server no longer reports.
        auto& taken = dic_barterHistory[shops[i]];
        taken.clear();
        // "2_3#7_1" means offer 2 taken three times and offer 7 once. A record without "_" is
        // skipped. The history is read by shop id, the states by position.
        for (const std::string& record : MyStringUtil::Split(history[shops[i]].str(), '#')) {
            const std::vector<std::string> parts = MyStringUtil::SplitByFirst(record, "_");
            if (parts.size() > 1) taken[parts[0]] = std::atoi(parts[1].c_str());
        }
        if (states[i].i32() <= 0) Log::Warning("BarterPlayerData: shop " + shops[i] + ", state " + states[i].dump());
    }
}
void BarterPlayerData::AddBarterHis(const std::string& shop, const std::string& barter, int times) {
    // An unknown shop gets no entry here. With one, this single exchange would pass for its whole
    // history, and earlier ones would never be fetched.
    if (const auto known = dic_barterHistory.find(shop); known != dic_barterHistory.end()) known->second[barter] += times;
}

// --- exchanges ---

void BarterPlayerData::ReqBarter(const std::string& shop, const std::string& barter, int times, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // Only the caller's own functions are bound to owner. The request belongs to the player data,
    // so showing rewards and counting do not hang on the menu that asked.
    const OwnedCall<const Json&> done(owner, std::move(success)), refused(owner, std::move(fail));
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", Barter}, {"storeKey", shop}, {"barterKey", barter}, {"barterTimes", times}}), this, [=, this](const Json& reply) {
        ShowRewards(reply);
        AddBarterHis(shop, barter, times);
        done(reply);
    }, [=](const Json& reply) {
        SceneManager::ShowCommonLineTip(Why(reply["state"].i32(), shop, barter, times));
        refused(reply);
    });
}

void BarterPlayerData::ReqMultipleBarter(const std::vector<BarterReqConfig>& barters, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const OwnedCall<const Json&> done(owner, std::move(success)), refused(owner, std::move(fail));
    Json list = Json::array();
    for (const BarterReqConfig& barter : barters) list.push(barter.ToJson());
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", MultipleBarter}, {"batterList", list}}), this, [=, this](const Json& reply) {
        ShowRewards(reply);
        // One success covers the whole list, so every entry is counted with its own number of
        // times.
        for (const BarterReqConfig& barter : barters) AddBarterHis(barter.storeKey, barter.barterKey, barter.barterTimes);
        done(reply);
    }, [=](const Json& reply) {
        std::string text = "兑换道具失败：";
        const Json& states = reply["stateList"];
        // The reply may hold fewer states than were asked for, hence the smaller size. Entries
        // with state 1 are passed over; one with -4 is added as "{5-2-1}-4".
        for (std::size_t i = 0; i < std::min(barters.size(), states.size()); ++i)
            if (states[i].i32() != 1) text += barters[i].ToString() + states[i].dump();
        SceneManager::ShowCommonMSGBox("兑换道具时出错", text);
        refused(reply);
    });
}

// The order of shopIdList decides: the first shop that is open wins, and ids without a shop are
// passed over.
const BarterShopRef* BarterPlayerData::GetCurrSubscribeShop() {
    for (const std::string& id : Table<SubcribeShopLoader>().shopIdList)
        if (const BarterShopRef* shop = Table<BarterLoader>().GetShop(id); shop && shop->IsUnlock()) return shop;
    return nullptr;
}

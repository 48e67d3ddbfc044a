/*
 * Keeps the player's unlocked games, plays of the day and exchange counts, and sends the requests
 * that change them. ToRead fills the state from a snapshot; after that, replies update it through
 * the change callback given to Req. Enter and score requests also share a mark in the local
 * preferences, which tells that a game is paid for and not yet scored. Entering sets it, reporting
 * a score clears it, and a refused entry takes it back.
 */
#include "game/hub/NewMiniGamePlayerData.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/RewardItem.h"
#include "lib/OwnedCall.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr const char* paidGame = "Player_Prefs_Key_PaidMiniGame";  // those for which the player has paid, until their score is known

enum Request { Unlock = 4601, Conversion = 4603, Score = 4604, Enter = 4605 };

// Why the server said no.
std::string Reason(Request request, int state) {
    const std::map<std::pair<Request, int>, const char*> reasons = {
        {{Unlock, -1}, "道具不足！解锁新的小游戏失败！"}, {{Enter, -1}, "道具不足！进入小游戏失败！"}, {{Enter, -2}, "游玩次数不足！进入小游戏失败！"}, {{Enter, -3}, "小游戏未解锁！进入小游戏失败！"},
        {{Score, -1}, "小游戏不存在"}, {{Score, -2}, "小游戏未解锁"}, {{Conversion, -1}, "道具不足！兑换失败！"}, {{Conversion, -2}, "兑换次数不足！兑换失败！"}};
    // States without a text of their own fall back to a general one for the request.
    if (const auto found = reasons.find({request, state}); found != reasons.end()) return found->second;
    return request == Unlock ? "解锁失败" : request == Enter ? "进入小游戏失败" : request == Score ? "成绩上报失败" : "兑换失败";
}
void Req(const Owner& module, Request request, Json fields, ReplyChange change, const Owner& owner, ReplyCall success, ReplyCall fail = nullptr) {
    fields.set("type", static_cast<int>(request));
    // The game's id is copied into the callback, because the reply is handled later and a refused
    // Enter must know whose mark to clear.
    ReqForModule(module, fields, [request, change = std::move(change), game = fields["miniGameID"].str()](const Json& reply, int state) {
        // Only state 1 is a success and may touch the player's data; every other state ends in a
        // message.
        if (state == 1) return change(reply, state);
        if (request == Enter) PlayerPrefabsUtil::Mark(paidGame, game, false);
        SceneManager::ShowCommonLineTip(Reason(request, state));
    }, owner, std::move(success), std::move(fail));
}
}  // namespace

NewMiniGamePlayerData& NewMiniGamePlayerData::Get() { return Data<NewMiniGamePlayerData>(); }

void NewMiniGamePlayerData::ToRead(const Json& snapshot) {
    const Json& mine = snapshot["newMiniGamePlayerData"];
    allUnlockMiniGameList = MyJsonUtils::ReadStringList(mine, "unlockMiniGames");
    SetConversionDatas(mine["conversionDatas"]);
    playCount = mine["playCount"].i32();
}
void NewMiniGamePlayerData::SetConversionDatas(const Json& records) {
    allConversionDataList.clear();
    MyJsonUtils::EachRecord(records, [this](const Json& record) {
        // A record is "id#count": "12#3" means that offer 12 was taken three times. If an id comes
        // twice, the later record wins.
        const std::vector<std::string> parts = MyStringUtil::Split(record.str(), '#');
        allConversionDataList[parts.at(0)] = MyJsonUtils::ParseInt(parts.at(1));
    });
}
void NewMiniGamePlayerData::ResetDayilyData() {
    playCount = 0;
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    std::erase_if(allConversionDataList, [now](const auto& taken) {
        const NewMiniGameRewardData* offer = NewMiniGameLoader::Get().GetOffer(taken.first);
        // The refresh is looked up as seen from one day ago. If that moment has been reached by
        // now, the offer was renewed in between and its count is dropped; if it still lies ahead,
        // the count stays. An offer no longer in the tables gets 0 and keeps its record.
        const std::int64_t end = offer ? offer->NextRefresh(now - DateUtils::Day) : 0;
        return end && end <= now;
    });
}

bool NewMiniGamePlayerData::CheckGameUnlock(const std::string& miniGameID) const { return std::ranges::find(allUnlockMiniGameList, miniGameID) != allUnlockMiniGameList.end(); }
bool NewMiniGamePlayerData::IsPaid(const std::string& miniGameID) const { return PlayerPrefabsUtil::IsMarked(paidGame, miniGameID); }
// Never negative: with an eventCount of 5 and 6 plays counted, the result is 0.
int NewMiniGamePlayerData::GetLeftPlayCount() const { return std::max(0, NewMiniGameLoader::Get().eventCount - playCount); }
int NewMiniGamePlayerData::GetConverBuyCount(const std::string& offer) const {
    const auto found = allConversionDataList.find(offer);
    return found == allConversionDataList.end() ? 0 : found->second;
}
bool NewMiniGamePlayerData::CanPay(const RewardItem& cost) { return Data<CurrencyPlayerData>().IsEnoughCurrency(CurrencyKind::Gold, cost.rewardItemNum); }

void NewMiniGamePlayerData::Req_UnlockNewMiniGame(const std::string& miniGameID, const Owner& owner, ReplyCall success) {
    const NewMiniGameCommonData* game = NewMiniGameLoader::Get().GetGame(miniGameID);
    if (!game || CheckGameUnlock(miniGameID)) return SceneManager::ShowCommonLineTip("该活动已经解锁！解锁失败！");
    if (!CanPay(game->unlockCost)) return SceneManager::ShowCommonLineTip("金币不足，解锁小游戏失败");
    Req(this, Unlock, Json::object({{"miniGameID", miniGameID}}), [this](const Json& reply, int) { allUnlockMiniGameList = MyJsonUtils::ReadStringList(reply, "unlockMiniGames"); },
        owner, std::move(success));
}
void NewMiniGamePlayerData::Req_CostMoneyEnterNewMiniGame(const std::string& miniGameID, const Owner& owner, ReplyCall success) {
    const NewMiniGameCommonData* game = NewMiniGameLoader::Get().GetGame(miniGameID);
    if (!game || !CheckGameUnlock(miniGameID)) return SceneManager::ShowCommonLineTip("该小游戏未解锁！进入失败！");
    // Must stand before the checks of gold and plays, since a play already paid for may go on with
    // neither left. The callback gets an empty Json here, so it can't count on fields of a reply.
    if (IsPaid(miniGameID)) return OwnedCall<const Json&>(owner, std::move(success))(Json());  // it broke off: the server still waits for its score
    if (!CanPay(game->enterCost)) return SceneManager::ShowCommonLineTip("鱼饼干不足，无法进去经营挑战哦~");
    if (GetLeftPlayCount() <= 0) return SceneManager::ShowCommonLineTip("剩余游玩次数不足！");
    // Set before the request goes out, so the mark is already there if the game breaks off before
    // the answer; Req clears it on a refusal.
    PlayerPrefabsUtil::Mark(paidGame, miniGameID, true);
    const Lock::Hold kept = GameKbeManager::GetInstance().Keep();
    // The new count is fixed when sending. With 2 plays before, now is 3; if a snapshot has
    // already brought 3, max leaves it at 3, where adding one would make it 4.
    Req(this, Enter, Json::object({{"miniGameID", miniGameID}}), [this, now = playCount + 1](const Json&, int) {
            playCount = std::max(playCount, now);        // a snapshot that came in between has it already
        }, owner, std::move(success));
}
void NewMiniGamePlayerData::ReqScoreToReward(const std::string& miniGameID, int score, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // Cleared before sending and not set again on a refusal, so the next entry is paid anew.
    PlayerPrefabsUtil::Mark(paidGame, miniGameID, false);
    const Lock::Hold kept = GameKbeManager::GetInstance().Keep();
    // Here the count in the reply replaces the local one, even if it is lower.
    Req(this, Score, Json::object({{"miniGameID", miniGameID}, {"score", score}}), [this](const Json& reply, int) { playCount = reply["playCount"].i32(); },
        owner, std::move(success), std::move(fail));
}
void NewMiniGamePlayerData::ReqConversionNewMiniGame(const std::string& offer, const Owner& owner, ReplyCall success) {
    // The reply carries the whole list of records, so it replaces the old one instead of adding to
    // it.
    const auto bought = [this](const Json& reply, int) {
        SetConversionDatas(reply["conversionDatas"]);
        PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply, "rewardList"));
    };
    // "#1" is the amount: each call exchanges the offer once. Cost and limit aren't checked here;
    // a refusal arrives as state -1 or -2 and is explained by Reason.
    Req(this, Conversion, Json::object({{"conversionList", Json::array({offer + "#1"})}}), bought, owner, std::move(success));
}

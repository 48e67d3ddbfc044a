/*
 * Exchanges small matters of the account with the game server and keeps what comes of them. The
 * Req methods send numbered requests through Ask, with calls for whoever asked; the replies also
 * reach the On methods, as events registered in InitData, and those change the stored state.
 * Binding a phone differs: the caller's calls wait in waiting_BindResult until the result comes as
 * an event of its own. ToRead fills the state from a snapshot, and ResetDayilyData clears what
 * counts for one day.
 */
#include "game/services/OthersPlayerData.h"

#include <utility>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/TextMarks.h"
#include "engine/Preferences.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/RewardItem.h"
#include "game/messages/MessageManager.h"
#include "game/services/PlayerIDText.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/GameSDKManager.h"
#include "ui/popups/CommonLineTip.h"

namespace {
constexpr int Key_1_ChangeGetReviewRwd = 3601, Key_12_QA = 3612, Key_13_WatchADSToGetTicket = 3613, Key_21_ReqDeleteAccount = 3621,
              Key_24_BindTelPhoneResult = 3624, Key_25_ReqSession = 3625, Key_41_GetDailyDropOut = 3641,
              Key_42_SubmitInviteTask = 3642;
constexpr int byPhone = 1;
constexpr const char *gardenDrops = "2", *lotteryDrops = "4";  // their screens show what was won themselves

bool Ask(const Json& request, const Owner& owner, ReplyCall success, ReplyCall fail) {
    return GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, owner, std::move(success), std::move(fail));
}
Json Plain(int type) { return Json::object({{"type", type}}); }

void Tip(const std::string& text, bool showCat = true) {
    // A pop-up needs a scene; without one the tip is dropped.
    if (SceneManager::Current()) PopUp<CommonLineTip>().DoShow(text, false, showCat);
}
void ShowRewards(const Json& list) {
    SceneManager* scene = SceneManager::Current();
    if (scene && !list.empty()) PopUp<CommonShowRewardMenu>().DoShowAni(RewardItemConfig::GetRwdList(list));
}
}  // namespace

void OthersPlayerData::InitData() {
    const auto on = [this](int event, void (OthersPlayerData::*then)(const Json&)) {
        // The event number is dropped, since each event has its own handler bound here.
        QEventSystem::GetInstance().Register(event, this, [this, then](int, const Json& reply) { (this->*then)(reply); });
    };
    on(Key_1_ChangeGetReviewRwd, &OthersPlayerData::OnReqChangeReviewRwdState);
    on(Key_12_QA, &OthersPlayerData::OnReqMessage);
    on(Key_13_WatchADSToGetTicket, &OthersPlayerData::OnReqWatchADSToGetTicket);
    on(Key_21_ReqDeleteAccount, &OthersPlayerData::OnReqDeleteAccount);
    on(Key_24_BindTelPhoneResult, &OthersPlayerData::OnBindTelResult);
    on(Key_25_ReqSession, &OthersPlayerData::OnReqSession);
    on(Key_41_GetDailyDropOut, &OthersPlayerData::OnGetDailyDropOut);
    on(Key_42_SubmitInviteTask, &OthersPlayerData::OnSubmitInviteTask);
}

void OthersPlayerData::ToRead(const Json& snapshot) {
    const Json& part = snapshot["othersPlayerData"];
    isGetReviewRwd = MyJsonUtils::readInt(part, "isGetReviewRwd") == 1;
    isSubmitInviteTask = MyJsonUtils::readInt(part, "isSubmitInviteTask") == 1;
    leftWatchADSToGetTicketCount = MyJsonUtils::readInt(part, "leftWatchADSToGetTicketCount", advertsADay);
    // Emptied first, because ReadDropOut only adds or replaces: a source that the snapshot no
    // longer has would keep its old count.
    dailyDropOutItemDataDic.clear();
    MyJsonUtils::EachRecord(part["dailyDropOutItemData"], [this](const Json& drop) { ReadDropOut(drop.str()); });
}
void OthersPlayerData::ResetDayilyData() {
    // The new day starts here without asking the server: five adverts are left, and
    // GetDropOutItemCount gives 0 for each source.
    leftWatchADSToGetTicketCount = advertsADay;
    dailyDropOutItemDataDic.clear();
}

bool OthersPlayerData::CheckNeedShowTipMenu(int index) {
    constexpr const char *oldPlayer = "Save_Local_OldPlayerState", *shownTips = "Save_Local_CheckNeedShowTipMenuKey";
    constexpr int knowsAll = 3;                   // hotel level
    // The first call settles whether somebody is a player of old, and later calls only read it.
    // Level 4 stores "1"; level 3 stores "0" and stays so when the hotel grows.
    if (!PlayerPrefabsUtil::HasPlayerDataKey(oldPlayer))
        PlayerPrefabsUtil::SavePlayerData(oldPlayer, Data<HotelLevelPlayerData>().currentLevel > knowsAll ? "1" : "0");
    const std::string shown = PlayerPrefabsUtil::GetPlayerData(shownTips), tip = std::to_string(index);
    // The underscores on both sides make whole numbers match: with "12_3" stored, tip 2 is looked
    // for as "_2_" in "_12_3_" and isn't found, while tip 12 is.
    if (PlayerPrefabsUtil::GetPlayerData(oldPlayer) != "1" || ("_" + shown + "_").find("_" + tip + "_") != std::string::npos) return false;
    // Noted before the caller shows anything, so asking again for the same tip gives false. With
    // "12" stored, tip 3 makes it "12_3".
    PlayerPrefabsUtil::SavePlayerData(shownTips, shown.empty() ? tip : shown + "_" + tip);
    return true;
}

// "3#2": two from the cat house.
std::string OthersPlayerData::ReadDropOut(const std::string& sourceData) {
    const std::vector<std::string> parts = MyStringUtil::Split(sourceData, '#');
    if (parts.size() < 2) throw std::runtime_error("no count of special drops: " + sourceData);
    // Replaces the count and doesn't add to it: "3#2" followed by "3#3" leaves 3 for source "3".
    dailyDropOutItemDataDic[parts[0]] = MyJsonUtils::ParseInt(parts[1]);
    return parts[0];
}

// --- the review, the help text, adverts ---

void OthersPlayerData::ReqChangeReviewRwdState(const Owner& owner, ReplyCall success, ReplyCall fail) {
    // The flag is shared with ReqMessage: while one of the two is under way, the other is dropped
    // and neither of its calls is made. Ask's result becomes the flag, so after false the next
    // request can go out.
    if (!reqing) reqing = Ask(Plain(1601), owner, std::move(success), std::move(fail));
}
void OthersPlayerData::OnReqChangeReviewRwdState(const Json& reply) {
    reqing = false;
    // Once it is true, no reply here takes it back.
    isGetReviewRwd |= reply["state"].i32() > 0;
}

void OthersPlayerData::ReqMessage(const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (!reqing) reqing = Ask(Plain(1612), owner, std::move(success), std::move(fail));
}
void OthersPlayerData::OnReqMessage(const Json& reply) {
    reqing = false;
    // With another state the text from before stays.
    if (reply["state"].i32() == 1) content = CommonUtils::TurnContent(reply["content"].str(), 0);
}

void OthersPlayerData::ReqWatchADSToGetTicket(const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (leftWatchADSToGetTicketCount < 1) {
        Log::Warning("剩余次数不足！");
        // Nothing is sent when no advert is left. The caller gets a reply made here, with state
        // -1, before this method returns.
        if (fail) fail(Json::object({{"type", 1613}, {"state", -1}}));
        return;
    }
    Ask(Plain(1613), owner, std::move(success), std::move(fail));
}
void OthersPlayerData::OnReqWatchADSToGetTicket(const Json& reply) {
    if (reply["state"].i32() < 0) return Log::Warning("剩余观看广告次数不足！");
    // The server's count is taken over and not counted down here, so both sides agree after each
    // reply.
    leftWatchADSToGetTicketCount = reply["leftWatchADSToGetTicketCount"].i32();
}

// --- the account ---

void OthersPlayerData::ReqDeleteAccount() const { Ask(Plain(1621), this, nullptr, nullptr); }

void OthersPlayerData::OnReqDeleteAccount(const Json& reply) {
    if (reply["state"].i32() != 1) return;
    // Sent only once the server has answered the first request with state 1, and before ForgetAll
    // drops the player's id.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Plain(1622), this, nullptr, nullptr, false);
    ForgetAll();
}
void OthersPlayerData::ForgetAll() {
    // Has to run before ForgetPlayerID, since the prefix is built from the id. The underscore
    // keeps ids apart: "1001_" doesn't match the keys of player 100.
    Preferences::DeleteAll([own = KbeConfigConst::playerID + "_"](const std::string& key) { return !key.starts_with(own); });
    GameSDKManager::ForgetLogin();
    KbeConfigConst::ForgetPlayerID();
    // After the id is forgotten, so that the label is written from the new state.
    PlayerIDText::Show();
    GameManager::GetInstance().Relogin();
}

void OthersPlayerData::ReqBindTelPhone(const std::string& phoneNumber, const std::string& captcha, const Owner& owner, ReplyCall onSuccess, ReplyCall onFaile) {
    if (GameSDKManager::GetInstance().getLoginMethod() == byPhone) {
        Tip("已经绑定手机号，无法重复绑定");
        // Nothing was sent, so the failure is told at once, with an empty reply.
        if (onFaile) onFaile({});
        return;
    }
    // Stored before the request goes out, so that a result finds it, however soon it comes. There
    // is one place: a new binding takes that of an earlier one.
    waiting_BindResult = Binding{phoneNumber, owner, std::move(onSuccess), std::move(onFaile)};
    // No success call is given, because the result comes as an event to OnBindTelResult. A request
    // that fails ends the binding here.
    Ask(Plain(1623).set("phoneNumber", phoneNumber).set("captcha", captcha), this, nullptr, [this](const Json& reply) { EndBinding(reply); });
}

void OthersPlayerData::EndBinding(const Json& result) {
    // Taken out before the call is made, so one binding ends only once, and a call that starts a
    // new binding doesn't lose it again.
    const auto asked = std::exchange(waiting_BindResult, std::nullopt);
    // An owner that has gone gets no call, but OnBindTelResult has already stored the phone and
    // the session by then.
    if (!asked || !asked->owner.Alive()) return;
    if (const ReplyCall& call = result["state"].i32() == 1 ? asked->success : asked->fail) call(result);
}

// The number first: only a login by phone carries a session.
void OthersPlayerData::OnBindTelResult(const Json& result) {
    switch (result["state"].i32()) {
        case 1:
            // The number is read while the binding still waits, as EndBinding below empties it.
            // When none waits, the session is stored all the same.
            if (waiting_BindResult) {
                GameSDKManager::GetInstance().SetPhone(waiting_BindResult->phone);
                GameKbeManager::GetInstance().SetPhone(waiting_BindResult->phone);
            }
            MessageManager::GetInstance().RemoveRedDotMessageKey(RD_34());
            GameSDKManager::GetInstance().SetSession(result["session"].str());
            Tip("手机绑定成功", false);
            break;
        case -1: Tip("绑定手机号失败: 短信验证出现问题"); break;
        case -2: Tip("手机已被占用,绑定失败"); break;
        case -3: Tip("账号已绑定手机号无法重复绑定"); break;
        default: Tip("绑定手机失败,请一段时间后重试");
    }
    EndBinding(result);
}

// Without a platform login there is nothing that could keep one.
void OthersPlayerData::ReqSession(const Owner& owner, std::function<void()> onComplate) {
    const GameSDKManager& platform = GameSDKManager::GetInstance();
    const auto done = [onComplate = std::move(onComplate)](const Json&) {
        if (onComplate) onComplate();
    };
    // onComplate runs on each path: at once when there is a session already or no platform login,
    // otherwise after the reply, be it a success or a failure.
    if (platform.HasSession() || platform.getSDKLoginMessage().isNull()) return done({});
    Ask(Plain(1625), owner, done, done);
}
void OthersPlayerData::OnReqSession(const Json& reply) {
    if (reply["state"].i32() == 1) GameSDKManager::GetInstance().SetSession(reply["session"].str());
}

// --- special drops, the invitation ---

void OthersPlayerData::ReqGetDailyDropOut(const std::string& refID, int count, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // Source "3" and count 2 go out as "3#2", the form that ReadDropOut takes apart in the reply.
    Ask(Plain(1641).set("sourceData", refID + "#" + std::to_string(count)), owner, std::move(success), std::move(fail));
}
void OthersPlayerData::OnGetDailyDropOut(const Json& reply) {
    if (reply["state"].i32() != 1) return;
    // The count is stored for each source, also for those whose rewards aren't shown here.
    const std::string source = ReadDropOut(reply["sourceData"].str());
    if (source != gardenDrops && source != lotteryDrops) ShowRewards(reply["rewardList"]);
}

void OthersPlayerData::Req_42_SubmitInviteTask(const Owner& owner, ReplyCall success, ReplyCall fail) {
    Ask(Plain(1642), owner, std::move(success), std::move(fail));
}
void OthersPlayerData::OnSubmitInviteTask(const Json& reply) {
    const int state = reply["state"].i32();
    if (state < 1) return Tip(state == -3 ? "领取绑定奖励失败: 奖励已领取" : state == -2 ? "领取绑定奖励失败: 积分不足" : "领取绑定奖励失败");
    isSubmitInviteTask = true;
    ShowRewards(reply["rwdList"]);
}

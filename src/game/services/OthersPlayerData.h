// The services of the account, each an exchange with the game server: help, tickets for adverts, the phone that is bound, the login's
// session, deletion, special drops, the rewards for a review and for an invitation.
#pragma once
#include <map>
#include <optional>
#include <string>

#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class OthersPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Others;
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ResetDayilyData() override;
    void InitOver() override { ReqSession(this, nullptr); }

    void ReqChangeReviewRwdState(const Owner& owner, ReplyCall success, ReplyCall fail = nullptr);  // the reply has the "rewardList"
    void ReqMessage(const Owner& owner, ReplyCall success, ReplyCall fail = nullptr);               // `content` is there then
    void ReqWatchADSToGetTicket(const Owner& owner, ReplyCall success, ReplyCall fail = nullptr);   // an advert has been watched
    void ReqDeleteAccount() const;                // everything of it, here too; then back to the start
    static void ForgetAll();                      // this device doesn't know the player any more, and is back at the start
    void ReqBindTelPhone(const std::string& phoneNumber, const std::string& captcha, const Owner& owner, ReplyCall onSuccess, ReplyCall onFaile);
    void ReqSession(const Owner& owner, std::function<void()> onComplate);
    void ReqGetDailyDropOut(const std::string& refID, int count, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void Req_42_SubmitInviteTask(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);

    // Whether a picture explains to a player of old what has become new. Each is shown once: who asks shows it.
    static bool CheckNeedShowTipMenu(int index);

    int GetDropOutItemCount(const std::string& refID) const {
        const auto found = dailyDropOutItemDataDic.find(refID);
        return found == dailyDropOutItemDataDic.end() ? 0 : found->second;
    }

    std::string content;                          // the help text, rich
    static constexpr int advertsADay = 5;
    int leftWatchADSToGetTicketCount = advertsADay;        // today
    bool isGetReviewRwd = false, isSubmitInviteTask = false;
    std::map<std::string, int> dailyDropOutItemDataDic;  // special drops of today, by where they come from

private:
    std::string ReadDropOut(const std::string& sourceData);  // gives where it comes from
    void OnReqChangeReviewRwdState(const Json& reply);
    void OnReqMessage(const Json& reply);
    void OnReqWatchADSToGetTicket(const Json& reply);
    void OnReqDeleteAccount(const Json& reply);
    void OnBindTelResult(const Json& result);
    void EndBinding(const Json& result);
    void OnReqSession(const Json& reply);
    void OnGetDailyDropOut(const Json& reply);
    void OnSubmitInviteTask(const Json& reply);

    bool reqing = false;                          // a review or the help text is under way
    struct Binding {
        std::string phone;
        Owner owner;
        ReplyCall success, fail;
    };
    std::optional<Binding> waiting_BindResult;
};

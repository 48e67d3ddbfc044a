// The player among others: the header that they see, friends and those who want to be, tickets given and taken, who came by invitation.
//
// A request changes the lists before its callback runs. What the player must know of a refusal is said here.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/Const.h"
#include "game/social/PlayerRecords.h"
#include "lib/OwnedCall.h"
#include "net/PlayerDataManager.h"
#include "net/ScrollPageManager.h"

class SocialPlayerData final : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Social;
    using Heard = OwnedCall<const Json&>;
    using Done = OwnedCall<>;
    using Player = std::shared_ptr<FriendDataRef>;

    SocialPlayerData();
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Social; }
    void InitData() override;
    void ReconnectionRead(const Json& snapshot) override;
    void InitOver() override;
    void ResetDayilyData() override;

    // --- the player's own header ---
    std::string nickName, avatarIndex, frameIndex, titleIndex;      // item ids; the name may be empty
    void LoadPlayerHeaderData(const Json& data);
    void ReqGetPlayerHeader(Done done = nullptr);
    void ReqSetNickName(const std::string& name, Done success, Done fail);  // the first is free, another takes a ticket
    void ReqSetAvatar(const std::string& id, Done success = nullptr, Done fail = nullptr);
    void ReqSetFrame(const std::string& id, Done success = nullptr, Done fail = nullptr);
    void ReqSetTitle(const std::string& id, Done success = nullptr, Done fail = nullptr);
    static bool IsNullShowingCat();                // the player has never chosen the cats on the own card

    Signal<> onChanged;                            // the header, a list or a counter: who shows it draws it anew

    // --- friends ---
    ScrollPageManager<FriendDataRef> friends, requests;
    std::vector<Player> recommended;
    int friendCount = 0, friendMax = 0;
    int sendTktCount = 0, rcvTktCount = 0, rcvTktMax = 0;           // today
    void Req_15_CountData();
    void CheckUpdateData();                        // the screen of friends opens

    void Req_Query(int userId, Heard found, Done fail);             // the whole card, "userData"
    void Req_RecommnedFriendReqList(bool forceRefresh, Done ready);
    void Req_SendFrdReq(int userId, Done success = nullptr);
    void ReqAddAll();                              // all who are recommended
    void ReqAcceptFriendReq(int userId);
    void ReqAcceptFriendReq_All();
    void ReqIgnoreFriendReq(int userId);
    void Req_16_IgnFrdReq_ALl();
    void Req_Sever(int userId, Done success);      // friends no more
    void Req_SendStar(bool isStar, int userId);
    void Req_SendLike(int userId, Done success = nullptr, Done known = nullptr);  // the second: there was one before

    void Req_SendTkt(int userId, Done success);
    void Req_SendTktReq(int userId);
    void Req_AccptTkt(int userId);
    void Req_17_SendTkt_All();
    void Req_18_AccptTkt_All();

    // --- by invitation ---
    int invitationCount = 0;                       // players who entered this player's code
    int invitationRwdIndex = 0;                    // the last tier that was paid
    int invitationCode = 0;                        // who invited this player; 0: nobody yet
    bool hadSetInvitationCode = true;
    static std::string MyInvitationCode();
    int CheckSocialRwdState(int index) const;      // of a tier, from 0. 1: paid, 0: waits for the player, -1: not reached
    bool HasSocialRwd() const;                     // some tier waits
    bool IsReceiveAllSocialRwd() const;
    void Req_InvitationCountData();                // others enter the code at any time
    void Req_SetInvitation(const std::string& code, Done success, OwnedCall<int> fail = nullptr);
    void Req_GetInvitationRwd(Done success, Done fail = nullptr);

    // --- message boards ---
    void Req_ReadLeavingMessage(const std::string& playerId, Heard success, Done fail, bool quietly = false);
    void Req_EditLeavingMessage(const Json& change, Done success, Done fail);
    void Req_ReadName(int userId, Heard success, Done fail = nullptr);

private:
    struct Refusal {
        int state;
        const char* tip;
    };
    void Ask(Json request, std::function<void(const Json&)> success, std::vector<Refusal> refusals = {}, std::function<void(int state)> fail = nullptr,
             bool quietly = false);
    void AskAbout(int type, int userId, std::function<void()> success, std::vector<Refusal> refusals = {}, std::function<void(int state)> fail = nullptr);
    void SetHeader(int type, const std::string& id, std::string SocialPlayerData::*field, int event, Done success, Done fail);
    void Each(int userId, const std::function<void(FriendDataRef&)>& change);  // wherever that player is listed
    void Accept(std::vector<int> userIds);
    void Befriend(const FriendDataRef& player);
    void Lose(int userId);
    int AfterStars() const;                        // where friends without a star begin
    void OnCountData(const std::string& countData);
    void OnPush(int event, const std::function<void(const Json&)>& happened);
    static void Remind(const char* tab, bool on);

    bool countsKnown = false;
};

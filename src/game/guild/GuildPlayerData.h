// The player's guild: what it is, who belongs to it, what is said there, and everything that the player does in it.
//
// Screens redraw on the client events OnGuildInfoLoaded and its siblings (see ClientMessageConst), and read what has changed here.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "game/guild/GuildMsgScrollPageManager.h"
#include "game/guild/GuildRecords.h"
#include "game/items/RewardItem.h"
#include "lib/OwnedCall.h"
#include "net/PlayerDataManager.h"
#include "net/ScrollPageManager.h"

struct MergetMessageData;

class GuildPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Guild;
    static constexpr const char* encodeHeader_Sticker = "%stk:";  // before a sticker's place in the list
    static constexpr int NameLength = 6, IntroductionLength = 30, MessageLength = 30;

    GuildPlayerData();
    void InitData() override;
    void ToRead(const Json&) override {}           // it is asked for
    void ReconnectionRead(const Json&) override;
    void ResetDayilyData() override;

    GuildState guildState;
    std::vector<GuildInfoBarDataRef> recommentedGuildInfos, searchedGuildInfos;
    ScrollPageManager<GuildMemberData> _spm_GridleMember, _spm_OtherGridleMember, _spm_GridleApplication;
    ScrollPageManager<GuildRankBarDataRef> _spm_GridleRank;
    GuildMsgScrollPageManager _spm_GuildMsg;
    GuildRankBarDataRef OnShowOtherGuild;          // whose card is open
    void ShowOther(const GuildRankBarDataRef& guild);
    void Req_OtherGuild(OwnedCall<const Json&> success);  // the rest of that record
    bool HasVicePresident() const;

    using Heard = OwnedCall<const Json&>;
    void Req_GuildInfo(Heard success = nullptr, Heard fail = nullptr, bool isShown = false);
    void CheckRedData();                           // the player is at home
    static std::string GetMyInfo();                // how the player is shown: face, frame, title and hotel

    // Looking for a guild, coming and going.
    void Create_Guild(const std::string& name, const std::string& introduction, int icon, Heard success = nullptr, Heard fail = nullptr);
    void Search_Guild(int guildId, Heard success = nullptr, Heard fail = nullptr);
    void Req_Send_JoinApplication(int guildId, Heard success = nullptr, Heard fail = nullptr);
    void Refresh_RecommendGuild(Heard success = nullptr, Heard fail = nullptr);
    void QuickJoin_Guild(Heard success = nullptr, Heard fail = nullptr);
    void Quite_Guild(Heard success = nullptr, Heard fail = nullptr);
    void Dismiss_President(Heard success = nullptr, Heard fail = nullptr);

    // What its officers do. An edit changes one thing.
    void Edit_GuildInfo_Name(const std::string& name, Heard success = nullptr, Heard fail = nullptr) { Edit(name, "", -1, -1, success, fail); }
    void Edit_GuildInfo_Introduction(const std::string& text, Heard success = nullptr, Heard fail = nullptr) { Edit("", text, -1, -1, success, fail); }
    void Edit_GuildInfo_Icon(int icon, Heard success = nullptr, Heard fail = nullptr) { Edit("", "", icon, -1, success, fail); }
    void Edit_GuildInfo_IsPublic(bool isPublic, Heard success = nullptr, Heard fail = nullptr) { Edit("", "", -1, isPublic ? 1 : 0, success, fail); }
    void Req_SetPosition_Member(int userId, int position, Heard success = nullptr, Heard fail = nullptr);
    void Req_Remove_Member(int userId, Heard success = nullptr, Heard fail = nullptr);
    void Apply_Join(int userId, bool isAccept, Heard success = nullptr, Heard fail = nullptr);

    // --- what members do: GuildRequests.cpp ---
    void Req_Contribution(const std::string& itemId, Heard success = nullptr, Heard fail = nullptr);
    void CheckRemoveRD_Contribution();             // the player has gone to offer something
    using Bought = OwnedCall<const std::vector<RewardItem>&>;
    void Req_Exchange_Shop(const std::string& refId, int count, Bought success = nullptr, Heard fail = nullptr);
    int GetShopItemBuyCount(const std::string& refId) const;

    void LoadTalk(const Owner& owner, std::function<void()> ready);
    void Req_SendMsg(const std::string& text, Heard success = nullptr, Heard fail = nullptr);
    bool CanSendMsg_Time(std::int64_t now) const;  // three in ten seconds
    void ClearUnReadMsgCount();

private:
    using Reasons = std::vector<std::pair<int, std::string>>;  // by the reply's state; 0: any other
    void Ask(const Json& request, Reasons reasons, std::function<void(const Json&)> done, Heard success, Heard fail, bool isShown = true);
    void Edit(const std::string& name, const std::string& introduction, int icon, int isPublic, Heard success, Heard fail);
    void ExplainLists();                           // why one doesn't come
    void On_Req_GuildInfo(const Json& reply);
    void On_BeModify_Position(int position);
    void On_BeApply_Join(const Json& message);
    void On_ReciveGuildMsg(const Json& message);
    void LeaveGuild();                             // or be made to
    void CheckRD_Contribution() const;
    void KeepNewest() const;                       // of the talk: as heard
    std::map<std::string, int> _shopItemBuyCount;
    std::vector<std::int64_t> _ls_SendMsgTime;     // by the server's clock
};

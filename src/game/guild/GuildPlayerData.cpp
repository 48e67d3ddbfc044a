/*
 * Sends the player's guild requests and keeps what is known in between: the guild's state, its
 * lists and its talk. Requests pass through Ask, which lets the method take in the data and then
 * calls the caller's success, or explains a refusal and calls fail. Joining, founding and leaving
 * don't work out the new state here but ask for the guild info again; On_Req_GuildInfo takes it in
 * and sends the event that screens redraw on.
 */
#include "game/guild/GuildPlayerData.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "game/building/RoomsData.h"
#include "game/guild/GuildLoader.h"
#include "game/messages/MessageManager.h"
#include "game/social/SocialPlayerData.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr int membersAPage = 10, applicantsAPage = 6, applicantsLast = 120;
constexpr const char* checkedMenu = "CheckedGuildMenu";

// The guild's id is fixed in both requests, so a list needs a new protocol, not just a Clear, when
// it turns to another guild.
ScrollPageManager<GuildMemberData>::Protocol MembersOf(int guildId) {
    return {Json::object({{"type", 5312}, {"guildId", guildId}}), "memberIdList", "firstPage", Json::object({{"type", 5313}, {"guildId", guildId}}), "memberIdList", "result",
            [](const Json& record) { return GuildMemberData(record.str()); }};
}
ScrollPageManager<GuildMemberData>::Protocol Applicants() {
    return {Json::object({{"type", 5316}}), "memberIdList", "firstPage", Json::object({{"type", 5317}}), "memberIdList", "result",
            [](const Json& record) { return GuildMemberData(record.str()); }};
}
ScrollPageManager<GuildRankBarDataRef>::Protocol Ranking() {
    return {Json::object({{"type", 5321}}), "guildIdList", "firstPage", Json::object({{"type", 5322}}), "guildIdList", "result",
            [](const Json& record) { return GuildRankBarDataRef(record.str()); }};
}
std::vector<GuildInfoBarDataRef> ReadGuilds(const Json& records) {
    std::vector<GuildInfoBarDataRef> guilds;
    MyJsonUtils::EachRecord(records, [&guilds](const Json& record) { guilds.emplace_back(record.str()); });
    return guilds;
}
void Tell(int event, const Json& message = Json()) { QEventSystem::GetInstance().Send(event, message); }
}  // namespace

GuildPlayerData::GuildPlayerData()
    : _spm_GridleMember(MembersOf(0), membersAPage), _spm_OtherGridleMember(MembersOf(0), membersAPage),
      _spm_GridleApplication(Applicants(), applicantsAPage, applicantsLast), _spm_GridleRank(Ranking()) {}

void GuildPlayerData::InitData() {
    ExplainLists();
    const auto hear = [this](int event, std::function<void(const Json&)> take) {
        QEventSystem::GetInstance().Register(event, this, [take = std::move(take)](int, const Json& message) { take(message); });
    };
    // Req_GuildInfo gives Ask no data step of its own; what it asked for reaches the state through
    // this event.
    hear(7301, [this](const Json& reply) { On_Req_GuildInfo(reply); });
    hear(7396, [this](const Json& push) { On_ReciveGuildMsg(push["msg"]); });
    hear(7397, [this](const Json& push) {
        // The state is reset before the event goes out, so that listeners already find the player
        // outside.
        LeaveGuild();
        Tell(ClientMessageConst::Key_5397_On_BeRemove, push);
    });
    hear(7398, [this](const Json& push) { On_BeModify_Position(push["position"].i32()); });
    hear(7399, [this](const Json& push) {
        // Looked at before On_BeApply_Join asks anew, so the dot is for a player who was still
        // outside when the push came. LoadViewData in GuildMenu removes it.
        if (!guildState.IsJoin()) MessageManager::GetInstance().AddRedDotMessageKey(RD_28("2"), 0);
        On_BeApply_Join(push);
    });
}

// Screens show what is known; the player hears why there is no more.
void GuildPlayerData::ExplainLists() {
    constexpr int first = -2, second = -3;
    const auto tip = [](int state, const char* text, const char* onFirst = nullptr, const char* onSecond = nullptr) {
        // States -2 and -3 get their own text where one is given, anything else the general one:
        // -3 from a list with a text for -2 only shows the general one.
        SceneManager::ShowCommonLineTip(state == first && onFirst ? onFirst : state == second && onSecond ? onSecond : text);
    };
    _spm_GridleMember.onRefused.Set(this, [tip](int state, bool isList) {
        if (isList) tip(state, "请求指定公会全部成员列表失败", "请求指定公会全部成员列表失败，未加入公会");
    });
    _spm_GridleApplication.onRefused.Set(this, [tip](int state, bool isList) {
        if (isList) tip(state, "请求申请列表", "请求申请列表，未加入公会");
        else tip(state, "请求申请列表", "请求申请列表，玩家不存在", "请求申请列表，申请不存在");
    });
    _spm_GridleRank.onRefused.Set(this, [tip](int state, bool isList) {
        if (isList) tip(state, "请求全部公会排行列表失败", "请求全部公会排行列表失败，未加入公会");
        else tip(state, "请求公会排行列表失败");
    });
    _spm_GuildMsg.onRefused.Set(this, [tip](int state) { tip(state, "获取聊天记录失败", "未加入公会"); });
}

// What was said or decided meanwhile never comes.
void GuildPlayerData::ReconnectionRead(const Json&) {
    _spm_GuildMsg.Clear();
    _spm_GridleMember.CheckUpdateData();
    _spm_GridleApplication.CheckUpdateData();
    _spm_GridleRank.CheckUpdateData();
    Req_GuildInfo();
}
void GuildPlayerData::ResetDayilyData() {
    guildState.todayContribution = 0;
    Tell(ClientMessageConst::OnGuildContribution);
}

void GuildPlayerData::Ask(const Json& request, Reasons reasons, std::function<void(const Json&)> done, Heard success, Heard fail, bool isShown) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, this, [done = std::move(done), success](const Json& reply) {
        // done comes first, so that success already finds the new data in place.
        if (done) done(reply);
        success(reply);
    }, [reasons = std::move(reasons), fail](const Json& reply) {
        const int state = reply["state"].i32();
        // The first match wins, and 0 matches whatever is left, so it has to stand last. In
        // Create_Guild -3 tells of a name already taken, while -9 gets the general text. Without
        // reasons nothing is shown.
        const auto why = std::find_if(reasons.begin(), reasons.end(), [state](const auto& reason) { return reason.first == state || reason.first == 0; });
        if (why != reasons.end()) SceneManager::ShowCommonLineTip(why->second);
        fail(reply);
    }, isShown);
}

// --- what the guild is ---

void GuildPlayerData::Req_GuildInfo(Heard success, Heard fail, bool isShown) { Ask(Json::object({{"type", 5301}, {"myInfo", GetMyInfo()}}), {}, nullptr, success, fail, isShown); }

void GuildPlayerData::On_Req_GuildInfo(const Json& reply) {
    if (reply["state"].i32() != 1) return;
    const int former = std::exchange(guildState.guildId, std::max(0, reply["guildId"].i32()));
    _shopItemBuyCount.clear();
    for (const std::string& bought : MyJsonUtils::ReadStringList(reply, "shopState")) {
        const std::vector<std::string> fields = MyStringUtil::Split(bought, '_');
        // An entry is an item's id and a count joined by an underscore: "a7_3" means 3 of a7. One
        // without a count is passed over, and an id may hold no underscore of its own.
        if (fields.size() > 1) _shopItemBuyCount[fields[0]] = MyJsonUtils::ParseInt(fields[1]);
    }
    if (guildState.guildId != former) {            // the lists belong to another one now
        _spm_GridleMember.Clear();
        _spm_GridleMember.protocol = MembersOf(guildState.guildId);
        // The applicants and the talk name no guild in their requests, so emptying them is enough.
        _spm_GridleApplication.Clear();
        _spm_GuildMsg.Clear();
    }
    if (guildState.IsJoin()) {
        guildState.FillData(reply["guildState"]);
        CheckRD_Contribution();
    } else {
        recommentedGuildInfos = ReadGuilds(reply["guildList"]);
        MessageManager::GetInstance().RemoveRedDotMessageKey(RD_28("1"));  // what it called for is over
        ClearUnReadMsgCount();
    }
    // Sent last, when state and lists are up to date, because screens redraw from them.
    Tell(guildState.IsJoin() ? ClientMessageConst::OnGuildInfoLoaded : ClientMessageConst::OnRecommendedGuildLoaded, reply);
}

void GuildPlayerData::CheckRedData() {
    Req_GuildInfo({this, [this](const Json&) {
        // Only for a player who has no guild and has never got into the hall; GuildMenu saves the
        // key at the first successful entering.
        if (!guildState.IsJoin() && !PlayerPrefabsUtil::HasPlayerDataKey(checkedMenu)) MessageManager::GetInstance().AddRedDotMessageKey(RD_28("0"), 0);
    }});
}

std::string GuildPlayerData::GetMyInfo() {
    const auto& me = Data<SocialPlayerData>();
    // Four fields in fixed order, parted by #. The hotel's name is free text and so goes encoded.
    return me.avatarIndex + "#" + me.frameIndex + "#" + me.titleIndex + "#" + MyEncode(Data<RoomsData>().HotelName);
}

// Has to come before Req_OtherGuild, which asks for the guild stored here. The list is emptied
// along with the change of protocol, so that no members of the guild shown before remain.
void GuildPlayerData::ShowOther(const GuildRankBarDataRef& guild) {
    OnShowOtherGuild = guild;
    _spm_OtherGridleMember.Clear();
    _spm_OtherGridleMember.protocol = MembersOf(guild.guildId);
}

void GuildPlayerData::Req_OtherGuild(Heard success) {
    Ask(Json::object({{"type", 5322}, {"guildIdList", Json::array({OnShowOtherGuild.guildId})}}), {}, [this](const Json& reply) {
        MyJsonUtils::EachRecord(reply["result"], [this](const Json& record) {
            const GuildRankBarDataRef guild(record.str());
            // By the time of the answer the player may be looking at another guild; a record of
            // the former one is then ignored.
            if (guild.guildId == OnShowOtherGuild.guildId) OnShowOtherGuild = guild;
        });
    }, success, nullptr, false);
}

bool GuildPlayerData::HasVicePresident() const {
    // Judges only by the members held here, and says no while the list is empty.
    const auto members = _spm_GridleMember.GetAll();
    return std::any_of(members.begin(), members.end(), [](const auto& member) { return member->pos == GuildPosition::Vice; });
}

// --- coming and going ---

void GuildPlayerData::Create_Guild(const std::string& name, const std::string& introduction, int icon, Heard success, Heard fail) {
    const Json request = Json::object({{"type", 5302}, {"name", MyEncode(name)}, {"introduction", MyEncode(introduction)}, {"icon", icon}, {"isPublic", 0}, {"myInfo", GetMyInfo()}});
    Ask(request, {{-5, "公会信息不合规，无法创建"}, {-4, "已加入公会，无法创建"}, {-3, "公会名称已被占用，无法创建"}, {-2, "创建公会所需材料不足"}, {0, "公会创建失败"}},
        [this](const Json&) { Req_GuildInfo(); }, success, fail);
}
void GuildPlayerData::Search_Guild(int guildId, Heard success, Heard fail) {
    Ask(Json::object({{"type", 5303}, {"guildId", guildId}}), {{-2, "所查询公会不存在"}, {0, "查询公会失败"}},
        [this](const Json& reply) { searchedGuildInfos = ReadGuilds(reply["guild"]); }, success, fail);
}
void GuildPlayerData::Req_Send_JoinApplication(int guildId, Heard success, Heard fail) {
    Ask(Json::object({{"type", 5304}, {"guildId", guildId}, {"myInfo", GetMyInfo()}}),
        {{-6, "已经申请过该公会"}, {-5, "已向该公会发送申请"}, {-4, "请求的公会收到申请已满"}, {-3, "您已加入其它公会，无法加入新公会"}, {-2, "所请求公会不存在"}, {0, "加入公会失败"}},
        [this](const Json&) { On_BeApply_Join(Json()); }, success, fail);
}
void GuildPlayerData::Refresh_RecommendGuild(Heard success, Heard fail) {
    Ask(Json::object({{"type", 5305}}), {}, [this](const Json& reply) { recommentedGuildInfos = ReadGuilds(reply["guildList"]); }, success, fail);
}
void GuildPlayerData::QuickJoin_Guild(Heard success, Heard fail) {
    // On success the listeners are told just as after push 7399. The guildId of 1 is a constant
    // and not the guild joined; the real id comes with the guild info.
    Ask(Json::object({{"type", 5306}, {"myInfo", GetMyInfo()}}), {{-3, "未找到合适的公会"}, {-2, "您已加入其它公会，无法加入新公会"}, {0, "加入公会失败"}},
        [this](const Json&) { On_BeApply_Join(Json::object({{"result", 1}, {"guildId", 1}})); }, success, fail);
}

// Whether the player is in now, the server says.
void GuildPlayerData::On_BeApply_Join(const Json& message) {
    Req_GuildInfo();
    Tell(ClientMessageConst::Key_5399_On_BeApply_Join, message);
}

void GuildPlayerData::Quite_Guild(Heard success, Heard fail) {
    Ask(Json::object({{"type", 5307}}), {{-3, "会长无法退出工会"}, {-2, "退出公会失败，未加入公会"}, {0, "退出公会失败"}}, [this](const Json&) {
        SceneManager::ShowCommonLineTip("已退出公会");
        LeaveGuild();
    }, success, fail);
}
// Serves both quitting and being sent away. The state goes first, then the lists that belong to
// it; the ranking stays, since its requests name no guild. The request at the end brings the
// guilds to recommend.
void GuildPlayerData::LeaveGuild() {
    guildState = GuildState();
    _spm_GuildMsg.Clear();
    _spm_GridleMember.Clear();
    _spm_GridleApplication.Clear();
    Req_GuildInfo();
}

void GuildPlayerData::Dismiss_President(Heard success, Heard fail) {
    Ask(Json::object({{"type", 5308}}), {{-4, "辞退会长职务失败，需要存在副会长"}, {-3, "职位不是会长"}, {-2, "辞退会长失败，未加入公会"}, {0, "辞退会长职务失败"}}, [this](const Json&) {
        SceneManager::ShowCommonLineTip("已辞退会长");
        ClearUnReadMsgCount();
        On_BeModify_Position(GuildPosition::Member);
    }, success, fail);
}
void GuildPlayerData::On_BeModify_Position(int position) {
    // Stored before the event goes out, since GuildMenu then decides anew whether to show the edit
    // button.
    guildState.position = position;
    _spm_GridleMember.CheckUpdateData();
    _spm_GridleApplication.Clear();
    Tell(ClientMessageConst::Key_5398_On_BeModify_Position);
}

// --- officers ---

void GuildPlayerData::Edit(const std::string& name, const std::string& introduction, int icon, int isPublic, Heard success, Heard fail) {
    const Json request = Json::object({{"type", 5311}, {"name", MyEncode(name)}, {"introduction", MyEncode(introduction)}, {"icon", icon}, {"isPublic", isPublic}});
    Ask(request, {{-5, "公会名称重复"}, {-4, "权限不足"}, {-3, "未加入工会"}, {-2, "公会信息不合规"}, {0, "修改公会信息失败"}}, [=, this](const Json& reply) {
        // An empty text or -1 means unchanged: Edit("", "", 3, -1) alters only the icon in the
        // state kept here.
        if (!name.empty()) guildState.guildName = name;
        if (!introduction.empty()) guildState.introduction = OneParagraph(introduction);
        if (icon != -1) guildState.icon = icon;
        if (isPublic != -1) guildState.isPublic = isPublic == 1;
        Tell(ClientMessageConst::OnGuildInfoModefied, reply);
    }, success, fail);
}

void GuildPlayerData::Req_SetPosition_Member(int userId, int position, Heard success, Heard fail) {
    // Any other position is dropped before asking, and then neither success nor fail is called.
    if (position != GuildPosition::Vice && position != GuildPosition::Member) return;
    Ask(Json::object({{"type", 5314}, {"memberId", userId}, {"position", position}}),
        {{-6, "修改成员职务失败，该成员不允许被设置为" + GuildLoader::GetPosDesc(position)}, {-5, "修改成员职务失败，公会成员不存在"}, {-4, "修改成员职务失败，玩家不存在"}, {-3, "修改成员职务失败，权限不足"}, {-2, "修改成员职务失败，未加入公会"}, {0, "修改成员职务失败"}},
        [=, this](const Json&) {
            if (const auto member = _spm_GridleMember.GetData_ById(userId)) member->pos = position;
        }, success, fail);
}
void GuildPlayerData::Req_Remove_Member(int userId, Heard success, Heard fail) {
    Ask(Json::object({{"type", 5315}, {"memberId", userId}}),
        {{-6, "移除成员失败，该成员不允许被移除"}, {-5, "移除成员失败，公会成员不存在"}, {-4, "移除成员失败，玩家不存在"}, {-3, "移除成员失败，权限不足"}, {-2, "移除成员失败，未加入公会"}, {0, "移除成员失败"}},
        [=, this](const Json&) {
            // The count drops only together with an entry, so a second answer for the same member
            // can't lower it twice.
            if (_spm_GridleMember.Remove(userId)) --guildState.memberCount;
            Tell(ClientMessageConst::OnGuildApplyNewMember);
        }, success, fail);
}
void GuildPlayerData::Apply_Join(int userId, bool isAccept, Heard success, Heard fail) {
    const Heard gone(this, [=, this](const Json& reply) {      // nobody waits there any more
        constexpr int noPlayer = -4, elsewhere = -6;
        // With -4 to -6 no decision on this applicant is possible any more, so the entry goes.
        // With -7, a full guild, or -3, lacking rights, it stays and can be decided later. Ask has
        // shown the reason before this runs.
        if (const int state = reply["state"].i32(); state <= noPlayer && state >= elsewhere && _spm_GridleApplication.Remove(userId)) Tell(ClientMessageConst::OnGuildApplicationChanged);
        fail(reply);
    });
    Ask(Json::object({{"type", 5318}, {"memberId", userId}, {"agree", isAccept ? 1 : 0}}),
        {{-7, "公会已满员"}, {-6, "对方已加入其它公会"}, {-5, "申请不存在"}, {-4, "玩家不存在"}, {-3, "权限不足"}, {-2, "未加入公会"}, {0, "处理申请失败"}}, [=, this](const Json&) {
            _spm_GridleApplication.Remove(userId);
            if (isAccept) {
                // Only the id is known so far, so the entry goes to the end of the list, and
                // LoadCat in GuildMenu passes over it until its avatar is known.
                _spm_GridleMember.Add(_spm_GridleMember.DataCount(), GuildMemberData(userId), false);
                ++guildState.memberCount;
            }
            // Sent after list and count have changed, as GuildMenu redraws the member count on
            // this event.
            Tell(ClientMessageConst::OnGuildApplicationChanged);
        }, success, gone);
}

/*
 * Keeps what the game knows of the player's social life: the header, friends, requests,
 * recommended players, ticket counts and invitations. Methods send a request through Ask or
 * AskAbout, and the local records change only once the answer, or a push from the server, has
 * come. Then onChanged tells the open screens to draw again. One player can have separate records
 * in several lists, so changes go through Each, and the friend list keeps its stars in front,
 * which AfterStars relies on.
 */
#include "game/social/SocialPlayerData.h"

#include <algorithm>
#include <utility>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/messages/MessageManager.h"
#include "game/services/PlayerIDText.h"
#include "game/social/PlayerHead.h"
#include "game/store/StoreLoader.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/popups/UINewsBox.h"

namespace {
// A name without a number follows the one before it: CountData is 3915 and AccptTkt_All 3918. A
// name put in between would shift the message types behind it, up to the next one with a number of
// its own.
enum Request {
    RecomUserList = 3902, SendFrdReq, AcptFrdReq, IgnFrdReq, SetFrdStar = 3907, UnSetFrdStar, SendLike, SendTkt, SendTktReq, AccptTkt, Query, Sever,
    CountData, IgnFrdReq_All, SendTkt_All, AccptTkt_All, InvitationCountData = 3921, SetInvitationCode, GetInvitationRwd, FullFrdIdList = 3931,
    AssignedFrdList, AllFrdReqIdList, AssignedFrdReqList, GetPlayerHeader = 3941, SetName, SetAvatar, SetAvatarFrame, SetTitle,
    ReadLeavingMessage = 3951, EditLeavingMessage, ReadName
};
enum Push { RcvTkt = 5995, RcvTktReq, RcvSever, RcvFrdAcpt, RcvFrdReq };

constexpr int pageSize = 6;
// These must equal what Tab() returns in the panels: a dot set here under RD_12 is the one that
// the panel takes away when it hides.
constexpr const char *friendTab = "frd", *requestTab = "msg";
constexpr const char *limitReached = "今天的可领取车票已达次数限制", *noFriend = "对方和你并非好友关系", *ticketsFull = "车票已满，暂时无法领取车票哦~",
                     *givenToAll = "已向所有好友赠送车票";

Json Plain(int type) { return Json::object({{"type", type}}); }
int UserId(const Json& message) { return MyJsonUtils::ParseInt(MyJsonUtils::TextOf(message["userId"])); }

// Both lists load in the same two ways, whole with a first page or by chosen ids, and differ in
// the message types and in the flags with which a record is read.
ScrollPageManager<FriendDataRef>::Protocol ListOf(int all, int some, FriendFlags told) {
    return {Plain(all).set("pageSize", pageSize), "userIdList", "firstPage", Plain(some), "idList", "result",
            [told](const Json& record) { return FriendDataRef(record, told); }};
}

// Who asks several players is answered for each: the first answer tells why none of them was asked.
int StateOf(const Json& refusal) {
    // A result of [-3, 1] gives -3; without a result, or with an empty one, the plain state
    // counts.
    return refusal.has("result") && !refusal["result"].empty() ? refusal["result"][0].i32() : refusal["state"].i32();
}

// "由于对方的好友已满，云上打盹等3间旅馆的好友邀请通过失败". Not each name is known yet.
std::string Unaccepted(const std::string& why, const char* one, const std::vector<std::string>& hotels) {
    if (hotels.empty()) return "";
    // The first name that isn't empty stands for them all. Three hotels of which only the second
    // is known, as 云上, give 云上等3间旅馆; two without names give just 2间旅馆. A single hotel is named
    // without a number.
    const auto known = std::ranges::find_if(hotels, [](const std::string& name) { return !name.empty(); });
    const std::string first = known == hotels.end() ? "" : *known;
    if (hotels.size() == 1) return why + first + one + "\n";
    return why + first + (first.empty() ? "" : "等") + std::to_string(hotels.size()) + "间旅馆的好友邀请通过失败\n";
}
}  // namespace

SocialPlayerData::SocialPlayerData()
    : friends(ListOf(FullFrdIdList, AssignedFrdList, FriendFlags::All), pageSize), requests(ListOf(AllFrdReqIdList, AssignedFrdReqList, FriendFlags::None), pageSize) {
    LoadPlayerHeaderData({});
}

void SocialPlayerData::InitData() {
    // Rows that arrive later, as the player scrolls, count as a change too, so an open panel draws
    // them.
    for (auto* list : {&friends, &requests}) list->onFilled.Add(this, [this] { onChanged.Raise(); });
    OnPush(RcvTkt, [this](const Json& message) {
        Each(UserId(message), [](FriendDataRef& player) { player.isReceiveTicket = true; });
        Remind(friendTab, true);
    });
    OnPush(RcvTktReq, [this](const Json& message) {
        Each(UserId(message), [](FriendDataRef& player) { player.isReceiveTicketReq = true; });
        Remind(friendTab, true);
    });
    OnPush(RcvSever, [this](const Json& message) { Lose(UserId(message)); });
    OnPush(RcvFrdAcpt, [this](const Json& message) {
        Befriend(FriendDataRef(message["data"], FriendFlags::None));
        Remind(friendTab, true);
    });
    OnPush(RcvFrdReq, [this](const Json& message) {
        // Goes behind the last request, since DataCount is the index after it.
        requests.Add(requests.DataCount(), FriendDataRef(message["data"], FriendFlags::None), true);
        Remind(requestTab, true);
    });
}
void SocialPlayerData::OnPush(int event, const std::function<void(const Json&)>& happened) {
    QEventSystem::GetInstance().Register(event, this, [this, happened](int, const Json& message) {
        // Pushes with another state are dropped without a redraw. For the rest, onChanged comes
        // after the handler, so listeners see the finished change.
        if (message["state"].i32() != 1) return;
        happened(message);
        onChanged.Raise();
    });
}
void SocialPlayerData::Remind(const char* tab, bool on) {
    MessageManager::GetInstance().Set(RD_12(tab), on);
}

void SocialPlayerData::InitOver() {
    PlayerIDText::Show();
    ReqGetPlayerHeader();
    Req_InvitationCountData();
}
// Nothing of this is in the snapshot: an open screen asks again.
void SocialPlayerData::ReconnectionRead(const Json&) {
    // Has to come before the raise: an open list panel asks for the counts as it redraws, and
    // would get nothing new while they pass for known.
    countsKnown = false;
    CheckUpdateData();
    onChanged.Raise();
}
// Only the marks and counters of tickets start afresh with the day. Stars, likes, the number of
// friends and the limits stay.
void SocialPlayerData::ResetDayilyData() {
    sendTktCount = rcvTktCount = 0;
    for (const Player& player : friends.GetAll())
        player->isReceiveTicketReq = player->isReceiveTicket = player->isAcceptTicket = player->isSendTicketReq = player->isSendTicket = false;
    onChanged.Raise();
}

// The way out for the requests here, except for the nickname. On refusal it shows the tip that
// fits the state, if one is listed, and then calls fail with that state, listed or not. So a
// caller's fail needn't repeat a listed tip, and has to speak up itself for the others.
void SocialPlayerData::Ask(Json request, std::function<void(const Json&)> success, std::vector<Refusal> refusals, std::function<void(int)> fail, bool quietly) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, this, std::move(success), [refusals = std::move(refusals), fail = std::move(fail)](const Json& reply) {
        const int state = StateOf(reply);
        for (const Refusal& refusal : refusals)
            if (refusal.state == state) SceneManager::ShowCommonLineTip(refusal.tip);
        if (fail) fail(state);
    }, !quietly);
}
// For requests about a single player. It raises onChanged after success has changed the records,
// but not after a refusal: a fail that changes something has to raise it itself, as Req_Sever
// does.
void SocialPlayerData::AskAbout(int type, int userId, std::function<void()> success, std::vector<Refusal> refusals, std::function<void(int)> fail) {
    Ask(Plain(type).set("userId", userId), [this, success = std::move(success)](const Json&) {
        success();
        onChanged.Raise();
    }, std::move(refusals), std::move(fail));
}

// --- the header ---

void SocialPlayerData::LoadPlayerHeaderData(const Json& data) {
    const auto read = [&](const char* key, const char* otherwise) {
        const std::string text = MyJsonUtils::readString(data, key);
        return text.empty() ? otherwise : text;
    };
    nickName = read("nickName", "");
    avatarIndex = read("iconIndex", Const::ItemId_DefaultAvater);
    frameIndex = read("frameIndex", Const::ItemId_DefaultAvaterFrame);
    // With no object to read, the title is the default one. An object without a title gives an
    // empty title, so having none is kept apart from not having been told yet.
    titleIndex = read("titleIndex", data.isObject() ? "" : Const::ItemId_DefaultTitle);
}
void SocialPlayerData::ReqGetPlayerHeader(Done done) {
    const auto load = [this, done](const Json& data) {
        LoadPlayerHeaderData(data);
        // All three are sent, whether or not the value differs, so whoever listens to just one of
        // them still hears of the new header.
        for (const int event : {ClientMessageConst::OnReName, ClientMessageConst::OnReAvatar, ClientMessageConst::OnReFrame}) QEventSystem::GetInstance().Send(event, {});
        onChanged.Raise();
        done();
    };
    // done runs after a refusal too, but then the old header stays and no event is sent.
    Ask(Plain(GetPlayerHeader), [load](const Json& reply) { load(reply["data"]); }, {}, [done](int) { done(); }, true);
}

// The ticket is spent only when the name has passed.
void SocialPlayerData::ReqSetNickName(const std::string& name, Done success, Done fail) {
    auto& session = GameKbeManager::GetInstance();
    // Read before the request goes out, because its success handler fills nickName and would make
    // a first name look like a second.
    const bool isFirst = nickName.empty();
    MergetMessageData* naming = session.ReqMergetMessage(Plain(SetName).set("name", name), this, [this, name, success](const Json&) {
        nickName = name;
        QEventSystem::GetInstance().Send(ClientMessageConst::OnReName, {});
        onChanged.Raise();
        success();
    }, [fail](const Json&) { fail(); });
    if (isFirst || !naming) return;
    // The messages that use up the ticket are bound to the naming message. For a first name, or
    // when no naming message was made, no ticket is touched.
    for (MergetMessageData* ticket : Data<ItemPlayerData>().UseItem(Const::ReNameTicketId, 1, ItemUsage::Rename, this, nullptr, nullptr, true))
        if (ticket) GameKbeManager::BindMessageData(naming, ticket, PreMessageTypeEnum::SuccessCall);
}
// One path for the avatar, the frame and the title: field says which member takes the id, and an
// event of 0 means that none is sent, as for titles. The member changes only on success, so a
// refusal leaves the old choice in place.
void SocialPlayerData::SetHeader(int type, const std::string& id, std::string SocialPlayerData::*field, int event, Done success, Done fail) {
    Ask(Plain(type).set("index", id), [=, this](const Json&) {
        this->*field = id;
        if (event) QEventSystem::GetInstance().Send(event, {});
        onChanged.Raise();
        success();
    }, {}, [fail](int) { fail(); });
}
void SocialPlayerData::ReqSetAvatar(const std::string& id, Done success, Done fail) {
    SetHeader(SetAvatar, id, &SocialPlayerData::avatarIndex, ClientMessageConst::OnReAvatar, std::move(success), std::move(fail));
}
void SocialPlayerData::ReqSetFrame(const std::string& id, Done success, Done fail) {
    SetHeader(SetAvatarFrame, id, &SocialPlayerData::frameIndex, ClientMessageConst::OnReFrame, std::move(success), std::move(fail));
}
void SocialPlayerData::ReqSetTitle(const std::string& id, Done success, Done fail) {
    SetHeader(SetTitle, id, &SocialPlayerData::titleIndex, 0, std::move(success), std::move(fail));
}
bool SocialPlayerData::IsNullShowingCat() { return PlayerPrefabsUtil::GetPlayerDataInt(Const::Player_Prefab_ShowingIdleCat) == 0; }

// --- the lists ---

void SocialPlayerData::Each(int userId, const std::function<void(FriendDataRef&)>& change) {
    for (const Player& player : {friends.GetData_ById(userId), requests.GetData_ById(userId)})
        if (player) change(*player);
    for (const Player& player : recommended)
        if (player->userId == userId) change(*player);
}
// The index of the first friend without a star: 2 when two stars lead the list, the size of the
// list when all have one, 0 when it is empty.
int SocialPlayerData::AfterStars() const {
    const std::vector<Player> all = friends.GetAll();
    return static_cast<int>(std::find_if(all.begin(), all.end(), [](const Player& player) { return !player->isStar; }) - all.begin());
}
// What is between the two is asked for when the row shows.
void SocialPlayerData::Befriend(const FriendDataRef& player) {
    FriendDataRef friendOf = player;
    friendOf.isFrd = true;
    // Must come before Add, which would make the player known. Somebody who is already in the list
    // isn't counted twice.
    friendCount += friends.GetData_ById(player.userId) ? 0 : 1;
    friends.Add(AfterStars(), friendOf, false);
    // The dot goes out only with the last request, and only if this player had one.
    if (requests.Remove(player.userId) && requests.DataCount() == 0) Remind(requestTab, false);
    Each(player.userId, [](FriendDataRef& known) { known.isFrd = true; });
}
void SocialPlayerData::Lose(int userId) {
    friends.Remove(userId);
    friendCount = std::max(0, friendCount - 1);
    // Clearing isSendFriendReq as well lets a recommended row stop saying that a request is on its
    // way to someone who has just been lost.
    Each(userId, [](FriendDataRef& known) { known.isFrd = known.isSendFriendReq = false; });
}

void SocialPlayerData::CheckUpdateData() {
    friends.CheckUpdateData();
    requests.CheckUpdateData();
}
void SocialPlayerData::Req_15_CountData() {
    // The flag is set when asking, not when the answer comes, so redraws in the meantime don't
    // send the request again. A refusal takes it back, and the next redraw tries once more.
    if (std::exchange(countsKnown, true)) return;
    Ask(Plain(CountData), [this](const Json& reply) {
        OnCountData(reply["countData"].str());
        onChanged.Raise();
    }, {}, [this](int) { countsKnown = false; }, true);
}
// "8_50#0#0_5": friends and their limit; tickets given; tickets taken and their limit.
void SocialPlayerData::OnCountData(const std::string& countData) {
    // The example gives friendCount 8, friendMax 50, sendTktCount 0, rcvTktCount 0 and rcvTktMax
    // 5. Parts are reached with at, which throws when there are fewer than three.
    const std::vector<std::string> parts = MyStringUtil::Split(countData, '#');
    const auto pair = [&](std::size_t i) { return MyStringUtil::SplitString2Int(parts.at(i), '_'); };
    friendCount = pair(0).at(0);
    friendMax = pair(0).at(1);
    sendTktCount = pair(1).at(0);
    rcvTktCount = pair(2).at(0);
    rcvTktMax = pair(2).at(1);
}

// --- to find others, and to be friends ---

void SocialPlayerData::Req_Query(int userId, Heard found, Done fail) {
    Ask(Plain(Query).set("userId", userId), found, {{-2, "玩家编号不存在"}}, [fail](int) { fail(); });
}
void SocialPlayerData::Req_RecommnedFriendReqList(bool forceRefresh, Done ready) {
    // The known players will do as long as at least one of them can still be added. Once all have
    // been asked, a new list is fetched even without force. In the first case ready runs before
    // this method returns.
    const bool offers = std::any_of(recommended.begin(), recommended.end(), [](const Player& player) { return player->CanAdd(); });
    if (offers && !forceRefresh) return ready();
    Ask(Plain(RecomUserList), [this, ready](const Json& reply) {
        recommended.clear();
        MyJsonUtils::EachRecord(reply["result"], [this](const Json& record) { recommended.push_back(std::make_shared<FriendDataRef>(record, FriendFlags::None)); });
        ready();
    });
}
void SocialPlayerData::Req_SendFrdReq(int userId, Done success) {
    // The id goes in an array even when it is alone, as in ReqAddAll, so a refusal may come as a
    // result list, which StateOf reads.
    Ask(Plain(SendFrdReq).set("userId", Json::array({userId})), [this, userId, success](const Json&) {
        Each(userId, [](FriendDataRef& player) { player.isSendFriendReq = true; });
        success();
        onChanged.Raise();
    }, {{-2, "当前好友已达上限"}, {-3, "已向对方发送过请求"}, {-4, "对方的好友请求已满"}, {-5, "不能添加自己为好友"}, {-6, "对方的好友请求已满"}});
}
void SocialPlayerData::ReqAddAll() {
    std::vector<int> asked;
    Json ids = Json::array();
    for (const Player& player : recommended)
        if (player->CanAdd()) ids.push(asked.emplace_back(player->userId));
    if (asked.empty()) return;
    Ask(Plain(SendFrdReq).set("userId", ids), [this, asked](const Json& reply) {
        constexpr int before = -3;
        // Answers stand in the order of the ids sent, which asked preserves. For ids 11, 12, 13
        // and the result 1, -3, -2, the first two are marked as asked, since -3 means that a
        // request was there already; 13 can be tried again.
        for (std::size_t i = 0; i < asked.size(); ++i)
            if (const int code = reply["result"][i].i32(); code == 1 || code == before) Each(asked[i], [](FriendDataRef& player) { player.isSendFriendReq = true; });
        onChanged.Raise();
    }, {{-2, "当前好友已达上限"}});
}

void SocialPlayerData::ReqAcceptFriendReq(int userId) { Accept({userId}); }
void SocialPlayerData::ReqAcceptFriendReq_All() {
    std::vector<int> all;
    for (const Player& player : requests.GetAll()) all.push_back(player->userId);
    if (!all.empty()) Accept(std::move(all));
}
// Each new friend goes before the last one: backwards they keep the order of the requests.
void SocialPlayerData::Accept(std::vector<int> userIds) {
    // With friend 7 as the only star and requests 11, 12, 13, the ids go out as 13, 12, 11. Each
    // is put in at index 1, which leaves 7, 11, 12, 13. The answers are matched against this same
    // reversed list.
    std::reverse(userIds.begin(), userIds.end());
    Json ids = Json::array();
    for (const int id : userIds) ids.push(id);
    Ask(Plain(AcptFrdReq).set("userId", ids), [this, userIds](const Json& reply) {
        constexpr int ownFull = -2, theirsFull = -3;
        std::vector<std::string> own, theirs;
        for (std::size_t i = 0; i < userIds.size(); ++i) {
            // Looked up only now: a request that has gone in the meantime is skipped, whatever its
            // code. The pointer also keeps the record alive while Befriend removes it from
            // requests.
            const Player player = requests.GetData_ById(userIds[i]);
            const int code = reply["result"][i].i32();
            if (!player) continue;
            if (code == 1) Befriend(*player);
            if (code == ownFull) own.push_back(player->hotelName);
            if (code == theirsFull) theirs.push_back(player->hotelName);
        }
        // Refusals are gathered by whose list was full and shown in one box, instead of one for
        // each player.
        const std::string text = Unaccepted("由于对方的好友已满，", "旅馆的好友邀请通过失败", theirs) + Unaccepted("由于好友已满，", "旅馆的邀请通过失败", own);
        if (!text.empty()) PopUp<UINewsBox>().DoShow(text);
        onChanged.Raise();
    });
}
void SocialPlayerData::ReqIgnoreFriendReq(int userId) {
    AskAbout(IgnFrdReq, userId, [this, userId] { requests.Remove(userId); });
}
void SocialPlayerData::Req_16_IgnFrdReq_ALl() {
    if (requests.DataCount() == 0) return;
    Ask(Plain(IgnFrdReq_All), [this](const Json&) {
        for (const Player& player : requests.GetAll()) requests.Remove(player->userId);
        onChanged.Raise();
    });
}
void SocialPlayerData::Req_Sever(int userId, Done success) {
    constexpr int noFriends = -3;                  // the other was faster: it has come about
    AskAbout(Sever, userId, [this, userId, success] {
        Lose(userId);
        success();
    }, {}, [this, userId, success](int state) {
        // With -3 the aim is reached anyway, so the friend leaves the list and the caller hears
        // success. Other states change nothing.
        if (state != noFriends) return;
        friends.Remove(userId);
        success();
        onChanged.Raise();
    });
}

void SocialPlayerData::Req_SendStar(bool isStar, int userId) {
    constexpr int noStar = -3;
    const auto place = [this, userId](bool star) {
        const Player player = friends.GetData_ById(userId);
        if (!player) return;
        // The star goes off and the player to the end before AfterStars counts. Take 7, 8, 9 as
        // stars and 11 as plain: to unstar 7 in place would make AfterStars answer 0 and leave it
        // in front of the stars. From the end, the list 8, 9, 11, 7 gives 2, and the result is 8,
        // 9, 7, 11. A new star goes to the very front.
        player->isStar = false;
        friends.Move(userId, friends.DataCount());
        friends.Move(userId, star ? 0 : AfterStars());
        player->isStar = star;
    };
    AskAbout(isStar ? SetFrdStar : UnSetFrdStar, userId, [place, isStar] {
        place(isStar);
        if (isStar) SceneManager::ShowCommonLineTip("挚友已被置顶");
    }, {{noStar, "已取消挚友关系"}, {-2, "对方非好友"}}, [this, place](int state) {
        // The server says that there is no star, so the local record follows and the friend moves
        // back behind the stars.
        if (state != noStar) return;
        place(false);
        onChanged.Raise();
    });
}
void SocialPlayerData::Req_SendLike(int userId, Done success, Done known) {
    constexpr int before = -3;
    AskAbout(SendLike, userId, [this, userId, success] {
        Each(userId, [](FriendDataRef& player) {
            player.isSendLike = true;
            ++player.likeCount;
        });
        success();
    }, {{before, "已经给对方点过赞"}, {-2, "不能给自己点赞"}}, [this, userId, known](int state) {
        // An earlier like is only marked: the count goes up for a new like alone. The caller hears
        // known instead of success.
        if (state != before) return;
        Each(userId, [](FriendDataRef& player) { player.isSendLike = true; });
        known();
        onChanged.Raise();
    });
}

// --- tickets ---

void SocialPlayerData::Req_SendTkt(int userId, Done success) {
    AskAbout(SendTkt, userId, [this, userId, success] {
        ++sendTktCount;
        // The mark is set before success runs, so a caller that redraws there sees the ticket as
        // sent.
        Each(userId, [](FriendDataRef& player) { player.isSendTicket = true; });
        success();
    }, {{-4, "今天的可赠送车票已达次数限制"}, {-3, "今天已赠送过对方车票"}, {-2, noFriend}});
}
void SocialPlayerData::Req_SendTktReq(int userId) {
    AskAbout(SendTktReq, userId, [this, userId] { Each(userId, [](FriendDataRef& player) { player.isSendTicketReq = true; }); },
             {{-3, "今天已向对方发送过求车票"}, {-2, noFriend}});
}
void SocialPlayerData::Req_AccptTkt(int userId) {
    // Spares a request that must fail, but only if the counts have been asked for. Otherwise the
    // server decides, and -5 brings the same tip.
    if (countsKnown && rcvTktCount >= rcvTktMax) return SceneManager::ShowCommonLineTip(limitReached);
    AskAbout(AccptTkt, userId, [this, userId] {
        ++rcvTktCount;
        Each(userId, [](FriendDataRef& player) { player.isAcceptTicket = true; });
    }, {{-7, ticketsFull}, {-6, "今天已领取过对方送来的车票"}, {-5, limitReached}, {-4, "对方今天并没有向你赠送车票"}, {-3, "今天已领取过对方送来的车票"}, {-2, noFriend}});
}
void SocialPlayerData::Req_17_SendTkt_All() {
    const std::vector<Player> all = friends.GetAll();
    // all_of is also true for an empty list, so no request goes out when no friends are loaded.
    if (std::all_of(all.begin(), all.end(), [](const Player& player) { return player->isSendTicket; })) return SceneManager::ShowCommonLineTip(givenToAll);
    Ask(Plain(SendTkt_All), [this](const Json& reply) {
        // A count of 0 is still a success: no new ticket was given, which earns the tip, yet the
        // marks are set all the same so that the next try stops before asking.
        if (reply["count"].i32() == 0) SceneManager::ShowCommonLineTip(givenToAll);
        sendTktCount += reply["count"].i32();
        for (const Player& player : friends.GetAll()) player->isSendTicket = true;
        onChanged.Raise();
    });
}
void SocialPlayerData::Req_18_AccptTkt_All() {
    if (countsKnown && rcvTktCount >= rcvTktMax) return SceneManager::ShowCommonLineTip(limitReached);
    Ask(Plain(AccptTkt_All), [this](const Json& reply) {
        const Json& from = reply["from"];
        if (from.empty()) return SceneManager::ShowCommonLineTip("已领取所有好友送来的车票");
        // The reply names the friends whose tickets were taken: with 2 taken before and three ids
        // in the list, the count becomes 5. An empty list shows a tip and changes nothing.
        rcvTktCount += static_cast<int>(from.size());
        for (const Json& id : from) Each(MyJsonUtils::ParseInt(MyJsonUtils::TextOf(id)), [](FriendDataRef& player) { player.isAcceptTicket = true; });
        // The limit is -2 here, while the request for one ticket reports it as -5.
        onChanged.Raise();
    }, {{-7, ticketsFull}, {-2, limitReached}});
}

// --- by invitation ---

int SocialPlayerData::CheckSocialRwdState(int index) const {
    const std::vector<RewardTier>& tiers = Table<StoreLoader>().GetLocalSocialRwdData();
    if (index < 0 || index >= static_cast<int>(tiers.size())) return -1;
    const RewardTier& tier = tiers[index];
    return invitationRwdIndex >= tier.index ? 1 : invitationCount >= tier.need ? 0 : -1;
}
bool SocialPlayerData::HasSocialRwd() const {
    // Passes the tiers already taken; the first other one decides. The loop ends by itself,
    // because an index past the table gives -1.
    int tier = 0;
    while (CheckSocialRwdState(tier) == 1) ++tier;
    return CheckSocialRwdState(tier) == 0;
}
// Looks at the last tier alone, which is enough while the tiers' index values rise through the
// table. An empty table leads to index -1 and so to false.
bool SocialPlayerData::IsReceiveAllSocialRwd() const { return CheckSocialRwdState(static_cast<int>(Table<StoreLoader>().GetLocalSocialRwdData().size()) - 1) == 1; }

std::string SocialPlayerData::MyInvitationCode() { return Data<GamePlayerData>().GetPlayerID(); }

void SocialPlayerData::Req_InvitationCountData() {
    Ask(Plain(InvitationCountData), [this](const Json& reply) {
        invitationCount = reply["count"].i32();
        // The userId in this reply is that of the one who invited the player; a value of 0 or less
        // counts as no code entered.
        invitationCode = UserId(reply);
        invitationRwdIndex = reply["currentRewardIndex"].i32();
        hadSetInvitationCode = invitationCode > 0;
        onChanged.Raise();
    }, {}, nullptr, true);
}
void SocialPlayerData::Req_SetInvitation(const std::string& code, Done success, OwnedCall<int> fail) {
    constexpr const char *unknown = "邀请码不存在", *before = "已填写邀请码";
    constexpr int notACode = -4;
    int inviter = 0;
    // inviter stays 0 for whatever isn't a positive whole number, so "abc" is unknown, an empty
    // code asks for input, and the player's own id gets its own tip. None of them is sent, and
    // fail hears -4 before this method returns.
    if (MyStringUtil::IsStrPositiveInteger(code)) inviter = MyJsonUtils::ParseInt(code);
    if (inviter < 1 || code == MyInvitationCode()) {
        SceneManager::ShowCommonLineTip(code.empty() ? "先输入好友的邀请码吧~" : inviter < 1 ? unknown : "这是你自己的邀请码哦~");
        return fail(notACode);
    }
    Ask(Plain(SetInvitationCode).set("userId", inviter), [this, inviter, success](const Json& reply) {
        hadSetInvitationCode = true;
        invitationCode = inviter;
        PopUp<CommonShowRewardMenu>().DoShowAni(RewardItemConfig::GetRwdList(reply["rwdList"]));
        success();
    }, {{-4, before}, {-3, before}, {-2, unknown}}, [fail](int state) {
        // Ask has already shown a tip for -4, -3 and -2. This one covers the other states, so the
        // player sees exactly one.
        if (state < -4 || state > -2) SceneManager::ShowCommonLineTip("邀请码绑定失败");
        fail(state);
    });
}
void SocialPlayerData::Req_GetInvitationRwd(Done success, Done fail) {
    Ask(Plain(GetInvitationRwd), [this, success](const Json& reply) {
        // The index is taken from the reply rather than counted up. When it goes from 2 to 3,
        // CheckSocialRwdState turns to 1 for the tier of index 3.
        invitationRwdIndex = reply["currentRewardIndex"].i32();
        PopUp<CommonShowRewardMenu>().DoShowAni(RewardItemConfig::GetRwdList(reply["rwdList"]));
        success();
    }, {}, [fail](int) { fail(); });
}

// --- message boards ---

void SocialPlayerData::Req_ReadLeavingMessage(const std::string& playerId, Heard success, Done fail, bool quietly) {
    Ask(Plain(ReadLeavingMessage).set("playerId", playerId), success, {}, [fail](int) { fail(); }, quietly);
}
void SocialPlayerData::Req_EditLeavingMessage(const Json& change, Done success, Done fail) {
    // The type is set on a copy, so the caller's change stays as it was and can be sent again
    // after a refusal.
    Ask(Json(change).set("type", EditLeavingMessage), [success](const Json&) { success(); }, {}, [fail](int) { fail(); });
}
void SocialPlayerData::Req_ReadName(int userId, Heard success, Done fail) {
    Ask(Plain(ReadName).set("userId", userId), success, {}, [fail](int) { fail(); }, true);
}

/*
 * Draws the screen of friends: a frame with tabs, the panels in it, and the rows that their lists
 * reuse. The panels keep no players of their own: they ask SocialPlayerData to load and draw from
 * it in the callback. Buttons that change a friend or a request only send it off; the outcome
 * comes back through onChanged, which makes the open panel draw again. A row looks its player up
 * by index when it is filled, and its buttons then hold the player's id, since an index can shift.
 */
#include "game/social/SocialMenu.h"

#include <charconv>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/RichText.h"
#include "game/messages/MessageManager.h"
#include "game/social/PlayerHead.h"
#include "game/social/SocialPlayerData.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/UINewsBox.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
void OpenCard(int userId) { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_UserDetail, {userId}); }

// What the rows of all three tabs say of a player. Nodes that a row doesn't have are left out.
void SetUserInfo(GameObject& row, const FriendDataRef& player) {
    // Only the labels may be missing. The title and the head are used without a null check, so
    // each kind of row has to have them.
    GameObject& content = row.Need("BarBG/Content");
    const auto say = [&](const char* part, const std::string& text) {
        if (auto* label = content.Find<Text>(part)) label->SetText(text);
    };
    // Without a hotel name both hotel labels are emptied rather than skipped, or a reused row
    // would keep those of the player before.
    const bool known = !player.hotelName.empty();
    say("UserName", player.userName);
    say("HotelName", known ? player.hotelName + " 旅馆" : "");
    say("HotelLevel", known ? "旅馆等级" + std::to_string(player.hotelLevel) + "级" : "");
    say("UserId", std::to_string(player.userId));
    say("Heart/Count", std::to_string(player.likeCount));
    say("LastLoginTime", DateUtils::GetLastLoginTime_Day_Desc(player.lastLoginTime));
    ShowPlayerTitle(content.Need("Title"), player.userTitle);
    content.Need<PlayerHead>("Head").InitView(player.avatar, player.avatarFrame, [id = player.userId] { OpenCard(id); });
}
}  // namespace

void SocialMenu::InitData() {
    Need<BaseTagMenu>("Content").InitData();
    Need<Text>("Content/Title/MyId").SetText("我的编号 : " + Data<GamePlayerData>().GetPlayerId_ShortServerName());
    OnTap("Content/Title/MyInfo", [] { OpenCard(Data<GamePlayerData>().GetPlayerID_Int()); });
}
void SocialMenu::DoOnEntering(const Args&) {
    // Comes before the tabs are entered, so that a panel which loads its first page finds lists
    // that have already been checked.
    Data<SocialPlayerData>().CheckUpdateData();
    Need<BaseTagMenu>("Content").DoOnEntering(0);
}
void SocialMenu::DoOnExiting() { Need<BaseTagMenu>("Content").DoOnExiting(); }

// --- friends, and those who ask ---

void SocialListPanel::DoOnShow() {
    Data<SocialPlayerData>().onChanged.Add(Showing(), [this] { DoUpdateView(); });
    // Rows from the last showing are dropped first, and the sign for an empty list stays hidden
    // until ShowUsers knows that there is nobody.
    Need<LoopScroll>("Flist").totalCount = 0;
    Need<LoopScroll>("Flist").RefillCells();
    Need("Empty").SetActive(false);
    DoUpdateView();
}
void SocialListPanel::DoOnHide() {
    Need<LoopScroll>("Flist").ClearCells();
    MessageManager::GetInstance().RemoveRedDotMessageKey(RD_12(Tab()));
}
void SocialListPanel::DoUpdateView() {
    // This runs on each onChanged, and the answer with the counts raises onChanged too. It doesn't
    // go round in circles, because a second call finds countsKnown set and returns at once.
    Data<SocialPlayerData>().Req_15_CountData();
    LoadUsers();
}
// A count of 0 means an empty list only when known is true. With 0 and not known, the buttons stay
// and neither sign shows; with 0 and known, the buttons go and both signs show; with 2 the cat
// shows beside the buttons; with 3 it is gone.
void SocialListPanel::ShowUsers(int count, bool known) {
    const SocialPlayerData& social = Data<SocialPlayerData>();
    const auto number = [](int value) { return std::to_string(value); };
    if (auto* gifts = Find<Text>("Count/Gift"))
        gifts->SetText("今天已赠送车票给好友 " + number(social.sendTktCount) + " 次，已领取好友赠送的车票 " + number(social.rcvTktCount) + "/" + number(social.rcvTktMax) + " 次");
    Need<Text>("Count/Frd").SetText("已添加好友 " + number(social.friendCount) + " / " + number(social.friendMax));
    const bool empty = known && count == 0;
    Need("Empty").SetActive(empty);
    for (const char* all : {"AcceptAll", "SendAll", "IgnoreAll"})
        if (GameObject* button = Find(all)) button->SetActive(!empty);
    constexpr int aFew = 2;
    Need("SleepingCat").SetActive(known && count <= aFew);
    Need<LoopScroll>("Flist").Refresh(count);
}

void SocialFriendPanel::InitData() {
    Need<Button>("AcceptAll").OnClick(this, [] { Data<SocialPlayerData>().Req_18_AccptTkt_All(); });
    Need<Button>("SendAll").OnClick(this, [] { Data<SocialPlayerData>().Req_17_SendTkt_All(); });
}
void SocialFriendPanel::LoadUsers() {
    // Count and state are read inside the callback, so they are those after loading.
    Data<SocialPlayerData>().friends.LoadFirstPage(Showing(), [this] { ShowUsers(Data<SocialPlayerData>().friends.DataCount(), Data<SocialPlayerData>().friends.IsListed()); });
}
void SocialMsgPanel::InitData() {
    Need<Button>("AcceptAll").OnClick(this, [] { Data<SocialPlayerData>().ReqAcceptFriendReq_All(); });
    Need<Button>("IgnoreAll").OnClick(this, [] { Data<SocialPlayerData>().Req_16_IgnFrdReq_ALl(); });
}
void SocialMsgPanel::LoadUsers() {
    Data<SocialPlayerData>().requests.LoadFirstPage(Showing(), [this] { ShowUsers(Data<SocialPlayerData>().requests.DataCount(), Data<SocialPlayerData>().requests.IsListed()); });
}

// --- to find others ---

void SocialAddPanel::InitData() {
    Need<Button>("Find").OnClick(this, [this] { OnClickFindUser(); });
    Need<Button>("Refresh").OnClick(this, [this] { LoadUser(true); });
    // The button rests as long as looking_ is held; LoadUser takes that hold.
    Need<Button>("Refresh").RestWhile(looking_, this);
    Need<Button>("AddAll").OnClick(this, [] { Data<SocialPlayerData>().ReqAddAll(); });
}
void SocialAddPanel::DoOnShow() {
    Data<SocialPlayerData>().Req_InvitationCountData();
    Need<InputField>("IDInput").SetSilently("");
    // A change only redraws the rows. Asking for players here could swap the whole list under the
    // player's finger after a single request.
    Data<SocialPlayerData>().onChanged.Add(Showing(), [this] { Need<LoopScroll>("Flist").Refresh(static_cast<int>(Data<SocialPlayerData>().recommended.size())); });
    LoadUser(false);
}
// Without force, the players already known may be shown again; with force, the old rows vanish at
// once and new players are asked for. The callback never uses the hold it captures: it keeps
// looking_ taken for as long as the callback exists.
void SocialAddPanel::LoadUser(bool forceRefresh) {
    const auto show = [this] {
        Need<LoopScroll>("Flist").Show(static_cast<int>(Data<SocialPlayerData>().recommended.size()), Showing(), [this](GameObject& row, int index) { ShowPlayer(row, index); });
    };
    if (forceRefresh) Need<LoopScroll>("Flist").Refresh(0);
    Data<SocialPlayerData>().Req_RecommnedFriendReqList(forceRefresh, {Showing(), [show, hold = looking_.Take()] { show(); }});
}
void SocialAddPanel::ShowPlayer(GameObject& row, int index) {
    const auto player = Data<SocialPlayerData>().recommended.at(index);
    SetUserInfo(row, *player);
    GameObject& content = row.Need("BarBG/Content");
    // The player's own row shows none of the three marks. For others Added wins over Sent: a
    // friend whose isSendFriendReq is still true shows as Added.
    const bool oneself = player->userId == Data<GamePlayerData>().GetPlayerID_Int();
    content.Need("Add").SetActive(!oneself && player->CanAdd());
    content.Need("Sent").SetActive(!oneself && !player->isFrd && player->isSendFriendReq);
    content.Need("Added").SetActive(!oneself && player->isFrd);
    content.Need<Button>("Add").OnClick(UseOf(row), [id = player->userId] { Data<SocialPlayerData>().Req_SendFrdReq(id); });
}
void SocialAddPanel::OnClickFindUser() {
    constexpr int first = 1001;                    // lower numbers belong to nobody
    const std::string text = Need<InputField>("IDInput").GetText();
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Empty text, "abc" and "12a" end here without a word. "99999999999" is all digits but too big
    // for an int: from_chars reads to the end and leaves number at 0, so it goes on to the news
    // box, as "1000" does. "1001" opens a card.
    if (error == std::errc::invalid_argument || end != text.data() + text.size()) return;  // one that is too long is nobody's
    if (number < first) PopUp<UINewsBox>().DoShowNews("未知的玩家编号");
    else OpenCard(number);
}

// --- a friend ---

void FInfoBar::LoadPrefabWithIdx(int idx) {
    Data<SocialPlayerData>().friends.Reach(idx);
    const Player player = Data<SocialPlayerData>().friends.GetDataAt(idx);
    // A sent ticket first starts the thanks and then raises onChanged. Drawing the same friend
    // again at that moment would hide the bubble at once, so the redraw waits until the thanks are
    // over. Without a player the row stays as it was.
    if (!player || (player == _currFrd && thanks_.Active())) return;
    if (player != _currFrd) Pointer::Renewed(Object());
    _currFrd = player;
    thanks_.Kill();
    RefreshView();
}
void FInfoBar::RefreshView() {
    // Hidden before the buttons are set, because SetBtnList brings the bubble back for a friend
    // who wants a ticket.
    Need("BarBG/Content/Bubble").SetActive(false);
    Need("BarBG/Content/Star").SetActive(_currFrd->isStar);
    SetUserInfo(Object(), *_currFrd);
    SetBtnList();
}

void FInfoBar::SetBtnList() {
    enum { Plain = 1, Wished = 2, Gift = 3 };
    enum { Give = 1, Ask, Like, Take, Star, NoStar };
    // Each action has its own slot, and those that don't apply now are simply not switched on
    // again. Slot 3 is shared: asking for a ticket goes before taking one.
    for (GameObject* slot : Need("BarBG/Content/BtnList").Children()) slot->SetActive(false);
    const int id = _currFrd->userId;
    if (!_currFrd->isSendLike) SetButton(0, Plain, Like, "点赞好友", [id] { Data<SocialPlayerData>().Req_SendLike(id); });
    if (_currFrd->isStar) SetButton(1, Plain, NoStar, "取消挚友", [id] { Data<SocialPlayerData>().Req_SendStar(false, id); });
    else SetButton(1, Plain, Star, "设为挚友", [id] { Data<SocialPlayerData>().Req_SendStar(true, id); });
    if (const bool wished = _currFrd->isReceiveTicketReq; _currFrd->CanSendTicket()) {
        SetButton(2, wished ? Wished : Plain, Give, "送车票", [this, id, wished, player = _currFrd] {
            Data<SocialPlayerData>().Req_SendTkt(id, {this, [this, player, wished] {
                // The row may have been given to another friend before the answer came; then the
                // thanks would appear on the wrong row.
                if (player != _currFrd) return;
                // Done by hand, since the full redraw comes only after the bubble.
                Need("BarBG/Content/BtnList/Send").SetActive(false);
                ShowWarning(wished ? "谢谢你！" : "给我的？");
            }});
        });
        if (wished) Say("想要车票");
    }
    if (_currFrd->CanAskTicket()) SetButton(3, Plain, Ask, "求车票", [id] { Data<SocialPlayerData>().Req_SendTktReq(id); });
    else if (_currFrd->CanAcceptTicket()) SetButton(3, Gift, Take, "领取车票", [id] { Data<SocialPlayerData>().Req_AccptTkt(id); });
}
void FInfoBar::SetButton(int index, int look, int icon, const char* label, std::function<void()> action) {
    GameObject& slot = Need("BarBG/Content/BtnList").Child(index);
    if (slot.Need<Text>("Txt").GetText() != label) Pointer::Renewed(slot);
    slot.SetActive(true);
    // The enum values in SetBtnList pick the pictures: Wished with Give loads Friend_Button_2 and
    // Button_Icon_1. Renumbering them changes what is shown.
    CommonUtils::SetSprite(slot.Need("BG"), ResType::SocialPack, "Friend_Button_" + std::to_string(look));
    CommonUtils::SetSprite(slot.Need("Icon"), ResType::SocialPack, "Button_Icon_" + std::to_string(icon));
    slot.Need<Text>("Txt").SetText(label);
    slot.Need<Button>().OnClick(this, std::move(action));
}

void FInfoBar::Say(const char* words) {
    GameObject& bubble = Need("BarBG/Content/Bubble");
    bubble.SetActive(true);
    // The last thanks may have faded this to 0.
    bubble.GetOrAdd<CanvasGroup>().alpha = 1;
    bubble.Need<Text>("Text").SetText(words);
}
void FInfoBar::ShowWarning(const char* words) {
    constexpr float fade = 0.1f;
    Say(words);
    thanks_.Kill();
    thanks_ = Sequence(this);
    // The closing RefreshView also catches up on the changes that LoadPrefabWithIdx passed over
    // while the thanks were active.
    thanks_.Wait(RichText::SecondsToRead(words)).Append(Tween::Alpha(Need<CanvasGroup>("BarBG/Content/Bubble"), 0, fade)).Wait(fade).OnComplete([this] { RefreshView(); });
}

// --- somebody who asks ---

void FMsgBar::LoadPrefabWithIdx(int idx) {
    Data<SocialPlayerData>().requests.Reach(idx);
    // A null player leaves the row untouched. Otherwise the whole row is drawn anew and both
    // buttons get the new id.
    const auto player = Data<SocialPlayerData>().requests.GetDataAt(idx);
    if (!player) return;
    SetUserInfo(Object(), *player);
    Need<Button>("BarBG/Content/Ignore").OnClick(this, [id = player->userId] { Data<SocialPlayerData>().ReqIgnoreFriendReq(id); });
    Need<Button>("BarBG/Content/Accept").OnClick(this, [id = player->userId] { Data<SocialPlayerData>().ReqAcceptFriendReq(id); });
}

/*
 * Asks the server for today's candidates and remaining chances, draws the candidates as cards, and
 * lets the player win one in a mini game, pay for the invitation outright or swap a card for
 * another guest. inviteState decides which of two views is open: 0 shows the candidates, anything
 * else the result. Tapping a card stores its index in selected_, and the dialog buttons act on
 * that index, so a card handler has to run before them. A finished real game and a quick purchase
 * both end in SendResult, whose reply fills the result view; ShowInvited opens it once this panel
 * is on top.
 */
#include "game/guests/CustomerInviteMenu.h"

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/deeds/TaskManager.h"
#include "game/guests/CustomLoader.h"
#include "game/guests/GuestPlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPictures.h"
#include "net/GameKbeManager.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
constexpr int ReadInviteData = 2903, RefreshInvite = 2904, CustomGameResult = 2905;
// The negative numbers are compared with the state field of refused replies. noChance is used for
// invitations and for refreshes alike. bestGrade is also the last valid index of shares in
// ShowResult, so the two have to change together.
constexpr int notOffered = -1, noChance = -2, tooPoor = -3, tooFewWins = -4, bestGrade = 3;
constexpr const char *poor = "货币不足。", *noRefresh = "剩余刷新次数不足。", *play = "PlayTip", *replace = "ReplaceTip";

int Owned(CurrencyKind kind) { return Data<CurrencyPlayerData>().GetCurrency(kind); }
// Fewer than two numbers give (0, 0), and numbers after the second are ignored: "5#2#9" gives (5,
// 2), while "5" gives (0, 0).
std::pair<int, int> Pair(const std::string& text) {  // "5#2"
    const std::vector<int> numbers = text.empty() ? std::vector<int>() : MyStringUtil::SplitString2Int(text, '#');
    return numbers.size() < 2 ? std::pair(0, 0) : std::pair(numbers[0], numbers[1]);
}
std::string CardPath(std::size_t index) { return "Content/Candidates/" + std::to_string(index); }
SpritePtr PictureOf(int customType) {
    const CustomData* guest = CustomLoader::Find(customType);
    return guest ? ResManager::GetSprite(ResType::Customer, "C" + std::to_string(guest->resID) + "_Idle_1") : nullptr;
}
std::string NameOf(int customType) {
    const CustomData* guest = CustomLoader::Find(customType);
    return guest ? guest->name : "";
}
}  // namespace

// The card handlers capture the slot and not the guest, so they stay right when a reply or a swap
// puts somebody else on the card.
void CustomerInviteMenu::InitData() {
    for (std::size_t i = 0; i < offered_.size(); ++i) {
        OnTap(CardPath(i) + "/Invite", [this, i] { OnClickInvite(i); });
        OnTap(CardPath(i) + "/Refresh", [this, i] { OnClickRefresh(i); });
    }
    OnTap("PlayTip/Content/TryPlay", [this] { PlayGame(true); });
    // Only the real game needs a chance left. The trial above skips this test, and PlayGame drops
    // its score.
    OnTap("PlayTip/Content/Play", [this] {
        if (challengeChance < 1) SceneManager::ShowCommonLineTip("挑战机会已用完。");
        else PlayGame(false);
    });
    OnTap("PlayTip/Content/Quick", [this] { QuickInvite(); });
    OnTap("ReplaceTip/Content/Confirm", [this] { ReplaceCandidate(); });
    OnTap("ReplaceTip/Content/Cancel", [this] { CommonAnimation::HidePanel(Need(replace)); });
    // The inner handler copies a pointer to a constant string, so it stays valid after the loop
    // has ended.
    for (const char* dialog : {play, replace}) Need(dialog).Need<Button>("BG").OnClick(this, [this, dialog] { CommonAnimation::HidePanel(Need(dialog)); });
}
void CustomerInviteMenu::DoOnEntering(const Args&) {
    for (const char* node : {"Content/Candidates", "Content/Result", play, replace}) Need(node).SetActive(false);
    // Emptying the offer makes the first reply that names a guest differ from what is held, and
    // ReadInvite opens a view only on a difference. If the old offer were kept, an identical reply
    // would leave both views hidden.
    offered_ = {};
    AskInvite();
}
void CustomerInviteMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    ShowInvited();
}
// The server's answer may come before or after the game closes, so both SendResult and
// DoOnResuming call this. IsTop is tested first: while the game still covers the menu, the
// function returns without touching hasInvited_, and the later call finds it set. The exchange
// then clears it, so the result is opened once.
void CustomerInviteMenu::ShowInvited() {
    if (!SceneManager::GetInstance().GetCurrentSceneManager()->IsTop(*this) || !std::exchange(hasInvited_, false)) return;
    Need(play).SetActive(false);
    ShowViews();
}
void CustomerInviteMenu::AskInvite() {
    // Both callbacks carry a hold from Work(), so it lasts until the request has been dealt with
    // and does not end with this function.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", ReadInviteData}}), Showing(), [this, work = Work()](const Json& reply) { ReadInvite(reply); },
                                                      [work = Work()](const Json&) { SceneManager::ShowCommonLineTip("邀请名单还没送到，等会儿再来吧。"); });
}

void CustomerInviteMenu::ReadInvite(const Json& reply) {
    // The old state and offer are copied before the loop overwrites them, for the comparison
    // further down.
    const auto before = std::pair(std::exchange(inviteState, reply["inviteState"].i32()), offered_);
    challengeChance = reply["challengeChance"].i32();
    refreshChance = reply["refreshChance"].i32();
    for (std::size_t i = 0; i < offered_.size(); ++i) {
        std::tie(offered_[i].id, offered_[i].winAmount) = Pair(reply["customList"][i].str());
        ShowCard(Need(CardPath(i)), offered_[i].id);
    }
    ShowChances();
    if (inviteState != 0) ShowResult(reply["invitedCustomId"].str());
    // An unchanged reply updates the counters but leaves an open dialog alone. A change in state,
    // guest or number of wins closes both dialogs, because what they show may belong to the
    // previous offer.
    if (before == std::pair(inviteState, offered_)) return;  // the player may go on
    for (const char* dialog : {play, replace}) Need(dialog).SetActive(false);
    ShowViews();
}
void CustomerInviteMenu::ShowViews() {
    Need("Content/Candidates").SetActive(inviteState == 0);
    Need("Content/Result").SetActive(inviteState != 0);
    CommonAnimation::DoShowEx(Need(inviteState == 0 ? "Content/Candidates" : "Content/Result"));
}
void CustomerInviteMenu::ShowChances() {
    // The faded button still takes taps. OnClickRefresh then explains that no refresh is left.
    for (std::size_t i = 0; i < offered_.size(); ++i) Need(CardPath(i) + "/Refresh").GetOrAdd<CanvasGroup>().alpha = refreshChance < 1 ? 0.3f : 1.0f;
    Need<Text>("PlayTip/Content/Play/Count").SetText("剩余 " + std::to_string(challengeChance) + " 次");
    Need("PlayTip/Content/Play/Mask").SetActive(challengeChance < 1);
}

// What somebody likes is a secret until the player has met them.
void CustomerInviteMenu::ShowCard(GameObject& card, int customType) {
    // An id without an entry in the guest table hides the whole card, and the rest of it stays as
    // it was.
    const CustomData* guest = CustomLoader::Find(customType);
    card.SetActive(guest != nullptr);
    if (!guest) return;
    card.Need<Image>("Custom").SetSprite(PictureOf(customType));
    card.Need<Text>("Name").SetText(guest->name);
    card.Need<Image>("Level").SetSprite(ResManager::GetSprite(ResType::Level_Left, static_cast<int>(guest->level)));
    const bool met = Data<GuestPlayerData>().IsGuestUnlock(customType);
    const std::vector<std::string> goods = guest->GetOrderList();
    for (std::size_t i = 0; i < 2; ++i) {
        // An empty string stands for "not known" and leads to the unknown picture and the hint. It
        // is used for a guest not met yet, and also for a missing second good: a known guest with
        // one favourite shows it in Goods1 and the unknown picture in Goods2.
        const std::string good = met && i < goods.size() ? goods[i] : "";
        GameObject& view = card.Need("Goods" + std::to_string(i + 1));
        view.Need<Image>("Icon").SetSprite(good.empty() ? Pictures::Find("ui/unknown") : ItemPictures::GetAdvBonusSpriteById(good));
        view.Need<Button>().OnClick(Showing(), [good] {
            if (good.empty()) SceneManager::ShowCommonLineTip("目前还不知道该顾客的喜好菜品。");
            else SceneManager::GetInstance().PushUIPanel("CommonItemInfoView", {good});
        });
    }
}
// The split is read from inviteState and not from the argument, so callers set that first. State 1
// gives 60% to the main guest and 40% to the other, state 3 gives 80% and 20%.
void CustomerInviteMenu::ShowResult(const std::string& invited) {
    constexpr int shares[] = {50, 60, 70, 80};
    const auto [main, sub] = Pair(invited);
    // A state outside 0 to bestGrade falls back to an even split, so it does not index past the
    // array.
    const int share = inviteState >= 0 && inviteState <= bestGrade ? shares[inviteState] : shares[0];
    for (const auto& [index, type, rate] : {std::tuple("0", main, share), {"1", sub, 100 - share}}) {
        GameObject& card = Need(std::string("Content/Result/") + index);
        ShowCard(card, type);
        card.Need<Text>("Rate").SetText(std::to_string(rate) + "%");
        if (const CustomData* guest = CustomLoader::Find(type)) card.Need<Text>("Info").SetText(guest->describe);
    }
}

// --- inviting ---

void CustomerInviteMenu::OnClickInvite(std::size_t index) {
    // QuickInvite and PlayGame have no argument for the guest and read this index.
    selected_ = index;
    const CustomItem& custom = offered_.at(index);
    GameObject& dialog = Need("PlayTip/Content");
    dialog.Need<Image>("Custom").SetSprite(PictureOf(custom.id));
    dialog.Need<Text>("Hint").SetText("累计成功 " + std::to_string(Table<CustomLoader>().InviteSkipWinReq) + " 次后可直接使用鱼饼干邀请<color=#a8502a>" + NameOf(custom.id) + "</color>");
    dialog.Need<Text>("Quick/Price").SetText(std::to_string(Table<CustomLoader>().InviteSkipCost));
    // The mask only shows that wins are still lacking. QuickInvite checks the same condition again
    // when it is tapped.
    dialog.Need("Quick/Mask").SetActive(custom.winAmount < Table<CustomLoader>().InviteSkipWinReq);
    CommonAnimation::ShowPanel(Need(play));
}
void CustomerInviteMenu::PlayGame(bool isTryPlay) {
    // The guest's id is copied when the game starts. If a new offer arrives while it is being
    // played, the score is still sent for the guest it was played for.
    const OwnedCall<int> ended(Showing(), [this, isTryPlay, guest = offered_.at(selected_).id](int score) {
        if (!isTryPlay) SendResult(guest, score, false);
    });
    SceneManager::GetInstance().PushUIPanel("CustomMiniGame/CustomMiniGame", {offered_.at(selected_).id, isTryPlay, ended});
}
// Wins are checked before money, so a player lacking both is told about the wins. The confirmation
// keeps the id of the guest it was opened for, and then sends the best grade without a game.
void CustomerInviteMenu::QuickInvite() {
    if (offered_.at(selected_).winAmount < Table<CustomLoader>().InviteSkipWinReq)
        return SceneManager::ShowCommonLineTip("需要挑战成功" + std::to_string(Table<CustomLoader>().InviteSkipWinReq) + "次才能使用快速挑战功能。");
    if (Owned(CurrencyKind::Gold) < Table<CustomLoader>().InviteSkipCost) return SceneManager::ShowCommonLineTip(poor);
    BaseCommonMSGType options(Showing());
    options.useCatHead = false;
    options.successCall = [this, guest = offered_.at(selected_).id] { SendResult(guest, bestGrade, true); };
    options.cancleCall = [] {};
    SceneManager::ShowCommonMSGBox("快速邀请", "是否花费 <color=#ff0000>" + std::to_string(Table<CustomLoader>().InviteSkipCost) + "</color> 鱼饼干来快速邀请顾客？\n\n（快速邀请的邀请结果总是最好的）", options);
}

void CustomerInviteMenu::SendResult(int customType, int grade, bool quick) {
    // The fields are guest, grade and whether it was bought: guest 12 with grade 2 from a game is
    // "12#2#0", the same guest bought is "12#3#1".
    const std::string result = std::to_string(customType) + "#" + std::to_string(grade) + (quick ? "#1" : "#0");
    const auto show = [this, grade](const Json& reply) {
        challengeChance = reply["challengeChance"].i32();
        ShowChances();
        const std::string& invited = reply["invitedCustomId"].str();
        // A lost game, or a reply that names nobody, has only changed the number of chances. The
        // candidates stay open for another try.
        if (grade == 0 || invited.empty()) return;
        // This must precede ShowResult, which takes the percentages from it.
        inviteState = grade;
        const auto [main, sub] = Pair(invited);
        Data<DailyEventPlayerData>().SetInvited(grade, main, sub);
        ShowResult(invited);
        Data<GuestPlayerData>().Req_GuestData({Showing(), [this, invited] { ShowResult(invited); }});  // now it is known what they like
        // The flag has to be set before the call, since ShowInvited does nothing without it. If
        // the game is still on top, the flag waits for DoOnResuming.
        hasInvited_ = true;
        ShowInvited();
    };
    // Refusals that mean the menu is out of date load it again. noChance does so without a
    // message; notOffered reloads and also tells the player why. The remaining states change
    // nothing here and only show a text.
    const auto refused = [this](const Json& reply) {
        const int state = reply["state"].i32();
        if (state == noChance) return AskInvite();  // somebody has been invited already, or all chances are gone
        if (state == notOffered) AskInvite();       // it was yesterday's guest
        SceneManager::ShowCommonLineTip(state == tooFewWins ? "胜利次数不足。" : state == tooPoor ? poor : state == notOffered ? "天亮了，这位顾客已经启程啦，看看今天的客人吧~" : "游戏结果请求失败了。");
    };
    const Lock::Hold kept = GameKbeManager::GetInstance().Keep();
    auto* asked = GameKbeManager::GetInstance().ReqMergetMessage(Json::object({{"type", CustomGameResult}, {"inviteResult", result}}), Showing(),
                                                                       [show, work = Work()](const Json& reply) { show(reply); },
                                                                       [refused, work = Work()](const Json& reply) { refused(reply); });
    // A lost game does not count towards the daily task. For a won one the update is handed over
    // together with the request, not called directly.
    if (grade > 0) GameKbeManager::GetInstance().With(asked, [] { TaskManager::UpdateDailyTaskProcess(DailyTaskType::GuestInvited); });
}

// --- another one ---

void CustomerInviteMenu::OnClickRefresh(std::size_t index) {
    if (refreshChance < 1) return SceneManager::ShowCommonLineTip(noRefresh);
    // This is the same index that inviting uses. ReplaceCandidate reads it when confirmed and
    // again when the reply arrives.
    selected_ = index;
    GameObject& dialog = Need("ReplaceTip/Content");
    dialog.Need<Image>("Custom").SetSprite(PictureOf(offered_.at(index).id));
    dialog.Need<Text>("Text").SetText("替换掉 " + NameOf(offered_.at(index).id) + " ，需要消耗");
    dialog.Need<Text>("Cost/Num").SetText(std::to_string(Table<CustomLoader>().InviteRefreshCost));
    CommonAnimation::ShowPanel(Need(replace));
}
void CustomerInviteMenu::ReplaceCandidate() {
    // The price is compared with the player's crystals first, so a request that cannot be paid for
    // is not sent. The server can still refuse, and refused handles that.
    if (Owned(CurrencyKind::Crystal) < Table<CustomLoader>().InviteRefreshCost) return SceneManager::ShowCommonLineTip(poor);
    const auto replaced = [this, work = Work()](const Json& reply) {
        CustomItem& custom = offered_.at(selected_);
        std::tie(custom.id, custom.winAmount) = Pair(reply["newCustom"].str());
        refreshChance = reply["refreshChance"].i32();
        ShowChances();
        CommonAnimation::HidePanel(Need(replace));
        GameObject& card = Need(CardPath(selected_));
        // The card gets its new guest between hiding and reappearing, so the old picture does not
        // change in full view. The id is copied for the delayed call, and work is captured as
        // well, so that the hold lasts beyond the reply until the card has been redrawn.
        CommonAnimation::DoHideIn(card, {Showing(), [this, &card, id = custom.id, work] {
            ShowCard(card, id);
            CommonAnimation::DoShowEx(card);
        }});
    };
    const auto refused = [work = Work()](const Json& reply) {
        const int state = reply["state"].i32();
        SceneManager::ShowCommonLineTip(state == tooPoor ? poor : state == noChance ? noRefresh : "顾客刷新请求失败。");
    };
    // The server is told which guest to replace by id, not by the position of the card.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", RefreshInvite}, {"inviteId", offered_.at(selected_).id}}), Showing(), replaced, refused);
}

/*
 * Shows the player's card and lets the achievements be browsed and claimed. Page 0 of the scroll
 * is the overview; EnterPage fills the pages of one kind from page 1 on, and onMoveScrollPageEnd
 * either names the page reached or goes back to the overview. AchievementInfoPageManager fills
 * reused rows and requests rewards, then calls ResetPage so that rows and tab dot follow.
 * Listeners and requests are tied to the present showing, so DoOnShow sets them up each time.
 */
#include "game/profile/IdentityMenu.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/Const.h"
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/GameTimeManager.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/building/RoomsData.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/Fitting.h"
#include "game/items/CommonUseItemMenu.h"
#include "game/profile/FameMenu.h"
#include "game/sharing/ShareUtils.h"
#include "game/social/PlayerHead.h"
#include "game/social/SocialPlayerData.h"
#include "sdk/GameSDKManager.h"
#include "ui/lists/ScrollPage.h"
#include "ui/widgets/ObjectPool.h"

namespace {
// Indexed by the number of the AchievementType, so the order must follow the enum. The space at
// the end parts the title from the page number.
constexpr const char* titles[] = {"综合成就 ", "关卡成就 ", "收集成就 ", "养成成就 "};  // by kind
constexpr const char* mainPage = "PageView/Viewport/Content/MainPage";
// Each page object needs at least this many rows as children, because InitPage asks for all nine.
constexpr int linesOnPage = 9;
void Open(const char* menu, Args args = {}) { SceneManager::GetInstance().PushUIPanel(menu, args); }
AchievementInfoPageManager& InfoPages(const IdentityMenu& card) { return card.Need<AchievementInfoPageManager>("PageView/Viewport/Content/AchievementInfoPage"); }
}  // namespace

UIScrollPageComponent& IdentityMenu::Pages() const { return Need<UIScrollPageComponent>("PageView"); }

void IdentityMenu::InitData() {
    const auto on = [this](const char* button, std::function<void()> action) { Need<Button>(button).OnClick(this, std::move(action)); };
    on("TopInfo/Head", [] { Open("SetPlayerIconMenu"); });
    on("TopInfo/NameNode/DoneBtn", [this] { RenameHotel(); });
    on("TopInfo/NickNameNode/DoneBtn", [this] { RenamePlayer(); });
    on("TopInfo/RedeemBtn", [] { Open("RedeemMenu"); });
    on("TopInfo/ProfileSpaceBtn", [] { Open("PlayerDetailMenu", {Data<GamePlayerData>().GetPlayerID_Int()}); });
    on("TopInfo/ShareInfoBtn", [] { PopUp<SharePageMenu>().ReqShare({"1", "澜岫物语", "快来跟我一起撸猫开旅馆吧！~", GameSDKManager::GetDownloadUrl()}); });
    Need("TopInfo/ShareInfoBtn").SetActive(!GameSDKManager::IsHWChannel(GameSDKManager::curSDKChannel));
    on("Tip_2/Back", [this] { Pages().GoPage(0, true); });
    Pages().InitData();
    // The number of the kind is part of the button's name; RefreshPage finds the same items in the
    // same way.
    for (const AchievementType type : achievementTypes)
        Need(mainPage).Need<Button>("Item_" + std::to_string(static_cast<int>(type))).OnClick(this, [this, type] { EnterPage(type); });
}

void IdentityMenu::DoOnShow() {
    Pages().RegisterEvent(UIScrollPageComponentEventType::OnMovePageEnd, Showing(), [this] { onMoveScrollPageEnd(); });
    // Ties a method without arguments to an event for as long as this showing lasts, and drops the
    // event's own number and data.
    const auto listen = [this](int event, void (IdentityMenu::*show)()) {
        QEventSystem::GetInstance().Register(event, Showing(), [this, show](int, const Json&) { (this->*show)(); });
    };
    listen(ClientMessageConst::DoRenameHotelSuccess, &IdentityMenu::ShowCard);
    listen(ClientMessageConst::OnReName, &IdentityMenu::ShowNickName);
    for (const int event : {ClientMessageConst::OnReAvatar, ClientMessageConst::OnReFrame}) listen(event, &IdentityMenu::ShowHead);
    // Everything is drawn from the data at hand first; the reply to the request below then only
    // refreshes the overview.
    ShowCard();
    ReturnMainPage();
    Data<AchievementPlayerData>().ReqNowAchievementData({Showing(), [this] { RefreshPage(); }});
}

// --- the card ---

void IdentityMenu::ShowHead() { Need<PlayerHead>("TopInfo/Head").InitView(Data<SocialPlayerData>().avatarIndex, Data<SocialPlayerData>().frameIndex, [] { Open("SetPlayerIconMenu"); }); }

void IdentityMenu::ShowCard() {
    ShowHead();
    ShowNickName();
    Need<Text>("TopInfo/NameNode/Text").SetText(Data<RoomsData>().HotelName);
    Need<Text>("TopInfo/Info/Level").SetText(std::to_string(Data<HotelLevelPlayerData>().currentLevel));
    Need<Text>("TopInfo/Info/ID").SetText(Data<GamePlayerData>().GetPlayerID());
    Need<Text>("TopInfo/Info/Servers").SetText(GamePlayerData::GetShortServerName(0));
    auto& time = Data<TimePlayerData>();
    // Used twice: at once with the hours known so far, and again when the play time has been
    // fetched.
    const auto showTime = [this, &time] { Need<Text>("TopInfo/Info/Time").SetText(std::to_string(time.GetNowPlayTimeHour()) + "小时"); };
    showTime();
    time.ReqPlayTime(Showing(), [showTime](const Json&) { showTime(); });
}

// A known name shows at once. Otherwise the node stays hidden until the reply, which is kept in
// the social data; if that is empty too, an invitation to choose a name appears in its place.
void IdentityMenu::ShowNickName() {
    auto& social = Data<SocialPlayerData>();
    const auto show = [this, &social] {
        Need("TopInfo/NickNameNode").SetActive(true);
        Need<Text>("TopInfo/NickNameNode/Text").SetText(social.nickName.empty() ? "起个昵称" : social.nickName);
    };
    if (!social.nickName.empty()) return show();
    Need("TopInfo/NickNameNode").SetActive(false);
    social.Req_ReadName(Data<GamePlayerData>().GetPlayerID_Int(), {Showing(), [&social, show](const Json& reply) {
        social.nickName = reply["playerName"].str();
        show();
    }});
}

// The rename menu opens from the callback of the ticket popup, not directly.
void IdentityMenu::RenameHotel() {
    PopUp<CommonUseItemMenu>().DoShow(Const::ReNameTicketId, Showing(), [] { Open("SetNameMenu", {1}); });
}
// The first one is free.
void IdentityMenu::RenamePlayer() {
    const auto ask = [] { Open("SetNickNameMenu"); };
    if (Data<SocialPlayerData>().nickName.empty()) return ask();
    PopUp<CommonUseItemMenu>().DoShow(Const::ReNameTicketId, Showing(), ask, nullptr, "是否使用" + Table<AdvBonusLoader>().GetAdvBItemName(Const::ReNameTicketId) + "修改昵称？");
}

// --- achievements ---

void IdentityMenu::RefreshPage() {
    const auto& mine = Data<AchievementPlayerData>();
    for (const AchievementType type : achievementTypes) {
        GameObject& item = Need(mainPage).Need("Item_" + std::to_string(static_cast<int>(type)));
        // Whole percents, rounded down: 7 of 9 gives 77, and 199 of 200 gives 99, so 100 appears
        // only when all are complete. A kind without achievements gives 0 instead of a division by
        // zero.
        const int total = Table<AchievementLoader>().GetAchievementLength(type), percent = total ? mine.GetAchievementCompleteLength(type) * 100 / total : 0;
        item.Need<Text>("ProcessNum").SetText(std::to_string(percent) + "%");
        // Takes the rounded percent, so the bar agrees with the text: 77 becomes 0.77.
        item.Need<Slider>("ProcessSlider").SetSilently(static_cast<float>(percent) / 100);
        item.Need<Text>("Tip").SetText(mine.GetTitle(type));
        item.Need("Reddot").SetActive(mine.CheckAchievementComplete(type));
    }
}

// The overview can't be turned: its kinds lead on, and turning back leads here.
void IdentityMenu::ReturnMainPage() {
    InfoPages(*this).SetActive(false);
    // With 0 as the highest index only the overview can be reached; EnterPage raises it again.
    Pages().SetMaxPageIndex(0);
    Pages().GoPage(0, false);
    Pages().ActiveComponent(false);
    Need("Tip_2").SetActive(false);
    Need<Text>("PageTip_1").SetText("点击进入成就详情");
    RefreshPage();
}
void IdentityMenu::EnterPage(AchievementType type) {
    nowSelectPageIndex = type;
    InfoPages(*this).SetActive(true);
    // Has to come before GetPageNum, which returns what InitPage worked out. As the overview is
    // page 0, the number of pages is also the highest index.
    InfoPages(*this).InitPage(*this, type);
    Pages().SetMaxPageIndex(InfoPages(*this).GetPageNum());
    Pages().GoPage(1, true);
}
void IdentityMenu::ResetPage() {
    // Fills the same kind again without moving the scroll, so the player stays on the page where
    // the reward was taken.
    InfoPages(*this).InitPage(*this, nowSelectPageIndex);
    Object().GetInParents<FameMenu>()->RefreshTabRD();
}
void IdentityMenu::onMoveScrollPageEnd() {
    const int page = Pages().GetNowPageIndex();
    if (page == 0) {
        // Goes back only while the achievement pages are still active and the view has really
        // arrived at its left end, since ReturnMainPage takes those pages away.
        if (InfoPages(*this).Object().ActiveSelf() && Need<ScrollView>("PageView").Progress() <= 0) ReturnMainPage();
        return;
    }
    Need("Tip_2").SetActive(true);
    Need<Text>("PageTip_1").SetText("滑动到最左侧可返回到 “成就总览”");
    // Page 0 being the overview, the index serves as the page number without adding 1: the second
    // of three pages reads 2 / 3.
    Need<Text>("Tip_2/PageTip_2").SetText(titles[static_cast<int>(nowSelectPageIndex)] + std::to_string(page) + " / " + std::to_string(InfoPages(*this).GetPageNum()));
}

// Keeps the card and the kind for later clicks, then spreads the sorted lines over the page
// objects already there; it creates none.
void AchievementInfoPageManager::InitPage(IdentityMenu& card, AchievementType type) {
    identityMenu = &card;
    achievementType = type;
    const std::vector<int> lines = Data<AchievementPlayerData>().GetSortedLines(type);
    // Rounds up: 19 lines give 27 / 9 = 3 pages, 18 give 26 / 9 = 2, and none give 8 / 9 = 0.
    showPageNum = (static_cast<int>(lines.size()) + linesOnPage - 1) / linesOnPage;
    for (int page = 0; page < Object().ChildCount(); ++page) {
        // Surplus pages and rows are switched off too, since a longer kind may have used them
        // before.
        Object().Child(page).SetActive(page < showPageNum);
        for (int i = 0; i < linesOnPage; ++i) {
            const auto place = static_cast<std::size_t>(page * linesOnPage + i);
            GameObject& row = Object().Child(page).Child(i);
            row.SetActive(place < lines.size());
            if (place < lines.size()) ShowInfo(row, lines[place]);
        }
    }
}

void AchievementInfoPageManager::ShowInfo(GameObject& row, int line) {
    const auto& table = Table<AchievementLoader>();
    // The record is used without a check, so line must be one the player has data for, as those
    // from GetSortedLines are expected to be.
    const PlayerAchievementData& mine = *Data<AchievementPlayerData>().GetPlayerAchievementData(achievementType, line);
    const bool finished = table.IsMaxLevel(achievementType, mine.refID), waits = table.CheckAchievementComplete(achievementType, mine.refID, mine.process);
    const int needed = table.GetNeedProcess(achievementType, mine.refID);
    row.Need<Text>("describe").SetText(table.GetAchievementDataDescribe(achievementType, mine.refID));
    // Progress beyond the need is cut off, so the first number never exceeds the second.
    row.Need<Text>("ProcessTip").SetText(MyStringUtil::MoneyToText_Min(std::min(mine.process, needed)) + " / " + MyStringUtil::MoneyToText_Min(needed));
    GameObject& reward = row.Need("Rwd");
    // Finished comes before waiting: a line at its last stage gets the done badge whatever its
    // progress.
    reward.Need<Image>("BG").SetSprite(Pictures::Find(finished ? "profile/badge_done" : waits ? "profile/badge_ready" : "profile/badge"));
    for (const char* part : {"Icon", "Num"}) reward.Need(part).SetActive(!finished);
    reward.Need("CompleteTip").SetActive(finished);
    if (const AchievementData* stage = table.GetAchievementData(achievementType, mine.refID)) {
        // Fitting works on lists, so the single reward goes in as a list of one and the first
        // entry comes out. ClickGetRwd does the same, so icon and popup agree.
        const RewardItem coming = Fitting({stage->Reward()}, Holder::Player()).front();
        reward.Need<Image>("Icon").SetSprite(coming.GetRwdItemSprite());
        reward.Need<Text>("Num").SetText(std::to_string(coming.rewardItemNum));
    }
    // Rows are filled again and again; the pulse and the click below are tied to the use begun
    // here, so it must come before them. The scale is then set to 1 because an earlier pulse may
    // have stopped halfway.
    BeginUse(row);
    reward.SetLocalScale(1);
    // A reward that waits pulses once every 0.7 seconds: 0.2 up, 0.1 down and 0.4 of rest.
    if (waits) Sequence(UseOf(row)).Append(Tween::Scale(reward, 1.1f, 0.2f)).Append(Tween::Scale(reward, 1, 0.1f)).Wait(0.4f).Loops(-1);
    row.Need<Button>().interactable = waits;
    row.Need<Button>().OnClick(UseOf(row), [this, line] { ClickGetRwd(line); });
}

void AchievementInfoPageManager::ClickGetRwd(int line) {
    // Copied as a string, so the request names the stage that was clicked even if the player's
    // record moves on.
    const std::string stage = Data<AchievementPlayerData>().GetPlayerAchievementData(achievementType, line)->refID;
    const AchievementData* taken = Table<AchievementLoader>().GetAchievementData(achievementType, stage);
    if (!taken) return;
    // The reward is worked out before the request and travels with the callback, so the popup
    // shows what belongs to the claimed stage. Only after success is it shown and the page filled
    // again.
    Data<AchievementPlayerData>().ReqCompleteAchievement(achievementType, stage, {identityMenu->Showing(), [this, coming = Fitting({taken->Reward()}, Holder::Player())] {
        PopUp<CommonShowRewardMenu>().DoShowAni(coming);
        identityMenu->ResetPage();
    }});
}

/*
 * Runs the map of the travel levels: choosing kind, chapter and level, the daily levels, tickets,
 * the cats' team and the way into a level. nowSelectCollectGameLevel is the choice that the update
 * methods and the panels inside share, so it is set first and drawn afterwards. InitData must run
 * before DoOnEntering, which finds the first choice with CheckArgs and lets ChangeMode draw it.
 * After that Choose changes kind or chapter, DoSelectLevel the level alone, and Go pays and
 * leaves. A chapter's cell and the panel that buys a chapter work through the same menu.
 */
#include "game/collect/map/MinesLevelMenu.h"

#include <algorithm>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/cats/ChooseACatMenu.h"
#include "game/collect/CommonRewardPoolLoader.h"
#include "game/collect/LevelTickets.h"
#include "game/collect/map/MinesActivityContent.h"
#include "game/collect/map/MinesLevelInfo.h"
#include "game/collect/map/MinesLevelRollMenu.h"
#include "game/collect/mopup/MopUpPlayerData.h"
#include "game/items/AutoRestoreManager.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/services/OthersPlayerData.h"
#include "game/tables/CommonDataLoader.h"
#include "net/GameHttpManager.h"
#include "sdk/GameSDKManager.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonTipMenu.h"
#include "ui/widgets/UITools.h"

using enum CollectType;

namespace {
// Ties each challenge button to its kind. Taps, the buttons' looks and the stars of a chapter go
// through this list, so a new kind needs a row here and its nodes in the panel.
const std::pair<const char*, CollectType> kinds[] = {{"MainBtn", Main}, {"NormalBtn", Challenge_Normal}, {"HardBtn", Challenge_Hard}};
const char* TitleOf(CollectType type) { return type == Main ? "主线旅行" : type == Challenge_Normal ? "精英旅行" : "超人旅行"; }
// Only the normal ticket has a counter of its own; all others share the second, where UpdateTicket
// shows the one that the chosen level takes.
const char* CounterOf(const std::string& ticket) { return ticket == Const::NormalTicketId ? "TopInfo/TicketInfo_1/Icon" : "TopInfo/TicketInfo_2/Icon"; }
std::string Button_(const char* name) { return std::string("Content_Main/BottomInfo/ChallengeBtnList/") + name; }
AutoRestoreManager& Tickets() { return Manager<AutoRestoreManager>(); }
CommonTip HowItWorks() {
    return {"旅行关卡玩法说明", {
        "在“猫咪队伍”中配置猫咪一起游玩旅行关卡，可以获取丰厚奖励和新的猫咪，“猫咪队伍”中的猫咪也会在通关时带来额外的奖励。",
        "对于猫咪们能够带来的额外奖励，不同的猫咪奖励也不一样，可以点击屏幕中间的猫咪们查看可能掉落的奖励。",
        "猫咪额外奖励掉落规则：",
        "每只被配置的猫咪只能掉落一种额外奖励道具。",
        "具体掉落时，计算所有“猫咪队伍”中配置的猫咪的魅力之和，力量之和，敏捷之和，智力之和，选取这四种属性之和中，最高的一个属性，作为猫咪队伍的主要属性。不同的主要属性对应不同的材料种类。",
        "主要属性之和越高，可能掉落的奖励就越好。体力不能作为主要属性。",
        "奖励数值等级说明：",
        "1级掉落：主要属性之和为300以下；2级掉落：主要属性之和为300至350；3级掉落：主要属性之和为350至400；",
        "4级掉落：主要属性之和为400至450；5级掉落：主要属性之和为450至500；6级掉落：主要属性之和为500以上。",
        "特殊额外奖励：",
        "在一些限定活动期间，部分主题限定猫咪会掉落特殊活动道具，特殊活动道具将优先于普通额外奖励掉落，但不会影响主要属性的数值计算。",
    }};
}
}  // namespace

CollectGamePlayerData& MinesLevelMenu::Progress() { return Data<CollectGamePlayerData>(); }
const CollectGameLoader& MinesLevelMenu::Tables() { return Table<CollectGameLoader>(); }

void MinesLevelMenu::InitData() {
    Need<MinesLevelInfo>("Content_Main/LevelInfo").InitData(*this);
    Need<MinesLevelRollMenu>("Content_Main/LevelView").InitData(*this, [this] { Need<MinesLevelInfo>("Content_Main/LevelInfo").ClickSwitchBtn(); });
    Need<MinesUnLockMenu>("UnlockMenu").InitData(*this);
    Need<MinesActivityContent>("Content_Activity").InitData(*this);
    OnTap("TopInfo/SwitchBtn/BtnState_1", [this] { SwitchMode(Mode::Main); });
    OnTap("TopInfo/SwitchBtn/BtnState_2", [this] { SwitchMode(Mode::Activity); });
    OnTap("TopInfo/WatchADSToGetTicket/BG", [this] { WatchAdvert(); });
    OnTap("Content_Main/BottomInfo/RewardNode", [this] { TakePageReward(); });
    OnTap("MopUpBtn", [] { SceneManager::GetInstance().PushUIPanel("MopUp/MopUpMenu"); });
    OnTap("SetCatListBtn", [this] {
        // By the time this runs ChooseCats has stored the new team, so both the cats on the map
        // and the list of drops are drawn from it.
        ChooseCats({Showing(), [this] {
            Need<MinesLevelRollMenu>("Content_Main/LevelView").UpdateCatSpine();
            ShowDrops();
        }});
    });
    OnTap("OpenConfigCatInfoMenuBtn", [this] { ShowDrops(); });
    Need<Button>("ConfigCatInfoMenu/CloseBtn").OnClick(this, [this] { CommonAnimation::HidePanel(Need("ConfigCatInfoMenu"), nullptr, "DoHideFade"); });
    OnTap("TipBtn", [] { SceneManager::GetInstance().PushUIPanel("Activity/CommonTipMenu", {HowItWorks()}); });
    Need<Button>("TopInfo/TicketInfo_1").OnClick(this, [this] { TapTicket(); });
    for (const auto& [button, type] : kinds) Need<Button>(Button_(button)).OnClick(this, [this, type = type] { TapChallenge(type); });
}

// --- opening it ---

void MinesLevelMenu::DoOnEntering(const Args& args) {
    FmodSoundManager::GetInstance().ChangeBgmEvent("event:/MainBGM/map_1");
    // Arms the offer of a new chapter, which UpdateMainModeInfo makes at most once for each
    // opening.
    checkMainPage = true;
    // Scale 0 is how these signs rest: Warn lets them grow from it and shrink back to it.
    for (const char* sign : {"WaringTip", "CantGoTip", "ChallengeLockTip"}) Need(sign).SetLocalScale(0);
    for (const char* panel : {"UnlockMenu", "ConfigCatInfoMenu"}) Need(panel).SetActive(false);
    nowSelectCollectGameLevel = CheckArgs(args);
    Need<MinesLevelRollMenu>("Content_Main/LevelView").UpdateCatSpine();
    Data<CurrencyPlayerData>().ModifySuccess.Add(Showing(), [this](auto&&...) { UpdateTopInfo(); });
    // The time until the next ticket runs on without any change of data to announce it, so a timer
    // redraws it.
    TimeUtils::GetInstance().AddInterval(Showing(), [this](int) { UpdateTicket(); }, {.time = 1});
    ChangeMode(nowSelectCollectGameLevel.collectType == Activity ? Mode::Activity : Mode::Main);
}
void MinesLevelMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    UpdateSwitchBtnInfo();
    UpdateTopInfo();
}

void MinesLevelMenu::DoOnNewData() {
    UpdateSwitchBtnInfo();
    UpdateTopInfo();
    // The daily side is drawn whole, which also moves it to the new day; the main side keeps its
    // level, and only the reward and the challenge buttons are drawn anew.
    if (mode_ == Mode::Activity) Need<MinesActivityContent>("Content_Activity").UpdateAllInfo();
    else UpdateBottomInfo();
}

CollectGameLevel MinesLevelMenu::CheckArgs(const Args& args) const {
    CollectGameLevel chosen = Progress().GetLatestUnlockLevel(Main).value_or(CollectGameLevel(Main, 1, 1));
    const std::string request = Arg<std::string>(args, 0).value_or("");
    const auto parts = MyStringUtil::Split(request, '@');
    // No argument, or one that doesn't begin with a number, gives 0. That asks for no kind, and
    // the newest main level stays chosen.
    const auto type = static_cast<CollectType>(parts.empty() ? 0 : std::atoi(parts[0].c_str()));
    if (type == Activity && !Tables().CheckActivityOpen()) {
        SceneManager::ShowCommonLineTip("每日挑战暂未开放");
    } else if (type != CollectType{}) {
        const std::string place = parts.size() > 1 ? parts[1] : "";
        // Of the request "1@2_5" the 1 is the kind, and the level is built from "1_2_5". With "1@"
        // alone no level is asked for, and the newest of the kind is taken below.
        const CollectGameLevel asked = place.empty() ? CollectGameLevel() : CollectGameLevel(std::to_string(static_cast<int>(type)) + "_" + place);
        // The asked level counts only if the table has it and it is unlocked. Otherwise the newest
        // of its kind is taken, then today's daily level, and if none of these fits the newest
        // main level stays.
        if (asked && Tables().GetCollectLevelData(asked) && Progress().CheckLevelUnlock(asked)) chosen = asked;
        else if (const auto newestOfKind = Progress().GetLatestUnlockLevel(type)) chosen = *newestOfKind;
        else if (type == Activity) chosen = {Activity, Tables().GetCurActivityCollectSettingData()->pageID, DateUtils::GetWeekDayNowToInt()};  // none today
    }
    // What comes after 1-11 waits for something: that is what the player should see.
    const CollectGameLevel before(Main, 1, 11), gate(Main, 1, 12);
    // This moves a request for 1-11 itself on to 1-12 as well, not only the newest level.
    if (chosen == before && Progress().CheckCollectLevelUnlock(gate)) chosen = gate;
    if (chosen.collectLevel < 1) chosen.collectLevel = 1;
    return chosen;
}

void MinesLevelMenu::SwitchMode(Mode mode) {
    if (mode == Mode::Activity && !Tables().CheckActivityOpen()) return SceneManager::ShowCommonLineTip("每日挑战暂未开放");
    // Changing sides doesn't remember the level seen there before: it goes to the newest one, or
    // for the daily side to today's when there is none.
    const auto newestLevel = Progress().GetLatestUnlockLevel(mode == Mode::Main ? Main : Activity);
    if (newestLevel) nowSelectCollectGameLevel = *newestLevel;
    else if (mode == Mode::Activity) nowSelectCollectGameLevel = {Activity, Tables().GetCurActivityCollectSettingData()->pageID, DateUtils::GetWeekDayNowToInt()};
    ChangeMode(mode);
}

void MinesLevelMenu::ChangeMode(Mode mode) {
    // The mode is set before the updates, since UpdateSwitchBtnInfo and later DoOnNewData go by
    // it. The chosen level must already fit the mode.
    mode_ = mode;
    Need("Content_Main").SetActive(mode == Mode::Main);
    Need("Content_Activity").SetActive(mode == Mode::Activity);
    UpdateSwitchBtnInfo();
    UpdateTopInfo();
    if (mode == Mode::Main) UpdateMainModeInfo();
    else Need<MinesActivityContent>("Content_Activity").UpdateAllInfo();
}
void MinesLevelMenu::UpdateSwitchBtnInfo() {
    const bool isMain = mode_ == Mode::Main;
    Need("TopInfo/SwitchBtn/BtnState_1").SetActive(!isMain);
    Need("TopInfo/SwitchBtn/BtnState_2").SetActive(isMain && !storyHooks.isLocked("GoActivity"));
    Need("MopUpBtn").SetActive(isMain && SceneManager::HasMenu("MopUp/MopUpMenu") && !storyHooks.isLocked("MopUp/MopUpMenu"));
    const auto& sweeps = Data<MopUpPlayerData>();
    // The dot tells of free sweeps still to be had. With 3 free ones but a limit of 2, it goes out
    // after the second: 2 < min(3, 2) is false.
    Need("MopUpBtn/RD").SetActive(sweeps.curCount < std::min(Table<MopUpLoader>().freeCount, sweeps.GetMaxCount()));
    for (const char* button : {"SetCatListBtn", "OpenConfigCatInfoMenuBtn", "TipBtn"}) Need(button).SetActive(isMain);
}

void MinesLevelMenu::UpdateMainModeInfo() {
    DoSelectLevel(nowSelectCollectGameLevel.collectLevel, true);
    UpdateBottomInfo();
    UpdateLeftInfo();
    // The exchange clears the mark whether or not a chapter can be bought, so coming back from the
    // daily side doesn't open the offer again. The chapter offered is the one after the last
    // unlocked.
    if (std::exchange(checkMainPage, false) && Progress().CheckNewPageCanUnlock(Main)) OpenUnlockMenu(Progress().GetLatestUnlockPageId(Main) + 1);
    // Must follow UpdateLeftInfo, which makes the cells that are looked up here.
    ScrollToPage();
}

// --- choosing ---

void MinesLevelMenu::DoSelectLevel(int levelID, bool isJump) {
    // Changes the level alone, so kind and chapter must be right already. It comes first because
    // the map and the info panel read the choice.
    nowSelectCollectGameLevel.collectLevel = levelID;
    Need<MinesLevelRollMenu>("Content_Main/LevelView").DoRefreshPage(isJump);
    Need<MinesLevelInfo>("Content_Main/LevelInfo").DoShowNewLevelInfo();
    // The second counter shows the ticket of the chosen level, which may be another one now.
    UpdateTicket();
}
void MinesLevelMenu::Choose(CollectType type, int page, int levelID) {
    // The 1 only holds the place: the next line puts in the wanted level, or for newest the last
    // unlocked one, and at least 1.
    nowSelectCollectGameLevel = {type, page, 1};
    DoSelectLevel(levelID == newest ? std::max(1, Progress().GetLatestUnlockLevelId(type, page)) : levelID, true);
    UpdateLeftInfo();
    UpdateBottomInfo();
}
void MinesLevelMenu::ChangePage(int pageID, int levelID) {
    // Tapping the open chapter changes nothing, so the chosen level is kept. Another chapter opens
    // with its main levels, even if a challenge was shown.
    if (pageID != nowSelectCollectGameLevel.collectPage) Choose(Main, pageID, levelID);
}
void MinesLevelMenu::ChangeChallenge(CollectType collectType, int levelID) {
    // The chapter stays and only the kind changes.
    if (collectType != nowSelectCollectGameLevel.collectType) Choose(collectType, nowSelectCollectGameLevel.collectPage, levelID);
}
// Goes past the check in ChangePage, so the chapter is drawn anew even if it is the one already
// shown.
void MinesLevelMenu::ShowUnlocked(int pageID) { Choose(Main, pageID, newest); }

void MinesLevelMenu::Go(GameObject& button) {
    // The hold goes on to Pay, and a second tap meanwhile finds the lock taken and ends here.
    const Lock::Hold hold = going_.TryTake();
    const BaseCollectLevelData* level = LevelData();
    if (!hold || !level) return;
    const bool isDaily = level->collectGameLevel.collectType == Activity;
    // A menu left open over midnight still has the old day chosen: level 2 on day 3 is refreshed
    // and not paid for. Testers are exempt, as they may play any day.
    if (isDaily && level->collectGameLevel.collectLevel != DateUtils::GetWeekDayNowToInt() && !GameHttpManager::GetInstance().IsCrabOpen()) return DoOnNewData();  // it was yesterday's
    // This only rocks the counter and names the missing ticket; it doesn't end the method, and Pay
    // is called in either case.
    if (LevelTickets::AreTooFew(*level)) DoTicketJumpAni(level->priceItemID);
    LevelTickets::Pay(*level, Showing(), hold, {Need(CounterOf(level->priceItemID)), button, [this, &button] {
        FMODSoundPlayer::JustPlayOneShot("event:/Indoor/ChooseLevel/enterLevel3");
        // The button swings for 0.7 seconds in all and ends at its own size.
        Sequence(&button).Append(Tween::Scale(button, 1.2f, 0.2f)).Append(Tween::Scale(button, 0.8f, 0.2f)).Append(Tween::Scale(button, 1.1f, 0.1f)).Append(Tween::Scale(button, 0.9f, 0.1f)).Append(Tween::Scale(button, 1, 0.1f));
        Need<MinesLevelRollMenu>("Content_Main/LevelView").DoCatSuccessAni();
    }, [leaving = Work()] { LevelTickets::GoToLevel(); }});
}

// --- chapters ---

void MinesLevelMenu::UpdateLeftInfo() {
    const CollectType type = nowSelectCollectGameLevel.collectType;
    Need<Text>("Content_Main/PageInfo/TitleWord").SetText(TitleOf(type));
    GameObject& list = *Need<ScrollView>("Content_Main/PageInfo/InfoItemList").content;
    const auto& pages = Tables().GetCollectSettingDic(type);
    // The main chapters set the list, because a cell takes its name, price and lock from them. A
    // challenge kind only decides which of them are shown.
    for (const auto& [page, setting] : Tables().GetCollectSettingDic(Main)) {
        if (!pages.contains(page)) continue;             // a kind without rows there keeps the chapter's own cell away
        // Cells are made when first needed and then kept. Those that the current kind lacks are
        // hidden by the second loop, which therefore runs over every cell made so far.
        auto& cell = pageInfoDic[page];
        if (!cell) {
            cell = &Templates::Instantiate("Mines/Page", &list)->Need<MinesPageInfoItem>();
            cell->InitData(*this, page);
        }
    }
    for (const auto& [page, cell] : pageInfoDic) {
        cell->Object().SetActive(pages.contains(page));
        cell->RefreshInfo();
    }
}
void MinesLevelMenu::ScrollToPage() {
    auto& list = Need<ScrollView>("Content_Main/PageInfo/InfoItemList");
    const auto chosen = pageInfoDic.find(nowSelectCollectGameLevel.collectPage);
    if (chosen == pageInfoDic.end()) return;
    // Brings the middle of the cell to the middle of the window. With a content of 1000, a window
    // of 400 and the cell at -500, room is 600 and at is 500 - 200 = 300, so progress is 0.5. When
    // everything fits, room isn't positive and the list stays at the top.
    const float room = list.content->Size().y - list.Object().Size().y, at = -chosen->second->Object().AnchoredPosition().y - list.Object().Size().y / 2;
    list.SetProgress(room > 0 ? std::clamp(at / room, 0.0f, 1.0f) : 0);
}
void MinesLevelMenu::OpenUnlockMenu(int pageID) { Need<MinesUnLockMenu>("UnlockMenu").DoShowView(pageID); }

void MinesLevelMenu::UpdateBottomInfo() {
    const auto [type, page, level] = nowSelectCollectGameLevel;
    GameObject& node = Need("Content_Main/BottomInfo/RewardNode");
    const BaseCollectSetting* setting = PageSetting();
    // In this state 0 means that the reward can be taken: it alone makes the node tappable, lights
    // its dot and lets the icon pulse. 1 shows the GetReward mark instead.
    const int state = Progress().CheckPageRDWithCollectType(type, page);
    node.SetActive(setting && !setting->passRwd.empty());
    // The pulsing doesn't end by itself. It is stopped before the state is judged anew, and the
    // icon gets its size back in case it was caught while growing.
    rewardWaits_.Kill();
    GameObject& icon = node.Need("ItemBG/ItemIcon");
    icon.SetLocalScale(1);
    if (node.ActiveSelf()) {
        const RewardItem& reward = setting->passRwd.front();
        icon.Need<Image>().SetSprite(reward.GetRwdItemSprite());
        node.Need<Text>("ItemBG/ItemNum").SetText(std::to_string(reward.rewardItemNum));
        node.Need<Text>("ValNode/Val").SetText(std::to_string(Progress().GetLevelCollectStar(type, page)) + "/" + std::to_string(Progress().GetLevelMaxStar(type, page)));
        node.Need("ItemBG/RD").SetActive(state == 0);
        node.Need("ItemBG/GetReward").SetActive(state == 1);
        node.Need<Button>().interactable = state == 0;
        if (state == 0) rewardWaits_ = Sequence(&icon).Append(Tween::Scale(icon, 1.35f, 0.2f)).Append(Tween::Scale(icon, 1, 0.2f)).Wait(0.5f).Loops(-1);
    }
    for (const auto& [button, kind] : kinds) UpdateChallengeBtn(button, kind);
}
void MinesLevelMenu::UpdateChallengeBtn(const char* name, CollectType type) {
    GameObject& button = Need(Button_(name));
    const int page = nowSelectCollectGameLevel.collectPage;
    const bool isChosen = type == nowSelectCollectGameLevel.collectType, isOpen = type == Main || Progress().CheckPageUnlock(type, page);
    button.SetActive(Progress().CheckChallengeIsOpen(type));
    button.Need<Image>().SetSprite(ResManager::GetSprite(ResType::MinesLevel, isChosen ? "DL_ModeButton_2" : "DL_ModeButton_1"));
    // The lock is only a picture: the button can still be tapped, and TapChallenge then says what
    // is missing.
    button.Need("LockIcon").SetActive(!isOpen);
    // The chosen kind needs no dot here, since its reward is shown in the RewardNode beside.
    button.Need("RD").SetActive(!isChosen && Progress().CheckPageRDWithCollectType(type, page) == 0);
}
void MinesLevelMenu::TapChallenge(CollectType type) {
    if (type == nowSelectCollectGameLevel.collectType) return;
    // The kinds open one after the other: the first text sends the player to the chapter's main
    // levels, the second to its Challenge_Normal ones.
    if (type != Main && !Progress().CheckPageUnlock(type, nowSelectCollectGameLevel.collectPage)) {
        Need<Text>("ChallengeLockTip/Word").SetText(type == Challenge_Normal ? "先走完这一章的主线吧" : "先走完这一章的精英关吧");
        return Warn("ChallengeLockTip");
    }
    for (const auto& [button, kind] : kinds)
        if (kind == type) CommonAnimation::DoQuickJumpAni(Need(Button_(button)));
    ChangeChallenge(type);
}
void MinesLevelMenu::TakePageReward() {
    // Both sides are drawn again once the answer is here: the node for the taken reward, the
    // chapters because their dots may go out.
    Progress().ReqPassRwdLv(nowSelectCollectGameLevel.collectPage, CollectGameLoader::CollectTypeToChallengeType(nowSelectCollectGameLevel.collectType), Showing(), [this, work = Work()](const Json&) {
        UpdateBottomInfo();
        UpdateLeftInfo();
    });
}

// --- gold, tickets, adverts ---

void MinesLevelMenu::UpdateTopInfo() {
    Need<Text>("TopInfo/MoneyInfo/Text").SetText(MyStringUtil::MoneyToText(Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold)));
    // With no ticket left the waiting time opens by itself. The size is set as well, because
    // TapTicket shrinks the tip to 0 when it closes it.
    Need("TopInfo/TicketInfo_1/TipNode").SetActive(Data<ItemPlayerData>().GetItemAmount("1_1") == 0);
    Need("TopInfo/TicketInfo_1/TipNode").SetLocalScale(1);
    UpdateTicket();
    const int left = Data<OthersPlayerData>().leftWatchADSToGetTicketCount;
    GameObject& advert = Need("TopInfo/WatchADSToGetTicket");
    advert.SetActive(CommonDataLoader::CheckOpenMinesLevelADS() && left > 0);
    // WatchAdvert shrinks the offer to 0 after the day's last one; without this line it would stay
    // invisible when there are new ones.
    advert.SetLocalScale(1);
    advert.Need<Text>("Tip").SetText("今日剩余" + std::to_string(left) + "次");
}
void MinesLevelMenu::UpdateTicket() {
    Need<Text>("TopInfo/TicketInfo_1/Text").SetText(Tickets().GetTicketItemNumStr());
    Need<Image>("TopInfo/TicketInfo_1/Val_Slider").fillAmount = Tickets().GetTicketItemTimePercent();
    Need<Text>("TopInfo/TicketInfo_1/TipNode/Text").SetText(Tickets().GetTicketRestoreMin() + ":" + Tickets().GetTicketRestoreSec());
    const BaseCollectLevelData* level = LevelData();         // beside the ordinary ones stand those that the level takes
    // A level that takes normal tickets would show the same number twice, so the second counter
    // then shows the ship tickets.
    const std::string other = level && level->priceItemID != Const::NormalTicketId ? level->priceItemID : Const::ShipTicketId;
    Need<Image>("TopInfo/TicketInfo_2/Icon").SetSprite(RewardItem(RewardType::Item, other, 1).GetRwdItemSprite());
    Need<Text>("TopInfo/TicketInfo_2/Text").SetText(std::to_string(Data<ItemPlayerData>().GetItemAmount(other)));
}
void MinesLevelMenu::TapTicket() {
    GameObject& tip = Need("TopInfo/TicketInfo_1/TipNode");
    if (tip.ActiveSelf()) {
        Sequence(&tip).Append(Tween::Scale(tip, 0, 0.2f)).AppendCall([&tip] { tip.SetActive(false); });
    } else if (Tickets().GetTicketStateEnum() == TicketAutoRestoreEnum::Normal) {
        tip.SetActive(true);
        tip.SetLocalScale(0);
        Sequence(&tip).Append(Tween::Scale(tip, 1, 0.2f));
        UpdateTicket();
    }
}
void MinesLevelMenu::DoTicketJumpAni(const std::string& ticketID) {
    GameObject& icon = Need(CounterOf(ticketID));
    // A second tap may come while the icon still rocks. The old motion is stopped and the tilt
    // taken back, so that the new one begins upright.
    Tweens::Kill(icon);
    icon.SetRotation(0);
    Sequence rock(&icon);
    for (const auto& [angle, seconds] : {std::pair(6.0f, 0.2f), {-7.0f, 0.2f}, {4.0f, 0.15f}, {-3.0f, 0.15f}, {0.0f, 0.1f}}) rock.Append(Tween::Rotate(icon, angle, seconds));
    Need<Text>("WaringTip/Word").SetText(RewardItem(RewardType::Item, ticketID, 1).GetRwdItemName() + "不够啦");
    Warn("WaringTip");
}
void MinesLevelMenu::Warn(const char* name) {
    GameObject& sign = Need(name);
    // Taps in quick succession start the sign over from nothing, so that two motions don't pull at
    // it. It pops up in 0.3 seconds, stays for 2.4 and goes in 0.1.
    Tweens::Kill(sign);
    sign.SetLocalScale(0);
    Sequence(&sign).Append(Tween::Scale(sign, 1.2f, 0.1f)).Append(Tween::Scale(sign, 0.85f, 0.1f)).Append(Tween::Scale(sign, 1, 0.1f)).Wait(2.4f).Append(Tween::Scale(sign, 0, 0.1f));
}

void MinesLevelMenu::WatchAdvert() {
    // Refused before the advert begins, so that nobody watches one with the tickets already full.
    if (Tickets().GetTicketItemNowNum() >= Tickets().GetTicketItemMaxNum()) return SceneManager::ShowCommonLineTip("车票已满，请消耗车票后再观看获得车票哦~");
    GameSDKManager::GetInstance().ReqPlayADS(AdsEnterKind::CollectGameTicket, Showing(), [this, work = Work()](const Json& answer) {
        // A result of 0 ends it without a reward. Only after any other result are the tickets
        // asked for, in a second request.
        if (answer["result"].i32() == 0) return;
        Data<OthersPlayerData>().ReqWatchADSToGetTicket(Showing(), [this, work](const Json& reply) {
            UpdateTicket();
            const int left = Data<OthersPlayerData>().leftWatchADSToGetTicketCount;
            Need<Text>("TopInfo/WatchADSToGetTicket/Tip").SetText("今日剩余" + std::to_string(left) + "次");
            PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply["rewardList"]));
            // While some are left the offer stays; after the last it swells a little, shrinks and
            // is then switched off, so that it can't be tapped at size 0.
            if (left > 0) return;
            GameObject& offer = Need("TopInfo/WatchADSToGetTicket");  // that was the last one
            Sequence(&offer).Append(Tween::Scale(offer, 1.0973f, 0.2f)).Append(Tween::Scale(offer, 0, 0.3f).With(Ease::OutCubic)).AppendCall([&offer] { offer.SetActive(false); });
        });
    }, true);
}

// --- the player's cats ---

void MinesLevelMenu::ChooseCats(OwnedCall<> done) {
    // The answer is tied to the player's data and not to the menu that asked. The team is stored
    // and its saving requested before done runs, but done doesn't wait for the server's reply.
    const OwnedCall<std::vector<int>> chosen(&Data<CollectGamePlayerData>(), [done](const std::vector<int>& cats) {
        auto& progress = Data<CollectGamePlayerData>();
        progress.levelCatConfigList = cats;
        progress.ReqSaveLevelCatConfig(&progress);
        done();
    });
    // A team has one to three cats, so the player can't confirm an empty one.
    constexpr int seats = 3, fewest = 1;
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_ChooseACat, {PickCatSrcType::MenuType_ChoosACat, 0, seats, fewest, Data<CollectGamePlayerData>().levelCatConfigList, "A", chosen});
}

void MinesLevelMenu::ShowDrops() {
    // strength.type is the index here, so the order must stay that of its numbers: 0 is the first
    // of the four.
    const char* attributes[] = {"魅力", "力量", "敏捷", "智力"};
    const auto strength = CommonRewardPoolLoader::StrengthOf(Progress().levelCatConfigList);
    GameObject& panel = Need("ConfigCatInfoMenu");
    panel.SetActive(true);
    panel.Need<Text>("Content/Word").SetText(std::string("队伍主要属性：") + attributes[strength.type] + " " + std::to_string(strength.sum));
    auto& view = panel.Need<ScrollView>("Content/AllDropItemList");
    GameObject& list = *view.content;
    // The list belongs to the team of that moment, so it is rebuilt at each showing.
    for (GameObject* old : list.Children()) old->DestroyNow();
    for (const RewardItem& drop : Table<CommonRewardPoolLoader>().DropAllCommonLevelItem(Progress().levelCatConfigList)) {
        GameObject& cell = *Templates::Instantiate("Mines/Drop", &list);
        cell.Need<Image>("ItemIcon").SetSprite(drop.GetRwdItemSprite());
        // Each tap keeps its own copy of the drop, because the list that the loop runs over is
        // gone afterwards.
        cell.Need<Button>().OnClick(&cell, [drop] { drop.OnClick(); });
    }
    CommonUtils::SetScrollRow(view);
    CommonAnimation::ShowPanel(panel, nullptr, "DoShowFade");
}

// --- a chapter in the list ---

void MinesPageInfoItem::InitData(MinesLevelMenu& menu, int pageID) {
    menu_ = &menu;
    pageID_ = pageID;
    Object().Need<Button>().OnClick(this, [this] {
        CommonAnimation::DoQuickJumpAni(Object());
        // What counts is the main chapter's lock, even while a challenge kind is shown. A locked
        // chapter opens the buying panel, which also tells what is still missing for those further
        // on.
        if (MinesLevelMenu::Progress().CheckPageUnlock(Main, pageID_)) menu_->ChangePage(pageID_);
        else menu_->OpenUnlockMenu(pageID_);
    });
}
void MinesPageInfoItem::RefreshInfo() {
    const CollectGamePlayerData& progress = MinesLevelMenu::Progress();
    // Used without a check: UpdateLeftInfo makes cells only for chapters that the main table has.
    const BaseCollectSetting& setting = *MinesLevelMenu::Tables().GetCollectSetting(Main, pageID_);
    UpdateStarList();
    Need<Text>("Title").SetText(MinesLevelMenu::Tables().GetLevelTitle({Main, pageID_, 1}));
    Need<Text>("Name").SetText(setting.name);
    // Only the next chapter shows its price: with 3 the last unlocked, 4 has lock and price and 5
    // the lock alone.
    const bool isLocked = !progress.CheckPageUnlock(Main, pageID_), isNext = pageID_ == progress.GetLatestUnlockPageId(Main) + 1;
    Need("LockNode").SetActive(isLocked);
    Need("LockNode/Condition").SetActive(isNext);
    Need("StarList").SetActive(!isLocked);
    Need<Text>("LockNode/Condition/Text").SetText(MyStringUtil::MoneyToText(setting.GetUnlockPageMoney()));
    DoSelectAni(pageID_ == menu_->nowSelectCollectGameLevel.collectPage);
}
void MinesPageInfoItem::DoSelectAni(bool isSelected) {
    Need<Image>("BG").SetSprite(ResManager::GetSprite(ResType::MinesLevel, isSelected ? "SectionBG_2" : "SectionBG_1"));
    // The dot depends on the selection, so it is judged again whenever that is drawn.
    CheckRD();
}
// The open chapter has no dot, as its rewards are already in view on the challenge buttons and the
// reward node.
void MinesPageInfoItem::CheckRD() { Need("RD").SetActive(pageID_ != menu_->nowSelectCollectGameLevel.collectPage && MinesLevelMenu::Progress().CheckPageRDWithPageID(pageID_)); }
void MinesPageInfoItem::UpdateStarList() {
    for (const auto& [button, type] : kinds) {
        // The star's node carries the number of the kind, so renumbering CollectType would look
        // for other nodes.
        GameObject& star = Need("StarList/Star_" + std::to_string(static_cast<int>(type)));
        star.SetActive(MinesLevelMenu::Progress().CheckChallengeIsOpen(type));
        star.Need("StarGet").SetActive(MinesLevelMenu::Progress().CheckPassPage(type, pageID_));
    }
}

// --- buying one ---

void MinesUnLockMenu::InitData(MinesLevelMenu& menu) {
    menu_ = &menu;
    for (const char* no : {"BlsckBG", "Content/BtnList/CancelBtn"}) Need<Button>(no).OnClick(this, [this] { Object().SetActive(false); });
    Need<Button>("Content/BtnList/DoneBtn").OnClick(this, [this] { Unlock(); });
    // Unlock takes this same lock, so the button rests while a purchase is being asked for.
    Need<Button>("Content/BtnList/DoneBtn").RestWhile(asking_, this);
}
void MinesUnLockMenu::DoShowView(int pageID) {
    pageID_ = pageID;
    const CollectGameLoader& tables = MinesLevelMenu::Tables();
    const int price = MinesLevelMenu::Progress().GetPageUnlockMoney(Main, pageID), gold = Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold);
    const std::string before = tables.GetLevelTitle({Main, pageID - 1, 1});
    const bool isPassed = MinesLevelMenu::Progress().CheckPassPage(Main, pageID - 1), isRich = gold >= price;
    // The rule is looked up only when the chapter before is passed. No missing rule can therefore
    // also mean that it isn't, and the lines below test isPassed as well.
    const BaseLevelDataUnlock* missing = isPassed ? MinesLevelMenu::Progress().GetLockRule({Main, pageID, 1}) : nullptr;
    Need<Text>("Content/Title/Text").SetText("前往" + tables.GetLevelTitleDescribe({Main, pageID, 1}));
    Need<Text>("Content/MoneyInfo/Text").SetText(std::to_string(price));
    Need("Content/CantUnlockMoneyTip").SetActive(!isRich);
    // A rule still unmet is named first. Without one the text says either that the chapter before
    // is done or that it must be, and only the first of these is green.
    Need<Text>("Content/LevelTip").SetText(missing ? missing->GetString() : isPassed ? "已通关" + before + "关卡" : "解锁新章节需要通关" + before + "关卡");
    Need<Text>("Content/LevelTip").color = isPassed && !missing ? Color::Hex(0x567f46) : Color::Hex(0xa8502a);
    // All three must hold. If only the gold is short, say 4000 for a price of 5000, the tip is
    // green, the sign about money stands and the button is hidden.
    Need("Content/BtnList/DoneBtn").SetActive(isPassed && !missing && isRich);
    Object().SetActive(true);
    CommonAnimation::DoShowEx(Need("Content"));
}
void MinesUnLockMenu::Unlock() {
    const Lock::Hold hold = asking_.TryTake();
    if (!hold) return;
    // Both answers carry the hold, so the lock stays taken until one has come and a second tap
    // can't send the request twice.
    MinesLevelMenu::Progress().ReqUnlockPage(pageID_, menu_->Showing(), [this, hold](const Json&) {
        FMODSoundPlayer::JustPlayOneShot("event:/CollectGame/ClearPanel/passLevel");
        Object().SetActive(false);
        // The panel is closed first, and then the map jumps to the newest level of the new
        // chapter.
        menu_->ShowUnlocked(pageID_);
    }, [hold](const Json&) { SceneManager::ShowCommonLineTip("现在还去不了那里，请稍后再试"); });
}

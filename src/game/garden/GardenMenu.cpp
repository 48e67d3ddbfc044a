/*
 * Decides whose garden the world behind the bars has to hold, and swaps the panels that lie over
 * it. DoOnEntering leads to RefreshGarden, which shows the world as it stands when `lastId` still
 * matches owner and day, and otherwise has it filled behind a closed door. So `lastId` is cleared
 * before a filling begins and set once the data has come. Pausing and resuming put the world to
 * rest and wake it again. A new day is merely marked when it comes, and OnFrame fills the garden
 * once nobody is busy in it.
 */
#include "game/garden/GardenMenu.h"

#include <algorithm>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Canvas.h"
#include "engine/Figure.h"
#include "engine/Template.h"
#include "game/building/DayNightCycleManager.h"
#include "game/cats/ChooseACatMenu.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/CatHouseTrip.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenCatFocus.h"
#include "game/garden/GardenPlayerData.h"
#include "game/garden/panels/GardenHouseBubbles.h"
#include "game/garden/panels/GardenHousePanel.h"
#include "game/garden/panels/GardenProfilePanel.h"
#include "game/garden/panels/GardenViewPanel.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CommonItemAniTip.h"
#include "game/items/ItemBagMenu.h"
#include "game/items/RewardItem.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"

using namespace FmodSoundPathConst;

namespace {
// Handed to the tween as its duration: a larger number makes the bars slower.
constexpr float aniSpeed = 0.25f;
// The key of the message number that ReadBoard compares with; it is read here, not written.
constexpr const char* seenMessages = Const::Player_Prefab_MessageBoardLastMsgAmount;
std::string MyId() { return Data<GamePlayerData>().GetPlayerID(); }
}  // namespace

// --- panels ---

Garden& GardenPanel::World() const { return Menu().World(); }

// The start of the bar's name tells the side it leaves by, its size how far it goes. A "DownBar"
// of 600 by 100 gets (0, -1) * (640, 140), so it moves 140 down, 40 more than its height.
void GardenPanel::SlideBar(GameObject& bar, bool show, const Life& owner, CommonAnimation::Done done) {
    constexpr std::pair<std::string_view, Vec2> sides[] = {{"Left", {-1, 0}}, {"Right", {1, 0}}, {"Down", {0, -1}}, {"Up", {0, 1}}};
    constexpr float beyond = 40;
    Vec2 away;
    for (const auto& [side, direction] : sides)
        if (bar.name.starts_with(side)) away = direction * (bar.Size() + Vec2{beyond, beyond});
    // A slide still under way has to end before the next line: the position read there is taken
    // for the bar's resting place, and one read half-way would shift the bar for good.
    Tweens::Kill(bar, true);
    const Vec2 home = bar.AnchoredPosition();
    bar.SetActive(true);
    if (show) bar.SetAnchoredPosition(home + away);
    // A hidden bar is put back to its resting place too, once it is inactive, so that the next
    // slide can read it from there. `done` comes last and finds the bar in its final state.
    Sequence(owner).Append(Tween::Move(bar, show ? home : home + away, aniSpeed)).OnComplete([&bar, home, show, done = std::move(done)] {
        bar.SetActive(show);
        bar.SetAnchoredPosition(home);
        done();
    });
}
// The panel is switched on before its bars come in, but off only after they have left. What
// follows hangs on the lock: it runs when the last hold on it is gone.
void GardenPanel::Slide(bool show, CommonAnimation::Done done) {
    if (show) SetActive(true);
    // The panel may have been destroyed by the time the bars arrive, hence the Ref and the test.
    const auto arrived = std::make_shared<Lock>([panel = Ref<GardenPanel>(this), show, done = std::move(done)] {
        if (!panel) return;
        panel->SetActive(show);
        done();
    });
    // This hold lasts until the method returns, so the lock can't open while bars are still being
    // started, and a panel without bars gets its ending as well.
    const Lock::Hold all = arrived->Take();
    // The callbacks have nothing to do; what counts is what they keep. Their copies of `all` hold
    // the lock until the slowest bar is there, and `work` keeps touches away from the menu
    // meanwhile.
    for (GameObject* bar : Object().Children())
        if (bar->name.ends_with("Bar")) SlideBar(*bar, show, Menu().Showing(), {this, [arrived, all, work = Menu().Work()] {}});
}

// Follows one pointer, number 0; further fingers are ignored.
void GardenTouch::OnPointerDown(const PointerEvent& event) {
    if (event.pointer == 0 && Usable()) Object().GetInParents<GardenMenu>()->World().Touch(Garden::TouchType::touchDown);
}
// Unlike the press, the release isn't tied to Usable(): when the menu gets locked while a finger
// is down, the world must still hear that the touch has ended.
void GardenTouch::OnPointerUp(const PointerEvent& event) {
    if (event.pointer == 0) Object().GetInParents<GardenMenu>()->World().Touch(Garden::TouchType::touchUp);
}

// --- the menu ---

void GardenMenu::InitData() {
    garden = Garden::Instance();
    if (!garden) garden = Templates::Instantiate("Garden/Garden", nullptr)->Get<Garden>();
    garden->InitGarden(*this);
    Need<CommonItemAniTip>("TripBag").InitData();
    Need<GardenCatFocus>("CatHand").Init();
    Need<GardenHouseBubbles>("HouseBubbles").Init(*garden);
    for (GameObject* panel : Need("Panels").Children()) {
        panel->Need<GardenPanel>().Init();
        panel->SetActive(false);
    }
}

void GardenMenu::OnResize() { garden->OnNewScreen(); }

// The lock is read from the canvas group, which takes no input while somebody holds Work().
// Without a group the answer is no.
bool GardenMenu::IsWorking() const {
    const auto* group = Object().Get<CanvasGroup>();
    return group && !group->interactable;
}

void GardenMenu::DoOnEntering(const Args& args) {
    // ShowPanel merely refreshes a panel that it believes to be shown. With the old value left
    // here, the panel switched off in the next line would stay invisible.
    nowPanel = nullptr;
    for (GameObject* panel : Need("Panels").Children()) panel->SetActive(false);
    RefreshGarden(args);
    HideOthers();
    // `cameFrom` is fixed now: RefreshGarden can change the owner while the menu is open, but the
    // way back leads to the player from whom the visit began.
    AddEvent_AfterExit(this, [this, cameFrom = enterType == EnterType::visit ? ownerId : ""] { ComeBack(cameFrom); });
}

// The world lies behind all menus: what is still shown below this one would cover it.
void GardenMenu::HideOthers() const {
    for (GameObject* other : Object().Parent()->Children())
        if (other->Get<UIBase>() && other != &Object()) other->SetActive(false);
}
// Unless a story, a letter or a gift has come up at home.
void GardenMenu::ComeBack(const std::string& visited) const {
    const auto isInFront = [](const GameObject* other) { return other->Get<UIBase>() && other->Get<UIBase>()->InFront(); };
    if (storyHooks.isPlaying() || std::ranges::none_of(Object().Parent()->Children(), isInFront)) return;
    // An empty `visited` means that the menu wasn't entered as a visit; otherwise it is the player
    // whose details are opened again.
    const char* next = visited.empty() ? UIConstant::UI_Menu_Convenient : UIConstant::UI_Menu_UserDetail;
    if (enterType == EnterType::catHouse || !SceneManager::HasMenu(next)) return;
    SceneManager::GetInstance().PushUIPanel(next, visited.empty() ? Args{} : Args{visited});
}

// Owner and day in one: player "77" on a day that starts at 1000 gives "77_1000". The next day
// gives another id, so the same garden then counts as a different one.
std::string GardenMenu::NowId() const { return ownerId + "_" + std::to_string(DateUtils::GetCurrDayStart()); }
void GardenMenu::RefreshGarden(const Args& args) {
    enterType = static_cast<EnterType>(Arg<int>(args, 0).value_or(0));
    ownerId = enterType == EnterType::visit ? Arg<std::string>(args, 1).value_or("") : MyId();
    ownerName = Arg<std::string>(args, 2).value_or("");
    // Comes after `enterType` is set, since stories begin in the own garden alone.
    CheckStory();
    Need("HouseBubbles").SetActive(enterType == EnterType::catHouse);
    ShowView();
    if (enterType == EnterType::catHouse) {
        // The world turns to the house now, so the next garden must not be taken for one that is
        // already there.
        lastId.clear();
        return garden->Room().Enter();
    }
    garden->SetBgColor(static_cast<int>(DayNightCycleManager::NowDayNightState()), false);
    Get<GardenViewPanel>().ShowNewMessages(false);  // it was perhaps another garden's
    if (enterType == EnterType::myGarden) ReadBoard();
    // The same owner on the same day: cats and litter are still in the world, and showing them is
    // enough.
    if (lastId == NowId()) {
        garden->SetActive(true);
        garden->ShowCats(true, true);
    } else if (enterType == EnterType::visit) {
        lastId.clear();                            // of what the world holds; this one's only once it has come
        CloseDoor();
        // The id is taken when the request goes out. Should the day change before the answer, the
        // garden is filed under the day it was asked for and counts as old the next time.
        garden->Req_ReadPlayerGardenInfo(ownerId, {Showing(), [this, id = NowId()] { lastId = id; }});
    } else {
        GoHome();
    }
}
// A garden that could not be read at the login is asked for again: what would be saved otherwise would take its place.
void GardenMenu::GoHome() {
    lastId.clear();
    CloseDoor();
    // Runs at once or after the answer from the server, but in both cases with the player's data
    // read: the shop's groups and the garden are taken from it.
    const auto show = [this] {
        lastId = NowId();
        todaySellItems = Data<GardenPlayerData>().TodaysShop;
        garden->GoAndInitMyGarden();
    };
    if (Data<GardenPlayerData>().IsRead()) return show();
    // When this fails too, the menu closes. `lastId` has stayed empty, so entering again makes a
    // new attempt.
    Data<GardenPlayerData>().Req_GetPlaceDataFromServer({Showing(), [show](const Json&) { show(); }}, {Showing(), [this](const Json&) {
        SceneManager::ShowCommonLineTip("花园的门卡住了，请稍后再来~");
        DoExit();
    }});
}

// Other cats have come, and new litter. Who builds, plays or reads first comes to an end.
void GardenMenu::DoOnNewData() {
    isOld_ = enterType == EnterType::myGarden && !lastId.empty() && lastId != NowId();
    if (nowPanel) nowPanel->Refresh();
}
// The bars over a cat's room have left by themselves, and their way out with them.
void GardenMenu::DoOnBack() {
    if (!nowPanel && garden->NowState == Garden::State::catHouse) DoExit();
}
void GardenMenu::OnFrame() {
    UIBase::OnFrame();
    if (!isOld_ || garden->NowState != Garden::State::viewGarden || !InFront() || storyHooks.isPlaying()) return;
    // Taken back before GoHome, or the garden would be filled anew in the frames that follow.
    isOld_ = false;
    GoHome();
}

void GardenMenu::DoOnExiting() {
    // The mark can go: `lastId` still names yesterday, and RefreshGarden will notice the
    // difference by itself.
    isOld_ = false;
    if (garden->NowState != Garden::State::viewGarden) lastId.clear();  // left half-way: the next time it is filled anew
    Need("DoorOpen").SetActive(false);
    TimeUtils::GetInstance().RemoveInterval(std::exchange(wakeUp, {}));
    garden->SetActive(false);
    auto& houses = Data<CatHousePlayerData>();
    if (enterType == EnterType::catHouse && !houses.OnTrip()) houses.Req_UpdateCatHouseInfo();  // what the cat has felt is kept
}

// A garden that is covered rests. It wakes up a little later than the menu, and not at all when another menu has come by then.
void GardenMenu::DoOnPausing(UIBase* pausedBy) {
    UIBase::DoOnPausing(pausedBy);
    TimeUtils::GetInstance().RemoveInterval(std::exchange(wakeUp, {}));
    garden->GoOtherPlaceMode(true, false);
}
void GardenMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    CheckStory();
    for (GameObject* panel : Need("Panels").Children()) panel->Need<GardenPanel>().Refresh();
    constexpr float later = 0.1f;
    wakeUp = TimeUtils::GetInstance().AddOnceInterval(Showing(), [this] {
        garden->GoOtherPlaceMode(false, true);
        PlayMusic();
    }, later);
}

void GardenMenu::ShowPanel(GardenPanel& panel) {
    // The panel stays where it is and slides neither out nor in.
    if (nowPanel == &panel) return panel.Refresh();  // perhaps another garden
    // Both slides run at the same time. The old panel switches itself off at the end of its own,
    // whatever `nowPanel` is by then.
    if (nowPanel) nowPanel->Slide(false);
    nowPanel = &panel;
    panel.SetActive(true);                         // first: a list that never woke up has no rows
    panel.Refresh();
    panel.Slide(true);
}
void GardenMenu::ShowView() {
    if (enterType != EnterType::catHouse) ShowPanel(Get<GardenViewPanel>());
    else if (garden->Trip().OnTrip()) ShowPanel(Get<GardenTripPanel>());
    else ShowPanel(Get<GardenHousePanel>());
    PlayMusic();
}
void GardenMenu::HideView() {
    if (nowPanel) nowPanel->Slide(false);
    // Forgotten, so that the next ShowPanel slides even the same panel in again.
    nowPanel = nullptr;
}
void GardenMenu::PlayMusic() const {
    auto& music = FmodSoundManager::GetInstance();
    if (garden->Trip().OnTrip()) music.StopBgmEvent();  // the place has sounds of its own
    else music.ChangeBgmEvent(enterType == EnterType::catHouse ? fmodEvent_cd_room_1 : fmodEvent_gp_gardenPath_1);
}

// The steps are tried in this order and the first that begins ends the search; at most one story
// starts per call.
void GardenMenu::CheckStory() {
    if (enterType != EnterType::myGarden) return;
    if (GardenPanel* view = &Get<GardenViewPanel>(); nowPanel == view) view->Refresh();  // the last act may have unlocked something
    for (const char* step : {"50_31", "50_32", "50_39"})
        if (storyHooks.begin(step)) return SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
}
// A dot on the board's button while its newest message isn't the one of the last time.
void GardenMenu::ReadBoard() {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 3951}, {"playerId", MyId()}}), Showing(), [this](const Json& reply) {
        const Json& messages = reply["messageList"];                  // "31#…", the newest at the end
        // atoi stops at the "#", so "31#…" gives 31, and an empty board counts as 0. Any
        // difference from the stored number lights the dot, a smaller one too.
        const int newest = messages.empty() ? 0 : std::atoi(messages[messages.size() - 1].str().c_str());
        Get<GardenViewPanel>().ShowNewMessages(newest != PlayerPrefabsUtil::GetPlayerDataInt(seenMessages));
    });
}

// --- the door ---

void GardenMenu::CloseDoor() const {
    GameObject& door = Need("DoorOpen");
    door.SetActive(true);
    door.Need<SkeletonGraphic>().Play(0, "2", true);
}
void GardenMenu::OpenDoor(CommonAnimation::Done opened) const {
    GameObject& door = Need("DoorOpen");
    SkeletonGraphic& figure = door.Need<SkeletonGraphic>();
    figure.Play(0, "3", false);
    // The door is hidden when its opening animation has run its length, and `opened` is called
    // after that.
    TimeUtils::GetInstance().AddOnceInterval(&door, [&door, opened = std::move(opened)] {
        door.SetActive(false);
        opened();
    }, figure.Length("3"));
}

// --- what leads on ---

void GardenMenu::GoOther(const char* menu) {
    // Tested first: a garden put to rest for a menu that doesn't come would have nobody to wake
    // it.
    if (!SceneManager::HasMenu(menu)) return SceneManager::ShowCommonLineTip("该区域还在装修。");
    garden->GoOtherPlaceMode(true, true);
    SceneManager::GetInstance().PushUIPanel(menu);
}
// A visit hands over the groups which that garden sells; from home and from a cat's house the shop
// opens without arguments.
void GardenMenu::GoShop() {
    const bool isHome = enterType != EnterType::visit;
    SceneManager::GetInstance().PushUIPanel("Garden/GardenShopMenu", isHome ? Args{} : Args{todaySellItems});
}
void GardenMenu::GoBath() { GoOther(UIConstant::UI_Menu_Bath); }
void GardenMenu::GoAdventureMap() { GoOther(UIConstant::UI_Menu_AdventureMap); }

void GardenMenu::GoCatProfile(bool go) {
    if (go) {
        // The profile must know its cat before ShowPanel refreshes it. `selectingCat` has to be
        // set by then.
        Get<GardenProfilePanel>().ShowCat(garden->selectingCat->id);
        return ShowPanel(Get<GardenProfilePanel>());
    }
    if (garden->NowState != Garden::State::catFocusing) return;  // the camera is still on its way
    Need<GardenCatFocus>("CatHand").SetCatPlayType(GardenCatFocus::CatPlayType::none);
    // The cat stays selected until the camera is back, while the view's bars return at once.
    garden->StartCamFocus(false, Garden::CamFocusType::cat, {garden.Get(), [world = garden.Get()] { world->selectingCat = nullptr; }});
    ShowView();
}

// The garden rests while the question is open, and each of the three ways out wakes it. `yes` runs
// after that, so an action that needs a resting garden must put it to rest itself, as MakeWish
// does.
void GardenMenu::Ask(const char* title, const std::string& text, std::function<void()> yes) {
    garden->GoOtherPlaceMode(true, false);
    BaseCommonMSGType options(Showing());
    options.useCatHead = false;
    options.cancleCall = options.bgCall = [this] { garden->GoOtherPlaceMode(false, true); };
    options.successCall = [this, yes = std::move(yes)] {
        garden->GoOtherPlaceMode(false, true);
        yes();
    };
    SceneManager::ShowCommonMSGBox(title, text, options);
}
void GardenMenu::GoInvite() {
    const std::string gold = Table<AdvBonusLoader>().GetAdvBItemName(Const::GoldId);
    const std::string cost = std::to_string(garden->Rules().inviteCost) + gold;
    // Nothing is spent here: a yes leads on to the choice of one to five cats.
    Ask("利用烤肉来召唤小猫咪吧~", "每召唤一只指定的猫咪到花园需要消耗" + cost + "哦~\n（召唤已经在花园内的猫咪不需要消耗" + gold + "）", [] {
        constexpr int most = 5, least = 1;
        SceneManager::GetInstance().PushUIPanel("ChooseACatMenu", {PickCatSrcType::MenuType_GardenInvite, 0, most, least, std::vector<int>()});
    });
}
// Slides the bars without HideView, so the view remains `nowPanel` and the same call with false
// brings them back.
void GardenMenu::SetInviteState(bool active) { Get<GardenViewPanel>().Slide(!active); }

void GardenMenu::GoWishPool() {
    if (Data<GardenPlayerData>().WishPoolChance < 1) {
        // Neither a box nor a menu follows that would wake the garden later, so it is done here.
        garden->GoOtherPlaceMode(false, true);
        return SceneManager::ShowCommonLineTip("今天的许愿次数已用完！");
    }
    Ask("花园许愿池", "是否消耗道具进行许愿？", [this] {
        const OwnedCall<std::string> chosen(Showing(), [this](const std::string& itemId) { MakeWish(itemId); });
        SceneManager::GetInstance().PushUIPanel("ItemBagMenu", {ItemBagMenu::EnterType::GardenWishPool, chosen});
    });
}
// The garden rests while the wish is under way. After a success it goes on resting behind the
// result, and DoOnResuming wakes it; after a failure no menu comes, so it is woken directly.
void GardenMenu::MakeWish(const std::string& itemId) {
    garden->GoOtherPlaceMode(true, true);
    Data<GardenPlayerData>().Req_WishPoolGift(itemId, {Showing(), [](const Json& reply) {
        SceneManager::GetInstance().PushUIPanel("Garden/WishPoolEndMenu", {MyJsonUtils::ReadRewardItemList(reply["rwdList"])});
    }}, {Showing(), [this](const Json&) { garden->GoOtherPlaceMode(false, true); }});
}
void GardenMenu::GoLeavingMsg() {
    if (!SceneManager::HasMenu(UIConstant::UI_Menu_LeavingMessage)) {
        garden->GoOtherPlaceMode(false, true);
        return SceneManager::ShowCommonLineTip("留言板还在上漆，过些日子再来看看吧~");
    }
    Get<GardenViewPanel>().ShowNewMessages(false);
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_LeavingMessage, {ownerId, ownerName});
}

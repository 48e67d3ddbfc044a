/*
 * Runs the hall's screen: it chooses the room, fills five seats with cats and ties together the
 * hall's parts, which receive this object when they are set up. Entering and resuming both go
 * through JumpToRoom, which sets the room in IndoorManager before furniture, cats and bubbles are
 * refreshed from it. SceneManager's menu flag is off while the hall is in front and on while it is
 * paused; CheckOtherPanel relies on it to hold back stories, advice and panels. Guests start on
 * entry if the hotel is open, otherwise after a story message.
 */
#include "game/hotel/UIIndoor.h"

#include <algorithm>
#include <utility>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/MyMath.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Random.h"
#include "engine/Text.h"
#include "game/building/RoomsData.h"
#include "game/cats/PlayerCatsData.h"
#include "game/guests/GuestManager.h"
#include "game/guests/GuestPlayerData.h"
#include "game/hotel/GuestPatrolManager.h"
#include "game/hotel/hall/IndoorEffects.h"
#include "game/hotel/hall/PromotionManager.h"
#include "game/hotel/hall/RoomCare.h"
#include "game/hotel/hall/VisitorCat.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/messages/MessageManager.h"
#include "game/minigame/RichCatButton.h"
#include "game/services/OthersPlayerData.h"
#include "game/story/NewStoryLoader.h"
#include "game/story/NewStoryManager.h"
#include "game/tutorial/TutorialManager.h"
#include "ui/menus/UIConstant.h"

namespace Sounds = FmodSoundPathConst;

namespace {
// InitData registers this list with the sound player, so a sound meant for PlaySound has to be
// added here.
constexpr const char* sounds[] = {Sounds::fmodEvent_catSleep, Sounds::fmodEvent_switchFloor, "event:/Common/buttonJump", Sounds::fmodEvent_goBackToRoom,
                                  Sounds::fmodEvent_cleanShit, Sounds::fmodEvent_fillWater, Sounds::fmodEvent_customer_buyTip, Sounds::fmodEvent_customer_likeTip,
                                  Sounds::fmodEvent_touchCat, Sounds::fmodEvent_sfx_cat_angry, Sounds::fmodEvent_sfx_cat_run_start, Sounds::fmodEvent_sfx_cat_runing,
                                  Sounds::fmodEvent_sfx_cat_tap_runing, Sounds::fmodEvent_sfx_catchCat_end, Sounds::fmodEvent_sfx_catchCat_start,
                                  Sounds::fmodEvent_sfx_customer_tapAngry_1, Sounds::fmodEvent_sfx_customer_tapAngry_2, "event:/Indoor/coin", "event:/Indoor/Hall/sfx_sell_bonus",
                                  "event:/Indoor/Hall/sfx_sell_normal", "event:/Indoor/Hall/sfx_sell_tips", "event:/Indoor/Hall/sfx_tool_play"};

constexpr int hallTip = 1;
constexpr const char* visitor = "RoomContent/IndoorCatSpawns/VisitorCat";
constexpr const char* emptyRoom = "RoomContent/Room/Empty";  // lies over the furniture until the hotel opens

NewStoryManager& Stories() { return Manager<NewStoryManager>(); }

// Guests stand behind a cat at the same height.
float Depth(const GameObject& node) {
    // Added to a guest's height: at y = -100 a guest counts as -60 and a cat as -100, so the guest
    // sorts first and is drawn under the cat. Guests are told apart by node names that start with
    // "Buy" or "Guest", so renaming those nodes changes the drawing order.
    constexpr float guestsBehind = 40;
    return node.LocalPosition().y + (node.name.starts_with("Buy") || node.name.starts_with("Guest") ? guestsBehind : 0);
}
}  // namespace

void UIIndoor::InitData() {
    Object().name = "UIIndoor";
    Object().GetOrAdd<FMODSoundPlayer>().Init({std::begin(sounds), std::end(sounds)});
    RoomsContent = &Need("RoomContent");
    layoutParent = &Need("RoomContent/IndoorCatSpawns");
    InitSafeArea();
    catPatrolManager = &Object().Need<CatPatrolManager>();
    catPatrolManager->InitData(*this);
    roomResLoader = &Need<RoomResLoader>("RoomContent/Room");
    catWordManager = &Need<CatWordsManager>("RoomContent/CatWordsManager");
    catWordManager->Init(*this);
    touchManager = &Object().Need<IndoorTouchManager>();
    touchManager->InitData(*this);
    IndoorManager::RefreshRoomCats();
    // The template needs Spawn0 to Spawn4. The index becomes the seat's id, the same number that
    // FindSeatByCatId returns and Seat takes.
    for (int seat = 0; seat < static_cast<int>(indoorSpawnDic.size()); ++seat) {
        indoorSpawnDic[seat] = &Need<IndoorSpawn>("RoomContent/IndoorCatSpawns/Spawn" + std::to_string(seat));
        Seat(seat).Init(*this, seat);
    }
    miniGameBall = &Need<MiniGameBallManager>("MiniGameBall");
    miniGameBall->InitData(*this);
    indoorButtonsAndMsg.Bind();
    Need<VisitorCat>(visitor).Init(*this);
}

// Who has just built or furnished a room sees that one. Whoever comes from elsewhere finds cats: in a new room nobody lives yet.
void UIIndoor::DoOnEntering(const Args& args) {
    // Only the presence of an argument counts, its value isn't read: whoever passes a room must
    // already have set it in IndoorManager.
    if (args.empty() && Data<RoomsData>().GetCatCountInRoom(IndoorManager::CurrentRoom()) == 0) IndoorManager::SetCurrentRoom("1_1");
    hasTold = false;
    SceneManager::GetInstance().SetShowMenu(false);
    FmodSoundManager::GetInstance().ChangeBgmEvent(Sounds::fmodEvent_hotel);
    // Has to be set before LoadRoom below, which may ask for the room's furniture; the answer is
    // drawn through this handler.
    Data<RoomsData>().LoadDecoSuccess.Set(Showing(), [this] { RefreshCurrentRoomDeco(); });
    QEventSystem::GetInstance().Register(ClientMessageConst::StoryEnd, Showing(), [this](int, const Json&) { CheckOtherPanel(); });
    QEventSystem::GetInstance().Register(ClientMessageConst::StoryUpdate, Showing(), [this](int, const Json& update) { StoryReceveMsg(update["msgData"].str()); });
    Need(emptyRoom).SetActive(IsEmptyRoom());
    touchManager->UpdateInteractUIInfo();
    indoorButtonsAndMsg.DoOnEntering();
    Object().Need<IndoorEffects>().Enter(*this);
    Need<PromotionManager>("PromotionPanel").Enter(*this);
    LoadRoom();
    Need<VisitorCat>(visitor).EnableManager(true);
    // While the room is still empty, the guests wait for the story message "OpenCreateCustomer"
    // instead.
    if (!IsEmptyRoom()) Object().Need<GuestPatrolManager>().InitManager(*this, false);
}
void UIIndoor::DoAfterEntering() {
    UIBase::DoAfterEntering();
    CheckOtherPanel();
}
void UIIndoor::DoOnPausing(UIBase* pausedBy) {
    // With the flag on, a story that ends while the hall is covered can't bring up another panel,
    // because CheckOtherPanel returns early.
    SceneManager::GetInstance().SetShowMenu(true);
    Object().Need<FMODSoundPlayer>().StopAllSound();
    UIBase::DoOnPausing(pausedBy);
}
void UIIndoor::DoOnResuming() {
    UIBase::DoOnResuming();
    // Has to come before CheckOtherPanel at the end, which does nothing while the flag is on.
    // hasTold isn't reset here, so coming back from a panel doesn't bring the advice again.
    SceneManager::GetInstance().SetShowMenu(false);
    FmodSoundManager::GetInstance().ChangeBgmEvent(Sounds::fmodEvent_hotel);
    LoadRoom();                                    // cats may have come, and furniture
    Object().Need<IndoorEffects>().ShowTurnover();
    Need<VisitorCat>(visitor).EnableManager(false);
    CheckOtherPanel();
}
void UIIndoor::DoOnExiting() {
    Object().Need<GuestPatrolManager>().ReleaseManager();
    Need<VisitorCat>(visitor).Release();
    Object().Need<IndoorEffects>().Exit();
    touchManager->stopInteract();
    miniGameBall->Rest();
    // This also forgets which cats the bubbles belonged to, so the next entry builds them anew
    // even for the same cats.
    catWordManager->ClearAllCatWord();
    Object().Need<FMODSoundPlayer>().StopAllSound();
}

// Refreshes counters, buttons and the things to care for, but neither furniture nor seats: those
// change through JumpToRoom or DoRefreshRoomCats.
void UIIndoor::DoOnNewData() {
    touchManager->UpdateInteractUIInfo();
    indoorButtonsAndMsg.RefreshButtons();
    miniGameBall->DoOnNewData();
    Need<RichCatButton>("UIButton/GoRichCat").UpDateRichCatBtn();
    Object().Need<IndoorEffects>().ShowTurnover();
    RefreshCare();
}

// Who is farther down is nearer, and drawn later. From one frame to the next little changes.
void UIIndoor::OnLateFrame() {
    // Null until InitData has run.
    if (!layoutParent) return;
    for (int i = 1; i < layoutParent->ChildCount(); ++i) {
        GameObject& node = layoutParent->Child(i);
        const float depth = Depth(node);
        // With depths -50, -120 and -80, the third node passes -120, which is 40 lower, and stops
        // behind -50. A difference below 1 doesn't count, so two nodes at almost the same height
        // don't keep changing places.
        int place = i;
        while (place > 0 && depth - Depth(layoutParent->Child(place - 1)) >= 1) --place;
        if (place < i) node.SetSiblingIndex(place);
    }
}

// --- the room ---

void UIIndoor::LoadRoom() {
    JumpToRoom(IndoorManager::CurrentRoom());
    for (const auto& seat : indoorSpawnDic) seat->BeHeard();
}
// The room is set first because the refreshing methods below take no id and read it back from
// IndoorManager. For the same reason a late answer about furniture redraws the room that is
// current by then, not the one it was asked for.
void UIIndoor::JumpToRoom(const std::string& roomId) {
    IndoorManager::SetCurrentRoom(roomId);
    if (Data<RoomsData>().NeedDecoInfoOfRoom(roomId)) Data<RoomsData>().ReqLoadDecoOfRoom(roomId);  // until it is known, the room has its first furniture
    Data<PlayerCatsData>().InitAllCatsSeatsInBuilding(RoomsData::GetBuildingIdByRoom(roomId));
    RefreshCurrentRoomDeco();
    DoRefreshRoomCats();
    RefreshCare();
}
void UIIndoor::RefreshCare() {
    for (const char* thing : {"Litter", "Water"}) layoutParent->Need<RoomCare>(thing).Refresh();
}
void UIIndoor::RefreshCurrentRoomDeco() { roomResLoader->LoadRoomImgOfRoom(IndoorManager::CurrentRoom()); }
// IndoorManager's cats are renewed before the seats and bubbles, since ReloadRoom builds its
// bubbles from that list.
void UIIndoor::DoRefreshRoomCats() {
    IndoorManager::RefreshRoomCats();
    for (const auto& seat : indoorSpawnDic) seat->WelcomeNewCat();
    catWordManager->ReloadRoom();
    touchManager->DoRefreshData();
    miniGameBall->ResetInfo();
    Need<RichCatButton>("UIButton/GoRichCat").UpDateRichCatBtn();
    RefreshINFO();
}
// Worked out from the story's progress at each call, not stored: the answer can change while the
// hall is open, but the cover and the guests don't follow by themselves.
bool UIIndoor::IsEmptyRoom() const { return !Stories().CheckStoryRefId("50_4"); }
void UIIndoor::DoAnim_ClearEmptyRoom(std::function<void()> onComplate) {
    constexpr int firstCat = 1;
    constexpr float untilEnd = 3;
    Image& cover = Need<Image>(emptyRoom);
    cover.SetActive(true);
    cover.color = Color();
    Sequence clearing(Showing());
    clearing.Append(Tween::Colour(cover, Color(0.9f, 0.9f, 0.9f), 0.4f)).Append(Tween::Alpha(cover, 0, 0.4f)).AppendCall([this, &cover] {
        cover.SetActive(false);
        // The cat may have no seat here; then the cover simply goes without its cheer.
        if (const int seat = IndoorManager::FindSeatByCatId(firstCat); seat != IndoorManager::noSeat) Seat(seat).InsertAnim("Success", 3);
    });
    // The wait begins when the cover is gone, so onComplate runs after 0.4 + 0.4 + 3 = 3.8
    // seconds.
    clearing.Wait(untilEnd).AppendCall(std::move(onComplate));
}
void UIIndoor::RefreshINFO() {
    Object().Need<IndoorEffects>().RefreshInfoBar();
    indoorButtonsAndMsg.RefreshButtons();
    GuestManager::GetInstance().CheckCustomOrderRD();
    MessageManager::GetInstance().SendMessage();
}

// --- places ---

void UIIndoor::InitSafeArea() {
    // The children's order is the order of the outline: swapping two of them changes the shape of
    // the floor. The corners are appended, so this may run only once per object.
    for (const GameObject* corner : Need("CheckPoiList").Children()) checkPoiList.push_back(corner->LocalPosition());
    // The box around all corners, from which GetNearSafePos draws its random places. At least one
    // corner is required, as at(0) throws on an empty list.
    checkMin = checkMax = checkPoiList.at(0);
    for (const Vec2 corner : checkPoiList) {
        checkMin = {std::min(checkMin.x, corner.x), std::min(checkMin.y, corner.y)};
        checkMax = {std::max(checkMax.x, corner.x), std::max(checkMax.y, corner.y)};
    }
}
bool UIIndoor::CheckPosInSafeArea(Vec2 place) const { return CommonUtils::IsPointInPolygon(place, checkPoiList); }

// Straight down from there, as things fall; else anywhere on the floor.
Vec2 UIIndoor::GetNearSafePos(Vec2 place) const {
    constexpr float farthest = 500;
    if (CheckPosInSafeArea(place)) return place;
    // Tries 1, 3, 5 and so on up to 499 below the place, 250 steps in all; a strip of floor
    // thinner than the step of 2 can be missed.
    for (float fall = 1; fall < farthest; fall += 2)
        if (const Vec2 below = place - Vec2{0, fall}; CheckPosInSafeArea(below)) return below;
    // The box also covers ground outside the polygon, so each draw is tested, and the number of
    // draws is limited so that the search ends in any case.
    for (int i = 0; i < 250; ++i)
        if (const Vec2 any{Random::Range(checkMin.x, checkMax.x), Random::Range(checkMin.y, checkMax.y)}; CheckPosInSafeArea(any)) return any;
    // The last resort is a fixed place that isn't tested, so it has to lie on the free floor of
    // the template.
    return middleOfFloor;
}

Vec2 UIIndoor::GetCatPos(int catId) const {
    const int seat = IndoorManager::FindSeatByCatId(catId);
    return seat == IndoorManager::noSeat ? defaltSpawnPos : Seat(seat)._MyPosition();
}
// The dots are found by name: number 7 is the node "PointList/7", and its place is local to that
// list.
Vec2 UIIndoor::GetPatrolPos(int dotId) const { return Need("PointList/" + std::to_string(dotId)).LocalPosition(); }

// One hand serves all seats, so a second call moves it away from the first seat.
void UIIndoor::UpdateHandSprite(const IndoorSpawn& seat) {
    GameObject& hand = Need("HandSprite");
    hand.SetActive(true);
    hand.SetWorldPosition(seat._MyPosition() + Vec2{0, 112});
}
void UIIndoor::CloseHandSprite() { Need("HandSprite").SetActive(false); }

void UIIndoor::PlaySound(const std::string& path) { Object().Need<FMODSoundPlayer>().PlaySound(path); }
void UIIndoor::PlaySoundOnce(const std::string& path) { Object().Need<FMODSoundPlayer>().PlayOneShot(path); }
void UIIndoor::PlayCustomVoice() {
    // The flag turns over after each call, so the two voices alternate.
    PlaySoundOnce(isFirstVoice_ ? Sounds::fmodEvent_sfx_customer_tapAngry_1 : Sounds::fmodEvent_sfx_customer_tapAngry_2);
    isFirstVoice_ = !isFirstVoice_;
}
void UIIndoor::StopSound(const std::string& path) { Object().Need<FMODSoundPlayer>().StopSound(path); }

// --- what comes up by itself ---

void UIIndoor::StoryReceveMsg(const std::string& message) {
    // The guests come only when the cover has faded and the wait is over. The message then leaves
    // at the check below, as it concerns no seat.
    if (message == "OpenCreateCustomer") DoAnim_ClearEmptyRoom([this] { Object().Need<GuestPatrolManager>().InitManager(*this, true); });
    const bool stops = message == "StopIndoorSpawn";
    if (!stops && message != "ActivateIndoorSpawn") return;
    // Old targets go first, so a repeated message doesn't pile them up.
    if (stops) Stories().ClearTargetPos();
    for (const auto& seat : indoorSpawnDic) {
        seat->StandStill(stops);                   // while the story speaks of them; a lesson may point at the cat that was here first
        // The target is the middle of the cat's rectangle, turned into world coordinates.
        if (stops && seat->CurrentCatId == 1) Stories().AddTargetPos(seat->Object().ToWorld()(seat->Object().GetRect().Center()), "");
    }
}

// Goes through the candidates by rank and lets at most one of them come up: the story, the advice,
// a new guest, then the tip. It is called after entering, on resuming and at the end of a story,
// so what had to wait gets another chance.
void UIIndoor::CheckOtherPanel() {
    RefreshCare();
    if (SceneManager::GetInstance().IsShowMenu()) return;
    NewStoryLoader::ShowButtons("2");
    auto& stories = Stories();
    SceneManager& scene = SceneManager::GetInstance();
    // Marked as told before the story is tried: a visit that opens with story "6" has used up its
    // advice. A call that returned above, with the menu flag on, doesn't use it up.
    const bool isFirst = !std::exchange(hasTold, true);
    if (stories.CheckAndInitStory("6")) return scene.GetCurrentSceneManager()->PauseByTutorial();
    if (isFirst && TutorialManager::Advise(StoryBeginMark::BackToLivingRoom)) return;  // not after a story, nor one after the other
    auto& guests = Data<GuestPlayerData>();
    constexpr const char* introduction = "NewCustomMenu";
    // Both functions have to be unlocked, for the tip as well as for the new guest.
    if (stories.isPlayingStory || !NewStoryLoader::CheckIsFuncUnlockWithKey(UIConstant::Func_MeetNewGuest) || !NewStoryLoader::CheckIsFuncUnlockWithKey(UIConstant::UI_Menu_Kitchen)) return;
    // If there is no such menu, a waiting guest doesn't block the tip.
    if (guests.HasNewGuest_Meet() && SceneManager::HasMenu(introduction)) scene.PushUIPanel(introduction, {0, guests.GetNewGuestId_Meet()});
    else if (OthersPlayerData::CheckNeedShowTipMenu(hallTip)) scene.PushUIPanel(UIConstant::UI_Menu_UITip, {hallTip});
}

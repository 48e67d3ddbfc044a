/*
 * Joins the run to everything that shows it. InitData wires the buttons; DoOnEntering prepares the
 * run and draws road, cats, marks and HUD from it; after that OnFrame reads the run's speed and
 * state and moves the view along. Touches go back into the run, which gets this view through
 * SetView. GameOver starts the End routine, and that leads to GameOverMenu. Pauses are holds:
 * pausedByMenu for whatever covers the screen, pausedByPlayer for the pause panel.
 */
#include "game/adventure/screen/UIAdvanture.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Scenes.h"
#include "engine/Time.h"
#include "game/adventure/screen/AdvBag.h"
#include "game/adventure/screen/AdvDrops.h"
#include "game/adventure/screen/BGPrefabsSpawn.h"
#include "game/adventure/screen/GameOverMenu.h"
#include "game/adventure/screen/RoadLife.h"
#include "game/cardbattle/CardGamePanel.h"
#include "game/cats/CatClosenessManager.h"
#include "game/cats/CatSpine.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/ItemPlayerData.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/story/NewStoryManager.h"
#include "game/tutorial/TutorialManager.h"
#include "net/GameKbeManager.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/menus/StoryHooks.h"
#include "ui/popups/WaitingMenu.h"

namespace {
constexpr int loadingScene = 4;
bool BeginStory(const std::string& key) {
    // Key "2_" on map 1, part 3 asks for story "2_1_3". The scene is paused only if that story
    // does begin, and the result tells the caller whether it did.
    const bool begins = storyHooks.begin(key + std::to_string(AdvManager::ChoosenMapId) + "_" + std::to_string(AdvManager::ChoosenPartId));
    if (begins) SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
    return begins;
}
}  // namespace

// --- the scene ---

void Adv_Manager::GoScene(int map, int part, const AdvManager::Team& team) {
    // Set before the scene changes: the replay buttons, the story keys and AdvRunResult read them
    // afterwards.
    AdvManager::ChoosenMapId = map;
    AdvManager::ChoosenPartId = part;
    AdvManager::TeamMembers = team;
    SceneManager::GoScene(Scene::Advanture);
    Scenes::Load(loadingScene);
}
void Adv_Manager::GoHome() {
    SceneManager::GoScene(Scene::Indoor);
    Scenes::Load(loadingScene);
}

void UIAdvanture::InitData() {
    // Comes first, as the callbacks below use run.
    run = &Object().Add<AdvGameManager>();
    Need<BGPrefabsSpawn>("View").onTap.Add(this, [this](InteractableItem& item) { Tap(item); });
    Need<Button>("View/Obs").OnClick(this, [this] {
        constexpr int fingerDamage = 30;
        if (ObsBehave* obstacle = run->GetCurrentObsBehave(); obstacle && !run->IsPause()) obstacle->OnClick(fingerDamage);
    });
    for (const char* pause : {"Title/Pause", "FightPause"}) Need<Button>(pause).OnClick(this, [this] { OpenPause(); });
    // The hold is given up in HidePanel's callback, not at the tap; until then OpenPause ignores
    // its buttons.
    Need<Button>("Pause/Board/Continue").OnClick(this, [this] { CommonAnimation::HidePanel(Need("Pause"), {this, [this] { pausedByPlayer.reset(); }}, "DoHideFade"); });
    OnTap("Pause/Board/Replay", [this] {
        // This way out does not pass through GameOver, so what was found is handed over here.
        BringHome();
        Adv_Manager::GoScene(AdvManager::ChoosenMapId, AdvManager::ChoosenPartId, AdvManager::TeamMembers);
    });
    OnTap("Pause/Board/Quit", [this] {
        BringHome();
        Adv_Manager::GoHome();
    });
    Need<Button>("CardSettingBar").OnClick(this, [this] { FoldCardSettingBar(); });
    Need<CardGamePanel>("CardPanel").InitPanel(battle);
    run->openFight = [this](CardFightHost& enemy) -> CardFight& { return battle.SetCardGameStart(enemy); };
    QEventSystem::GetInstance().Register(ClientMessageConst::GoNextTutorial, this, [this](int, const Json&) {
        auto* stories = FindManager<NewStoryManager>();
        if (stories && battle.CanChoose() && stories->CheckAndInitSpecialStory(NewStoryManager::CardLesson)) SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
    });
    Drops().InitData(*this);
    Need<AdvBag>("Bag").InitData(*this);
}
AdvDrops& UIAdvanture::Drops() const { return Need<AdvDrops>("View/Stage"); }

void UIAdvanture::DoOnEntering(const Args&) {
    FmodSoundManager::GetInstance().ChangeBgmEvent("event:/MainBGM/adventure");
    data.InitData();
    // Each run has its own count. With the old one, new finds up to the old amounts would be taken
    // for delivered.
    broughtHome = {};
    App::leaving.Add(Showing(), [this] { BringHome(); });
    battle.SetCardGameEnd();                            // of a run that was closed in the middle of one
    run->Prepare(data);
    Need<BGPrefabsSpawn>("View").Show(run->Adv());
    Need<RoadLife>("View/Road").Show(*run);
    Need("Night").SetActive(run->Adv().CurLevel().nightMode);
    ShowTeam();
    ShowMarks();
    Need("View/Obs").SetActive(false);
    for (const char* hidden : {"Pause", "Warning", "EventPage", "Result", "Attack"}) Need(hidden).SetActive(false);
    RefreshHud();
    ShowIntro();
    // Last, when the cats and panels that the view's methods use have been set up.
    run->SetView(this);
}
void UIAdvanture::DoAfterEntering() {
    if (!BeginStory("2_")) UIBase::DoAfterEntering();
}

void UIAdvanture::DoOnPausing(UIBase* pausedBy) {
    UIBase::DoOnPausing(pausedBy);
    isUnderMenu = true;
}
void UIAdvanture::DoOnResuming() {
    UIBase::DoOnResuming();
    isUnderMenu = false;
}

void UIAdvanture::ShowTeam() {
    // Empty seats are skipped, so an index in cats is not a seat number; where the seat counts, go
    // through CatNode.
    cats.clear();
    for (int seat = 0; seat < LevelSetting::MaxCats; ++seat) {
        GameObject& node = CatNode(seat);
        const int id = run->Adv().CatAt(seat);
        node.SetActive(id != 0);
        if (!id) continue;
        auto& figure = node.Need<SkeletonGraphic>("Figure");
        CommonUtils::SetCatSpine(figure, id, true);
        figure.Play(0, "Walk", true);
        cats.push_back({&figure, id, node.AnchoredPosition()});
    }
}
GameObject& UIAdvanture::CatNode(int seat) const { return Need("View/Road/CatsGround/Cats/Cat" + std::to_string(seat + 1)); }

void UIAdvanture::ShowIntro() {
    GameObject& bar = Need("IntroBar");
    bar.Need<Text>("Level").SetText(run->Adv().CurLevel().name + " - " + std::to_string(AdvManager::ChoosenPartId));
    bar.Need<Text>("Name").SetText(run->Adv().Setting().name);
    bar.SetActive(true);
    CommonAnimation::DoShowScaleY(bar);
    Sequence(Showing()).Wait(AdvGameManager::IntroSeconds).AppendCall([&bar] { CommonAnimation::HidePanel(bar, nullptr, "DoHideScaleY"); });
}

// A mark for each obstacle, at its place on the way.
void UIAdvanture::ShowMarks() {
    GameObject& way = Need("Title/Progress/Marks");
    const auto marks = way.Children();
    const int count = run->ObsTotalAmount();
    for (int i = 0; i < static_cast<int>(marks.size()); ++i) {
        GameObject& mark = *marks[i];
        mark.SetActive(i < count);
        if (i >= count) continue;
        // With a width of 400 and 4 obstacles the marks stand at 100, 200, 300 and 400; the last
        // one is at the very end and gets the boss picture.
        mark.SetAnchoredPosition({way.Size().x * static_cast<float>(i + 1) / static_cast<float>(count), 0});
        mark.Need<Image>().SetSprite(Pictures::Find(i + 1 == count ? "Advanture/mark_boss" : "Advanture/mark"));
    }
}

// --- each frame: what the run says ---

void UIAdvanture::OnFrame() {
    if (!run) return;                                   // a template, not a menu
    // The hold is taken once and dropped as soon as nothing covers the screen. It is separate from
    // pausedByPlayer, so closing a menu does not give up the player's own hold.
    if (!IsCovered()) pausedByMenu.reset();
    else if (!pausedByMenu) pausedByMenu = run->Pause();
    run->Animals().width = Screen::CanvasSize().x;
    // A frame of 2 seconds counts as 0.25, so the road does not leap after a hitch.
    const float seconds = std::min(Time::Delta(), 0.25f), passed = run->ShownGroundSpeed() * seconds;
    Need<BGPrefabsSpawn>("View").Go(passed, CanTouchRoad() ? seconds : 0);
    Drops().Go(passed);
    Need<RoadLife>("View/Road").Refresh();
    constexpr float walkIn = 560;
    // Moves from -560 to 0 as the intro runs out: with half of it left the cats are at -280.
    Need("View/Road/CatsGround/Cats").SetAnchoredPosition({run->GetGameFlow() == AdvGameManager::GameFlow::Intro ? -walkIn * run->IntroLeft() / AdvGameManager::IntroSeconds : 0, 0});
    for (const Cat& cat : cats) cat.figure->timeScale = run->IsPause() && !run->IsOver() ? 0 : 1;
    // The tired form of Walk is chosen when the animation starts, so a change has to start it
    // again. Other animations are left to run on.
    if (areTired != run->IsTired()) {
        areTired = run->IsTired();
        if (catsDo == "Walk") CatsPlay("Walk");
    }
    RefreshHud();
}
void UIAdvanture::OnLateFrame() {
    if (run) PlaceObs();                                // after its fade, which ends where it began
}

bool UIAdvanture::IsCovered() const {
    return isUnderMenu || storyHooks.isPlaying() || PopUp<WaitingMenu>().IsShowing();
}
bool UIAdvanture::CanTouchRoad() const {
    const ObsBehave* obstacle = run->GetCurrentObsBehave();
    // An obstacle blocks the road only if its Type() is above 0 and the road stands; while the
    // road still moves, things on it can be touched.
    const bool fights = obstacle && obstacle->Type() > 0 && run->IsBGPause();
    return !run->IsPause() && !run->IsOver() && !fights && run->GetGameFlow() != AdvGameManager::GameFlow::Intro;
}

void UIAdvanture::RefreshHud() {
    const int energy = std::max(0, run->CurEnergy());
    // At least 1 below the line, so a total of 0 does not divide by zero; 30 of 120 fills a
    // quarter.
    Need<Image>("Title/Energy/Fill").fillAmount = static_cast<float>(energy) / static_cast<float>(std::max(1, run->TotalEnergy));
    Need<Text>("Title/Energy/Text").SetText(std::to_string(energy));
    Need("Title/Energy/Tired").SetActive(run->IsTired());
    Need<CardGamePanel>("CardPanel").RefreshEnergy(energy, run->TotalEnergy);
    GameObject& way = Need("Title/Progress/Marks");
    way.Parent()->Need("Cat").SetAnchoredPosition({way.AnchoredPosition().x + way.Size().x * run->Progress(), 0});
    way.Parent()->Need<Image>("Fill").fillAmount = run->Progress();
    Need<Text>("Title/Money/Text").SetText(std::to_string(run->MoneyCount));
    Need<Text>("Title/Gold/Text").SetText(std::to_string(run->GoldCount));
}

// --- the cats ---

void UIAdvanture::CatsPlay(const std::string& animation) {
    // Keeps the plain name, without the tired form, because PlayOnce and OnFrame compare it with
    // "Walk".
    catsDo = animation;
    for (const Cat& cat : cats) {
        CommonUtils::DoClearSpineAniState(*cat.figure, cat.id);
        cat.figure->Play(0, animation == "Walk" && areTired ? "Walk_Tired2" : animation, true);
    }
}
void UIAdvanture::PlayOnce(const std::string& animation) {
    for (const Cat& cat : cats) {
        cat.figure->Play(0, animation, false);
        // catsDo has not been changed, so the cats go back to what they did before.
        cat.figure->Queue(0, catsDo == "Walk" && areTired ? "Walk_Tired2" : catsDo, true);
    }
}
void UIAdvanture::CatsGetHurtReact() {
    PlayOnce("Hurt");
    Strike("View/Road/CatsHurt/Hit");
    FMODSoundPlayer::JustPlayOneShot("event:/Adventure/HurtCat");
}
void UIAdvanture::Strike(const char* place) {
    GameObject& hit = Need(place);
    hit.SetActive(true);
    hit.Need<SkeletonGraphic>().Play(0, "Play", false);
}
void UIAdvanture::Hurt(const std::string& text) { Float("View/Road/CatsHurt", text); }

void UIAdvanture::Float(const char* place, const std::string& text) {
    GameObject& number = GameObject::Clone(Need("HurtText"), &Need(place));
    number.SetActive(true);
    number.SetAnchoredPosition({0, 0});
    number.Need<Text>().SetText(text);
    Sequence(&number).Append(Tween::MoveY(number, 70, 0.2f).With(Ease::OutCubic)).Join(Tween::Scale(number, 1.3f, 0.15f)).Append(Tween::Scale(number, 1, 0.12f)).Wait(0.25f)
        .Append(Tween::MoveY(number, 110, 0.25f)).Join(Tween::Alpha(number.Need<Text>(), 0, 0.25f)).AppendCall([&number] { number.Destroy(); });
}
void UIAdvanture::Shake() {
    Sequence shake(this);
    // The steps add up to zero both ways (7 - 13 + 11 - 8 + 3 and 4 - 8 + 1 + 5 - 2), so the view
    // ends where it began. A changed step needs another to balance it.
    for (const Vec2 step : {Vec2{7, 4}, Vec2{-13, -8}, Vec2{11, 1}, Vec2{-8, 5}, Vec2{3, -2}}) shake.Append(Tween::MoveBy(Need("View"), step, 0.05f));
}

// --- touches ---

void UIAdvanture::Tap(InteractableItem& item) {
    const Vec2 place = item.Object().WorldPosition();
    FMODSoundPlayer::JustPlayOneShot("event:/Adventure/TapWood");
    if (item.PoolId == InteractableItem::DANGEROUS_POOL) {
        if (!run->ClickTrap()) Float("View/Road/CatsHurt", "躲开了！");
    } else if (item.PoolId == InteractableItem::ANIMAL_POOL) {
        OnClickSuccess();
        // The friend's height is counted from lane 0, so the lane's own world height is taken off.
        run->Friends().Add(place.x, place.y - Need<RoadLife>("View/Road").Lane(0).WorldPosition().y);
    } else if (item.PoolId >= 0) {
        // Any other id from 0 up is scenery and may drop something; a lower one has made its sound
        // and nothing more.
        OnClickSuccess();
        Drops().Spawn(run->ClickScenery(item.PoolId), place);
    }
}

void UIAdvanture::OnClickSuccess() {
    for (const Cat& cat : cats) {
        GameObject& love = cat.figure->Object().Parent()->Need("love");
        // The hearts start together, so one that is still up means the last burst is not over.
        if (love.ActiveSelf()) return;
        love.SetActive(true);
        love.SetLocalScale(0);
        Sequence(&love).Append(Tween::Scale(love, 1.25f, 0.15f)).Append(Tween::Scale(love, 1, 0.1f)).Wait(0.5f).Append(Tween::Scale(love, 0, 0.15f)).AppendCall([&love] { love.SetActive(false); });
    }
}

void UIAdvanture::OpenPause() {
    if (run->IsOver() || pausedByPlayer) return;
    pausedByPlayer = run->Pause();
    CommonAnimation::ShowPanel(Need("Pause"), nullptr, "DoShowFade");
}

// --- the end ---

// What the run has brought is asked for at once, and shown when the cats have cheered.
void UIAdvanture::GameOver(bool win) {
    pausedByPlayer.reset();
    for (const char* gone : {"Title/Pause", "BagBut"}) Need(gone).SetActive(false);
    const int gain = Table<CatsExcelLoader>().GetAddClosenessValue(win ? CatClosenessSource::AdvWin : CatClosenessSource::AdvFail);
    std::map<int, GrowResult> growth;
    const Lock::Hold kept = GameKbeManager::GetInstance().Keep(), together = GameKbeManager::GetInstance().Together();
    BringHome();
    for (const Cat& cat : cats) {
        auto& known = Data<PlayerCatsData>();
        const bool isAtTheTop = known.IsClosest(cat.id);
        if (isAtTheTop) known.ReqUpdateCatSecret(cat.id, CatInfo_SecretDataType::Adv);  // with a gain the server counts the run itself
        growth[cat.id] = isAtTheTop ? CatClosenessManager::TryCatClosenessGrow(cat.id, gain) : CatClosenessManager::CatClosenessGrow(cat.id, gain, CatClosenessSrc::Adventure);
    }
    // End takes growth by value: the routine outlives this function and its locals.
    Routines::Start(Showing(), End(win, gain, growth));
}
void UIAdvanture::BringHome() {
    ItemPlayerData::Counts all, more;
    for (const auto& [item, count] : AdvRunResult(*run, 0, {}).finds) all[item] += count;
    const Lock::Hold kept = GameKbeManager::GetInstance().Keep(), together = GameKbeManager::GetInstance().Together();
    for (const auto& [id, count] : all) {
        // Asks only for what is new, so calls may be repeated: with 3 of an item brought home and
        // 5 found by now, 2 are asked for, and the next call asks for none. A recipe counts 1 and
        // is unlocked once.
        if (count <= broughtHome[id]) continue;
        if (const AdvPoolItem item = AdvPoolItem::Find(id); item.isItem) more[id] = count - broughtHome[id];
        else Data<KitchPlayerData>().ReqUnlockItemData(item.GetShownId(), &GameManager::GetInstance());
    }
    broughtHome = all;
    if (!more.Empty()) Data<ItemPlayerData>().AddItem(more, ItemUsage::Adventure, &GameManager::GetInstance(), nullptr, nullptr, false, false);
}
Routine UIAdvanture::End(bool win, int gain, std::map<int, GrowResult> growth) {
    CatsPlay(win ? "Run3" : "Failure");
    // After a win the road goes on for 2.2 seconds under the running cats; after a loss it stops
    // at once.
    if (win) co_await Seconds(2.2f);
    run->PauseAllBG(true);
    if (win) CatsPlay("Success");
    GameObject& lights = Need("View/Road/Lights");
    lights.SetActive(!win);
    for (int seat = 0; seat < LevelSetting::MaxCats; ++seat) lights.Child(seat).SetActive(CatNode(seat).ActiveSelf());
    FMODSoundPlayer::JustPlayOneShot(win ? "event:/Adventure/Win" : "event:/Adventure/Fail");
    GameObject& sign = Need("Result");
    sign.Need<Text>("Word").SetText(win ? "平安到达！" : "走不动啦……");
    CommonAnimation::ShowPanel(sign, nullptr, "DoShowEx");
    // After a loss the story is not even tried. The advice is for a win where no story begins.
    if (win && !BeginStory("3_")) TutorialManager::Advise(StoryBeginMark::AdvEnd);
    co_await Seconds(2);
    CommonAnimation::HidePanel(sign, nullptr, "DoHideFade");
    // A story or another menu may be up by now; the result waits until it is gone.
    co_await Until([this] { return !IsCovered(); });
    BringHome();                                        // they still picked things up
    // Made anew from the run, so it also lists what was found since GameOver.
    SceneManager::GetInstance().PushUIPanel("GameOverMenu", {AdvRunResult(*run, gain, growth)});
}

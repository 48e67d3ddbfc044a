/*
 * Plays a memory game with a cat: it performs a tune, the player repeats it, and the tunes follow
 * the lengths in `memoryCountList`. Play runs the turns as a coroutine: WaitForStart waits for the
 * button and prepares the tune, the board performs it and listens, and ShowResult settles turn and
 * hearts. GardenStage, made at the first start, darkens the garden and gathers more cats round the
 * player's own. `nowTurn` is counted up at the start and taken back after a failure, and
 * `failToStart` carries that failure into the next start.
 */
#include "game/garden/GardenMusicGame.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "engine/World.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/garden/Garden.h"

namespace {
// As many turns as there are lengths in the list. A further length also needs a "Stage…_1"
// animation of its number.
constexpr int turns = static_cast<int>(std::size(GardenMiniGameMusic::memoryCountList));
constexpr int standing = 2, onStage = 11;              // drawing orders
constexpr Color bright{1, 1, 1};
struct InvitePos {
    Vec2 fromPos, toPos;                               // from the playing cat
    bool faceRight;
};
// Taken in this order, one for each cat that joins. The first walks from 7 left of the playing cat
// to 1.9 left of it, facing right.
constexpr InvitePos places[] = {{{-7, 0.4f}, {-1.9f, 0.3f}, true},  {{7, 0.4f}, {1.9f, 0.3f}, false}, {{-7, -0.8f}, {-2.9f, -0.7f}, true}, {{7, -0.8f}, {2.9f, -0.7f}, false}, {{-7, 1}, {-3.4f, 0.8f}, true},
                                {{7, 1}, {3.4f, 0.8f}, false},      {{-7, -1}, {-4.3f, -0.2f}, true}, {{7, -1}, {4.3f, -0.2f}, false},     {{7, 1.4f}, {0.9f, 1.2f}, false}};
void Sound(const char* name) { FMODSoundPlayer::JustPlayOneShot(std::string("event:/Indoor/NewMiniGame/") + name); }
}  // namespace

// --- the stage ---

void GardenStage::Build(GardenCat& star) {
    // The stage stands where the cat stands, so the places can be given relative to it. The cat is
    // raised to the stage's drawing order, and OnDestroy puts it back.
    star_ = &star;
    Object().SetWorldPosition(star.TransformPos());
    if (star.transform) star.transform->Need<SortingGroup>().order = onStage;
    ShowLook(1);
    // Starts invisible, or the stage could flash up in full before the fade sets in.
    ShowAll(0);
    Fade(true);
}
void GardenStage::Fade(bool in) {
    constexpr float time = 0.5f;
    Sequence(this).Append(Tween::Value(this, in ? 0.0f : 1.0f, in ? 1.0f : 0.0f, time, [this](float rate) { ShowAll(rate); }));
}
// One rate for everything: at 0.5 the dark has an opacity of 0.4, and the light and the cats one
// of 0.5.
void GardenStage::ShowAll(float rate) {
    constexpr float darkness = 0.8f;
    Need<SpriteRenderer>("Dark/Sprite").color = Color(0.06f, 0.04f, 0.14f, darkness * rate);
    Need<SkeletonRenderer>("Light/Figure").color = bright.WithAlpha(rate);
    for (const auto& cat : staff_) cat->Need<SkeletonRenderer>("Figure").color = bright.WithAlpha(rate);
}
void GardenStage::ShowLook(int turn) { Need<SkeletonRenderer>("Light/Figure").Play(0, "Stage" + std::to_string(turn) + "_1", true); }
void GardenStage::ShowFailed() {
    auto& light = Need<SkeletonRenderer>("Light/Figure");
    light.Play(0, "Stage_Failed_1", false);
    light.Queue(0, "Stage_Failed_2", true);
}

void GardenStage::InviteStaff() {
    constexpr float walk = 1;
    // Nine cats at most; further invitations are ignored.
    if (staff_.size() >= std::size(places)) return;
    const InvitePos& place = places[staff_.size()];
    std::vector<int> free = Table<CatsInfoLoader>().GetAllCatList();
    // The playing cat can't be its own guest. Cats already on the stage aren't taken out, so one
    // may appear twice.
    std::erase(free, star_ ? star_->id : 0);
    GameObject& cat = *Templates::Instantiate("Garden/CatChara", &Object());
    cat.Need<SortingGroup>().order = onStage;
    auto& figure = cat.Need<SkeletonRenderer>("Figure");
    figure.skeleton = ResManager::GetSpines(SpineResType::CatSpine, CommonUtils::GetRandomOf(free, 1), 0);
    figure.startFlip = place.faceRight;
    figure.Rebuild();
    figure.Play(0, "Walk", true);
    cat.SetLocalPosition(place.fromPos);
    staff_.emplace_back(&cat);
    Sequence(&cat).Append(Tween::LocalMove(cat, place.toPos, walk)).AppendCall([&figure] { figure.Play(0, "Idle_1", true); });
}
void GardenStage::SetStaffAni(const char* animation) const {
    for (const auto& cat : staff_) cat->Need<SkeletonRenderer>("Figure").Play(0, animation, true);
}
// The cat or its figure may be gone before the stage is, hence both tests.
void GardenStage::OnDestroy() {
    if (star_ && star_->transform) star_->transform->Need<SortingGroup>().order = standing;
}

// --- the game ---

void GardenMiniGameMusic::Bind() {
    Need<Button>("StartBtn").OnClick(this, [this] { started_ = true; });
    for (const char* later : {"Turns", "StartBtn"}) Need(later).SetActive(false);
    // The cats move while a key sounds and rest when it ends.
    Board().onKey.Add(this, [this](bool sounds) { AllPlay(sounds ? "Play_1" : "Idle_1"); });
}
// A player who leaves before the first start has no stage yet.
void GardenMiniGameMusic::Exit() {
    if (stage_) stage_->Object().Destroy();
}

Routine GardenMiniGameMusic::Play() {
    Bind();
    Board().ShowHearts(nowHealth);
    while (nowTurn < turns && nowHealth > 0) {
        co_await WaitForStart();
        co_await Board().Listen(memoryList);
        winState = co_await Board().Repeat(memoryList) ? WinState::win : WinState::lose;
        co_await ShowResult();
    }
    Need("Turns").SetActive(false);
    quiet_ = nullptr;
    AllPlay("Walk");
    stage_->Fade(false);
    // As long as the fade takes, so the cat settles down when the stage has vanished.
    co_await Seconds(0.5f);
    CatPlays("Idle_1");
}

// After a failure the same tune is asked for again and no cat joins; a new turn draws a new tune.
Routine GardenMiniGameMusic::WaitForStart() {
    CatSays(failToStart ? "没关系，让我们再试一次吧！" : nowTurn == 0 ? "来一局记忆挑战吧！" : "记好了哦！跟我一起演奏吧！");
    Garden::Instance()->PlayCatSound(Cat().id, false);
    AllPlay("Idle_1");
    if (stage_) stage_->ShowLook(nowTurn + 1);
    // Another cat has come with the win before: the second turn starts with two, the third with
    // four, until the places are full.
    if (stage_ && !failToStart) stage_->InviteStaff();
    GameObject& start = Need("StartBtn");
    // Reset before the button appears, or the tap of the last turn would start this one.
    started_ = false;
    CommonAnimation::ShowPanel(start);
    co_await Until([this] { return started_; });
    Panel().ShowMiniGameBackBtn(false);            // from here on it is played to its end
    if (!quiet_) quiet_ = FmodSoundManager::GetInstance().IntoHighlightMode();
    // Must come before the count goes up: the first turn reads entry 0 and is then shown as "1 /
    // …".
    if (!failToStart) memoryList = TuneBoard::Draw(memoryCountList[nowTurn]);
    failToStart = false;
    ++nowTurn;
    CommonAnimation::HidePanel(start);
    CatIsSilent();
    Need("Turns").SetActive(true);
    Need<Text>("Turns/Text").SetText(std::to_string(nowTurn) + " / " + std::to_string(turns));
    CommonAnimation::DoJumpAni(Need("Turns"));
    if (!stage_) {
        stage_ = Templates::Instantiate("Garden/Stage", &Garden::Instance()->Object())->Get<GardenStage>();
        stage_->Build(Cat());
        // A little longer than the stage's fade of 0.5.
        co_await Seconds(0.6f);
    }
    co_await Seconds(0.5f);
}

Routine GardenMiniGameMusic::ShowResult() {
    const bool won = winState == WinState::win;
    AllPlay(won ? "Success" : "Failure");
    CatSays(won ? "哇！你真是太棒了！" : "呀...太可惜啦....");
    Sound(won ? "sfx_mng_g_right" : "sfx_mng_g_wrong");
    Sound(won ? "sfx_mng_g_rightButton" : "sfx_mng_g_wrongButton");
    if (won) {
        // Joins after the others were told to cheer, so that its walk isn't replaced by their
        // animation.
        stage_->InviteStaff();
    } else {
        // Undoes the count of WaitForStart: a failed second turn goes from 2 back to 1 and is
        // shown as the second again. The heart is taken off first, so the board gets the number
        // that is left.
        --nowTurn;
        --nowHealth;
        failToStart = true;
        stage_->ShowFailed();
        Board().LoseHeart(nowHealth);
    }
    co_await Seconds(2.5f);
    CatIsSilent();
}

// --- what is seen ---

void GardenMiniGameMusic::AllPlay(const char* animation) const {
    CatPlays(animation);
    if (stage_) stage_->SetStaffAni(animation);
}

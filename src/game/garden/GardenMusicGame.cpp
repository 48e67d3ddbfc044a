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
constexpr int keys = 5, turns = static_cast<int>(std::size(GardenMiniGameMusic::memoryCountList)), hearts = 3;
constexpr int standing = 2, onStage = 11;              // drawing orders
constexpr Color dim{0.62f, 0.6f, 0.7f}, bright{1, 1, 1};
struct InvitePos {
    Vec2 fromPos, toPos;                               // from the playing cat
    bool faceRight;
};
constexpr InvitePos places[] = {{{-7, 0.4f}, {-1.9f, 0.3f}, true},  {{7, 0.4f}, {1.9f, 0.3f}, false}, {{-7, -0.8f}, {-2.9f, -0.7f}, true}, {{7, -0.8f}, {2.9f, -0.7f}, false}, {{-7, 1}, {-3.4f, 0.8f}, true},
                                {{7, 1}, {3.4f, 0.8f}, false},      {{-7, -1}, {-4.3f, -0.2f}, true}, {{7, -1}, {4.3f, -0.2f}, false},     {{7, 1.4f}, {0.9f, 1.2f}, false}};
void Sound(const char* name) { FMODSoundPlayer::JustPlayOneShot(std::string("event:/Indoor/NewMiniGame/") + name); }
}  // namespace

// --- the stage ---

void GardenStage::Build(GardenCat& star) {
    star_ = &star;
    Object().SetWorldPosition(star.TransformPos());
    if (star.transform) star.transform->Need<SortingGroup>().order = onStage;
    ShowLook(1);
    ShowAll(0);
    Fade(true);
}
void GardenStage::Fade(bool in) {
    constexpr float time = 0.5f;
    Sequence(this).Append(Tween::Value(this, in ? 0.0f : 1.0f, in ? 1.0f : 0.0f, time, [this](float rate) { ShowAll(rate); }));
}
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
    if (staff_.size() >= std::size(places)) return;
    const InvitePos& place = places[staff_.size()];
    std::vector<int> free = Table<CatsInfoLoader>().GetAllCatList();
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
void GardenStage::OnDestroy() {
    if (star_ && star_->transform) star_->transform->Need<SortingGroup>().order = standing;
}

// --- the game ---

void GardenMiniGameMusic::Bind() {
    for (int i = 0; i < keys; ++i) Key(i).Need<Button>().OnClick(this, [this, i] { pressed_ = i; });
    Need<Button>("StartBtn").OnClick(this, [this] { started_ = true; });
    for (const char* later : {"Keys", "Board", "Steps", "HintBubble", "Turns", "Hand", "StartBtn"}) Need(later).SetActive(false);
}
void GardenMiniGameMusic::Exit() {
    if (stage_) stage_->Object().Destroy();
    FmodSoundManager::TempBlockBgm(false);
}

Routine GardenMiniGameMusic::Play() {
    Bind();
    ShowHearts();
    while (nowTurn < turns && nowHealth > 0) {
        co_await WaitForStart();
        co_await Listen();
        co_await Repeat();
        co_await ShowResult();
    }
    Need("Turns").SetActive(false);
    FmodSoundManager::TempBlockBgm(false);
    AllPlay("Walk");
    stage_->Fade(false);
    co_await Seconds(0.5f);
    CatPlays("Idle_1");
}

Routine GardenMiniGameMusic::WaitForStart() {
    CatSays(failToStart ? "没关系，让我们再试一次吧！" : nowTurn == 0 ? "来一局记忆挑战吧！" : "记好了哦！跟我一起演奏吧！");
    Garden::Instance()->PlayCatSound(Cat().id, false);
    AllPlay("Idle_1");
    if (stage_) stage_->ShowLook(nowTurn + 1);
    if (stage_ && !failToStart) stage_->InviteStaff();
    GameObject& start = Need("StartBtn");
    CommonAnimation::ShowPanel(start);
    co_await Seconds(1);
    started_ = false;
    co_await Until([this] { return started_; });
    Panel().ShowMiniGameBackBtn(false);            // from here on it is played to its end
    FmodSoundManager::TempBlockBgm(true);
    if (!failToStart) {
        memoryList.assign(static_cast<std::size_t>(memoryCountList[nowTurn]), 0);
        for (int& key : memoryList) key = Random::Range(0, keys);
    }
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
        co_await Seconds(0.6f);
    }
    co_await Seconds(0.5f);
}

// The cat's hand comes onto each key a moment before it sounds.
Routine GardenMiniGameMusic::Listen() {
    constexpr float reach = 0.25f;
    constexpr Vec2 above{36, 120}, onKey{26, 34};
    Need("Board").SetActive(true);
    CommonAnimation::ShowPanel(Need("Keys"));
    for (int i = 0; i < keys; ++i) Key(i).Need<Image>().color = dim;
    ShowHint("猫猫演奏中，请记住按键顺序");
    co_await Seconds(1.5f);
    GameObject& hand = Need("Hand");
    for (const int key : memoryList) {
        hand.SetActive(true);
        hand.SetWorldPosition(Key(key).WorldPosition() + above);
        hand.Need<Image>().color = bright.WithAlpha(0);
        Sequence(light_).Append(Tween::WorldMove(hand, Key(key).WorldPosition() + onKey, reach)).Join(Tween::Alpha(hand.Need<Image>(), 1, reach));
        co_await Seconds(reach);
        PlayKey(key, false);
        co_await Seconds(1 - reach);
    }
    hand.SetActive(false);
}

Routine GardenMiniGameMusic::Repeat() {
    for (int i = 0; i < keys; ++i) Key(i).Need<Image>().color = bright;
    ShowHint("该你了，请重复演奏一遍");
    Need("Steps").SetActive(true);
    ShowSteps(0);
    winState = WinState::win;
    co_await Seconds(0.75f);
    for (std::size_t done = 0; done < memoryList.size() && winState == WinState::win; ++done) {
        pressed_ = -1;
        co_await Until([this] { return pressed_ >= 0; });
        PlayKey(pressed_, true);
        ShowSteps(done + 1);
        if (pressed_ == memoryList[done]) continue;
        winState = WinState::lose;
        SetStep(done, Hint::wrong);
    }
    co_await Seconds(0.5f);
}

Routine GardenMiniGameMusic::ShowResult() {
    const bool won = winState == WinState::win;
    for (const char* over : {"Keys", "Board", "Steps"}) Need(over).SetActive(false);
    ShowHint("");
    light_.Renew();
    AllPlay(won ? "Success" : "Failure");
    CatSays(won ? "哇！你真是太棒了！" : "呀...太可惜啦....");
    Sound(won ? "sfx_mng_g_right" : "sfx_mng_g_wrong");
    Sound(won ? "sfx_mng_g_rightButton" : "sfx_mng_g_wrongButton");
    if (won) {
        stage_->InviteStaff();
    } else {
        --nowTurn;
        --nowHealth;
        failToStart = true;
        stage_->ShowFailed();
        ShowHearts();
        CommonAnimation::DoBigJumpAni(Need("Hearts").Child(nowHealth));
    }
    co_await Seconds(2.5f);
    CatIsSilent();
}

// --- what is seen ---

void GardenMiniGameMusic::PlayKey(int key, bool isPlayer) {
    constexpr float time = 0.5f;
    light_.Renew();
    const auto show = [this, isPlayer](int lit) {
        for (int i = 0; i < keys; ++i) {
            auto& face = Key(i).Need<Image>();
            face.SetSprite(Pictures::Find((i == lit ? "minigame/lit_" : "minigame/key_") + std::to_string(i)));
            face.color = i == lit || isPlayer ? bright : dim;
        }
    };
    show(key);
    AllPlay("Play_1");
    CommonAnimation::DoJumpAni(Key(key));
    FMODSoundPlayer::JustPlayOneShot("event:/Indoor/MiniGame/miniGameKey" + std::to_string(key + 1));
    TimeUtils::GetInstance().AddOnceInterval(light_, [this, show] {
        show(-1);
        AllPlay("Idle_1");
    }, time);
}
void GardenMiniGameMusic::AllPlay(const char* animation) const {
    CatPlays(animation);
    if (stage_) stage_->SetStaffAni(animation);
}
void GardenMiniGameMusic::ShowHearts() const {
    for (int i = 0; i < hearts; ++i) Need("Hearts").Child(i).Need<Image>().color = i < nowHealth ? bright : Color(0.3f, 0.25f, 0.35f, 0.55f);
}
void GardenMiniGameMusic::ShowHint(const char* text) const {
    GameObject& bubble = Need("HintBubble");
    bubble.SetActive(*text);
    bubble.Need<Text>("Text").SetText(text);
    if (*text) CommonAnimation::DoJumpAni(bubble);
}
void GardenMiniGameMusic::SetStep(std::size_t step, Hint hint) const {
    constexpr Color colours[] = {{1, 1, 1, 0.45f}, {1, 0.82f, 0.35f}, {0.62f, 0.88f, 0.5f}, {0.95f, 0.42f, 0.36f}};
    Need("Steps").Child(static_cast<int>(step)).Need<Image>().color = colours[static_cast<int>(hint)];
}
void GardenMiniGameMusic::ShowSteps(std::size_t done) const {
    GameObject& steps = Need("Steps");
    for (std::size_t i = 0; i < static_cast<std::size_t>(steps.ChildCount()); ++i) {
        steps.Child(static_cast<int>(i)).SetActive(i < memoryList.size());
        if (i < memoryList.size()) SetStep(i, i < done ? Hint::right : i == done ? Hint::now : Hint::hold);
    }
    if (done > 0) CommonAnimation::DoJumpAni(steps.Child(static_cast<int>(done) - 1));
}

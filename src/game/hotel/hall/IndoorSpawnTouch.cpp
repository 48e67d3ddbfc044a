#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Canvas.h"
#include "engine/Random.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "game/cats/AnimationController.h"
#include "game/cats/CatSpeakLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/LoveTip.h"
#include "game/cats/PlayerCatsData.h"
#include "game/hotel/UIIndoor.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/RewardItem.h"
#include "game/tables/NewCommonLoader.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"

namespace {
using Says = CatWordTriggerType;
constexpr const char *angrySound = "event:/Indoor/Hall/sfx_cat_angry", *runStart = "event:/Indoor/Hall/sfx_cat_run_start",
                     *hitRunning = "event:/Indoor/Hall/sfx_cat_tap_runing", *pickUp = "event:/Indoor/Hall/sfx_catchCat_start", *putDown = "event:/Indoor/Hall/sfx_catchCat_end",
                     *toolSound = "event:/Indoor/Hall/sfx_tool_play", *biu = "event:/Common/commonBiu", *tapSound = "event:/DorAderorozo/tapOnCat";
constexpr float pullUpTime = 1, strokeWay = 40, holdWay = 20;

std::string GetIndoorCatNormalAnim(int closeness) {
    static constexpr std::pair<int, const char*> all[] = {{0, "Shit_1"}, {0, "Shit_2"}, {0, "Attack"}, {0, "Attack_Ready"}, {1, "Spy"},
                                                          {2, "Eat_1"},  {2, "Eat_2"},  {7, "Play_2"}, {9, "Play_1"}};
    std::vector<const char*> known;
    for (const auto& [level, name] : all)
        if (closeness >= level) known.push_back(name);
    return Random::Any(known);
}
}  // namespace

void IndoorSpawn::Speak(CatWordTriggerType type, float seconds) {
    view_->catWordManager->DoSpecialSpeak(*this, Table<CatSpeakLoader>().GetTriggerWord(type, CurrentCatId), seconds);
}
void IndoorSpawn::SetCatAniAndSpeak(const std::string& animation, float seconds, const std::string& text) {
    const float length = Cat().Length(animation);
    const int rounds = std::max(1, static_cast<int>(seconds / length));
    InsertAnim(animation, rounds - 1);
    view_->catWordManager->DoSpecialSpeak(*this, text, length * static_cast<float>(rounds));
}

void IndoorSpawn::DoDuangAni(std::function<void()> done) {
    if (duanging) return done();
    WakeUP();
    duanging = true;
    const float size = spineBaseScale, side = size * static_cast<float>(spineState);
    GameObject& cat = *catSpine_;
    Sequence hop(stay_);
    hop.Append(Tween::Scale(cat, {side * 1.2f, size * 1.68f}, 0.096f)).Append(Tween::Scale(cat, {side * 0.8f, size * 0.8f}, 0.08f)).Append(Tween::Scale(cat, {side, size}, 0.064f));
    hop.Insert(0, Tween::LocalMove(cat, {0, 27.6f}, 0.096f)).Insert(0.096f, Tween::LocalMove(cat, {0, 18.4f}, 0.08f)).Insert(0.176f, Tween::LocalMove(cat, {0, 0}, 0.064f));
    hop.OnComplete([this, done = std::move(done)] {
        duanging = false;
        Face(spineState < 0);                      // it may have turned meanwhile
        done();
    });
}

// --- taps ---

void IndoorSpawn::OnPointerClick(const PointerEvent&) {
    constexpr double stroke = 0.2;
    const bool wasStroked = view_->touchManager->IsInteractMode() && Time::SinceStart() - pointDownTime >= stroke;
    if (wasStroked || duanging || closeState || isadding != Love::None) return;
    FMODSoundPlayer::JustPlayOneShot(tapSound);
    view_->touchManager->ClickOnCat(*this);
    Table<NewCommonLoader>().CheckAndReqGetDropOutItem("1_1", 1, this);
}

void IndoorSpawn::NormalClick() {
    if (curCatState == CatState::PullUp || curCatState == CatState::PullDown) return;
    DoDuangAni([this] {
        if (curCatState == CatState::Run) return;
        const auto& words = Table<CatSpeakLoader>();
        if (curCatState == CatState::Angry) {
            act_.Renew();
            SpineUtils::PlayAnimWithComplateCall(&Cat(), act_, 0, "Shock", false, [this] { InsertAnim("emo_angry", -1); });
            Speak(Says::Angry, 3);
            return view_->PlaySound(angrySound);
        }
        if (curCatState == CatState::Swear) SetCatAniAndSpeak("Swear", 5, words.GetTriggerWord(Says::Swear, CurrentCatId));
        else SetCatAniAndSpeak(GetIndoorCatNormalAnim(Data<PlayerCatsData>().GetCatTempData(CurrentCatId).closenessLv), 5, words.GetNormalWord(CurrentCatId));
        FMODSoundPlayer::JustPlayOneShot(biu);
    });
}

void IndoorSpawn::EnterSwear() {
    WakeUP();
    Enter(CatState::Swear);
    InsertAnim("Swear", 1);
    FMODSoundPlayer::JustPlayOneShot(biu);
}
void IndoorSpawn::EnterAngry() {
    constexpr float untilCalm = 15;
    Enter(CatState::Angry);
    InsertAnim("emo_angry", -1);
    view_->PlaySound(angrySound);
    mood_.Renew();
    TimeUtils::GetInstance().AddOnceInterval(mood_, [this] { ResetAnim(); }, untilCalm);
}

// Nobody can hold it until it has calmed down.
void IndoorSpawn::Run(float seconds, std::function<void()> done) {
    closeState = true;
    ReadyForPatrol(true);
    mood_.Renew();
    TimeUtils::GetInstance().AddOnceInterval(mood_, std::move(done), seconds);
}
void IndoorSpawn::EnterRun(bool doJumpAni) {
    constexpr float runs = 5;
    mood_.Renew();
    act_.Renew();
    closeState = true;
    Enter(CatState::Run);
    view_->PlaySound(runStart);
    Speak(Says::Run, 5);
    const auto run = [this] {
        curCatState = CatState::Run;
        HearRunning(true);
        Run(runs, [this] {
            HearRunning(false);
            DoDuangAni([this] {
                Speak(Says::Calm, 3);
                closeState = false;
                ResetAnim();
            });
        });
    };
    SpineUtils::PlayAnimMulitTimeWithComplateCall(&Cat(), act_, 0, "Jump_Up", doJumpAni ? 3 : 0, run);
}
// It stops in surprise, and runs on.
void IndoorSpawn::TapRunning() {
    constexpr double cooling = 1;
    const double now = Time::SinceStart();
    if (duanging || now < clickCooling) return;
    clickCooling = now + cooling;
    mood_.Renew();
    act_.Renew();
    HearRunning(false);
    curCatState = CatState::Normal;
    SpineUtils::PlayAnimWithComplateCall(&Cat(), act_, 0, "Shock", false, [this] { EnterRun(false); });
    Speak(Says::HitWhileRunning, 1);
    view_->PlaySound(hitRunning);
}

// --- carried about ---

void IndoorSpawn::OnPointerDown(const PointerEvent& event) {
    pointDownTime = Time::SinceStart();
    if (lastCatState == CatState::Run) return TapRunning();  // before it has run on below the finger
    if (closeState || duanging || view_->touchManager->IsInteractMode()) return;
    onceCheck = holding_ = true;
    held_ = 0;
    lastPos = event.world;
}
void IndoorSpawn::Hold() {
    constexpr float shows = 0.3f;
    held_ += Time::Delta();
    Need("PickCatBar").SetActive(held_ >= shows);
    Need<Image>("PickCatBar/Slider").fillAmount = (held_ - shows) / (pullUpTime - shows);
    if (held_ < pullUpTime) return;
    StopHold();
    EnterPullUp();
}
void IndoorSpawn::StopHold() {
    holding_ = false;
    Need("PickCatBar").SetActive(false);
}
void IndoorSpawn::EnterPullUp() {
    WakeUP();
    mood_.Renew();
    Enter(CatState::PullUp);
    InsertAnim("Walk_Stand2", -1);
    Speak(Says::PickedUp, 3);
    view_->PlaySound(pickUp);
    view_->UpdateHandSprite(*this);
}

void IndoorSpawn::OnDrag(const PointerEvent& event) {
    if (curCatState == CatState::PullUp) {
        const Vec2 heldAbove{0, 96};               // by the neck
        Object().SetWorldPosition(event.world - heldAbove);
        return view_->UpdateHandSprite(*this);
    }
    const float way = (event.world - lastPos).Length();
    if (way >= holdWay) StopHold();
    if (!onceCheck || way < strokeWay) return;
    onceCheck = false;
    view_->touchManager->startInteract(IndoorTouchManager::Play::None);
}
void IndoorSpawn::OnPointerUp(const PointerEvent&) {
    onceCheck = false;
    StopHold();
    if (curCatState == CatState::PullUp) EndPullUp();
}

void IndoorSpawn::EndPullUp() {
    view_->CloseHandSprite();
    Object().SetLocalPosition(view_->GetNearSafePos(Object().LocalPosition()));
    view_->PlaySound(putDown);
    const bool wasAngry = lastCatState == CatState::Angry;
    DoDuangAni([this, wasAngry] {
        if (wasAngry) EnterAngry();
        else Land();
    });
}
void IndoorSpawn::Land() {
    constexpr float time = 2;
    const auto& words = Table<CatSpeakLoader>();
    Enter(CatState::PullDown);
    const int mood = Random::Range(0, 5);
    if (mood == 3) {
        curCatState = CatState::Run;
        Speak(Says::PutDownRun, time);
        return Run(time, [this] {
            closeState = false;
            ResetAnim();
        });
    }
    if (mood == 4) {
        act_.Renew();
        SpineUtils::PlayAnimWithComplateCall(&Cat(), act_, 0, "Attacked_3", false, [this, &words] { SetCatAniAndSpeak("Attacked_2", time, words.GetTriggerWord(Says::PutDownHurt, CurrentCatId)); });
        return;
    }
    std::vector<const char*> poses = {"Dese", "Attack", "Lie"};
    if (Data<PlayerCatsData>().GetCatTempData(CurrentCatId).closenessLv > 0) poses.push_back("Spy");
    SetCatAniAndSpeak(Random::Any(poses), time, words.GetTriggerWord(Says::PutDown, CurrentCatId));
}

// --- stroked and brushed ---

void IndoorSpawn::OnStartInteracting() {
    if (closeState || curCatState == CatState::PullUp) return;
    const bool brush = view_->touchManager->playMode == IndoorTouchManager::Play::Brush;
    WakeUP();
    act_.Renew();
    mood_.Renew();
    AnimationController::SetInteractingAnim(Cat());
    if (curCatState != CatState::Interacting) Enter(CatState::Interacting);
    if (brush ? Data<PlayerCatsData>().CheckCatHair(CurrentCatId) : Data<PlayerCatsData>().CheckCatTouch(CurrentCatId)) return;  // enough for today, though it likes it
    if (std::exchange(oldMode, brush ? 2 : 1) != oldMode) loveSliderNum = 0;
    isadding = Love::Filling;
    Tweens::Kill(Need("LoveSlider"));
    Need("LoveSlider").SetLocalScale(1);
    Need("LoveSlider").SetActive(true);
    view_->PlaySound(toolSound);
}
void IndoorSpawn::OnEndInteracting() {
    const bool pleased = std::exchange(isadding, Love::None) != Love::None;
    if (curCatState != CatState::Interacting) return;
    if (lastCatState == CatState::Angry && !pleased) EnterAngry();
    else ResetAnim();
}

// The bar fills while the cat is stroked, and drains half as fast.
void IndoorSpawn::FillLove() {
    constexpr float toyTime = 4, brushTime = 2;
    const float needed = oldMode == 2 ? brushTime : toyTime;
    if (isadding == Love::Full) return;
    loveSliderNum += isadding == Love::Filling ? Time::Delta() : -Time::Delta() / 2;
    Need<Image>("LoveSlider/Value").fillAmount = std::clamp(loveSliderNum / needed, 0.0f, 1.0f);
    if (loveSliderNum <= 0) Need("LoveSlider").SetActive(false);
    if (loveSliderNum <= needed) return;
    isadding = Love::Full;
    loveSliderNum = 0;
    CommonAnimation::DOJumpAndHideAni(Need("LoveSlider"), {stay_, [this] { Need("LoveSlider").SetActive(false); }});
    AskForLove();
}
void IndoorSpawn::AskForLove() {
    const auto loved = [this](const Json& reply) {
        view_->touchManager->UpdateInteractUIInfo();
        const auto thank = [this] { Speak(Says::Loved, 3); };
        DoLoveAni(reply["addLove"].i32(), {stay_, [this, thank, found = MyJsonUtils::ReadRewardItemList(reply["itemList"])] {  // a window or a bubble would hide the number
            if (found.empty()) thank();
            else PopUp<CommonShowRewardMenu>().DoShowAni(found, stay_, thank);
        }});
    };
    if (oldMode == 2) Data<PlayerCatsData>().ReqCatHair(CurrentCatId, stay_, loved);
    else Data<PlayerCatsData>().ReqCatTouch(CurrentCatId, stay_, loved);
    Data<PlayerCatsData>().ReqUpdateCatSecret(CurrentCatId, CatInfo_SecretDataType::Interact);
}

void IndoorSpawn::DoLoveAni(int loveNum, OwnedCall<> done) {
    const auto* cat = Table<CatsInfoLoader>().GetBaseInfo(CurrentCatId);
    FMODSoundPlayer::JustPlayOneShot(cat && cat->isMale ? "event:/Indoor/Interact/catSatisfiedMale" : "event:/Indoor/Interact/catSatisfiedFemale");
    Need<LoveTip>("LoveTip").DoLoveAni(loveNum, std::move(done));
}

/*
 * Plays greetings one at a time from the queue `waiting`, whose front stays there until its
 * greeting is over. DoLotteryWelcom adds one, and Begin picks the stage that suits the cat. The
 * stages run on rwdSeq, which a tap can complete early through Skip, and they end in DoHide. That
 * takes the front off, stops sound and tweens, answers the caller and calls Begin again. OnDisable
 * instead answers everybody who waits and resets the state.
 */
#include "game/cats/CommonWelcomeCat.h"

#include <utility>

#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/SceneManager.h"
#include "core/TextTools.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/sharing/ShareUtils.h"
#include "sdk/GameSDKManager.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

namespace {
using namespace FmodSoundPathConst;
constexpr float walkIn = 1.4f, signOpens = 1.7f, popIn = 0.1f, doorGoes = 0.12f;
constexpr Vec2 catFar{1.1f, 1.1f}, catNear{1.7f, 1.7f}, catBelowStars{1.3f, 1.3f};

// Dereferences the table's answer unchecked. Begin has already ended the greeting of a cat without
// an entry before a stage asks for it here.
const CatInfo_BaseInfo& Info(int cat) { return *Table<CatsInfoLoader>().GetBaseInfo(cat); }
void Glow(SkeletonGraphic& cat, float phase) { cat.material.Set("_FillColor", Color::Hex(0xfff3c0)).Set("_FillPhase", phase); }
}  // namespace

void CommonWelcomeCat::InitData() {
    GameObject& panel = Need("SuccessEffect");
    panel.Need<Button>().OnClick(this, [this] { Skip(); });
    panel.Need<Button>("Success").OnClick(this, [this] { CloseSuccessEffect(false); });
    panel.Need<Button>("SkipAll").OnClick(this, [this] { CloseSuccessEffect(true); });
    GOExtentionUtil::AddMusicOnGO(panel, {fmodEvent_getCat1, fmodEvent_getCat2, fmodEvent_inviteCat, fmodEvent_smoke, fmodEvent_SC_BGM_1, fmodEvent_SC_starEffect,
                                          fmodEvent_SC_catJump_0, fmodEvent_SC_catJump_1, fmodEvent_SC_catJump_2, fmodEvent_SC_catAppear, fmodEvent_SC_wow,
                                          fmodEvent_SC_BGM_2, fmodEvent_SC_lucky});
    for (const char* stage : {"Constellation", "SwitchCat"}) {
        GameObject& layer = Need(stage);
        layer.Need<Text>("ShareText").SetText("澜岫玩家ID:" + Data<GamePlayerData>().GetPlayerID());
        layer.Need<Button>("Share").OnClick(this, [this, &layer] { Share(layer); });
    }
    HideParts();
    SetActive(false);
}

// --- one after the other ---

void CommonWelcomeCat::DoLotteryWelcom(int aimId, bool isNew, const Owner& owner, std::function<void()> successCall, std::function<void()> OnClickSkipAll, int oldCat) {
    Greeting& greeting = waiting.emplace_back(aimId, oldCat, isNew);
    greeting.successCall.Add(owner, std::move(successCall));
    greeting.OnClickSkipAll.Add(owner, std::move(OnClickSkipAll));
    Begin();
}
void CommonWelcomeCat::DoShowAni(const Owner& owner, std::function<void()> completeCall) { DoLotteryWelcom(0, false, owner, std::move(completeCall)); }

void CommonWelcomeCat::Begin() {
    if (playing || waiting.empty()) return;
    // These names refer into the front element itself, which DoHide removes; the stages therefore
    // take the cat's number by value.
    const auto& [cat, oldCat, isNew, answer, skipAll] = waiting.front();
    playing = true;
    DoOnShow();
    HideParts();
    SetActive(true);
    if (cat == 0) return DoKnock();
    if (!Table<CatsInfoLoader>().GetBaseInfo(cat)) return DoHide();  // a later version's: the player has it all the same
    Need("SuccessEffect/SkipAll").SetActive(skipAll.Owed());
    // The order decides: a new star sign gets its sky even if oldCat is set, while a double of it
    // with an oldCat gets the switch. The S prelude does not ask for isNew, so doubles see it too.
    if (isNew && CatsInfoLoader::IsCatConstellation(cat)) DoConstellationAnim(cat);
    else if (isNew && CatsInfoLoader::IsCatOphiuchus(cat)) DoSpacialCatAnim(cat, "Prelude/Ophiuchus");
    else if (oldCat != 0) DoSwitchCatAnim(oldCat, cat);
    else if (Info(cat).level == CommonLevel::S) DoSpacialCatAnim(cat, "Prelude/S");
    else DoSuccessEffect(cat);
}

void CommonWelcomeCat::HideParts() {
    for (const char* part : {"KnockDoor", "SpecialCat", "Constellation", "SuccessEffect", "SwitchCat", "Info"}) Need(part).SetActive(false);
    for (const char* part : {"RankSpine", "Word", "Image"}) Need("Info").Need(part).SetActive(false);
    for (const char* part : {"Constellation/Share", "Constellation/ShareText", "SwitchCat/Share", "SwitchCat/ShareText"}) Need(part).SetActive(false);
    // CloseSuccessEffect has squeezed the panel to a height of 0; the next greeting needs it at
    // full size.
    Need("SuccessEffect").SetLocalScale(1);
}

// The greeting is over. Whoever is answered may ask for the next one.
void CommonWelcomeCat::DoHide() {
    // Moved out before anything is answered, since an answer may add to `waiting` or destroy this
    // menu.
    Greeting ended = std::move(waiting.front());
    waiting.pop_front();
    Quiet();
    HideParts();
    // Cleared before the answers, so that a caller who asks for another greeting in its answer
    // gets it started at once. The Begin at the end then finds `playing` set and returns.
    playing = false;
    const bool skipAll = std::exchange(skipped, false);
    if (waiting.empty()) SetActive(false);
    DoOnHide();
    // Turns empty if an answer destroys the menu; only then is Begin left out.
    const Ref<CommonWelcomeCat> self = this;
    if (skipAll) ended.OnClickSkipAll.Give();
    else ended.successCall.Give();
    if (self) Begin();
}

void CommonWelcomeCat::Quiet() {
    rwdSeq.Kill();
    closing.Kill();
    // Lets CloseSuccessEffect work again for the next greeting.
    isHideAning = false;
    highlight_ = nullptr;
    // Tweens and the highlight hold are released in any case; the sound is touched only while
    // there is a GameManager.
    if (!GameManager::Current()) return;
    Need<FMODSoundPlayer>("SuccessEffect").StopAllSound();
    if (!musicBefore.empty()) FmodSoundManager::GetInstance().ChangeBgmEvent(std::exchange(musicBefore, ""));
}

// The screen was left in the middle: whoever waits goes on.
void CommonWelcomeCat::OnDisable() {
    if (waiting.empty()) return;
    // The queue is emptied before the first answer, so the loop runs over a list of its own.
    // Callers with a skip-all answer get successCall here too, as nobody has pressed that button.
    for (Greeting& greeting : std::exchange(waiting, {})) greeting.successCall.GiveSoon();
    playing = skipped = false;
    Quiet();
    HideParts();
}

// --- the greetings ---

void CommonWelcomeCat::DoKnock() {
    GameObject &layer = Need("KnockDoor"), &door = layer.Need("Door");
    layer.SetActive(true);
    PlayOnce(fmodEvent_smoke);
    PlayOnce(fmodEvent_inviteCat);
    auto& smoke = layer.Need<SkeletonGraphic>("SmokeSpine");
    smoke.ClearTracks();
    smoke.Play(0, "animation", false);
    door.SetLocalScale(1);
    // The door's narrowing ends the greeting by itself: the knock needs no tap.
    rwdSeq = Sequence(this).RealTime();
    CommonAnimation::DoShow(door, {0.5f, 0}, rwdSeq, 0.6f);
    rwdSeq.Append(Tween::ScaleX(door, 0, doorGoes)).OnComplete([this] { DoHide(); });
}

void CommonWelcomeCat::DoSpacialCatAnim(int cat, const char* prelude) {
    auto& view = Need<SkeletonGraphic>("SpecialCat");
    view.skeleton = Figures::Find(prelude);
    view.Rebuild();
    view.SetActive(true);
    SpineUtils::PlayAnimWithComplateCall(&view, this, 0, "Play", false, [this, cat, &view] {
        view.SetActive(false);
        // OnDisable may have ended the greeting while the prelude ran, and then no cat may appear.
        if (playing) DoSuccessEffect(cat);
    });
}

void CommonWelcomeCat::DoSuccessEffect(int cat) {
    const bool rare = Info(cat).level >= CommonLevel::R;
    // Held until Quiet lets go of it, so it lasts beyond the walk, until the greeting ends.
    if (rare) highlight_ = FmodSoundManager::GetInstance().IntoHighlightMode();
    PlayBgm(rare ? fmodEvent_getCat2 : fmodEvent_getCat1);

    GameObject &panel = Need("SuccessEffect"), &glow = panel.Need("Back");
    auto& view = panel.Need<SkeletonGraphic>("Cat");
    panel.SetActive(true);
    panel.Need("Success").SetActive(false);
    CommonUtils::SetCatSpine(view, cat, true);
    view.Play(0, "Walk", true);
    view.Object().SetLocalScale(catFar);
    Glow(view, 0.5f);
    glow.SetActive(true);
    glow.SetLocalScale(1);
    // The cat grows for 1.2 seconds, while the glow shrinks from 0.7 to 1.4. The sequence is thus
    // over at 1.4, and AnimDoneShowAll follows then or at an earlier tap.
    rwdSeq = Sequence(this)
                 .Append(Tween::Scale(view.Object(), catNear, 1.2f))
                 .Insert(walkIn / 2, Tween::Scale(glow, 0.2f, walkIn / 2))
                 .OnComplete([this, cat] { AnimDoneShowAll(cat); });
}

void CommonWelcomeCat::AnimDoneShowAll(int cat) {
    GameObject& panel = Need("SuccessEffect");
    auto& view = panel.Need<SkeletonGraphic>("Cat");
    auto& goOn = panel.Need<Button>("Success");
    panel.Need("Back").SetActive(false);
    view.Play(0, "Idle_1", true);
    Glow(view, 0);
    SceneManager::PlayCatVoice(Info(cat).isMale);
    ShowRank(cat, 1);
    ShowWords(cat, -150);
    Need("Info/Image").SetActive(waiting.front().isNew);
    goOn.interactable = false;  // for the tap that has skipped the walk
    goOn.SetActive(true);
    // Nothing is in this sequence; it is there for its completion, which lets the button answer.
    rwdSeq = Sequence(this).OnComplete([&goOn] { goOn.interactable = true; });
}

void CommonWelcomeCat::CloseSuccessEffect(bool skipAll) {
    // Both buttons lead here, and the first tap wins: a later one can neither restart the closing
    // nor change `skipped`.
    if (std::exchange(isHideAning, true)) return;
    skipped = skipAll;
    rwdSeq.Kill();
    // Info lies outside SuccessEffect and would not shrink with it.
    Need("Info").SetActive(false);
    closing = Sequence(this).Append(Tween::ScaleY(Need("SuccessEffect"), 0, 0.2f)).OnComplete([this] { DoHide(); });
}

void CommonWelcomeCat::DoConstellationAnim(int cat) {
    GameObject& layer = Need("Constellation");
    // Counts from 0, as the children of Icons do, while the skins count from 1: sign 0 is child 0
    // and "Sign_1".
    const int sign = CatsInfoLoader::GetConstellationIdx(cat);
    auto &sky = layer.Need<SkeletonGraphic>("SKG"), &view = layer.Need<SkeletonGraphic>("Cat");
    auto& icons = layer.Need<CanvasGroup>("Icons");
    layer.SetActive(true);
    sky.startSkin = "Sign_" + std::to_string(sign + 1);
    sky.Rebuild();
    sky.Play(0, "Start", false);
    sky.Queue(0, "Idle", true);
    // Also undoes the turn and size that an earlier greeting left on its icon, before the tweens
    // below start from them.
    ShowSigns();
    CommonUtils::SetCatSpine(view, cat, true);
    view.Play(0, "Walk", true);
    view.Object().SetLocalScale(catFar);
    view.SetActive(false);
    Glow(view, 0.5f);
    icons.alpha = 0;
    TapStage(cat, false);

    GameObject& icon = icons.Object().Child(sign);
    // At 0.5 the rank and the cat appear and the icons fade in. The cat's own sign turns until
    // 1.5, growing to 2.5 by 1.2 and settling at 2 by 1.5. The cat's growth lasts longest, 0.5 +
    // 1.2, so the picture stands still at 1.7.
    rwdSeq = Sequence(this)
                 .InsertCall(0.5f, [this, cat, &view] {
                     ShowRank(cat, 0.5f);
                     view.SetActive(true);
                 })
                 .Insert(0.5f, Tween::Alpha(icons, 1, 0.3f))
                 .Insert(0.5f, Tween::RotateBy(icon, 360, 1))
                 .Insert(0.5f, Tween::Scale(icon, 2.5f, 0.7f))
                 .Insert(1.2f, Tween::Scale(icon, 2, 0.3f))
                 .Insert(0.5f, Tween::Scale(view.Object(), catBelowStars, signOpens - 0.5f))
                 .OnComplete([this, cat, &view] {
                     StandStill();
                     view.Play(0, "Idle_1", true);
                     Glow(view, 0);
                     SceneManager::PlayCatVoice(Info(cat).isMale);
                 });
}

// The signs that have come shine.
void CommonWelcomeCat::ShowSigns() {
    GameObject& icons = Need("Constellation/Icons");
    for (int i = 0; i < icons.ChildCount(); ++i) {
        GameObject& icon = icons.Child(i);
        // For i = 2 this gives "StarSignIcon_3" if sign 3 is unlocked, otherwise
        // "DarkStarSignIcon_3".
        CommonUtils::SetSprite(icon, ResType::LotteryPack, (Data<PlayerCatsData>().IsConstellationUnlock(i + 1) ? "" : "Dark") + std::string("StarSignIcon_") + std::to_string(i + 1));
        icon.SetLocalScale(1);
        icon.SetRotation(0);
    }
}

// --- what they share ---

void CommonWelcomeCat::ShowRank(int cat, float scale) {
    const CommonLevel level = Info(cat).level;
    // Two levels share one pair of animations: 1 and 2 give group 1, 3 and 4 give 2, 5 and 6 give
    // 3.
    const std::string group = std::to_string((static_cast<int>(level) - 1) / 2 + 1);
    auto& badge = Need<SkeletonGraphic>("Info/RankSpine");
    badge.startSkin = "Rank_" + MyStringUtil::GetStringByCommonLevel(level);
    badge.Rebuild();
    badge.Play(0, "Start_" + group, false);
    badge.Queue(0, "Idle_" + group, true);
    badge.Object().SetLocalScale(scale);
    badge.SetActive(true);
    Need("Info").SetActive(true);
}

void CommonWelcomeCat::ShowWords(int cat, float y) {
    GameObject& word = Need("Info/Word");
    word.SetLocalPosition({0, y});
    word.SetLocalScale(1);
    word.Need<Text>("Name").SetText(Info(cat).name);
    word.Need<Text>("Text").SetText(Info(cat).meetDescribe);
    word.SetActive(true);
    Need("Info/Image").SetLocalScale(1);
}

// Makes each tap do the next thing. While things move it completes them, at a standstill it brings
// the words, and once they are told it ends the greeting. The cat is captured, so the handler must
// be set for each greeting.
void CommonWelcomeCat::TapStage(int cat, bool tellsFriend) {
    step = Step::Moving;
    const auto tap = [this, cat, tellsFriend] {
        if (step == Step::Moving) return Skip();
        if (step == Step::Told) return DoHide();
        // Only Still and Telling get this far. Telling stays as it is and the tap is dropped, so
        // the words cannot start twice.
        if (std::exchange(step, Step::Telling) != Step::Still) return;
        for (const char* share : {"Constellation/Share", "SwitchCat/Share"}) Need(share).SetActive(false);
        ShowWords(cat, -190);
        GameObject &word = Need("Info/Word"), &friendly = Need("Info/Image");
        friendly.SetActive(tellsFriend && waiting.front().isNew);
        // After ShowWords, which sets both scales to 1; the tweens open them from 0.
        word.SetLocalScale({1, 0});
        friendly.SetLocalScale(0);
        rwdSeq = Sequence(this).Append(Tween::ScaleY(word, 1, popIn)).Join(Tween::Scale(friendly, 1, popIn)).OnComplete([this] { step = Step::Told; });
    };
    for (const char* stage : {"Constellation", "SwitchCat"}) Need<Button>(stage).OnClick(this, tap);
}

// The whole picture stands there, until its words come: now it may be shared.
void CommonWelcomeCat::StandStill() {
    step = Step::Still;
    for (const char* share : {"Constellation/Share", "SwitchCat/Share"}) Need(share).SetActive(!GameSDKManager::IsHWChannel(GameSDKManager::curSDKChannel));
}
void CommonWelcomeCat::Share(GameObject& layer) {
    // While the picture is taken, the player's ID stands in place of the button. Afterwards the
    // button returns only if the stage is still at Still, since a tap may have brought the words
    // meanwhile.
    const auto change = [this, &layer](bool taken) {
        layer.Need("Share").SetActive(!taken && step == Step::Still);
        layer.Need("ShareText").SetActive(taken);
    };
    change(true);
    // The callback keeps its own copy of `change`, because it may run after this method has
    // returned.
    ShareUtils::ReqShareWithoutTapEffect({"6", "幸运星降临", "快来跟我一起撸猫开旅馆吧!", GameSDKConstant::GetChannelConfig().Download_URL()}, Object(), {this, [change] { change(false); }});
}

// Completing the sequence runs its OnComplete at once, so a tap leads to the same next step as
// waiting would: AnimDoneShowAll after the walk, StandStill under the stars.
void CommonWelcomeCat::Skip() {
    skipping = true;
    Sequence(rwdSeq).Complete();  // a copy: the next one may begin meanwhile
    skipping = false;
}

// Both play on SuccessEffect, whichever stage is shown, so Quiet can stop them all in that one
// place.
void CommonWelcomeCat::PlayBgm(const char* path) { GOExtentionUtil::PlayMusicOnGameObject(Need("SuccessEffect"), path); }
void CommonWelcomeCat::PlayOnce(const char* path) { GOExtentionUtil::PlayOneShotOnGameObject(Need("SuccessEffect"), path); }

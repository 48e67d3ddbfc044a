/*
 * Runs a reward reveal as a chain in which the end of one sequence starts the next: the card
 * springs up and folds, then ShowContent opens the beams and the content, and after that the
 * waiting answers go out. The sequences are kept in AllSeq, so that a new show or OnDisable can
 * kill them together. OnCreate has to come first, as it finds the nodes and notes the content's
 * place at rest.
 */
#include "ui/animation/CommonAwdAnim.h"

#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundPathConst.h"
#include "lib/Log.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/GOExtentionUtil.h"

namespace {
constexpr const char* animName = "animation";
constexpr Vec2 foot{0.5f, 0};
}  // namespace

void CommonAwdAnim::OnCreate() {
    lightBeam = &Need("LightBeam");
    circle = &Need("Circle");
    back = &Need("Back");
    content = &Need("Content");
    showEffect = &Need("ShowEffect");
    standEffect = &Need("StandEffect");
    contentPivot = content->Pivot();
    contentPlace = content->AnchoredPosition();
    GOExtentionUtil::AddMusicOnGO(*content, {FmodSoundPathConst::fmodEvent_getRewards, FmodSoundPathConst::fmodEvent_smoke, FmodSoundPathConst::fmodEvent_getRewardsJump});
    SetActive(false);
}

// The reference holds only until the next call, which may move the vector's elements. An empty
// sequence can be put in and filled in place, as DoShow does with the card.
Sequence& CommonAwdAnim::Started(Sequence sequence) { return AllSeq.emplace_back(std::move(sequence)); }

void CommonAwdAnim::ResetAllAnimOrSound() {
    Log::Warning("CommonAwdAnim::ResetAllAnimOrSound==Clear All Anims!!!! AnimsSeqCount : " + std::to_string(AllSeq.size()));
    // Killed without being completed, since a completion would start the next step and add to this
    // list during the loop.
    for (Sequence& sequence : AllSeq) sequence.Kill();
    AllSeq.clear();
    content->Need<FMODSoundPlayer>().StopAllSound();
}

void CommonAwdAnim::ShowPage(const Owner& owner, std::function<void()> onAnimEnd) {
    ResetAllAnimOrSound();
    OnAnimEnd.Add(owner, std::move(onAnimEnd));
    SetActive(true);
    for (const auto& node : {lightBeam, circle, content, standEffect}) node->SetActive(false);
    GOExtentionUtil::PlayOneShotOnGameObject(*content, FmodSoundPathConst::fmodEvent_smoke);
    GOExtentionUtil::PlayOneShotOnGameObject(*content, FmodSoundPathConst::fmodEvent_getRewards);
    GOExtentionUtil::PlayMusicOnGameObject(*content, FmodSoundPathConst::fmodEvent_getRewardsJump);
    showEffect->SetActive(true);
    SpineUtils::PlayAnimWithComplateCall(showEffect->Get<SkeletonGraphic>(), this, 0, animName, false, [this] { showEffect->SetActive(false); });

    back->SetActive(true);
    // An earlier show folds the width to 0, and DoShow takes the scale it finds as the one at
    // rest.
    back->SetLocalScale(1);
    Sequence& card = Started({});
    CommonAnimation::DoShow(*back, foot, card, speedPerSec);
    card.OnComplete([this] {  // the spring's ease is not for the fold
        Started(Sequence(this)).RealTime().Append(Tween::ScaleX(*back, 0, 0.2f * speedPerSec)).OnComplete([this] { ShowContent(); });
    });
}

void CommonAwdAnim::ShowContent() {
    standEffect->SetActive(true);
    standEffect->Need<SkeletonGraphic>().Play(0, animName, true);
    lightBeam->SetActive(true);
    for (GameObject* beam : lightBeam->Children()) {
        beam->SetLocalScale(1);
        Started(CommonAnimation::DoShowLightBeam(*beam, speedPerSec)).OnComplete([this, beam] { Started(CommonAnimation::DoLightBeamRotate(*beam, speedPerSec, 90)); });
    }
    circle->SetActive(true);
    circle->SetLocalScale(1);
    for (const Sequence& flash : CommonAnimation::DoLightFlash(*circle, speedPerSec)) Started(flash);

    content->SetActive(true);
    // The idle shake of an earlier show leaves the content on another pivot, perhaps in mid hop
    // and turned.
    content->SetPivot(contentPivot);
    content->SetAnchoredPosition(contentPlace);
    content->SetRotation(0);
    content->SetLocalScale({0, 1});
    Sequence& bounce = Started(Sequence(this)).RealTime();
    for (const auto& [to, beats] : {std::pair{1.23f, 0.5f}, {0.75f, 0.2f}, {1.02f, 0.2f}, {1.0f, 0.1f}}) bounce.Append(Tween::ScaleX(*content, to, beats * speedPerSec));
    bounce.OnComplete([this] {
        CommonAnimation::StartIdleShake(*content, Started({}), foot, speedPerSec);
        OnAnimEnd.Give();
    });
}

void CommonAwdAnim::HidePage() {
    // Taken out before the page goes off, so that OnDisable finds none to put off and they are
    // answered here, at once.
    ShowAnswers waiting = std::exchange(OnAnimEnd, {});
    SetActive(false);
    waiting.Give();
}

void CommonAwdAnim::OnDisable() {
    if (content) ResetAllAnimOrSound();
    SetActive(false);
    OnAnimEnd.GiveSoon();
}

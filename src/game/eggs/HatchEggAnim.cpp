/*
 * Plays a hatching on one timeline: smoke at once, then the egg, then the cat in its light.
 * StartAnim hides the parts first, and ShowEgg and ShowCat switch them on again when their time
 * comes. Sequences go through Started into AllSeq, so that a restart or a disable can kill them
 * together. InitAnim has to run once before, because it hooks up the closing button and the
 * sounds.
 */
#include "game/eggs/HatchEggAnim.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/cats/CatCards.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/eggs/EggSpawnMenu.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/GOExtentionUtil.h"

namespace {
using namespace FmodSoundPathConst;
// The first two times count from StartAnim, so the egg has 3.05 - 0.3 = 2.75 to itself. flash and
// grows are durations that begin in ShowCat.
constexpr float speedPerSec = 0.6f, eggComes = 0.3f, catComes = 3.05f, flash = 0.4f, grows = 0.6f;
constexpr float catOrginScale = 2, catFinalScale = 1.4f;
}  // namespace

void HatchEggAnim::InitAnim() {
    GOExtentionUtil::AddMusicOnGO(Object(), {fmodEvent_getRewards, fmodEvent_smoke});
    Need<Button>("").OnClick(this, [this] { SetActive(false); });
    SetActive(false);
}

void HatchEggAnim::StartAnim(const std::string& eggId, int catId, const RewardItem& coming) {
    // Must come first: calls left over from an earlier run would otherwise bring back its egg or
    // cat among the parts hidden next.
    ResetAllAnimOrSound();
    for (const char* part : {"LightBeam", "Circle", "Cat", "Egg", "StandEffect", "Name"}) Need(part).SetActive(false);
    SetActive(true);
    // Locked until the cat has reached its final size; ShowCat unlocks it there.
    Need<Button>("").interactable = false;
    highlight_ = FmodSoundManager::GetInstance().IntoHighlightMode();
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), fmodEvent_smoke);
    GOExtentionUtil::PlayMusicOnGameObject(Object(), fmodEvent_getRewards);
    auto& smoke = Need<SkeletonGraphic>("ShowEffect");
    smoke.SetActive(true);
    SpineUtils::PlayAnimWithComplateCall(&smoke, this, 0, "animation", false, [&smoke] { smoke.SetActive(false); });
    // The id and the reward are captured by value, since the caller's references may be gone when
    // these run.
    Started(Sequence(this)).InsertCall(eggComes, [this, eggId] { ShowEgg(eggId); }).InsertCall(catComes, [this, catId, coming] { ShowCat(catId, coming); });
}

void HatchEggAnim::ShowEgg(const std::string& eggId) {
    auto& egg = Need<SkeletonGraphic>("Egg");
    egg.SetActive(true);
    egg.startSkin = EggSpawnMenu::SkinOf(eggId);
    egg.Rebuild();
    egg.Play(0, "egg_reward", false);
}

// White at first, and too large.
void HatchEggAnim::ShowCat(int catId, const RewardItem& coming) {
    Need("Egg").SetActive(false);
    auto& cat = Need<SkeletonGraphic>("Cat");
    cat.SetActive(true);
    CommonUtils::SetCatSpine(cat, catId, false);
    cat.Play(0, "Idle_1", true);
    cat.Object().SetLocalScale(catOrginScale);
    cat.material.Set("_FillColor", Color());
    // The white is gone after 0.4 while the shrinking from 2 to 1.4 takes 0.6, so the cat shows
    // its colours before it stands still.
    Started(Sequence(this)).Append(Tween::Value(this, 1, 0, flash, [&cat](float white) { cat.material.Set("_FillPhase", white); }));
    Started(Sequence(this)).Append(Tween::Scale(cat.Object(), catFinalScale, grows).With(Ease::OutCubic)).OnComplete([this] { Need<Button>("").interactable = true; });
    Need("Name").SetActive(true);
    const std::string name = "“" + CatCards::NameOf(catId) + "”", count = std::to_string(coming.rewardItemNum);
    // A whole cat has hatched; pieces mean that it already lives here; whatever else comes is told
    // as tuna for a cat with full stars.
    Need<Text>("Name/Text").SetText(coming.IsWholeCat() ? "孵出了" + name + "！" : name + (coming.rewardType == RewardType::CatPiece ? "早就住下啦，收到" + count + "个碎片！" : "早就满星啦，收到" + count + "条金枪鱼！"));
    if (const auto* info = Table<CatsInfoLoader>().GetBaseInfo(catId)) SceneManager::PlayCatVoice(info->isMale);

    Need("StandEffect").SetActive(true);
    Need<SkeletonGraphic>("StandEffect").Play(0, "animation", true);
    Need("LightBeam").SetActive(true);
    for (GameObject* beam : Need("LightBeam").Children()) {
        // A run that was killed may have left the beam at another scale.
        beam->SetLocalScale(1);
        Started(CommonAnimation::DoShowLightBeam(*beam, speedPerSec)).OnComplete([this, beam] { Started(CommonAnimation::DoLightBeamRotate(*beam, speedPerSec, 90)); });
    }
    GameObject& circle = Need("Circle");
    circle.SetActive(true);
    circle.SetLocalScale(1);
    for (const Sequence& pulse : CommonAnimation::DoLightFlash(circle, speedPerSec)) Started(pulse);
}

void HatchEggAnim::ResetAllAnimOrSound() {
    // The list is emptied before the loop, so nothing that a kill sets off can change the vector
    // being walked.
    for (Sequence& sequence : std::exchange(AllSeq, {})) sequence.Kill();
    // Without a hold no run is under way, as when InitAnim hides the object, and no sound is
    // stopped.
    if (std::exchange(highlight_, nullptr)) Need<FMODSoundPlayer>("").StopAllSound();
}

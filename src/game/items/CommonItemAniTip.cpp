/*
 * Turns a gain into icons that travel into a bag. The calls with rewards create the icons and let
 * them wait in aniObjectList until ShowBag has slid the bag in; then each one hops, flies to
 * BagPlace and reports to Onfinish. The call with a single sprite skips the waiting and the hop.
 * All calls share the counter flying, and the landing that brings it to zero sends the bag away.
 */
#include "game/items/CommonItemAniTip.h"

#include "data/FmodSoundPathConst.h"
#include "engine/Graphic.h"
#include "engine/Random.h"
#include "ui/widgets/GOExtentionUtil.h"

namespace {
constexpr FlightRange flight{0.45f, 0.15f, 70, 60};
}

void CommonItemAniObj::DoAni(CommonItemAniTip& tip, bool needDoJumpAni) {
    commonItemAniTip = &tip;
    SetActive(true);
    if (!needDoJumpAni) return Fly();
    const Vec2 aside = Object().LocalPosition() + Vec2{Random::Range(-96.0f, 96.0f), Random::Range(-43.0f, -34.0f)};
    Sequence(this).Append(Tween::Jump(Object(), aside, 48, 2, 0.4f)).Wait(0.3f).AppendCall([this] { Fly(); });
}
void CommonItemAniObj::Fly() { InitAni(flight, Object().WorldPosition(), commonItemAniTip->BagPlace()); }
void CommonItemAniObj::OnFinish() {
    commonItemAniTip->Onfinish();
    Object().Destroy();
}

void CommonItemAniTip::Fields(FieldVisitor& field) {
    field("aniObject", aniObject);
    field("NoNeedCommonTipShowOrHideAnim", NoNeedCommonTipShowOrHideAnim);
    field("AlwaysShow", AlwaysShow);
}

void CommonItemAniTip::InitData() {
    SetActive(AlwaysShow);
    // The places are measured once, before the bag is moved to its hidden one; a second reading
    // would take the hidden place for the shown one.
    if (bag) return;                             // the screen comes from a pool
    bag = &Need("Bag");
    bagShowPos = bagHidePos = bag->AnchoredPosition();
    if (!NoNeedCommonTipShowOrHideAnim) bagHidePos.y += 100;
    bag->SetAnchoredPosition(bagHidePos);
    GOExtentionUtil::AddMusicOnGO(Object(), {FmodSoundPathConst::fmodEvent_achiClaimed});
}

void CommonItemAniTip::SetRewardInfoAndDoAnim(const std::vector<RewardItem>& rewards, Vec2 worldPos, const Owner& owner, std::function<void()> call) {
    bagIsThere.Add(owner, std::move(call));
    SetRewardInfoAndDoAnim(rewards, worldPos);
}
void CommonItemAniTip::SetRewardInfoAndDoAnim(const std::vector<RewardItem>& rewards, Vec2 worldPos) {
    // With nothing to fly the waiting callers are answered at once. While earlier icons are under
    // way, ShowBag runs instead and answers them when the bag has arrived.
    if (rewards.empty() && flying == 0) return bagIsThere.Give();
    for (const RewardItem& reward : rewards) aniObjectList.emplace_back(&AddIcon(reward.GetLook().icon, worldPos));
    ShowBag();
}
void CommonItemAniTip::SetRewardInfoAndDoAnim(const SpritePtr& spr, Vec2 worldPos) {
    ShowBag();
    AddIcon(spr, worldPos).DoAni(*this, false);
}

CommonItemAniObj& CommonItemAniTip::AddIcon(const SpritePtr& spr, Vec2 worldPos) {
    GameObject& icon = GameObject::Clone(*aniObject, &Need("AniObjList"));
    icon.Need<Image>().SetSprite(spr);
    icon.SetWorldPosition(worldPos);
    // Counted on creation, not at take-off, so icons still waiting for the bag also keep it from
    // hiding.
    ++flying;
    return icon.Add<CommonItemAniObj>();
}

// Gives the place of the shown bag even while it slides. If it stands 100 too high, bagShowPos
// minus the anchored position is -100, and local y 300 becomes 200.
Vec2 CommonItemAniTip::BagPlace() const { return Object().ToWorld()(bag->LocalPosition() + bagShowPos - bag->AnchoredPosition()); }

void CommonItemAniTip::ShowBag() {
    SetActive(true);
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), FmodSoundPathConst::fmodEvent_achiClaimed);
    Tweens::Kill(*bag);
    bag->SetLocalScale(1);
    Sequence(this).Append(Tween::Move(*bag, bagShowPos, Slide())).OnComplete([this] {
        bagIsThere.Give();
        // The list is emptied before the loop, so a later slide does not start the same icons
        // again.
        for (const auto& icon : std::exchange(aniObjectList, {}))
            if (icon) icon->DoAni(*this, true);
    });
}

void CommonItemAniTip::Onfinish() {
    if (--flying == 0) DoHideAni();
}
void CommonItemAniTip::DoHideAni() {
    Tweens::Kill(*bag);
    Sequence(this).Append(Tween::Scale(*bag, 1.2f, 0.2f)).Append(Tween::Scale(*bag, 1, 0.1f)).Append(Tween::Move(*bag, bagHidePos, Slide())).AppendCall([this] {
        if (flying == 0) SetActive(AlwaysShow);
    });
}

// The screen was left meanwhile: nothing flies on when it comes back, and who waits for the bag goes on.
void CommonItemAniTip::OnDisable() {
    bagIsThere.GiveSoon();
    if (flying == 0 || !bag) return;             // without its bag it is torn down itself
    // Icons destroyed here do not land, so the count is reset by hand; otherwise the next gain
    // would not bring it back to zero.
    flying = 0;
    aniObjectList.clear();
    for (CommonItemAniObj* icon : Object().GetInChildren<CommonItemAniObj>()) icon->Object().Destroy();
    Tweens::Kill(*bag);
    bag->SetAnchoredPosition(bagHidePos);
    SetActive(AlwaysShow);
}

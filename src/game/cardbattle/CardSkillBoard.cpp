/*
 * Shows one slot for each cat with a card skill, found by its seat number, and animates the slot
 * that a dragged card is held over. It reads the skills through `skills_`, which it doesn't own,
 * so LoadCatsSkillReq has to run before the other methods that use them. In a drag,
 * CheckDarkSkillBoard first sets the dark marks; RefreshSkillBlockSizeOnDrag then reads these
 * marks back from the slots to choose `aim_`. AimBlockDoSkill plays the use of a skill and redraws
 * its slot at the end.
 */
#include "game/cardbattle/CardSkillBoard.h"

#include <algorithm>

#include "core/JsonReaders.h"
#include "core/RandomDraws.h"
#include "data/ResManager.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "game/cardbattle/CommonCardAnim.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/CommonAnimation.h"

namespace {
constexpr float minDist = 100;                           // how near a card must come
constexpr const char* itemTemplate = "Adventure/CardGame/SkillAim/ConsumeAim";

// Items are created on demand and kept, so a list only grows; what is too many for a later skill
// must be hidden by the caller.
GameObject& ItemAt(GameObject& list, int index) {
    while (list.ChildCount() <= index) Templates::Instantiate(itemTemplate, &list);
    return list.Child(index);
}
void ShowItem(GameObject& item, const std::string& card, bool done, const std::string& count) {
    item.SetActive(true);
    item.Need<Image>("Face").SetSprite(ResManager::GetSprite(ResType::Adv_Card, card));
    item.Need("Face/Check").SetActive(done);
    item.Need("Text").SetActive(!count.empty());
    item.Need<Text>("Text").SetText(count);
}
}  // namespace

void CardSkillBoard::LoadCatsSkillReq(const CardSkillManager& skills) {
    skills_ = &skills;
    aim_ = 0;
    for (GameObject* slot : Object().Children()) slot->SetActive(false);
    for (const auto& own : skills.GetSkillCats()) {
        GameObject& slot = Slot(own);
        slot.Need<Text>("Button/Describe/Text").SetText(own.skill->_Describe);
        slot.Need<Image>("Button/Cat").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(own.cat)));
        for (GameObject* item : slot.Need("Button/SkillList").Children()) item->SetActive(false);
        // Add leaves `left` at 0, so a slot refreshed before ResetLimits has run stays hidden.
        RefreshCatSkill(own.cat);
    }
    SetSkillBoadDark(false);
}

void CardSkillBoard::RefreshAll() {
    for (const auto& own : skills_->GetSkillCats()) RefreshCatSkill(own.cat);
}

void CardSkillBoard::RefreshCatSkill(int cat, bool showLimitsZero) {
    const auto* own = skills_->GetCatCardSkill(cat);
    if (!own) return;
    GameObject& slot = Slot(*own);
    // A skill without a limit starts each round at 1000 and is counted down like the others; after
    // 5 uses it is at 995 and still shown as infinite.
    const bool isInfinite = own->left > 100;
    slot.Need("Button/Limits/Infinit").SetActive(isInfinite);
    slot.Need("Button/Limits/Text").SetActive(!isInfinite);
    slot.Need<Text>("Button/Limits/Text").SetText(std::to_string(own->left));
    slot.SetActive(own->left != 0 || showLimitsZero);
    GameObject& list = slot.Need("Button/SkillList");
    if (own->requirement->type == CardSkillActiveType::CumulateCard) SetCumulateCardSkillUI(list, *own);
    else SetConsumeCardSkillUI(list, *own);
}

// Of two equal wishes, one is ticked for each card given.
void CardSkillBoard::SetConsumeCardSkillUI(GameObject& list, const CardSkillManager::CatSkill& own) {
    // A copy, because the loop strikes out each given card that it has matched.
    auto done = own.progress->GetProgress();
    for (std::size_t i = 0; i < own.requirement->req.size(); ++i) {
        const std::string& card = own.requirement->req[i];
        const auto given = std::ranges::find(done, card);
        ShowItem(ItemAt(list, static_cast<int>(i)), card, given != done.end(), "");
        if (given != done.end()) done.erase(given);
    }
}
void CardSkillBoard::SetCumulateCardSkillUI(GameObject& list, const CardSkillManager::CatSkill& own) {
    // The progress holds one entry here, the number still to come as text: "3" is shown as "x3",
    // and "0" sets the tick.
    const std::string missing = own.progress->GetProgress().front();
    ShowItem(ItemAt(list, 0), own.requirement->req.front(), missing == "0", "x" + missing);
}

void CardSkillBoard::ShowSkillBoad() {
    SetActive(true);
    for (GameObject* slot : Object().Children())
        if (slot->ActiveSelf()) CommonCardAnim::sbShow(slot->Need("Button"));
}
void CardSkillBoard::HideSkillBoad() {
    for (GameObject* slot : Object().Children())
        if (slot->ActiveSelf()) CommonCardAnim::sbHide(slot->Need("Button"));
}

void CardSkillBoard::CheckDarkSkillBoard(const ACard& card) {
    // A skill with no uses left goes dark too, since CheckActiveReqValid refuses it whatever the
    // card.
    for (const auto& own : skills_->GetSkillCats()) Slot(own).Need("Button/Dark").SetActive(!skills_->CheckActiveReqValid(own.cat, card));
}
void CardSkillBoard::SetSkillBoadDark(bool isDark) {
    for (GameObject* slot : Object().Children()) slot->Need("Button/Dark").SetActive(isDark);
}

void CardSkillBoard::RefreshSkillBlockSizeOnDrag(Vec2 world) {
    auto nearest = std::pair(true, minDist);                 // one that takes the card goes first, however near a dark one is
    int aim = 0;
    for (const auto& own : skills_->GetSkillCats()) {
        const GameObject& slot = Slot(own);
        const auto found = std::pair(slot.Need("Button/Dark").ActiveSelf(), (slot.Need("Button").WorldPosition() - world).Length());
        // Pairs compare the dark flag first: a light slot at 90 beats a dark one at 20. For the
        // same reason the distance needs its own check, or a light slot at 150 would beat the
        // starting pair of dark and 100.
        if (!slot.ActiveSelf() || found.second >= minDist || found >= nearest) continue;
        nearest = found;
        aim = own.cat;
    }
    // This runs on each move of the finger; without the early return the growing would start over
    // every time.
    if (aim == aim_) return;
    // Must come before the new aim is stored, since it shrinks the old block and sets `aim_` to 0.
    ResetAimBlockSize();
    aim_ = aim;
    // A dark slot is still aimed at, so that the caller learns of the refusal, but it doesn't
    // grow.
    if (aim_ && !nearest.first) Grow(aim_, {1.1f, 1.2f});
}
void CardSkillBoard::ResetAimBlockSize() {
    if (aim_) Grow(aim_, {1, 1});
    aim_ = 0;
}
void CardSkillBoard::Grow(int cat, Vec2 scale) {
    GameObject& block = Block(cat);
    // An earlier scaling of the block would otherwise go on and pull against the new one.
    Tweens::Kill(block);
    Sequence(&block).Append(Tween::Scale(block, scale, 0.3f));
}

Sequence CardSkillBoard::AimBlockDoSkill(int cat) {
    GameObject& block = Block(cat);
    // Cleared without shrinking the block: a later ResetAimBlockSize then finds no aim and doesn't
    // kill the sequence built here.
    aim_ = 0;
    Tweens::Kill(block);
    Sequence seq(&block);
    seq.Append(Tween::Scale(block, 1, 0.1f));
    CommonAnimation::DoShortDuang(block, {0.5f, 0}, seq, 0.1f, 0.7f);
    seq.Wait(0.15f);
    // Uses left make the block bounce and stay; at 0 it folds up to no height, and the refresh at
    // the end hides its slot. The cat must have a skill, as the pointer isn't checked.
    if (skills_->GetCatCardSkill(cat)->left > 0) seq.Append(Tween::Scale(block, {1.2f, 0.8f}, 0.07f)).Append(Tween::Scale(block, 1, 0.07f));
    else seq.Append(Tween::ScaleY(block, 1.2f, 0.075f)).Append(Tween::ScaleY(block, 0, 0.15f));
    return seq.AppendCall([this, cat] { RefreshCatSkill(cat); });
}

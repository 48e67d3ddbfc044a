/*
 * Lists the current cat's secrets with their keepsakes and a progress bar, and shows the details
 * of the one selected. Open names every row and keepsake after the secret's id, and Select and
 * PlayUnlockAni find them again by that name. When a secret has just been found, Open first builds
 * the finished state; PlayUnlockAni then sets the count back by one and plays the last step.
 * Leaving leads back to the diary.
 */
#include "game/cathouse/screen/SecretPanel.h"

#include <algorithm>
#include <cmath>

#include "data/FMODSoundPlayer.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"

void SecretPanel::Open(const Args& args) {
    const CatHouseData* house = Houses().NowCatHouseData();
    const auto* cat = house ? Table<CatHouseLoader>().id2CatDic.Find(house->catId) : nullptr;
    if (!cat) return;
    FMODSoundPlayer::JustPlayOneShot("event:/DorAderorozo/sfx_cdsm_page_1");
    const bool isFound = Arg<bool>(args, 1).value_or(false);
    const auto* info = Table<CatsInfoLoader>().GetBaseInfo(house->catId);
    Need<Text>("Ribbon/Text").SetText((info ? info->name : "") + "的小秘密");
    Need<Image>("CatHead").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(house->catId)));
    CommonUtils::SetCatSpine(Need<SkeletonGraphic>("CatChara"), house->catId, true);

    // Known ones and those with a hint, then the hidden ones.
    const auto isHidden = [](int id) { return Table<CatHouseLoader>().id2SecretDic.at(id).hide && !Houses().IsUnlockedSecret(id); };
    // Two passes keep the table's order within each group: of 1, 2 and 3 with 2 hidden, the list
    // becomes 1, 3, 2. Ids without a row in id2SecretDic are dropped first, because isHidden and
    // the loop below use at().
    std::vector<int> ids;
    for (const bool hidden : {false, true})
        std::ranges::copy_if(cat->secrets, std::back_inserter(ids), [&](int id) { return Table<CatHouseLoader>().id2SecretDic.contains(id) && isHidden(id) == hidden; });
    int known = 0;
    for (const int id : ids) {
        const CatHouseLoader::CatSecretInfo& secret = Table<CatHouseLoader>().id2SecretDic.at(id);
        const bool isKnown = Houses().IsUnlockedSecret(id);
        known += isKnown;
        GameObject& row = *Templates::Instantiate("CatHouse/SecretRow", Need<ScrollView>("List").content.Get());
        // The name is the key by which Select marks the row and PlayUnlockAni finds it.
        row.name = std::to_string(id);
        row.Need<Text>("Text").SetText(isHidden(id) ? "？？？" : secret.title);
        row.Need("Tick").SetActive(isKnown);
        row.Need<Button>().OnClick(this, [this, id] {
            FMODSoundPlayer::JustPlayOneShot("event:/Common/tapButton");
            Select(id);
        });
        // Not every secret has a keepsake, so later lookups by id must allow for none.
        if (secret.rwdImg.empty()) continue;
        GameObject& keepsake = *Templates::Instantiate("CatHouse/Keepsake", &Need("Keepsakes"));
        keepsake.name = row.name;
        keepsake.Need<Image>("Image").SetSprite(ResManager::GetSprite(ResType::CatSecretRwdItem, "CDSM_S_" + secret.rwdImg));
        // Until its secret is known, a keepsake is only a faint brown shape.
        keepsake.Need<Image>("Image").color = isKnown ? Color{1, 1, 1, 1} : Color{0.36f, 0.23f, 0.16f, 0.3f};
        keepsake.Need<Button>().OnClick(this, [this, id] { Select(id); });
    }
    const auto hidden = std::ranges::count_if(ids, isHidden);
    GameObject& heading = Need<ScrollView>("List").content->Need("Heading");
    heading.SetActive(hidden > 0);
    // The heading goes right in front of the first hidden row: with 5 ids and 2 hidden, its index
    // is 3.
    heading.SetSiblingIndex(static_cast<int>(ids.size()) - static_cast<int>(hidden));
    Need<Button>("Btn_Exit").OnClick(this, [this] { LeavesByBackdrop(); });
    Need<Text>("Btn_Album/Text").SetText((info ? info->name : "") + "的\n高光时刻");
    Need("Btn_Album/rd").SetActive(Houses().HasNewPhoto());
    Need<Button>("Btn_Album").OnClick(this, [this] { Menu().SetPanel({CatHouseMenu::Panel::album}); });
    const int all = static_cast<int>(ids.size()), found = Arg<int>(args, 2).value_or(0);
    Need("UnlockIcon").SetActive(false);
    // Held back when a secret has just been found, since PlayUnlockAni shows it at the end of the
    // reveal.
    Need("AllCollect").SetActive(known == all && !isFound);
    ShowProgress(static_cast<float>(known), all);
    Select(isFound ? found : ids.empty() ? 0 : ids.front());
    // The animation starts from known - 1, so at least one secret must count as known.
    if (isFound && known > 0) Routines::Start(this, PlayUnlockAni(std::to_string(found), known, all));
}
// Takes a fraction because the count is animated: at 3.4 of 8 the text reads 3/8 while the bar
// already shows 3.4. Without secrets the divisor is 1 instead of 0.
void SecretPanel::ShowProgress(float known, int all) const {
    Need<Text>("Progress/Text").SetText(std::to_string(std::lround(known)) + "/" + std::to_string(all));
    Need<Image>("Progress/Fill").fillAmount = known / static_cast<float>(std::max(1, all));
}

// What has just been found pops up, and flies to the others.
Routine SecretPanel::PlayUnlockAni(std::string id, int known, int all) {
    // Kept in the routine's frame, so it is held until the animation has ended.
    const auto work = Menu().Work();
    auto& list = Need<ScrollView>("List");
    GameObject &icon = Need("UnlockIcon"), &bar = Need("Progress"), &row = list.content->Need(id), &tick = row.Need("Tick");
    // A found row is no longer hidden and stands before the heading, so its index runs from 0 to
    // all - 1. Row 3 of 10 scrolls the list to a third.
    list.SetProgress(static_cast<float>(row.SiblingIndex()) / static_cast<float>(std::max(1, all - 1)));
    GameObject* keepsake = Need("Keepsakes").Find(id);
    // Open has already shown both in full; they shrink to nothing here and pop up when the icon
    // lands. The keepsake may be null.
    for (GameObject* later : {&tick, keepsake})
        if (later) later->SetLocalScale(0);
    ShowProgress(static_cast<float>(known - 1), all);
    FMODSoundPlayer::JustPlayOneShot("event:/DorAderorozo/sfx_cdsm_collect");
    co_await Seconds(0.4f);
    icon.SetActive(true);
    icon.SetLocalScale(0);
    // Overshoots, dips and settles at 1.82. The three steps take 0.49 seconds and are over before
    // the 0.8 second wait ends.
    Sequence(&icon).Append(Tween::Scale(icon, 2.18f, 0.21f)).Append(Tween::Scale(icon, 1.63f, 0.14f)).Append(Tween::Scale(icon, 1.82f, 0.14f));
    co_await Seconds(0.8f);
    constexpr float flight = 0.75f, height = 90;
    // Flight and shrinking last equally long, and the wait below matches them, so the icon
    // disappears just as it reaches the bar.
    Sequence(&icon).Append(Tween::Jump(icon, bar.LocalPosition(), height, 1, flight)).Join(Tween::Scale(icon, 1, flight));
    co_await Seconds(flight);
    icon.SetActive(false);
    CommonAnimation::DoJumpAni(bar);
    CommonAnimation::DoShowAni(tick, {&tick, [&tick] { CommonAnimation::DoJumpAni(tick); }});
    if (keepsake) CommonAnimation::DoShowAni(*keepsake, {keepsake, [keepsake] { CommonAnimation::DoJumpAni(*keepsake); }});
    // Counts up in 0.6 seconds, which fits into the 0.75 second wait that follows; the celebration
    // for a full set therefore comes after the bar is full.
    Sequence(this).Append(Tween::Value(this, static_cast<float>(known - 1), static_cast<float>(known), 0.6f, [this, all](float now) { ShowProgress(now, all); }));
    co_await Seconds(flight);
    if (known < all) co_return;
    FMODSoundPlayer::JustPlayOneShot("event:/DorAderorozo/sfx_cdsm_allCollect");
    Need("AllCollect").SetActive(true);
    CommonAnimation::DoShowAni(Need("AllCollect"), {this, [this] { CommonAnimation::DoBigJumpAni(Need("AllCollect")); }});
}
// Switches back to the diary itself and answers false, as StoryPanel does to keep the backdrop
// from closing it. The exit button uses the same path and ignores the result.
bool SecretPanel::LeavesByBackdrop() {
    FMODSoundPlayer::JustPlayOneShot("event:/DorAderorozo/sfx_cdsm_page_2");
    Menu().SetPanel({CatHouseMenu::Panel::note});
    return false;
}

void SecretPanel::Select(int id) {
    const auto found = Table<CatHouseLoader>().id2SecretDic.find(id);
    if (found == Table<CatHouseLoader>().id2SecretDic.end()) return;
    nowSelectSecretId = id;
    const CatHouseLoader::CatSecretInfo& secret = found->second;
    // A secret that isn't hidden shows its title and description from the start, but desc_Hide
    // appears only once it is unlocked.
    const bool isKnown = Houses().IsUnlockedSecret(id), isTold = !secret.hide || isKnown;
    const CatHouseData* house = Houses().GetHouseDataByCatId(secret.catId);
    Need<Text>("Title").SetText(isTold ? secret.title : "？？？");
    Need<Text>("Desc").SetText(isTold ? secret.desc : "？？？");
    const auto* cat = Table<CatHouseLoader>().id2CatDic.Find(secret.catId);
    const bool isOfClothes = cat && cat->like_cloth_sId == id;
    // The first case that fits wins: the hidden text if known, then the bond level still needed,
    // then the hint about clothes, then the one about replies. At bond level 2 with lvHint 5, the
    // player is told of level 5. Without a house for this cat the level is skipped.
    Need<Text>("Hidden").SetText(isKnown ? secret.desc_Hide : house && house->kizunaLv < secret.lvHint ? "（羁绊等级 " + std::to_string(secret.lvHint) + " 级可解锁）"
                                 : isOfClothes ? CatsInfoLoader::ToldOf(secret.catId, "（换上它最喜欢的衣服，它就会悄悄告诉你哦~）") : "（请在日记本中“回复”内容，解锁更多不为人知的小秘密哦~）");
    Need<Image>("Photo").SetSprite(ResManager::GetSprite(ResType::CatSecretBg, secret.titleBg));
    auto& view = Need<SkeletonGraphic>("CatChara");
    // Falls back to Idle_1 when this cat's skeleton lacks the secret's own animation.
    view.Play(0, Figures::Has(*view.skeleton, secret.titleAni) ? secret.titleAni : "Idle_1", true);
    for (GameObject* row : Need<ScrollView>("List").content->Children())
        if (GameObject* chosen = row->Find("Chosen")) chosen->SetActive(row->name == std::to_string(id));
}

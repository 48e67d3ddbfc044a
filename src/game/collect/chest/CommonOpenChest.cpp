/*
 * Plays the opening of a chest in three stages: the chest swells and glows, the card with its
 * contents pops up, and a tap on the button folds everything away. `rwdSeq` drives the first stage
 * and `cardSeq` the other two, each going on from its OnComplete. The caller's two actions wait in
 * ShowAnswers and are given when the card has settled and when the effect has closed. Leaving the
 * screen at any stage stops the sequences and still gives both.
 */
#include "game/collect/chest/CommonOpenChest.h"

#include <utility>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/TextTools.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/collect/chest/ChestEventData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "lib/Log.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr float catOriginSize = 0.8f, catFinalSize = 1.3f, animTime = 0.7f;
}

void CommonOpenChest::InitData() {
    SuccessEffect = &Need("SuccessEffect");
    Need<Button>("SuccessEffect/Success").OnClick(this, [this] { CloseSuccessEffect(); });
    SuccessEffect->Need<Button>().OnClick(this, [this] { OnSkipAnim(); });
    GOExtentionUtil::AddMusicOnGO(*SuccessEffect, {FmodSoundPathConst::fmodEvent_chestOpen, FmodSoundPathConst::fmodEvent_chestOpen_2});
    SuccessEffect->SetActive(false);
}

void CommonOpenChest::DoSuccessEffect(const std::string& aimId, bool isItem, const std::string& words, const ChestEventData* chestEventData, const Owner& owner,
                                      std::function<void()> onShowAnimDone, std::function<void()> onSuccessBtn) {
    // Finishes the running way out first, so that its end hides the old chest and answers its
    // callers before the new actions are added below. Otherwise that end would hide the new chest.
    if (isHideAning) cardSeq.Complete();  // the chest before is over now
    DoOnShow();
    showWords = words.empty() ? "不好！是心动的感觉！" : words;
    ShowAnimDoneCall.Add(owner, std::move(onShowAnimDone));
    SuccessBtnCall.Add(owner, std::move(onSuccessBtn));
    SuccessEffect->SetActive(true);
    highlight_ = FmodSoundManager::GetInstance().IntoHighlightMode();
    GOExtentionUtil::PlayMusicOnGameObject(*SuccessEffect, FmodSoundPathConst::fmodEvent_chestOpen);
    GOExtentionUtil::PlayOneShotOnGameObject(*SuccessEffect, FmodSoundPathConst::fmodEvent_chestOpen_2);
    ShowWhatIsInside(aimId, isItem);
    SkeletonGraphic& chest = SuccessEffect->Need<SkeletonGraphic>("Cat");
    // Skin 5 becomes "C_5"; no event or skin 0 means the default. It is set before Rebuild, which
    // makes the skeleton anew.
    chest.startSkin = chestEventData && chestEventData->chestSkin != 0 ? "C_" + std::to_string(chestEventData->chestSkin) : "default";
    chest.Rebuild();
    PlayChest();
}

void CommonOpenChest::ShowWhatIsInside(const std::string& aimId, bool isItem) {
    GameObject& card = SuccessEffect->Need("Card");
    card.Need("Image").SetActive(isItem);
    card.Need("Piece").SetActive(!isItem);
    // An id that isn't in its table leaves the level empty, and the badge is then hidden.
    CommonLevel level{};
    if (isItem) {
        const Item* item = Table<AdvBonusLoader>().GetItem(aimId);
        card.Need<Image>("Image").SetSprite(item ? ResManager::GetSprite(ResType::Item_AdvBonus, item->resId) : nullptr);
        if (item) level = item->level;
    } else {
        const auto* cat = Table<CatsInfoLoader>().GetBaseInfo(MyJsonUtils::ParseInt(aimId));
        card.Need<Image>("Piece/Head").SetSprite(ItemPictures::GetCatFaceByCatId(aimId));
        if (cat) level = cat->level;
    }
    card.Need("Lv").SetActive(level != CommonLevel{});
    if (level != CommonLevel{}) CommonUtils::SetSprite(card.Need<Image>("Lv"), ResType::Level_Right, static_cast<int>(level));
}

// Puts back all that an earlier run changed: AnimDoneShowAll has hidden the chest and the glow,
// and the tweens have left their scales elsewhere.
void CommonOpenChest::PlayChest() {
    GameObject &chest = SuccessEffect->Need("Cat"), &glow = SuccessEffect->Need("Back");
    for (const char* later : {"Success", "Card"}) SuccessEffect->Need(later).SetActive(false);
    for (GameObject* now : {&chest, &glow}) now->SetActive(true);
    chest.SetLocalScale(catOriginSize);
    chest.Need<SkeletonGraphic>().Play(0, "Idle", true);
    glow.SetLocalScale(1);
    // Both go before the new run starts, so no old OnComplete can bring up the card early.
    rwdSeq.Kill();
    cardSeq.Kill();
    rwdSeq = Sequence(this);
    Material& look = chest.Need<SkeletonGraphic>().material.Set("_FillColor", Color::Hex(0xfff3c0));
    // The chest grows from 0.8 to 1.3 in 1.2 seconds while its tint fades. The glow shrinks from
    // 0.7 to 1.4, then the chest narrows from 1.4 to 2.9, and at that point the card appears.
    rwdSeq.Append(Tween::Scale(chest, catFinalSize, 1.2f))
        .Insert(0, Tween::Value(&chest, 0.5f, 0, 1.2f, [&look](float glow) { look.Set("_FillPhase", glow); }))
        .Insert(animTime, Tween::Scale(glow, 0.2f, animTime))
        .Insert(2 * animTime, Tween::ScaleX(chest, 1, 1.5f))
        .OnComplete([this] { AnimDoneShowAll(); });
}

// Jumps to the end of the chest's sequence, whose OnComplete brings the card.
void CommonOpenChest::OnSkipAnim() { rwdSeq.Complete(); }

void CommonOpenChest::AnimDoneShowAll() {
    for (const char* over : {"Cat", "Back"}) SuccessEffect->Need(over).SetActive(false);
    GameObject &card = SuccessEffect->Need("Card"), &goOn = SuccessEffect->Need("Success");
    goOn.Need<Text>("Word/Text").SetText(showWords);
    // The button is seen at once but works only after the card's 0.3 seconds.
    goOn.Need<Button>().interactable = false;
    goOn.SetActive(true);
    card.SetActive(true);
    card.SetLocalScale(1);
    cardSeq = Sequence(this).Append(Tween::Scale(card, 1.2f, 0.2f)).Append(Tween::Scale(card, 1, 0.1f)).OnComplete([this, &goOn] {
        goOn.Need<Button>().interactable = true;
        ShowAnimDoneCall.Give();
    });
}

void CommonOpenChest::Quiet() {
    // Without a hold the music was stopped already, or never started.
    if (!std::exchange(highlight_, nullptr)) return;
    if (SuccessEffect) SuccessEffect->Need<FMODSoundPlayer>().StopAllSound();
}

void CommonOpenChest::CloseSuccessEffect() {
    // A second tap during the way out ends here, so the actions aren't given by two closings.
    if (std::exchange(isHideAning, true)) return;
    Log::Info("CloseSuccessEffect isAning:True");
    Quiet();
    // Stops whatever stage is running; the card's own OnComplete won't come any more, so its
    // action is given just below.
    rwdSeq.Kill();
    cardSeq.Kill();
    ShowAnimDoneCall.Give();  // it was closed before the card had settled
    cardSeq = Sequence(this).Append(Tween::ScaleY(*SuccessEffect, 0, 0.2f)).OnComplete([this] {
        SuccessEffect->SetActive(false);
        // The way out has pressed the height to 0; without this the next chest would stay flat.
        SuccessEffect->SetLocalScale(1);
        // Cleared before the actions run: one of them may open the next chest, and DoSuccessEffect
        // would otherwise take this one as still closing.
        isHideAning = false;
        DoOnHide();
        ShowAnimDoneCall.Give();
        SuccessBtnCall.Give();
    });
}

// The screen was left in the middle: the music comes back, who waits goes on, and the next chest starts afresh.
void CommonOpenChest::OnDisable() {
    Quiet();
    rwdSeq.Kill();
    cardSeq.Kill();
    // The killed way out can't reset this itself. Left true, it would make CloseSuccessEffect
    // refuse every later tap.
    isHideAning = false;
    ShowAnimDoneCall.GiveSoon();
    SuccessBtnCall.GiveSoon();
    // Not set until InitData has run, and the screen may go before that.
    if (!SuccessEffect) return;
    SuccessEffect->SetActive(false);
    SuccessEffect->SetLocalScale(1);
}

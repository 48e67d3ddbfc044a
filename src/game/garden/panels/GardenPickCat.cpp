// A cat in the player's hand: a longer press picks it up, then it hangs there until it is put down, best on something that is fun.
#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenLoader.h"
#include "game/garden/GardenMenu.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/GOExtentionUtil.h"

using TriggerType = GardenLoader::SpDecoInfo::TriggerType;

namespace {
const GardenLoader::SpDecoInfo* PlayOf(const PlaceItem& deco) { return Table<GardenLoader>().FindSpDeco(deco.id); }
}  // namespace

// Only remembers the cat in selectingCat, which CheckDragCatDuring and CheckDragCatEnd then work
// on. A busy cat goes on with what it does until PickUpCat hangs it.
bool Garden::CheckDragCatStart(GardenCell cell, Vec2 world) {
    CheckDragCatEnd();                             // of the last finger, if nobody has told that it left
    GardenCat* cat = CatAt(cell, world);
    if (!cat || !cat->CanBeHeld()) return false;
    selectingCat = cat;
    if (!selectingCat->IsBusy()) selectingCat->Stand();
    return true;
}

// The press counts from the end of tapDeadZone, and part is its share of dragCatTime. With a
// dragCatTime of 0.5 the ring appears 0.05 seconds past the dead zone and the cat is lifted at
// 0.5. Once dragCatMode_ is set the time no longer matters, and the cat follows the finger from
// that same call on.
bool Garden::CheckDragCatDuring() {
    const float pressed = touchTime - tapDeadZone;
    if (!selectingCat || (!dragCatMode_ && pressed < 0)) return false;
    constexpr float shows = 0.1f;
    const float part = pressed / gardenData->dragCatTime;
    if (!dragCatMode_ && part >= 1) PickUpCat();
    if (dragCatMode_) CarryCat();
    else if (part >= shows) SetPickCatValue(part);
    return true;
}
void Garden::SetPickCatValue(float progress) {
    constexpr float overHead = 2.5f;
    GameObject& ring = gardenMenu->Need("CatHand/PickCatBar");
    // Zero hides the ring, and so does having no cat; the return below then keeps a null
    // selectingCat from being read.
    ring.SetActive(progress > 0 && selectingCat);
    if (!ring.ActiveSelf()) return;
    ring.SetWorldPosition(PlaceOnMenu(selectingCat->TransformPos() + Vec2{0, overHead}));
    ring.Need<Image>("PickCatValue").fillAmount = progress;
}

void Garden::PickUpCat() {
    dragCatMode_ = true;
    SetPickCatValue(0);
    selectingCat->Hang();
    gardenMenu->Need("CatHand/Hand").SetActive(true);
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), FmodSoundPathConst::fmodEvent_gp_pickUpCat);
    PlayCatSound(selectingCat->id, true);
    ShowWhereToPlay(true);
}
void Garden::CarryCat() {
    constexpr Vec2 aboveFinger{0, 1}, neck{0, 1.9f};
    const Vec2 place = FingerPoint() + aboveFinger;
    selectingCat->CarryTo(place);
    // The cat hangs 1 above the finger and the hand another 1.9 above that, so 2.9 over the touch.
    gardenMenu->Need("CatHand/Hand").SetWorldPosition(PlaceOnMenu(place + neck));
    GameObject& hint = gardenMenu->Need("CatHand/DragDecoHint");
    hint.SetActive(grid.DragDeco(selectingCat->point) != nullptr);
    hint.SetWorldPosition(PlaceOnMenu(place));
}

// All decorations step back; those that a cat can be put on say whose they are.
void Garden::ShowWhereToPlay(bool show) {
    constexpr float faint = 0.3f, grown = 1.25f, seconds = 0.25f;
    for (const PlaceItemPtr& item : placeList) {
        if (!item) continue;
        const auto* play = PlayOf(*item);
        const bool forCats = play && play->triggerType == TriggerType::drag;
        item->SetLight(decoColor.WithAlpha(show && !forCats ? faint : 1), IsNight());
        if (!forCats && item->Figure()) item->Switch2Image(show);
        if (!forCats) continue;
        item->CatHead().SetActive(show);
        // A catId of 0 ties the decoration to no cat, so the held one's face is shown.
        // selectingCat is therefore needed for hiding as well.
        item->CatHead().sprite = ItemPictures::GetCatFaceByCatId(std::to_string(play->catId ? play->catId : selectingCat->id));
        Sequence(item->object.Get()).Append(Tween::Scale(item->Body(), show ? grown : 1, seconds));
    }
}

bool Garden::CheckDragCatEnd() {
    if (!selectingCat) return false;
    SetPickCatValue(0);
    GardenCat& cat = *selectingCat;
    // The old value decides the rest: a press that ended before the pick-up only hides the ring
    // and lets the cat go, and false is returned.
    const bool carried = std::exchange(dragCatMode_, false);
    if (carried) {
        for (const char* part : {"Hand", "DragDecoHint"}) gardenMenu->Need("CatHand").Need(part).SetActive(false);
        ShowWhereToPlay(false);
        PutDownCat(cat);
    }
    cat.LetGo(carried);
    // Cleared last, because ShowWhereToPlay(false) above still reads it.
    selectingCat = nullptr;
    return carried;
}
// A place out of reach is swapped for a random one; otherwise a decoration there may take the cat.
// The early return keeps the idle state from replacing the play command.
void Garden::PutDownCat(GardenCat& cat) {
    if (!CatReachablePos(true, cat.point)) {
        SceneManager::ShowCommonLineTip("不能把猫放在这个地方！");
        cat.point = GetRandomCatPos(true);
    } else if (PlaceItem* deco = grid.DragDeco(cat.point); deco && PlayOnDeco(cat, *deco)) {
        return;
    }
    cat.ForceIdleState(0, true, true);
}

// False: it is another cat's.
bool Garden::PlayOnDeco(GardenCat& cat, PlaceItem& deco) {
    const GardenLoader::SpDecoInfo& play = *PlayOf(deco);
    const bool isOwn = play.catId != 0;
    if (isOwn && play.catId != cat.id) {
        const auto* owner = Table<CatsInfoLoader>().GetBaseInfo(play.catId);
        SceneManager::ShowCommonLineTip("把角色 " + (owner ? owner->name : "") + " 提到专属装扮上来游玩吧~");
        return false;
    }
    SkeletonRenderer& figure = *deco.Figure();
    if (figure.startSkin == "X") {                 // a visitor's garden: nobody has sat there yet
        figure.startSkin = "0";
        figure.Rebuild();
    }
    figure.Play(0, "Drag", false);
    figure.Queue(0, "Idle", true);
    // Whole-number half: on its own decoration, 3 wide, the cat goes to the cell 1 from pos; on a
    // shared one it stays at its own point.
    const int middle = Table<GardenLoader>().FindDeco(deco.id)->size_build.x / 2;
    // If Drag lasts 3 seconds and Success 1, joy is 2 on the cat's own decoration and 3 on a
    // shared one.
    const float joy = figure.Length("Drag") - (isOwn ? cat.Ani()->Length("Success") : 0);  // with which it jumps onto its own
    cat.CommandGoPlay(true, isOwn ? deco.pos + GardenCell{middle, 0} : cat.point, false, deco.id, isOwn, joy, play.ani);
    // The words and the jump are kept for a cat's own decoration whose entry names no animation.
    if (!isOwn || !play.ani.empty()) return true;
    CatSayNewDeco({"哇！", "好酷哦~", "好喜欢~"});
    TimeUtils::GetInstance().AddOnceInterval(deco.object.Get(), [&body = deco.Body()] { CommonAnimation::DoBigJumpAni(body); }, 1);
    return true;
}

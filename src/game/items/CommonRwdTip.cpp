/*
 * Shows reward cards on a board and closes it on a tap. ReSetContent fills the row from the pool,
 * then PlayInAnime pops in board, hint and cards and lets the hint pulse until DoAfterTap shrinks
 * the panel. The listeners form two groups: one is called at the tap, the other when the panel is
 * gone. Three sequences share the same objects, so Stop kills them before a new showing and on
 * disable.
 */
#include "game/items/CommonRwdTip.h"

#include "core/GameManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "game/building/HotelLevelLoader.h"
#include "game/items/RewardItem.h"
#include "ui/animation/AnimComponents.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr float frame = 1 / MyDoTweenUtil::FrameRate;
constexpr const char* tapHint = "Content/TapTipBG";
}  // namespace

void CommonRwdTip::InitData() {
    for (const char* button : {"CloseMark", "Content/RwdTip/ScrollView"}) Need<Button>(button).OnClick(this, [this] { DoAfterTap(); });
    GOExtentionUtil::AddMusicOnGO(Object(), {FmodSoundPathConst::fmodEvent_common_getRewards});
    SetActive(false);
}

GameObject& CommonRwdTip::AddCard(const char* name) {
    GameObject& card = ObjectPool::Instance().SpawnUnder(Need("Content/RwdTip/ScrollView/Viewport/Content"), "/Hotel/Btns", name);
    rwdCards.emplace_back(&card);
    // The root stays in rwdCards to be given back to the pool, while its first child gets the
    // content and is what PlayInAnime scales.
    return card.Child(0);
}

void CommonRwdTip::ReSetContent(const std::vector<RewardItem>& items, const std::vector<HotelLvUpFuncUnlock>& funcs) {
    for (const auto& card : std::exchange(rwdCards, {})) ObjectPool::Instance().Unspawn(card.Get());
    for (const RewardItem& item : items) item.ShowOn(AddCard("ItemCard"));
    for (const HotelLvUpFuncUnlock& func : funcs) {
        const auto& table = Table<HotelLevelLoader>();
        GameObject& card = AddCard("FuncCard");
        CommonUtils::SetSprite(card.Need<Image>("Icon"), ResType::UnlockFuncIcon, table.GetResIdByFuncId(func.type));
        card.Need<Text>("Desc").SetText(table.GetDescByFuncId(func.type));
    }
    CommonUtils::SetScrollRow(Need<ScrollView>("Content/RwdTip/ScrollView"));
}

void CommonRwdTip::PlayInAnime() {
    Stop();
    // The last closing left the panel at scale 0, so without this line a second showing would stay
    // invisible.
    Need("Content").SetLocalScale(1);
    SetActive(true);
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), FmodSoundPathConst::fmodEvent_common_getRewards);
    GameObject &board = Need("Content/RwdTip/BG"), &hint = Need(tapHint);
    board.SetLocalScale(0);
    hint.SetLocalScale(0);
    seqIn = Sequence(this);
    // The board overshoots and settles: tall at frame 3, flat at frame 5, normal at frame 7. There
    // the hint begins, and it is done at frame 11, when the idle pulse takes over.
    MyDoTweenUtil::Insert(seqIn, {Tween::Scale(board, {0.97f, 1.09f}, 3 * frame), Tween::Scale(board, {1.01f, 0.93f}, 2 * frame), Tween::Scale(board, 1, 2 * frame)}, 0);
    MyDoTweenUtil::Insert(seqIn, {Tween::Scale(hint, {1, 1.2f}, 2 * frame), Tween::Scale(hint, 1, 2 * frame)}, 7 * frame);
    seqIn.InsertCall(11 * frame, [this] { DoRwdTipIdle(); });
    // The cards overlap: each takes 7 frames and the next starts 2 frames later. Three cards start
    // at frames 8, 10 and 12, and the last is done at 19.
    float at = 8 * frame;
    for (const auto& one : rwdCards) {
        GameObject& card = one->Child(0);
        card.SetLocalScale({0, 1});
        MyDoTweenUtil::Insert(seqIn, {Tween::Scale(card, {1.2f, 1}, 2 * frame), Tween::Scale(card, {0.9f, 1}, 2 * frame),
                                      Tween::Scale(card, {1.05f, 1}, 2 * frame), Tween::Scale(card, 1, frame)}, at);
        at += 2 * frame;
    }
}

void CommonRwdTip::DoRwdTipIdle() {
    Graphic& hint = Need<Graphic>(tapHint);
    hint.SetAlpha(1);
    seqIdle = Sequence(this).Append(Tween::Alpha(hint, 0.8f, 12 * frame)).Append(Tween::Alpha(hint, 1, 24 * frame)).Loops(-1);
}

void CommonRwdTip::DoAfterTap() {
    // A second tap during the closing is ignored, so the closing does not start over.
    if (backSeq.Active()) return;
    // Completing comes before the kill: should it run the call that starts the idle pulse, that
    // pulse is ended too.
    seqIn.Complete();
    seqIdle.Kill();
    GameObject& panel = Need("Content");
    backSeq = Sequence(this).Append(Tween::Scale(panel, 1.04f, 2 * frame)).Append(Tween::Scale(panel, 0, 2 * frame)).OnComplete([this] {
        // Taken out before the object is switched off, since OnDisable would otherwise hand the
        // same listeners to GiveSoon. They are called once the tip is hidden.
        ShowAnswers waiting = std::exchange(Action_AfterBackAnim, {});
        SetActive(false);
        waiting.Give();
    });
    // Called right at the tap, while the panel is still shrinking for 4 frames.
    Action_AfterTap.Give();
}

void CommonRwdTip::Stop() {
    for (Sequence* sequence : {&seqIn, &seqIdle, &backSeq}) sequence->Kill();
}

// Also when the screen around it is left: it does not come back half shown.
void CommonRwdTip::OnDisable() {
    Stop();
    SetActive(false);
    Action_AfterTap.GiveSoon();
    Action_AfterBackAnim.GiveSoon();
}

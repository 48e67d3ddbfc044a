/*
 * Shows one board for each cat level-up and lets further ones wait in line. DoShow either puts a
 * request into needShowLevelCatList or fills the board and pops it up. DoHide shrinks the board,
 * then AfterHide goes on to the next request or, with none left, closes the menu. A hold taken
 * through Wait keeps boards back as well, and the lock's callback then starts the line. `playing`
 * stays true from DoShow until AfterHide, so a request made while a board shrinks still queues.
 */
#include "game/cats/CommonCatLevelUpMenu.h"

#include "core/GameManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/cats/CatClosenessManager.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/menus/CatLevelUpAniRewardItem.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char* rewardStrip = "Buttom/AniRewardList/ItemView";
}

void CommonCatLevelUpMenu::InitData() {
    Need<Button>("BG").OnClick(this, [this] { DoHide(); });
    Need<Button>("SkipBtn").OnClick(this, [this] { OnclickSkipBtn(); });
    GOExtentionUtil::AddMusicOnGO(Object(), {FmodSoundPathConst::fmodEvent_sfx_cat_levelUp});
    SetActive(false);
    // Starts the requests that queued while a hold was out. No board has opened the menu yet, so
    // ShowNext gets true and DoOnShow runs; AfterHide passes false because the menu is already
    // open. The Ref is tested since the menu may be gone by then.
    scene_ = Lock([menu = Ref<CommonCatLevelUpMenu>(this)] {
        if (menu && !menu->playing && !menu->needShowLevelCatList.empty()) menu->ShowNext(true);
    });
}

void CommonCatLevelUpMenu::DoShow(int catID, int oldLevel, int nowLevel, bool checkState) {
    if (playing || scene_.Busy()) return needShowLevelCatList.push_back({catID, oldLevel, nowLevel});
    playing = true;
    if (checkState) DoOnShow();
    SetActive(true);
    GOExtentionUtil::PlayMusicOnGameObject(Object(), FmodSoundPathConst::fmodEvent_sfx_cat_levelUp);
    Need<SkeletonGraphic>("RewardEffect").Play(0, "Play", true);
    Need("SkipBtn").SetActive(false);
    SetCat(catID, nowLevel);
    LoadReward(catID, oldLevel, nowLevel);
    GameObject& board = Board();
    board.SetLocalScale(0);
    pop = Sequence(this);
    // From 0 through 1.2, 0.8 and 1.1 to 1.0, in 0.55 seconds altogether. SkipBtn is decided on at
    // the end, so requests that arrive during the pop count too.
    for (const auto& [to, seconds] : {std::pair{1.2f, 0.2f}, {0.8f, 0.15f}, {1.1f, 0.1f}, {1.0f, 0.1f}}) pop.Append(Tween::Scale(board, to, seconds));
    pop.OnComplete([this] { Need("SkipBtn").SetActive(!needShowLevelCatList.empty()); });
}

void CommonCatLevelUpMenu::SetCat(int catID, int nowLevel) {
    Board().Need<Text>("Title").SetText("好感度提升到" + std::to_string(nowLevel) + "级啦！");
    for (int i = 0; i < 4; ++i)
        Board().Need<Text>("InfoType_" + std::to_string(i) + "/Num").SetText(std::to_string(CatClosenessManager::GetAtkVal(catID, i, nowLevel)));
    CommonUtils::SetCatSpine(Board().Need<SkeletonGraphic>("EventBG/CatSpine"), catID, true);
}

void CommonCatLevelUpMenu::LoadReward(int catID, int oldLevel, int nowLevel) {
    for (const auto& cell : catLevelUpAniRewardItemList) cell->DoHide();
    const auto& table = Table<CatsInfoLoader>();
    std::size_t shown = 0;
    CatLevelUpAniRewardItem* lastAni = nullptr;
    // Starts above the old level: from 3 to 5 the rewards of 4 and 5 are shown, and equal levels
    // give none. `shown` rises only for kinds that get a cell, so Cell is asked for 0, 1, 2
    // without gaps.
    for (int level = oldLevel + 1; level <= nowLevel; ++level) {
        const CatInfo_DevelopInfo* gains = table.GetDevelopInfo(catID, level);
        if (!gains) continue;
        for (const CatInfo_RwdItem& reward : gains->rwdItemList) {
            const bool isAni = reward.rwdItemType == CatInfo_RwdItemType::Ani;
            if (!isAni && reward.rwdItemType != CatInfo_RwdItemType::Item) continue;
            CatLevelUpAniRewardItem& cell = Cell(shown++);
            cell.DoShow(reward);
            if (isAni) lastAni = &cell;
        }
    }
    Board().Need("Buttom/None").SetActive(shown == 0);
    CommonUtils::SetScrollRow(Board().Need<ScrollView>(rewardStrip));
    if (lastAni) lastAni->DoSelect();
    else ChangeCatSpineAni("Idle_1");
}

// Grows the list by one when index equals its size; a larger index would read past the end. Cells
// are kept for later boards, and LoadReward hides them before filling.
CatLevelUpAniRewardItem& CommonCatLevelUpMenu::Cell(std::size_t index) {
    if (index == catLevelUpAniRewardItemList.size()) {
        GameObject& strip = Board().Need(std::string(rewardStrip) + "/Viewport/Content");
        GameObject& cell = ObjectPool::Instance().SpawnUnder(strip, "/Common/CommonCatLevelUp", "CatLevelUpAniRewardItem");
        catLevelUpAniRewardItemList.emplace_back(&cell.Need<CatLevelUpAniRewardItem>());
        catLevelUpAniRewardItemList.back()->InitData(*this);
    }
    return *catLevelUpAniRewardItemList[index];
}

void CommonCatLevelUpMenu::ChangeCatSpineAni(const std::string& aniName) { Board().Need<SkeletonGraphic>("EventBG/CatSpine").Play(0, aniName, true); }

void CommonCatLevelUpMenu::DoHide() {
    if (!playing || closing.Active()) return;
    // A tap may come while the board still pops: the old tween must not drive the same scale, and
    // the shrinking starts from full size.
    pop.Kill();
    Board().SetLocalScale(1);
    closing = Sequence(this).Append(Tween::Scale(Board(), 0, 0.2f)).OnComplete([this] { AfterHide(); });
}

void CommonCatLevelUpMenu::AfterHide() {
    SetActive(false);
    playing = false;
    if (needShowLevelCatList.empty()) return DoOnHide();
    ShowNext(false);
}
void CommonCatLevelUpMenu::ShowNext(bool checkState) {
    // A copy, as pop_front destroys the element.
    const NeedShowLevelCatListData next = needShowLevelCatList.front();
    needShowLevelCatList.pop_front();
    DoShow(next.catID, next.oldLevel, next.nowLevel, checkState);
}

void CommonCatLevelUpMenu::OnclickSkipBtn() {
    CommonAnimation::DoJumpAni(Need("SkipBtn"), {this, [this] {
        // With the line emptied first, AfterHide finds nothing more to show and closes the menu.
        needShowLevelCatList.clear();
        DoHide();
    }});
}

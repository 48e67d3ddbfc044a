/*
 * Runs a page of balloon bunches in which opened tiles are popped balloons and a finished bunch
 * drops its gift. A tap spends items through a request, and its answer starts Pop, which plays the
 * animation and, after the last balloon, lets the bunch fall, shows the rewards and refreshes the
 * page. UpdateInfo may come while this is going on, so isFalling_ and the playing animation tell
 * it what to leave alone.
 */
#include "game/activity/extend/BalloonGame.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Figure.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/activity/extend/ScoreLineList.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/menus/RewardItemGO.h"
#include "ui/menus/UIConstant.h"

const BaseMiniGameActivityData& ActivityMiniGameType_1::Game() const { return Table<ActivityLoader>().allActivityMiniGameDic.at(Content<ActivityType_16>().miniGameActivityID); }
void ActivityMiniGameType_1::_InitData() {
    // Groups count from 1 and children from 0, so the first bunch is group 1.
    for (int i = 0; i < Need("GiftList").ChildCount(); ++i) Need("GiftList").Child(i).Need<ActivityMiniGameType1_GiftItem>().InitData(*this, i + 1);
    const RewardItem dart(RewardType::Item, Game().GetCostItemID(), 1);
    Need<Image>("ItemTip/Icon").SetSprite(dart.GetRwdItemSprite());
    Need<Button>("ItemTip").OnClick(this, [dart] { dart.OnClick(); });
    OnTap("Btn", [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_MinesLevel, {"11@"}); });
}
void ActivityMiniGameType_1::_UpdateText() { Need<Text>("ItemTip/Num").SetText(std::to_string(Data<ItemPlayerData>().GetItemAmount(Game().GetCostItemID()))); }
void ActivityMiniGameType_1::_UpdateInfo() {
    const auto bunches = Need("GiftList").Children();
    for (GameObject* bunch : bunches) bunch->Need<ActivityMiniGameType1_GiftItem>().UpdateInfo();
    // Judged after the bunches have updated, since they hide themselves; a falling one is still
    // active, and Pop refreshes again once it is down.
    Need("AllDone").SetActive(std::ranges::none_of(bunches, &GameObject::ActiveSelf));  // the last one may still fall
}

void ActivityMiniGameType1_GiftItem::Fields(FieldVisitor& field) {
    field("frame", frame);
    field("endFlyY", endFlyY);
}

void ActivityMiniGameType1_GiftItem::InitData(ActivityMiniGameType_1& game, int group) {
    activityMiniGameType_1 = &game;
    groupID = group;
    place_ = Object().AnchoredPosition();
    const auto nodes = Need("BallSpineList").Children();
    for (GameObject* node : nodes) node->SetActive(false);
    const auto tiles = game.Game().GetTileDataWithGroupID(group);
    for (std::size_t i = 0; i < std::min(tiles.size(), nodes.size()); ++i) {
        auto& figure = nodes[i]->Need<SkeletonGraphic>("Ball");
        figure.startSkin = "B" + std::to_string(tiles[i]->costItemNum);
        figure.Rebuild();
        // An ellipse centred at (0, 114), reaching 36 sideways and 42 up and down: (18, 135) gives
        // 0.25 + 0.25 and counts, (0, 60) gives about 1.65 and does not.
        figure.hitFilter = [](Vec2 point) {      // the balloon, not the air beside its string
            const float x = point.x / 36, y = (point.y - 114) / 42;
            return x * x + y * y < 1;
        };
        balloons_[tiles[i]->index] = nodes[i];
        nodes[i]->Need<Button>("Ball").OnClick(this, [this, tile = tiles[i]->index, node = nodes[i]] { OnClickBall(tile, *node); });
    }
    // Without tiles balloons_ is empty too, so UpdateInfo returns early and the bunch stays
    // hidden.
    if (tiles.empty()) return SetActive(false);
    const RewardItem gift = game.Game().allGroupDataDic.At(group).rewardList.front();
    Need<Image>("Gift/ItemIcon").SetSprite(gift.GetRwdItemSprite());
    Need<Button>("Gift").OnClick(this, [gift] { ShowWhatItIs(gift); });
}

void ActivityMiniGameType1_GiftItem::UpdateInfo() {
    // The tiles of a falling bunch are all open already, and a refresh would hide it in mid-air.
    if (balloons_.empty() || isFalling_) return;
    const BaseMiniGameActivityData& game = activityMiniGameType_1->Game();
    SetActive(!game.CheckGroupAllTileOpen(groupID));
    if (!Object().ActiveSelf()) return;
    DoIdleAni();
    for (const auto& [tile, node] : balloons_) {
        const bool isClosed = !Data<ActivityPlayerData>().activityMiniGameData.CheckOpenTileData(game.activityminiGameID, tile);
        auto& figure = node->Need<SkeletonGraphic>("Ball");
        // Its tile may already count as open, and the next line would then hide it before the
        // animation ends; Pop does that instead.
        if (figure.Plays("Play")) continue;      // it is just popping
        node->SetActive(isClosed);
        if (isClosed && !figure.Plays("Idle_1")) figure.Play(0, "Idle_1", true);
    }
}
void ActivityMiniGameType1_GiftItem::DoIdleAni() {
    if (idleSeq.Active()) return;
    Object().SetAnchoredPosition(place_);
    idleSeq = Sequence(this);
    // At the default 30 frames a second: half a second up, about 0.63 down and 0.6 at rest, then
    // over again.
    idleSeq.Append(Tween::MoveY(Object(), place_.y + 6, 15 / frame).With(Ease::OutCubic)).Append(Tween::MoveY(Object(), place_.y, 19 / frame)).Wait(18 / frame).Loops(-1);
}

void ActivityMiniGameType1_GiftItem::OnClickBall(int tile, GameObject& balloon) {
    const BaseMiniGameActivityData& game = activityMiniGameType_1->Game();
    const ActivityMiniGameTileData& data = game.allTileDataDic.At(tile);
    if (Data<ItemPlayerData>().GetItemAmount(data.costItemID) < data.costItemNum) return SceneManager::ShowCommonLineTip("道具数量不足");
    // Off until the answer, so that a second tap cannot spend again; failure turns it back on.
    balloon.Need<Button>("Ball").interactable = false;
    Data<ActivityPlayerData>().ReqConsumeItemOpenTile(game.activityminiGameID, tile, {this, [this, node = Ref<GameObject>(&balloon)](const Json& reply) {
        Routines::Start(this, Pop(node, RewardItemConfig::GetRwdList(reply["rwdList"])));
    }}, {this, [node = Ref<GameObject>(&balloon)](const Json&) { node->Need<Button>("Ball").interactable = true; }});
}

// The parameters are values because the routine outlives the callback that starts it.
Routine ActivityMiniGameType1_GiftItem::Pop(Ref<GameObject> balloon, std::vector<RewardItem> rewards) {
    constexpr float early = 0.85f, falling = 0.8f;
    auto& figure = balloon->Need<SkeletonGraphic>("Ball");
    const float length = figure.Length("Play");
    figure.Play(0, "Play", false);
    // Set before the first wait, as a refresh may come during it.
    isFalling_ = activityMiniGameType_1->Game().CheckGroupAllTileOpen(groupID);
    if (!isFalling_) {
        co_await Seconds(length);
        balloon->SetActive(false);
        co_return;
    }
    // Held in the routine's frame, so the centre stays busy until the rewards are up and the page
    // is refreshed.
    const Lock::Hold work = activityMiniGameType_1->Host().Menu().Work();
    co_await Seconds(length * early);
    // The sway and the fall both move Y, so one has to end first.
    idleSeq.Kill();
    Sequence(this).Append(Tween::MoveY(Object(), endFlyY, falling).With(Ease::OutCubic));
    co_await Seconds(falling);
    isFalling_ = false;
    SetActive(false);
    if (!rewards.empty()) PopUp<CommonShowRewardMenu>().DoShowAni(rewards);
    activityMiniGameType_1->UpdateInfo();
}

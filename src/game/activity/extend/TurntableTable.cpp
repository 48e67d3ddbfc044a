/*
 * Turns the disc, with a cat that runs along and speaks, and tells which tile it stops at.
 * InitData must come first, as the other methods use wheel_ unchecked, and ChangeCat must come
 * before Turn, which needs the cat's value. Turn speeds the disc up, holds it until it is stopped
 * or its time is up, then lets it run out by a distance that depends on that value. Each phase is
 * announced through onState.
 */
#include "game/activity/extend/TurntableTable.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/GameManager.h"
#include "engine/Controls.h"
#include "engine/Random.h"
#include "engine/RichText.h"
#include "engine/Time.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "ui/animation/SpineUtils.h"

void ActivityTurntableTable::Fields(FieldVisitor& field) { field("tableType", tableType); }

void ActivityTurntableTable::InitData(const TurntableActivityData& wheel, std::function<void()> onTile) {
    wheel_ = &wheel;
    for (GameObject* tile : Need("Table/ItemList").Children()) tile->Need<Button>().OnClick(this, onTile);
    Need("Speak").SetActive(false);
}

void ActivityTurntableTable::UpdateTiles(const ActivityTurntableServerData& state) {
    const bool isSpecial = tableType == TableType::special;
    const auto& sizes = isSpecial ? wheel_->specialTableTypeList : wheel_->tableTypeList;
    const auto& rewards = isSpecial ? state.specialTableList : state.normalTableList;
    const auto tiles = Need("Table/ItemList").Children();
    // Goes only as far as tiles, sizes and rewards all reach. A tile whose reward is not found
    // keeps its old look.
    for (std::size_t i = 0; i < std::min({tiles.size(), sizes.size(), rewards.size()}); ++i) {
        const TurntableRwdData* reward = wheel_->Reward(sizes[i], rewards[i].index);
        if (!reward) continue;
        const RewardLook look = reward->rewardItems.front().GetLook();
        const bool isBig = sizes[i] == TurntableTileType::Big;
        tiles[i]->Need<Image>("ItemIcon").SetSprite(look.icon);
        tiles[i]->Need("ItemIcon").SetLocalScale(isBig ? 1.3f : sizes[i] == TurntableTileType::Mid ? 1.1f : 0.9f);
        tiles[i]->Need<Text>("Num").SetText(isBig ? "" : look.count);
        tiles[i]->Need("BaskLight").SetActive(isBig);
    }
    Need<SkeletonGraphic>("Light").Play(0, "play2", false);
}

void ActivityTurntableTable::DoShow() {
    SetActive(true);
    SetState(TableStateEnum::Normal);
    Need("Table").SetRotation(0);
    Face(false);
    if (CatsInfoLoader::IsRedBean(selectCatID)) ChangeCat(selectCatID);  // has its second face since the last stop
}
void ActivityTurntableTable::SetState(TableStateEnum state) {
    // Stored before the event is raised, as the page picks its buttons by this state.
    tableStateEnum = state;
    onState.Raise();
}
void ActivityTurntableTable::Face(bool back) {
    // Taken from y, which is never mirrored, so turning the cat twice the same way does not flip
    // it back.
    const float scale = std::abs(Cat().Object().LocalScale().y);
    Cat().Object().SetLocalScale({back ? -scale : scale, scale});
}

void ActivityTurntableTable::ChangeCat(int catID) {
    constexpr int present = -1;
    selectCatID = catID;
    // Kept for Turn, so a change in the cat's value counts only after another call of this method.
    checkVal = Table<CatsInfoLoader>().GetAtkVal(catID, wheel_->CheckType, present);
    CommonUtils::SetCatSpine(Cat(), catID, true);
    Cat().Play(0, "Idle_1", true);
}

void ActivityTurntableTable::DoSpeak(std::string word) {
    GameObject& bubble = Need("Speak");
    Need<Text>("Speak/Word").SetText(word.empty() ? wheel_->GetCatSpeakWordWithVal(selectCatID) : std::move(word));
    // Ends the earlier speech first, or its remaining steps would go on scaling the bubble and
    // hide it under the new words.
    speech_.Kill();
    bubble.SetActive(true);
    bubble.SetLocalScale(0);
    speech_ = Sequence(this);
    const float stays = std::max(1.5f, RichText::SecondsToRead(Need<Text>("Speak/Word").GetText()));
    for (const auto& [scale, seconds] : {std::pair(1.2f, 0.15f), {0.9f, 0.15f}, {1.1f, 0.1f}, {1.0f, 0.1f}, {1.0f, stays}, {0.0f, 0.2f}}) speech_.Append(Tween::Scale(bubble, scale, seconds));
    speech_.OnComplete([&bubble] { bubble.SetActive(false); });
}

// Tile 0 lies under the pointer at an angle of 0, the next one a tenth of a turn on.
int ActivityTurntableTable::GetIndex(float angle) {
    constexpr float turn = 360, tile = 36;
    // Brings any angle into 0 to 360, negative ones too: -36 becomes 324, and (324 + 18) / 36
    // gives tile 9. For 350 the division gives 10, which the remainder turns back into tile 0.
    const float normal = angle - std::floor(angle / turn) * turn;
    return static_cast<int>((normal + tile / 2) / tile) % 10;
}

Task<int> ActivityTurntableTable::Turn() {
    constexpr float maxRollSpeed = 200, tile = 36;         // degrees, and in a second
    GameObject& disc = Need("Table");
    Need<SkeletonGraphic>("Light").Play(0, "play1", true);
    Cat().Play(0, "Walk", true);
    isStopped_ = false;
    SetState(TableStateEnum::StartRoll);
    const float addTime = Random::Range(1.5f, 2.0f);
    std::size_t line = 0;
    // The run-up is always finished, even if autoRollTime is shorter. That time counts from the
    // start, run-up included.
    for (float passed = 0; tableStateEnum == TableStateEnum::StartRoll || (!isStopped_ && passed < wheel_->autoRollTime);) {
        co_await NextFrame();
        passed += Time::Delta();
        // Speed grows evenly during the run-up: with an addTime of 2, it is 100 degrees a second
        // after one second.
        disc.SetRotation(disc.Rotation() - maxRollSpeed * std::min(1.0f, passed / addTime) * Time::Delta());
        if (tableStateEnum == TableStateEnum::StartRoll && passed >= addTime) {
            // Cleared again, so that a stop asked for during the run-up does not count.
            isStopped_ = false;
            Cat().Play(0, "Run3", true);
            SetState(TableStateEnum::Roll);
        }
        const TurntableCatSpeack* next = wheel_->GetCatSpeakTimeData(line);
        // val is the time left on the wheel: with an autoRollTime of 10, a val of 3 is spoken
        // after 7 seconds. Only the next line is looked at, so a val that is too small holds back
        // those behind it.
        if (!next || next->val < wheel_->autoRollTime - passed) continue;
        DoSpeak(next->word);
        ++line;
    }

    // The better the cat, the less it runs on: the player can aim.
    SetState(TableStateEnum::EndRoll);
    Face(true);
    if (CatsInfoLoader::IsRedBean(selectCatID)) {          // its other face
        SpineUtils::SetSkinName(Cat(), true);
        Cat().Rebuild();
        CommonUtils::DoClearSpineAniState(Cat(), selectCatID);
        Cat().Play(0, "Run3", true);
    }
    const float range = Random::Range(0.0f, wheel_->turntableCheckValData.Ratio(checkVal) * 360), from = Angle();
    // 0.4 seconds for each tile passed. A range of 100 covers two whole tiles, so (2 + 2) * 0.4 =
    // 1.6 seconds for 100 + 72 = 172 degrees.
    const float downSpeedTime = (std::floor(range / tile) + 2) * 0.4f;
    for (float passed = 0; passed < downSpeedTime;) {
        co_await NextFrame();
        passed += Time::Delta();
        // The sine starts fast and slows to a halt. The cap at 1 makes the last frame land exactly
        // on the drawn distance, however long that frame was.
        disc.SetRotation(from - (range + 2 * tile) * std::sin(std::min(1.0f, passed / downSpeedTime) * std::numbers::pi_v<float> / 2));
    }
    Need<SkeletonGraphic>("Light").Play(0, "play2", false);
    Cat().Play(0, "Idle_1", true);
    Face(false);
    SetState(TableStateEnum::Normal);
    co_return GetIndex(Angle());
}

/*
 * Runs the game of stopping a marker on a bar, and hands over the prize when it is won. Play sets
 * the scene, draws the zones once and loops: Stop waits for a tap and gives a value, SliderZones
 * judges it, CatchProgress adds the result up, and Throw shows what came of it. Once the progress
 * says caught, Win asks for the prize and shows it. The routines share the grid, which InitData
 * has to set before Play, the chest's story and the tap flag.
 */
#include "game/collect/screen/SliderGame.h"

#include <algorithm>
#include <cmath>

#include "core/GameManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/CommonWelcomeCat.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/chest/ChestEventData.h"
#include "game/collect/chest/ChestEventMenuManager.h"
#include "game/collect/chest/CommonOpenChest.h"
#include "game/collect/screen/NewUICollectGrid.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/tables/CommonDataLoader.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/MyButton.h"

namespace {
constexpr float hidden = 132, small = 0.8f;         // the cat behind its bush
constexpr Color unknownTone = Color::Hex(0x8a6a58);
// One column for each level from 1 to 7. A width has to stay larger than the middle in its column,
// as 50 is than 20, because Draw needs room to place the middle inside the zone.
constexpr int widths[] = {60, 50, 40, 30, 20, 10, 5}, middles[] = {30, 20, 10, 8, 7, 5, 1}, near[] = {5, 4, 4, 3, 3, 2, 2}, nearMiddle[] = {3, 3, 2, 3, 2, 2, 1};
// A story names its title by its place in this list, counted from 1, so moving an entry renames
// the chests of stories.
const char* chestTitles[] = {"会脸红的宝箱", "胖乎乎的宝箱", "打呼噜的宝箱", "香喷喷的宝箱", "咔哒响的宝箱", "湿漉漉的宝箱", "暖烘烘的宝箱", "落了灰的宝箱", "爱学舌的宝箱", "发了芽的宝箱", "冻得发抖的宝箱", "一闪一闪的宝箱", "轻飘飘的宝箱", "刚报到的宝箱", "烫手的宝箱", "照镜子的宝箱", "弯着腰的宝箱"};
void Sound(const std::string& name) { FMODSoundPlayer::JustPlayOneShot("event:/" + name); }
}  // namespace

std::string MapAimAward::Words() const {
    if (kind != RewardType::CatPiece) {
        const Item* item = Table<AdvBonusLoader>().Find(aimId);
        return item ? "哇！获得了<color=#d84a33>" + item->name + "</color>，可以用于<color=#3d7ca0>" + CommonDataLoader::GetLanguageContent(item->useContentKey) + "</color>。" : "";
    }
    // For a cat the player already has, the count is set to what is needed, whatever the pieces
    // say, so the text tells that all is collected. Otherwise 7 of 10 pieces leave 3 to find.
    const int id = std::atoi(aimId.c_str()), need = Data<PlayerCatsData>().GetNeedPiecesCount(id), have = Data<PlayerCatsData>().CheckCat(id) ? need : Data<PlayerCatsData>().GetPiecesCount(id);
    const auto* info = Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(id);
    if (!info) return "";
    const std::string name = "<color=#0e7d9d>" + info->name + "</color>";
    if (have >= need) return name + "的线索已经收集齐啦！";
    return "已经收集到" + name + "的线索啦！还差<color=#0e7d9d>" + std::to_string(need - have) + "</color>条线索，就能找到" + (info->isMale ? "他" : "她") + "了~";
}

SliderZones SliderZones::Draw(int level, int extraLevel) {
    const auto at = [](const int(&table)[7], int index) { return table[std::clamp(index, 1, 7) - 1]; };
    SliderZones zones{at(widths, level), at(middles, level), 0, 0, at(near, extraLevel), at(nearMiddle, extraLevel)};
    constexpr int first = 5, last = 95;
    // The zone keeps clear of both ends of the bar, where the marker turns. A width of 50 starts
    // no lower than 5 and no higher than 45, so it ends by 95.
    zones.SuccessMinValue = Random::Range(first, last - zones.SuccessRange);
    zones.SSuccessMinValue = Random::Range(zones.SuccessMinValue, zones.SuccessMinValue + zones.SuccessRange - zones.SSuccessRange);
    return zones;
}
int SliderZones::Help(int value) const {
    // Moves a value within the allowance before the start or after the end to just inside the
    // range, and tells whether it did. A range of 1 has no second value, so there the start is the
    // target.
    const auto pull = [value](int from, int range, int allowance, int& to) {
        const int end = from + range;
        if (value >= from - allowance && value <= from) to = from + (range > 1 ? 1 : 0);
        else if (value >= end && value <= end + allowance) to = end - 1;
        else return false;
        return true;
    };
    int to = value;
    // The middle is tried first, so a near miss of it beats the plain hit it would be. With the
    // zone from 20 to 70, the middle from 40 to 60 and allowances of 5 and 3, 38 becomes 41 and
    // judges 3, 72 becomes 69 and judges 1, and 76 stays a miss.
    if (!pull(SSuccessMinValue, SSuccessRange, ssCheckRange, to)) pull(SuccessMinValue, SuccessRange, sCheckRange, to);
    return to;
}
int SliderZones::Judge(int value) const {
    // The ends are exclusive, and the middle is asked first because it lies inside the zone. A
    // miss is -1 and not 0, so that adding it to the progress takes a step back.
    if (value >= SSuccessMinValue && value < SSuccessMinValue + SSuccessRange) return 3;
    return value >= SuccessMinValue && value < SuccessMinValue + SuccessRange ? 1 : -1;
}

// Zero is reached only by a miss after one hit. Hit, miss, hit, miss runs 1, 0, 1, 0: the first
// fall leaves backToOriginCount at 1, the second brings it to 0 and the status to -1, which ends
// the game. A miss with no hit before it gives -1 at once.
void CatchProgress::Add(int result) {
    CurrentStatus += result;
    if (CurrentStatus == 0 && --backToOriginCount == 0) CurrentStatus = -1;
}

void SliderGame::InitData(NewUICollectGrid& grid) {
    grid_ = &grid;
    Need<Button>("Feed").OnClick(this, [this] { isTapped_ = true; });
    Need<CommonOpenChest>("CommonOpenChest").InitData();
}
void SliderGame::Describe(const std::string& text) { Need<Text>("Board/Description").SetText(text); }

Routine SliderGame::Play(bool isGuided) {
    const MapAimAward& award = grid_->chestReward;
    const bool isCat = award.IsCat();
    const std::string invitation = isCat ? "选择一个合适的时机丢出食物。" : "选择一个合适的时机开锁。";
    // Held in a local, so the mode lasts through every wait below and ends with the routine.
    const Lock::Hold highlight = FmodSoundManager::GetInstance().IntoHighlightMode();
    Sound("CollectGame/SliderGame/findCat");
    Object().SetActive(true);
    Need("Button").SetActive(false);
    for (const char* now : {"Feed", "Board", "Slider"}) Need(now).SetActive(true);
    for (const char* seen : {"Board/Cat", "Board/Bush"}) Need(seen).SetActive(isCat);
    Need("Board/Chest").SetActive(!isCat);
    Need("Board/Food").SetActive(false);
    Need<Image>("Board/Window/BG").SetSprite(Pictures::Find("CollectBG/" + std::to_string(grid_->BoardMap().levelBG)));
    Need<Text>("Feed/Text").SetText(isCat ? "丢出食物" : "开锁");
    Need<MyButton>("Feed").atPress = !isCat || CollectGamePlayerData::chooseCollectGameLevel.collectLevel > 1;  // a chapter begins at leisure
    const auto& stories = Table<ChestEventLoader>();
    const int next = isCat ? -1 : Data<ChestEventPlayerData>().GetNowEventID();
    story_ = stories.CheckEventUnlock(next) ? stories.GetChestEventData(next) : nullptr;  // asked once a chest
    const int title = story_ && story_->chestTitle ? story_->chestTitle - 1 : Random::Range(0, static_cast<int>(std::size(chestTitles)));
    Need<Text>("Board/Title/Text").SetText(isCat ? "有只猫在偷看你" : chestTitles[title]);
    Describe(invitation);
    CommonAnimation::DoShowEx(Need("Board"));
    if (isCat) {
        auto& cat = Need<SkeletonGraphic>("Board/Cat");
        CommonUtils::SetCatSpine(cat, std::atoi(award.aimId.c_str()), false);
        cat.Play(0, "Idle_1", true);
        CommonUtils::SetUnknownCat(cat, unknownTone);    // until it comes closer
        cat.Object().SetAnchoredPosition({0, hidden});
        cat.Object().SetLocalScale(small);
        Need("Board/Bush").SetSiblingIndex(cat.Object().SiblingIndex() + 1);
    } else {
        auto& chest = Need<SkeletonGraphic>("Board/Chest");
        chest.startSkin = story_ && story_->chestSkin ? "C_" + std::to_string(story_->chestSkin) : "default";
        chest.Rebuild();
        chest.Play(0, "Closed", true);
    }
    co_await Seconds(0.5f);

    CatchProgress progress;
    const SliderZones zones = SliderZones::Draw(grid_->Map().collectGameSliderLevel, grid_->Map().collectGameExtraSliderLevel);
    while (!progress.IsCaught() && !progress.IsLost()) {
        const int value = co_await Stop(zones, isGuided);
        const int result = zones.Judge(value);
        Sound(result == 3 ? "CollectGame/SliderGame/perfectSound" : result == 1 ? "Common/ding" : "Common/commonBiu");
        if (result == 3) Data<AchievementPlayerData>().ReqUpdateAchievement(AchievementType::Level, 23, 1, &GameManager::GetInstance());
        // Comes before Throw, which has to know whether this hit was the last one needed.
        progress.Add(result);
        co_await Throw(result > 0, progress.IsCaught());
        if (!progress.IsCaught() && !progress.IsLost()) Describe(invitation);
    }
    Need("Feed").SetActive(false);
    if (progress.IsCaught()) {
        co_await Win();
    } else {
        Describe(isCat ? "猫猫逃跑了……" : "锁芯卡住了……");
        grid_->Cats().PlayAll("emo_sad", "emo_happy");
        co_await Seconds(1.6f);
    }
    Object().SetActive(false);
}

// Sweeps the marker until the tap and gives the whole number that counts. The zones are taken by
// reference through many frames, so the caller has to keep them while it waits, as Play does. A
// guided stop gives the centre of the middle part: a start of 40 and a width of 20 make 50.
Task<int> SliderGame::Stop(const SliderZones& zones, bool isGuided) {
    constexpr float speed = 105;                          // a second
    GameObject &bar = Need("Slider"), &marker = bar.Need("Marker");
    const float width = bar.Size().x / 100;
    const auto place = [&](const char* name, int from, int range) {
        GameObject& zone = bar.Need(name);
        zone.SetSizeDelta({width * static_cast<float>(range), zone.SizeDelta().y});
        zone.SetAnchoredPosition({width * static_cast<float>(from), 0});
    };
    place("Success", zones.SuccessMinValue, zones.SuccessRange);
    place("SuperS", zones.SSuccessMinValue, zones.SSuccessRange);
    isTapped_ = false;
    Need<Button>("Feed").interactable = true;
    const float best = static_cast<float>(zones.SSuccessMinValue) + static_cast<float>(zones.SSuccessRange) / 2;
    float value = 0, way = 1;
    const auto rests = [&] { return isGuided && way < 0 && value <= best; };  // on its way back the marker waits there for the player
    // A guided tap made too early is kept, and takes effect when the marker has come to rest.
    while (!isTapped_ || (isGuided && !rests())) {
        if (!rests()) value += way * speed * Time::Delta();
        if (value >= 100 || value <= 0) {
            // Without the clamp a slow frame could leave the marker at 103, and the next step, to
            // 101, would turn it round again while still past the end.
            value = std::clamp(value, 0.0f, 100.0f);
            way = -way;
        }
        marker.SetAnchoredPosition({width * value, 0});
        co_await NextFrame();
    }
    Need<Button>("Feed").interactable = false;
    // Cutting off the fraction fits the exclusive ends of the zones: 59.9 counts as 59 and is
    // still inside a middle from 40 to 60.
    const int stopped = static_cast<int>(isGuided ? best : value), helped = isGuided ? stopped : zones.Help(stopped);
    if (helped != stopped) {                              // a near miss: the magnifier has seen it
        Sound("CollectGame/SliderGame/magnifierSuccess");
        GameObject& lens = bar.Need("Lens");
        lens.SetActive(true);
        lens.SetAnchoredPosition({width * value, 0});
        Sequence(this).Append(Tween::MoveX(marker, width * (static_cast<float>(helped) + 0.5f), 0.4f)).Join(Tween::MoveX(lens, width * static_cast<float>(helped), 0.4f));
        co_await Seconds(0.7f);
        lens.SetActive(false);
    }
    co_return helped;
}

Routine SliderGame::Throw(bool isHit, bool isCaught) {
    GameObject& board = Need("Board");
    Sequence(&board).Append(Tween::Scale(board, isHit ? 0.9f : 1.1f, 0.15f)).Append(Tween::Scale(board, 1.04f, 0.2f)).Append(Tween::Scale(board, 1, 0.1f));
    if (!grid_->chestReward.IsCat()) {
        Describe(isCaught ? "\"我想开了～\"" : isHit ? "宝箱为你芯动……" : "无礼的人类！");
        auto& chest = Need<SkeletonGraphic>("Board/Chest");
        chest.Play(0, isCaught ? "Win" : isHit ? "Good" : "Bad", false);
        if (!isCaught) chest.Queue(0, "Closed", true);
        Sound("CollectGame/SliderGame/chestJump");
        co_await Seconds(1);
        co_return;
    }
    GameObject& food = Need("Board/Food");
    auto& cat = Need<SkeletonGraphic>("Board/Cat");
    food.SetActive(true);
    food.SetAnchoredPosition({0, 40});
    Sequence(&food).Append(Tween::Jump(food, isHit ? Vec2{46, -30} : Vec2{-80, 30}, 150, 1, 0.6f)).Join(Tween::RotateBy(food, -360, 0.6f));
    co_await Seconds(0.6f);
    if (isHit) {
        Describe("猫猫在向你靠近……");
        Need("Board/Bush").SetSiblingIndex(cat.Object().SiblingIndex());  // it steps out
        // The cat comes from a height of 132 and grows on the way: to 108 and full size after a
        // hit, to 84 and 1.25 when caught.
        const float y = isCaught ? 84.0f : 108.0f;
        cat.Play(0, "Walk", true);
        Sequence(&cat.Object()).Append(Tween::MoveY(cat.Object(), y, 0.9f)).Join(Tween::Scale(cat.Object(), isCaught ? 1.25f : 1, 0.9f)).Join(Tween::Value(&cat, 1, isCaught ? 0 : 0.5f, 0.9f, [&cat](float unknown) { CommonUtils::SetUnknownCat(cat, unknownTone, unknown); }));
        co_await Seconds(0.9f);
        const auto* info = Table<CatsInfoLoader>().GetBaseInfo(std::atoi(grid_->chestReward.aimId.c_str()));
        Sound(info && info->isMale ? "CollectGame/SliderGame/catHurt_0" : "CollectGame/SliderGame/catHurt_1");
        cat.Play(0, isCaught ? "emo_happy" : "Idle_1", true);
        co_await Seconds(0.5f);
    } else {
        Describe("猫猫看起来有些生气！");
        cat.Play(0, "Attacked_3", false);
        cat.Queue(0, "Idle_1", true);
        co_await Seconds(0.9f);
        // A miss undoes the approach and takes the cat back to where Play put it. The full tone
        // returns only at the end of the way.
        Sequence(&cat.Object()).Append(Tween::MoveY(cat.Object(), hidden, 0.5f)).Join(Tween::Scale(cat.Object(), small, 0.5f)).AppendCall([this, &cat] {
            CommonUtils::SetUnknownCat(cat, unknownTone);
            Need("Board/Bush").SetSiblingIndex(cat.Object().SiblingIndex() + 1);
        });
        co_await Seconds(0.5f);
    }
    food.SetActive(false);
}

// The prize is the player's once the server says so.
Routine SliderGame::Win() {
    // A copy, so the prize shown stays the one that was asked for through all the waits below.
    const MapAimAward award = grid_->chestReward;
    const int cat = std::atoi(award.aimId.c_str());
    LevelResult& result = grid_->Result();
    result.Catch(*grid_, award);
    // Nothing is booked or shown before the answer. Without a prize the routine ends early, and
    // the grid's cats and pieces stay as they were.
    co_await Until([&result] { return result.IsAnswered(); });
    if (!result.HasPrize()) {
        Describe("信号不好，它悄悄溜走了……");
        co_await Seconds(1.5f);
        co_return;
    }
    // Shared with the callbacks, so the flag is still there for one that comes late. It serves two
    // waits and is set back after the story, or the second wait would be over at once.
    const auto seen = std::make_shared<bool>(false);
    for (const char* over : {"Board", "Slider"}) Need(over).SetActive(false);
    if (story_) {
        Need<ChestEventMenuManager>("ChestEventMenu").ShowMenu(*story_, [seen] { *seen = true; });
        co_await Until([seen] { return *seen; });
        *seen = false;
        Data<ChestEventPlayerData>().ReqChangeChestEvent(&GameManager::GetInstance());
    }
    if (award.IsCat()) {
        grid_->CatchAimCat = true;
        PopUp<CommonWelcomeCat>().DoLotteryWelcom(cat, true, this, [seen] { *seen = true; });
    } else {
        if (award.kind == RewardType::CatPiece) grid_->CollectedCatPieces[cat] += award.aimNum;
        Need<CommonOpenChest>("CommonOpenChest").DoSuccessEffect(award.aimId, award.kind != RewardType::CatPiece, award.Words(), story_, this, nullptr, [seen] { *seen = true; });
    }
    co_await Until([seen] { return *seen; });
}

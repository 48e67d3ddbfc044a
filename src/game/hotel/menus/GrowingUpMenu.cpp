/*
 * Plays a cat's meal whose result is settled before the first picture moves. DoOnEntering takes or
 * draws a MealOutcome, then PlayMeal runs through the cards, the eating with its rising hearts,
 * and the closing words. The scene only displays the outcome. What it means for the cat is saved
 * by Quit, which both ways of closing call and which uses cat_ to do it once per meal. If the cat
 * became fat, DoExit shows a note first and leaves at the next call.
 */
#include "game/hotel/menus/GrowingUpMenu.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "game/building/IndoorManager.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/hotel/hall/IndoorSpawn.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/GOExtentionUtil.h"

namespace {
constexpr const char* eatSound = "event:/Indoor/Feed/catEat";
}  // namespace

MealOutcome MealOutcome::Draw(const FoodProductItem& food, const CatInfo_BaseInfo& cat) {
    constexpr float least = 0.05f, superPercent = 0.1f;
    MealOutcome meal;
    const int level = static_cast<int>(food.level);
    meal.isfavoriteFlavorType = food.fpType == cat.favoriteFlavor;
    // A favourite flavour starts at one half and moves by a tenth for each level between food and
    // cat: food 4 for a cat of 2 gives 0.7, food 1 for a cat of 6 is raised from 0 to 0.05. Other
    // flavours stay at 0.05.
    meal.successPercent = meal.isfavoriteFlavorType ? std::clamp(0.5f + 0.1f * static_cast<float>(level - static_cast<int>(cat.level)), least, 1.0f) : least;
    meal.isSuccess = meal.successPercent >= 1 || CommonUtils::IsSuccessWithPercent(meal.successPercent);
    // A refused meal leaves with both gains at 0.
    if (!meal.isSuccess) return meal;
    // Food of level 2 has its middle from 21 to 40 and a spread of 4, so a middle of 30 gives a
    // gain from 26 to 34. At level 1 the lower end can fall to -1, hence the floor of 1 below.
    const int middle = Random::Range(20 * level - 19, 20 * level + 1), spread = 2 * level;
    const int gain = Random::Range(std::max(middle - spread, 1), middle + spread + 1);
    // Another flavour brings half, rounded down, but at least 1.
    meal.addLoveNum = meal.isfavoriteFlavorType ? gain : std::max(gain / 2, 1);
    if (meal.isfavoriteFlavorType && CommonUtils::IsSuccessWithPercent(superPercent))
        meal.superAddLoveNum = std::max(static_cast<int>(std::lround(static_cast<float>(gain) / 5)), 1);
    return meal;
}

SkeletonGraphic& GrowingUpMenu::Cat() const { return Need<SkeletonGraphic>("Foster/ShowEffect/Cat"); }
void GrowingUpMenu::Say(const std::string& text) { Need<Text>("Foster/Describe/Text").SetText(text); }

void GrowingUpMenu::InitData() { GOExtentionUtil::AddMusicOnGO(Object(), {eatSound}); }
void GrowingUpMenu::DoOnEntering(const Args& args) {
    // The exchange empties the shared choice, so one choice of food serves one opening.
    const auto* food = Table<AdvBonusLoader>().GetItem<FoodProductItem>(std::exchange(IndoorManager::CurFoodToFeed, ""));
    const auto* cat = Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(IndoorManager::CatToInviteOrFeed);
    // This comes before cat_ is set, so Quit finds no meal to save.
    if (!food || !cat) return DoExit();
    cat_ = IndoorManager::CatToInviteOrFeed;
    // Args are either empty, and the meal is drawn here, or hold both an outcome at 0 and a hold
    // at 1.
    meal_ = args.empty() ? MealOutcome::Draw(*food, *cat) : *Arg<MealOutcome>(args, 0);
    levels_ = args.empty() ? nullptr : *Arg<Lock::Hold>(args, 1);
    nowLoveAddNum = 0;
    for (const char* later : {"UpgradePanel", "Foster/Gain", "Foster/Tip"}) Need(later).SetActive(false);
    for (GameObject* card : Need("Foster/ShowEffect/FMList").Children()) card->SetActive(false);
    for (const char* now : {"Foster", "Foster/Plate"}) Need(now).SetActive(true);
    CommonUtils::SetCatSpine(Cat(), cat_, true);
    Need<Image>("Foster/Plate/Food").SetSprite(ItemPictures::GetAdvBonusSpriteById(food->itemID));
    const std::string& given = Data<PlayerCatsData>().GetCatTempData(cat_).catName;
    Need<Text>("Foster/Name/Name").SetText(given.empty() ? cat->name : given);
    Routines::Start(Showing(), PlayMeal());
}

// --- the scene ---

Routine GrowingUpMenu::PlayMeal() {
    const auto work = Work();
    Say("猫咪在犹豫....");
    Cat().Play(0, "Idle_2", true);
    co_await Seconds(0.4f);                        // the board has come
    const float picked = DealCards();
    // The words come one second before the picked card ends. Its delay and rest alone make 1.6
    // seconds or more, so the wait stays above zero.
    co_await Seconds(picked - 1);
    Say("猫咪决定了!");
    co_await Seconds(1);
    if (meal_.isSuccess) co_await Eat();
    SetEndState();
}

float GrowingUpMenu::DealCards() {
    const auto cards = Need("Foster/ShowEffect/FMList").Children();
    const float chance = meal_.successPercent;
    const int count = static_cast<int>(cards.size()), rounded = static_cast<int>(std::lround(chance * static_cast<float>(count)));
    // Below certainty at least one good and one bad card are dealt, which needs two cards or more.
    // With 8 cards, 0.05 rounds to 0 and is raised to 1, while 0.7 gives 6.
    const int good = chance < 1 ? std::clamp(rounded, 1, count - 1) : count;  // what may happen has a card
    std::vector<int> kinds(cards.size(), 0);
    std::fill_n(kinds.begin(), good, 1);
    CommonUtils::MyShuffleList(kinds);
    // How many cards of the right kind go by before the picked one. The draw must stay below the
    // number of such cards, or none would be picked.
    int toPass = Random::Range(0, meal_.isSuccess ? good : count - good);
    float end = 0;
    for (std::size_t i = 0; i < cards.size(); ++i) {
        // The count drops only at cards that match the outcome. From 1, the first match passes and
        // the second is picked; after that it is negative and picks no more.
        const bool picked = (kinds[i] == 1) == meal_.isSuccess && toPass-- == 0;
        const float delay = Random::Range(0.1f, 0.7f), rest = picked ? 1.5f : 1.0f;
        const std::string kind = kinds[i] ? "Yes_" : "No_", last = kind + (picked ? "End_1" : "Disappear_1");
        auto& card = cards[i]->Need<SkeletonGraphic>();
        if (picked) end = delay + card.Length(kind + "Start_1") + rest + card.Length(last);
        Sequence(Showing()).Wait(delay).AppendCall([&card, start = kind + "Start_1", last, rest] {
            card.Object().SetActive(true);
            card.Rebuild();
            card.Play(0, start, false);
            card.Queue(0, last, false, rest);
        });
    }
    return end;
}

Routine GrowingUpMenu::Eat() {
    Say("“看着好好吃呀~”");
    Need("Foster/Plate").SetActive(false);         // it eats from its own bowl
    Need("Foster/Gain").SetActive(meal_.addLoveNum > 0);
    Need<Text>("Foster/Gain/Val").SetText("+0");
    Cat().Play(0, "Eat_2", true);
    auto& sound = Need<FMODSoundPlayer>("");
    sound.PlaySound(eatSound);
    constexpr float interval = 0.15f;
    const int hearts = std::min(meal_.addLoveNum, 10);
    co_await DoLoveRollAni(hearts, interval, meal_.addLoveNum);
    // Waits out what the hearts left of one pass of the animation: 10 hearts take 1.5 seconds, so
    // a pass of 4 leaves 2.5. A shorter pass adds no wait.
    co_await Seconds(std::max(Cat().Length("Eat_2") - interval * static_cast<float>(hearts), 0.0f));
    sound.StopSound(eatSound);
    if (!meal_.superAddLoveNum) co_return;
    Cat().Play(0, "emo_star", true);
    co_await Seconds(0.5f);
    Say("猫咪的眼神变得更加犀利了！");
    co_await DoLoveRollAni(std::min(meal_.superAddLoveNum, 5), 0.1f, meal_.superAddLoveNum);
    co_await Seconds(0.8f);                        // to be read
}

// Hearts rise, and each counts for its part of the gain; the last one brings what is left.
Routine GrowingUpMenu::DoLoveRollAni(int count, float interval, int gain) {
    // The second roll of a meal goes on from where the first one stopped.
    const int before = nowLoveAddNum;
    for (int i = 1; i <= count; ++i) {
        if (GameObject* heart = Templates::Instantiate("Feed/LoveIcon", &Need("Foster/UpSpawn"))) {
            heart->SetAnchoredPosition({Random::Range(-40.0f, 40.0f), 0});
            Sequence(heart).Append(Tween::MoveBy(*heart, {0, 90}, 0.6f).With(Ease::OutQuad)).OnComplete([heart] { heart->Destroy(); });
        }
        co_await Seconds(interval);
        // Whole division loses a remainder, which the last heart makes up: a gain of 23 over 10
        // hearts counts 2, 4 and so on to 18, then 23.
        nowLoveAddNum = before + (i == count ? gain : gain / count * i);
        Need<Text>("Foster/Gain/Val").SetText("+" + std::to_string(nowLoveAddNum));
    }
}

void GrowingUpMenu::SetEndState() {
    const char* good = meal_.isfavoriteFlavorType ? "哇！真是出人意料的效果！" : "只吃了一部分，对味道不太满意的样子...";
    Say(!meal_.isSuccess ? "“我不喜欢这个...”" : nowLoveAddNum > 0 ? good + ("\n好感度+" + std::to_string(nowLoveAddNum)) : good);
    if (!meal_.isSuccess) Cat().Play(0, "Attack_Ready", true);
    Need("Foster/Tip").SetActive(true);
}

// --- the end ---

void GrowingUpMenu::DoExit() {
    // Quit must run first, since it finds out whether there is a note to show.
    Quit();
    if (std::exchange(_becameFat, false)) return ShowFatNote();
    UIBase::DoExit();
}
void GrowingUpMenu::DoOnExiting() {
    Quit();
    // Cleared after Quit, which may just have set it; otherwise the next meal would end with this
    // cat's note.
    _becameFat = false;
    Need<FMODSoundPlayer>("").StopSound(eatSound);
}
void GrowingUpMenu::Quit() {
    // Lets go of the boards even when no meal is left to save.
    levels_.reset();
    if (!cat_) return;
    // Relies on meal_ and not on the scene, so a meal closed halfway still counts.
    if (meal_.isSuccess) SaveCatImprovement();
    cat_ = 0;
}
void GrowingUpMenu::SaveCatImprovement() {
    _becameFat = Data<PlayerCatsData>().CountGoodMeal(cat_);
    if (_becameFat) {
        // The panel is filled now, while cat_ is still known; Quit sets it to 0 right afterwards.
        CommonUtils::SetCatSpine(Need<SkeletonGraphic>("UpgradePanel/Cat"), cat_, true);
        Need<Text>("UpgradePanel/Text").SetText("咦?!" + Need<Text>("Foster/Name/Name").text + "吃太多了!...竟然...还有点可爱?");
        IndoorManager::ShowFatCat(cat_);
    }
}
void GrowingUpMenu::ShowFatNote() {
    Need("Foster").SetActive(false);
    Need("UpgradePanel").SetActive(true);
    Need<SkeletonGraphic>("UpgradePanel/Cat").Play(0, "Idle_2", true);          // standing, its belly shows
}

/*
 * Draws one round of the memory game as plain data, without touching a node. Draw splits ten
 * places between cats on the ground, flying cats, guests and items and fills stageObj and
 * flyCatList. Then InitPosList scatters and sorts what stands on the street, and SetQuestion picks
 * a question with its amount and answers. The order matters: positions and the count need the
 * finished lists. Cats on the ground are drawn without those that can fly, so no cat is in the
 * street and in the air at once.
 */
#include "game/hub/MemoryRound.h"

#include <algorithm>
#include <cmath>

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/guests/CustomLoader.h"
#include "game/items/AdvBonusLoader.h"

namespace {
// How likely each kind is among the others, and how many there may be.
struct Share {
    int rate, maxInstance;
};
constexpr Share cats{6, MemoryRound::charaAmount}, customs{3, 4}, items{3, 4}, flyCats{2, 2};
constexpr int lowRate = 3, highRate = 2, minLow = 2, minHigh = 1, maxTypes = 2;
constexpr Rect area{-610, -150, 1220, 150};              // of the street, around its middle
constexpr Vec2 grid{152, 75};                             // so far apart that nobody hides another
constexpr float seenLast = 400;                           // beyond this the street comes into sight when its walkers to the right have left it

// Weighs rate against other: Chance(2, 5) holds in 2 of 7 cases.
bool Chance(int rate, int other) { return Random::Range(0, rate + other) < rate; }

std::vector<int> WalkingCats(std::initializer_list<CommonLevel> levels) {
    std::vector<int> found;
    for (const CommonLevel level : levels) std::ranges::copy(Table<CatsInfoLoader>().GetAllCatList_InLevel(level), std::back_inserter(found));
    for (const int flying : CatsInfoLoader::GetAllCatList_Flyable()) std::erase(found, flying);
    CommonUtils::MyShuffleList(found);
    return found;
}
// The list must not be empty. Taking from the end of a shuffled list uses up each entry once, in
// random order.
int Take(std::vector<int>& from) {
    const int last = from.back();
    from.pop_back();
    return last;
}
}  // namespace

MemoryRound MemoryRound::Draw() {
    MemoryRound round;
    int customAmount = 0, itemAmount = 0, flying = 0;
    for (int i = 0; i < charaAmount; ++i) {
        const int k = Random::Range(0, cats.rate + customs.rate + items.rate);
        // A draw beyond its limit changes no counter and so becomes a cat on the ground, as does a
        // cat that misses its 2 in 7 chance to fly. The sum stays ten: with 1 flying, 3 guests and
        // 2 items, 4 cats are left for the ground.
        if (k < cats.rate) flying += flying < flyCats.maxInstance && Chance(flyCats.rate, lowRate + highRate);
        else if (k < cats.rate + customs.rate) customAmount += customAmount < customs.maxInstance;
        else itemAmount += itemAmount < items.maxInstance;
    }
    std::vector<int> flyable = CatsInfoLoader::GetAllCatList_Flyable();
    CommonUtils::MyShuffleList(flyable);
    for (int i = 0; i < flying; ++i) round.flyCatList.push_back(Take(flyable));
    round.SetStageCatList(charaAmount - flying - customAmount - itemAmount);
    round.SetStageCustomList(customAmount);
    round.SetStageItemList(itemAmount);
    round.InitPosList();
    round.SetQuestion();
    return round;
}

// Each of them once; all walk, or do the one other thing of this round.
void MemoryRound::SetStageCatList(int catAmount) {
    std::vector<int> low = WalkingCats({CommonLevel::D, CommonLevel::C}), high = WalkingCats({CommonLevel::R, CommonLevel::S});
    const AniState other = Chance(1, 1) ? AniState::rest : AniState::lie;
    for (int i = 0; i < catAmount; ++i) {
        // The first two cats are of low level, the third is of high level, and from the fourth on
        // high comes in 2 of 5 cases. If the wanted list is empty, the other one serves.
        const bool isHigh = i >= minLow && (i < minLow + minHigh || Chance(highRate, lowRate));
        std::vector<int>& from = low.empty() || (isHigh && !high.empty()) ? high : low;
        stageObj.push_back({StageObj::Kind::Cat, std::to_string(Take(from)), Chance(1, 1), Chance(1, 1) ? AniState::walk : other});
    }
}
void MemoryRound::SetStageCustomList(int customAmount) {
    std::vector<int> types;
    for (const auto& [type, guest] : Table<CustomLoader>().GetAllCustomData()) types.push_back(type);
    CommonUtils::MyShuffleList(types);
    // One or two kinds are kept, and each guest draws from them, so a kind may come more than
    // once.
    types.resize(std::min(types.size(), static_cast<std::size_t>(Random::Range(1, maxTypes + 1))));
    for (int i = 0; i < customAmount; ++i) stageObj.push_back({StageObj::Kind::Custom, std::to_string(CommonUtils::GetRandomOf(types)), Chance(1, 1)});
}
void MemoryRound::SetStageItemList(int itemAmount) {
    const std::vector<std::string> goods = Table<AdvBonusLoader>().GetAllOfType(ItemType::FoodProduct);
    const std::string good = CommonUtils::GetRandomOf(goods);  // of one kind: the question is how many goods there were
    for (int i = 0; i < itemAmount; ++i) stageObj.push_back({StageObj::Kind::Item, good});
}

// Whoever is lower stands in front. The outermost look inwards, so that nobody walks off.
void MemoryRound::InitPosList() {
    // 8 columns and 2 rows make 16 cells for at most ten objects, so Take does not run dry and no
    // two share a cell.
    const int columns = static_cast<int>(area.width / grid.x), rows = static_cast<int>(area.height / grid.y);
    std::vector<int> cells(static_cast<std::size_t>(columns * rows));
    for (std::size_t i = 0; i < cells.size(); ++i) cells[i] = static_cast<int>(i);
    CommonUtils::MyShuffleList(cells);
    for (StageObj& one : stageObj) {
        const int cell = Take(cells);
        // Cell 11 is column 3 in row 1, with its middle at x = -78 and y = -37.5. The shift of at
        // most 30 and 9 units leaves neighbours in a row at least 92 apart.
        one.place = {area.x + grid.x * (static_cast<float>(cell % columns) + 0.5f) + static_cast<float>(10 * Random::Range(-3, 3)),
                     area.y + grid.y * (static_cast<float>(cell / columns) + 0.5f) + static_cast<float>(3 * Random::Range(-3, 3))};
        if (one.place.x > seenLast) one.face2Right = false;
    }
    // InitStageData makes the nodes in this order, so the greatest y, at the back, has to come
    // first.
    std::ranges::sort(stageObj, std::greater(), [](const StageObj& one) { return one.place.y; });
    const auto [left, right] = std::ranges::minmax_element(stageObj, {}, [](const StageObj& one) { return one.place.x; });
    // Both iterators are the end if the list is empty. With a single object they are the same, and
    // it looks right, as that is set last.
    if (left == stageObj.end()) return;
    right->face2Right = false;
    left->face2Right = true;
}

void MemoryRound::SetQuestion() {
    // These two can be asked without a sample, even when the amount is 0. The three below need
    // someone of their kind, so their amount is at least 1.
    std::vector<std::pair<QuestionType, StageObj>> questions{{QuestionType::catAmount, {}}, {QuestionType::catAmount_fly, {}}};
    const std::pair<StageObj::Kind, QuestionType> kinds[] = {{StageObj::Kind::Cat, QuestionType::catAmount_aniOnly}, {StageObj::Kind::Custom, QuestionType::customAmount_withType}, {StageObj::Kind::Item, QuestionType::itemAmount_withType}};
    for (const auto& [kind, question] : kinds) {
        std::vector<StageObj> there;
        std::ranges::copy_if(stageObj, std::back_inserter(there), [kind = kind](const StageObj& one) { return one.kind == kind; });
        if (!there.empty()) questions.emplace_back(question, CommonUtils::GetRandomOf(there));
    }
    std::tie(stageQuestion, asked) = CommonUtils::GetRandomOf(questions);
    correctAmount = GetCurrectAmount();
    // Up to an amount of 2 the answers are 0 to 3. Above that the right one may stand at any
    // place: for 5 and a draw of 2 they run from 3 to 6. The smallest case, 3 less 3, still starts
    // at 0.
    const int first = correctAmount > selectAnswerAmount - 2 ? correctAmount - Random::Range(0, selectAnswerAmount) : 0;
    for (int i = 0; i < selectAnswerAmount; ++i) answers.push_back(first + i);
}
int MemoryRound::GetCurrectAmount() const {
    const int flying = static_cast<int>(flyCatList.size());
    if (stageQuestion == QuestionType::catAmount_fly) return flying;
    const auto counts = [this](const StageObj& one) {
        if (stageQuestion == QuestionType::catAmount) return one.kind == StageObj::Kind::Cat;
        // The kind is compared as well, because a guest and a cat may have the same number as id.
        // Flying cats are not in stageObj, so they do not count as walking, resting or lying.
        return one.kind == asked.kind && (stageQuestion == QuestionType::catAmount_aniOnly ? one.aniState == asked.aniState : one.id == asked.id);
    };
    return static_cast<int>(std::ranges::count_if(stageObj, counts)) + (stageQuestion == QuestionType::catAmount ? flying : 0);
}
std::string MemoryRound::GetQuestionText() const {
    switch (stageQuestion) {
        case QuestionType::customAmount_withType: {
            const CustomData* guest = CustomLoader::Find(std::atoi(asked.id.c_str()));
            return "场上出现了几个" + (guest ? guest->name : "") + "顾客？";
        }
        case QuestionType::catAmount: return "场上出现了几只猫角色？";
        case QuestionType::catAmount_aniOnly: return std::string("场上有几只") + (asked.aniState == AniState::walk ? "在走路的" : asked.aniState == AniState::rest ? "在睡觉的" : "躺下的") + "猫角色？";
        case QuestionType::itemAmount_withType: return "场上出现了几个商品？";
        case QuestionType::catAmount_fly: return "场上出现了几只在天上飞的猫咪？";
    }
    return "";
}

/*
 * Runs one adventure through its phases: the intro, then walking and battle in turn, then the end.
 * Prepare must come first, since it stores the level and puts the counters back; OnFrame then cuts
 * the frame time into short steps. While the cats walk, a full second passes a unit, which takes
 * energy and may release small animals or, at every twelfth unit, create an obstacle. BattleEnd
 * leads back to the road, and CheckGameOver is the one place that ends the run. Touches, animals
 * and fights change the same energy and finds.
 */
#include "game/adventure/AdvGameManager.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/ItemType.h"
#include "core/RandomDraws.h"
#include "engine/Time.h"
#include "game/adventure/SkillManager.h"
#include "game/kitchen/KitchPlayerData.h"

namespace {
constexpr float stepSeconds = 1 / 30.0f, longestFrame = 0.25f;     // after a longer one the run simply goes on
constexpr int animalsBefore = 8, stuffBefore = 11;                 // units before an obstacle

// Nobody plays the cards: chance decides each round.
class ChanceFight final : public CardFight {
public:
    explicit ChanceFight(CardFightHost& host) : host(host) {}
    // The result reaches the host before NewRound returns, so the host must be ready for it when
    // it asks. The round number plays no part.
    void NewRound(int) override { host.OnRoundResult(static_cast<AdvCardGameEnd>(Random::Range(0, 3))); }
    void ChooseAgain() override { NewRound(0); }
    void SetCardGameEnd() override {}

private:
    CardFightHost& host;
};
float SkillNumber(SkillActiveType when, SkillType kind) { return SkillManager::GetInstance().GetNumber(when, kind); }
// The underscore belongs to the test: without it type 3 would fit "31_5" as well as "3_5".
bool IsOfType(const std::string& itemId, ItemType type) { return itemId.starts_with(std::to_string(static_cast<int>(type)) + "_"); }
}  // namespace

AdvGameManager::~AdvGameManager() = default;
AdvView& AdvGameManager::Nobody() {
    static AdvView nobody;
    return nobody;
}
// The view is never null, so callers need no test. It isn't owned here: take it out with null
// before it is destroyed.
void AdvGameManager::SetView(AdvView* newView) { view = newView ? newView : &Nobody(); }

// Keeps only the address of data, which must outlive the run. It is stored first because
// FillTinyEnemies reads the level through Adv().
void AdvGameManager::Prepare(const AdvManager& data) {
    advManager = &data;
    const LevelSetting& setting = data.Setting();
    // CostReduce lowers the price of a unit and Fat raises it: 5 with 2 and 1 makes 4. It stops at
    // 0.
    walkCost = std::max(0, static_cast<int>(static_cast<float>(setting.WalkCost) - SkillNumber(SkillActiveType::None, SkillType::CostReduce) +
                                            SkillNumber(SkillActiveType::None, SkillType::Fat)));
    skillOnTrap = static_cast<int>(SkillNumber(SkillActiveType::ClickTrap, SkillType::Useless));
    TotalEnergy = curEnergy = data.TotalEnergy();
    _mGameFlow = GameFlow::Intro;
    isWin = false;
    isBGPause = true;
    introLeft = IntroSeconds;
    warningLeft = 0;
    GameSec = 1;                                                   // the first unit passes at once
    curUnit = curObs = MoneyCount = GoldCount = 0;
    ThreeItemSpawnCount = 3;
    TwoItemSpawnCount = 5;
    currentObs.reset();
    bag.clear();
    found.Clear();
    recipes.clear();
    friends.Reset();
    animals.Reset();
    animals.hurt = [this] {
        constexpr int damage = 3;
        const int dodge = static_cast<int>(SkillNumber(SkillActiveType::FacingMovingEnemies, SkillType::Useless));
        if (IsOver()) return;
        // The test for 0 is needed because the comparison includes equality: a draw of 0 would
        // otherwise dodge without the skill.
        if (dodge && dodge >= Random::Range(0, 100)) return;
        CatsGetHurt(damage);
        View().CatsGetHurtReact();
    };
    // An opener that was set before is kept. The one made here replaces the last ChanceFight, so
    // its reference is good only until the next fight is opened.
    if (!openFight)
        openFight = [this](CardFightHost& host) -> CardFight& {
            chance = std::make_unique<ChanceFight>(host);
            return *chance;
        };
    FillTinyEnemies();
}

// --- time ---

void AdvGameManager::OnFrame() {
    if (advManager) Go(Time::Delta());
}
void AdvGameManager::Go(float seconds) {
    for (float left = std::min(seconds, longestFrame); left > 0; left -= stepSeconds) Step(std::min(left, stepSeconds));
}

// Sets the counters so that the next unit to pass is the wanted one. With five obstacles, 3 gives
// curObs 2 and curUnit 36, where the third is met; 6 gives curUnit 61, which CheckGameOver takes
// for past the end.
void AdvGameManager::FastThrough(int obstacle) {
    curObs = std::clamp(obstacle, 1, ObsTotalAmount()) - 1;
    curUnit = obstacle > ObsTotalAmount() ? AdvOperateUnit() + 1 : obstacle * UnitsPerObstacle;
}

void AdvGameManager::Step(float seconds) {
    // An obstacle may call BattleEnd from its own Go, so it is destroyed only here, after that
    // call has returned. A pause doesn't delay this.
    goneObs.reset();
    if (pause.Busy()) return;
    if (IsOver()) return animals.Go(seconds, ShownGroundSpeed());  // they stay behind
    if (warningLeft > 0) {
        warningLeft -= seconds;
        return;
    }
    if (_mGameFlow == GameFlow::Intro) {
        introLeft -= seconds;
        if (introLeft <= 0) SwitchGameFlow();
        return;
    }
    animals.Go(seconds, ShownGroundSpeed());
    friends.Go(seconds, isBGPause);
    if (currentObs) currentObs->Go(seconds);
    if (_mGameFlow != GameFlow::Walking) return;
    GameSec += seconds;
    if (GameSec >= 1) PassUnit();
}

void AdvGameManager::PassUnit() {
    GameSec -= 1;
    CatsGetHurt(walkCost);
    if (CheckGameOver()) return;
    const int place = curUnit % UnitsPerObstacle;
    const auto wave = static_cast<std::size_t>(curUnit / UnitsPerObstacle);
    // In a stretch of 12 units these two calls come at places 1 and 4, with the same wave.
    if (place == UnitsPerObstacle - stuffBefore) animals.ActiveRoadObsSpawn(waves.at(wave));
    if (place == UnitsPerObstacle - animalsBefore) animals.ActiveSpawn(waves.at(wave));
    if (place == 0 && curUnit > 0) MeetObs();
    // Counted after the meeting: at the last obstacle curUnit still equals AdvOperateUnit, so the
    // battle can begin. Afterwards it is one more, and CheckGameOver can see a win.
    ++curUnit;
}
void AdvGameManager::MeetObs() {
    constexpr int firstWithWarning = 3;
    if (curObs + 1 == ObsTotalAmount() && AdvManager::ChoosenPartId >= firstWithWarning) {
        warningLeft = WarningSeconds;
        View().ShowBossWarning();
    }
    SwitchGameFlow();
}
float AdvGameManager::Progress() const {
    const float units = static_cast<float>(std::max(1, AdvOperateUnit()));
    // curUnit already counts the unit being walked, hence the - 1. With 60 units, curUnit 13 and
    // half a second gone this is 12.5 / 60; in a battle it is 12 / 60.
    return std::clamp((static_cast<float>(curUnit) - 1 + (_mGameFlow == GameFlow::Walking ? std::min(GameSec, 1.0f) : 0)) / units, 0.0f, 1.0f);
}
float AdvGameManager::ShownGroundSpeed() const {
    if (IsOver()) return isWin && !isBGPause ? WinSpeed : 0;
    return isBGPause || IsPause() ? 0 : GroundSpeed;
}

// --- phases ---

void AdvGameManager::SwitchGameFlow() {
    if (CheckGameOver()) return;
    if (_mGameFlow == GameFlow::Walking) {
        _mGameFlow = GameFlow::Battle;
        return CreateObs();
    }
    _mGameFlow = GameFlow::Walking;
    isBGPause = false;
    View().CatsPlay("Walk");
}

// Past the last obstacle the run is won, also when that one was lost; without energy it is over.
bool AdvGameManager::CheckGameOver() {
    if (IsOver()) return true;
    isWin = curEnergy > 0 && curUnit > AdvOperateUnit();
    if (curEnergy > 0 && !isWin) return false;
    _mGameFlow = GameFlow::AdventureEnd;
    isBGPause = !isWin;
    View().GameOver(isWin);
    return true;
}

RoundEnemyRef AdvGameManager::RoundAt(int obstacle) const { return Adv().Setting().RoundEnemies.at(obstacle).value_or(RoundEnemyRef()); }

void AdvGameManager::CreateObs() {
    const RoundEnemyRef round = RoundAt(curObs);
    // Draw may find no event. The id then decides: below 0 a treasure, otherwise enemies.
    const AdvEventData* event = round.EId == RoundEnemyRef::Event ? Table<AdvEventsLoader>().Draw(AdvManager::ChoosenMapId) : nullptr;
    const bool isFirstPart = AdvManager::ChoosenMapId == 1 && AdvManager::ChoosenPartId == 1;
    if (event) currentObs = std::make_unique<EventBehave>(*this, *event);
    else if (round.EId < 0) currentObs = std::make_unique<TreasureBehave>(*this, AdvManager::GetARandomTreasure());
    else currentObs = std::make_unique<EnemiesBehave>(*this, round, isFirstPart || curObs + 1 == ObsTotalAmount());
    View().ObsArrives();
    currentObs->InitArrivingObs();
}
void AdvGameManager::BattleEnd(bool win) {
    View().ObsLeaves(curObs++, win);
    goneObs = std::move(currentObs);
    SwitchGameFlow();
}

// --- energy ---

void AdvGameManager::CatsGetHurt(int damage) {
    if (damage <= 0) return;
    // Energy may fall to 0 or below without ending the run here; that is noticed at the next unit
    // or change of phase.
    curEnergy -= damage;
    View().Hurt("- " + std::to_string(damage));
}
void AdvGameManager::CatsEarnEnergy(int value) {
    if (value <= 0) return;
    curEnergy += value;
    // The maximum follows upward: 95 of 100 and 20 more make 115 of 115. Traps and IsTired then go
    // by the new one.
    TotalEnergy = std::max(TotalEnergy, curEnergy);
    View().Hurt("+ " + std::to_string(value));
}

// --- small animals ---

// Five waves, each of mice or of gophers. Every kind is spread over its waves, so that few animals don't come all at once.
void AdvGameManager::FillTinyEnemies() {
    const LevelSetting& setting = Adv().Setting();
    waves.assign(LevelSetting::MaxRounds, {});
    std::vector<std::size_t> order{0, 1, 2, 3, 4};
    CommonUtils::MyShuffleList(order);
    const auto gopherWaves = static_cast<std::ptrdiff_t>(setting.GopherWaves());
    const std::vector<std::size_t> gophers(order.begin(), order.begin() + gopherWaves), mice(order.begin() + gopherWaves, order.end());
    for (const auto& [id, count] : setting.TinyEnemies)
        for (int i = 0; i < count; ++i) {
            const auto free = [this](std::size_t wave, std::size_t below) { return waves[wave].size() < below; };
            std::vector<std::size_t> open;
            for (const std::size_t most : {std::size_t{1}, std::size_t{LevelSetting::MaxInWave}})  // an empty one first
                if (open.empty()) std::ranges::copy_if(id >= LevelSetting::FirstGopher ? gophers : mice, std::back_inserter(open), [&](std::size_t wave) { return free(wave, most); });
            // With two gopher waves, the first two gophers take one each and a third joins either.
            // An animal whose waves are all full is left out.
            if (!open.empty()) waves[CommonUtils::GetRandomOf(open)].push_back(id);
        }
}

// --- what is found ---

std::vector<std::string> AdvGameManager::GetEnemyRewards(bool boss) const {
    // In these pools rarity is a number of pieces, not a chance: 2 gives the id twice, 0 or less
    // not at all.
    std::vector<std::string> items;
    for (const AdvPoolItem& item : boss ? Adv().Setting().bossDropPool : Adv().Setting().commonEnmDropPool)
        items.insert(items.end(), static_cast<std::size_t>(std::max(0, item.rarity)), item.itemId);
    return items;
}
void AdvGameManager::Boom(const std::vector<std::string>& itemIds) {
    if (View().Boom(itemIds)) return;
    for (const std::string& id : itemIds) PickUp(id);
}

// Three at a time, or two, only a few times in a run.
std::vector<std::string> AdvGameManager::ClickScenery(int poolId) {
    std::size_t count = 1;
    // A throw below 5 uses up one of the threes; otherwise one of the twos goes. Single finds
    // begin only when the twos are gone.
    if (Random::Range(0, 10) < 5 && ThreeItemSpawnCount > 0) {
        --ThreeItemSpawnCount;
        count = 3;
    } else if (TwoItemSpawnCount > 0) {
        --TwoItemSpawnCount;
        count = 2;
    }
    std::vector<std::string> items;
    while (items.size() < count) items.push_back(Adv().DrawFind(Adv().IsSpecial(poolId)));
    return items;
}
bool AdvGameManager::ClickTrap() {
    if (skillOnTrap && skillOnTrap >= Random::Range(0, 100)) return false;
    // Whole numbers: 5 percent of 230 is 11, and of less than 20 it is 0, which CatsGetHurt
    // ignores.
    CatsGetHurt(TotalEnergy * TrapPercent / 100);
    View().CatsGetHurtReact();
    return true;
}

bool AdvGameManager::HasRecipe(const std::string& recipe) const {
    return std::ranges::find(recipes, recipe) != recipes.end() || Data<KitchPlayerData>().GetKitchenItemData(AdvPoolItem::Find(recipe).GetShownId());
}
bool AdvGameManager::PickUp(const std::string& itemId) {
    if (const AdvPoolItem item = AdvPoolItem::Find(itemId); !item.isItem) {
        if (HasRecipe(itemId)) ++found[item.GetShownId()];             // only the dish, then
        else recipes.push_back(itemId);
        return true;
    }
    if (IsOfType(itemId, ItemType::Money)) {
        const LevelSetting& setting = Adv().Setting();
        // GoldId counts into MoneyCount, all other money into GoldCount.
        if (itemId != Const::GoldId) ++GoldCount;
        else MoneyCount += Random::Range(0, 100) < setting.maxGoldPoolRate ? std::max(1, setting.maxGoldDrop) : 1;
        return true;
    }
    if (IsOfType(itemId, ItemType::Collection)) {
        found[itemId] = 1;
        return true;
    }
    auto box = std::ranges::find(bag, itemId, &BagBox::id);
    if (box == bag.end()) {
        // Only a new id needs a free box; one that has a box is taken even when the bag is full. A
        // refusal leaves found untouched.
        if (bag.size() >= BagSize) return false;
        box = bag.insert(bag.end(), {itemId, 0});
    }
    ++box->count;
    ++found[itemId];
    return true;
}

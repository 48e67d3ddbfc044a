#include "game/adventure/ObsBehave.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "game/adventure/AdvGameManager.h"
#include "game/adventure/SkillManager.h"
#include "game/items/ItemPlayerData.h"
#include "game/story/NewStoryManager.h"

void ObsBehave::After(float seconds, std::function<void()> action) { waiting.push_back({seconds, std::move(action)}); }
void ObsBehave::Go(float seconds) {
    for (Waiting& wait : waiting) wait.left -= seconds;
    while (!isOver) {                                              // an action may add others, or end it all
        const auto due = std::ranges::find_if(waiting, [](const Waiting& wait) { return wait.left <= 0; });
        if (due == waiting.end()) break;
        const auto action = std::move(due->action);
        waiting.erase(due);
        action();
    }
    if (!isOver) Move(seconds);
}
void ObsBehave::End(bool win) {
    if (std::exchange(isOver, true)) return;
    run.BattleEnd(win);
}

// --- enemies ---

EnemiesBehave::EnemiesBehave(AdvGameManager& run, const RoundEnemyRef& enemy, bool isBoss) : ObsBehave(run), CurrentEnemyInfo(enemy), isBoss(isBoss) {
    health = totalHealth = std::max(1, enemy.Eng);
}
int EnemiesBehave::GetCatCardLimits() const { return run.Adv().Setting().cardLimits; }
bool EnemiesBehave::IsTutorial() const {
    const auto* stories = FindManager<NewStoryManager>();
    return stories && !stories->CheckStoryRefId(NewStoryManager::CardLesson);
}
std::vector<int> EnemiesBehave::GetTeam() const { return {AdvManager::TeamMembers.begin(), AdvManager::TeamMembers.end()}; }
void EnemiesBehave::OnCatSkill(int catId) { run.View().CatDoSkill(run.Adv().SeatOf(catId)); }
void EnemiesBehave::OnSkillMiss(int catId) { run.View().OnSkillFail(run.Adv().SeatOf(catId)); }

void EnemiesBehave::InitArrivingObs() {
    run.PauseAllBG(true);
    run.View().SetObsAnim("run", true);
    run.View().CatsPlay("Attack_Ready");
    run.View().ShowFight(true);
    fight = &run.openFight(*this);
}
void EnemiesBehave::Move(float seconds) {
    if (isApproaching) {
        obsNow = std::max(0.0f, obsNow - StartX * seconds);
        if (obsNow > 0) return;
        isApproaching = false;
        run.View().SetObsAnim("stand", true);
        NextRound();
    } else if (isEscaping) {
        obsNow += StartX * seconds;
        if (obsNow >= StartX) End(true);
    }
}

// Rounds are counted down when their result comes.
void EnemiesBehave::NextRound() {
    if (run.CurEnergy() < 1 || currentRound < 1) return Leave(false);
    fight->NewRound(currentRound);
}
void EnemiesBehave::OnRoundResult(AdvCardGameEnd result) {
    --currentRound;
    if (result == AdvCardGameEnd::Win || result == AdvCardGameEnd::EndGameWin) CatsAttack();
    else if (result == AdvCardGameEnd::Pull) After(0, [this] { NextRound(); });
    else EnemyAttacks();
}

void EnemiesBehave::CatsAttack() {
    constexpr float counting = 1.5f;
    const AttackPlanType plan = CommonUtils::GetRandomOf(run.Adv().GetCurrentLevelBattlePlan());
    std::array<int, LevelSetting::MaxCats> damage{};
    int total = 0;
    for (int seat = 0; seat < LevelSetting::MaxCats; ++seat)
        total += damage[static_cast<std::size_t>(seat)] = run.Adv().GetTeamDamage(seat)[static_cast<std::size_t>(plan)];
    run.View().AttackEffect(plan, damage);
    After(counting, [this, total] { AfterAttackValEffect(total, -1); });
}
void EnemiesBehave::OnSkillAttack(int value, int catId) { AfterAttackValEffect(value, run.Adv().SeatOf(catId)); }
void EnemiesBehave::AfterAttackValEffect(int hurtVal, int seat) {
    constexpr float jump = 0.2f, recovery = 0.6f;
    run.View().CatAttack(seat);
    After(jump, [this, hurtVal, seat] {
        health -= hurtVal;
        run.View().ObsHurt(hurtVal);
        After(recovery, [this, seat] {
            if (IsDead()) Leave(true);
            else if (seat >= 0) fight->ChooseAgain();
            else NextRound();
        });
    });
}
void EnemiesBehave::EnemyAttacks() {
    constexpr float jump = 0.15f, recovery = 0.55f;
    run.View().EnmAttackEffect();
    After(jump, [this] {
        run.CatsGetHurt(CurrentEnemyInfo.ATK);
        run.View().CatsGetHurtReact();
        After(recovery, [this] { NextRound(); });
    });
}

void EnemiesBehave::Leave(bool win) {
    fight->SetCardGameEnd();
    run.View().ShowFight(false);
    run.PauseAllBG(false);
    if (!win) return End(false);
    isEscaping = true;
    run.View().SetObsAnim("run2", true);
    run.View().CatsPlay("Success");
    run.Boom(run.GetEnemyRewards(isBoss));
}

// --- fate cards ---

void EventBehave::InitArrivingObs() {
    canBeClick = true;
    obsNow = 0;
    run.View().SetObsAnim("Idle", true);
    constexpr float patience = 16 / 3.0f;
    After(patience, [this] { Start(); });
}
void EventBehave::OnClick(int) { Start(); }
void EventBehave::Start() {
    if (!std::exchange(canBeClick, false)) return;
    run.View().SetObsAnim("Tap", false);
    page = run.Pause();
    if (!run.View().ShowEventPage(*this)) {
        ChooseCard();
        BattleEnd();
    }
}

EventBehave::Ending EventBehave::ChooseCard() {
    if (ending) return *ending;
    const float luck = SkillManager::GetInstance().GetNumber(SkillActiveType::EventResult, SkillType::AdvEventSucRate);
    const auto isSpared = [luck] { return luck >= static_cast<float>(Random::Range(0, 100)); };
    const int drawn = Random::Range(0, 6);
    if (drawn <= 2 && !isSpared()) ending = Ending::Bad;
    else if (drawn < 5 && !isSpared()) ending = Ending::Normal;
    else ending = Ending::Happy;
    if (ending == Ending::Bad) {
        run.CatsGetHurt(-EnergyChange());
        return *ending;
    }
    run.CatsEarnEnergy(EnergyChange());
    const auto& mine = Data<ItemPlayerData>();
    for (const AdvEventAward& award : event.awards) {
        if ((award.type == ItemType::Collection && mine.IsFindItem(award.id)) || run.BagItemTotalAmount().Contains(award.id)) continue;
        const bool isMoney = award.type == ItemType::Money;
        int taken = 0;
        while (taken < award.amount && (isMoney || run.PickUp(award.id))) ++taken;  // until the bag is full
        if (isMoney) (award.id == Const::GoldId ? run.MoneyCount : run.GoldCount) += taken;
        if (taken > 0) awards.push_back({award.type, award.id, taken});
    }
    return *ending;
}
int EventBehave::EnergyChange() const {
    if (!ending) return 0;
    return *ending == Ending::Bad ? -run.Adv().TotalEnergy() / 10 : run.Adv().TotalEnergy() / 20;
}
void EventBehave::BattleEnd() {
    const Lock::Hold held = std::move(page);
    End(ending.value_or(Ending::Bad) != Ending::Bad);
}

// --- treasures ---

namespace {
AdvPool DropsOf(int difficulty) {
    const auto& pools = Table<PoolsLoader>().poolsItemInfo;
    const auto found = pools.find(difficulty);
    return found == pools.end() ? AdvPool() : found->second;
}
int CountOf(const AdvPool& drops) {
    int sum = 0;
    for (const AdvPoolItem& item : drops) sum += item.rarity;
    return sum;
}
}  // namespace

TreasureBehave::TreasureBehave(AdvGameManager& run, int difficulty) : ObsBehave(run), difficulty(difficulty), drops(DropsOf(difficulty)) {
    health = totalHealth = 200 + (difficulty - 1) % 3 * 50;
}
void TreasureBehave::InitArrivingObs() {
    canBeClick = true;
    run.View().SetObsAnim("Idle", true);
}
void TreasureBehave::Move(float seconds) {
    constexpr float walk = 0.15f, flight = 0.3f;                   // of the way, in a second
    if (state == State::Approaching) {
        obsNow = std::max(StopX, obsNow - (StartX - StopX) * walk * seconds);
        if (obsNow > StopX) return;
        state = State::Escaping;
        canBeClick = false;
        run.View().SetObsAnim("Run", true);
        run.View().CatsStartle();
    } else if (state == State::Escaping) {
        obsNow += (StartX - StopX) * flight * seconds;
        if (obsNow >= StartX) End(true);
    } else if ((bonusLeft -= seconds) <= 0) {
        run.PauseAllBG(false);
        run.View().SetObsAnim("Faded_Open", false);
        End(true);
    }
}
void TreasureBehave::OnClick(int damage) {
    if (!canBeClick) return;
    if (state == State::Bonus) {
        run.View().SetObsAnim("Clicked_Open", false);
        if (++counter % BonusTaps == 0) run.Boom(std::vector<std::string>(static_cast<std::size_t>(CountOf(drops)), Const::GoldId));
        return;
    }
    health -= damage;
    run.View().ObsHurt(damage);
    if (IsDead()) Open();
    else run.View().SetObsAnim("Clicked_Closed", false);
}
void TreasureBehave::Open() {
    state = State::Bonus;
    run.PauseAllBG(true);
    run.View().SetObsAnim("Win", false);
    run.View().CatsPlay("Success");
    std::vector<std::string> items;
    for (const AdvPoolItem& item : drops) items.insert(items.end(), static_cast<std::size_t>(std::max(0, item.rarity)), item.itemId);
    run.Boom(items);
}

/*
 * Settles a finished level and asks for everything it brings. Submit does it once per level: it
 * counts tasks and achievements, drops the saved level, then asks for tickets after a loss, or for
 * finds, chests and progress after a win. Catch asks for the main prize first and then calls
 * Submit itself. The requests share a hold from asking_, and what was drawn stays in the members.
 * Clear has to run before another level, or Submit would return at once.
 */
#include "game/collect/screen/LevelResult.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "engine/Random.h"
#include "game/battlepass/BattlePassPlayerData.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CommonRewardPoolLoader.h"
#include "game/collect/screen/NewUICollectGrid.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/deeds/TaskManager.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/Fitting.h"
#include "game/items/ItemPlayerData.h"
#include "game/tasks/MainTaskPlayerData.h"
#include "net/GameKbeManager.h"
#include "sdk/StatisticsHelper.h"

namespace {
CollectGameLevel& Chosen() { return CollectGamePlayerData::chooseCollectGameLevel; }
constexpr bool isInBatch = true;

void CountPassTasks(const NewUICollectGrid& grid, const CollectLevelRun& run, bool isWin) {
    auto& pass = Data<BattlePassPlayerData>();
    if (run.ballCount > 0) pass.CheckTaskAddProcess(BattlePassTask::PopBalloon, run.ballCount);
    // Boss progress is counted after a loss as well, together with the lead; only the hard win
    // below depends on winning.
    if (grid.Map().GetBossLevelID() > 0) pass.CheckTaskAddProcess(BattlePassTask::WinBoss, Chosen().collectPage, grid.LeadOverBoss());
    if (isWin && Chosen().collectType == CollectType::Challenge_Normal) pass.CheckTaskAddProcess(BattlePassTask::CollectGameHardWin, 1);
}
void CountAchievements(const NewUICollectGrid& grid, const CollectLevelRun& run, bool isWin) {
    const auto count = [](AchievementType type, int line, int number) {
        // Zero sends nothing, so callers may pass a condition as the number.
        if (number > 0) Data<AchievementPlayerData>().ReqUpdateAchievement(type, line, number, &GameManager::GetInstance());
    };
    TaskManager::UpdateDailyTaskProcess(DailyTaskType::Tiles, run.tileCount);
    TaskManager::UpdateDailyTaskProcess(DailyTaskType::Balls, run.ballCount);
    TaskManager::UpdateDailyTaskProcess(DailyTaskType::Paws, run.catFootCount);
    count(AchievementType::Level, 11, run.tileCount);
    count(AchievementType::Collect, 6, run.ballCount);
    count(AchievementType::Level, 21, run.ghostCount);
    count(AchievementType::Level, 15, run.resurgenceCount);
    // Tiles, balls, paws, ghosts and resurgences count after a loss too; what follows needs a win.
    if (!isWin) return;
    count(AchievementType::Level, 0, 1);
    const bool isMain = Chosen().collectType == CollectType::Main, isActivity = Chosen().collectType == CollectType::Activity;
    TaskManager::UpdateDailyTaskProcess(isMain ? DailyTaskType::MainLevel : isActivity ? DailyTaskType::DayLevel : DailyTaskType::Challenge);
    TaskManager::UpdateWeekTaskProcess(WeekTaskType::Level);
    MainTaskPlayerData::CheckAllTask(MainTaskLoader::PassCollectGames, "1");
    count(AchievementType::Level, isMain ? 3 : isActivity ? 4 : 5, 1);
    const int boss = grid.Map().GetBossLevelID();
    constexpr int princess = 34, sunKing = 62;
    if (boss == princess) count(AchievementType::Level, 14, 1);
    // The comparison gives 1 or 0, so only a win without any resurgence is counted.
    if (boss == princess || boss == sunKing) count(AchievementType::Level, boss == princess ? 12 : 13, run.resurgenceCount == 0);
    if (!isActivity) return;
    for (const auto& [itemID, number] : run.CumulateCollectMaterial)  // by how rare they are
        if (const Item* item = Table<AdvBonusLoader>().Find(itemID); item && item->level >= CommonLevel::B && item->level <= CommonLevel::S)
            count(AchievementType::Level, 13 + static_cast<int>(item->level), number);
}

// The combo is sent after a loss too, but only for main levels. The statistic goes out on the
// first pass of levels 5, 10, 15 and so on. The level is copied for the reply, since another one
// may be chosen by then.
void CommitMaxCombo(int maxCombo, bool isFirstPass) {
    constexpr int now = 5;                            // each fifth level
    if (Chosen().collectType != CollectType::Main) return;
    Data<CollectGamePlayerData>().ReqAddCombo(maxCombo, &GameManager::GetInstance(), [level = Chosen(), isFirstPass](const Json& reply) {
        if (isFirstPass && level.collectLevel % now == 0) StatisticsHelper::SendCollectGameMainTotalMaxCombo(level.collectPage, level.collectLevel, reply["totalMaxCombo"].i32());
    });
}
}  // namespace

void LevelResult::Clear() {
    isFirstPass = isSubmitted_ = hasPrize_ = false;
    forFirstPass.clear();
    broughtAlong.clear();
    secrets.clear();
    ticketsBack = 0;
    asking_.Renew();
    level_.Renew();
}

void LevelResult::Submit(NewUICollectGrid& grid, bool isWin) {
    // Catch submits on its own, so a later call for the same level must change nothing.
    if (std::exchange(isSubmitted_, true)) return;
    // Both last until the function returns, so all the requests below are made under them.
    const Lock::Hold kept = GameKbeManager::GetInstance().Keep(), together = GameKbeManager::GetInstance().Together();
    CollectLevelRun& run = grid.Run();
    const int type = static_cast<int>(Chosen().collectType), page = Chosen().collectPage, level = Chosen().collectLevel;
    // Has to be asked before AskForLevel reports the pass. The combo statistic, the first reward
    // and the report itself depend on it.
    isFirstPass = isWin && !run.isTutorial && !Data<CollectGamePlayerData>().CheckPassLevel(Chosen());
    if (!run.isTutorial) {
        CountAchievements(grid, run, isWin);
        CountPassTasks(grid, run, isWin);
        CommitMaxCombo(run.maxCombo, isFirstPass);
    }
    CollectGamePlayerData::RemoveLevelData();         // it is over: no tickets come back any more
    // The body is empty; it is passed along for the hold it carries. It serves as the answer to
    // both success and refusal, so a refused request lets go as well.
    const auto heard = [hold = asking_.Take()](const Json&) {};
    if (!isWin) {
        AskForTickets(grid.Level(), heard);
        return StatisticsHelper::SendCollectGameFailed(type, page, level);
    }
    if (run.isTutorial) {
        CollectGamePlayerData::OweLesson(false);
        // Put among the finds before AskForFinds, which then asks for them with the rest.
        for (const char* thanks : {"1_3", "17_2"}) run.CollectMaterial(thanks);
    }
    AskForFinds(grid, heard);
    AskForSecrets(grid, heard);
    if (run.isTutorial) return;
    AskForLevel(heard);
    StatisticsHelper::SendCollectGameSuccess(type, page, level);
}

void LevelResult::Catch(NewUICollectGrid& grid, const MapAimAward& prize) {
    const Lock::Hold kept = GameKbeManager::GetInstance().Keep(), together = GameKbeManager::GetInstance().Together();
    const Owner owner = &GameManager::GetInstance();
    // Means something only for cats and their pieces: an item ID such as "7_4" would give 7, and
    // the item branch uses the text instead. A prize without a number counts as one.
    const int cat = std::atoi(prize.aimId.c_str()), number = std::max(1, prize.aimNum);
    const auto refused = [hold = asking_.Take()](const Json&) {};
    // Only a granted prize sets hasPrize_, and only if the level it was asked for is still the
    // current one. It carries the refusal's hold too, so either answer releases the same one.
    const auto given = [this, refused, here = Owner(level_)](const Json&) {
        if (here.Alive()) hasPrize_ = true;
    };
    if (prize.IsCat()) Data<PlayerCatsData>().UnlockACat(cat, true, owner, given, refused, isInBatch);
    else if (prize.kind == RewardType::CatPiece) Data<PlayerCatsData>().ReceiveCatPieces(cat, number, owner, given, refused, isInBatch);
    else Data<ItemPlayerData>().AddItem(prize.aimId, number, ItemUsage::CollectGameCollected, owner, given, refused, isInBatch);
    if (prize.kind == RewardType::CatPiece) TaskManager::UpdateDailyTaskProcess(DailyTaskType::CatPieces);
    Submit(grid, true);
    // Must stay after Submit, which asks for everything in this list. Added earlier, the prize
    // would be asked for a second time.
    if (prize.kind != RewardType::CatPiece) grid.Run().CumulateCollectMaterial[prize.aimId] += number;  // for its card
}

void LevelResult::AskForFinds(NewUICollectGrid& grid, const Heard& heard) {
    const CollectLevelRun& run = grid.Run();
    // A copy, so that gold, snappers and rewards added here don't show up in the run's own
    // materials.
    ItemPlayerData::Counts finds = run.CumulateCollectMaterial;
    if (run.GetGoldRwdAmount() > 0) finds[Const::GoldId] += run.GetGoldRwdAmount();
    if (const int snappers = run.CumulateCollectMoney.GetAmountOfType(CurrencyKind::Snapper)) finds[Const::SnapperId] += snappers;
    if (!run.isTutorial) broughtAlong = Table<CommonRewardPoolLoader>().DropCommonLevelItem(Data<CollectGamePlayerData>().levelCatConfigList, grid.Level().priceItemNum);
    std::vector<RewardItem> rewards = broughtAlong;
    if (isFirstPass) forFirstPass = Fitting(grid.Level().firstPassReward, Holder::Player());
    rewards.insert(rewards.end(), forFirstPass.begin(), forFirstPass.end());
    // Pieces of cats are asked for one by one; the rest is added to the finds. 3 of an item found
    // and 2 as a reward become a single entry of 5.
    for (const RewardItem& reward : rewards) {
        if (reward.rewardType == RewardType::CatPiece) Data<PlayerCatsData>().ReceiveCatPieces(reward.GetCatId(), reward.rewardItemNum, &GameManager::GetInstance(), heard, heard, isInBatch);
        else finds[reward.rewardItemID] += reward.rewardItemNum;
    }
    // With nothing to bring home there is neither a request nor progress for the daily task.
    if (finds.Empty()) return;
    Data<ItemPlayerData>().AddItem(finds, ItemUsage::CollectGameCollected, &GameManager::GetInstance(), heard, heard, isInBatch);
    TaskManager::UpdateDailyTaskProcess(DailyTaskType::FindsBroughtHome);
}

// Each chest holds pieces of a cat that is still missing, the rarer ones seldom, else something of the last board.
namespace {
std::string DrawMissingCat(std::vector<poolItem> pool, const std::string& caught) {  // empty: all are there
    // The cat just caught is left out by its ID, as the player's data may not list it yet.
    std::erase_if(pool, [&](const poolItem& cat) { return cat.itemId == caught || Data<PlayerCatsData>().CheckCat(std::atoi(cat.itemId.c_str())); });
    if (pool.empty()) return "";
    // Takes the first cat in pool order that reaches the drawn rarity. With rarities 1, 3 and 5 in
    // that order, a draw of 1 gives the first cat, 2 the second and 4 the third. The order of the
    // pool therefore matters: a rare cat at the front would be taken for each draw it reaches. The
    // lower limit of 1 keeps the range from being empty when all rarities are 0.
    const int least = Random::Range(0, std::max(1, std::ranges::max_element(pool, {}, &poolItem::rarity)->rarity));
    const auto drawn = std::ranges::find_if(pool, [least](const poolItem& cat) { return cat.rarity >= least; });
    return (drawn == pool.end() ? pool.front() : *drawn).itemId;
}
}  // namespace
void LevelResult::AskForSecrets(NewUICollectGrid& grid, const Heard& heard) {
    const std::string caught = grid.chestReward.IsCat() ? grid.chestReward.aimId : "";  // or about to be
    const Owner owner = &GameManager::GetInstance();
    // Each chest draws for itself, so two of them may hold pieces of the same cat.
    for (int chest = 0; chest < grid.Run().FoundSecretInMap; ++chest) {
        if (const std::string cat = DrawMissingCat(grid.Level().catsPool, caught); !cat.empty()) {
            const int id = std::atoi(cat.c_str()), pieces = std::max(1, Table<CatsExcelLoader>().GetCatPiecesDropAmount(id));
            secrets.emplace_back(RewardType::CatPiece, cat, pieces);
            Data<PlayerCatsData>().ReceiveCatPieces(id, pieces, owner, heard, heard, isInBatch);
            TaskManager::UpdateDailyTaskProcess(DailyTaskType::CatPieces);
        } else {
            // If the board has nothing to draw from, the chest gives gold.
            const std::string item = CommonUtils::GetRandomDataFromWeightList(grid.Run().ShareOf(grid.CurLevelIndex())).value_or(Const::GoldId);
            secrets.emplace_back(RewardType::Item, item, item == "7_4" ? 1 : 3);
            Data<ItemPlayerData>().AddItem(item, secrets.back().rewardItemNum, ItemUsage::CollectGameCollected, owner, heard, heard, isInBatch);
            TaskManager::UpdateDailyTaskProcess(DailyTaskType::FindsBroughtHome);
        }
    }
}

void LevelResult::AskForLevel(const Heard& heard) const {
    auto& progress = Data<CollectGamePlayerData>();
    const Owner owner = &GameManager::GetInstance();
    if (Table<CollectGameLoader>().IsOver(Chosen())) return;  // the new day's plays are for its own level
    // Activity levels are reported after each win, the others only after the first; so this case
    // must come before the check of isFirstPass.
    if (Chosen().collectType == CollectType::Activity) progress.ReqEnterActivity(owner, heard, heard, isInBatch);
    else if (!isFirstPass) return;
    else if (Chosen().collectType == CollectType::Main) progress.ReqPassMainLv(Chosen().collectPage, Chosen().collectLevel, owner, heard, heard, isInBatch);
    else progress.ReqPassChallengeLv(Chosen(), owner, heard, heard, isInBatch);
}

// Some of them come back after a loss.
void LevelResult::AskForTickets(const BaseCollectLevelData& level, const Heard& heard) {
    // Weights for how many tickets are kept, 100 in all: mostly one or two, seldom none or three.
    // Of a price of 5 a draw of 2 gives 3 back; a price of 1 with a draw of 3 stops at 0, and then
    // nothing is asked for.
    OrderedMap<int, float> kept;
    kept[0] = 10;
    kept[1] = 35;
    kept[2] = 50;
    kept[3] = 5;
    ticketsBack = std::max(0, level.priceItemNum - CommonUtils::GetRandomDataFromWeightList(kept).value_or(0));
    if (ticketsBack > 0) Data<ItemPlayerData>().AddItem(level.priceItemID, ticketsBack, ItemUsage::TicketBack, &GameManager::GetInstance(), heard, heard);
}

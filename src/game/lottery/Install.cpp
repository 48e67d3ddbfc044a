/*
 * Makes the lottery's tables, player data and screen classes known to the managers that look them
 * up, and gives sample arguments for screens that need some. InstallLottery is the single entry
 * point.
 */
#include "core/Const.h"
#include "core/Steps.h"
#include "data/GameDataManager.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/lottery/CatCoinUIUpdateUtil.h"
#include "game/lottery/CatPoolMenu.h"
#include "game/lottery/CatsLotteryHistoryMenu.h"
#include "game/lottery/CatsLotteryLoader.h"
#include "game/lottery/CatsLotteryMenu.h"
#include "game/lottery/CatsLotteryPlayerData.h"
#include "game/lottery/CatsLotteryResult.h"
#include "game/lottery/CatsLotteryStage.h"
#include "game/lottery/FurnLotteryLoader.h"
#include "game/lottery/FurnLotteryMenu.h"
#include "game/lottery/FurnLotteryPlayerData.h"
#include "game/lottery/LotActivityBoard.h"
#include "game/lottery/SlotMachine.h"
#include "ui/menus/UIConstant.h"

void InstallLottery() {
    GameDataManager::Install<CatsLotteryLoader>();
    GameDataManager::Install<FurnLotteryLoader>();
    PlayerDataManager::Install<CatsLotteryPlayerData>();
    PlayerDataManager::Install<FurnLotteryPlayerData>();
    // The string is the key under which a class is found, so it must match the name used by
    // whoever asks for it.
    Templates::Register<CatsLotteryMenu>("CatsLotteryMenu");
    Templates::Register<LotActivityBoard>("LotActivityBoard");
    Templates::Register<CatsLotteryStage>("CatsLotteryStage");
    Templates::Register<CatsLotteryResult>("CatsLotteryResult");
    Templates::Register<CatCoinUIUpdateUtil>("CatCoinUIUpdateUtil");
    Templates::Register<SlotMachine>("SlotMachine");
    Templates::Register<CatSlotBlock>("CatSlotBlock");
    Templates::Register<LotteryConfirmMenu>("LotteryConfirmMenu");
    Templates::Register<CatsLotteryHistoryMenu>("CatsLotteryHistoryMenu");
    Templates::Register<LotPoolBag>("LotPoolBag");
    Templates::Register<EggSpawnResultBag>("EggSpawnResultBag");
    Templates::Register<FurnLotteryMenu>("FurnLotteryMenu");
    Templates::Register<LotteryResultBox>("LotteryResultBox");
    // Samples must have the types and order that the real callers pass. Here it is a price list of
    // crystals, snapper and tickets, where a part of 0 stands for one that isn't needed.
    Steps::Sample("Lottery/LotteryConfirmMenu", [] {
        return Args{std::vector{RewardItem(RewardType::Item, Const::CrystalId, 0), RewardItem(RewardType::Item, Const::SnapperId, 350), RewardItem(RewardType::Item, Const::CatLotTicketId, 3)}};
    });
    // The one number stands where LotActivityBoard passes its actKind.
    Steps::Sample("Lottery/CatsLotteryHistoryMenu", [] { return Args{0}; });
    Steps::Sample("Lottery/LotPoolBag", [] { return Args{std::string("40")}; });
    Steps::Sample("EggSpawnResultBag", [] { return Args{std::string("9_2")}; });
    // Ten places with gaps at the second and sixth, as ShowReceivedFurnPanel would scatter eight
    // pieces; a list of one would show the large card instead.
    Steps::Sample(UIConstant::UI_Menu_LotteryResultBox, [] { return Args{std::vector<std::string>{"6_11", "", "6_12", "6_33", "6_24", "", "6_15", "6_46", "6_77", "6_81"}}; });
}

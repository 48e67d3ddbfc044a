/*
 * Makes the battle pass known to the game: its rule table, its player data, and the classes behind
 * its panels and boards.
 */
#include "core/GameManager.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/battlepass/BattlePassMenu.h"
#include "game/battlepass/BattlePassTaskMenu.h"

void InstallBattlePass() {
    GameDataManager::Install<BattlePassLoader>();
    PlayerDataManager::Install<BattlePassPlayerData>();
    // The string is the key under which a class is registered; a new panel or board of the pass
    // belongs in this list.
    Templates::Register<BattlePassMenu>("BattlePassMenu");
    Templates::Register<BattlePassDetailMenu>("BattlePassDetailMenu");
    Templates::Register<BattlePassLvUpTip>("BattlePassLvUpTip");
    Templates::Register<BattlePassCouponTip>("BattlePassCouponTip");
    Templates::Register<BattlePassTaskMenu>("BattlePassTaskMenu");
    Templates::Register<BattlePassRedeemMenu>("BattlePassRedeemMenu");
    Templates::Register<BattlePassRedeemFurnBoard>("BattlePassRedeemFurnBoard");
    Templates::Register<BattlePassRedeemGachaBoard>("BattlePassRedeemGachaBoard");
}

/*
 * Makes the guild feature known to the rest of the game through one call, InstallGuild. It
 * installs the guild table and the player's guild data, registers the screens and list rows under
 * their class names, and gives the item bag its rules for offerings. The bag's callbacks read the
 * table and the player's data when they are called, not when they are installed.
 */
#include "core/GameManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/guild/GuildBars.h"
#include "game/guild/GuildChatMenu.h"
#include "game/guild/GuildCreateMenu.h"
#include "game/guild/GuildInfoMenu.h"
#include "game/guild/GuildLoader.h"
#include "game/guild/GuildMenu.h"
#include "game/guild/GuildPlayerData.h"
#include "game/guild/GuildRankMenu.h"
#include "game/guild/GuildSearchMenu.h"
#include "game/guild/GuildShopMenu.h"
#include "game/items/ItemBagMenu.h"

void InstallGuild() {
    GameDataManager::Install<GuildLoader>();
    PlayerDataManager::Install<GuildPlayerData>();
    Templates::Register<GuildMenu>("GuildMenu");
    Templates::Register<GuildInfoMenu>("GuildInfoMenu");
    Templates::Register<GuildInfoBoard_Member>("GuildInfoBoard_Member");
    Templates::Register<GuildInfoBoard_Application>("GuildInfoBoard_Application");
    Templates::Register<GuildInfoBoard_Setting>("GuildInfoBoard_Setting");
    Templates::Register<GuildCreateMenu>("GuildCreateMenu");
    Templates::Register<GuildSearchMenu>("GuildSearchMenu");
    Templates::Register<GuildRankMenu>("GuildRankMenu");
    Templates::Register<GuildShopMenu>("GuildShopMenu");
    Templates::Register<GuildChatMenu>("GuildChatMenu");
    Templates::Register<GuildBar_Msg>("GuildBar_Msg");
    Templates::Register<GuildBar_Member>("GuildBar_Member");
    Templates::Register<GuildBar_OtherMember>("GuildBar_OtherMember");
    Templates::Register<GuildBar_Application>("GuildBar_Application");
    Templates::Register<GuildBar_Rank>("GuildBar_Rank");
    // The text closes a colour tag that it doesn't open, so it has to follow text that has opened
    // one. Today's points are read each time the question is put, so they include earlier
    // offerings.
    const auto question = [](const std::string& itemId) {
        return "*1</color> 进行奉纳？\n可获得" + std::to_string(Table<GuildLoader>().GetScore(itemId)) + "奉纳点数\n今日已获得" + std::to_string(Data<GuildPlayerData>().guildState.todayContribution) +
               "点，上限" + std::to_string(Table<GuildLoader>().GetConst().contributeLimit) + "点，超出上限部分将无效";
    };
    // An item can be offered only if the table gives it a score above 0.
    ItemBagMenu::SetOffer(ItemBagMenu::EnterType::GuildContributePool, {"奉纳", question, [](const std::string& itemId) { return Table<GuildLoader>().GetScore(itemId) > 0; }});
    // Sends a real request to create a guild; only the name is free, the introduction and icon are
    // fixed.
    Steps::Add("found", [](const std::string& name) { Data<GuildPlayerData>().Create_Guild(name, "晚上见", 5); });  // a guild of that name
    Steps::Sample("Guild/GuildInfoMenu", [] { return Args{0, 0}; });
}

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
    Steps::Add("found", [](const std::string& name) { Data<GuildPlayerData>().Create_Guild(name, "晚上见", 5); });  // a guild of that name
    Steps::Sample("Guild/GuildInfoMenu", [] { return Args{0, 0}; });
}

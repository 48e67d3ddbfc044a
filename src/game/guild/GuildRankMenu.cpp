/*
 * Shows the guild ranking from what GuildPlayerData keeps, first as it stands and then again once
 * the first page has been loaded anew. Rows and the player's own bar are both GuildBar_Rank and
 * share SetView, so they look the same. A row fetches its record by index when the list draws it,
 * while the player's bar is built from guildState and the place found in the ranking. Both read
 * the same _spm_GridleRank, which is why ShowMine runs before the list is drawn: it may change the
 * player's row.
 */
#include "game/guild/GuildRankMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/guild/GuildLoader.h"
#include "game/guild/GuildPlayerData.h"
#include "ui/menus/UIConstant.h"

void GuildRankMenu::DoOnEntering(const Args&) {
    auto& ranking = Data<GuildPlayerData>()._spm_GridleRank;
    auto& list = Need<LoopScroll>("Content/List");
    ranking.onFilled.Set(Showing(), [&list] { list.RefreshCells(); });
    ShowMine();
    list.totalCount = ranking.DataCount();
    list.RefillCells();
    LoadRanking();
}
void GuildRankMenu::LoadRanking() {
    auto& ranking = Data<GuildPlayerData>()._spm_GridleRank;
    auto& list = Need<LoopScroll>("Content/List");
    ranking.LoadFirstPage(Showing(), [this, &ranking, &list] {
        ShowMine();
        list.Refresh(ranking.DataCount());
    });
}

// Builds a whole record rather than changing a few fields, because UpdataData replaces the ranked
// row entirely: a field left out here would be blank in the list too. A player without a guild
// gets place -1 and guild id 0, which SetView shows as dashes.
void GuildRankMenu::ShowMine() {
    const auto& mine = Data<GuildPlayerData>();
    const GuildState& state = mine.guildState;
    const int place = state.IsJoin() ? mine._spm_GridleRank.GetIdx_ById(state.guildId) : -1;
    GuildRankBarDataRef guild(state.guildId);
    guild.guildName = state.guildName;
    guild.introduction = state.introduction;
    guild.icon = state.icon;
    guild.lv = Table<GuildLoader>().GetLevel(state.exp);
    guild.memberCount = state.memberCount;
    guild.weekContribution = state.weekContribution;
    if (const auto ranked = mine._spm_GridleRank.GetDataAt(place)) {  // it may be ten minutes old: its row says the same as the player's bar
        // The larger of the two week totals wins and goes to both places. With 120 in guildState
        // and 150 in the ranking, bar and row say 150; with 180 and 150, both say 180. The place
        // itself is not worked out again.
        guild.weekContribution = std::max(guild.weekContribution, ranked->weekContribution);
        ranked->UpdataData(guild);
    }
    Need<GuildBar_Rank>("Content/Mine").SetView(place, guild);
}

void GuildBar_Rank::LoadPrefabWithIdx(int idx) {
    auto& ranking = Data<GuildPlayerData>()._spm_GridleRank;
    ranking.Reach(idx);
    // A record that isn't there yet is drawn as an empty guild, so the row shows dashes instead of
    // failing.
    const auto guild = ranking.GetDataAt(idx);
    SetView(idx, guild ? *guild : GuildRankBarDataRef());
    Need<Image>("Bg").SetSprite(Pictures::Find(idx % 2 ? "guild/row_light" : "guild/row_dark"));
}

void GuildBar_Rank::SetView(int place, const GuildRankBarDataRef& guild) {
    constexpr int medals = 3;
    const bool isNone = guild.guildId < 1;
    const auto tell = [this, isNone](const char* label, const std::string& text) { Need<Text>(label).SetText(isNone ? "-" : text); };
    for (int medal = 1; medal <= medals; ++medal) Need("Medal_" + std::to_string(medal)).SetActive(!isNone && place + 1 == medal);
    // Places count from 0. Place 0 lights Medal_1 and leaves the number empty, place 3 has no
    // medal and reads "4", and -1 reads "-".
    tell("Rank", place < 0 ? "-" : place < medals ? "" : std::to_string(place + 1));
    tell("Name", guild.guildName);
    tell("Member", std::to_string(guild.memberCount) + "/" + std::to_string(Table<GuildLoader>().GetConst().maxMember));
    tell("Contribution", std::to_string(guild.weekContribution));
    Need("Icon").SetActive(!isNone);
    Need<Image>("Icon").SetSprite(ResManager::GetSprite_GuildIcon(guild.icon));
    // The guild is copied into the click, so the card that opens is the one drawn here, even if
    // the ranking changes meanwhile. ShowOther comes first, so that the guild is chosen before the
    // panel opens.
    Need<Button>("Icon").OnClick(this, [guild] {
        Data<GuildPlayerData>().ShowOther(guild);
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_GuildInfo, {1});
    });
}

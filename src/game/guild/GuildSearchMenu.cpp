/*
 * Looks up a guild by the number typed in and lists what was found. The results live in
 * GuildPlayerData's searchedGuildInfos, which is emptied on entering, so an earlier search doesn't
 * show. Each successful search draws the list again from there, and the hint shows while it is
 * empty.
 */
#include "game/guild/GuildSearchMenu.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/guild/GuildBars.h"
#include "game/guild/GuildPlayerData.h"

void GuildSearchMenu::InitData() {
    OnTap("Content/Search", [this] { OnClickSearch(); });
}
void GuildSearchMenu::DoOnEntering(const Args&) {
    Data<GuildPlayerData>().searchedGuildInfos.clear();
    RefillRecommendedList();
    QEventSystem::GetInstance().Register(ClientMessageConst::OnGuildInfoLoaded, Showing(), [this](int, const Json&) { DoExit(); });  // the player is in one now
}

void GuildSearchMenu::RefillRecommendedList() {
    const auto& found = Data<GuildPlayerData>().searchedGuildInfos;
    Need("Content/Hint").SetActive(found.empty());
    Need<LoopScroll>("Content/List").Show(static_cast<int>(found.size()), Showing(), [this](GameObject& row, int index) {
        GuildBars::ShowGuild(row, Data<GuildPlayerData>().searchedGuildInfos.at(index), Showing());
    });
}

void GuildSearchMenu::OnClickSearch() {
    const std::string text = Need<InputField>("Content/Id").GetText();
    if (text.empty()) return;
    // The limit is applied before the cast: 9999999999 becomes 2147483647 instead of wrapping
    // round to another guild's id. Text without a leading number gives 0, which is turned down
    // below.
    const int id = static_cast<int>(std::min<long long>(std::atoll(text.c_str()), std::numeric_limits<int>::max()));  // ten digits may say more: that is nobody's
    if (id == 0) return SceneManager::ShowCommonLineTip("Id格式错误");
    Data<GuildPlayerData>().Search_Guild(id, {Showing(), [this, work = Work()](const Json&) { RefillRecommendedList(); }});
}

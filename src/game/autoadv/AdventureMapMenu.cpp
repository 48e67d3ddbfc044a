/*
 * Marks the state of each city on the map and opens the panel of the one that is tapped. Cities of
 * the table and places in the picture are matched by id, and one without a place is passed over.
 * The marks are worked out from the player's data on entering, on a repeating timer while the menu
 * shows, and on coming back from another menu.
 */
#include "game/autoadv/AdventureMapMenu.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/autoadv/AutoAdvPlayerData.h"
#include "game/autoadv/CityInfoMenu.h"
#include "ui/menus/UIConstant.h"

void AdventureMapMenu::InitData() {
    OnTap("Content/Exchange", [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_AutoAdvRwdExchange); });
    for (const auto& [id, city] : Table<AutoAdvLoader>().Cities()) {
        GameObject* place = Need("Content/Map").Find(id);
        if (!place) continue;                            // the picture of a later version has it
        place->Need<Text>("Sign/Name").SetText(city.name);
        // The handler keeps its own copy of the id, as it runs long after the loop.
        place->Need<Button>().OnClick(this, [this, id = id] { SelectCity(id); });
    }
}
void AdventureMapMenu::DoOnEntering(const Args&) {
    RefreShCityPoint();
    TimeUtils::GetInstance().AddInterval(Showing(), [this](int) { RefreShCityPoint(); }, {.time = 1});
}
void AdventureMapMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    RefreShCityPoint();
}

void AdventureMapMenu::RefreShCityPoint() {
    for (const auto& [id, city] : Table<AutoAdvLoader>().Cities()) {
        GameObject* place = Need("Content/Map").Find(id);
        if (!place) continue;
        const AutoAdvTeamInfo* team = Data<AutoAdvPlayerData>().GetTeamInfo(id);
        // A city with a team shows either OnAdv or AdvEnd, by CanEnd. One without a team shows
        // Empty only if a start is allowed, so it may bear no mark at all.
        place->Need("Empty").SetActive(!team && Data<AutoAdvPlayerData>().CanAdvStart(id));
        place->Need("OnAdv").SetActive(team && !team->CanEnd());
        place->Need("AdvEnd").SetActive(team && team->CanEnd());
    }
    Need<Text>("Content/LeftCount/Text").SetText("今日剩余" + std::to_string(Data<AutoAdvPlayerData>().GetLeftCount()) + "次");
}

void AdventureMapMenu::SelectCity(const std::string& city) { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CityInfo, {city}); }

void AdventureMapMenu::DoExit() {
    Data<AutoAdvPlayerData>().CheckRD();
    UIBase::DoExit();
}

/*
 * Wires the buttons of the plain garden view and decides which of them are shown. Init binds the
 * left bar straight to menu actions, while the right bar's places go through BindPlace, which
 * sends the camera there first. Refresh then sorts the buttons by whether the garden is the
 * player's own or a visited one, and updates the hints.
 */
#include "game/garden/panels/GardenViewPanel.h"

#include "core/GameManager.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenPlayerData.h"
#include "game/garden/panels/GardenBuildPanel.h"
#include "game/story/NewStoryLoader.h"

namespace {
constexpr const char *left = "LeftBar/Grid/", *right = "RightBar/BtnGrid/";
}

void GardenViewPanel::Init() {
    GardenMenu& menu = Menu();
    const auto bind = [this, &menu](const std::string& button, std::function<void()> action) { menu.OnTap("Panels/" + Name() + "/" + button, std::move(action)); };
    bind("LeftBar/GoBackBtn", [&menu] { menu.DoExit(); });
    bind(left + std::string("GoShopBtn"), [&menu] { menu.GoShop(); });
    bind(left + std::string("GoBathBtn"), [&menu] { menu.GoBath(); });
    bind(left + std::string("GoWorldMapBtn"), [&menu] { menu.GoAdventureMap(); });
    bind(left + std::string("GoBuildBtn"), [&menu] { menu.Get<GardenBuildPanel>().GoBuildMode(true); });
    BindPlace("GoInviteBtn", GardenPlace::InviteBBQ, &GardenMenu::GoInvite);
    BindPlace("GoWishPoolBtn", GardenPlace::WishPool, &GardenMenu::GoWishPool);
    BindPlace("GoLeavingMsgBtn", GardenPlace::MsgBoard, &GardenMenu::GoLeavingMsg);
}
void GardenViewPanel::BindPlace(const char* button, GardenPlace place, void (GardenMenu::*open)()) {
    Menu().OnTap("Panels/" + Name() + "/" + right + button, [this, place, open] {
        // The menu opens from the camera's callback, not from the tap. open is a pointer to a
        // member function, so one handler serves all three places.
        World().SetCamGo(place, {Menu().Showing(), [&menu = Menu(), open] { (menu.*open)(); }});
    });
}

void GardenViewPanel::Refresh() {
    const bool home = Menu().enterType != GardenMenu::EnterType::visit;
    for (const char* button : {"GoBathBtn", "GoBuildBtn", "GoWorldMapBtn"}) Need(left + std::string(button)).SetActive(home);
    // Runs after the fixed buttons, so an unlock rule has the last word on a button that both set.
    // On a visit nothing is looked up, and a path without a button is skipped.
    for (const NewStoryUnlockFuncData* function : Table<NewStoryLoader>().GetAllButtonInKey("3"))
        if (GameObject* button = home ? Find(left + function->path) : nullptr) button->SetActive(function->isActiveBtn());
    for (const char* button : {"GoInviteBtn", "GoWishPoolBtn"}) Need(right + std::string(button)).SetActive(home);
    Need("RightBar/GarbageHintBar").SetActive(home);
    Need("LeftBar/EventBar").SetActive(home);
    Menu().Get<GardenBuildPanel>().RefreshBuildRd();
    Need(left + std::string("GoShopBtn/Content/RD")).SetActive(home && Data<GardenPlayerData>().IsNewShop());
    RefreshGarbageHint();
}
void GardenViewPanel::RefreshGarbageHint() const {
    // The counts are the player's own; on a visit Refresh hides the bar but still fills in the
    // text.
    const auto& mine = Data<GardenPlayerData>();
    Need<Text>("RightBar/GarbageHintBar/GarbageHintText").text = std::to_string(mine.GarbageChance) + "/" + std::to_string(mine.GarbageChanceMax());
}
void GardenViewPanel::ShowNewMessages(bool are) const { Need(right + std::string("GoLeavingMsgBtn/Content/RD")).SetActive(are); }

/*
 * Drives two menus about the next construction: one starts or finishes it, the other just tells
 * its price. In the first, Refresh runs on entering and every second after, so the start button
 * gives way to the finish button when the time runs out while the menu is open. It also keeps aim_
 * current, which StartBuild then sends.
 */
#include "game/hotel/menus/UplevelMenu.h"

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/TimeUtils.h"
#include "engine/Controls.h"
#include "game/building/BuildingLoader.h"
#include "game/building/RoomsData.h"
#include "game/hotel/menus/UplevelPanel.h"

void UplevelMenu::InitData() {
    OnTap("Panel/Button", [this] { StartBuild(); });
    OnTap("Panel/Done", [this] { DoneBuilding(); });
}
void UplevelMenu::DoOnEntering(const Args&) {
    Refresh();
    TimeUtils::GetInstance().AddInterval(Showing(), [this](int) { Refresh(); }, {.time = 1});
}
void UplevelMenu::Refresh() {
    aim_ = Data<RoomsData>().GetAimBuildingObjectId(nullptr, true);
    ShowUplevelPanel(Need("Panel"), aim_);
    const bool isDone = Data<RoomsData>().IsBuildingSomething() && Data<RoomsData>().getTimeSecLeft() == 0;
    Need("Panel/Done").SetActive(isDone);
    Need("Panel/Button").SetActive(!isDone);
}

void UplevelMenu::StartBuild() {
    Data<RoomsData>().DecoratBuild(aim_, Showing(), [this, work = Work()](const Json&) { DoExit(); });
}
void UplevelMenu::DoneBuilding() {
    Data<RoomsData>().ReqDoneBuild(Showing(), [this, work = Work()](const Json& reply) {
        // The listener is added before the request, so the load it waits for cannot be missed. The
        // menu closes only after the finished room, whose id comes in the reply, has its
        // decoration loaded.
        Data<RoomsData>().LoadDecoSuccess.Once(Showing(), [this] { DoExit(); });
        Data<RoomsData>().ReqLoadDecoOfRoom(reply["data"].str());
    });
}

void UplevelTipMenu::InitData() {
    OnTap("Board/Ok", [this] { DoExit(); });
}
void UplevelTipMenu::DoOnEntering(const Args&) {
    const auto& table = Table<BuildingLoader>();
    Need<Text>("Board/MoneyTip/Num").SetText(CommonUtils::GetNumString(table.GetCostOf(Data<RoomsData>().GetAimBuildingObjectId(nullptr, true)).gold));
}

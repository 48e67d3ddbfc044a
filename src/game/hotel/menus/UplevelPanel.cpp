/*
 * Fills a panel with the cost, duration and gains of the next room or house and says whether it
 * can be started. It keeps no state: everything is worked out from the room id, the building table
 * and the player's data, so the caller repeats the call to keep the panel current.
 */
#include "game/hotel/menus/UplevelPanel.h"

#include "core/GameManager.h"
#include "engine/Controls.h"
#include "game/building/BuildingLoader.h"
#include "game/building/RoomsData.h"
#include "game/items/CurrencyPlayerData.h"
#include "ui/widgets/UITools.h"

namespace {
const Color qualifiedCol = Color::Hex(0xa8602a), unqualifiedCol = Color::Hex(0xe04a1c);

std::string Minutes(int seconds) {            // 90: 1.5
    const std::string whole = std::to_string(seconds / 60);
    // The remainder becomes tenths of a minute, cut off rather than rounded: 100 seconds leave 40,
    // and 40 / 6 is 6, so the text is 1.6分钟.
    return (seconds % 60 == 0 ? whole : whole + "." + std::to_string(seconds % 60 / 6)) + "分钟";
}
void Show(const GameObject& panel, const char* path, const std::string& text, bool qualified) {
    Text& label = panel.Need<Text>(path);
    label.SetText(text);
    label.color = qualified ? qualifiedCol : unqualifiedCol;
}
}  // namespace

void ShowUplevelPanel(const GameObject& panel, const std::string& aim) {
    const auto& rooms = Data<RoomsData>();
    const auto& table = Table<BuildingLoader>();
    const int house = RoomsData::GetBuildingIdByRoom(aim), room = RoomsData::GetRoomNumber(aim);
    const bool isHouse = room == 1, exists = house <= table.MaxBuildingCount;
    const auto [price, seconds] = table.GetCostOf(aim);
    const bool enough = Data<CurrencyPlayerData>().IsEnoughCurrency(CurrencyKind::Gold, price);
    // Time left alone does not tell that a building is done, so isDone also asks whether one is
    // under way.
    const bool ready = exists && enough && !rooms.IsBuildingSomething(), isDone = rooms.IsBuildingSomething() && rooms.getTimeSecLeft() == 0;

    panel.Need<Text>("Title/Word").SetText(isHouse ? "建造新分店" : "升级旅馆");
    // A house past the limit borrows the picture of the last one.
    CommonUtils::SetSprite(panel.Need<Image>("House"), ResType::House_HousePack, std::min(house, table.MaxBuildingCount));
    panel.Need<Text>("Name").SetText(isHouse ? std::to_string(house) + " 号店" : std::to_string(house) + " 号店 · " + std::to_string(room) + " 楼");
    panel.Need("Rwd/Content/1").SetActive(!isHouse);
    panel.Need("Rwd/Content/2").SetActive(isHouse);
    panel.Need<Text>("Time/Text").SetText(Minutes(seconds));
    Show(panel, "Request/Text", std::to_string(price), enough);
    // The first reason that applies wins: done, limit reached, already building, too little gold.
    // A finished building thus still calls for its opening even if no further house can follow.
    // Only done and ready get the normal colour.
    Show(panel, "Tips/Text", isDone ? "已经完工啦，快去剪彩吧~" : !exists ? "分店数量已经达到上限啦～" : rooms.IsBuildingSomething() ? "已有项目正在建造中…" : !enough ? "哎呀呀…材料不足哦~" : "已获得足够的素材，可以升级房间啦！", ready || isDone);
    panel.Need<Text>("Button/Text").SetText(isHouse ? "开始建造" : "开始升级");
    panel.Need<Button>("Button").interactable = ready;
}

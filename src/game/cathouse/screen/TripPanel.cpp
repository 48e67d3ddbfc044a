/*
 * Offers the places of a trip and passes the chosen one on to the panel where the cat is equipped.
 * Open compares the cat's bond with what each place asks and wires the buttons; whether the cat is
 * fit to go is asked only at the tap.
 */
#include "game/cathouse/screen/TripPanel.h"

#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/cats/CatsInfoLoader.h"

namespace {
const std::pair<const char*, TripPlace> places[] = {{"Btn_Beach", TripPlace::beach}, {"Btn_Forest", TripPlace::forest}, {"Btn_Coffee", TripPlace::coffee}};
}

void TripPanel::Open(const Args&) {
    const CatHouseData* house = Houses().NowCatHouseData();
    if (!house) return;
    for (const auto& [name, place] : places) {
        const auto row = Table<CatHouseLoader>().tripPlaceInfoDic.find(place);
        GameObject& button = Need(std::string("PlaceGroup/") + name);
        // The level asked for is enough in itself: with reqLv 5, a bond of 4 is locked and one of
        // 5 is open. A place without a row in the table counts as open and keeps the text that its
        // button has.
        const bool isLocked = row != Table<CatHouseLoader>().tripPlaceInfoDic.end() && house->kizunaLv < row->second.reqLv;
        if (row != Table<CatHouseLoader>().tripPlaceInfoDic.end()) button.Need<Text>("Text").SetText(row->second.name);
        button.Need("lockSign").SetActive(isLocked);
        if (isLocked) button.Need<Text>("lockSign/text").SetText("羁绊等级" + std::to_string(row->second.reqLv) + "级后解锁");
        // The lock is the one found by Open. A bond that grows while the panel is open changes
        // nothing here until it is opened again.
        button.Need<Button>().OnClick(this, [this, place = place, isLocked] { if (!isLocked) OnClickPlaceBtn(place); });
    }
}

void TripPanel::OnClickPlaceBtn(TripPlace place) {
    const int ready = Houses().NowCatHouseData()->CanTrip();
    // 1 lets the cat go and -1 means that it sleeps; any other answer is told as illness.
    if (ready != 1) return SceneManager::ShowCommonLineTip(CatsInfoLoader::ToldOf(Houses().NowCatHouseData()->catId, ready == -1 ? "它睡着了，别吵醒它" : "它生病了，先照顾好它吧"));
    Menu().SetPanel({CatHouseMenu::Panel::trip_equip, place});
}

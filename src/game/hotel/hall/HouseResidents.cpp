// The house map's list of who lives in a house, floor by floor.
#include <algorithm>
#include <map>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/building/BuildingLoader.h"
#include "game/building/RoomsData.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/ChooseACatMenu.h"
#include "game/cats/PlayerCatsData.h"
#include "game/hotel/HouseMapMenu.h"
#include "net/GameKbeManager.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/UITools.h"

namespace {
// The hall's room id, in the form house, underscore, floor that the code below builds for every
// room.
constexpr const char *list = "ResidentList", *workRoom = "1_1";
bool Contains(const std::vector<int>& cats, int catId) { return std::find(cats.begin(), cats.end(), catId) != cats.end(); }

// An id of 0 and an id for which GetBaseInfo returns null both count as an empty seat: face and
// name go, "Add" comes. All of the marks are set before the early return, because the same slot is
// filled again when another house is shown.
void ShowCat(const GameObject& slot, int catId, const CatStates& atWork) {
    const CatInfo_BaseInfo* cat = catId == 0 ? nullptr : Table<CatsInfoLoader>().GetBaseInfo(catId);
    for (const char* part : {"Head", "Text"}) slot.Need(part).SetActive(cat != nullptr);
    slot.Need("Add").SetActive(!cat);
    const auto work = atWork.find(catId);
    slot.Need("Adv").SetActive(work != atWork.end() && work->second == CatState::DutyType_Adventure);
    if (!cat) return;
    CommonUtils::SetSprite(slot.Need<Image>("Head"), ResType::Cat_Face, cat->resID);
    slot.Need<Text>("Text").SetText(cat->name);
}
}  // namespace

// Wires the panel for whichever house is chosen later. The handlers keep the floor and the seat,
// but read ChoosenBuilding at the tap, so going to another house needs no new wiring.
void HouseMapMenu::InitResidents() {
    const auto hide = [this] { CommonAnimation::HidePanel(Need(list)); };
    Need<Button>("ResidentList/Mask").OnClick(this, hide);
    OnTap("ResidentList/Board/Close", hide);
    // The step isn't checked against the range here; LoadResidents disables Prev at house 1 and
    // Next at the last one.
    for (const auto& [button, step] : {std::pair("Prev", -1), std::pair("Next", 1)})
        OnTap(std::string("ResidentList/Board/InfoPad/") + button, [this, step = step] { OnChooseHouse(ChoosenBuilding + step); });
    for (int number = 1; number <= BuildingLoader::MaxRoomCount; ++number) {
        // Floor 3 reads names[2]. If MaxRoomCount grows past the three titles, the index runs off
        // the array.
        constexpr const char* names[] = {"一楼", "二楼", "三楼"};
        const std::string floor = "ResidentList/Board/ResidentPad/Floor" + std::to_string(number);
        Need<Text>(floor + "/Title").SetText(names[number - 1]);
        // With house 4 chosen, floor 2 gives "4_2". The number is captured by value, because the
        // loop is long over when the tap comes.
        const auto room = [this, number] { return std::to_string(ChoosenBuilding) + "_" + std::to_string(number); };
        OnTap(floor + "/GoRoom", [this, room] { GoBuilding(room()); });
        // A room can't be finished from this list. The button only closes it, which leaves the
        // player on the map.
        Need<Button>(floor + "/Lock/Unlock").OnClick(this, hide);
        const GameObject& seats = Need(floor + "/Content");
        for (int seat = 0; seat < seats.ChildCount(); ++seat)
            seats.Child(seat).Need<Button>().OnClick(this, [this, room, seat] { PickACat(room(), seat); });
    }
}

void HouseMapMenu::ShowResidentPanel() {
    // House 0 means that none is chosen. Otherwise the list is filled before it is shown, so the
    // last house doesn't flash up.
    if (!ChoosenBuilding) return;
    LoadResidents();
    CommonAnimation::ShowPanel(Need(list));
}

void HouseMapMenu::LoadResidents() {
    const GameObject& board = Need("ResidentList/Board");
    ShowInfo(board.Need("InfoPad"));
    CommonUtils::SetSprite(board.Need<Image>("InfoPad/HousePre"), ResType::House_HousePack, ChoosenBuilding);
    board.Need<Text>("InfoPad/Name").SetText(std::to_string(ChoosenBuilding) + " 号店");
    board.Need<Button>("InfoPad/Prev").interactable = ChoosenBuilding > 1;
    board.Need<Button>("InfoPad/Next").interactable = ChoosenBuilding < Data<RoomsData>().GetBuildingCount();
    for (int number = 1; number <= BuildingLoader::MaxRoomCount; ++number)
        LoadRoom(board.Need("ResidentPad/Floor" + std::to_string(number)), std::to_string(ChoosenBuilding) + "_" + std::to_string(number));
}

void HouseMapMenu::LoadRoom(const GameObject& floor, const std::string& roomId) {
    // Null means a locked room, while an empty list is an open room without cats, which shows its
    // seats. Both cases set the same three nodes, so a floor can change from one to the other.
    const std::vector<int>* cats = Data<RoomsData>().GetCatInRoom(roomId);
    floor.Need("GoRoom").SetActive(cats != nullptr);
    floor.Need("Content").SetActive(cats != nullptr);
    floor.Need("Lock").SetActive(!cats);
    floor.Need<Text>("Text").SetText(cats ? std::to_string(cats->size()) + "/" + std::to_string(PlayerCatsData::RoomSize) : "");
    if (cats) {
        const GameObject& seats = floor.Need("Content");
        const CatStates atWork = GetCatsAtWork();
        // Seats past the end of the list get 0: with two residents, seats 0 and 1 show them and
        // seat 2 shows "Add".
        for (int seat = 0; seat < seats.ChildCount(); ++seat) ShowCat(seats.Child(seat), seat < static_cast<int>(cats->size()) ? (*cats)[seat] : 0, atWork);
        return;
    }
    const bool isAim = Data<RoomsData>().GetAimBuilding() == roomId;
    const int left = Data<RoomsData>().getTimeSecLeft();
    const GameObject& unlock = floor.Need("Lock/Unlock");
    // Of the locked rooms only the one being built can have its button enabled, and only when its
    // time is up. The others show a lock instead of the timer.
    unlock.Need<Button>().interactable = isAim && left == 0;
    unlock.Need("Lock").SetActive(!isAim);
    unlock.Need("Timer").SetActive(isAim);
    if (!isAim) return;
    unlock.Need<Slider>("Timer/Down").maximum = static_cast<float>(Data<RoomsData>().GetBuildTotalTime());
    // The bar fills as time passes: with 600 seconds in total and 150 left, it stands at 450.
    unlock.Need<Slider>("Timer/Down").SetSilently(static_cast<float>(Data<RoomsData>().GetBuildTotalTime() - left));
    unlock.Need<Text>("Timer/Text").SetText(left > 0 ? MyStringUtil::GetTimeNumberBySec(left) : "完工啦！去地图上剪彩吧~");
}

// --- moving ---

void HouseMapMenu::PickACat(const std::string& roomId, int seat) {
    const std::vector<int>* living = Data<RoomsData>().GetCatInRoom(roomId);
    if (!living) return;
    std::vector<int> seats = *living;
    // Counted before the resize, which pads the list with 0 for free seats; after it the size
    // would be RoomSize for every room.
    const int fewest = std::min(static_cast<int>(seats.size()), PlayerCatsData::RoomSize);
    seats.resize(PlayerCatsData::RoomSize);
    const auto kind = roomId == workRoom ? PickCatSrcType::MenuType_Indoor : PickCatSrcType::MenuType_DecoShop;  // who works elsewhere can't work there, too
    // The choice comes back after this method has returned, so the callback keeps its own copy of
    // roomId.
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_ChooseACat,
                                            {kind, seat, PlayerCatsData::RoomSize, fewest, seats, "E",
                                             OwnedCall<std::vector<int>>(Showing(), [roomId](const std::vector<int>& chosen) { MoveCats(roomId, chosen); })});
}

// Those who leave take the rooms of those who come, in their order. A leaver for whom there is none looks for a free place elsewhere. Who is out at
// work can't work in the hall as well.
void HouseMapMenu::MoveCats(const std::string& roomId, const std::vector<int>& chosen) {
    // Held until the method returns, so it spans all the CatMove calls below.
    const Lock::Hold together = GameKbeManager::GetInstance().Together();
    // A copy from before the first move, by which comers and leavers are told apart. The room must
    // have a list; PickACat turns the others away.
    const std::vector<int> before = *Data<RoomsData>().GetCatInRoom(roomId);
    std::vector<std::string> left;                       // by those who come
    // With {5, 6} before and {5, 9, 0} chosen, 5 stays, 0 is a free seat, and 9 moves in from
    // "2_1". That room heads the list, so 6 will move there.
    for (const int catId : chosen) {
        if (catId == 0 || Contains(before, catId)) continue;
        if (const auto home = Data<PlayerCatsData>().GetRoomIdByCat.find(catId); home != Data<PlayerCatsData>().GetRoomIdByCat.end()) left.push_back(home->second);
        Data<PlayerCatsData>().CatMove(catId, roomId);
    }
    // A room with two free places is added twice. They come after the homes of the comers, so an
    // exchange goes before a free place. The max keeps an overfull room from turning into a huge
    // unsigned count.
    for (int i = 0; i < Data<RoomsData>().GetRoomTotalCount(); ++i)
        if (const std::string other = RoomsData::GetRoomIdBySortedIdx(i); other != roomId)
            left.insert(left.end(), static_cast<std::size_t>(std::max(0, PlayerCatsData::RoomSize - Data<RoomsData>().GetCatCountInRoom(other))), other);
    const CatStates atWork = GetCatsAtWork();
    // Who will be in the hall afterwards: the choice itself if the hall is being filled, else its
    // residents less those chosen for the other room.
    std::vector<int> hall = roomId == workRoom ? chosen : *Data<RoomsData>().GetCatInRoom(workRoom);
    std::erase_if(hall, [&](int catId) { return catId == 0 || (roomId != workRoom && Contains(chosen, catId)); });
    for (const int catId : before) {
        if (catId == 0 || Contains(chosen, catId)) continue;
        // A cat out at work passes over places in the hall, which stay in the list for the next
        // leaver.
        const auto place = std::ranges::find_if(left, [&](const std::string& room) { return room != workRoom || !atWork.contains(catId); });
        const std::string home = place == left.end() ? PlayerCatsData::NoRoom : *place;
        Data<PlayerCatsData>().CatMove(catId, home);
        if (home == workRoom) hall.push_back(catId);
        // Each place is given away once. The cat's new home was copied from it before, so the
        // erase doesn't touch it.
        if (place != left.end()) left.erase(place);
    }
    if (hall.empty()) SceneManager::ShowCommonLineTip("大厅里没有猫咪招呼客人啦~");
}

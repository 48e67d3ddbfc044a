// The map of the hotel's houses, two in a column: building, rent, who lives where, and the way into each room.
//
// What it shows follows from the player's data, and is put right each second (Refresh). ChoosenBuilding is all that it keeps itself.
#pragma once
#include <string>
#include <vector>

#include "ui/menus/UIBase.h"

class CommonMoneyAnitip;
class DragScrollUtil;
class RoomsData;

class HouseMapMenu : public UIBase {
public:
    static inline bool EnableScrollItemsScroll = false;  // its decorations follow the map: while it is shown and in front

    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnPausing(UIBase* pausedBy) override;
    void DoOnResuming() override;
    void DoOnExiting() override;
    void OnResize() override;

    // For its columns.
    void OnChooseHouse(int buildId);                     // 0: none
    int ChoosenBuilding = 0;
    void GoBuilding(const std::string& roomId);          // into the hall
    void DoneBuilding();                                 // its time is over

    static void MoveCats(const std::string& roomId, const std::vector<int>& chosen);  // those are to live there

private:
    void InitAllScrollItems();
    void PlaceCamera();
    void ClearMeadow();
    void ChooseAndShow(int buildId);                     // scrolls there
    void Refresh();
    void ShowLight();                                    // the land and its houses by the hour
    void ShowInfo(const GameObject& panel) const;
    void ReceiveRent();
    void ShowUplvPanel();
    void StartBuild();
    void PlaySuccess(const std::string& roomId);

    // HouseResidents.cpp
    void InitResidents();
    void ShowResidentPanel();
    void LoadResidents();
    void LoadRoom(const GameObject& floor, const std::string& roomId);
    void PickACat(const std::string& roomId, int seat);

    std::string aim_;                                    // what the panel offers to build
    Vec2 menuPlace_, infoPlace_;                         // of the two bars, when they are shown
    Ref<DragScrollUtil> scrollRect;
    Ref<CommonMoneyAnitip> commonMoneyAnitip;
};

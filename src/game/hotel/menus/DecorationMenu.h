// Furnishing the hall's room, part by part, on a preview of it. Nothing is the player's until it is saved.
//
// What may be placed: the default pieces, pieces that stand nowhere, and what the room itself holds.
#pragma once
#include <string>
#include <vector>

#include "engine/Tween.h"
#include "game/building/RoomsData.h"
#include "ui/menus/UIBase.h"

class RoomResLoader;

class DecorationMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnResuming() override;

private:
    enum class PageMode { Diy = 0, Recommended = 1, Recent = 2 };  // single pieces; suits; what was saved lately

    void InitPanel();                                    // as the room is now
    void OnLoaded();
    void SetTabPage(int page);                           // of the parts, three at a time
    void SelectPart(int part);
    void SwitchMode(PageMode mode);

    int Stock(const std::string& itemID) const;          // that may stand in this room
    bool CanPlace(const std::string& itemID) const;
    void RefreshPreview();
    void DoFlash();                                      // the selected part lights up twice
    void ShowPiece(GameObject& row, const std::string& itemID);
    void ShowPlan(GameObject& row, const std::string& name, const std::string& icon, const RoomDeco& plan);
    void Choose(const RoomDeco& deco);                   // as far as there are pieces

    void Save();
    void OnSaveSuccess();

    Ref<RoomResLoader> aimRoom;
    std::string aimRoomId;
    RoomDeco oldDecorate, currentDecorate;
    int curTabPage = 0, decorateMode = 1;                // the part, from 1
    PageMode curMode = PageMode::Diy;
    std::vector<std::string> SortedAllFurniture;         // of that part
    Sequence matSequence;
};

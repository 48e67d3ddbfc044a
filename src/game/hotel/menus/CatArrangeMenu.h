// Which of the player's cats work in the hall. The tips there follow from how well they suit the day's guests.
#pragma once
#include <vector>

#include "lib/OwnedCall.h"
#include "ui/menus/UIBase.h"

class CatArrangeMenu : public UIBase {
public:
    void InitData() override;
    void DoOnNewData() override { RefreshView(false); }
    void DoOnEntering(const Args& args) override;  // what the hall does when others have moved in

private:
    const std::vector<int>& RoomCats() const;
    void RefreshView(bool withChange);
    void ShowCat(int seat, int catId);
    void RefreshView_Propety();
    void RefreshView_DataTip(bool withChange);
    void ChangePropertyShowSate();
    void FlipIn();
    void OpenCatPage(int catId);
    void OpenChooseACatMenu(int seat);
    void OnChooseCats(const std::vector<int>& newCats);
    void SetBubble(int catId);

    bool needShowProperty = true;
    float onShowTPM = 0;                           // tips in ten minutes, as shown
    float posY_DeltaTip = 0;                       // at rest
    OwnedCall<> RefreshRoomCat;
    Ref<GameObject> bubble_;
};

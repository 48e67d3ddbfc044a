// The hotel's main screen: the house and its street, by day and by night. Everything else opens from here.
#pragma once
#include <memory>
#include <string>

#include "game/building/DayNightCycleManager.h"
#include "game/hotel/HotelButtonAndMsg.h"
#include "ui/menus/UIBase.h"
#include "ui/menus/UIManager.h"

class HotelMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoAfterEntering() override;
    void DoOnPausing(UIBase* pausedBy) override;
    void DoOnResuming() override;
    void DoOnNewData() override;
    void OnFrame() override { ShowIncome(); }

    void CheckOtherPanel();     // what waits for the player: a story, or the next pop-up

private:
    void StoryReceveMsg(const std::string& wish);  // a story leads the player somewhere
    void WearSkins() const;
    void ShowTurnover();
    void PointAt(GameObject& button);              // until the player is back
    void PlayHotelSound() const;
    static void InitRedData();  // what waits since an earlier visit
    void ShowIncome();          // in the bubble
    void DoReciveMoneyEffect(int amount);

    void ShowAmount();
    int shownIncome = 0;
    Sequence guide;
    std::unique_ptr<HotelButtonAndMsg> hotelButtonAndMsg;
};

// The hotel scene's menus.
class Indoor_Manager : public UIManager {
protected:
    void SetUI() override;
};

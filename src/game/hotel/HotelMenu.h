// The hotel's main screen: the house and its street, by day and by night. Everything else opens from here.
#pragma once
#include <memory>
#include <optional>

#include "game/hotel/HotelButtonAndMsg.h"
#include "ui/menus/UIBase.h"
#include "ui/menus/UIManager.h"

class HotelMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;

private:
    void RefreshINFO();         // what the player owns
    static void InitRedData();  // what waits since an earlier visit
    void SetBGEF(bool night);   // at once
    void ChangeBGEF();          // the light changes slowly, when it is time
    std::optional<bool> isNight;
    std::unique_ptr<HotelButtonAndMsg> hotelButtonAndMsg;
};

// The hotel scene's menus.
class Indoor_Manager : public UIManager {
protected:
    void SetUI() override;
};

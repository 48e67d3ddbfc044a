// The buttons of the hotel's main screen that do more than open a menu.
#pragma once
#include <string>

#include "ui/menus/Args.h"

class UIBase;

class HotelButtonAndMsg {
public:
    explicit HotelButtonAndMsg(UIBase& screen);
    static void GoIndoor();                  // into the hall

private:
    void Opens(const std::string& button, const std::string& menu, const Args& args);  // not there while a later version brings the menu
    UIBase& screen_;
};

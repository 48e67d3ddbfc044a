// The board on which the player chooses how many portions of a dish to cook: a part of the kitchen's screen.
#pragma once
#include <string>

#include "engine/GameObject.h"

class KitchenMenu;
struct FoodProductItem;

class KitchenCompoundDoneMenu : public Component {
public:
    void InitData(KitchenMenu& menu);
    void DoShow(const std::string& itemID);

private:
    int GetMaxCookNum() const;
    void OnClickChangeNumBtn(int step);
    void OnClickDoneBtn();
    void UpdateMenuInfo();

    KitchenMenu* kitchenMenu = nullptr;                  // its own screen
    const FoodProductItem* foodProductItem = nullptr;
    int cookNum = 1, maxCookNum = 1;
};

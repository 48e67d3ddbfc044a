// One recipe in the kitchen's list, as long as a row shows it. What its buttons do later goes by the recipe: the row may show another then.
#pragma once
#include <cstddef>
#include <string>

#include "engine/GameObject.h"

class KitchenMenu;
class Text;
struct FoodProductItem;

class KitchenItem {
public:
    static constexpr const char *unlockSound = "event:/Farm/kitchen_button_unlock", *upgradeSound = "event:/Farm/kitchen_button_upgrade";

    KitchenItem(KitchenMenu& menu, GameObject& row, const std::string& itemID);
    void SetBaseInfo() const;

    // The same on the kitchen's other boards. A count is red where something is lacking or full.
    static void ShowCount(Text& text, const std::string& count, bool fine);
    static void ShowCompoundBtn(GameObject& button, const std::string& itemID);
    // The ingredients, one a slot, as they are once so many portions are cooked.
    static void SetSourceItemInfo(GameObject& slots, const FoodProductItem& dish, int portions, const Owner& owner);

private:
    void SetLockNodeInfo(GameObject& node) const;
    void SetUnlockNodeInfo(GameObject& node, int level) const;
    void OnClickLockBtn() const;
    void OnClickLevelUpBtn() const;
    void OnClickCompoundBtn() const;
    void Unlock() const;
    void LevelUp() const;
    void Ask(const std::string& question, void (KitchenItem::*action)() const) const;

    KitchenMenu& kitchenMenu;
    GameObject& row;
    std::string itemId;
    const FoodProductItem& foodProductItem;
};

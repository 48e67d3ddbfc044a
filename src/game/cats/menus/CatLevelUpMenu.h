// Gifts for a cat that lives here: the player picks one and how many, sees what they would bring, and gives them. Whose they are was
// chosen before (IndoorManager::CatToInviteOrFeed).
#pragma once
#include <string>
#include <vector>

#include "game/cats/CatsExcelLoader.h"
#include "ui/menus/UIBase.h"

struct GiftItem;
class LoopScroll;

class CatLevelUpMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnExiting() override { Release(); }
    void OnFrame() override;                   // while a button is held the number runs, faster and faster

private:
    LoopScroll& List() const;
    void RefreshGiftItem();
    void ShowGift(GameObject& cell, const std::string& itemId);
    void ChangeSelectItem(const std::string& itemId);
    void BindStep(const std::string& button, int step);
    void Hold(GameObject& button, int step);
    void Release();
    void ChangeCount(int to);
    void RefreshClonessInfo();
    void RefreshCatInfo();
    void ToUseItem();
    void AskUseItem();                         // what lies beyond the top level is lost

    bool CanGive() const;
    bool ReachesTop() const;
    int Stock() const;

    int catID = 0;
    std::vector<std::string> gifts_;
    std::string nowSelectItemId;
    const GiftItem* selectItem = nullptr;
    int useItemNum = 0;
    GrowResult growResult;                     // what so many would bring

    int step_ = 0;                             // of the button that is held
    Ref<GameObject> held_;
    float heldFor_ = 0, waited_ = 0;
};

// A rush in the hall: for some seconds fifty guests storm the counter and tip the cats behind it, and a crowd cheers. Then a board says what
// it has brought, and that is paid at once.
#pragma once
#include <vector>

#include "engine/Tween.h"
#include "game/guests/GuestData.h"
#include "game/guests/PromotionActivityCountMenu.h"
#include "lib/Lock.h"

class ShoppingManager;
class UIIndoor;

class PromotionManager : public Component {
public:
    float PromotionTime = 6;
    void Fields(FieldVisitor& field) override { field("PromotionTime", PromotionTime); }
    void Enter(UIIndoor& hall);
    bool IsInPromotion() const { return running_ != nullptr; }

private:
    void ShowButton();                               // how often, or how long until the next one
    void ReqPromotion();
    void StartPromotion();
    void InitWaiter();
    void DrawGuests();
    void Record(const GuestData& guest, int count) const;  // what it buys, among the sales of the day
    void InitGuestList();
    void SpawnForPromotion(const GuestPtr& guest, int point);
    void DoAction(const GuestPtr& guest, GameObject& view);
    void InitGossipList();
    std::string getGossip() const;
    void CreateAGossip(const std::string& text, bool isLeft);
    void DoAfterPromotion();
    void OnCloseCountMenu();
    void OnEndPromotion();

    Ref<UIIndoor> uiIndoor;
    ShoppingManager* shoppingManager = nullptr;
    Lock::Hold running_, hall_;                      // the rush; and the hall takes no touches
    std::vector<GuestPtr> guestDataList;
    PromotionTakings takings_;
    std::vector<std::pair<int, std::string>> commentDic;
    std::vector<int> waiters_;                       // by figure
};

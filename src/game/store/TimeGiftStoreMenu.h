// The player is short of crystals or tickets: what there is for money, and the offer that runs just now. Opened with the trigger's number,
// and perhaps how many crystals are needed.
#pragma once
#include "game/store/TimeGifts.h"
#include "game/store/menu/StoreTab.h"
#include "ui/menus/UIBase.h"

class TimeGiftStoreMenu : public UIBase, public IStorePage {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void SortAndInitPage() override;                   // the packs
    void DoOnNewData() override;

private:
    void SetLackTip();
    void ShowOffer();
    void OnTimeRefresh();                              // each second
    void BuyOffer();
    TimeGiftTriggerType triggerType{};
    int _needAmount = 0;
    std::string offer_;                                // the gift's id; empty: there is none
    std::vector<Ref<BaseStoreItem>> packs_;
    Lock reqing;
};

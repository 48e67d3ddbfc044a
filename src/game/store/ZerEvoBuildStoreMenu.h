// The anniversary's little store: one gift, then the other, or both at once, below pictures of what is in them.
#pragma once
#include "engine/Tween.h"
#include "game/store/QuickStoreMenus.h"

class ZerEvoBuildStoreMenu : public OfferMenu {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnNewData() override { SetBuyState(); }
    void OnFrame() override;

private:
    void SetBuyState();
    void Buy(const char* id);
    void SetFirstMode();
    void ShowMode();
    void Fade(float time);                             // to the picture of this page and mode
    int currMode = 0, currPage = 0;
    bool isModeChange_ = false;
    float timer_SwitchPage = 0;
    Sequence fade_;
};

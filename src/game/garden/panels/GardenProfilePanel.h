// What can be done with the cat that the player has tapped. The resident of a cat's house can also be sent to its bowls.
#pragma once
#include "game/garden/GardenCatFocus.h"
#include "game/garden/GardenMenu.h"

class CatInteractBtnItem;
struct CatTask;

class GardenProfilePanel : public GardenPanel {
public:
    using Tool = GardenCatFocus::CatPlayType;
    static SpritePtr ToolOf(Tool tool, int catId);  // what that cat is played with, or brushed

    void Init() override;
    void Refresh() override;
    void OnFrame() override;
    void ShowCat(int catId);
    void RefreshCatPlayNumText() const;            // how often a day is left
    void RefreshCatPlayButtonVisual(Tool inHand);

private:
    CatInteractBtnItem& Btn(const char* name) const;
    void GoFeed() const;
    void ShowStateTip(const CatTask& task) const;
    int catId_ = 0;
};

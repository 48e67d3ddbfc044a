// A row of filter buttons: its child "Tags" holds one for each value, each with "BG" and "Text". The first one stands for all.
#pragma once
#include "engine/Controls.h"

class FilterBar : public Component {
public:
    void Fields(FieldVisitor& field) override;
    void InitFilterBar(int curr_RarityFilter, const Owner& owner, std::function<void(int)> AfterConfigChanged);
    void OnClickARarityFilter(int idx);
    int Filter() const { return customRarityFilter; }

private:
    void SetFilterRarityBtnsView();
    SpritePtr filterBtnBG_En, filterBtnBG_Un;     // of a button that is chosen, and of the others
    Color FontColor_En, FontColor_Un;
    Signal<int> DoAfterConfigChange;
    int customRarityFilter = 0;
};

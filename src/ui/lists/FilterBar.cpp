/*
 * Keeps one chosen filter value and paints the buttons after it. A button's value is its position
 * under "Tags", so reordering the children changes what they mean. A click repaints first and then
 * tells the listener.
 */
#include "ui/lists/FilterBar.h"

void FilterBar::Fields(FieldVisitor& field) {
    field("filterBtnBG_En", filterBtnBG_En);
    field("filterBtnBG_Un", filterBtnBG_Un);
    field("FontColor_En", FontColor_En);
    field("FontColor_Un", FontColor_Un);
}

void FilterBar::InitFilterBar(int curr_RarityFilter, const Owner& owner, std::function<void(int)> AfterConfigChanged) {
    customRarityFilter = curr_RarityFilter;
    // The starting value is only painted; the callback first hears of a later change.
    DoAfterConfigChange.Set(owner, std::move(AfterConfigChanged));
    const GameObject& tags = Need("Tags");
    for (int value = 0; value < tags.ChildCount(); ++value)
        tags.Child(value).Need<Button>().OnClick(this, [this, value] { OnClickARarityFilter(value); });
    SetFilterRarityBtnsView();
}
void FilterBar::OnClickARarityFilter(int idx) {
    // A click on the value already chosen raises nothing.
    const bool changed = std::exchange(customRarityFilter, idx) != idx;
    SetFilterRarityBtnsView();
    if (changed) DoAfterConfigChange.Raise(idx);
}
void FilterBar::SetFilterRarityBtnsView() {
    const GameObject& tags = Need("Tags");
    for (int value = 0; value < tags.ChildCount(); ++value) {
        // Value 0 lights every button; value 2 lights the third alone, and the one for all goes
        // dark.
        const bool chosen = customRarityFilter == 0 || customRarityFilter == value;
        tags.Child(value).Need<Image>("BG").SetSprite(chosen ? filterBtnBG_En : filterBtnBG_Un);
        tags.Child(value).Need<Text>("Text").color = chosen ? FontColor_En : FontColor_Un;
    }
}

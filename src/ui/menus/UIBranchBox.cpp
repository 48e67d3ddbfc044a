/*
 * Fills the box's texts, shows one of its two button sets and gives each button its word and its
 * action.
 */
#include "ui/menus/UIBranchBox.h"

#include "engine/Controls.h"

namespace {
// Indexed by BranchWord: Cancel is 2, hence the last word.
constexpr const char* words[] = {"再看看", "好的", "取消"};
}

void UIBranchBox::InitBox(const std::string& title, const std::string& content, const Owner& owner, const BranchButtonStruct& confirmButton,
                          const BranchButtonStruct& cancelButton, bool isBigButton) {
    Need<Text>("Board/Title").SetText(title);
    Need<Text>("Board/Text").SetText(content);
    Need("Board/ChooseBox/Big").SetActive(isBigButton);
    // Both sets are switched, since the box is kept and may have shown the other one last time.
    Need("Board/ChooseBox/Small").SetActive(!isBigButton);
    const GameObject& shown = Need(isBigButton ? "Board/ChooseBox/Big" : "Board/ChooseBox/Small");
    for (const auto& [name, button] : {std::pair("Yes", &confirmButton), std::pair("No", &cancelButton)}) {
        shown.Need<Text>(std::string(name) + "/Text").SetText(words[static_cast<int>(button->BranchButtonWord)]);
        // A caller's own action replaces the closing, so it has to close the box itself.
        if (button->OnButtonClick) shown.Need<Button>(name).OnClick(owner, button->OnButtonClick);
        else shown.Need<Button>(name).OnClick(this, [this] { DoExit(); });
    }
}

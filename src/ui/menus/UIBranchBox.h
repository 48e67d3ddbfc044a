// A choice between two ways to go on: whoever pushes "BranchBox" fills it with InitBox.
#pragma once
#include <functional>
#include <string>

#include "ui/menus/UIBase.h"

enum class BranchWord { SeeSeeMore = 0, Ok = 1, Cancel = 2 };

struct BranchButtonStruct {
    BranchWord BranchButtonWord = BranchWord::Ok;
    std::function<void()> OnButtonClick = nullptr;  // empty: closes the box
};

class UIBranchBox : public UIBase {
public:
    void InitBox(const std::string& title, const std::string& content, const Owner& owner, const BranchButtonStruct& confirmButton,
                 const BranchButtonStruct& cancelButton, bool isBigButton = false);
};

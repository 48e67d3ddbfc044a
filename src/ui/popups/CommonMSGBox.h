// The message box: a title, a scrolling text, a choice of buttons.
#pragma once
#include <string>
#include <vector>

#include "ui/menus/CommonMenu.h"

class CommonMSGBox : public CommonMenu {
public:
    void InitData() override;
    // A second call while it is open replaces texts and options.
    void ShowView(const std::string& title, const std::string& content, const BaseCommonMSGType& options);
    void HideView();

private:
    void SetBtnType();
    void Press(std::function<void()> BaseCommonMSGType::*action);
    std::vector<GameObject*> btnTypeList;
    BaseCommonMSGType nowShowCommonMSGType;
};

// A question with two answers.
#pragma once
#include <string>

#include "ui/menus/CommonMenu.h"

class CommonWarningTip : public CommonMenu {
public:
    void InitData() override;
    void ShowView(const std::string& title, const std::string& content, std::function<void()> onDone, std::function<void()> onCancle);

private:
    void HideView(const std::function<void()>& answer);
    std::function<void()> OnDone, OnCancle;
};

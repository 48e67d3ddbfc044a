// A question with two answers.
#pragma once
#include <string>

#include "lib/Signal.h"
#include "ui/menus/CommonMenu.h"

class CommonWarningTip : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/CommonWarningTip"};
    void InitData() override;
    void ShowView(const std::string& title, const std::string& content, const Owner& owner, std::function<void()> onDone,
                  std::function<void()> onCancle = nullptr);

private:
    // Takes one of the two signals below by reference and leaves it empty; the other keeps its
    // answer until the next ShowView.
    void HideView(Signal<>& answer);
    Signal<> OnDone, OnCancle;
};

// A question with up to three answers, as a part of another menu's template.
#pragma once
#include <array>
#include <functional>
#include <string>

#include "engine/Tween.h"
#include "lib/Signal.h"

class CommonThreeSelectMenu : public Component {
public:
    using Answers = std::array<std::function<void()>, 3>;
    void InitData(const Owner& owner, Answers answers);  // an answer that is empty is not offered
    void ShowView(const std::string& title, const std::string& content);
    void HideView(std::function<void()> completeCall = nullptr);

private:
    GameObject& Btn(std::size_t index) const;
    void Answer();
    std::array<Signal<>, 3> OnClickBtn;
    Signal<>* chosen = nullptr;        // while the menu closes
    Life bounce;                       // of the button that was tapped
    Sequence closing;
};

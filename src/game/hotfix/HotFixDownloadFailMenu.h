// The update can't go on: why, a way to try again, and one to the customer service.
#pragma once
#include <functional>
#include <string>

#include "engine/GameObject.h"

class UIStart;

class HotFixDownloadFailMenu : public Component {
public:
    void InitData(UIStart& uIStart);
    void DoShow(int code, std::function<void()> connectCall, const std::string& text);
    void DoHide() { SetActive(false); }

private:
    void Press(const char* button, std::function<void()> then);
    std::function<void()> connectCall_;
    bool aning = false;
};

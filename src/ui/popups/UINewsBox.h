// One line of news, with a yes and a no where they lead somewhere.
#pragma once
#include <functional>
#include <string>

#include "ui/menus/CommonMenu.h"

class UINewsBox : public CommonMenu {
public:
    static constexpr PopUpKind kind{"NewsBox", true, Layer::Boxes};
    void InitData() override;
    void DoShow(const std::string& line);
    void DoShow(const std::string& line, const Owner& owner, std::function<void()> yes);  // else the player may close it
    void DoShow(const std::string& line, const Owner& owner, std::function<void()> yes, std::function<void()> no);
    void DoShowNews(const std::string& line);               // but not into a story
    void SetNeedDownload(const std::string& line);  // a newer game: there, or nowhere
    void Close();

private:
    void Ask(const std::string& line, bool answers, bool canBeClosed);
    void Bind(const char* button, const Owner& owner, std::function<void()> action);
};

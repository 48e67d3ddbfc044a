// One line of news, with a yes and a no where they lead somewhere.
#pragma once
#include <string>

#include "ui/menus/Args.h"
#include "ui/menus/CommonMenu.h"

class UINewsBox : public CommonMenu {
public:
    void InitData() override;
    // The line, and up to two std::function<void()>: what yes does, and what no does. With two, the player has to choose.
    void DoOnEntering(const std::string& line, const Args& args);
    void SetNeedDownload(const std::string& line);  // a newer game: there, or nowhere
    void Close();

private:
    void ShowLine(const std::string& line);
    void Bind(const char* button, std::function<void()> action);
};

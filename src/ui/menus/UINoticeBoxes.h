// Two menus of the stack for when the game can't go on by itself.
#pragma once
#include "ui/menus/UIBase.h"

// "NetworkBox": the connection is lost. It asks for patience first, and after a while for the player's help.
class UINetwordBox : public UIBase {
public:
    void DoOnEntering(const Args& args) override;
    void Close() { DoExit(); }

private:
    void ShowFirstProcess();
    void ShowSecondProcess();
    void setText(const char* line, bool withButton);
};

// "ErrorBox": an error, its text the first argument. It always ends in a new start, with a report or without.
class UIErrorBox : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;

private:
    void Cancle();
    void Done();
};

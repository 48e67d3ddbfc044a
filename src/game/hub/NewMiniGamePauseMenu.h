// What lies over every game of the hall: a rest, the rules, and a way out that asks first when a play would be wasted.
#pragma once
#include "engine/GameObject.h"

class MiniGameMenuUI;

class NewMiniGamePauseMenu : public Component {
public:
    void InitData(MiniGameMenuUI& game);
    void ResetTryPlayState();                            // a game begins
    void ShowButtonGroups(bool shown);                   // hidden wherever the game can't rest
    void Pause();

private:
    void SetPanel(const char* panel);                    // one of those in "MainConten"; null: none, and the game goes on
    void DoShowBtnAni();
    void AskQuit();
    void Quit();
    Ref<MiniGameMenuUI> game_;
    float cancleBtnStartPos = 0, continueBtnStartPos = 0;
};

// A game of the hall, as a menu over it. It opens with its first round; a round that was paid for reports its score, a try reports nothing.
#pragma once
#include <string>
#include <vector>

#include "engine/Figure.h"
#include "engine/Routine.h"
#include "ui/menus/UIBase.h"

struct MiniGameResult {
    bool isWin = false;
    int score = 0;
    std::vector<bool> rounds{};                          // how each one went
    std::string detail{}, tip{};                         // what the score is made of; what is said in place of the usual words
};

class MiniGameMenuUI : public UIBase {
public:
    explicit MiniGameMenuUI(const char* id) : gameID(id) {}
    const std::string gameID;
    bool trying = true;                                  // costs nothing and earns nothing

    void InitData() override;
    void DoOnEntering(const Args& args) override;        // whether it is a try: else it has been paid for
    void DoOnExiting() override;
    void OnFocus(bool hasFocus) override;                // who is called away finds it waiting
    void StartGame();                                    // from its first round
    void ExitGame() { DoExit(); }
    void ReplayGame();                                   // which costs as much as the first time
    void PauseGame();
    void ResumeGame();
    float Delta() const;                                 // of the game's own time, which rests with it
    void ShowPause(bool possible);                       // its button, and that of the rules
    void PlaySound(const std::string& name) const;       // of the hall's
    void StopSound(const std::string& name) const;

protected:
    virtual Routine Play() = 0;                          // to its end
    Task<> Pass(float seconds);
    void PopPanel(const MiniGameResult& result);

private:
    bool pausing = false;
    Routines::Id game_ = 0;
    std::vector<std::pair<Ref<SkeletonGraphic>, float>> frozen_;
    std::vector<std::string> resting_;                   // sounds, in a pause
};

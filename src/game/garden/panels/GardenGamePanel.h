// Games with the cat in focus. The panel is what they share: the way back, the marks of the turns, and the reward at the end. Each game is a
// template of its own, made when it begins, and one routine from its first word to its last.
#pragma once
#include "engine/Routine.h"
#include "game/garden/GardenMenu.h"

class GardenCat;
class GardenGamePanel;
class Json;
struct RewardItem;

class GardenMiniGame : public Component {
public:
    enum class WinState { lose = 0, win = 1, draw = 2 };
    virtual Routine Play() = 0;                    // a whole game; `winState` holds its result then
    virtual void Exit() {}                         // it goes, also half-way
    WinState winState = WinState::lose;

protected:
    GardenGamePanel& Panel() const;
    GardenCat& Cat() const;
    void CatPlays(const char* animation) const;
    void CatSays(const std::string& text, float seconds = 60) const;  // until something else is said
    void CatIsSilent() const;
};

class GardenGamePanel : public GardenPanel {
public:
    enum class Game { Rps = 1, Music = 2 };
    struct Mark {
        const char* sprite;
        float size;
    };
    void Init() override;
    void GoMiniGame(Game game);
    void ExitGame();
    void ShowMiniGameBackBtn(bool show) const;

    // --- a mark for each turn ---
    void ResetMarks(int turns) const;              // 0: the game has none
    void ShowTurnHint(int turn) const;
    void SetMark(int turn, Mark mark) const;
    void ShowWinMarkIndex(int turn) const;
    void ReShowWinMark() const;                    // large, in the middle, and empty again
    void HideWinMark() const;

private:
    Routine Run(GardenMiniGame& game);
    void GameEndReward(GardenMiniGame::WinState result);
    void ShowRewards(const Json& reply);
    void ShowReward(const std::vector<RewardItem>& rewards);
    void EndSoon(const char* why);
    Ref<GardenMiniGame> nowMiniGame;
    Life running_;
};

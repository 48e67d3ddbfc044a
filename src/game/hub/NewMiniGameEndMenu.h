// How a game of the hall went, what the server gives for it, and whether there is another round.
#pragma once
#include "engine/GameObject.h"

class Json;
class MiniGameMenuUI;
struct MiniGameResult;

class NewMiniGameEndMenu : public Component {
public:
    void InitData(MiniGameMenuUI& game);
    void PopPanel(const MiniGameResult& result);

private:
    void SetTips(const MiniGameResult& result);
    void SetRounds(const MiniGameResult& result);
    void SetReplayBtn(bool isWin);
    void ShowReward(const Json& reply);
    Ref<MiniGameMenuUI> game_;
};

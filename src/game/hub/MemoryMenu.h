// The curtain opens on a street for a few seconds. Then: how many of them were there?
#pragma once
#include <vector>

#include "game/hub/MemoryRound.h"
#include "game/hub/MiniGameMenuUI.h"

class MemoryMenu : public MiniGameMenuUI {
public:
    MemoryMenu();
    void InitData() override;

protected:
    Routine Play() override;

private:
    struct Mover {
        GameObject* target;
        float speed, delayTime = 0;                      // units a second; it waits so long
    };
    std::vector<Mover> InitStageData(const MemoryRound& round);
    Routine CountDown(int round);
    Routine Show(std::vector<Mover> movers);
    Task<bool> Ask(const MemoryRound& round);
    void SetCurtain(bool open);
    void SetHint(const MemoryRound& round);
};

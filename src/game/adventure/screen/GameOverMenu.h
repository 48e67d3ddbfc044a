// How a run has ended: who has come closer, and what was seen on the way. From here one walks again, or home.
#pragma once
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "game/adventure/AdvManager.h"
#include "game/cats/CatsExcelLoader.h"
#include "ui/menus/UIBase.h"

class AdvGameManager;

struct AdvRunResult {
    bool isWin = false;
    int closeness = 0;                                 // for each cat
    std::map<int, GrowResult> growth;                  // and what comes of it
    std::string place;
    AdvManager::Team cats{};
    std::vector<std::pair<std::string, int>> finds;    // new recipes by their number, and what else is rare, come first
    AdvRunResult() = default;
    AdvRunResult(const AdvGameManager& run, int closeness, std::map<int, GrowResult> growth);
};

class GameOverMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;      // an AdvRunResult
    void DoExit() override;                            // home

private:
    void ShowCats(const AdvRunResult& result);
    void ShowFinds(const AdvRunResult& result);
};

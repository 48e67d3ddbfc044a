// A small board of nine tiles, laid out and nothing more: for a lesson that wants to point at one.
#pragma once
#include <memory>

#include "game/collect/board/BaseCollectPlayManager.h"
#include "game/collect/board/CollectLevelRun.h"
#include "ui/menus/UIBase.h"

class TutorialCollectGrid : public UIBase {
public:
    void DoOnEntering(const Args&) override;

private:
    CollectMapOnceLevelData curLevelData;
    CollectLevelRun run_;
    std::unique_ptr<BaseCollectPlayManager> board_;
};

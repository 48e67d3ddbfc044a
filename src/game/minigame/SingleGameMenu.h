// A playground for the puzzle's idea: closed tiles on a board with holes, and clues below some of them. Sliders set how hard it is; nothing is won.
#pragma once
#include <vector>

#include "ui/menus/UIBase.h"

enum class SingleGameTileResultEnum { None = 0, CatFoot = 1 };

class SingleGameMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;

    // The tiles that are left when so many are taken out of a board, at random; one can still walk from each to every other.
    static std::vector<int> Board(int rows, int columns, int holes);
    int GetLeftCatFootNum() const;
    void ClickTile(int tile);

private:
    struct Tile {
        bool isOpen = true;                        // holes are open from the start
        SingleGameTileResultEnum result = SingleGameTileResultEnum::None;
    };
    void UpdateDemoTipInfo();
    void NewGame();
    void NewLevel();
    void DoOpenAni(int tile);
    void DoWinAni();
    void UpdateTipInfo();
    GameObject& Node(int tile) const { return Need("Map/TileList").Child(tile); }

    int mapRow = 3, mapCol = 3, maxPhysicalPower = 120, curLevelCatFootNum = 1, minRandomRemoveTileCount = 2, maxRandomRemoveTileCount = 4;
    int curPhysicalPower = 0, curLevelNum = 0, curLevelUseStep = 0, collectCatFootNum = 0;
    int rows_ = 0, columns_ = 0;                   // of the game that is played: the settings count from the next one
    bool isOnAnim_Win = false;
    std::vector<Tile> tiles_;
    Life game_;                                    // a new one ends whatever still turns
};

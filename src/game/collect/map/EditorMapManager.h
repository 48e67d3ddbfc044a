// For who makes levels: shows the boards of a map, takes tiles away and lays the train's track. The new map lies among the player's files.
// The automatic player tries a board a hundred times and tells how many games it has won.
//
//     ./dev run --do "login; open EditorMapManager"      its name, "Main/1_13", can be typed; {"Main/1_13"} opens that one
#pragma once
#include <string>
#include <vector>

#include "lib/Json.h"
#include "ui/menus/UIBase.h"

// One board as text: a dot is a tile, a blank none, letters are the track in their order.
struct EditorMapItem {
    std::vector<std::string> rows;
    int trainUpdateStep = 3;
    explicit EditorMapItem(const Json& board);
    void ToggleTile(int column, int row);
    void ToggleTrain(int column, int row);               // at its end; or away, and the others close up
    void DoReset();
    void DoSave(Json& board) const;

private:
    int TrainLength() const;
    char& At(int column, int row) { return rows[row][column]; }
};

class EditorMapManager : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void SaveFile();
    void UseTemplate();                                  // the next one of levels/Templates, which is a map like any other: its shape and track

private:
    bool Load(const std::string& name);
    void Show();
    void Test();
    std::string name_;
    Json map_;
    std::vector<EditorMapItem> mapItemList;
    std::size_t shown_ = 0, nextTemplate_ = 0;
    bool isTrain_ = false;                               // a tap lays the track
};

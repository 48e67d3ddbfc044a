// The daily levels: one for each day of the week, of which only today's is open, and only a few times.
#pragma once
#include <map>

#include "engine/GameObject.h"

class MinesLevelMenu;

class MinesActivityContent : public Component {
public:
    void InitData(MinesLevelMenu& menu);
    void UpdateAllInfo();

private:
    void ShowCollection();
    void ChooseDay(int day);
    void RefreshInfo(int day);
    MinesLevelMenu* menu_ = nullptr;
    std::map<int, Ref<GameObject>> tabs_;
};

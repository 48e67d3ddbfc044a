// The profile card: who plays, how long, where, and the titles earned.
#pragma once
#include <string>

#include "engine/GameObject.h"

class AchievementMenu;

class AchievementHomeContent : public Component {
public:
    void InitData(AchievementMenu& menu);
    void SetBaseInfo();

private:
    void SetShareInfo();
    void DoRefreshItem();                        // the tiles
    void SetHeader();
    void Rename(const char* menu, const std::string& name) const;
    void Share();
    Ref<AchievementMenu> menu_;
};

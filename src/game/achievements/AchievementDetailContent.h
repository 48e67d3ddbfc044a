// The achievements of one kind, a row a line: what can be taken first, what is finished last.
#pragma once
#include "engine/GameObject.h"
#include "game/deeds/AchievementLoader.h"
#include "lib/Lock.h"

class AchievementMenu;

class AchievementDetailContent : public Component {
public:
    void InitData(AchievementMenu& menu);
    void DoShow(AchievementType type);
    void OnFrame() override;                     // shades where the list goes on

private:
    void DoChangeDetail(AchievementType type);
    void ShowPage();
    AchievementType shown_{};
};

class AchievementDetailItem : public Component {
public:
    void OnCreate() override;
    void DoShow(AchievementType type, int typeIndex);

private:
    void Take();
    AchievementType type_{};
    int line_ = 0;
    Lock busy_;
};

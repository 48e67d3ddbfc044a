// How much closer a cat has come to the player: the cat is happy, and the bar of its level fills up, past level after level. The task
// menu carries it.
#pragma once
#include "engine/Tween.h"

class TasksMenu;

struct CommonLoveCatInfo {
    int catID = 0;
    int nowLove = 0, nowLoveLevel = 0;   // before the gain
    int addLove = 0;
};

class CommonLoveTip : public Component {
public:
    void InitData(TasksMenu& menu);
    void SetCatInfo(int cat, int addLove);
    void DoShowAni();
    void DoHideAni();
    void OnDisable() override;

private:
    void ShowCat();
    void SetSlider(int value, int level);
    void HideView();
    Ref<TasksMenu> tasksMenu;
    CommonLoveCatInfo commonLoveCatInfo;
    int catID = -1;                      // whose figure is there
    Sequence roll;                       // taps wait for it
};

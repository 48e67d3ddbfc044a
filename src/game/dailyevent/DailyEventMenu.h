// The day's event. Three cards lie face down, and the one that is taken decides what kind of day it becomes. When that is known, the menu
// shows the event as a scene: its picture, its actors, sometimes a crowd, and what it brings.
#pragma once
#include "game/dailyevent/DailyRewardMenu.h"

class DailyEventMenu : public DailyRewardMenu {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // perhaps an event to look at: its button goes through all of them
    void DoEnteringAnimation(std::function<void()> onComplete) override;
    void DoOnNewData() override;

private:
    const DailyEventRef* Shown() const;            // null: the cards still lie there
    void LoadTest();
    void initChooseCard();
    void GoChooseCard(std::function<void()> onComplete);
    void ChooseCard(GameObject& card, int kind);
    void playCardAnim(GameObject& card);
    void LoadBoard(const DailyEventRef& event);
    void SetRewards(const DailyEventRef& event);
    void InitNPCs();
    void DoBoardAnim(std::function<void()> onComplete);
    std::string testEvent;                         // the one that is only looked at
};

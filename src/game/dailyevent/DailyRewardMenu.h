// What the two screens of the day's event share: its picture with the actors before it, and that whoever closes the first of them gets what
// the event brings.
#pragma once
#include <string>
#include <vector>

#include "game/dailyevent/DailyEventPlayerData.h"
#include "ui/menus/UIBase.h"

class SkeletonGraphic;

class DailyRewardMenu : public UIBase {
public:
    void DoExit() override;              // a story that has sent the player here goes on, perhaps with the same screen

protected:
    static DailyEventPlayerData& Day();
    static void ShowScene(GameObject& picture, const DailyEventRef& event);
    static std::vector<std::string> GetNPCSkinName(std::size_t typeCount);
    static void ShowGuest(SkeletonGraphic& figure, const std::string& skin, const std::string& animation);
    void TakeRewardAndExit();            // leaves in any case, also when it is refused
};

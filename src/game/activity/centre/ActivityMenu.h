// All that goes on just now: a tab for each activity that is open, and the page of the chosen one. An activity that begins or ends
// meanwhile comes or goes within a second, unless the player is in the middle of something.
//
//     PushUIPanel("Activity/ActivityMenu", {"51"});     the page of that activity
//     PushUIPanel("Activity/ActivityMenu", {"", 2});    the second centre
#pragma once
#include <map>
#include <string>
#include <vector>

#include "game/activity/ActivityLoader.h"
#include "ui/menus/UIBase.h"

class ActivityMenu;
class BaseActivityPageType;

class ActivityBtn : public Component {
public:
    void InitData(ActivityMenu& menu);
    void DoInitInfo(const ActivityData& row);    // it comes into view
    void UpdateInfo();                           // its look, and its red dot
    void DoHide();
    bool IsShown() const { return activityData != nullptr; }
    bool IsRD() const;
    const ActivityData* Row() const { return activityData; }

private:
    bool HasNews() const;
    Ref<ActivityMenu> activityMenu;
    const ActivityData* activityData = nullptr;
};

class ActivityMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnPausing(UIBase* pausedBy) override;
    void DoOnResuming() override;
    void DoOnExiting() override;
    void DoOnNewData() override;

    bool TryOpenActivityByActivityID(const std::string& id, bool scrollsThere = true);  // false: it has no tab
    bool TryOpenDaruVodaVovActivity();           // the first one with levels
    void UpdateActivityInfo(const std::string& id);  // its tab, and the page when it is seen
    void UpdateBtn(const std::string& id);
    // While somebody holds this, tabs and the way back rest, and the page can be touched: a game is played.
    Lock::Hold Play();
    bool IsPlaying() const { return playing_.Busy(); }

    ActivityGroupTypeEnum Group() const { return activityGroupTypeEnum; }
    const std::string& Selected() const { return nowSelectActivityID; }  // "": none
    BaseActivityPageType* SelectedPage() const;
    std::vector<std::string> Tabs() const;       // from top to bottom

private:
    void Follow();
    std::vector<const ActivityData*> OpenOnes() const;
    void RefrashBaseInfo();
    void Select(const std::string& id, bool scrollsThere);
    void OnChangeSelectItem(const ActivityData& row);
    BaseActivityPageType* CreateActivityPage(const ActivityData& row);
    void ShowTip();
    ActivityBtn* Tab(const std::string& id) const;  // one that is seen
    BaseActivityPageType* Page(const std::string& id) const;

    void UpdateTabs();
    void ShowHints();
    void ScrollTo(int index);

    ActivityGroupTypeEnum activityGroupTypeEnum{};
    std::vector<Ref<ActivityBtn>> tabs_;         // as many as were ever needed
    std::vector<const ActivityData*> open_;      // what they show
    std::map<std::string, Ref<BaseActivityPageType>> allActivityPageDic;
    std::string nowSelectActivityID;
    bool covered_ = false;                       // something lies over the centre
    bool isBehind_ = false;                      // new data came while a game was played
    Lock playing_{[menu = Ref<ActivityMenu>(this)] {
        if (!menu) return;
        menu->ShowTip();
        if (menu->isBehind_) menu->DoOnNewData();
    }};
};

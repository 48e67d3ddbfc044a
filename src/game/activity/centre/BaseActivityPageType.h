// The page of one activity in the centre, and the base of them all: a component on a template of its own, "Activity/ActivityPageType/
// ActivityPageType_3" for type 3. It is made when its tab is first chosen, and kept.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Controls.h"
#include "game/activity/ActivityLoader.h"
#include "lib/Lock.h"
#include "ui/menus/Args.h"

class ActivityMenu;

class BaseActivityPageType : public Component {
public:
    void InitData(ActivityMenu& menu);           // once; nobody sees it yet
    void DoInitInfo(const ActivityData& row);    // the activity that it shows, before it is seen
    void UpdateInfo();                           // it is seen, and shows what is true now
    void DoHide();
    virtual void DoOnResume() { UpdateInfo(); }  // whatever lay over the centre has gone
    const ActivityData& GetActivityData() const { return *activityData; }
    ActivityMenu& Menu() const { return *activityMenu; }
    // From being shown to being hidden. What a page asks for, times or listens to belongs to this.
    const Life& Showing() const { return showing_; }
    bool IsShown() const { return shown_; }
    void UpdateTab() const;                      // its red dot
    // The button bounces while nothing else can be touched, then it acts.
    void OnTap(Button& button, std::function<void()> action);

protected:
    virtual void _InitData() {}
    virtual void _DoOnEnter() {}                 // another activity, before its background
    virtual void _DoInitInfo() {}                // the same, after it
    virtual void _DoShow() {}                    // each time it comes into view
    virtual void _UpdateInfo() {}
    virtual void _DoHide() {}

    template <class T>
    const T* Content() const { return activityData->Content<T>(); }  // null: the table gives another kind
    void OnTap(std::string_view button, std::function<void()> action) { OnTap(Need<Button>(button), std::move(action)); }
    Lock::Hold Work() const;                     // of the centre: a request or an animation is under way
    void Leave(const std::string& menu, const Args& args = {}) const;  // the centre closes, then that menu opens
    void PlayMusic(const std::string& event);    // while the page is shown; "": what was played before

private:
    void ShowGround();
    Ref<ActivityMenu> activityMenu;
    const ActivityData* activityData = nullptr;
    std::optional<std::string> formerMusic_;
    bool shown_ = false;
    Life showing_;
};

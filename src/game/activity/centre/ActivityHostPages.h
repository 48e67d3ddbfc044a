// Pages that show one of several views: the activity's own, which the page loads and drives. A view is a component on a template of its own.
#pragma once
#include "game/activity/centre/BaseActivityPageType.h"

class BaseActivityView : public Component {
public:
    void InitData(BaseActivityPageType& host);   // once
    void DoInitInfo();                           // the host shows another activity
    void DoShow();                               // its texts follow the bag until the host is hidden
    void UpdateInfo();

protected:
    virtual void _InitData() {}
    virtual void _DoInitInfo() {}
    virtual void _DoShow() {}                    // each time the host comes into view
    virtual void _UpdateInfo() {}
    virtual void _UpdateText() {}                // whatever counts what is in the bag
    BaseActivityPageType& Host() const { return *host_; }
    void OnTap(std::string_view button, std::function<void()> action) { host_->OnTap(Need<Button>(button), std::move(action)); }
    template <class T>
    const T& Content() const { return *host_->GetActivityData().Content<T>(); }

private:
    Ref<BaseActivityPageType> host_;
};
class BaseActivityMiniGame : public BaseActivityView {};   // tiles to open
class BaseActivityVoteType : public BaseActivityView {};
class BaseActivityTurnType : public BaseActivityView {};   // wheels
class BaseActivityLevelType : public BaseActivityView {};
class BaseSpecialLineType : public BaseActivityView {};

class ActivityHostPage : public BaseActivityPageType {   // types 16, 17, 18, 21 and 26
    void _DoInitInfo() override;
    void _DoShow() override;
    void _UpdateInfo() override;
    Ref<BaseActivityView> view_;
};

// Lies over a game that is announced before it begins, and says when that will be.
class ActivityOpeningMask : public Component {
public:
    void Show(const BaseActivityPageType& page);
};

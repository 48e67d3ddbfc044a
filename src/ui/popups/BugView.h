// Where the player sends a report of the running game. It stands inside other pages, and alone.
#pragma once
#include <string>

#include "diag/StatusMonitor.h"
#include "ui/menus/CommonMenu.h"

class BugView : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/BugView"};
    enum class State { Ready = 0, Uploading = 1, Sent = 2, Failed = 3 };
    void InitData() override;
    void ShowPage(std::function<void()> onClose);                       // waits for the player's tap
    void QuickUp(std::function<void()> onClose, std::string reportType);  // sends at once
    void SetState(State state);
    void SetProgress(float part);

protected:
    virtual std::string TitleOf(State state) const;
    virtual void Upload(const Owner& owner, const ReportCalls& calls);

private:
    void Open(std::function<void()> onClose);
    void ReqUpLoading();
    void HidePage();
    std::function<void()> completeCall;
    std::string reportType, fileName;
    Life upload_;  // an earlier one says nothing any more
};

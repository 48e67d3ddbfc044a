// Where players tell of a problem: a reason and their own words go to the support, with the recordings of their last puzzle levels.
#pragma once
#include <functional>
#include <string>

#include "lib/Lock.h"
#include "ui/popups/BugView.h"

class CommonSelectReportMenu : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/CommonSelectReportMenu"};
    void InitData() override;
    void DoShow();
    void DoHide();

private:
    void Report();
    std::string typeDes;                             // the reason that was chosen last
    Lock aning;                                      // until the upload's page has closed
};

// Sends it, and says how far it is.
class CommonUploadReportView : public BugView {
public:
    static constexpr PopUpKind kind{"Common/UploadReportView"};
    void QuickRecodingUp(std::function<void()> completeCall, std::string questionType, std::string question);

protected:
    std::string TitleOf(State state) const override;
    void Upload(const Owner& owner, const ReportCalls& calls) override;

private:
    std::string questionType_, question_;            // a second try sends them again
};

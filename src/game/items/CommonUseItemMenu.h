// Asks whether to use an item of the bag.
#pragma once
#include <functional>
#include <string>

#include "lib/Signal.h"
#include "ui/menus/CommonMenu.h"

class CommonUseItemMenu : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/CommonUseItemMenu", false};
    static inline std::function<void(const Owner&)> buyRenameTicket;  // with money; the bag tells when it has come
    void InitData() override;
    // An empty title: the item's own question.
    void DoShow(const std::string& useItemID, const Owner& owner, std::function<void()> doneCall, std::function<void()> cancleCall = nullptr,
                const std::string& title = "");

private:
    void RefreshView();
    void DoHideAni(Signal<> answer = {});      // without one: nobody hears of it
    void Answer();
    std::string itemID, title;
    Signal<> doneCall, cancleCall, given;      // the last: while the dialog closes
};

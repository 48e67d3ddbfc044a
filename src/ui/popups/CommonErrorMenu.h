// Something that needs the player's decision: a title, what happened, and a button that leads on. Nothing stands above it.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "ui/menus/CommonMenu.h"

class CommonErrorMenu : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/CommonErrorMenu", false, Layer::Errors};
    struct View {
        std::string title, content, button;
        std::function<void()> connectCall;   // none: no button
        std::string playerID;                // for the support, with the time
        std::int64_t time = 0;
        bool exitAfterInteract = true;
        int mark = 0;                        // the picture: 0 trouble, 1 good news
        int icon = 0;                        // on the button: 0 back to the hotel, 1 an update
        bool needSupport = false;            // a second button leads to the customer service
    };
    void InitData() override;
    void DoShow(const View& view);           // ignored while it comes in; one that comes while a button bounces is next
    void DoHide() { SetActive(false); }

private:
    void Press(const char* button, std::function<void()> then);
    void Answer();
    View view_;
    std::optional<View> next_;
    bool aning = false, pressed = false;
};

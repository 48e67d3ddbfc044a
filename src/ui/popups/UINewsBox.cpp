/*
 * Shows one line in a box with a plain close button, a yes and a no, or all three. The DoShow
 * overloads bind the answers and leave the display to Ask, which sets the buttons that are
 * visible. A tap closes the box before it runs its action, and the action is skipped when its
 * owner is gone.
 */
#include "ui/popups/UINewsBox.h"

#include "engine/Controls.h"
#include "lib/Log.h"
#include "sdk/GameSDKManager.h"
#include "ui/menus/StoryHooks.h"

void UINewsBox::InitData() {
    Bind("Button", this, nullptr);
    SetActive(false);
}

void UINewsBox::Bind(const char* button, const Owner& owner, std::function<void()> action) {
    Need<Button>(button).OnClick(this, [this, owner, action = std::move(action)] {
        Close();  // first: the action may show the next line
        if (action && owner.Alive()) action();
    });
}

void UINewsBox::Ask(const std::string& line, bool answers, bool canBeClosed) {
    Log::Warning("UINewsBox::" + line);
    Need<Text>("Board/Text").SetText(line);
    for (const char* answer : {"Yes", "No"}) Need(answer).SetActive(answers);
    Need("Button").SetActive(canBeClosed);
    SetActive(true);
    DoOnShow();
}

void UINewsBox::DoShow(const std::string& line) { Ask(line, false, true); }
void UINewsBox::DoShow(const std::string& line, const Owner& owner, std::function<void()> yes) {
    // Without a no, that button only closes the box. The call also hides the close button, so it
    // is switched on again afterwards.
    DoShow(line, owner, std::move(yes), nullptr);
    Need("Button").SetActive(true);
}
void UINewsBox::DoShow(const std::string& line, const Owner& owner, std::function<void()> yes, std::function<void()> no) {
    Bind("Yes", owner, std::move(yes));
    Bind("No", owner, std::move(no));
    Ask(line, true, false);
}

void UINewsBox::DoShowNews(const std::string& line) {
    if (!storyHooks.isPlaying()) DoShow(line);
}

void UINewsBox::SetNeedDownload(const std::string& line) {
    // Copies of this and the line are kept, since the action runs long after this call has
    // returned.
    const auto update = [this, line] {
        GameSDKManager::GoUpdatePage();
        SetNeedDownload(line);  // still there when the player comes back without it
    };
    DoShow(line, this, update, GameSDKManager::Quit);
}

void UINewsBox::Close() {
    SetActive(false);
    DoOnHide();
}

#include "ui/popups/UINewsBox.h"

#include "engine/Controls.h"
#include "lib/Log.h"
#include "sdk/GameSDKManager.h"

void UINewsBox::InitData() {
    Bind("Button", nullptr);
    SetActive(false);
}

void UINewsBox::Bind(const char* button, std::function<void()> action) {
    Need<Button>(button).OnClick(this, [this, action = std::move(action)] {
        Close();  // first: the action may show the next line
        if (action) action();
    });
}

void UINewsBox::ShowLine(const std::string& line) {
    Log::Warning("UINewsBox::" + line);
    Need<Text>("Board/Text").SetText(line);
    SetActive(true);
    DoOnShow();
}

void UINewsBox::DoOnEntering(const std::string& line, const Args& args) {
    const auto yes = Arg<std::function<void()>>(args, 0), no = Arg<std::function<void()>>(args, 1);
    Need("Yes").SetActive(yes.has_value());
    Need("No").SetActive(!args.empty());
    Need("Button").SetActive(!(yes && no));
    Bind("Yes", yes.value_or(nullptr));
    Bind("No", yes ? no.value_or(nullptr) : nullptr);
    ShowLine(line);
}

void UINewsBox::SetNeedDownload(const std::string& line) {
    DoOnEntering(line, {std::function<void()>([this, line] {
                            GameSDKManager::GoUpdatePage();
                            SetNeedDownload(line);  // still there when the player comes back without it
                        }),
                        std::function<void()>(GameSDKManager::Quit)});
}

void UINewsBox::Close() {
    SetActive(false);
    DoOnHide();
}

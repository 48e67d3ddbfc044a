// The testers' console: a small button on every screen and, behind a code, the log as it comes, typed commands (ConsoleMsgs) and ready-made
// ones (CommandManager). Who a tester is the server's configuration says.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "lib/Log.h"
#include "lib/OwnedCall.h"
#include "lib/RingBuffer.h"
#include "lib/Setting.h"

class MyConsole : public Component {
public:
    // Of the build: four digits, and three. Without them the console never opens, and nobody can cheat.
    static std::string Password() { return Setting("CATHOTEL_CONSOLE_CODE"); }
    static std::string CheatCode() { return Setting("CATHOTEL_CHEAT_CODE"); }
    static constexpr int logView = 1, commandView = 2;

    static MyConsole* Current();                   // null before the first screen
    static void AddToScreen();                     // for the whole run
    void OnCreate() override;
    void OnFrame() override;
    void OnDrag(const PointerEvent& event) override;  // the button, off whatever it covers
    void Open();                                   // without its lock
    bool IsActice() const { return isOnVerify || visible; }
    void SetActionOnClose(const Owner& owner, std::function<void()> doOnClose) { onClose = {owner, std::move(doOnClose)}; }  // one at a time
    void SetupViewType(int view);
    std::string LogToJson() const;
    void SendMail() const;                         // the log, to the developers: waits until the mail server has it

private:
    struct Entry {
        std::string message, stackTrace;
        Log::Level type = Log::Level::Info;
    };
    struct Line {
        int entry = 0;
        bool isTrace = false;
    };
    void CheckLilButton();
    void onClickLilButton();
    void OpenLock();
    bool IsOpened() const;                         // the code has been typed
    void OnTyped(const std::string& text);
    void Confirm();
    void ShowConsole();
    void CallOnClose();
    void Refresh();                                // what is shown and touched
    void BuildWindow();
    void ShowLog();
    void InputKey();

    RingBuffer<Entry> logs{500};
    std::vector<Line> lines;                       // that are listed
    bool isLogChanged = false;
    bool isOnVerify = false, visible = false, collapse = false;
    int viewType = logView;
    std::string truePassword, inputChar;           // the digits so far; the one that was typed last
    std::string playerInfo;
    OwnedCall<> onClose;
    Ref<GameObject> lock, window;
};

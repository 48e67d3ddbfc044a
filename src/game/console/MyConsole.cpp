/*
 * Keeps one console object on the top layer that records log messages, guards its window with a
 * code and runs what is typed there. OnCreate starts the recording; a click on the small button
 * leads through the lock to ShowConsole, or closes what is up. The flags isOnVerify and visible
 * say what is up: they change first, then Refresh brings the objects in line. A new message only
 * sets isLogChanged, from which OnFrame redraws the list while the log view is shown.
 */
#include "game/console/MyConsole.h"

#include <algorithm>
#include <thread>

#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/Steps.h"
#include "core/VersionManager.h"
#include "diag/LogRecorderSo.h"
#include "engine/Canvas.h"
#include "engine/Device.h"
#include "engine/Fonts.h"
#include "engine/MailSender.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/console/CommandManager.h"
#include "game/console/ConsoleMsgs.h"
#include "lib/Gzip.h"
#include "lib/Utf8.h"
#include "net/GameHttpManager.h"
#include "ui/effects/SpecialGraphics.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/Layers.h"

namespace {
Ref<MyConsole> console;
constexpr const char* mask = "喵";

const Color& ColorOf(Log::Level type) {
    static const Color error = Color::Hex(0xff9a84), warning = Color::Hex(0xffd056), other = Color::Hex(0xfff8e8);
    return type == Log::Level::Error ? error : type == Log::Level::Warning ? warning : other;
}
// As much of a line as its row holds.
std::string Beginning(const std::string& text, float font, float width) {
    std::string shown;
    // Two font sizes stay reserved for the ellipsis. With font 20 and width 100, 60 remain: six
    // characters of advance 0.5 fit, and a seventh ends the text with "…".
    float left = width - font * 2;
    for (const char32_t character : Utf8::Decode(text.substr(0, 1000))) {
        left -= Fonts::Advance(character, false) * font;
        if (left < 0) return shown + "…";
        // Control characters become spaces, so a line break in a message can't break its row.
        shown += character < U' ' ? " " : Utf8::Encode(character);
    }
    return shown;
}
}  // namespace

void InstallConsole() {
    Templates::Register<MyConsole>("MyConsole");
    Templates::Register<CommandManager>("CommandManager");
    Steps::Add("console", [](const std::string& line) {  // opens it, or does what is typed there
        if (!line.empty() && !ConsoleMsgs::Execute(line)) throw std::runtime_error("the console knows no such command");
        if (line.empty()) MyConsole::Current()->Open();
    });
}

MyConsole* MyConsole::Current() { return console.Get(); }
void MyConsole::AddToScreen() {
    // The check makes repeated calls harmless, as OnCreate has set console by then.
    if (!console) Templates::Instantiate("Console/MyConsole", &Layers::Get(Layer::Top));
}

void MyConsole::OnCreate() {
    console = this;
    Log::Listen(this, [this, own = std::this_thread::get_id()](Log::Level level, const std::string& text) {
        // The log and its flag have no lock, so messages from other threads are dropped here.
        if (std::this_thread::get_id() != own) return;
        logs.PushBack({LogRecorderSo::Beginning(text), level == Log::Level::Error ? Log::Way() : "", level});
        isLogChanged = true;
    });
    Need<Button>("lilBut").OnClick(this, [this] { onClickLilButton(); });
    GameHttpManager::GetInstance().onAnswer.Add(this, [this] { CheckLilButton(); });
}

// Only it closes the console: it stays while that is open.
void MyConsole::CheckLilButton() {
    if (GameManager::isRelease && !IsActice()) Need("lilBut").SetActive(GameHttpManager::GetInstance().IsCrabOpen());
}

void MyConsole::OnDrag(const PointerEvent& event) {
    GameObject& button = Need("lilBut");
    if (event.pressed != &button) return;
    // Positions count from the centre: in a width of 1000, a button 100 wide may move from -450 to
    // 450. It must not be larger than the console, because std::clamp needs its lower bound first.
    const Vec2 room = (Object().Size() - button.Size()) * 0.5f, to = button.WorldPosition() + event.delta;
    button.SetWorldPosition({std::clamp(to.x, -room.x, room.x), std::clamp(to.y, -room.y, room.y)});
}

void MyConsole::onClickLilButton() {
    // The order matters: an open lock is dismissed before anything else is considered. Once the
    // code has been typed, truePassword keeps it, so later clicks toggle the window without asking
    // again.
    if (isOnVerify) {
        isOnVerify = false;
        Refresh();
        CallOnClose();
    } else if (visible || IsOpened()) {
        ShowConsole();
    } else {
        OpenLock();
    }
}

// --- the lock: one digit at a time, each confirmed, none seen ---

bool MyConsole::IsOpened() const { return !truePassword.empty() && truePassword == Password(); }

void MyConsole::OpenLock() {
    // The lock is built once and then reused, so its handlers are added only here.
    if (!lock) {
        lock = Templates::Instantiate("Console/Lock", &Object());
        lock->Need<InputField>("Input").onChange.Add(this, [this](const std::string& text) { OnTyped(text); });
        lock->Need<Button>("Done").OnClick(this, [this] { Confirm(); });
    }
    isOnVerify = true;
    // Digits of an earlier attempt would otherwise stand before the new ones and spoil the match.
    truePassword.clear();
    lock->Need<InputField>("Input").SetSilently("");
    Refresh();
}
void MyConsole::OnTyped(const std::string& text) {
    std::u32string characters = Utf8::Decode(text);
    if (characters.empty()) return;
    // The digit is kept before the mask replaces it in the field; Confirm takes it from inputChar.
    inputChar = Utf8::Encode(characters.front());
    characters.back() = Utf8::Decode(mask).front();
    std::string shown;
    for (const char32_t character : characters) shown += Utf8::Encode(character);
    lock->Need<InputField>("Input").SetSilently(shown);
}
void MyConsole::Confirm() {
    truePassword += inputChar;
    lock->Need<InputField>("Input").SetSilently("");
    // The whole input is compared after each digit: for a code 1234, the first three confirmations
    // return here and the fourth opens. After a wrong digit no further one can match, until
    // OpenLock starts afresh.
    if (!IsOpened()) return;
    isOnVerify = false;
    ShowConsole();
}

// --- the window ---

void MyConsole::Open() {
    Need("lilBut").SetActive(true);                // nothing else closes it
    if (!visible) ShowConsole();
}
void MyConsole::ShowConsole() {
    visible = !visible;
    if (visible) {
        const auto* player = FindData<GamePlayerData>();
        // Taken once per opening, so it doesn't follow changes while the window is up; empty if
        // there is no player data.
        playerInfo = player ? player->GetGameInfo() : "";
    }
    Refresh();
    // Comes after Refresh, so that the callback finds the window already hidden.
    if (!visible) CallOnClose();
}
// onClose is emptied before the call, so it runs once, and a callback that sets a new one doesn't
// lose it.
void MyConsole::CallOnClose() { std::exchange(onClose, {})(); }

void MyConsole::SetupViewType(int view) {
    viewType = view;
    // While hidden, the choice is only stored; the Refresh of the next opening applies it.
    if (visible) Refresh();
}

void MyConsole::Refresh() {
    if (visible && !window) BuildWindow();
    Need<NonDrawGraphic>("").raycast = IsActice();
    if (lock) lock->SetActive(isOnVerify);
    // The lock can be shown before any window exists, so its state is set above this return.
    if (!window) return;
    window->SetActive(visible);
    window->Need("Log").SetActive(viewType == logView);
    window->Need("Commands").SetActive(viewType == commandView);
    window->Need<Text>("Title").SetText(viewType == logView ? "Console" : "Command List");
    window->Need<Text>("Log/Info/Text").SetText(playerInfo);
    isLogChanged = true;
}

void MyConsole::BuildWindow() {
    window = Templates::Instantiate("Console/Window", &Object());
    Need("lilBut").SetAsLastSibling();             // it closes what it has opened
    const auto click = [this](const char* button, std::function<void()> then) { window->Need<Button>(button).OnClick(this, std::move(then)); };
    click("Log/Send", [this] { InputKey(); });
    click("Log/Clear", [this] {
        logs.Clear();
        isLogChanged = true;
    });
    click("Log/Command", [this] {
        Log::Warning("MyConsole::DrawToolbar, Enter 【Command List】 View ");
        SetupViewType(commandView);
    });
    click("Log/Info", [this] { Log::Warning(playerInfo); });
    click("Log/Mail", [this] { SendMail(); });
    window->Need("Log/Mail").SetActive(!Setting("CATHOTEL_LOG_MAIL").empty());
    window->Need<Toggle>("Log/Collapse").onChange.Add(this, [this](bool on) {
        collapse = on;
        isLogChanged = true;
    });
}

void MyConsole::OnFrame() {
    if (!visible || viewType != logView) return;
    window->Need("Log/Command").SetActive(GameHttpManager::GetInstance().IsOpenConsole() || !GameManager::isRelease);
    // However many messages arrive in a frame, the list is rebuilt once. While the log is out of
    // view the return above leaves the flag set, so nothing is missed.
    if (std::exchange(isLogChanged, false)) ShowLog();
}

void MyConsole::ShowLog() {
    lines.clear();
    for (int i = 0; i < logs.Count(); ++i) {
        // Only direct neighbours collapse: A, A, B becomes A, B, but A, B, A stays. Just the
        // messages are compared, and a skipped error loses its trace row too.
        if (collapse && i > 0 && logs[i].message == logs[i - 1].message) continue;
        lines.push_back({i, false});
        if (logs[i].type == Log::Level::Error) lines.push_back({i, true});
    }
    auto& list = window->Need<LoopScroll>("Log/List");
    // Must be read before the list gets its new count, which would change the progress.
    const bool isAtEnd = list.totalCount == 0 || list.Progress() > 0.98f;  // whoever has scrolled up is reading
    const auto fill = [this](GameObject& row, int index) {
        // Reads the members at call time, not a copy, so the fill given to Show once also serves
        // each later Refresh.
        const Line line = lines.at(index);
        const Entry& entry = logs[line.entry];
        Text& text = row.Need<Text>("Words");
        text.color = ColorOf(entry.type);
        text.SetText(Beginning(line.isTrace ? entry.stackTrace : entry.message, text.font, text.Object().Size().x * 2));
    };
    if (list.totalCount == 0) list.Show(static_cast<int>(lines.size()), this, fill);
    else list.Refresh(static_cast<int>(lines.size()));
    if (isAtEnd) list.SetProgress(1);
}

void MyConsole::InputKey() {
    const bool isKnown = ConsoleMsgs::Execute(window->Need<InputField>("Log/Input").GetText());
    Log::Info(std::string("执行命令") + (isKnown ? "成功" : "失败（无匹配）"));
}

// --- the log, for the developers ---

std::string MyConsole::LogToJson() const {
    Json list = Json::array();
    for (const Entry& entry : logs) {
        const bool isError = entry.type == Log::Level::Error;
        // Holds every recorded entry, whatever collapse hides; warnings count as "Other".
        list.push(Json::object({{"LogType", isError ? "Error or Exception" : "Other"}, {"Message", entry.message}, {"StackTrace", isError ? Json(entry.stackTrace) : Json()}}));
    }
    return list.dump();
}

void MyConsole::SendMail() const {
    try {
        const std::string address = Setting("CATHOTEL_LOG_MAIL"), title = VersionManager::GetNewestVersionByPack() + "_" + Device::Id() + "_澜岫物语_Log";
        MailSender::Send({address, Setting("CATHOTEL_LOG_MAIL_PASSWORD"), address, title, title, {{title + ".txt.gzip", Gzip(LogToJson())}}}, Setting("CATHOTEL_LOG_MAIL_HOST"),
                         std::atoi(Setting("CATHOTEL_LOG_MAIL_PORT", "25").c_str()));
        // Logged after the attachment was made, so this line is not in the mail that it reports.
        Log::Warning("Send Successfully! 总部已收到（敬礼");
    } catch (const std::exception& error) {
        Log::Warning(std::string("MyConsole::SendMail ") + error.what());
    }
}

/*
 * Builds the console's page of ready-made commands and keeps its switches up to date. AllCommands
 * describes groups of rows of commands as plain data; OnStart turns each row into fields, buttons
 * and toggles through AddRow. A tap runs the command inside ConsoleMsgs::Try and writes its title,
 * with the error if there was one, into the Result text. Switches hold no state of their own:
 * OnFrame asks each command's isOn and shows the answer. Some commands change game flags directly,
 * others send a request or run a line of the text console.
 */
#include "game/console/CommandManager.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "diag/StatusMonitor.h"
#include "engine/Template.h"
#include "game/console/ConsoleMsgs.h"
#include "game/console/MyConsole.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPlayerData.h"
#include "game/story/NewStoryLoader.h"
#include "lib/Log.h"
#include "net/GameHttpManager.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
using Command = CommandManager::BaseCommand;
using Fields = CommandManager::Fields;
using ConsoleMsgs::Req;

// Gives the text as it stands at the moment of the tap. An index without a field throws, which the
// Try around each command turns into a message.
std::string TextOf(const Fields& fields, std::size_t index) { return fields.at(index)->GetText(); }
std::optional<int> Number(const std::string& text) {
    try {
        std::size_t end = 0;
        const int number = std::stoi(text, &end);
        // The whole text has to be used up: "12" gives 12, but "12a" stops after two of three
        // characters and gives nothing. Empty text and numbers too large for an int throw in stoi
        // and end as nothing too.
        return end == text.size() ? std::optional(number) : std::nullopt;
    } catch (const std::exception&) {
        return std::nullopt;
    }
}
// ConsoleMsgs::Execute catches and logs what its command throws, so such an error goes to the log
// and not to the Result text.
void Run(const std::string& line) { ConsoleMsgs::Execute(line); }

// --- report, login, server ---

void SendReport(const Fields& fields) {
    // The one field of this command doubles as its display: progress, "OK" or the error overwrite
    // what was typed. The callbacks hold their own copies of the reference, as they may be called
    // after this function has returned. A part of 0.426 is shown as 42%.
    const Ref<InputField> state = fields.at(0);
    ReportCalls calls;
    calls.progress = [state](float part) { state->SetText(std::to_string(static_cast<int>(part * 100)) + "%"); };
    calls.success = [state] { state->SetText("OK"); };
    calls.failed = [state](const std::string& error) { state->SetText(error); };
    StatusMonitor::GenerateThenPostAbandonedReport(state.Get(), calls, true, "");
}

void ChooseServer(KbeServerType type, const Fields& fields) {
    // The stored type counts only while the flag is set; without the flag the present choice is
    // None, whatever the type says.
    const KbeServerType old = GameManager::flag_ForceServerConection ? GameManager::ForceServerConfigType : KbeServerType::None;
    if (type == old) return;
    Log::Warning("old_erverConfigType" + std::to_string(static_cast<int>(old)) + ",serverConfigType" + std::to_string(static_cast<int>(type)) + ",flag" +
                 (type != KbeServerType::None ? "True" : "False"));
    if (type == KbeServerType::Assign) {
        // A port that can't be read falls back to that of the server forced until now, or to the
        // common port if none was. The port finally used is written back into its field.
        const int usual = old == KbeServerType::None ? KbeConfigConst::Server_Port_Common : KbeConfigConst::GetServerConfig(old).Server_Port;
        const int port = Number(TextOf(fields, 1)).value_or(usual);
        fields[1]->SetText(std::to_string(port));
        KbeConfigConst::SetAssignServer(TextOf(fields, 0), port);
    }
    // Flag, type and, for Assign, the address are all in place before ChooseServer is called
    // below. None clears the flag and so ends the forced choice.
    GameManager::flag_ForceServerConection = type != KbeServerType::None;
    GameManager::ForceServerConfigType = type;
    GameHttpManager::GetInstance().ChooseServer();
}
Command Server(const char* title, KbeServerType type, std::vector<std::pair<std::string, int>> fields = {}) {
    return {title, [type](const Fields& filled) { ChooseServer(type, filled); }, std::move(fields),
            [type] { return type == (GameManager::flag_ForceServerConection ? GameManager::ForceServerConfigType : KbeServerType::None); }};
}

// --- switches ---

Command Flag(const char* title, bool& flag, void (*then)() = [] {}) {
    // The flag is held by reference for as long as the command exists, so it must be a variable
    // that outlives the console, like the static ones of GameManager. The follow-up call runs
    // after the flip and sees the new value.
    return {title,
            [&flag, then](const Fields&) {
                flag = !flag;
                then();
            },
            {}, [&flag] { return flag; }};
}
// Looked up anew on each call, since the login screen need not be there; the result may be null.
GameObject* VisitorButton() { return GameObject::FindInScenes("UILogin/_tf_Content/_tf_Login_OtherMethoud/_btn_Visitor", true); }
Command Visitor() {
    return {"游客模式",
            [](const Fields&) {
                Log::Warning("Game Open Visitor Login!!!");
                if (GameObject* button = VisitorButton()) button->SetActive(!button->ActiveSelf());
            },
            {},
            [] {
                const GameObject* button = VisitorButton();
                // The parent's visibility is asked, not the button's own: otherwise the switch
                // would vanish as soon as it had hidden the button, and could not bring it back.
                // Nothing is returned when the login screen isn't showing, and OnFrame then hides
                // the switch.
                return button && button->Parent()->ActiveInHierarchy() ? std::optional(button->ActiveSelf()) : std::nullopt;
            }};
}
void UnlockFunctions(const Fields&) {
    // Throws if nobody is logged in, before the first request goes out. After that each function
    // in the table gets a request of its own.
    ConsoleMsgs::NeedPlayer();
    const auto& functions = Table<NewStoryLoader>().getAllUnlockFuncData();
    Log::Info("UnlockFuncCommand::Execute, unlockFuncList count = " + std::to_string(functions.Size()));
    for (const auto& [id, function] : functions) {
        Log::Info("UnlockFuncCommand::Execute, refId = " + id);
        GameKbeManager::GetInstance().ReqMergetMessage(Json::object({{"type", 1703}, {"unlockFunc", id}}), &GameKbeManager::GetInstance());
    }
}

// --- time, money, items, cats ---

Command Ask(const char* title, int type) { return {title, [type](const Fields&) { Req(Json::object({{"type", type}})); }}; }
void MoveDays(const Fields& fields) {
    // Text that isn't a whole number is passed over without a message.
    if (const auto days = Number(TextOf(fields, 0))) Manager<GameTimeManager>().TestCoverNowTime(*days);
}
Command Speed(const char* title, float scale) { return {title, [scale](const Fields&) { GameTimeManager::StartTime(scale); }}; }
std::vector<Command> Money(const std::string& name, CurrencyKind kind) {
    std::vector<Command> commands;
    for (const int number : {100, 1000, 10000})
        commands.push_back({name + "_" + std::to_string(number), [=](const Fields&) { Req(Json::object({{"type", 1}, {"currencyType", static_cast<int>(kind)}, {"number", number}})); }});
    return commands;
}
std::vector<Command> Tickets() {
    std::vector<Command> commands;
    for (const int number : {100, 1000, 10000})
        commands.push_back({"车票_" + std::to_string(number), [=](const Fields&) {
                                Log::Warning("ItemCommand::Execute, itemId = 1_1, num= " + std::to_string(number));
                                // An item and its count travel as one string: a hundred tickets
                                // are "1_1#100".
                                Req(Json::object({{"type", 602}, {"src", "测试增加道具"}, {"itemList", Json::array({"1_1#" + std::to_string(number)})}}));
                            }});
    return commands;
}
void PlayEvent(const Fields& fields) {
    ConsoleMsgs::NeedPlayer();
    SceneManager::GetInstance().PushUIPanel("HotelEvent/HotelEventMenu", {true, TextOf(fields, 0)});
}
Command Items(const char* title, bool isAdd) {
    const auto execute = [isAdd](const Fields& fields) {
        const std::string &id = TextOf(fields, 0), &count = TextOf(fields, 1);
        Log::Warning("ItemInputCommand::Execute, itemIdStr = " + id + ", numStr = " + count);
        const auto number = Number(count);
        // An unreadable count ends the command quietly, while a missing login or an unknown item
        // throws below and is shown in Result.
        if (!number) return;
        Log::Warning("ItemInputCommand::Execute, itemId = " + id + ", num= " + std::to_string(*number));
        ConsoleMsgs::NeedPlayer();
        if (!Table<AdvBonusLoader>().Find(id)) throw std::invalid_argument("there is no item " + id);
        if (isAdd) Data<ItemPlayerData>().AddItem(id, *number, ItemUsage::Console, &GameKbeManager::GetInstance());
        else Data<ItemPlayerData>().UseItem(id, *number, ItemUsage::Console, &GameKbeManager::GetInstance());
    };
    return {title, execute, {{"道具Id", 25}, {"道具数量", 25}}};
}
void AddCat(const Fields& fields) {
    Log::Warning("CatInputCommand::Execute, catIdStr = " + TextOf(fields, 0));
    // Unreadable text becomes 0 and is dropped with the other numbers below 1. The rest goes
    // through the text command, so the choice of how many pieces to give is made in one place.
    if (const int cat = Number(TextOf(fields, 0)).value_or(0); cat > 0) Run("gcat " + std::to_string(cat));
}
void AddCloseness(const Fields& fields) {
    Log::Warning("CatInputCommand::Execute, catIdStr = " + TextOf(fields, 0) + " clonessNumStr = " + TextOf(fields, 1));
    const int cat = Number(TextOf(fields, 0)).value_or(0), points = Number(TextOf(fields, 1)).value_or(0);
    if (cat > 0 && points > 0) Run("catexp " + std::to_string(cat) + " " + std::to_string(points));
}

// Groups of rows.
std::vector<std::vector<std::vector<Command>>> AllCommands() {
    using Type = KbeServerType;
    const auto storeUser = [](const Fields& fields) { PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_TempUserId, TextOf(fields, 0), false); };
    const auto relogin = [](const Fields&) {
        Log::Warning("Game ReLogIn!!!");
        GameManager::GetInstance().Relogin();
    };
    std::vector<Command> money = Money("金币", CurrencyKind::Gold);
    // Gold and crystal share a single row of six buttons; the third currency gets a row of its own
    // in the same group.
    std::ranges::copy(Money("金枪鱼", CurrencyKind::Crystal), std::back_inserter(money));
    return {
        {{{"提交报告", SendReport, {{"", 25}}}}},
        {{{"替换登录账号", storeUser, {{"", 100}}}, {"重新登录", relogin}}},
        {{Server("正常连接", Type::None), Server("测试服1", Type::Server_Beta), Server("测试服2", Type::Server_Beta_2), Server("orvell服", Type::Server_orvell),
          Server("正式服", Type::Server_Release), Server("腾讯服", Type::Server_Release_2), Server("发行服", Type::Server_ReleaseSpecific)},
         {Server("本地服", Type::Server_Local), Server("自定义连接", Type::Assign, {{"127.0.0.1", 15}, {"30013", 5}})}},
        {{Visitor(), Flag("全剧情", GameManager::flag_OppenAllStory), Flag("全关卡", GameManager::flag_OppenAllCollectGame, [] { GameKbeManager::GetInstance().RefreshSnapshot(); }),
          Flag("本地时间", GameManager::flag_ForceLocalTime), Flag("埋点功能", GameManager::flag_ForceOpenStatistic), {"解锁全部功能", UnlockFunctions}}},
        {{{"增减日期", MoveDays, {{"", 25}}}, Ask("刷新第二天", 1402), Ask("服务器热更新", 9002)}},
        {{Speed("一倍速", 1), Speed("两倍速", 2), Speed("五倍速", 5), Speed("十倍速", 10)}},
        {money, Money("红鲷鱼", CurrencyKind::Snapper)},
        {Tickets()},
        {{{"播放事件", PlayEvent, {{"1", 25}}}}},
        {{{"旅行关卡_主线", [](const Fields& fields) { Run("unlockam " + TextOf(fields, 0)); }, {{"40_12", 25}}}}},
        {{Items("增加道具", true)}, {Items("减少道具", false)}, {{"增加猫", AddCat, {{"猫Id", 25}}}}, {{"增加猫好感度", AddCloseness, {{"猫Id", 25}, {"100", 25}}}}}};
}
}  // namespace

void CommandManager::OnStart() {
    Need<Button>("Back").OnClick(this, [] {
        Log::Warning("CommandManager::Show, 点击了 返回");
        MyConsole::Current()->SetupViewType(MyConsole::logView);
    });
    Need<Button>("Delete").OnClick(this, [] {
        Log::Warning("CommandManager::Show,清除本地数据");
        PlayerPrefabsUtil::DeleteAll();
    });
    for (const auto& group : AllCommands())
        for (const auto& row : group) AddRow(row, &row == &group.front());
    Need<ScrollView>("List").SetProgress(0);
}

// Makes the cells first and sizes them afterwards, because the width depends on how many there
// are. A command's fields come before its button or toggle, and the cells of all commands in the
// row share the width equally.
void CommandManager::AddRow(const std::vector<BaseCommand>& commands, bool isNewGroup) {
    constexpr float height = 50, gap = 10, groupGap = 16, widest = 200;
    const float width = Need("List").Size().x;
    GameObject& row = *Templates::Instantiate("Console/CommandRow", &Need<ScrollView>("List").content->Need(""));
    row.SetSize({width, isNewGroup ? height + groupGap : height});
    std::vector<GameObject*> cells;
    const auto add = [&](const char* kind) -> GameObject& { return *cells.emplace_back(Templates::Instantiate(std::string("Console/") + kind, &row)); };
    for (const BaseCommand& command : commands) {
        Fields fields;
        for (const auto& [text, limit] : command.fields) {
            InputField& field = add("CommandField").Need<InputField>();
            field.limit = limit;
            // Set silently, so that filling in the starting text doesn't count as typing.
            field.SetSilently(text);
            fields.emplace_back(&field);
        }
        // Copies the function, the fields and the title: the command list exists only during
        // OnStart, while the tap comes later.
        const auto execute = [this, run = command.Execute, fields, title = command.title] {
            const std::string failure = ConsoleMsgs::Try([&] { run(fields); });
            // An empty failure means success and leaves the bare title; otherwise the reason
            // follows it after a colon.
            Need<Text>("Result").SetText(failure.empty() ? title : title + ": " + failure);
        };
        GameObject& cell = add(command.isOn ? "CommandToggle" : "CommandButton");
        cell.Need<Text>("label").SetText(command.title);
        if (command.isOn) {
            // The toggle's new value is ignored. Execute decides what happens, and OnFrame then
            // sets the toggle to whatever really holds.
            cell.Need<Toggle>().onChange.Add(this, [execute](bool) { execute(); });
            switches_.emplace_back(&cell.Need<Toggle>(), command.isOn);
        } else {
            cell.Need<Button>().OnClick(this, execute);
        }
    }
    // Each cell but the last is followed by a gap, so one gap is added to the width before
    // dividing and taken off each share. With a width of 710, six cells get 110 each; a lone cell
    // would get 710 and is held to 200. A row must have at least one cell.
    const float room = (width + gap) / static_cast<float>(cells.size()) - gap;
    for (GameObject* cell : cells) cell->SetSize({std::min(room, widest), height});
}

void CommandManager::OnFrame() {
    for (const auto& [button, isOn] : switches_) {
        const std::optional<bool> state = isOn();
        button->SetActive(state.has_value());
        // Set silently, because a normal change would call onChange and run the command again from
        // here.
        button->SetSilently(state.value_or(false));
    }
}

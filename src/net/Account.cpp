/*
 * Stands for the logged-in player on the connection: it sends messages to the server, passes
 * incoming ones to GameKbeManager, and first gathers the snapshot of the player's data. The
 * snapshot comes in numbered pages, which ReadPage stores until all are there and Complete joins
 * them. Meanwhile a timer runs Check, which asks for the missing pages again and finally gives up
 * through Quit. `onloadingEventEnum` holds the stage, and pages are taken only while it is Get.
 */
#include "net/Account.h"

#include <cstdio>

#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/TimeUtils.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/KbeConfigConst.h"
#include "net/SessionTimes.h"

namespace {
constexpr int checkOnloadingEventCount = 2;     // the last check that may ask again
constexpr float dotEvery = 0.3f;
constexpr int mostPages = 100;                  // more is no snapshot: each would be asked for by its number
}  // namespace

void Account::OnStart() {
    GameKbeManager::GetInstance().onLoginSuccessfully(*this);
    KbeConfigConst::SavePlayerID(playerID);  // before the modules look for their caches
    GameManager::GetInstance().InitLogicData();
    // The check must be registered before the progress timer starts, because ShowProgress uses the
    // check count, less one, as an index.
    RegistCheckOnloadingEvent();
    uiStartTipPreStrTimeKey = TimeUtils::GetInstance().AddInterval(this, [this](int) {
        ShowProgress();
        ++uiStartTipPreStrPoiIndex;
    }, {.time = dotEvery, .delay = -1});
}

// --- to the server ---

bool Account::CanSend() const {
    // On a lost link the callers drop their message; it isn't queued for later. Trying to send is
    // also what brings about the disconnect.
    if (link->Connected()) return true;
    link->Disconnect(true);
    return false;
}
void Account::reqCommonEvent_ProtoBuf(const IMessage& message) {
    Log::Info("Account::reqCommonEvent_ProtoBuf " + message.className + " key:" + std::to_string(message.json["key"].i32()));
    if (CanSend()) baseEntityCall->reqCommonEvent_Protobuf(MyProtoBufDataUtils::IMessageSerializeToSend(message));
}
void Account::reqCommonEvent_Protobuf_List(const std::string& blob) {
    Log::Info("Account::reqCommonEvent_Protobuf_List " + std::to_string(blob.size()));
    if (CanSend()) baseEntityCall->reqCommonEvent_Protobuf_List(blob);
}
void Account::reqLoadingEvent_ProtoBuf(const IMessage& message) {
    if (CanSend()) baseEntityCall->reqLoadingEvent_Protobuf(MyProtoBufDataUtils::IMessageSerializeToSend(message));
}

// --- from the server ---

void Account::onCommonEvent_Protobuf(std::string_view blob) {
    // Events are ignored until the first readable page header of the snapshot has come.
    if (!isReadOnloadingEvent) return;
    if (const auto message = MyProtoBufDataUtils::IMessageDeserializeFromSend(blob)) GameKbeManager::GetInstance().OnCommonEvent_ProtoBuf(*message);
}
void Account::onCommonEvent_Protobuf_List(std::string_view blob) {
    // The blob begins with an integer, which is handed on together with the messages.
    if (const auto messages = MyProtoBufDataUtils::IMessageListDeserializeFromSend(blob))
        GameKbeManager::GetInstance().OnCommonEvent_ProtoBufList(ByteReader(blob).Int(), *messages);
}
void Account::onDebugEvent(std::string_view text) {
    if (!isReadOnloadingEvent) return;
    const Json message = Json::parse(text);
    QEventSystem::GetInstance().Send(KbeMessageKind::OnDebugEvent, message.isObject() ? message : Json());
}
void Account::onLoadingEvent_Protobuf(std::string_view blob) {
    // After Complete or Quit, pages that arrive late are ignored; Reload opens this gate again.
    if (onloadingEventEnum != OnloadingEventEnum::Get) return;
    std::optional<IMessage> message;
    try {
        // An exception from decoding or from ReadPage ends here, so one bad page doesn't break the
        // login. It isn't stored, counts as missing, and is in the list at the next Check.
        message = MyProtoBufDataUtils::IMessageDeserializeFromSend(blob);
        if (message) ReadPage(std::move(message->json));
    } catch (const std::exception& error) {  // it is asked for again
        Log::Warning(std::string("Account: a damaged page of the snapshot: ") + error.what());
    }
    // Pages may come in any order, since only their number counts. The second condition is for the
    // start, when size and length are both 0 and would look complete.
    if (static_cast<int>(onloadingEventDic.Size()) == onLoadingEventMSGLength && onLoadingEventMSGLength > 0) Complete();
}

// --- the snapshot ---

void Account::RegistCheckOnloadingEvent() {
    // The timer fires once, so Check has to register the next one itself. The counter rises with
    // each registration and is 1 during the first wait.
    checkOnloadingEventTimeKey = TimeUtils::GetInstance().AddOnceInterval(this, [this] { Check(); }, SessionTimes::pages);
    ++curCheckOnloadingEventCount;
}

void Account::Reload() {
    // Without the return to Get, the new pages would be ignored. Length 0 makes the request ask
    // for all pages, and the counter must be 0 before the registration raises it to 1.
    onloadingEventEnum = OnloadingEventEnum::Get;
    onloadingEventDic.Clear();
    onLoadingEventMSGLength = curCheckOnloadingEventCount = 0;
    RegistCheckOnloadingEvent();
    ResendOnloadingEvent();
}

void Account::Check() {
    // The first check sees 1 and the second 2, and both ask again. The third sees 3 and gives up.
    if (curCheckOnloadingEventCount > checkOnloadingEventCount)
        return Quit("非常抱歉，多次请求玩家初始数据失败，请检查网络环境后重新登录。");
    RegistCheckOnloadingEvent();
    ResendOnloadingEvent();
}

// Nothing has come yet: an empty list asks for all of them.
void Account::ResendOnloadingEvent() {
    Json missing = Json::array();
    // If pages 1 and 3 of 4 have come, the list is [2, 4].
    for (int page = 1; page <= onLoadingEventMSGLength; ++page)
        if (!onloadingEventDic.Contains(page)) missing.push(page);
    reqLoadingEvent_ProtoBuf({"ProtoBufData.ProtocolType_10000000", Json::object({{"resendMsgList", missing}})});
}

void Account::ReadPage(Json message) {
    int page = 0, count = 0, error = 0, read = 0;
    const std::string& header = message["msgPD"].str();
    // The header must be exactly three numbers, such as "2#5#0" for page 2 of 5 without an error.
    // `%n` isn't counted in the result but tells how far the reading got, so text after the third
    // number is refused. Nine digits at most keep each number within an int.
    if (std::sscanf(header.c_str(), "%9d#%9d#%9d%n", &page, &count, &error, &read) != 3 || static_cast<std::size_t>(read) != header.size())
        throw std::runtime_error("no page header");
    isReadOnloadingEvent = true;
    if (error != 0) {
        // The code joins the error, the page, the count and the pages held so far: error 7 on page
        // 2 of 5 with three stored gives "7_2#5#3".
        const std::string code = std::to_string(error) + "_" + std::to_string(page) + "#" + std::to_string(count) + "#" + std::to_string(onloadingEventDic.Size());
        return Quit("非常抱歉，玩家初始数据有误，请检查网络环境后重新登录。\nerrcode:" + code);
    }
    // Checked before anything is stored, so a bad count can't become the length by which Complete
    // and the resend list go.
    if (page < 1 || page > count || count > mostPages) throw std::runtime_error("page " + std::to_string(page) + " of " + std::to_string(count));
    if (onloadingEventDic.Contains(page)) Log::Warning("接收到两条相同的OnloadingEvent!");
    onLoadingEventMSGLength = count;
    onloadingEventDic.Set(page, std::move(message.at("data")));
    ShowProgress();
}

void Account::Complete() {
    // The stage changes and the timers stop before the snapshot is handed over, so neither a late
    // page nor a Check can start the loading again.
    onloadingEventEnum = OnloadingEventEnum::GetOver;
    StopTimers();
    Json snapshot = Json::object();
    // `value` is const and moving from it would copy, so the entry is looked up once more to be
    // really moved. The stored pages are left hollow by this and serve no further use.
    for (auto& [number, data] : onloadingEventDic)
        for (const auto& [key, value] : data.members()) snapshot.set(key, std::move(*data.find(key)));
    GameKbeManager::GetInstance().OnLoadingEvent_ProtoBuf(snapshot);
}

// The stage is set before the failure is reported, so pages that still arrive can't complete a
// login that was given up.
void Account::Quit(const std::string& content) {
    Log::Warning("Account::Quit " + content);
    onloadingEventEnum = OnloadingEventEnum::Quit;
    StopTimers();
    GameKbeManager::GetInstance().OnLoadingFailed(content);
}

void Account::StopTimers() {
    TimeUtils::GetInstance().RemoveInterval(checkOnloadingEventTimeKey);
    TimeUtils::GetInstance().RemoveInterval(uiStartTipPreStrTimeKey);
}

void Account::ShowProgress() const {
    constexpr const char* tips[] = {"正在准备营业", "正在整理住客信息", "正在打扫卫生"};
    const std::string dots(static_cast<std::size_t>(uiStartTipPreStrPoiIndex % 5), '.');
    // Whole percent, rounded down: 2 of 3 pages give 66. Until the first page tells the count, it
    // is 0, which also avoids a division by zero.
    const int percent = onLoadingEventMSGLength ? static_cast<int>(onloadingEventDic.Size()) * 100 / onLoadingEventMSGLength : 0;
    // The tip follows the check count, from 1 to 3, so the text changes each time the pages are
    // asked for again. The count must be at least 1 here.
    GameKbeManager::GetInstance().onSnapshotProgress.Raise(tips[std::min(curCheckOnloadingEventCount, 3) - 1] + dots, percent);
}

#include "net/Account.h"

#include <cstdio>

#include "core/TimeUtils.h"
#include "lib/Log.h"
#include "net/MyProtoBufDataUtils.h"

namespace {
constexpr float checkOnloadingEventTime = 10;
constexpr int checkOnloadingEventCount = 2;  // the last check that may ask again
}  // namespace

Account::Account(Calls calls) : calls_(std::move(calls)) { RegistCheckOnloadingEvent(); }

int Account::Percent() const { return onLoadingEventMSGLength ? static_cast<int>(onloadingEventDic.Size()) * 100 / onLoadingEventMSGLength : 0; }

void Account::RegistCheckOnloadingEvent() {
    checkTimer_ = TimeUtils::GetInstance().AddOnceInterval(this, [this] { Check(); }, checkOnloadingEventTime);
    ++curCheckOnloadingEventCount;
}

void Account::Check() {
    if (curCheckOnloadingEventCount > checkOnloadingEventCount)
        return Quit("非常抱歉，多次请求玩家初始数据失败，请检查网络环境后重新登录。");
    RegistCheckOnloadingEvent();
    ResendOnloadingEvent();
}

// Nothing has come yet: an empty list asks for all of them.
void Account::ResendOnloadingEvent() {
    Json missing = Json::array();
    for (int page = 1; page <= onLoadingEventMSGLength; ++page)
        if (!onloadingEventDic.Contains(page)) missing.push(page);
    calls_.resend(MyProtoBufDataUtils::IMessageSerializeToSend(IMessage{"ProtoBufData.ProtocolType_10000000", Json::object({{"resendMsgList", missing}})}));
}

void Account::onLoadingEvent_Protobuf(const std::string& blob) {
    if (onloadingEventEnum != OnloadingEventEnum::Get) return;
    Guard("snapshot page", [&] {
        if (const auto message = MyProtoBufDataUtils::IMessageDeserializeFromSend(blob)) Page(message->json);
    });
}

void Account::Page(const Json& message) {
    int page = 0, count = 0, error = 0, read = 0;
    const std::string& header = message["msgPD"].str();
    if (std::sscanf(header.c_str(), "%9d#%9d#%9d%n", &page, &count, &error, &read) != 3 || static_cast<std::size_t>(read) != header.size())
        throw std::runtime_error("no page header");
    isReadOnloadingEvent = true;
    if (error != 0) {
        const std::string code = std::to_string(error) + "_" + std::to_string(page) + "#" + std::to_string(count) + "#" + std::to_string(onloadingEventDic.Size());
        return Quit("非常抱歉，玩家初始数据有误，请检查网络环境后重新登录。\nerrcode:" + code);
    }
    if (page < 1 || page > count) throw std::runtime_error("page " + std::to_string(page) + " of " + std::to_string(count));
    if (onloadingEventDic.Contains(page)) Log::Warning("接收到两条相同的OnloadingEvent!");
    onLoadingEventMSGLength = count;
    onloadingEventDic[page] = message["data"];
    if (static_cast<int>(onloadingEventDic.Size()) < count) return;
    onloadingEventEnum = OnloadingEventEnum::GetOver;
    TimeUtils::GetInstance().RemoveInterval(checkTimer_);
    Json snapshot = Json::object();
    for (const auto& [number, data] : onloadingEventDic)
        for (const auto& [key, value] : data.members()) snapshot.set(key, value);
    calls_.complete(snapshot);
}

void Account::Quit(const std::string& content) {
    onloadingEventEnum = OnloadingEventEnum::Quit;
    TimeUtils::GetInstance().RemoveInterval(checkTimer_);
    calls_.fail(content);
}

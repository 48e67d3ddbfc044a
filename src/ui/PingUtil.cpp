#include "ui/PingUtil.h"

#include "engine/Device.h"
#include "engine/Routine.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "net/KbeConfigConst.h"

namespace {
constexpr int offline = 460;          // what the label shows then

Routine Probe(std::string ip, std::function<void(int)> callback, float timeout) {
    Ping ping(ip, KbeConfigConst::Server_Current.Server_Port);
    for (float waited = 0; !ping.Done() && waited < timeout; waited += 0.1f) co_await Seconds(0.1f);
    callback(ping.Milliseconds());
}
}  // namespace

void PingUtil::SendPing() {
    sendTime = 0;
    ping.emplace(KbeConfigConst::Server_Current.Server_IP, KbeConfigConst::Server_Current.Server_Port);
}
void PingUtil::Show(int milliseconds) { Need<Text>("").SetText(std::to_string(milliseconds)); }

void PingUtil::OnFrame() {
    sendTime += Time::Delta();
    deltaTime += Time::Delta();
    if (!ping && sendTime > 1) SendPing();
    if (sendTime > 4) {
        Show(offline);
        SendPing();
    }
    if (deltaTime <= 0.5f) return;
    deltaTime = 0;
    if (Device::Network() == NetworkKind::None) return Show(offline);
    if (!ping || !ping->Done()) return;
    Show(ping->Milliseconds());
    ping.reset();
    sendTime = 0;
}

void PingUtil::CreatePing(const std::string& ip, const Owner& owner, std::function<void(int)> callback, float timeout) {
    if (Device::Network() == NetworkKind::None) return callback(-1);
    Routines::Start(owner, Probe(ip, std::move(callback), timeout));
}

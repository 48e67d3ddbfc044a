// Which server this client plays on, whether it may, and where updates lie: asked for at each start.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/Web.h"
#include "lib/Signal.h"
#include "net/HTTPInfo.h"

enum class ClientRegion { Mainland = 1, Foreign = 2 };
enum class ServerState { Open, Closed, NeedsUpdate, Unknown };  // maintenance; an old client; no answer that holds

class GameHttpManager {
public:
    static GameHttpManager& GetInstance();
    using Call = std::function<void(ServerState)>;
    // `httpReqProgress`: percent, and the attempt from 0 on.
    void StartHttpReq(const std::string& clientVersion, int channel, ClientRegion region, const Owner& owner, Call callback,
                      std::function<void(float percent, int attempt)> httpReqProgress = nullptr);

    bool IsServerRelaese() const { return !hTTPInfo || hTTPInfo->IsServerRelease(); }
    std::string ServerName() const { return hTTPInfo ? hTTPInfo->serverConfig.Server_Name : "UNKNOW"; }
    bool IsCrabOpen() const { return hTTPInfo && hTTPInfo->testAccountCode != 0; }
    bool IsOpenConsole() const { return hTTPInfo && hTTPInfo->testAccountCode == 1; }
    Signal<> onAnswer;                        // that could be read
    void ChooseServer();                      // another one may be forced now: the next login goes there
    std::int64_t ClosedUntil() const { return hTTPInfo ? hTTPInfo->endTime : 0; }  // by the server's clock, which says now:
    std::int64_t ServerTime() const { return hTTPInfo ? hTTPInfo->nowTime : 0; }
    std::string GetIP() const { return KbeConfigConst::Server_Current.Server_IP; }  // to measure the network by

private:
    struct Exchange {
        Owner owner;
        Web::Request request;
        Call callback;
        std::function<void(float, int)> progress;
    };
    void ReqHttp(const Exchange& exchange, int attempt);
    void Read(const Exchange& exchange, const std::string& reply);
    std::optional<HTTPInfo> hTTPInfo;         // the last answer that could be read
};

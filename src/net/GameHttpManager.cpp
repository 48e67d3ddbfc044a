/*
 * Fetches the server configuration over HTTP and tells the caller whether the player may go on.
 * StartHttpReq builds the request, ReqHttp sends it and repeats it on failure, and Read judges the
 * reply and makes it the current server. The callback gets one ServerState at the end of whichever
 * path was taken, and ChooseServer can later apply the stored answer again.
 */
#include "net/GameHttpManager.h"

#include "core/GameManager.h"
#include "lib/Log.h"
#include "net/clientApp.h"
#include "sdk/ChannelConfig.h"

namespace {
constexpr int attempts = 5, secondsEach = 30;
}  // namespace

GameHttpManager& GameHttpManager::GetInstance() {
    static GameHttpManager manager;
    return manager;
}

void GameHttpManager::StartHttpReq(const std::string& clientVersion, int channel, ClientRegion region, const Owner& owner, Call callback,
                                   std::function<void(float, int)> httpReqProgress) {
    Web::Request request;
    request.url = GameSDKConstant::GetChannelConfig().Url_Game_Server() + "?clientVersion=" + clientVersion + "&channel=" + std::to_string(channel) +
                  "&region=" + std::to_string(static_cast<int>(region));
    request.headers = {{"Content-Type", "application/json"}, {"Accept", "application/json"}};
    request.timeout = secondsEach;
    ReqHttp({owner, request, std::move(callback), std::move(httpReqProgress)}, 0);
}

void GameHttpManager::ReqHttp(const Exchange& exchange, int attempt) {
    Log::Info("GameHttpManager::ReqHttp,开始请求服务器配置表，count = " + std::to_string(attempt + 1));
    Web::Request request = exchange.request;
    if (exchange.progress) {
        exchange.progress(0, attempt);           // at once: the service may be slow to say anything
        request.progress = [=](float part) { exchange.progress(part * 100, attempt); };
    }
    // The exchange is captured by value, so owner, request and callbacks outlive this call and
    // serve the next attempt. Attempts run from 0 to 4: after a failure at 4, 4 + 1 < 5 no longer
    // holds and the caller hears Unknown. A reply that arrives but cannot be read is not asked for
    // again.
    Web::Send(exchange.owner, request, [=, this](const Web::Answer& answer) {
        if (answer.Good() && !answer.body.empty()) {
            if (exchange.progress) exchange.progress(100, attempt);
            return Read(exchange, answer.body);
        }
        Log::Warning("GameHttpManager::ReqHttp,请求服务器配置表失败，Download Error:" + answer.error + " code:" + std::to_string(answer.status) + " count:" + std::to_string(attempt));
        if (attempt + 1 < attempts) ReqHttp(exchange, attempt + 1);
        else exchange.callback(ServerState::Unknown);
    });
}

// Only an answer that names a server leads on: an empty address would end every login.
void GameHttpManager::Read(const Exchange& exchange, const std::string& reply) {
    const auto info = HTTPInfo::Read(reply);
    // A forced update or a notice on the board is enough to accept a reply without a server. When
    // both are present the update wins, as it is tested first below.
    const bool mustUpdate = info && (info->isForceUpdate == 1 || info->isForceUpdate == 2), closed = info && !info->board.empty();
    if (!info || (!mustUpdate && !closed && !info->NamesServer())) {
        Log::Warning("HGameHttpManager::ReqHttp,error服务器配置解析错误");
        return exchange.callback(ServerState::Unknown);
    }
    // Stored only after the checks, so a bad reply leaves the previous answer in place.
    hTTPInfo = info;
    onAnswer.Raise();
    if (mustUpdate) return exchange.callback(ServerState::NeedsUpdate);
    if (closed) return exchange.callback(ServerState::Closed);
    hTTPInfo->SetAsKbeServer();
    clientApp::GetInstance().Refresh();
    exchange.callback(ServerState::Open);
}

void GameHttpManager::ChooseServer() {
    // A forced server counts here only while no answer has been stored.
    if (!hTTPInfo && GameManager::flag_ForceServerConection) KbeConfigConst::Server_Current = KbeConfigConst::GetServerConfig(GameManager::ForceServerConfigType);
    if (!hTTPInfo) return;
    hTTPInfo->ChooseServer();
    KbeConfigConst::Server_Current = hTTPInfo->serverConfig;
}

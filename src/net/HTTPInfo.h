// What the server-configuration service has answered: the game server to play on, the patches' addresses, and what stands in the way.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "lib/Json.h"
#include "net/KbeConfigConst.h"

struct HTTPInfo {
    explicit HTTPInfo(const Json& reply);
    static std::optional<HTTPInfo> Read(const std::string& reply);  // nothing when it can't be understood
    std::string clientVersion;
    int testAccountCode = 0;             // not 0: a tester, with the debug button; 1: and the console
    std::string hotURL, hotURLbak;       // where the patches lie
    int channel = 0;
    std::string board;                   // not empty: maintenance
    int isForceUpdate = 0;               // 1, 2: nobody plays without the newest version
    KbeServerConfig given, serverConfig; // the one that it names, and the one to play on: another may be forced
    std::int64_t endTime = 0, nowTime = 0;  // of the maintenance

    void ChooseServer();
    void SetAsKbeServer() const;         // the next login and the next patches come from there
    std::string GetConnectURL() const { return "ws://" + serverConfig.Server_IP + ":" + std::to_string(serverConfig.Server_Port); }
    bool NamesServer() const { return !serverConfig.Server_IP.empty() && serverConfig.Server_Port > 0 && serverConfig.Server_Port < 65536; }
    bool IsServerRelease() const { return IsServerRelease(serverConfig); }
    static bool IsServerRelease(const KbeServerConfig& server);
};

// The harness for what goes through the platform layer: the machine's own phone, or one that the test speaks for.
#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "sdk/GameSDKManager.h"
#include "support/ServerGame.h"

class SdkGame : public ServerGame {
protected:
    struct Silent : BaseSDK {
        std::vector<Json> asked;
        void doSDKAPI(const std::string& request) override { asked.push_back(Json::parse(request)); }
    } silent;
    void BeSilent() { Bridge().baseSDK = &silent; }
    std::ptrdiff_t Asked(SDKEventConstant type) const {
        return std::count_if(silent.asked.begin(), silent.asked.end(), [&](const Json& request) { return request["type"].i32() == static_cast<int>(type); });
    }
    static GameSDKManager& Sdk() { return GameSDKManager::GetInstance(); }
    static SDKManager& Bridge() { return SDKManager::GetInstance(); }
    static void Say(const std::string& answer) { Bridge().onSDKAPI(answer); }

    std::string results;                          // what was answered, in order
    GameSDKManager::Answer Note() {
        return [this](const Json& answer) { results += answer["result"].dump() + " "; };
    }
    std::string Results() { return std::exchange(results, ""); }
};

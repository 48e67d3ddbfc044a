// The one road between the game and the platform layer of the device. Requests and answers are JSON objects whose "type" names them;
// an answer arrives on the event bus under its type, and then under ONSDKEvent.
#pragma once
#include "lib/Json.h"

enum class SDKEventConstant { ONSDKEvent = 0, Logout = 12, Statistics = 51 };

class SDKManager {
public:
    static SDKManager& GetInstance();
    void Logout();
    void Statistics(Json event);

private:
    // Without a platform layer every request comes back as its own answer.
    void doSDKAPI(const Json& request) { onSDKAPI(request); }
    void onSDKAPI(const Json& answer);
};

#include "sdk/SDKManager.h"

#include <utility>

#include "core/QEventSystem.h"

SDKManager& SDKManager::GetInstance() {
    static SDKManager bridge;
    return bridge;
}

void SDKManager::Logout() { doSDKAPI(Json::object({{"type", static_cast<int>(SDKEventConstant::Logout)}})); }
void SDKManager::Statistics(Json event) {
    event.set("type", static_cast<int>(SDKEventConstant::Statistics));
    doSDKAPI(event);
}

void SDKManager::onSDKAPI(const Json& answer) {
    if (answer["type"].i32() == static_cast<int>(SDKEventConstant::Logout)) QEventSystem::GetInstance().Send(SDKEventConstant::Logout, answer);
    QEventSystem::GetInstance().Send(SDKEventConstant::ONSDKEvent, answer);
}

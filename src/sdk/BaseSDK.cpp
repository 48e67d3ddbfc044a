#include "sdk/BaseSDK.h"

#include "sdk/SDKManager.h"

void BaseSDK::doSDKAPI(const std::string& request) {
    Json answer = Json::parse(request);
    switch (static_cast<SDKEventConstant>(answer["type"].i32())) {
        case SDKEventConstant::CheckLostOrder:
        case SDKEventConstant::BannerAds:
        case SDKEventConstant::CloseBannerAds: return;                            // nothing to tell
        case SDKEventConstant::Login: answer.set("result", answer["result"].i32()); break;  // nobody to ask: only what is known already
        case SDKEventConstant::PaySever: answer.set("result", 3); break;          // the game server has the last word
        case SDKEventConstant::Pay:
        case SDKEventConstant::VideoAds:
        case SDKEventConstant::Share:
        case SDKEventConstant::RealName: answer.set("result", 1); break;
        case SDKEventConstant::RequestProductList: answer.set("symbol", "¥").set("currencyCode", "CNY"); break;
        default: break;
    }
    SDKManager::GetInstance().onSDKAPI(answer.dump());
}

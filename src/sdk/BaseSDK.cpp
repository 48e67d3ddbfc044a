#include "sdk/BaseSDK.h"

#include "engine/Files.h"
#include "sdk/SDKManager.h"

void BaseSDK::doSDKAPI(const std::string& request) {
    const Json answer = Granted(Json::parse(request));
    if (!answer.isNull()) SDKManager::GetInstance().onSDKAPI(answer.dump());
}

// No picture replaces another: of two with one name the second gets a number.
void BaseSDK::SaveToAlbum(const std::string& fileName, const std::string& png, OwnedCall<Saved> answer) {
    if (!albumAllowed) return answer(Saved::NotAllowed);
    const std::string folder = Files::Persistent() + "album/", name = fileName.substr(0, fileName.rfind('.'));
    std::string path = folder + name + ".png";
    for (int number = 2; Files::Exists(path); ++number) path = folder + name + " " + std::to_string(number) + ".png";
    answer(Files::PlainName(fileName) && Files::Write(path, png) ? Saved::Yes : Saved::No);
}

Json BaseSDK::Granted(const Json& request) {
    Json answer = request;
    switch (static_cast<SDKEventConstant>(request["type"].i32())) {
        case SDKEventConstant::CheckLostOrder:
        case SDKEventConstant::BannerAds:
        case SDKEventConstant::CloseBannerAds:
        case SDKEventConstant::Statistics: return {};
        case SDKEventConstant::Login: return answer.set("result", request["result"].i32());  // nobody to ask: only what is known already
        case SDKEventConstant::PaySever: return answer.set("result", 3);                     // the game server has the last word
        case SDKEventConstant::Pay:
        case SDKEventConstant::VideoAds:
        case SDKEventConstant::Share:
        case SDKEventConstant::RealName: return answer.set("result", 1);
        case SDKEventConstant::RequestProductList:
            for (Json& product : answer.at("productList").items()) product.set("extra", "");
            return answer.set("symbol", "¥").set("currencyCode", "CNY");
        case SDKEventConstant::Type_CheckExit: return answer.set("state", 1);
        default: return answer;
    }
}

// Rewarded adverts, sharing, and the links that open the game.
#include <strings.h>

#include "core/SceneManager.h"
#include "engine/Clipboard.h"
#include "engine/Device.h"
#include "engine/Web.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "sdk/GameSDKManager.h"
#include "sdk/StatisticsHelper.h"

namespace {
Json Result(int result) { return Json::object({{"result", result}}); }
std::string AdId(AdsEnterKind kind) { return std::to_string(static_cast<int>(kind)); }
}  // namespace

void GameSDKManager::ReqPlayADS(AdsEnterKind kind, const Owner& owner, Answer completeFall, bool needSkip) {
    if (onShowADAdsEnterKind != AdsEnterKind::None) {
        SceneManager::GetInstance().ShowCommonLineTip("当前正在播放广告，请稍后再试");
        return completeFall(Result(0));
    }
    onShowADAdsEnterKind = kind;
    onShowADComplateCall = [owner, call = std::move(completeFall)](const Json& result) {
        if (owner.Alive()) call(result);
    };
    StatisticsHelper::SendAdsClick(kind);
    if (needSkip) TryUseSkipTicket(owner);
    else TryPlayADS();
}
bool GameSDKManager::ReqIsHasAds(const std::string& refId) { return SDKManager::GetInstance().isHasVideoAds(refId); }

void GameSDKManager::TryUseSkipTicket(const Owner& owner) {
    const auto asked = AnswerWhenDropped();
    const auto use = [this, asked, owner] {
        if (!owner.Alive()) return DoPlayADComplate(Result(0));  // it would be spent for nothing
        DoPlayADComplate(Result(1), true);
    };
    const auto watch = [this, asked] {
        advert.Renew();
        TryPlayADS();
    };
    if (!skipTicket.ask || !skipTicket.ask(advert, use, watch)) watch();
}

void GameSDKManager::TryPlayADS() {
    SDKManager& bridge = SDKManager::GetInstance();
    const std::string id = AdId(onShowADAdsEnterKind);
    if (bridge.isHasVideoAds(id)) {
        const Json request = Json::object({{"type", static_cast<int>(SDKEventConstant::VideoAds)}, {"refId", id}});
        if (bridge.DoSDKAPI(request, advert, [this](const Json& answer) { DoPlayADComplate(answer); }, SDKManager::playersPatience)) return;
        SceneManager::GetInstance().ShowCommonLineTip("广告加载中！请勿重复点击！");
        return DoPlayADComplate(Result(0));
    }
    const OwnedCall<int> shown(advert, [this, asked = AnswerWhenDropped()](int result) { DoPlayADComplate(Result(result)); });
    if (!SceneManager::GetInstance().PushUIPanel("Advertisement/AdvertisementMenu", {shown, onShowADAdsEnterKind})) DoPlayADComplate(Result(0));
}

// The player may close the question, or a scene end under it or the advert: then nobody is left to answer.
std::shared_ptr<const void> GameSDKManager::AnswerWhenDropped() {
    return {this, [this, waits = Owner(advert)](const void*) {
                if (waits.Alive()) Guard("advert", [this] { DoPlayADComplate(Result(0).set("isClosed", 1)); });
            }};
}

// Who has watched it, or spent a ticket, has earned what comes of it: no closed game takes that back.
void GameSDKManager::DoPlayADComplate(const Json& result, bool isByTicket) {
    const bool isEarned = result["result"].i32() > 0;
    const Lock::Hold kept = isEarned ? GameKbeManager::GetInstance().Keep() : nullptr, together = isEarned ? GameKbeManager::GetInstance().Together() : nullptr;
    if (isEarned) {
        StatisticsHelper::SendAdsSuccess(onShowADAdsEnterKind);
        onAdWatched.Raise();
    }
    const Answer call = std::exchange(onShowADComplateCall, nullptr);
    ResetAd();                               // first: the callback may ask for the next one
    if (!call) return;
    if (isByTicket) skipTicket.use([&] { call(result); });
    else call(result);
}
void GameSDKManager::ResetAd() {
    advert.Renew();
    onShowADComplateCall = nullptr;
    onShowADAdsEnterKind = AdsEnterKind::None;
}

void GameSDKManager::ReqShare(const std::string& refID, const std::string& title, const std::string& content, const std::string& filePath,
                              const std::string& downPath, const Owner& owner, Answer call) {
    onShared.Raise();
    SDKManager::GetInstance().Share(refID, title, content, filePath, downPath, owner, std::move(call));
}
void GameSDKManager::TapMomentDriectlyOpen(const std::string& scene_id) {
    SDKManager::GetInstance().DoSDKAPI(Json::object({{"type", static_cast<int>(SDKEventConstant::TapMoment_DirectlyOpen)}, {"scene_id", scene_id}}));
}

// --- links ---

void GameSDKManager::SetDeepLinkEvent() {
    Log::Info("SetDeepLinkEvent");
    Device::links.Set(this, [this](const std::string& link) { OnDeepLinkActivated(link); });
    if (!Device::startLink.empty()) OnDeepLinkActivated(std::exchange(Device::startLink, ""));
}

// tds<our client id>://…?code=AB12, or any other name before the first "=". Others are none of ours.
void GameSDKManager::OnDeepLinkActivated(const std::string& url) {
    const std::string client = GameSDKConstant::GetChannelConfig().Taptap_Client_ID(), scheme = "tds" + client + ":";
    if (client.empty() || strncasecmp(url.c_str(), scheme.c_str(), scheme.size()) != 0) return;
    redeemCode = Web::QueryField(url, "code");
    if (const auto sign = url.find('='); redeemCode.empty() && sign != std::string::npos) redeemCode = Web::QueryField("?code" + url.substr(sign), "code");
    if (redeemCode.empty()) return;
    Clipboard::Set(redeemCode);
    if (SceneManager* scene = SceneManager::Current()) scene->ShowCommonLineTip("已复制兑换码，点击头像前往兑换");
}

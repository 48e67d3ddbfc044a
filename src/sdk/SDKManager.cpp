/*
 * Carries requests to the platform layer as JSON text and brings its answers back. A request with
 * a callback is first entered in dic_EventRegister under its type, together with a timer, and then
 * sent. Answers come in through onSDKAPI, and the timer makes up a failed one. Both go on to
 * Receive, which tells the event bus and lets Complete take the entry out and call back. One
 * living request for each type can wait at a time.
 */
#include "sdk/SDKManager.h"

#include <utility>

#include "core/QEventSystem.h"
#include "core/TimeUtils.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "lib/Log.h"

namespace {
using Type = SDKEventConstant;

// The answers that have listeners of their own, besides whoever asked.
bool HasEvent(Type type) {
    switch (type) {
        case Type::Init:
        case Type::Login:
        case Type::Logout:
        case Type::RequestProductList:
        case Type::Pay:
        case Type::PaySever:
        case Type::VideoAds:
        case Type::Share:
        case Type::Audio:
        case Type::RealName: return true;
        default: return false;
    }
}
Json Message(Type type, const Json& fields) {
    Json message = Json::object({{"type", static_cast<int>(type)}});
    for (const auto& [key, value] : fields.members()) message.set(key, value);
    return message;
}
}  // namespace

SDKManager& SDKManager::GetInstance() {
    static SDKManager bridge;
    return bridge;
}

BaseSDK& SDKManager::Platform() {
    static BaseSDK none;
    // Without a platform layer calls land on one shared default object, so callers need no null
    // check.
    return baseSDK ? *baseSDK : none;
}

// Among the fields are credentials, names and numbers: the log gets the type only.
bool SDKManager::DoSDKAPI(const Json& request) {
    if (!request.has("type")) {
        Log::Warning("DoSDKAPI Message without type");
        return false;
    }
    Log::Info("DoSDKAPI::" + request["type"].dump());
    Platform().doSDKAPI(request.dump());
    return true;
}
void SDKManager::Send(Type type, const Json& fields) { DoSDKAPI(Message(type, fields)); }

bool SDKManager::IsWaiting(Type type) const {
    const auto waiting = dic_EventRegister.find(type);
    // An entry whose owner is gone does not count: a new request of its type may take its place.
    return waiting != dic_EventRegister.end() && waiting->second->owner.Alive();
}

bool SDKManager::DoSDKAPI(const Json& request, const Owner& owner, Answer callback, float seconds) {
    const auto type = static_cast<Type>(request["type"].i32());
    if (IsWaiting(type)) {
        Log::Warning("DoSDKAPI has same type register");
        return false;
    }
    // This reference must not be used once the request is sent, for an immediate answer erases the
    // entry behind it.
    auto& waiting = dic_EventRegister[type] = std::make_unique<Waiting>(owner, std::move(callback), request["orderId"].str());  // first: the answer may come at once
    // Giving up goes through Receive and not straight to Complete, so that bus listeners hear of
    // the failure too. The made-up answer has no orderId and so passes the order check.
    TimeUtils::GetInstance().AddOnceInterval(waiting->time, [this, type] {
        Log::Warning("SDKManager: no answer to request " + std::to_string(static_cast<int>(type)));
        Receive(Message(type, Json::object({{"result", 0}})));
    }, seconds, {.isIgnoreOffLine = true});  // the player may be away in another application to do what was asked
    if (DoSDKAPI(request)) return true;
    // Nothing was sent, so nothing may stay waiting. The callback is not called here: the caller
    // learns of it by the false.
    dic_EventRegister.erase(type);
    return false;
}

void SDKManager::Complete(Type type, const Json& answer) {
    const auto waiting = dic_EventRegister.find(type);
    if (waiting == dic_EventRegister.end()) return;
    const std::string &order = waiting->second->orderId, &answered = answer["orderId"].str();
    // Orders are compared only when both sides name one. While "A1" is awaited, an answer for "B2"
    // leaves the entry and its timer in place, but an answer without orderId completes it.
    if (!order.empty() && !answered.empty() && order != answered) return;
    // Moved out so that callback and owner outlive the erased entry.
    const auto done = std::move(waiting->second);
    dic_EventRegister.erase(waiting);            // before the callback, which may ask again
    if (done->callback && done->owner.Alive()) Guard("SDKManager answer", [&] { done->callback(answer); });
}

void SDKManager::onSDKAPI(const std::string& text) {
    Guard("SDKManager::onSDKAPI", [&] {
        const Json answer = Json::parse(text);
        // Thrown ahead of Receive, so a text without a numeric type reaches neither the bus nor a
        // callback.
        if (!answer["type"].isNumber()) throw std::runtime_error("an answer without type");
        Receive(answer);
    });
}

void SDKManager::Receive(const Json& answer) {
    const auto type = static_cast<Type>(answer["type"].i32());
    Log::Info("SDKManager::onSDKAPI,type = " + std::to_string(static_cast<int>(type)));
    // The start screen goes on with these: a late one would take the login page away from a player who is using it.
    if ((type == Type::Init || type == Type::Login) && !IsWaiting(type)) return;
    // This does not ask whether anybody waits: a late Pay answer still reaches its listeners.
    if (HasEvent(type)) QEventSystem::GetInstance().Send(type, answer);
    Complete(type, answer);
    QEventSystem::GetInstance().Send(Type::ONSDKEvent, answer);
}

void SDKManager::RequestProductList(const std::map<std::string, int>& prices) {
    Json products = Json::array();
    for (const auto& [product, price] : prices) products.push(Json::object({{"productId", product}, {"price", price}}));
    Send(Type::RequestProductList, Json::object({{"productList", products}}));
}

void SDKManager::Share(const std::string& refId, const std::string& title, const std::string& content, const std::string& imagePath,
                       const std::string& url, const Owner& owner, Answer callback) {
    const Json request = Message(Type::Share, Json::object({{"refId", refId}, {"title", title}, {"content", content}, {"imagePath", imagePath}, {"url", url}}));
    // The callback is passed as a copy because it is needed again here: when another share is
    // still awaited, the caller hears result 0 before this returns.
    if (!DoSDKAPI(request, owner, callback, playersPatience)) callback(Json::object({{"result", 0}}));
}
void SDKManager::ShareFullScreen(const std::string& refId, const std::string& title, const std::string& content, const std::string& downloadUrl,
                                 const Owner& owner, Answer callback) {
    // The name is fixed, so each picture replaces the one before.
    const std::string picture = Files::Persistent() + "vesparo.png";
    SavePng(App::Screenshot(), picture);
    Share(refId, title, content, picture, downloadUrl, owner, std::move(callback));
}

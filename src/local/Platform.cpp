/*
 * Plays the part of the phone's SDK for the game. Requests arrive as JSON text in doSDKAPI and are
 * sorted by type; some are answered at once, others when a button is pressed or a timer runs out.
 * Answer only puts the result in a queue, and Poll passes it on, so no queued answer reaches the
 * game in the middle of its own request. Payment cards, adverts and messages share one canvas that
 * outlives scene changes. The role ID comes with Type_NotifyZone and has to be known before
 * payment, lost orders or account deletion can work on the right player.
 */
#include "local/Platform.h"

#include <filesystem>
#include <fstream>

#include "core/TimeUtils.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "lib/Log.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "sdk/SDKManager.h"
#include "ui/animation/CommonAnimation.h"

namespace {
constexpr int inFrontOfAll = 100;
// In seconds: how long an advert runs, how long a message stays, and how long the answer to a
// successful payment is held back.
constexpr float advertTime = 5, messageTime = 8, deliveryTime = 3;

// In the order of the requests, with room for whatever the game needs to know again.
Json Result(const Json& request, int result) {
    Json answer = Json::object({{"type", request["type"]}, {"result", result}});
    // The IDs are copied only if the request has them, so an answer gains no empty keys.
    for (const char* key : {"refId", "productId", "orderId"})
        if (request.has(key)) answer.set(key, request[key]);
    return answer;
}
}  // namespace

// The SDK manager holds on to this object from here on, so it has to live as long as the game
// sends requests.
Platform::Platform(GameServer& game) : game_(game) { SDKManager::GetInstance().baseSDK = this; }

// A case that returns is finished with the request. One that breaks goes on to Granted at the end,
// whose answer is queued unless it is null.
void Platform::doSDKAPI(const std::string& text) {
    const Json request = Json::parse(text);
    switch (static_cast<SDKEventConstant>(request["type"].i32())) {
        case SDKEventConstant::Login: return Login(request);
        case SDKEventConstant::Type_NotifyZone: role_ = request["role_id"].str(); break;
        case SDKEventConstant::Type_DeleteAccount: return Answer(Result(request, game_.Erase(role_) ? 1 : 0));
        case SDKEventConstant::PaySever: return PayCard(request);
        // Nothing is queued for this one; the goods that were still owed come as messages from the
        // game server.
        case SDKEventConstant::CheckLostOrder: return DeliverOrders(game_, role_);
        case SDKEventConstant::VideoAds: return Advert(request);
        case SDKEventConstant::Share: return SavePicture(request);
        case SDKEventConstant::Push: return Answer(Json::object({{"type", request["type"]}, {"RegId", Device::Id()}}));
        case SDKEventConstant::Statistics: return Note(request);
        case SDKEventConstant::Forum:
        case SDKEventConstant::TapMoment_DirectlyOpen:
        case SDKEventConstant::Review:
        case SDKEventConstant::Download:
        case SDKEventConstant::ChatQQ:
        case SDKEventConstant::JoinQQGroup: ShowMessage("那个应用这里没有装，就不跳过去啦。"); break;
        case SDKEventConstant::Type_OpenWebView:
        case SDKEventConstant::TapOpenUrl: Device::OpenUrl(request["url"].str()); break;
        default: break;
    }
    if (const Json answer = Granted(request); !answer.isNull()) Answer(answer);
}

void Platform::Poll() {
    // The queue is emptied before the first answer goes out. An answer may make the game send a
    // new request, and what that adds waits for the next Poll instead of changing the list under
    // the loop.
    for (const Json& answer : std::exchange(answers_, {})) SDKManager::GetInstance().onSDKAPI(answer.dump());
}

// The same player each time, for each kind of account.
void Platform::Login(const Json& request) {
    // Twelve characters of the device ID and the login type: "abcdef012345" with type 2 becomes
    // "abcdef0123452". Changing this would give the player another user ID.
    const std::string user = Device::Id().substr(0, 12) + std::to_string(request["loginType"].i32());
    Answer(Json::object({{"type", request["type"]},
                         {"result", 1},
                         {"userId", user},
                         {"userName", "店长"},
                         {"avatarUrl", ""},
                         {"token", user},
                         {"loginType", request["loginType"]},
                         {"loginMethod", 0}}));
}

GameObject& Platform::Card(const std::string& name) {
    // The canvas is made for the first card and then used for all later ones.
    if (!canvas_) {
        canvas_ = &GameObject::Create("Phone");
        canvas_->KeepAcrossScenes();
        canvas_->Add<Canvas>().order = inFrontOfAll;
        canvas_->SetSizeDelta(Screen::CanvasSize());
    }
    GameObject* card = Templates::Instantiate("Phone/" + name, canvas_.Get());
    // A missing template throws, so callers can use the card without a test.
    if (!card) throw std::runtime_error("no card " + name);
    return *card;
}

void Platform::PayCard(const Json& order) {
    GameObject& card = Card("PayCard");
    // Hundredths of a yuan: 605 is shown as "¥ 6.05". The price here is only for display, as
    // PayOrder finds the stored order by its ID.
    const int fen = order["productPrice"].i32();
    char price[32];
    std::snprintf(price, sizeof price, "¥ %d.%02d", fen / 100, fen % 100);
    card.Need<Text>("Card/Product").SetText(order["productName"].str());
    card.Need<Text>("Card/Price").SetText(price);
    // Each button closes the card before its action runs. The action is captured by value because
    // it is called long after this function has returned.
    const auto choice = [&](const char* button, std::function<void()> then) {
        card.Need<Button>(button).OnClick(this, [&card, then] {
            card.Destroy();
            then();
        });
    };
    // The goods come from the game server; what the payment service says is only second to that.
    choice("Card/Pay", [this, order] {
        // By the time the success is reported, PayOrder has already saved the payment and tried
        // the delivery. The timer is registered for the platform, not for the card, which is gone
        // by then.
        if (!PayOrder(game_, role_, order["orderId"].str())) return Answer(Result(order, 0).set("errmsg", "手机没有空间了，没有扣款"));
        TimeUtils::GetInstance().AddOnceInterval(this, [this, order] { Answer(Result(order, 3)); }, deliveryTime);
    });
    choice("Card/Cancel", [this, order] { Answer(Result(order, -1)); });
    // Plays a payment that was turned down. The server isn't told, so the order remains unpaid, as
    // it does after a cancel.
    choice("Card/Fail", [this, order] { Answer(Result(order, 0).set("errmsg", "余额不足")); });
}

void Platform::Advert(const Json& request) {
    // Counted at the start, so an advert closed early uses one up too. At zero, doIsHasVideoAds
    // says no.
    --videos_;
    if (GameObject* former = canvas_ ? canvas_->Find("Advert") : nullptr) former->DestroyNow();  // of a game that went back to its start
    GameObject& card = Card("Advert");
    Text& left = card.Need<Text>("Left");
    // Both ways out pass through here: 0 for closing early, 1 for watching to the end.
    const auto end = [this, request, &card](int result) {
        card.Destroy();
        Answer(Result(request, result));
    };
    card.Need<Button>("Close").OnClick(this, [end] { end(0); });
    TimeUtils::GetInstance().AddUpdateInterval(&card, [&left, end](float passed) {
        // Rounds up to whole seconds: after 2.3 seconds, 5 - 2.3 + 0.99 = 3.69 shows 3, and the
        // start shows 5.
        left.SetText(std::to_string(static_cast<int>(advertTime - passed + 0.99f)) + "秒后可领取奖励");
        if (passed >= advertTime) end(1);
    }, advertTime);
}

void Platform::ShowMessage(const std::string& text) {
    GameObject& card = Card("Message");
    card.Need<Text>("Text").SetText(text);
    // A tap or the timer takes the message away, whichever comes first.
    card.Need<Button>("").OnClick(&card, [&card] { card.Destroy(); });
    TimeUtils::GetInstance().AddOnceInterval(&card, [&card] { card.Destroy(); }, messageTime);
}

// Among the player's own files, one for each time.
void Platform::SavePicture(const Json& request) {
    const std::string path = Files::Persistent() + "shared/" + std::to_string(static_cast<std::int64_t>(Time::DeviceMilliseconds())) + ".png";
    const auto picture = Files::Read(request["imagePath"].str());
    // A picture that can't be read is not written either; both failures give the result 0 and no
    // message.
    const bool saved = picture && Files::Write(path, *picture);
    if (saved) ShowMessage("图片已保存到 " + path);
    Answer(Result(request, saved ? 1 : 0));
}

// One event to a line. The stream lives for this statement only, so the file is closed again after
// each event.
void Platform::Note(const Json& event) const { std::ofstream(Files::Persistent() + "analytics.jsonl", std::ios::app) << event.dump() << '\n'; }

/*
 * Buys crystals and checks that each order ends once and that paid goods arrive once. A purchase
 * first creates an order at the web service, then asks the platform for payment, and the answer
 * ends it with a number that Results() returns. Payment and delivery are separate steps, so
 * several tests break the path between them: the session is lost, the disk refuses to write or the
 * platform stays silent. Only one purchase can be open at a time, so a test has to end one before
 * it starts the next.
 */
#include <filesystem>

#include "engine/App.h"
#include "engine/Files.h"
#include "game/items/CurrencyPlayerData.h"
#include "support/SdkGame.h"

class PurchaseTest : public SdkGame {
protected:
    void SetUp() override {
        SdkGame::SetUp();
        Enter();
    }
    // Kept apart from SetUp() because the player must log in again after a relaunch.
    void Enter() {
        Sdk().LoginSDK(0, LoginType::Taptap);
        Advance(1);
    }
    void Buy(const std::string& product = "consume_202", PayType type = PayType::Wechat) {
        Sdk().ReqBuyItem({type, product, {"30", "一袋水晶"}, "store", false}, &listener, Note());
        Advance(0.3);
    }
    static int Crystals() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal); }
};

TEST_F(PurchaseTest, WhatIsPaidComesOnceAndTheCardSaysHowItEnded) {
    const int before = Crystals();
    Buy();
    Picture("PayCard");
    Tap("Phone/PayCard/Card/Pay");
    Advance(4);
    EXPECT_EQ(Results(), "4 ");
    EXPECT_EQ(Crystals(), before + 600);          // twice as much the first time
    Buy();
    Tap("Phone/PayCard/Card/Cancel");
    Buy();
    Tap("Phone/PayCard/Card/Fail");
    // The results come in the order of the purchases: -1 for cancelled, 0 for failed.
    EXPECT_EQ(Results(), "-1 0 ");
    Buy();
    Tap("Phone/PayCard/Card/Pay");
    Advance(0.5);
    EXPECT_EQ(Results(), "4 ");
    // The 600 are from the first purchase and the 330 from this one. The cancelled and the failed
    // one added nothing.
    EXPECT_EQ(Crystals(), before + 600 + 330);
}

TEST_F(PurchaseTest, AnOrderPaidJustBeforeTheEndComesWithTheNextLogin) {
    const int before = Crystals();
    Buy();
    Session().DoDisconnect();                     // the player is gone when the money arrives
    Tap("Phone/PayCard/Card/Pay");
    EXPECT_EQ(Crystals(), before);
    // The first run delivers the order that was left over. The second finds the same total, so the
    // order is not delivered again.
    for (int run = 0; run < 2; ++run) {
        world = nullptr;
        Relaunch();
        world = std::make_unique<LocalWorld>();
        // The pointer leads into the world that was just replaced, so it must be set anew before
        // anything uses it.
        server = &world->game;
        Choose();
        Enter();
        Sdk().ReqCheckLostOrder();
        Advance(0.5);
        EXPECT_EQ(Crystals(), before + 600);
    }
}

TEST_F(PurchaseTest, OnAFullDiskNothingIsPaid) {
    const std::string accounts = Files::Persistent() + "accounts.json";
    const int before = Crystals();
    Buy();
    std::filesystem::remove(accounts);
    // A folder with something in it takes the place of the accounts file, so the file can be
    // neither written nor moved there.
    std::filesystem::create_directories(accounts + "/inTheWay");
    Tap("Phone/PayCard/Card/Pay");
    Advance(4);
    std::filesystem::remove_all(accounts);
    EXPECT_EQ(Results(), "0 ");
    // With the disk usable again, no order may turn up as paid, since the payment was never
    // recorded.
    Sdk().ReqCheckLostOrder();
    Advance(0.5);
    EXPECT_EQ(Crystals(), before);
}

TEST_F(PurchaseTest, EachEndsOnceWhateverThePlatformAnswers) {
    BeSilent();
    Buy();
    // A copy, because its order id is needed after further requests.
    const Json first = silent.asked.back();
    Buy();                                        // while the first is open
    EXPECT_EQ(Results(), "0 ");
    // An answer that names another order leaves the open one waiting.
    Say(R"({"type":24,"result":4,"orderId":"another"})");
    EXPECT_EQ(Results(), "");
    const std::string answer = Json::object({{"type", 24}, {"result", -1}, {"orderId", first["orderId"]}}).dump();
    Say(answer);
    Say(answer);
    EXPECT_EQ(Results(), "-1 ");
    Buy();
    for (float second = 0; second < SDKManager::playersPatience; ++second) App::Frame(1);
    EXPECT_EQ(Results(), "0 ");                   // no answer at all
    Buy("consume_999");
    world->web.down = true;
    Buy();
    Advance(1);
    // A product that can't be ordered and a service that can't be reached both end with -2.
    EXPECT_EQ(Results(), "-2 -2 ");
}

TEST_F(PurchaseTest, AServiceMayWriteNumbersAsTexts) {
    BeSilent();
    // The code and the price are texts here, and the order must still get as far as the platform.
    WebServer::On("/pay/reqCreateOrder/", [](const WebServer::Request&) { return WebServer::Reply{200, R"({"code":"0","data":{"orderId":"7","productPrice":"3000"}})"}; });
    Buy();
    EXPECT_EQ(Asked(SDKEventConstant::PaySever), 1);
    WebServer::On("/pay/reqCreateOrder/", [](const WebServer::Request&) { return WebServer::Reply{200, "<html>502</html>"}; });
    // Ends the first order, so the next Buy() fails because of the unreadable page and not because
    // one is open.
    Say(R"({"type":24,"result":-1,"orderId":"7"})");
    Buy();
    EXPECT_EQ(Results(), "-1 -2 ");
}

TEST_F(PurchaseTest, AStoreThatWantsVerificationSellsAgainAfterIt) {
    BeSilent();
    const auto purchase = [&](int code) {
        WebServer::On("/pay/reqVerifierHuawei/", [code](const WebServer::Request& request) {
            // The chosen code is returned only if the token was read out of the purchase data and
            // passed on. Otherwise the service answers 0.
            return WebServer::Reply{200, Json::object({{"code", request.fields.at("purchaseToken") == "t" ? code : 0}}).dump()};
        });
        // The purchase data is JSON inside a JSON string, hence the doubled escapes.
        Say(R"({"type":27,"inAppPurchaseData":"{\"purchaseToken\":\"t\",\"productId\":\"consume_202\"}"})");
        Buy("consume_202", PayType::Huawei);
    };
    for (const int code : {1, 2}) {
        purchase(code);
        EXPECT_EQ(Results(), "-3 ");
        // After code 1 the store sells again at once, while after code 2 it first has to send
        // message 28. The -1 below shows that the purchase reached the platform again.
        if (code == 2) Say(R"({"type":28})");
        Buy("consume_202", PayType::Huawei);
        Say(R"({"type":24,"result":-1})");
        EXPECT_EQ(Results(), "-1 ");
    }
}

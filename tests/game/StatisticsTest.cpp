/*
 * Checks the JSON that StatisticsHelper sends to the platform. SetUp switches the reports on and
 * silences the platform, so that messages gather in silent.asked. A test sends an event and reads
 * it through Sent, which also empties the list, so each comparison covers only what came since the
 * last one. The switch and the channel are static and outlive a test, so TearDown puts them back.
 */
#include "sdk/StatisticsHelper.h"

#include "support/SdkGame.h"

class StatisticsTest : public SdkGame {
protected:
    void SetUp() override {
        SdkGame::SetUp();
        StatisticsHelper::IsRelaese = true;
        BeSilent();
    }
    void TearDown() override {
        StatisticsHelper::IsRelaese = true;
        GameSDKManager::curSDKChannel = StaticChannel::M_Channel;
        SdkGame::TearDown();
    }
    // Several events are joined without a separator, and none at all gives "", which is how a test
    // sees that nothing was sent.
    std::string Sent() {                          // since the last time, without "type"
        std::string text;
        for (Json& event : silent.asked) {
            event.erase("type");
            text += event.dump();
        }
        silent.asked.clear();
        return text;
    }
};

TEST_F(StatisticsTest, EventsHaveTheFormThatTheReportsExpect) {
    using namespace StatisticsHelper;
    // The rows run in order and build on each other: the entry into 2_5 with 900 gold gives
    // nothing because the row before it reported that level, while the hard variant is counted
    // apart. For "3_1_07" the stage is "3_1", and the step loses its leading zero.
    const struct {
        std::function<void()> send;
        const char* expected;
    } cases[] = {
        {[] { SendStoryStep("3_1_07"); }, R"({"statisticsType":143,"eventName":"Story_Step","params":{"storyRefId":"3_1_07","stage":"3_1","step":"7"}})"},
        {[] { SendCollectGameSuccess(2, 3, 4); },
         R"({"statisticsType":182,"eventName":"CollectGame_NormalSuccess","params":{"collectType":"2","firstLevel":"3","secondLevel":"4","levelRefId":"3_4"}})"},
        {[] { SendCollectGameSuccess(7, 3, 4); }, ""},
        {[] { SendCollectGameFirstEnterMoney(2, 5, 300); },
         R"({"statisticsType":157,"eventName":"CollectGame_First_Enter_Money","params":{"firstLevel":"2","secondLevel":"5","levelRefId":"2_5","gold":300,"showParams":"2_5#300"}})"},
        {[] { SendCollectGameFirstEnterMoney(2, 5, 900); }, ""},
        {[] { SendCollectGameHardFirstEnterMoney(2, 5, 300); },
         R"({"statisticsType":197,"eventName":"CollectGame_HardFirst_Enter_Money","params":{"firstLevel":"2","secondLevel":"5","levelRefId":"2_5","gold":"300_","showParams":"2_5#300"}})"},
        {[] {
             Purchase purchase;
             purchase.payType = PayType::AliPay;
             purchase.orderId = "o1";
             SendPayClick_First(purchase);
         },
         R"({"statisticsType":25,"eventName":"Pay_Click_First","params":{"payType":"2","productId":"","orderId":"o1","price":0,"currencyType":"CNY","payMethod":"AliPay","productName":""},)"
         R"("hmsParam":{"discount":0,"entry":"none","firstpay":0,"productDescName":"","quantity":1}})"},
    };
    for (const auto& one : cases) {
        one.send();
        EXPECT_EQ(Sent(), one.expected);
    }
    // Only two parts, so there is no step to report.
    EXPECT_THROW(SendStoryStep("3_1"), std::runtime_error);
}

TEST_F(StatisticsTest, OnlyTheLoginIsToldWhileTheyAreOffAndOnceARun) {
    GameSDKManager::curSDKChannel = SDKChannel::Android_Huawei;
    StatisticsHelper::IsRelaese = false;
    StatisticsHelper::SendStartup();
    // Sent twice, expected once, though the reports are off; the startup before it leaves no
    // trace.
    for (int i = 0; i < 2; ++i) StatisticsHelper::SendLogin({"7", "猫", "6", "0"}, "S", true, 3);
    EXPECT_EQ(Sent(), R"({"statisticsType":2,"eventName":"Login","params":{"playerID":"409_7","playerName":"猫","loginType":"6","loginMethod":"0","isRelaese":"0"},)"
                      R"("hmsParam":{"serverName":"S","isNewPlayer":"1","currentLevel":3}})");
    StatisticsHelper::IsRelaese = true;
    // After a logout the same player's login is told again. The bare Sent() clears away what the
    // logout wrote.
    StatisticsHelper::SendLogout("7");
    Sent();
    StatisticsHelper::SendLogin({"7", "猫", "6", "0"}, "S", true, 3);
    EXPECT_NE(Sent(), "");
}

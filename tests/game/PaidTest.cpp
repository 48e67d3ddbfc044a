// Deals that no other test makes: what each takes and brings, on the phone and on the server alike.
#include "core/MyStringUtil.h"
#include "game/battlepass/BattlePassPlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "local/Trade.h"
#include "support/ServerGame.h"

namespace {
// One deal: the request as text, the kind of account that makes it, and each change in the bag by
// item id, the price being negative. Whatever changes beyond this list fails the test.
struct Deal {
    const char* name;
    const char* request;
    const char* account;
    std::map<std::string, int> changes;
};
// GoogleTest finds this by its name and prints the deal's name in messages instead of its bytes.
void PrintTo(const Deal& deal, std::ostream* out) { *out << deal.name; }
// SEASON is filled in just before the request is sent, as the number of the season is read from
// the player's data after the login.
const Deal deals[] = {
    {"PassLevel", R"({"type":4403})", "month", {{"2_2", -50}}},
    {"PassSuit", R"({"type":4412,"season":SEASON,"suitId":33,"costType":0})", "month",
     {{"1_19", -216}, {"6_331", 1}, {"6_332", 1}, {"6_333", 1}, {"6_334", 1}, {"6_335", 1}, {"6_336", 1}, {"6_337", 1}, {"6_338", 1}, {"6_339", 1}}},
    {"PassDraw", R"({"type":4413,"season":SEASON})", "month", {{"1_19", -10}, {"1_6", 1}}},
    {"GardenSet", R"({"type":4913,"id":1})", "month", {{"2_2", -140}, {"24_3", 1}, {"24_10", 1}, {"24_14", 1}, {"24_26", 1}}},
    {"RestOfASet", R"({"type":1202,"itemID":"101"})", "month",
     {{"2_2", -800}, {"20_21", 1}, {"6_231", 1}, {"6_232", 1}, {"6_233", 1}, {"6_234", 1}, {"6_235", 1}, {"6_236", 1}, {"6_237", 1}, {"6_238", 1}, {"6_239", 1}}},
    {"FirstDaysGift", R"({"type":4814,"taskId":"1_1"})", "new", {{"2_1", -100}, {"1_1", 5}, {"17_1", 3}}},
};

class PaidTest : public ServerGame, public testing::WithParamInterface<Deal> {
protected:
    // The kind of account has to be chosen before Login.
    PaidTest() { account = GetParam().account; }
    // Gathers the whole bag in one map. Types without a dictionary are passed over, and the three
    // currencies, kept elsewhere, join as 2_1 to 2_3.
    std::map<std::string, int> Owns() const {
        std::map<std::string, int> owned;
        for (int type = 1; type < 40; ++type)
            if (const auto* items = Data<ItemPlayerData>().GetItemDict(static_cast<ItemType>(type)))
                for (const auto& [id, count] : *items) owned[id] = count;
        for (int kind = 1; kind <= 3; ++kind) owned["2_" + std::to_string(kind)] = Data<CurrencyPlayerData>().GetCurrency(static_cast<CurrencyKind>(kind));
        return owned;
    }
    // Returns the state of the reply, be it success or refusal, and 0 if none came in time.
    int Ask(const Json& request) {
        int state = 0;
        const auto note = [&](const Json& reply) { state = reply["state"].i32(); };
        Session().ReqCommonMsgWithKey(request, &listener, note, note);
        Advance(1.5);
        return state;
    }
};
}  // namespace

TEST_P(PaidTest, TakesThePriceAndBringsTheGoods) {
    Login();
    // Enough for the dearest deals: 400 of 1_19 for a price of 216, and 2000 of 2_2 for one of
    // 800. Both come before the first look into the bag, so they don't appear among the changes.
    Data<ItemPlayerData>().AddItem("1_19", 400, ItemUsage::Console, &listener);
    ASSERT_EQ(Ask(Json::parse(R"({"type":1,"currencyType":2,"number":2000})")), 1);
    const auto before = Owns();
    std::string request = GetParam().request;
    MyStringUtil::ReplaceAll(request, "SEASON", std::to_string(Data<BattlePassPlayerData>().currSeason));
    ASSERT_EQ(Ask(Json::parse(request)), 1);
    const Json& pages = (*server->Account(KbeConfigConst::playerID))["pages"];
    std::map<std::string, int> changes;
    for (const auto& [id, count] : Owns()) {
        // The phone's count and the server's must agree for each item, not only for those that the
        // deal touches.
        EXPECT_EQ(Owned(pages, id), count) << id;
        const auto old = before.find(id);
        // What wasn't there before counts from 0, and what stayed the same is left out of the
        // changes.
        if (const int change = count - (old == before.end() ? 0 : old->second)) changes[id] = change;
    }
    EXPECT_EQ(changes, GetParam().changes);
}
INSTANTIATE_TEST_SUITE_P(Deal, PaidTest, testing::ValuesIn(deals), [](const auto& info) { return std::string(info.param.name); });

TEST_F(ServerGame, TheThirdFreshPoolOfTheDayCosts) {
    account = "month";
    Login();
    const auto refresh = [&] {
        const int before = Data<CurrencyPlayerData>().GetCurrency(static_cast<CurrencyKind>(2));
        Session().ReqCommonMsgWithKey(Json::parse(R"({"type":5902,"rewardPoolID":1})"), &listener);
        Advance(1.5);
        return before - Data<CurrencyPlayerData>().GetCurrency(static_cast<CurrencyKind>(2));
    };
    // Values in braces are evaluated from left to right, so the prices stand in the order of the
    // requests. The outer parentheses keep the macro from splitting at the commas.
    EXPECT_EQ((std::vector{refresh(), refresh(), refresh()}), (std::vector{0, 0, 20}));
}

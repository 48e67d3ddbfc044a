// What changes hands at the local server, seen by a client.
#include "local/Trade.h"

#include "core/Const.h"
#include "game/items/ItemPlayerData.h"
#include "support/ServerGame.h"

// Registers a request whose handler runs Trade on two lists of goods the test has put in place.
// Ask fills the lists, sends the request and lets time pass; the callbacks then note in `heard`
// what the client knew when the reply came. The tests compare that note and the item counts with
// what they were before.
class TradeTest : public ServerGame {
protected:
    static constexpr int asked = 601, tooPoor = -3;  // any request without fields
    Goods takes, gives;
    std::string heard;

    void SetUp() override {
        ServerGame::SetUp();
        // The lists are read through `this` when the request is handled, not when the handler is
        // registered, so one registration serves every Ask. A failed Trade becomes state -3.
        GameServer::On(asked, [this](Json& pages, const Json&, Json&) { return Trade(*server, pages, takes, gives) ? 1 : tooPoor; });
        Login();
    }
    static int Count(const std::string& itemID) { return Data<ItemPlayerData>().GetItemAmount(itemID); }
    void Ask(Goods taken, Goods given) {
        takes = std::move(taken);
        gives = std::move(given);
        // The gold is counted inside the callback, not after it. Totals that came later than the
        // reply would leave the old amount in `heard`, even if the count were right by the end of
        // Ask.
        Session().ReqCommonMsgWithKey(Json::object({{"type", asked}}), &listener, [this](const Json&) { heard = "gold " + std::to_string(Count(Const::GoldId)); },
                                      [this](const Json& reply) { heard = "refused " + reply["state"].dump(); });
        Advance(0.2);
    }
};

TEST_F(TradeTest, TheTotalsAreThereBeforeTheReply) {
    const int gold = Count(Const::GoldId), food = Count("5_12");
    // The same item stands in two rewards, and both must count: 3 + 2 = 5 more of it.
    Ask({Const::GoldId, 100}, Json::array({"1#5_12#3", "1#5_12#2"}));
    EXPECT_EQ(heard, "gold " + std::to_string(gold - 100));
    EXPECT_EQ(Count("5_12"), food + 5);
}

TEST_F(TradeTest, AllOfItOrNothing) {
    const int gold = Count(Const::GoldId), food = Count("5_12");
    // The first case fails on the price, of which 9999 pieces are asked. In the second the 100
    // gold could be paid, but one reward is unknown, so neither the gold nor the good reward
    // before it may move.
    const Json price = Json::array({"1#2_1#100", "1#5_12#9999"}), unknown = Json::array({"1#5_12#1", "1#5_99999#1"});
    for (const auto& [taken, given] : {std::pair<Goods, Goods>(price, {}), {{Const::GoldId, 100}, unknown}}) {
        Ask(taken, given);
        EXPECT_EQ(heard, "refused -3");
        EXPECT_EQ(Count(Const::GoldId), gold);
        EXPECT_EQ(Count("5_12"), food);
    }
    Session().reLogin();  // nor does the server think otherwise
    Advance(1);
    EXPECT_EQ(Count(Const::GoldId), gold);
}

TEST_F(TradeTest, AFeatureGivesItsOwnKind) {
    std::string cats;
    // The handler returns `given`, so it agrees to hand the piece out and refuses to take it back.
    // That is why the same "4#205" succeeds as a gift and is refused with -3 as a price.
    OnReward(RewardType::CatPiece, [&](Json&, const RewardItem& reward, bool given) {
        cats += reward.rewardItemID;
        return given;
    });
    Ask({}, Json("4#205"));
    EXPECT_EQ(cats, "205");
    Ask(Json("4#205"), {});
    EXPECT_EQ(heard, "refused -3");
    // The handler holds a reference to the local `cats` and must be gone before the test returns.
    OnReward(RewardType::CatPiece, nullptr);
}

TEST_F(TradeTest, WhatOneHasAlreadyComesAsCrystals) {
    // Both are references into the server's account, so the change made to `cat` further down is
    // what `given` sees from then on.
    Json& pages = server->Account(KbeConfigConst::playerID)->at("pages");
    Json& cat = pages.at("2").at("catPlayerData").items().front();
    // Built from a cat the player has. If its text began with "205#", `pieces` would be "4#205#3"
    // and `whole` "4#205#0".
    const std::string pieces = "4#" + cat.str().substr(0, cat.str().find('#')) + "#3", whole = pieces.substr(0, pieces.size() - 1) + "0";
    const auto given = [&pages](std::vector<std::string> rewards) {
        Json earned = Json::array();
        for (const std::string& reward : rewards) earned.push(reward);
        return RewardTexts(Fitting(pages, earned)).dump();
    };
    const std::string crystals = "\"1#2_2#30\"";
    EXPECT_EQ(given({"1#6_1#1"}), "[" + crystals + "]") << "furniture";
    // The two pieces of furniture become 30 + 30 = 60 crystals in a single entry, which moves
    // behind the card.
    EXPECT_EQ(given({"1#6_1#1", "1#2_1#5", "1#6_1#1"}), "[\"1#2_1#5\",\"1#2_2#60\"]") << "a card shows the first";
    EXPECT_EQ(given({"1#18_9#1", "1#18_9#1"}), "[\"1#18_9#1\"," + crystals + "]") << "two letters with the same title";
    // Equal goods are added up where the first of them stood: 3 + 4 = 7 of the item. The whole cat
    // counts as 3 pieces, which with the other 3 makes 6.
    EXPECT_EQ(given({"1#5_12#3", whole, "1#2_1#5", "1#5_12#4", pieces}), "[\"1#5_12#7\",\"" + pieces.substr(0, pieces.size() - 1) + "6\",\"1#2_1#5\"]") << "many letters at once";
    EXPECT_EQ(given({"6#20_1"}), "[" + crystals + "]");
    EXPECT_EQ(given({"1#5_12#3", whole}), "[\"1#5_12#3\",\"" + pieces + "\"]") << "its stars need pieces";
    // Replaces what follows the last '#' in the cat's text with 5. From there neither the whole
    // cat nor its pieces are of use, and both come as 30 crystals.
    cat = cat.str().substr(0, cat.str().rfind('#')) + "#5";
    for (const std::string& useless : {whole, pieces}) EXPECT_EQ(given({useless}), "[" + crystals + "]");
}

TEST_F(TradeTest, ARewardOfAnyKindIsReadAsItWasGiven) {
    // The texts come with and without a count, and the comparison is between the parsed fields, so
    // RewardText need not return the very same text.
    for (const char* text : {"1#5_12#3", "4#205", "4#205#3", "5#8_16", "6#18_4", "8#1002", "9#14"}) {
        const RewardItem given(text), read(RewardText(given));
        EXPECT_EQ(std::tie(read.rewardType, read.rewardItemID, read.rewardItemNum), std::tie(given.rewardType, given.rewardItemID, given.rewardItemNum)) << text;
    }
}

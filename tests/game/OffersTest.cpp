// Where most is paid and given, each button is pressed: what was taken brings something, and what a window names has come.
// `./dev bench --benchmark_filter=Offers` walks through all the rest.
#include "support/OfferWalk.h"
#include "support/ServerGame.h"

class OffersTest : public ServerGame, public testing::WithParamInterface<bool> {};

TEST_P(OffersTest, BringWhatTheyName) {
    Login();
    OfferWalk walk(*server);
    walk.MakeRich(GetParam());
    walk.Menu("FameMenu");
    walk.Menu("BattlePass/BattlePassMenu");
    walk.Menu("NewStoreMenu", {1, 1});
    walk.ActivityPage("120", 0);
    walk.ActivityPage("226", 2);
    for (const std::string& fault : walk.faults) ADD_FAILURE() << fault;
    EXPECT_GT(walk.deals, 150);
}
INSTANTIATE_TEST_SUITE_P(Accounts, OffersTest, testing::Bool(), [](const auto& owns) { return owns.param ? "OwnsAll" : "AnHourOld"; });

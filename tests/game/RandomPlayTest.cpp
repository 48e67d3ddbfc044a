// Whoever simply taps around meets no error and no dead end. Many more of them play in the benchmarks.
#include "support/RandomPlayer.h"
#include "support/ServerGame.h"

class RandomPlayTest : public ServerGame, public testing::WithParamInterface<const char*> {
protected:
    RandomPlayTest() {
        account = GetParam();
        goesOn = true;
    }
};

TEST_P(RandomPlayTest, TheWayBackIsAlwaysOpen) {
    ASSERT_TRUE(Steps::Run("login"));
    EXPECT_EQ(RandomPlayer(*server, 1).Play(150), "");
}
INSTANTIATE_TEST_SUITE_P(Accounts, RandomPlayTest, testing::Values("first", "new", "hour", "month"), [](const auto& one) { return std::string(one.param); });

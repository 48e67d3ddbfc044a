// The chests' stories come in their order, each where its rules allow it.
#include <algorithm>

#include "engine/Audio.h"
#include "engine/Template.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/collect/chest/ChestEventData.h"
#include "game/collect/chest/ChestEventMenuManager.h"
#include "support/ServerGame.h"

// Walks a new account through the table of chest stories and checks the rule that decides in which
// levels a story may play. The first test requests one story after another from the server,
// comparing the next id with the stored one, and then puts level ranges to the unlock rule
// directly. The second opens the story menu on its own and looks for its tune among the playing
// sounds.
class ChestEventTest : public ServerGame {};

TEST_F(ChestEventTest, OneAfterTheOtherAndOnlyInTheirLevels) {
    server->accountKind = "new";
    Login();
    const auto& mine = Data<ChestEventPlayerData>();
    const auto& table = Table<ChestEventLoader>();
    // The next id must already be right before the request, while the stored id follows with the
    // reply, which is why time passes between the two checks.
    for (int seen = 1; seen <= table.GetCount(); ++seen) {
        EXPECT_EQ(mine.GetNowEventID(), seen);
        mine.ReqChangeChestEvent(&listener);
        Advance(0.3);
        EXPECT_EQ(mine.GetEventId(), seen);
    }
    EXPECT_EQ(mine.GetNowEventID(), -1);
    EXPECT_FALSE(table.CheckEventUnlock(-1));
    mine.ReqChangeChestEvent(&listener);                // there is no next one
    Advance(0.3);
    EXPECT_EQ(mine.GetEventId(), table.GetCount());

    const struct {
        // Both ends belong to the range. An empty to leaves it open upwards within from's type:
        // {Main, 1, 5} with {} passes Main 3_1 but refuses Activity 3_1. Two empty ends match
        // nothing.
        CollectGameLevel from, to, played;
        bool passes;
    } cases[] = {
        {{CollectType::Main, 1, 5}, {CollectType::Main, 2, 1}, {CollectType::Main, 1, 15}, true},
        {{CollectType::Main, 1, 5}, {CollectType::Main, 2, 1}, {CollectType::Main, 2, 1}, false},
        {{CollectType::Main, 1, 5}, {CollectType::Main, 1, 5}, {CollectType::Main, 1, 5}, true},
        {{CollectType::Main, 1, 5}, {}, {CollectType::Main, 3, 1}, true},
        {{CollectType::Main, 1, 5}, {}, {CollectType::Activity, 3, 1}, false},
        {{}, {CollectType::Activity, 1, 3}, {CollectType::Activity, 1, 2}, true},
        {{}, {}, {CollectType::Main, 3, 1}, false},
    };
    for (const auto& [from, to, played, passes] : cases) {
        CollectGamePlayerData::chooseCollectGameLevel = played;
        EXPECT_EQ((CollectLevelChestEventUnlock{from, to}.CheckUnlock()), passes) << from.ToString() << " to " << to.ToString() << " in " << played.ToString();
    }
}

TEST_F(ChestEventTest, AStoryHasItsTune) {
    Login();
    auto& story = Templates::Instantiate("Collect/ChestEventMenu", &Need("AssistCanvas"))->Need<ChestEventMenuManager>();
    story.ShowMenu(*Table<ChestEventLoader>().GetChestEventData(1), [] {});
    Advance(0.5);
    EXPECT_EQ(std::ranges::count(Audio::Playing(), std::string("event:/MainBGM/chestEvent_1")), 1);
}

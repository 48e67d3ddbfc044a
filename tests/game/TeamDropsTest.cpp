// What the cats on the map bring along follows what they are best at together.
#include <algorithm>

#include "engine/Files.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CommonRewardPoolLoader.h"
#include "support/ServerGame.h"

// Feeds CommonRewardPoolLoader small hand-made tables and compares the drops of several teams as
// reward strings, then holds the real table against fully raised cats. The first test fixes every
// outcome through the weights, so exact amounts can be expected; the second needs the player's cat
// data filled before any value is read.
class TeamDropsTest : public ServerGame {};

TEST_F(TeamDropsTest, ABetterTeamDrawsFromABetterPoolAndTicketsCount) {
    Login();
    CommonRewardPoolLoader pools;
    // Only the first item has weight, 0.5 against 0, so the draw is certain and `1#2_1#1` turning
    // up would be a failure.
    const auto entry = [](const char* item) { return Json::array({Json::object({{"item", Json::array({item})}, {"weight", 0.5}}), Json::object({{"item", Json::array({"1#2_1#1"})}, {"weight", 0}})}); };
    Json rows = Json::object({});
    // Each property gets a row up to 1 and a row up to 100000; any team stronger than 1 lands in
    // the second, which gives `4_2` by twos.
    for (int type = 0; type < CommonRewardPoolLoader::properties; ++type)
        for (const auto& [upTo, item] : {std::pair(1, "1#4_1#1"), {100000, "1#4_2#2"}})
            rows.set(std::to_string(type) + "_" + std::to_string(upTo), Json::object({{"property", type}, {"checkNum", upTo}, {"levelRewardPool", entry(item)}}));
    const Json own = Json::object({{"1", Json::object({{"catID", Json::array({7})}, {"ticketCount", 5}, {"levelRewardPool", entry("1#5_1#1")}})}});
    pools.LoadGameObjectData(Json::object({{"levelRewardPoolData", Json::object({{"configData", rows}})}, {"specialLevelRewardPoolData", Json::object({{"configData", own}})}}));

    const auto drops = [&](const std::vector<int>& cats, int tickets) { return RewardItemConfig::GetString(pools.DropCommonLevelItem(cats, tickets)); };
    const RewardItem milk(RewardType::Item, "4_2", 2), wood(RewardType::Item, "5_1", 2);
    // Three empty seats still yield a type, 3, yet nothing may be drawn for them.
    EXPECT_EQ(CommonRewardPoolLoader::StrengthOf({0, 0, 0}).type, 3);
    EXPECT_EQ(drops({0, 0, 0}, 4), "");
    EXPECT_EQ(drops({1, 0, 0}, 4), RewardItemConfig::GetString({milk}));
    EXPECT_EQ(drops({1, 0, 2}, 12), RewardItemConfig::GetString({{RewardType::Item, "4_2", 8}}));
    EXPECT_EQ(drops({7, 0, 0}, 4), RewardItemConfig::GetString({milk})) << "too few tickets for its own pool";
    // Cat 7's own pool asks for 5 tickets: 4 fall short and leave the common pool, while 12 hold
    // two whole fives and give two wood.
    EXPECT_EQ(drops({7, 0, 0}, 12), RewardItemConfig::GetString({wood}));
    EXPECT_EQ(pools.DropAllCommonLevelItem({1, 7, 2}).size(), 3u);
}

TEST_F(TeamDropsTest, TheBestTeamsReachTheBestPool) {
    Login();
    // Levels and stars go in first because the values compared below are meant to be those of
    // fully raised cats.
    for (const int cat : Table<CatsInfoLoader>().GetAllCatList())
        Data<PlayerCatsData>().AllCatsData[cat] = {.catId = cat, .closenessLv = Table<CatsExcelLoader>().GetCatMaxLevel(cat), .catStar = 5};
    const Json pools = Json::parse(Files::ReadContent("tables/CommonRewardPool.json").value())["data"]["levelRewardPoolData"]["configData"];
    for (int type = 0; type < CommonRewardPoolLoader::properties; ++type) {
        std::vector<int> values;
        for (const int cat : Table<CatsInfoLoader>().GetAllCatList()) values.push_back(Table<CatsInfoLoader>().GetAtkEngVal(cat, type));
        std::ranges::sort(values, std::greater());
        const std::string lastButOne = std::to_string(type) + "_5";
        // The three highest values are added, so at least three cats must exist. With 50, 40 and
        // 30, row `_5` may ask for 120 at most.
        EXPECT_GE(values[0] + values[1] + values[2], pools[lastButOne]["checkNum"].i32()) << type;
    }
}

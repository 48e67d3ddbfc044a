// The collection book: how much of everything the player has, and the chests for full suits of cats.
#include "game/collection/CollectionPlayerData.h"

#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collection/CollectionLoader.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "local/Trade.h"
#include "support/ServerGame.h"

// Checks the chest of a suit from its last missing cat to the next login, and the percentages that
// the book computes. The account has played for a while, so some suits are full and nightSweets
// lacks one cat. The first test trades on the server, lets the client hear of it, and then
// compares chest state, red dot and page with each other; the relaunch shows that the server kept
// the result.
class CollectionBookTest : public ServerGame {
protected:
    using State = CollectionPlayerData::ChestState;
    static constexpr int nightSweets = 3;          // all but one of its cats are here
    void SetUp() override {
        account = "month";
        ServerGame::SetUp();
        Login();
    }
    static CollectionPlayerData& Mine() { return Data<CollectionPlayerData>(); }
    static bool Dot(int suit, int mission) { return MessageManager::GetInstance().CheckRedDotMessageKey(RD_33(suit, mission)); }
    std::string TextAt(const std::string& path) { return Need(path).Need<Text>().GetText(); }
};

TEST_F(CollectionBookTest, TheLastCatOfASuitOpensItsChest) {
    EXPECT_EQ(Mine().StateOf(1, 0), State::Received);
    EXPECT_EQ(Mine().StateOf(nightSweets, 0), State::Closed);
    SceneManager::GetInstance().PushUIPanel("Collection/CollectionMenu");
    Advance(2);
    Tap("CollectionMenu/BG/MenuList/Card_0");
    Advance(2);
    // The fourth cat of the suit is the one this account lacks.
    const int missing = Table<CollectionLoader>().GetHotelPageInfo(nightSweets)->catsData[3];
    server->For("10001", [&](Json& player) { Trade(*server, player.at("pages"), {}, std::vector{RewardItem(RewardType::CatPiece, std::to_string(missing), 0)}); });
    Advance(1);
    // The dots don't follow the new cat by themselves here: CheckRD works them out before Dot is
    // read.
    Mine().CheckRD();
    EXPECT_TRUE(Dot(nightSweets, 0));

    SceneManager::GetInstance().PushUIPanel("Collection/LotteryCollectionPage", {nightSweets});
    Advance(3);
    const std::string mission = "LotteryCollectionPage/MissionMenu/List/Mission_1";
    EXPECT_EQ(TextAt(mission + "/Rate"), "（5/5）");
    // Read just before the tap, so the 60 are the content of this chest.
    const auto crystals = Data<ItemPlayerData>().GetItemAmount("2_2");
    Tap(mission);
    Advance(1);
    EXPECT_EQ(Data<ItemPlayerData>().GetItemAmount("2_2"), crystals + 60);
    EXPECT_TRUE(Shown(mission + "/Reward/Chest_3"));
    EXPECT_FALSE(Dot(nightSweets, 0));

    RelaunchAtServer();
    Login();
    EXPECT_EQ(Mine().StateOf(nightSweets, 0), State::Received);
    EXPECT_FALSE(Dot(nightSweets, 0));
    EXPECT_TRUE(Dot(2, 0)) << "a full suit whose chest nobody has opened";
    // The chest is already open, so a second try brings only the line that says so.
    Mine().ReceiveAwd(nightSweets, 0, nullptr, nullptr);
    EXPECT_EQ(LineTip(), "这个宝箱已经领过啦~");
}

TEST_F(CollectionBookTest, AChapterIsAsFullAsItsSuits) {
    int sum = 0;
    for (const auto& [id, suit] : Table<CollectionLoader>().GetSuitData()) sum += SuitProgress(suit.catsData).GetPercent();
    // The mean of eight suits in whole numbers, over percentages that were themselves rounded
    // down.
    EXPECT_EQ(CollectionPlayerData::GetCollectionProcess_Hotel(), sum / 8);
    // A cat counts up to three points, so five cats make 15. Five owned cats give 5, two with all
    // stars add 1 each, and 700 / 15 is cut to 46.
    EXPECT_EQ(SuitProgress({1, 6, 14, 17, 43}).GetPercent(), 7 * 100 / 15) << "five are here, two of them have all stars";
    EXPECT_EQ(SuitProgress({34, 54, 62, 416, 61}).GetPercent(), 0);

    std::string states;
    Mine().ReqAssignRoomList({1, 5}, {&listener, [&](const Json& reply) { states = reply["suitsState"].dump(); }});
    Advance(0.5);
    // The first flag stands for the chest: taken for suit 1, not for suit 5.
    EXPECT_EQ(states, R"(["1#1_0_0","5#0_0_0"])");
}

/*
 * Checks that the bag and the purse follow the server: amounts change with its replies, refusals
 * leave them alone, and a relaunch brings the same state back. Requests take callbacks that append
 * a mark to one shared string, so its final text shows which replies came and in what order. A
 * test therefore sends first, lets time pass with Advance, and reads amounts and marks after that.
 * The later tests turn to the catalogue, to gift packs and suits, and to how a reward is worded
 * and pictured. Items are named by kind and number, as in 5_12, and money has such ids too, so the
 * bag can be asked for gold as 2_1.
 */
#include "core/ClientMessageConst.h"
#include "core/QEventSystem.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "net/PlayerPrefabsUtil.h"
#include "support/ServerGame.h"

class ItemsTest : public ServerGame {
protected:
    // The marks of the callbacks in the order of their arrival. It starts empty in each test,
    // because the framework builds a new fixture for every one.
    std::string heard;

    void SetUp() override {
        // The account has to be chosen before the base class sets up the game and before Login.
        // The expected sums below rest on what this account starts with, such as 500 gold and 20
        // of 1_1.
        account = "new";
        ServerGame::SetUp();
        Login();
    }
    // Fetched anew at each call, so no reference is held across a relaunch.
    static ItemPlayerData& Bag() { return Data<ItemPlayerData>(); }
    static CurrencyPlayerData& Purse() { return Data<CurrencyPlayerData>(); }
    // The mark is captured by value, because the callback runs long after the argument is gone.
    ReplyCall Hear(const std::string& mark) {
        return [this, mark](const Json&) { heard += mark; };
    }
    static ItemPlayerData::Counts List(std::initializer_list<std::pair<const char*, int>> items) {
        ItemPlayerData::Counts counts;
        for (const auto& [itemID, count] : items) counts.Set(itemID, count);
        return counts;
    }
};

TEST_F(ItemsTest, TheServerOwnsWhatThePlayerHolds) {
    EXPECT_EQ(Purse().GetCurrency(CurrencyKind::Gold), 500);
    EXPECT_EQ(Bag().GetItemAmount("1_1"), 20);
    for (const int event : {ClientMessageConst::itemModifySuccess, ClientMessageConst::currencyModifySuccess, ClientMessageConst::RefreshCurrencyUI})
        QEventSystem::GetInstance().Register(event, &listener, [this](int key, const Json&) { heard += std::to_string(key) + " "; });

    Bag().UseItem("1_1", 3, ItemUsage::CollectGameTicket, &listener, Hear("used "));
    Bag().AddItem("2_1", 100, ItemUsage::Debug, &listener, Hear("paid "));  // money alone is the purse's
    // Asking changes nothing yet. The amount falls from 20 to 17 when the reply is in.
    EXPECT_EQ(Bag().GetItemAmount("1_1"), 20);
    Advance(0.3);
    EXPECT_EQ(Bag().GetItemAmount("1_1"), 17);
    EXPECT_EQ(Bag().GetItemAmount("2_1"), 600);
    // The events of a change come before the callback of whoever asked for it: one for the item,
    // two for the money.
    EXPECT_EQ(heard, "10613 used 10614 10001 paid ");
}

TEST_F(ItemsTest, NobodySpendsWhatTheyDoNotHave) {
    // There are 20 of 1_1 but just 10 of 5_12, so the 11 can't be paid and the 5 must stay as
    // well.
    Bag().ReduceItem(List({{"1_1", 5}, {"5_12", 11}}), ItemUsage::Cook, &listener, Hear("+"), Hear("-"));  // all of it or nothing
    Purse().ReduceCurrency(CurrencyKind::Gold, 501, &listener, Hear("+"), Hear("-"));
    Purse().ReqCurrencyExchange(51, &listener, Hear("+"), Hear("-"));
    // The purse begins with 50 crystals. 51 are too many, 20 go through one for one and leave 30
    // crystals and 20 snapper.
    Purse().ReqCurrencyExchange(20, &listener, Hear("+"), Hear("-"));
    // A change of zero sends nothing and returns null. The question mark stands for callbacks that
    // must never run.
    EXPECT_EQ(Purse().AddCurrency(CurrencyKind::Gold, 0, &listener, Hear("?")), nullptr);
    // The expected error is announced before the call that raises it. Two kinds of money in one
    // reduction are turned down as a whole, with an empty result and without either callback.
    ExpectError("暂不支持同时处理多条金币修改");
    EXPECT_TRUE(Bag().ReduceItem(List({{"2_1", 5}, {"2_2", 1}}), ItemUsage::Cook, &listener, Hear("?"), Hear("?")).empty());
    Advance(0.5);
    EXPECT_EQ(heard, "---+");
    EXPECT_EQ(Bag().GetItemAmount("1_1"), 20);
    EXPECT_EQ(Purse().GetCurrency(CurrencyKind::Gold), 500);
    EXPECT_EQ(Purse().GetCurrency(CurrencyKind::Crystal), 30);
    EXPECT_EQ(Purse().GetCurrency(CurrencyKind::Snapper), 20);
}

TEST_F(ItemsTest, FirstFindsAreNewUntilTheyAreLookedAt) {
    Bag().AddItem(List({{"17_1", 2}, {"4_4", 3}, {"2_1", 50}}), ItemUsage::Debug, &listener);
    Advance(0.3);
    EXPECT_TRUE(Bag().IsItemNewGet("17_1"));
    EXPECT_FALSE(Bag().IsItemNewGet("4_4"));       // kitchen stock comes in numbers
    EXPECT_EQ(Purse().GetCurrency(CurrencyKind::Gold), 550);  // also in a mixed list
    // Clears the mark for the whole kind. The third 17_1 added below is no first find any more, so
    // the mark must not come back.
    Bag().ClearNewTag(ItemType::Gift);
    Bag().AddItem("17_1", 1, ItemUsage::Debug, &listener);
    Bag().AddItem("19_2", 1, ItemUsage::Debug, &listener);
    Advance(0.3);
    EXPECT_FALSE(Bag().IsItemNewGet("17_1"));
    EXPECT_TRUE(Bag().IsUserProfileHasNewGet());
    RelaunchAtServer();
    Login();
    EXPECT_TRUE(Bag().IsUserProfileHasNewGet());   // kept on the device
    EXPECT_FALSE(Bag().IsItemNewGet("17_1"));
}

// The replies are sent by hand through the event system, so they are handled at once and no
// Advance is needed.
TEST_F(ItemsTest, RepliesAreAppliedOnceAndRefusalsChangeNothing) {
    const auto reply = [](int key, int state, const char* entry) {
        return Json::object({{"type", 602}, {"key", key}, {"state", state}, {"itemList", Json::array({entry})}});
    };
    // The entry holds the new amount, not a difference: 5_12 goes from 10 to 3 and then to 4. A
    // lower key, 7 after 9, still counts. State -1 and a refreshTime of 1 leave the 4 as it is.
    const struct { Json reply; int after; } cases[] = {
        {reply(9, 1, "5_12#3"), 3}, {reply(7, 1, "5_12#4"), 4}, {reply(10, -1, "5_12#5"), 4}, {Json(reply(11, 1, "5_12#6")).set("refreshTime", 1), 4}};
    for (const auto& one : cases) {
        QEventSystem::GetInstance().Send(2602, one.reply);
        EXPECT_EQ(Bag().GetItemAmount("5_12"), one.after) << one.reply.dump();
    }
}

TEST_F(ItemsTest, FramesThatTheSnapshotListsApartSurviveAReconnect) {
    // One entry names several frames: 18#2_5 stands for 18_2 and 18_5, and each is held once.
    Data<ItemPlayerData>().ReconnectionRead(Json::object({{"perDecoPD", Json::object({{"unlocked", Json::array({"18#2_5"})}})}}));
    EXPECT_EQ(Data<ItemPlayerData>().GetItemAmount("18_5"), 1);
}

TEST_F(ItemsTest, TheTicketTimeNeverGoesBack) {
    const std::int64_t later = Purse().ticketLastDealTime + 1000;
    Purse().ReqUpdateTicketTime(later, &listener, Hear("a"));
    Purse().ReqModifyTicketMaxCount(5, &listener, Hear("b"));
    // This time is 999 later than the one the test began with, so it can be refused only because
    // the first request already counts. The refusal is heard before the answer to that request.
    Purse().ReqUpdateTicketTime(later - 1, &listener, Hear("?"), Hear("-"));
    // -1 is accepted but leaves the time untouched.
    Purse().ReqUpdateTicketTime(-1, &listener, Hear("c"));
    Advance(0.3);
    EXPECT_EQ(heard, "-abc");
    EXPECT_EQ(Purse().ticketLastDealTime, later);
    // The 5 is added to the maximum and doesn't replace it.
    EXPECT_EQ(Purse().ticketMaxCount, 55);
}

TEST_F(ItemsTest, TheCatalogueKnowsEveryKind) {
    const auto& catalogue = Table<AdvBonusLoader>();
    // The id is read as numbers, so a leading zero makes no difference.
    EXPECT_EQ(catalogue.GetItem("02_1"), catalogue.GetItem(ItemType::Money, 1));
    EXPECT_FALSE(catalogue.GetItem<GiftPackItem>("21_1")->GetRewards().empty());
    // Asking for a certain type returns null when the item exists but is of another kind.
    EXPECT_EQ(catalogue.GetItem<GiftPackItem>("17_1"), nullptr);
    EXPECT_EQ(catalogue.getFurnitureInfoByRefId("6_12")->price, (CurrencyUnit{CurrencyKind::Gold, 700}));
    EXPECT_GT(catalogue.GetCountOfFurnInPart(DecoratePart::Sofa), 10);
    EXPECT_GE(catalogue.GetAllAvatar().size(), 3u);
    EXPECT_TRUE(catalogue.CheckItemMax("18_1"));
    EXPECT_FALSE(catalogue.CheckItemMax("1_1"));
    ExpectError("尝试读取一个不存在的道具");
    // The first two are well formed but unknown. The others lack a part or hold something that
    // isn't a number, and a number followed by a letter counts as wrong too.
    for (const char* wrong : {"5_999", "99_1", "", "5", "5_", "x_1", "5_1x"}) EXPECT_EQ(catalogue.GetItem(wrong), nullptr) << wrong;
}

TEST_F(ItemsTest, APackIsSpentAndItsContentComes) {
    const auto open = [this](const char* itemID) {
        Bag().Req_UseGiftPack(itemID, &listener, [this] { heard += "opened "; });
        Advance(0.3);
    };
    open("21_1");
    EXPECT_EQ(Bag().GetItemAmount("21_1"), 0);
    // The pack brings 500 gold and 5 tickets on top of the 500 and 20 that were there.
    EXPECT_EQ(Bag().GetItemAmount("2_1"), 1000);
    EXPECT_EQ(Bag().GetItemAmount("1_1"), 25);
    open("21_1");                                  // there was one only
    open("5_12");                                  // and this is none
    EXPECT_EQ(heard, "opened ");
    // The pack also held 10 of these. The failed attempt to open one has taken none away.
    EXPECT_EQ(Bag().GetItemAmount("5_12"), 20);
}

TEST_F(ItemsTest, AListOfRecordsIsAddedWithItsMoney) {
    const auto& catalogue = Table<AdvBonusLoader>();
    // Here gold and crystals may stand in one list, unlike in a reduction. 5_12 is listed twice
    // and both count: 10 + 2 + 1 = 13.
    Bag().AddItemList({{catalogue.GetItem("2_1"), 10}, {catalogue.GetItem("5_12"), 2}, {catalogue.GetItem("2_2"), 5}, {catalogue.GetItem("5_12"), 1}}, ItemUsage::Story);
    Advance(0.3);
    EXPECT_EQ(Bag().GetItemAmount("2_1"), 510);
    EXPECT_EQ(Bag().GetItemAmount("2_2"), 55);
    EXPECT_EQ(Bag().GetItemAmount("5_12"), 13);
}

TEST_F(ItemsTest, SuitsCountTheirPieces) {
    const std::vector<std::string> pieces = ItemPlayerData::GetDecoSuit(1);
    // The second 6_19 adds nothing to the progress, since a piece counts once however many are
    // held.
    Bag().AddItem(List({{"6_11", 1}, {"6_12", 1}, {"6_19", 2}}), ItemUsage::BuyDecoration, &listener);
    Advance(0.3);
    EXPECT_EQ(Bag().GetCollectProgressOfSuit(1), 3);
    // The same progress as a percentage when a list is given instead of a number: 3 of 9 pieces
    // make 33.
    EXPECT_EQ(Bag().GetCollectProgressOfSuit(pieces), 33);
    EXPECT_FALSE(Bag().IsFurnSuitCollected(1));
    EXPECT_EQ(Bag().GetCollectProgressOfSuit(std::vector<std::string>{"6_11"}), 0);
}

TEST_F(ItemsTest, RewardsSayWhatTheyAre) {
    // The parts are kind, id and number. A cat without a number is the cat itself, with a number
    // it is that many of its pieces, and then the number appears in the description alone.
    const struct { const char *reward, *name, *count, *text; } cases[] = {
        {"1#2_1#30", "鱼饼干", "30", "30 x 鱼饼干"},
        {"4#1", "小橘", "", "“小橘”"},
        {"4#1#5", "小橘", "", "5 x “小橘”碎片"},
    };
    for (const auto& one : cases) {
        const RewardItem reward{std::string(one.reward)};
        EXPECT_EQ(reward.GetRwdItemName(), one.name);
        EXPECT_EQ(reward.GetRwdItemNumStr(), one.count);
        EXPECT_EQ(reward.GetRwdDes(), one.text);
        EXPECT_TRUE(reward.GetRwdItemSprite());
    }
    EXPECT_EQ(RewardItemConfig::GetString(RewardItemConfig::GetRwdList(Json::array({"1#2_1#1", "1#1_1#3"}))), "1x鱼饼干、3x车票");
}

TEST_F(ItemsTest, EveryRewardHasALook) {
    // Unlike the separate getters above, the look of cat pieces puts the pieces into the name and
    // 5 into the count. An unknown item keeps its count of 3, while an unreadable cat or an
    // unknown kind gets no count.
    const struct { RewardItem reward; const char *icon, *name, *count; } cases[] = {
        {RewardItem("1#2_1#30"), "Item_AdvBonus/2_1", "鱼饼干", "30"},
        {RewardItem("4#1"), "Cat_Face/1", "小橘", ""},
        {RewardItem("4#1#5"), "Cat_Face/1", "小橘碎片", "5"},
        {RewardItem("2"), "ui/heart", "猫咪好感度", ""},
        {RewardItem("5#12"), "ui/recipe", "新菜谱", ""},
        {RewardItem("6#22_1"), "Item_AdvBonus/22_1", "点击特效", ""},
        {RewardItem("8#1002"), "HotelStreetIcon/2", "银杏大道", ""},
        {RewardItem("9#3"), "HotelBuildingIcon/3", "阁楼旅馆", ""},
        {RewardItem("1#5_999#3"), "ui/unknown", "神秘礼物", "3"},  // of a later version: a guess, never an error or an empty card
        {RewardItem("4#cat"), "ui/unknown", "神秘礼物", ""},
        {RewardItem("77#1#1"), "ui/unknown", "神秘礼物", ""},
    };
    for (const auto& one : cases) {
        const RewardLook look = one.reward.GetLook();
        // The icon is used without a check, so a look must never come without one, not even for an
        // unknown reward.
        EXPECT_EQ(look.icon->name, one.icon);
        EXPECT_EQ(look.name, one.name);
        EXPECT_EQ(look.count, one.count);
        EXPECT_FALSE(one.reward.GetRwdDes().empty());
    }
}

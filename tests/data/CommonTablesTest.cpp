/*
 * Feeds small JSON tables to two loaders and checks the values they answer with: ticket intervals,
 * prices by level, texts by key and extra drops during an event. Gaps in a table lead to a default
 * or an empty result, in some cases with a logged error that the test announces beforehand.
 */
#include "core/DateUtils.h"
#include "game/items/Item.h"
#include "game/tables/CommonDataLoader.h"
#include "game/tables/NewCommonLoader.h"
#include "support/TestGame.h"

using CommonTablesTest = TestGame;

TEST_F(CommonTablesTest, TicketsComeEvenWhereTheTableIsSilent) {
    // A missing interval and a 0 both become 600, while a number written as text is accepted.
    const struct {
        const char* ticket;
        int interval;
    } cases[] = {{"", 600}, {R"("intervalTime": 0)", 600}, {R"("intervalTime": "90")", 90}};
    for (const auto& one : cases) {
        CommonDataLoader table;
        table.LoadGameObjectData(Json::parse(R"({"a": {"refId": "restore", "configData": {"1": {"ticketData": {)" + std::string(one.ticket) + "}}}}}"));
        EXPECT_EQ(table.GetTicketIntervalTime(), one.interval) << one.ticket;
    }
}

TEST_F(CommonTablesTest, PricesGoByLevelAndTextsByKey) {
    CommonDataLoader table;
    // The refId inside a block, not its outer key, decides how it is used; the block "other" is
    // passed over without an error.
    table.LoadGameObjectData(Json::parse(R"({"p": {"refId": "quickPurchase", "configData": {"1": {"itemLevel": "X", "cost": "1#2_2#3"}}},
                                             "l": {"refId": "language_1", "configData": {"1": {"refId": "use_cook", "content": "做料理"}}}, "o": {"refId": "other"}})"));
    Item item(1, ItemType::Basic);
    EXPECT_EQ(table.GetItemPrice(item).rewardItemNum, 3);
    item.level = CommonLevel::S;
    ExpectError("Item level error!!");
    EXPECT_EQ(table.GetItemPrice(item).rewardItemNum, 0);
    // An unknown key adds an empty text, so the sum equals the one known text.
    EXPECT_EQ(table.ContentOf("use_cook") + table.ContentOf("use_none"), "做料理");
}

TEST_F(CommonTablesTest, SomethingExtraDropsDuringTheEventOnly) {
    NewCommonLoader table;
    table.LoadGameObjectData(Json::parse(R"({"DropOutItemData": {"configData": {"1": {"refID": "1", "limit": 2, "typeData": ["1_1#100", "1_2#100", "1_3#0"]}}},
        "DropOutSettingData": {"configData": {"1": {"overLimit": "0"}}}})"));
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    // A reference, so that the times set below change the table itself, which CheckIsDropOutItem
    // reads.
    auto& event = table.dropOutSettingData;
    // The event includes its start and excludes its end: it runs at start = now, but no longer at
    // end = now. Within it a type marked 100 is expected to drop and one marked 0 is not.
    const struct {
        std::int64_t start, end;
        const char* type;
        bool drops;
    } cases[] = {{now, now + 1, "1_1", true}, {now, now + 1, "1_2", true}, {now, now + 1, "1_3", false}, {now - 9, now, "1_1", false}, {now + 1, now + 9, "1_1", false}, {0, 0, "1_1", false}};
    for (const auto& one : cases) {
        event.activityStartTime = one.start;
        event.activityEndTime = one.end;
        EXPECT_EQ(table.CheckIsDropOutItem(one.type), one.drops) << one.type << " " << one.start - now;
    }
    event.activityStartTime = now;
    event.activityEndTime = now + 1;
    // 9_1 fails because there is no group 9, and 1_9 because group 1 has no such type; each has
    // its own error message.
    for (const char* unknown : {"9_1", "1_9"}) {
        ExpectError(unknown[0] == '9' ? "refID:9" : "type:1_9");
        EXPECT_FALSE(table.CheckIsDropOutItem(unknown));
    }
}

/*
 * Runs the content check on the content as it stands, then with a NewCommon.json that names a
 * missing item, and expects the number of faults.
 */
#include "game/tables/ContentCheck.h"

#include "engine/Files.h"
#include "support/TestGame.h"

using ContentCheckTest = TestGame;

TEST_F(ContentCheckTest, TheContentIsSoundAndALostIdIsNamed) {
    EXPECT_EQ(ContentCheck::Run(), 0);
    Files::Write(Files::Persistent() + "NewCommon.json", R"({"data": {"CoinInfo": {"configData": {"1": {"id": "2_99"}}}}})");
    ExpectError("NewCommon, CoinInfo: there is no item 2_99");
    EXPECT_EQ(ContentCheck::Run(), 1);
}

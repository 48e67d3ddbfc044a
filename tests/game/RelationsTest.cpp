// How cats that live together get along, day by day.
#include <cstdlib>
#include <map>

#include "core/DateUtils.h"
#include "engine/Time.h"
#include "game/cats/CatsInfoLoader.h"
#include "engine/Preferences.h"
#include "game/cats/DiaryPlayerData.h"
#include "game/cats/PlayerCatsData.h"
#include "net/PlayerPrefabsUtil.h"
#include "game/cats/RelationshipManager.h"
#include "support/ServerGame.h"

class RelationsTest : public ServerGame {
protected:
    using Web = std::vector<CatInfo_Relationship>;
    static PlayerCatsData& Cats() { return Data<PlayerCatsData>(); }
    // Goes on from the game's present time, so repeated calls add up, and then runs a second so
    // that the game meets the new day.
    void NextDay() {
        Time::UseManualClock((DateUtils::GetNowTimeUnix() + DateUtils::Day) * 1000);
        Advance(1);
    }
    // Maps each other cat to the kind of its relation, whichever side of the pair it stands on. If
    // two relations join the same cats, the later one in the list stays: for 1 and 8 that is not
    // the one in front.
    static std::map<int, std::string> Keys(const Web& web, int cat) {
        std::map<int, std::string> keys;
        for (const auto& relation : web) keys[relation.cat1 == cat ? relation.cat2 : relation.cat1] = relation.relationTypeKey;
        return keys;
    }
};

TEST_F(RelationsTest, PartnersFromBeforeAreKnownAfterADayTogether) {
    Login();                                                 // 1, 2, 3 and 8 live in one room; 1 and 8 are partners
    Web web = RelationshipManager::RelationsOf(1);
    // Three cats share the room with cat 1, which makes three relations; the fourth is the
    // partnership with 8, and it stands first.
    ASSERT_EQ(web.size(), 4) << "one with each, and what the two are";
    EXPECT_EQ(web.front().relationTypeKey, "4_3");
    EXPECT_TRUE(Cats().IsLocked(web.front()));
    // Asking again on the same day must not unlock it. The unlocking is looked for only after the
    // relations have been asked for on the next day.
    RelationshipManager::RelationsOf(1);
    Advance(0.3);
    EXPECT_TRUE(Cats().IsLocked(web.front())) << "not on the same day";
    NextDay();
    const auto today = Keys(RelationshipManager::RelationsOf(1), 1);
    Advance(0.3);
    EXPECT_FALSE(Cats().IsLocked(web.front()));
    RelaunchAtServer();
    Login();
    EXPECT_FALSE(Cats().IsLocked(web.front()));
    EXPECT_EQ(Keys(RelationshipManager::RelationsOf(1), 1), today) << "nothing moves within a day";
    // Without cat 8 in the room, the relations with 2 and 3 remain and so does the partnership:
    // three in all.
    Cats().SetCatToRoom(8, PlayerCatsData::NoRoom);
    web = RelationshipManager::RelationsOf(1);
    ASSERT_EQ(web.size(), 3);
    EXPECT_TRUE(web.front().ContainCat(8)) << "what is known stays, wherever they live";
}

TEST_F(RelationsTest, RelationsMoveWithinTheirBounds) {
    account = "month";
    server->accountKind = account;
    Login();
    int changes = 0;
    auto before = Keys(RelationshipManager::RelationsOf(2), 2);
    // Sixty days of chance, with the limits checked on each of them.
    for (int day = 0; day < 60; ++day) {
        NextDay();
        const Web web = RelationshipManager::RelationsOf(2);
        const auto now = Keys(web, 2);
        changes += now != before;
        before = now;
        int loves = 0;
        for (const auto& relation : web) {
            const CatInfo_RelationType* type = Table<CatsInfoLoader>().GetRelationType(relation.relationTypeKey);
            ASSERT_TRUE(type);
            loves += type->catRelationType == CatRelation_Type::Love;
            // A value of 3 or more, in either direction, is open only to pairs that have a fixed
            // relation in the table.
            EXPECT_TRUE(std::abs(type->relationValue) < 3 || !Table<CatsInfoLoader>().GetStaticRelationOfCats(relation.cat1, relation.cat2).empty()) << relation.relationTypeKey;
        }
        EXPECT_LE(loves, Table<CatsInfoLoader>().GetCatCharacter(2)->loveLineCount);
    }
    // Limits alone would also hold if nothing ever moved.
    EXPECT_GT(changes, 10);
}

TEST_F(RelationsTest, AClearedCacheForgetsNoFriendship) {
    Login();
    NextDay();
    const auto before = Keys(RelationshipManager::RelationsOf(1), 1);
    // The diary is written as if it had last been brought up to date three days ago, so that it
    // has something to tell.
    Data<DiaryPlayerData>().UpdateDiaryDataOfCat(1, DateUtils::GetNowTimeUnix() - 3 * DateUtils::Day);
    const auto diary = Data<DiaryPlayerData>().GetDiaryContentListOfCat(1);
    ASSERT_FALSE(diary.empty());
    Preferences::DeleteAll(PlayerPrefabsUtil::StandsOnlyHere);
    // Saved at once, so that the relaunch can't read the cleared values back from disk.
    Preferences::Save();
    RelaunchAtServer();
    Login();
    EXPECT_EQ(Keys(RelationshipManager::RelationsOf(1), 1), before);
    // The same three days are written once more and must give the same diary, word for word.
    Data<DiaryPlayerData>().UpdateDiaryDataOfCat(1, DateUtils::GetNowTimeUnix() - 3 * DateUtils::Day);
    EXPECT_EQ(Data<DiaryPlayerData>().GetDiaryContentListOfCat(1), diary);
}

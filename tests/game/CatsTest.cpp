// The player's cats, asked for through the real client.
#include "core/GameTimeManager.h"
#include "engine/Time.h"
#include "game/building/RoomsData.h"
#include "game/cathouse/CatHouseLoader.h"
#include "game/cats/CatClosenessManager.h"
#include "game/cats/CatDressLoader.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/GameSortUtil.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "local/Trade.h"
#include "net/PlayerPrefabsUtil.h"
#include "support/ServerGame.h"

// Asks for changes to the player's cats through the client and checks what came of them in the cat
// data, the bag and the settings saved on the device. LoginWith writes the wanted records into the
// server's account and logs in anew, so a test starts from known cats. Done and Refused add a plus
// or a minus to one string; Heard lets the answers arrive, returns the string and empties it, so
// its signs stand in the order of the answers.
class CatsTest : public ServerGame {
protected:
    CatsTest() { account = "new"; }
    std::string heard;
    void SetUp() override {
        account = "new";
        ServerGame::SetUp();
    }
    ReplyCall Done() {
        return [this](const Json&) { heard += "+"; };
    }
    ReplyCall Refused() {
        return [this](const Json&) { heard += "-"; };
    }
    std::string Heard() {
        Advance(0.3);
        return std::exchange(heard, "");
    }
    static PlayerCatsData& Cats() { return Data<PlayerCatsData>(); }
    Json& Pages() { return server->Account("10001")->at("pages"); }
    // The player's records as the server keeps them; then the login.
    void LoginWith(const Json& cats, const Json& pieces) {
        // The first login makes sure that the server holds the account to write to. The second is
        // needed because the client has loaded the old records by then.
        Login();
        Pages().at("2").set("catPlayerData", cats).set("currentMeetCatData", pieces);
        Relaunch();
        Choose();
        Login();
    }
};

TEST_F(CatsTest, PiecesMakeACatAndCatsGainStars) {
    // In a cat's record the room comes after ##, then the points, the closeness level and, at the
    // end, the stars. Pieces are written as id_count, so 1_7 is seven pieces of cat 1.
    LoginWith(Json::array({"1##0_0#0#0#0#0#0#1", "2##0_0#0#0#0#0#0#5", "9##0_0#0#0#0#0#0#1"}), Json::array({"1_7", "2_9", "9_6", "14_4"}));
    EXPECT_TRUE(Cats().CheckRD_CatNoteBook());
    Cats().ReqUpCatStar(1, &listener, Done(), Refused());
    Cats().ReqUpCatStar(2, &listener, Done(), Refused());  // it has all of them
    Cats().ReqUpCatStar(3, &listener, Done(), Refused());  // it isn't the player's
    // Cat 1 was asked first, yet its plus comes last: the two refusals don't wait for the server.
    EXPECT_EQ(Heard(), "--+");
    EXPECT_EQ(Cats().GetCatTempData(1).catStar, 2);
    Cats().ReqQuickStarUp(&listener, Done(), Refused());   // leaves those of higher rarity alone
    EXPECT_EQ(Heard(), "+");
    EXPECT_EQ(Cats().GetCatTempData(1).catStar, 3);
    // Two stars at three pieces each leave 1 of the 7.
    EXPECT_EQ(Cats().GetPiecesCount(1), 1);
    EXPECT_EQ(Cats().GetCatTempData(9).catStar, 1);
    Cats().ReqMaxStarUp(9, &listener, Done(), Refused());
    EXPECT_EQ(Heard(), "+");
    EXPECT_EQ(Cats().GetCatTempData(9).catStar, 3);

    Cats().UnlockACat(14, false, &listener, Done(), Refused());  // a piece is missing
    EXPECT_EQ(Heard(), "-");
    // The second delivery goes out before the first is answered, yet the price of the cat may be
    // taken from the 4 + 10 pieces just once.
    for (int i = 0; i < 2; ++i) Cats().ReceiveCatPieces(14, 5, &listener, Done(), Refused());
    EXPECT_EQ(Heard(), "++");
    EXPECT_FALSE(Shown("AssistCanvas/NewsBox")) << "it is asked for once";
    EXPECT_TRUE(Cats().CheckCat(14)) << "whoever has all pieces has the cat";
    EXPECT_EQ(Cats().GetCatTempData(14).catStar, 1);
    EXPECT_EQ(Cats().GetPiecesCount(14), 4 + 10 - Cats().GetNeedPiecesCount(14)) << "the rest is for its stars";
    EXPECT_TRUE(Cats().GetFlag_NewUnlock(14));
}

TEST_F(CatsTest, AStarsGiftThatThePlayerHasComesAsCrystals) {
    LoginWith(Json::array({"5##0_0#0#0#0#0#0#1"}), Json::array({"5_12"}));
    auto& bag = Data<ItemPlayerData>();
    bag.AddItem("25_55009", 1, ItemUsage::Debug, &listener);
    Advance(0.3);
    const int crystals = bag.GetItemAmount(Const::CrystalId);
    std::string given;
    // The reply is kept because it must agree with the bag: it may not announce an item that was
    // turned into crystals.
    Cats().ReqMaxStarUp(5, &listener, [&given](const Json& reply) { given = reply["rwdList"].dump(); });
    Advance(0.3);
    EXPECT_EQ(bag.GetItemAmount("25_55009"), 1);
    EXPECT_EQ(bag.GetItemAmount(Const::CrystalId), crystals + 30 + 20) << given;
    EXPECT_EQ(given.find("25_55009"), std::string::npos);
}

TEST_F(CatsTest, ARewardMayBeACat) {
    Login();
    // Three cases of a cat as a reward: 12 is new and comes whole, 1 is there already and turns
    // into three pieces, and 14 comes as five pieces that are enough but don't invite it by
    // themselves.
    server->For("10001", [&](Json& player) { Trade(*server, player.at("pages"), {}, Json::array({"4#12#0", "4#1#0", "4#14#5"})); });
    Advance(0.3);
    EXPECT_TRUE(Cats().CheckCat(12) && Cats().GetFlag_NewUnlock(12));
    EXPECT_EQ(Cats().GetPiecesCount(1), 3) << "a star for whoever has it already";
    EXPECT_TRUE(Cats().IsCatPiecesEnough(14) && !Cats().CheckCat(14)) << "it waits to be invited";
}

TEST_F(CatsTest, NewOnesAreRememberedOnThisDevice) {
    Login();
    for (const int cat : {31, 70}) Cats().SetFlag_NewUnlock(cat, true);
    // One bit for each cat in signed 32-bit words. Cat 31 is the top bit of word 0, hence the
    // negative number; cat 70 is bit 6 of word 2, as 70 = 2 * 32 + 6, hence 64.
    EXPECT_EQ(PlayerPrefabsUtil::GetPlayerData("Player_Prefs_Key_CatNewUnlockData"), "-2147483648_0_64");
    Relaunch();
    Choose();
    Login();
    EXPECT_TRUE(Cats().GetFlag_NewUnlock(31) && Cats().GetFlag_NewUnlock(70));
    // Cat 32 is the lowest bit of the empty word 1, and 500 would be in word 15, past the three
    // that are saved; both must read as false.
    EXPECT_FALSE(Cats().GetFlag_NewUnlock(32) || Cats().GetFlag_NewUnlock(500));
}

TEST_F(CatsTest, EachIsTouchedOnceADayAndComesCloser) {
    LoginWith(Json::array({"1##0_0#48#0#0#0#0#1", "2##0_0#0#0#0#0#0#1"}), Json::array());
    for (int i = 0; i < 2; ++i) Cats().ReqCatTouch(1, &listener, Done(), Refused());
    EXPECT_EQ(Heard(), "-+");
    EXPECT_EQ(Cats().GetCatTempData(1).closenessLv, 1);
    // 48 points and the touch's 10 make 58; the first level takes 50 and 8 are left.
    EXPECT_EQ(Cats().GetCatTempData(1).closeness, 8);
    Pages().at("2").at("currentTouchCatData").push(2);     // the server knows better
    for (const char* answer : {"-", ""}) {
        std::optional<Living> menu(std::in_place);
        Cats().ReqCatTouch(2, &*menu, Done(), Refused());
        // With the menu gone before the answer comes, neither callback may run, yet the client
        // must still take back its mark that cat 2 was touched.
        if (*answer == '\0') menu.reset();                 // closed meanwhile
        EXPECT_EQ(Heard(), answer);
        EXPECT_FALSE(Cats().CheckCatTouch(2)) << "a refusal costs nothing";
    }
    Cats().ResetDayilyData();
    EXPECT_FALSE(Cats().CheckCatTouch(1));
    Pages().at("2").set("currentTouchCatData", Json::array());
    // At this level the touch brings 0 points but still counts, so both cats are in the total
    // below.
    Cats().AllCatsData.at(2).closenessLv = 99;             // it can't come closer
    for (const auto& [cat, love] : {std::pair(1, 10), {2, 0}})
        Cats().ReqCatTouch(cat, &listener, [love = love](const Json& reply) { EXPECT_EQ(reply["addLove"].i32(), love); });
    Advance(1);
    EXPECT_EQ(Cats().GetTouchCatCount(), 2);
}

TEST_F(CatsTest, GiftsAndBathsBringThemCloser) {
    LoginWith(Json::array({"1##0_0#40#0#0#0#0#1", "2##0_0#0#15#0#0#0#1", "3##0_0#0#1#0#0#0#1"}), Json::array());
    auto& bag = Data<ItemPlayerData>();
    bag.AddItem("17_12", 70, ItemUsage::Debug, &listener);
    Advance(0.3);
    // Taken before the gift, because the preview starts from the cat's present level.
    const int promised = CatClosenessManager::TryCatClosenessGrow(3, 70 * 80).lvTo;
    CatClosenessManager::ReqUseItemToAddCloness(3, "17_12", 70, &listener, Done(), Refused());
    EXPECT_EQ(Heard(), "+");
    EXPECT_EQ(Cats().GetCatTempData(3).closenessLv, promised) << "however much it is";
    bag.AddItem("17_1", 3, ItemUsage::Debug, &listener);
    Advance(0.3);
    // 40 points and 10 make exactly 50, which is already enough for level 1, and 0 remain. The two
    // gifts that follow must land where the preview says.
    const GrowResult preview = CatClosenessManager::TryCatClosenessGrow(1, 10);
    EXPECT_EQ(preview.lvTo, 1) << "exactly what the level asks for";
    CatClosenessManager::ReqUseItemToAddCloness(1, "17_1", 2, &listener, Done(), Refused());
    EXPECT_EQ(Heard(), "+");
    EXPECT_EQ(Cats().GetCatTempData(1).closenessLv, preview.lvTo);
    CatClosenessManager::ReqUseItemToAddCloness(1, "17_1", 2, &listener, Done(), Refused());  // one is left
    EXPECT_EQ(Heard(), "-");
    EXPECT_EQ(Cats().GetCatTempData(1).closeness, 0);
    for (const int cat : {7, 2}) CatClosenessManager::ReqUseItemToAddCloness(cat, "17_1", 1, &listener, Done(), Refused());
    EXPECT_EQ(Heard(), "--") << "a stranger, and one who can't come closer";
    EXPECT_EQ(bag.GetItemAmount("17_1"), 1) << "the gift isn't lost";

    for (int i = 0; i < 2; ++i) {
        Cats().ReqUseBath(&listener, Done(), Refused());
        Advance(0.3);
    }
    EXPECT_EQ(Heard(), "+-") << "once a day";
    EXPECT_EQ(Cats().GetCatTempData(1).closeness, 10);
    EXPECT_EQ(Cats().GetCatTempData(2).closenessLv, 15);
}

TEST_F(CatsTest, NoCatIsCloserThanItsLastLevel) {
    LoginWith(Json::array({"1##0_0#0#100000000#0#0#0#1", "3##0_0#0#-1#0#0#0#1"}), Json::array());
    // Levels out of range in the record are pulled to the nearest end: 100000000 to the cat's last
    // level, -1 to 0.
    EXPECT_EQ(Cats().GetCatTempData(1).closenessLv, Table<CatsExcelLoader>().GetCatMaxLevel(1));
    EXPECT_EQ(Cats().GetCatTempData(3).closenessLv, 0);
}

// The gifts that the level-up board and the cat's page name.
TEST_F(CatsTest, EachLevelOfClosenessIsRewardedOnceWhateverBroughtIt) {
    LoginWith(Json::array({"1##0_0#49#1#0#0#0#1", "3##0_0#49#1#0#0#0#1"}), Json::array());
    auto& bag = Data<ItemPlayerData>();
    const auto& table = Table<CatsExcelLoader>();
    const int fish = bag.GetItemAmount("5_12"), crystals = bag.GetItemAmount(Const::CrystalId);
    // The first part fills level 1 from its 49 points, the second fills level 2, so one call
    // passes two levels and must pay for both.
    CatClosenessManager::CatClosenessGrow(1, table.ClosenessUpLvReq.At(1) - 49 + table.ClosenessUpLvReq.At(2), CatClosenessSrc::Feed);
    Advance(0.3);
    EXPECT_EQ(Cats().GetCatTempData(1).closenessLv, 3);
    EXPECT_EQ(bag.GetItemAmount("5_12"), fish + 5);
    EXPECT_EQ(bag.GetItemAmount(Const::CrystalId), crystals + 3);

    // Puts both cats one point short of level 2 on the server alone, without a new login. The bath
    // pushes both over, so the gift of five comes twice.
    Pages().at("2").set("catPlayerData", Json::array({"1##0_0#" + std::to_string(table.ClosenessUpLvReq.At(1) - 1) + "#1#0#0#0#1", "3##0_0#" + std::to_string(table.ClosenessUpLvReq.At(1) - 1) + "#1#0#0#0#1"}));
    Cats().ReqUseBath(&listener, Done(), Refused());
    EXPECT_EQ(Heard(), "+");
    EXPECT_EQ(bag.GetItemAmount("5_12"), fish + 5 + 2 * 5) << "both cats have reached the level";
}

TEST_F(CatsTest, WhoIsOnTrialWearsWhatThePlayerBought) {
    constexpr int guest = 437;
    Login();
    const CatDecoItem* piece = Table<CatDressLoader>().catId2DecoItemDic.At(guest).front();
    Data<ItemPlayerData>().AddItem(piece->itemID, 1, ItemUsage::Debug, &listener);
    Advance(0.3);
    // Drops the leading 25_, as skins are saved by the bare number: 25_14002 is worn as 14002.
    const int id = std::atoi(piece->itemID.substr(3).c_str());
    Cats().Req_SaveCatSkin(guest, {id}, &listener, Done(), Refused());
    EXPECT_EQ(Heard(), "+");
    RelaunchAtServer();
    Login();
    EXPECT_EQ(Cats().GetCatSkin(guest), std::vector<int>{id});
    // One minute past the end of the trial, turned from seconds into milliseconds. From here on
    // the same request that was granted before has to be refused.
    Time::UseManualClock((Table<CatHouseLoader>().id2CatDic.At(guest).tryPlayTime + 60) * 1000);
    GameTimeManager::ForgetServerTime();
    Cats().Req_SaveCatSkin(guest, {}, &listener, Done(), Refused());
    EXPECT_EQ(Heard(), "-");
}

TEST_F(CatsTest, TheyLiveInRoomsAndStayThereOverAReconnect) {
    LoginWith(Json::array({"1##1_1#0#0#0#0#0#1", "2##1_1#0#0#0#0#0#1", "3##0_0#0#0#0#0#0#1"}), Json::array());
    const auto& rooms = Data<RoomsData>();
    Cats().CatMove(1, PlayerCatsData::NoRoom);
    Cats().CatMove(3, "1_1");
    // The move to a room that isn't there must leave cat 2 where it was, so the room ends with 2
    // and 3.
    Cats().CatMove(2, "7_1");  // not built
    Advance(0.3);
    const std::vector<int> there{2, 3};
    EXPECT_EQ(*rooms.GetCatInRoom("1_1"), there);
    server->Drop();
    Advance(5);
    EXPECT_EQ(*rooms.GetCatInRoom("1_1"), there);
    // Seats are given out in the room's order from 0, so cat 1 leaves no gap behind.
    Cats().InitAllCatsSeatsInBuilding(1);
    EXPECT_EQ(Cats().GetSeatIdByCat, (std::map<int, int>{{2, 0}, {3, 1}}));
}

TEST_F(CatsTest, ClothesAreBoughtInSetsAndStayOn) {
    LoginWith(Json::array({"1##0_0#0#0#0#0#0#1"}), Json::array());
    auto& bag = Data<ItemPlayerData>();
    Cats().Req_SaveCatSkin(1, {15001}, &listener, Done(), Refused());
    EXPECT_EQ(Heard(), "-") << "it isn't the player's";
    Data<CurrencyPlayerData>().AddCurrency(CurrencyKind::Crystal, 500, &listener);
    bag.AddItem("25_10006", 1, ItemUsage::Debug, &listener);
    Advance(0.3);
    const int before = Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal);
    Cats().Req_BuyCatSkinSet(1, &listener, Done(), Refused());
    EXPECT_EQ(Heard(), "+");
    EXPECT_EQ(before - Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal), 17 + 20) << "what was there costs nothing";
    EXPECT_TRUE(bag.IsHaveItem("25_14002"));
    Cats().Req_SaveCatSkin(1, {15001, 14002}, &listener, Done(), Refused());
    EXPECT_EQ(Heard(), "+");
    Relaunch();
    Choose();
    Login();
    EXPECT_EQ(Cats().ShowingCatStr(1), "1#15001_14002");
    // The mark has two causes, a wardrobe not yet confirmed and new clothes in the bag; it goes
    // out when both are dealt with.
    EXPECT_TRUE(Cats().ShowCatDressBtnRd(1));
    Cats().ConfirmedNowCatDressSetPlayerData(1);
    EXPECT_TRUE(Cats().ShowCatDressBtnRd(1)) << "new clothes in the bag";
    Data<ItemPlayerData>().ClearNewTag(ItemType::CatDeco);
    EXPECT_FALSE(Cats().ShowCatDressBtnRd(1));

    auto& figure = GameObject::Create("cat", &Need("TopCanvas")).Add<SkeletonGraphic>();
    CommonUtils::SetCatSpine(figure, 1, true);
    const std::string dressed = figure.Svg("", {});
    // No time passes between this and the next picture, so a moment without clothes would show up
    // in it.
    CommonUtils::DoClearSpineAniState(figure, 1);
    EXPECT_EQ(figure.Svg("", {}), dressed) << "another mood takes nothing off, not even for a frame";
    CommonUtils::SetCatSpine(figure, 1, false);
    EXPECT_NE(figure.Svg("", {}), dressed);
}

TEST_F(CatsTest, ValuesGrowWithLevelStarAndSkills) {
    LoginWith(Json::array({"1##0_0#0#4#0#0#0#1"}), Json::array());
    const CatInfo_BaseInfo& cat = *Table<CatsInfoLoader>().GetBaseInfo(1);
    float sum = cat.upEng;
    for (const float up : cat.upAtk) sum += up;
    EXPECT_FLOAT_EQ(sum, 6) << "what its rarity grows by";
    // Four levels of growth on the base, doubled. The skill's 8 points are added after the
    // doubling.
    const float bare = (cat.baseEng + 4 * cat.upEng) * 2;
    const CatSkillPack& skill = *cat.skillList.front();  // stamina: 8 points at star 1, 16 at 3, 30 at 5
    EXPECT_FLOAT_EQ(Table<CatsInfoLoader>().GetEngVal(1), bare + 8);
    // Star 4 has no step of its own, so the skill keeps the 16 points of star 3.
    Cats().AllCatsData[1].catStar = 4;
    EXPECT_FLOAT_EQ(Table<CatsInfoLoader>().GetEngVal(1), bare + 16);
    EXPECT_EQ(skill.GetSkillDes(3), "睡够十六个小时，体力提升 <color=#ff0000>8</color> ");
    EXPECT_EQ(skill.GetPreSkillDes(4), "睡够十六个小时，体力提升 <color=#ff0000>16</color> ");
    EXPECT_EQ(Table<CatsInfoLoader>().GetAtkEngVal(999, 0), 0) << "a cat that only the server knows";
}

TEST_F(CatsTest, ListsAreSortedByOneValueThenByRarity) {
    LoginWith(Json::array({"1##0_0#0#2#0#0#0#1", "4##0_0#0#2#0#0#0#3", "9##0_0#0#1#0#0#0#3", "999##0_0#0#2#0#0#0#1"}), Json::array());
    const auto sorted = [](void (*sort)(std::vector<int>&, bool), bool isReverse) {
        // Each sort gets a fresh list with 999 ahead of 1, so the expected 1 before 999 comes from
        // sorting and not from the starting order.
        std::vector<int> cats{999, 1, 4, 9, 2};
        sort(cats, isReverse);
        return cats;
    };
    // Cat 2 isn't the player's and ranks below the rest: last when reversed, first when not.
    EXPECT_EQ(sorted(GameSortUtil::SortCatByCLevel, true), (std::vector{4, 1, 999, 9, 2}));
    EXPECT_EQ(sorted(GameSortUtil::SortCatByStar, false), (std::vector{2, 1, 999, 9, 4}));
}

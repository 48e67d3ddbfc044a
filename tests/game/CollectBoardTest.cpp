// The puzzle's boards, played without a screen.
#include <algorithm>

#include "engine/Files.h"
#include "game/collect/board/BossPlayManager.h"
#include "game/collect/board/PlayerAI.h"
#include "lib/Json.h"
#include "support/TestGame.h"

using Board = BaseCollectPlayManager;

// Plays boards directly through their manager, with no screen and no server. A test lays a map
// from JSON, usually replaces the hidden things by feet in known places, taps tiles and compares
// the board with a short text picture. Later tests let the computer player finish whole games, to
// check that a recording repeats them and that the shipped levels come to an end. The board works
// on the fixture's map and run, so a test can change or read these while it plays.
class CollectBoardTest : public TestGame {
protected:
    CollectMapOnceLevelData map;
    CollectLevelRun run;
    std::unique_ptr<Board> board;

    void SetUp() override {
        TestGame::SetUp();
        run.menuType = CollectGameMenuType::LevelActivity;  // no chest, no coins: nothing but what the map says
        // The recorder is one instance for the whole process, so it starts afresh before a board
        // is laid.
        CGRecodingManager::Instance().ReInit();
    }
    Board& Lay(const std::string& text) {
        // The map is kept in the fixture and not in a local variable because the board goes on
        // using it: the first test changes a hint rule after this call and expects the board to
        // follow.
        map = CollectMapOnceLevelData::Read(Json::parse(text));
        run.activityStep = map.maxStep;
        board = Board::Create(map, run);
        board->InitData();
        return *board;
    }
    // Everything that was hidden goes, then the feet lie there.
    void Hide(std::initializer_list<Cell> feet) {
        // A second call starts over, so its feet replace those of the first.
        for (BaseNewTile* tile : board->Tiles()) tile->resultData = nullptr;
        for (const Cell cell : feet) board->SetResult(*board->GetTile(cell), {TileResultEnum::CatFoot});
    }
    bool Tap(Cell cell) { return board->OnClickTile(*board->GetTile(cell)); }
    // Rows come from top to bottom, with a space after each. A guard is looked for before the
    // tile's state, so it covers a foot below it. A hint's count is written as one digit, which
    // holds from 0 to 9.
    std::string Picture() const {             // x: closed, a foot: F or f, a hint: its count, a guard: !
        std::string text;
        for (int y = 0; y < map.row; ++y, text += ' ')
            for (int x = 0; x < map.col; ++x) {
                const BaseNewTile* tile = board->GetTile({x, y});
                text += !tile ? '_' : tile->IsGuarded() ? '!' : !tile->isOpen ? (tile->Result() == TileResultEnum::CatFoot ? 'f' : 'x')
                      : tile->Result() == TileResultEnum::CatFoot ? 'F' : tile->Result() == TileResultEnum::Hint ? static_cast<char>('0' + tile->resultData->hint.left) : '.';
            }
        return text;
    }
};

TEST_F(CollectBoardTest, AHintCountsTheFeetOnItsLinesAndOpensThemAfterTheLast) {
    Lay(R"({"map": ["....", "....", "....", "...."], "aims": 2, "steps": 5, "hints": {"oneWay": 0}})");
    Hide({{3, 0}, {1, 0}});
    map.hintType_TwoWay.openCross = true;
    EXPECT_TRUE(Tap({0, 0}));
    // Tile (0, 0) became a hint that counts the feet at (1, 0) and (3, 0). The count falls to 1
    // and then to 0 as they are found, while the column below stays closed throughout.
    EXPECT_EQ(Picture(), "2fxf xxxx xxxx xxxx ");
    Tap({1, 0});
    EXPECT_EQ(Picture(), "1Fxf xxxx xxxx xxxx ");
    EXPECT_EQ(board->EndState(), CollectGameEndStateEnum::Normal);
    Tap({3, 0});
    EXPECT_EQ(Picture(), "0F.F xxxx xxxx xxxx ") << "the rest of the line opens by itself";
    EXPECT_EQ(board->EndState(), CollectGameEndStateEnum::Win);
    // Three taps out of five steps leave 2; the tile that opened by itself cost nothing.
    EXPECT_EQ(board->leftStep, 2);
    EXPECT_EQ(run.maxCombo, 2);
    EXPECT_FALSE(Tap({2, 2})) << "it is over";
}

TEST_F(CollectBoardTest, ALevelIsLostWithItsStepsAndGoesOnWithNewOnes) {
    Lay(R"({"map": ["...", "..."], "aims": 1, "steps": 1, "hint": 0})");
    Hide({{2, 1}});
    Tap({0, 0});
    EXPECT_EQ(board->EndState(), CollectGameEndStateEnum::Lose);
    // Of the two new steps one goes to the empty tile (1, 0) and the other finds the foot. No step
    // is left then, so the win has to be looked at before the loss.
    board->Continue(2, 0);
    Tap({1, 0});
    Tap({2, 1});
    EXPECT_EQ(board->EndState(), CollectGameEndStateEnum::Win) << "also with the last step";
}

TEST_F(CollectBoardTest, ABalloonTakesTapsAndAGuardTakesNone) {
    Lay(R"({"map": ["...", "..."], "aims": 1, "steps": 6, "hint": 0, "balls": {"number": 1, "layers": 2}, "monsters": {"leftAndRight": [9, 1]}})");
    Hide({{2, 1}});
    // Takes away the balloon and guards that the map has placed by itself, so that the two added
    // below are the only ones and stand in known places.
    for (BaseNewTile* tile : board->Tiles()) tile->tileTypeList.clear();
    board->TryAddTileType(*board->GetTile({0, 0}), std::make_unique<TileTypeData>(TileTypeData{.kind = TileTypeEnum::Ball, .layer = 2}));
    board->TryAddTileType(*board->GetTile({1, 0}), std::make_unique<TileTypeData>(TileTypeData{.kind = TileTypeEnum::Monster, .pattern = 1, .updateStep = 9}));
    EXPECT_FALSE(Tap({1, 0}));
    EXPECT_EQ(board->leftStep, 6) << "it only twitches";
    // Two taps take the balloon's two layers and the third opens the tile. All three cost a step,
    // 6 - 3 = 3, unlike the tap on the guard.
    Tap({0, 0});
    Tap({0, 0});
    EXPECT_FALSE(board->GetTile({0, 0})->isOpen) << "popped, not yet opened";
    Tap({0, 0});
    EXPECT_EQ(Picture(), ".!x xxf ");
    EXPECT_EQ(board->leftStep, 3);
    EXPECT_EQ(run.ballCount, 1);
    board->UseItem(Board::BoomItem, board->GetTile({1, 0}));
    // Besides its own tile the bomb opens (2, 0) and (1, 1). The diagonal tiles (0, 1) and (2, 1)
    // stay closed, and so does the foot.
    EXPECT_EQ(Picture(), "... x.f ") << "a bomb clears the guard and its neighbours, without a step";
    EXPECT_EQ(board->leftStep, 3);
}

TEST_F(CollectBoardTest, TheTrainMovesItsTilesWithAllThatIsOnThem) {
    // The letters a to d mark the round track of the train: (0, 0), (1, 0), (1, 1), (0, 1). It
    // moves after every second step.
    Lay(R"({"map": ["ab.", "dc.", "..."], "aims": 1, "steps": 9, "hint": 0, "train": {"every": 2}})");
    Hide({{1, 0}});
    Tap({2, 2});
    EXPECT_EQ(Picture(), "xfx xxx xx. ");
    Tap({2, 1});
    // The second tap moves the train by one place, and the foot rides from b at (1, 0) to a at (0,
    // 0). After the fourth it is at d, (0, 1).
    EXPECT_EQ(Picture(), "fxx xx. xx. ");
    Tap({2, 0});
    Tap({0, 2});
    EXPECT_EQ(Picture(), "xx. fx. .x. ");
}

TEST_F(CollectBoardTest, TheSeesawDrownsOneHalfAndTips) {
    Lay(R"({"map": ["....", "....", "....", "...."], "aims": 1, "steps": 20, "hint": 0, "seesaw": {"first": 2, "second": 2}})");
    Hide({{0, 0}});
    // The side under water at the start is not fixed, so the test turns with it: dry is the first
    // column of the dry half, 2 or 0, and 2 - dry is the first column of the other.
    const int dry = board->WaterHalf() == 0 ? 2 : 0;
    // The foot has to lie in the drowned half, where the first taps cannot find it and end the
    // game.
    if (dry == 0) Hide({{3, 3}});
    EXPECT_FALSE(Tap({2 - dry, 1})) << "under water";
    // The second tap is tried only if the first is refused, so exactly one step is spent here. The
    // next tap is the second step and tips the seesaw.
    EXPECT_TRUE(Tap({dry, 0}) || Tap({dry + 1, 0}));
    Tap({dry, 1});
    EXPECT_TRUE(board->CheckTileInWater(*board->GetTile({dry, 1}))) << "after two steps it has tipped";
    // Guards on all dry tiles would leave the player nothing to tap.
    for (BaseNewTile* tile : board->Closed())
        if (!board->CheckTileInWater(*tile)) board->TryAddTileType(*tile, std::make_unique<TileTypeData>(TileTypeData{.kind = TileTypeEnum::Monster, .pattern = 1, .updateStep = 99}));
    // A bomb spends no step, so the count of two does not tip the seesaw here. The board itself
    // has to notice that nothing can be tapped.
    board->UseItem(Board::BoomItem, board->GetTile({dry, 3}));
    const auto canTap = [&] { return std::ranges::any_of(board->Tiles(), [&](const BaseNewTile* tile) { return board->CanTap(*tile); }); };
    EXPECT_TRUE(canTap());
    // And nothing is left under water, to which it could tip.
    Hide({{dry + 1, 2}});
    for (BaseNewTile* tile : board->Closed())
        if (board->CheckTileInWater(*tile)) tile->isOpen = true;
        else if (!tile->IsGuarded()) board->TryAddTileType(*tile, std::make_unique<TileTypeData>(TileTypeData{.kind = TileTypeEnum::Monster, .pattern = 1, .updateStep = 99}));
    // Makes sure that the player is really stuck, or the last check would prove nothing.
    ASSERT_FALSE(canTap());
    board->UseItem(Board::BoomItem, board->GetTile({dry ? 0 : 3, 0}));  // among open ones
    EXPECT_TRUE(canTap());
}

TEST_F(CollectBoardTest, AMummyThatCannotMoveLeavesTheFootBelowIt) {
    // The blanks in the first row are places without a tile, so (1, 0) has no neighbour to its
    // left or right.
    Lay(R"({"map": [" . ", "...", "..."], "aims": 1, "steps": 6, "hint": 0, "mummies": {"leftAndRight": [1, 1, 1]}})");
    Hide({{1, 0}});
    for (BaseNewTile* tile : board->Tiles()) tile->tileTypeList.clear();
    board->TryAddTileType(*board->GetTile({1, 0}), std::make_unique<TileTypeData>(TileTypeData{.kind = TileTypeEnum::Mummy, .pattern = 1, .moveDirection = {1, 0}}));
    Tap({0, 2});
    EXPECT_TRUE(Tap({1, 0})) << "it walks to the left and right only, and there is nothing";
    EXPECT_EQ(board->EndState(), CollectGameEndStateEnum::Win);
}

TEST_F(CollectBoardTest, AMummyThatCouldOnlyStepOverFeetGuardsNoneForEver) {
    Lay(R"({"map": ["...", "..."], "aims": 3, "steps": 6, "hint": 0, "mummies": {"leftAndRight": [1, 1, 1]}})");
    Hide({{0, 0}, {1, 0}, {2, 0}});
    for (BaseNewTile* tile : board->Tiles()) tile->tileTypeList.clear();
    // Both neighbours are opened before the mummy is put between them, so the places it could walk
    // to are feet already found. The tap on (0, 1) then gives it a step in which to act.
    Tap({0, 0});
    Tap({2, 0});
    board->TryAddTileType(*board->GetTile({1, 0}), std::make_unique<TileTypeData>(TileTypeData{.kind = TileTypeEnum::Mummy, .pattern = 1, .moveDirection = {1, 0}}));
    Tap({0, 1});
    EXPECT_TRUE(Tap({1, 0}));
    EXPECT_EQ(board->EndState(), CollectGameEndStateEnum::Win);
}

TEST_F(CollectBoardTest, AWonGroupOpensAndBelongsToWhoFoundItsLastFoot) {
    // A group has four tiles and one foot, and four tiles are enough to win. One foot therefore
    // ends the game although the map names two as its aim.
    Lay(R"({"map": ["....", "...."], "aims": 2, "steps": 9, "hint": 0, "occupy": 4, "groups": [[4, 1], [4, 1]]})");
    const BaseNewTile* foot = board->Hidden(TileResultEnum::CatFoot)[0];
    const int group = foot->groupID;
    Tap(foot->At());
    EXPECT_EQ(board->Area(OccupationType::Player, group), 4);
    EXPECT_EQ(board->EndState(), CollectGameEndStateEnum::Win);
}

TEST_F(CollectBoardTest, AGroupThatHintsHaveOpenedBelongsToThePlayerToo) {
    // Eight tiles are needed here, so the four of one group do not end the game before they are
    // counted.
    Lay(R"({"map": ["....", "...."], "aims": 2, "steps": 9, "hint": 0, "occupy": 8, "groups": [[4, 1], [4, 1]]})");
    BaseNewTile* foot = board->Hidden(TileResultEnum::CatFoot)[0];
    const int group = foot->groupID;
    foot->resultData = nullptr;                          // a mouse, and it has left
    const auto tiles = board->Tiles([=](const BaseNewTile& tile) { return tile.groupID == group; });
    // Three of the four tiles are opened first, to show that a group counts for nobody until its
    // last tile is open.
    board->OpenAll({tiles.begin(), tiles.begin() + 3}, OpenTileEnum::Hint);
    EXPECT_EQ(board->Area(OccupationType::Player, group), 0);
    board->OpenAll({tiles.back()}, OpenTileEnum::Hint);
    EXPECT_EQ(board->Area(OccupationType::Player, group), 4);
}

TEST_F(CollectBoardTest, TheBossPlaysInTurnAndATieIsHis) {
    Lay(R"({"map": ["..", "..", ".."], "aims": 2, "steps": 1, "hint": 0, "boss": {"cat": 34, "steps": 3, "ai": 0}})");
    Hide({{0, 0}, {1, 0}});
    Tap({0, 0});
    const auto& boss = static_cast<BossPlayManager&>(*board);
    EXPECT_TRUE(board->CheckGameOver()) << "he plays on alone until he is out of steps, too";
    // The player has one foot. If the boss finds the other it is one to one and he wins, so the
    // player's win needs him to have found none.
    EXPECT_EQ(board->EndState() == CollectGameEndStateEnum::Win, board->FoundFeet(true) == 0);
    // He stops for one of two reasons: his steps are used up, or the last foot is found.
    EXPECT_TRUE(boss.bossLeftStep == 0 || board->FoundFeet(true) == 1);
}

TEST_F(CollectBoardTest, ARecordedGameHappensAgain) {
    const char* maps[] = {
        R"({"map": ["......", "......", "......", "......"], "aims": 5, "steps": 14, "hints": {"slant": true}, "mice": {"every": 2, "move": 3}, "swaps": {"every": 3, "pairs": 2},
            "monsters": {"cross": [2, 2]}, "mummies": {"around": [1, 2, 1]}, "flips": {"every": 4}})",
        R"({"map": ["......", "......", "......", "......"], "aims": 4, "steps": 9, "ghosts": {"number": 3, "marked": 6}, "boss": {"cat": 34, "ai": 3, "skip": 30}})",
        R"({"map": ["......", "......", "......", "......"], "aims": 6, "steps": 14, "occupy": 12, "groups": [[0, 0], [0, 0], [0, 0]], "seesaw": {"first": 3, "second": 3}})"};
    for (const char* text : maps)
        for (int game = 0; game < 20; ++game) {
            CGRecodingManager& records = CGRecodingManager::Instance();
            records.ReInit();
            Lay(text);
            PlayerAI::Play(*board, 3);
            // The picture and the record are taken before the replay starts, since the recorder
            // and the board are both used again for it.
            const std::string picture = Picture(), line = records.GetSaveStr();
            const auto end = board->EndState();
            // The replay is set up before the board is laid, because the hidden things are placed
            // while laying and have to come out as they were recorded.
            records.DoReplay(line);
            Lay(text);
            while (!board->CheckGameOver() && board->PlayBack()) {}
            ASSERT_EQ(Picture(), picture) << text;
            ASSERT_EQ(board->EndState(), end);
        }
}

// An error line, as of a player who finds nothing to tap, fails it.
TEST_F(CollectBoardTest, EveryLevelCanBePlayedToItsEnd) {
    std::size_t levels = 0;
    for (const std::string& file : Files::ListContent("levels")) {
        // Cuts the ending off the file name, as the loader is given the bare name.
        const auto level = CollectMapData::LoadFile(file.substr(0, file.rfind('.')));
        for (const CollectMapOnceLevelData& data : level->mapDataList)
            for (int game = 0; game < 5; ++game) {
                // A run gathers counts while it is played, so a new game needs a new one.
                run = CollectLevelRun();
                run.menuType = CollectGameMenuType::LevelActivity;
                run.activityStep = data.maxStep;
                CGRecodingManager::Instance().ReInit();
                board = Board::Create(data, run);
                board->InitData();
                board->Begin(game % 2 == 1);
                // Over the five games the second argument runs through 1, 2, 3, 4, 1, while the
                // flag changes between 0 and 1 together with the one given to Begin.
                PlayerAI::Play(*board, 1 + game % 4, game % 2);
                EXPECT_TRUE(board->CheckGameOver()) << file;
            }
        ++levels;
    }
    // Without this a folder that is empty or not found would let the test pass with nothing
    // played.
    EXPECT_GT(levels, 76u);
}

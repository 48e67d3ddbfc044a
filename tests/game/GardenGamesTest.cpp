// Games with a garden cat: one that hints and promises, and one that plays ever longer tunes.
#include <algorithm>

#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Pointer.h"
#include "engine/Random.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenMenu.h"
#include "game/garden/GardenMusicGame.h"
#include "game/garden/GardenRps.h"
#include "game/minigame/MiniGamePlayerData.h"
#include "support/ServerGame.h"

using Select = RpsCat::SelectType;
using Message = RpsCat::MessageType;
using WinState = GardenMiniGame::WinState;

// Plays whole games and turns what the cat says into rules its throws must obey: some for this
// turn, some for the next, some for the rest of the game. The fixed seed makes a failing game come
// out the same on the next run.
TEST(RpsCatTest, KeepsItsWordInThousandsOfGames) {
    Random::Seed(11);
    for (int game = 0; game < 5000; ++game) {
        RpsCat cat;
        // From the second turn on this holds the previous message, so the cat may not say the same
        // thing twice running.
        Message before = Message::count;
        std::vector<Select> never;                 // it has said so
        // A throw and whether the next turn must bring it (true) or must avoid it (false). Empty
        // when the last message bound nothing.
        std::optional<std::pair<Select, bool>> promised;
        while (!cat.IsOver()) {
            cat.CatSay();
            ASSERT_NE(cat.nowMessage, before);
            before = cat.nowMessage;
            const Select now = cat.message_now, next = cat.message_next;
            // Checked before this turn's message can add to the list, so a throw ruled out now
            // counts from the next turn on.
            ASSERT_EQ(std::ranges::count(never, cat.catSelect), 0) << "it said never again";
            // With {x, false} the comparison has to come out false, so the cat may throw anything
            // but x. The reset below lets a promise last one turn.
            if (promised) ASSERT_EQ(cat.catSelect == promised->first, promised->second);
            promised.reset();
            // A hint about two throws is left unchecked when the cat has a single usable one.
            if (cat.nowMessage == Message::mayPush_Now && cat.useableList.size() > 1) ASSERT_TRUE(cat.catSelect == now || cat.catSelect == next);
            if (cat.nowMessage == Message::mustNotPush_Now || cat.nowMessage == Message::mustNotPushEver) ASSERT_NE(cat.catSelect, now);
            if (cat.nowMessage == Message::mustNotPushEver) never.push_back(now);
            const bool isNow = cat.catSelect == now;
            // The conditional messages bind on what the cat throws now: if it throws message_now,
            // the IfPushNow wording makes a promise and the IfNotPushNow wording makes none.
            if (cat.nowMessage == (isNow ? Message::mustPushNext_IfPushNow : Message::mustPushNext_IfNotPushNow)) promised = {next, true};
            if (cat.nowMessage == (isNow ? Message::mustNotPushNext_IfPushNow : Message::mustNotPushNext_IfNotPushNow)) promised = {next, false};
            // The player's throw goes first and the cat's second, so win is the player's win, as
            // the next condition needs it.
            const WinState result = RpsCat::Judge(static_cast<Select>(Random::Range(0, 3)), cat.catSelect);
            if (cat.nowMessage == Message::mustNotPushEver_IfYouWinNow && result == WinState::win) never.push_back(now);
            cat.TurnEnds(result);
        }
    }
}
TEST(RpsCatTest, ALeadOfTwoEndsTheGame) {
    const struct {
        std::vector<WinState> turns;
        // Turns until the end. Win, lose, draw leaves nobody ahead, yet the third turn ends the
        // game; two wins end it after the second.
        int played;
    } games[] = {{{WinState::win, WinState::win}, 2}, {{WinState::lose, WinState::lose}, 2}, {{WinState::win, WinState::lose, WinState::draw}, 3}, {{WinState::draw, WinState::draw, WinState::draw}, 3}};
    for (const auto& game : games) {
        RpsCat cat;
        for (const WinState result : game.turns) {
            ASSERT_FALSE(cat.IsOver());
            cat.CatSay();
            cat.TurnEnds(result);
        }
        EXPECT_TRUE(cat.IsOver());
        EXPECT_EQ(cat.nowTurn, game.played);
    }
}

class GardenGamesTest : public ServerGame {
protected:
    const std::string panel = "GardenMenu/Panels/Game/";
    // Brings one cat into focus, so that both games can be started from its profile.
    void SetUp() override {
        account = "month";
        ServerGame::SetUp();
        Random::Seed(3);
        Login();
        SceneManager::GetInstance().PushUIPanel("Garden/GardenMenu", {0});
        Advance(4);
        GardenCat& cat = *World().catList.front();
        // The others go far off to x 70, so that the touch below can mean this cat alone.
        for (const auto& other : World().catList)
            if (other.get() != &cat) other->CarryTo({70, 1});
        cat.CarryTo({static_cast<float>(World().CamNowSighPoint()), -4});
        cat.Show(true);
        cat.ForceIdleState();
        cat.SetAimTime(100);
        // Down and Up 0.05 seconds apart make a short touch, one unit above the cat's position.
        // The place is worked out anew for the second event, since cat and camera may have moved
        // meanwhile.
        for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) {
            Pointer::Feed(0, kind, World().Cam().FromWorld(cat.TransformPos() + Vec2{0, 1}));
            Advance(0.05);
        }
        Advance(1.5);
    }
    static Garden& World() { return *Garden::Instance(); }
    static int Left() { return Data<MiniGamePlayerData>().leftGameCount; }
    void Start(const char* game) {
        Picture("profile");
        Tap(std::string("GardenMenu/Panels/Profile/DownBar/CatProfileBtnGrid/") + game);
        Advance(1.5);
    }
};

TEST_F(GardenGamesTest, ScissorsAndStonesArePlayedToTheirReward) {
    const int before = Left();
    Start("ButtonItem_rps");
    // Plays until the game is counted or the turns run out; a lead of two ends it sooner.
    for (int turn = 0; turn < RpsCat::turns && Left() == before; ++turn) {
        const std::string rock = panel + "Game/MiniGame_Rps/SelectGroup/Btn_rock";
        // Polls for up to ten seconds, because the buttons come back after an animation.
        for (int i = 0; i < 100 && !Shown(rock); ++i) Advance(0.1);
        if (!Shown(rock)) break;                   // two turns were enough
        Advance(0.25);
        Picture("choose");
        Tap(rock);                                 // a quick player: the buttons have just come
        Advance(2.5);
        Picture("count");
        Advance(3.5);
        Picture("result");
        Advance(4);
    }
    // The count may fall a while after the last turn, so this waits up to 20 seconds more and
    // stops as soon as it does.
    for (int i = 0; i < 20 && Left() == before; ++i) Advance(1);
    Advance(2);
    Picture("reward");
    EXPECT_EQ(Left(), before - 1);
    Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();
    Advance(4);
    EXPECT_TRUE(Shown("GardenMenu/Panels/Profile/DownBar")) << "back to the cat";
    EXPECT_EQ(World().NowState, Garden::State::catFocusing);
}

TEST_F(GardenGamesTest, ATuneIsRepeatedOnAGrowingStage) {
    const int before = Left();
    Start("ButtonItem_music");
    const std::string game = panel + "Game/MiniGame_Music/";
    // The reference is kept through all turns, so the component has to live until the last tune is
    // played.
    auto& music = Need("GardenMenu/Panels/Game/Game/MiniGame_Music").Need<GardenMiniGameMusic>("");
    bool isWrong = true;                           // the first time
    // One turn more than there are tune lengths, since the first is spent on a wrong key: three
    // lengths would take four turns.
    for (int turn = 0; turn <= static_cast<int>(std::size(GardenMiniGameMusic::memoryCountList)); ++turn) {
        for (int i = 0; i < 100 && !Shown(game + "StartBtn"); ++i) Advance(0.1);
        Advance(0.25);
        Tap(game + "StartBtn");
        Advance(4);
        Picture("listen");
        // A copy, because the game's own tune is compared with it after the mistake.
        const std::vector<int> tune = music.Tune();
        // Waits a second for each note and one more before the first key is tapped.
        Advance(static_cast<double>(tune.size()) + 1);
        for (const int key : tune) {
            // The next key, wrapped round within 0 to 4, is sure to be a wrong one: 2 becomes 3,
            // and 4 becomes 0.
            Tap(game + "Keys/" + std::to_string(isWrong ? (key + 1) % 5 : key));
            Advance(0.2);
            // The exchange clears the flag and hands back its old value, so the first turn stops
            // after one wrong key and later tunes are played to their end.
            if (std::exchange(isWrong, false)) break;
        }
        Advance(0.6);
        Picture("played");
        if (turn == 0) {
            Advance(3);
            EXPECT_EQ(music.Tune(), tune) << "the same once more";
        }
    }
    Advance(5);
    Picture("reward");
    EXPECT_EQ(Left(), before - 1);
    Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();
    Advance(4);
    EXPECT_FALSE(GameObject::FindInScenes("Garden/Stage"));
    EXPECT_TRUE(Shown("GardenMenu/Panels/Profile/DownBar"));
}

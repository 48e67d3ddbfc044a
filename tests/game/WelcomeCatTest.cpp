// How the screen greets a new cat: one of four ways, one cat after the other, and whoever asked goes on.
#include "data/FmodSoundManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/cats/CommonWelcomeCat.h"
#include "game/cats/PlayerCatsData.h"
#include "support/ServerGame.h"

// Asks CommonWelcomeCat to greet cats and checks which of its parts shows, when the next greeting
// starts and when the caller is told. Each greeting gets a callback that adds its mark to `heard`,
// so that string holds both the number and the order of the calls. The greetings run on passing
// time and on taps, so the waits between them are part of each test.
class WelcomeCatTest : public ServerGame {
protected:
    // One cat for each way a new cat is greeted when it replaces none: SuccessEffect, SpecialCat
    // and Constellation, in this order.
    static constexpr int plain = 1, noble = 12, sign = 60;
    const std::string show = "AssistCanvas/CommonWelcomeCat";
    std::string heard;
    void SetUp() override {
        // Must come before the base SetUp and Login, so that both already run with this account.
        account = "new";
        ServerGame::SetUp();
        Login();
    }
    std::function<void()> Hear(const std::string& mark) {
        // The mark is captured by value because the callback runs long after the argument is gone;
        // `this` is the test itself, which is still there.
        return [this, mark] { heard += mark; };
    }
    // An `oldCat` of 0 means that no cat is being replaced.
    void Greet(int cat, const std::string& mark, int oldCat = 0, bool isNew = true) {
        PopUp<CommonWelcomeCat>().DoLotteryWelcom(cat, isNew, &listener, Hear(mark), nullptr, oldCat);
    }
    static PlayerCatsData& Cats() { return Data<PlayerCatsData>(); }
    // Taps inside SuccessEffect, so it serves only greetings of that kind. The second wait gives
    // the next one in line time to appear.
    void GoOn() {
        Advance(1.6);
        Tap(show + "/SuccessEffect/Success");
        Advance(0.5);
    }
};

TEST_F(WelcomeCatTest, EachCatIsGreetedInItsOwnWay) {
    // With an old cat, noble gets SwitchCat, but sign keeps Constellation as long as it is new;
    // only with `isNew` false does it switch too.
    const struct {
        int cat, oldCat;
        const char* part;
        bool isNew = true;
    } greetings[] = {{plain, 0, "SuccessEffect"}, {noble, 0, "SpecialCat"}, {noble, plain, "SwitchCat"}, {sign, 0, "Constellation"}, {sign, plain, "Constellation"}, {sign, plain, "SwitchCat", false}};
    for (const auto& [cat, oldCat, part, isNew] : greetings) {
        auto& greeting = PopUp<CommonWelcomeCat>();
        Greet(cat, "+", oldCat, isNew);
        Advance(0.1);
        for (const char* other : {"SuccessEffect", "SpecialCat", "SwitchCat", "Constellation"}) EXPECT_EQ(Shown(show + "/" + other), std::string(other) == part) << cat << " " << other;
        Advance(1);
        Picture("greeting " + std::to_string(cat) + " " + std::to_string(oldCat));
        greeting.SetActive(false);
        Advance(0.1);
        // Hiding the greeting must call back exactly once; the exchange empties `heard` for the
        // next round.
        EXPECT_EQ(std::exchange(heard, ""), "+");       // it was covered: the caller goes on
    }
}

TEST_F(WelcomeCatTest, CatsThatComeTogetherAreGreetedInTurn) {
    Greet(plain, "a");
    Greet(2, "b");
    GoOn();
    // Only the first callback has run: the second cat waits its turn and does not replace the
    // first.
    EXPECT_EQ(heard, "a");
    EXPECT_TRUE(Shown(show + "/SuccessEffect"));
    GoOn();
    EXPECT_EQ(heard, "ab");
    EXPECT_FALSE(Shown(show));
    Cats().ReceiveCatPieces(14, 30, &listener);          // the last pieces bring the cat itself
    Advance(0.5);
    EXPECT_TRUE(Cats().CheckCat(14));
    EXPECT_TRUE(Shown(show));
}

TEST_F(WelcomeCatTest, ThePlayerMaySkipAllTheRest) {
    PopUp<CommonWelcomeCat>().DoLotteryWelcom(plain, true, &listener, Hear("next"), Hear("skip"));
    // Two taps with no time between them must still give a single "skip", and "next" must not be
    // heard at all.
    Tap(show + "/SuccessEffect/SkipAll");
    Tap(show + "/SuccessEffect/SkipAll");
    Advance(0.5);
    EXPECT_EQ(heard, "skip");
}

TEST_F(WelcomeCatTest, OneCatTurnsIntoAnotherTapByTap) {
    auto& music = FmodSoundManager::GetInstance();
    // Read before the greeting, which silences the music, so the end of the test can check that
    // the same piece is back.
    const std::string before = music.PlayingBgm();
    Greet(noble, "+", plain);
    for (const double moment : {2.3, 0.8, 0.7, 0.5}) {
        Advance(moment);
        Picture("switch " + std::to_string(moment));
    }
    EXPECT_EQ(music.PlayingBgm(), "");
    // The first tap, 4.3 seconds in, only finishes the change: the new cat stands there, its words
    // don't yet.
    Tap(show + "/SwitchCat 0 100");                     // to the end of the change
    EXPECT_TRUE(Shown(show + "/SwitchCat/NewCat"));
    EXPECT_FALSE(Shown(show + "/SwitchCat/OldCat"));
    EXPECT_FALSE(Shown(show + "/Info/Word"));
    Advance(0.5);
    // The second tap brings the words, and the caller still hears nothing until the third closes
    // the greeting.
    Tap(show + "/SwitchCat 0 100");
    Advance(0.2);
    EXPECT_TRUE(Shown(show + "/Info/Word"));
    Picture("switch words");
    EXPECT_EQ(heard, "");
    Tap(show + "/SwitchCat 0 100");
    EXPECT_EQ(heard, "+");
    EXPECT_FALSE(Shown(show));
    EXPECT_EQ(music.PlayingBgm(), before);
}

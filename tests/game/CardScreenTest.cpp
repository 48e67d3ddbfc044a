// A finger on the cards: what it plays, joins and feeds, and what it may not touch.
#include <set>

#include "core/ClientMessageConst.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Pointer.h"
#include "engine/Random.h"
#include "game/cardbattle/CardGamePanel.h"
#include "game/cardbattle/MyCardGroupLayout.h"
#include "support/ServerGame.h"

class CardScreen : public ServerGame {
protected:
    // Null until Fight() has found it. Battle(), Hand(), Card() and Settle() go through it, so
    // Fight() comes first in each test.
    CardGamePanel* panel = nullptr;

    void SetUp() override {
        ServerGame::SetUp();
        Login();
    }
    void Fight(const Args& args = {}) {                    // as the sample takes them
        SceneManager::GetInstance().PushUIPanel("Adventure/CardFightSample", args);
        panel = Need("CardPanel").Get<CardGamePanel>();
        Settle();
    }
    CardGameManager& Battle() { return panel->Manager(); }
    // A reference to the living hand: a test that wants to compare before and after has to copy
    // it.
    const std::vector<ACard>& Hand() { return Battle().HandOf(CardPlayer::Cat).cards; }
    // Waits up to 20 seconds and then gives up without a word, so a test that depends on the
    // choice has to ask CanChoose() itself. The last 0.3 seconds let the cards come to rest.
    void Settle() {                                        // until the cats may choose
        for (int i = 0; i < 200 && !Battle().CanChoose(); ++i) Advance(0.1);
        Advance(0.3);
    }
    std::string Rounds() { return Need("CardPanel/Step/Text").Get<Text>()->text; }
    GameObject& Card(int index) { return *panel->CatCards().at(index); }
    int Find(const std::string& wanted) { return CardHands::GetAValidCard(ACard(wanted), Hand()).value_or(-1); }
    // Each stretch starts where the one before ended and is walked in 20 frames, so the card
    // passes over what lies between instead of jumping. {95, 0} and then {0, 150} lets go 95 to
    // the right and 150 up.
    void Drag(int card, const std::vector<Vec2>& way) {    // in steps, from the card's middle
        Vec2 at = Card(card).WorldPosition();
        Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld(at));
        for (const Vec2 by : way)
            for (int i = 0; i < 20; ++i) {
                at += by * 0.05f;
                Pointer::Feed(0, PointerEvent::Kind::Drag, Screen::FromWorld(at));
                Advance(0.017);
            }
        Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld(at));
        Advance(0.05);
    }
    // What lies there is what both have: each card with its own face, in its own place.
    void ExpectTrueHands() {
        // ASSERT leaves only this method, so a caller that goes on in a loop has to ask
        // HasFatalFailure().
        ASSERT_EQ(panel->CatCards().size(), Hand().size());
        // Two cards on one spot would leave this set smaller than the hand.
        std::set<int> places;
        for (std::size_t i = 0; i < Hand().size(); ++i) {
            const GameObject& card = *panel->CatCards()[i];
            EXPECT_TRUE(card.Need("Face").ActiveInHierarchy());
            EXPECT_EQ(card.Need<Image>("Face").sprite, ResManager::GetSprite(ResType::Adv_Card, Hand()[i].Id()));
            EXPECT_NEAR(card.LocalPosition().y, 0, 0.1f);
            places.insert(static_cast<int>(card.LocalPosition().x));
        }
        EXPECT_EQ(places.size(), Hand().size());
        // A card of the enemy is made of two images, so three cards show six.
        EXPECT_EQ(panel->Need("EnemyGroup").GetInChildren<Image>(false).size(), Battle().HandOf(CardPlayer::Enemy).cards.size() * 2);
    }
};

TEST_F(CardScreen, WhateverIsTouchedWhileCardsFlyChangesNothing) {
    Fight();
    const std::vector<ACard> before = Hand();
    const Vec2 cards[] = {Card(0).WorldPosition(), Card(2).WorldPosition(), Card(4).WorldPosition(), panel->Need("Skip").WorldPosition()};
    Tap("CardPanel/MyCards/CatsCard");
    const auto played = Battle().BattleCard(CardPlayer::Cat);
    // The presses go round three card places and the skip button until the label no longer says 20
    // rounds, for 8 seconds at most. Meanwhile the card on the table has to stay the one that the
    // tap chose.
    for (int i = 0; Rounds() == "剩余20回合" && i < 200; ++i) {
        Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld(cards[i % 4]));
        Advance(0.02);
        Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld(cards[i % 4]));
        Advance(0.02);
        EXPECT_EQ(Battle().BattleCard(CardPlayer::Cat), played);
    }
    Settle();
    // One round less and not two: no press has skipped or played another. One card went and one
    // was dealt, so the size is the same.
    EXPECT_EQ(Rounds(), "剩余19回合");
    EXPECT_EQ(Hand().size(), before.size());
    ExpectTrueHands();
}

TEST_F(CardScreen, TwoRestlessFingersLeaveTheHandsTrue) {
    Fight();
    Pointer::SetMultiTouch(true);
    bool down[2] = {};
    for (int i = 0; i < 1500 && Battle().Enemy(); ++i) {
        const int finger = Random::Range(0, 2);
        const Vec2 at{Random::Range(-450.0f, 450.0f), Random::Range(0, 2) ? -208 : Random::Range(-250.0f, 200.0f)};
        auto kind = PointerEvent::Kind::Drag;
        // One time in four the finger changes between down and up. The exchange flips the flag and
        // returns the old one, which tells which of the two it is. Otherwise the finger moves,
        // even if it isn't down.
        if (!Random::Range(0, 4)) kind = std::exchange(down[finger], !down[finger]) ? PointerEvent::Kind::Up : PointerEvent::Kind::Down;
        Pointer::Feed(finger, kind, Screen::FromWorld(at));
        Advance(0.02);
        if (i % 50 || !Battle().CanChoose()) continue;
        // Hands can be compared only at rest, so fingers that are down are lifted first. Letting
        // go may itself play a card, hence the second look at CanChoose() after the wait.
        for (int one = 0; one < 2; ++one)
            if (std::exchange(down[one], false)) Pointer::Feed(one, PointerEvent::Kind::Up, Screen::FromWorld({0, 250}));
        Advance(0.5);
        if (Battle().CanChoose()) ExpectTrueHands();
        if (HasFatalFailure()) return;
    }
    Pointer::SetMultiTouch(false);
}

TEST_F(CardScreen, EachOfFourteenCardsCanBeTapped) {
    Fight();
    // The first five cards are repeated until there are fourteen: size 5 copies card 0, size 13
    // copies card 3. The panel is told by ShowChoice below.
    auto& hand = const_cast<CardHand&>(Battle().HandOf(CardPlayer::Cat));  // as skills fill it
    while (hand.cards.size() < 14) hand.cards.push_back(hand.cards[hand.cards.size() % 5]);
    panel->ShowChoice(nullptr);
    Advance(8);
    Drag(5, {{0, 60}});                                    // and put back
    Advance(0.5);
    Picture("fourteen cards");
    const auto& row = panel->Need<MyCardGroupLayout>("MyCards");
    // Neighbours overlap, and of a covered card only a strip on the left is free. A card 100 wide
    // with a spread of 0.5 shows 50, so the finger goes 25 to the left of its middle, which is the
    // middle of that strip.
    const float half = row.OneBlockSize.x / 2, seen = half * 2 * row.Spread();
    for (const auto& card : panel->CatCards()) {
        const Vec2 at = card->WorldPosition() + Vec2{seen / 2 - half, 0};
        // What is hit may be a part of a card. The climb ends at the child of the row, or at null
        // where no card was hit.
        GameObject* hit = Pointer::ObjectUnder(at);
        while (hit && hit->Parent() != &row.Object()) hit = hit->Parent();
        EXPECT_EQ(hit, card.Get()) << at.x;
        EXPECT_LT(std::abs(at.x), Screen::CanvasSize().x / 2 - seen / 2);
    }
}

TEST_F(CardScreen, TheTutorialTakesOnlyWhatItAsksFor) {
    Fight({1, 3, std::vector<int>{1, 2, 3}, 1});
    for (const ACard& card : Hand()) EXPECT_EQ(card.Id(), "2_1");
    QEventSystem::GetInstance().Send(ClientMessageConst::CardGameDragTutorial, Json::object({{"arg", 4}}));
    // In an ordinary fight a lift of 110 already plays the card, so it is the tutorial that holds
    // this one back.
    Drag(0, {{0, 120}});
    Advance(0.5);
    EXPECT_TRUE(Battle().CanChoose()) << "it wants two of them joined";
    Tap("CardPanel/MyCards/CatsCard");
    EXPECT_TRUE(Battle().CanChoose()) << "a tap joins none";
    Drag(0, {{95, 0}, {0, 150}});
    EXPECT_FALSE(Battle().CanChoose());
    Settle();
    // Two cards became one and no round has ended, so nothing was dealt: 5 - 2 + 1.
    EXPECT_EQ(Hand().size(), 4u);
}

TEST_F(CardScreen, ALiftedCardIsPlayedAndALowOneReturns) {
    Fight();
    const Vec2 place = Card(1).WorldPosition();
    // The height that plays a card lies between this 95 and the 110 below.
    Drag(1, {{0, 95}});
    Advance(0.5);
    EXPECT_TRUE(Battle().CanChoose());
    EXPECT_NEAR((Card(1).WorldPosition() - place).Length(), 0, 0.1f);
    const ACard card = Hand()[1];
    Drag(1, {{0, 110}});
    EXPECT_FALSE(Battle().CanChoose());
    EXPECT_EQ(Battle().BattleCard(CardPlayer::Cat), card);
    Settle();
    // From here on a tap slips a little before it lifts. It has to count as a tap, not as a drag
    // that stayed too low.
    Steps::hand = {0.4, {14, 6}};
    Tap("CardPanel/MyCards/CatsCard");
    EXPECT_FALSE(Battle().CanChoose()) << "a finger that only slips has tapped it";
}

TEST_F(CardScreen, EqualSinglesAreGatheredOnTheWay) {
    Fight();
    int first = 0, second = 0;
    // Five cards of three kinds hold an equal pair. The last pair found has no equal card between
    // its two, so the card dragged from first meets second before any other partner. As first lies
    // to the left, the distance is positive.
    for (int i = 0; i < 5; ++i)
        for (int j = i + 1; j < 5; ++j)
            if (Hand()[i] == Hand()[j]) first = i, second = j;
    const ACard made = Hand()[first].Doubled();
    const float between = Card(second).WorldPosition().x - Card(first).WorldPosition().x;
    Drag(first, {{between, 0}, {-between, 0}});            // there and back: let go again
    Advance(0.5);
    EXPECT_EQ(Hand().size(), 5u);
    // Ten short of the middle is near enough to gather. Lifting then joins the two instead of
    // playing them, which is why the round count stays at 20.
    Drag(first, {{between - 10, 0}, {0, 150}});
    Settle();
    EXPECT_EQ(Hand().size(), 4u);
    EXPECT_EQ(Hand().back(), made);
    EXPECT_EQ(Rounds(), "剩余20回合");
    ExpectTrueHands();
}

TEST_F(CardScreen, ASkillTakesTheCardsThatItWants) {
    Fight();
    const auto& skills = Battle().Skills().GetSkillCats();
    ASSERT_EQ(skills.size(), 3u);
    const auto drop = [&](int card, int seat) {
        // The card rises to the seat's height first and goes sideways afterwards, so it doesn't
        // sweep along the row, where it could gather an equal single.
        const Vec2 way = panel->Need("SkillBoard/" + std::to_string(seat)).WorldPosition() - Vec2{0, 66} - Card(card).WorldPosition();
        Drag(card, {{0, way.y}, {way.x, 0}});
    };
    int wanted = -1, other = -1, seat = 0;                 // the first two cats want a card of one kind
    for (int i = 0; i < 5; ++i)
        for (const auto& own : skills)
            if (own.seat < 3 && Battle().Skills().CheckActiveReqValid(own.cat, Hand()[i])) wanted = i, seat = own.seat;
    if (wanted < 0) GTEST_SKIP() << "five papers";
    for (int i = 0; i < 5; ++i)
        if (Hand()[i].type != Hand()[wanted].type) other = i;
    // A refused card returns to its place, so wanted still names the same card. The wait matters,
    // since the next drop measures its way from where the card lies.
    drop(other, seat);
    Advance(0.5);
    EXPECT_EQ(Hand().size(), 5u) << "it doesn't want that one";
    drop(wanted, seat);
    EXPECT_FALSE(Battle().CanChoose());
    Settle();
    EXPECT_EQ(Hand().size(), 5u) << "one fed, one given";
    EXPECT_EQ(Hand().back().subType, CardSubType::Double);
    EXPECT_FALSE(panel->Need("SkillBoard/" + std::to_string(seat)).ActiveSelf()) << "used up for this round";
    ExpectTrueHands();
}

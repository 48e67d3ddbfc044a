// Fights with cards: who wins, what enemies choose, what skills do, and that each fight has its end.
#include <gtest/gtest.h>

#include <algorithm>

#include "support/CardPlay.h"

namespace {
constexpr auto Cat = CardPlayer::Cat, Enemy = CardPlayer::Enemy;

// An id takes three characters and one more parts it from the next, so the text is read in steps
// of four: "1_1 2_2" is cut at 0 and at 4. An id of another length would shift all that follow it.
// Empty text makes an empty hand.
std::vector<ACard> Hand(const std::string& ids) {          // "1_1 2_2"
    std::vector<ACard> cards;
    for (std::size_t at = 0; at < ids.size(); at += 4) cards.emplace_back(ids.substr(at, 3));
    return cards;
}
int PlaceOf(const CardPlay& play, const std::string& wanted) {  // in the cats' hand; -1: none
    return CardHands::GetAValidCard(ACard(wanted), play.battle.HandOf(Cat).cards).value_or(-1);
}
// A fight that begins with such a card in the cats' hand.
void StartWith(CardPlay& play, const std::string& wanted) {
    // Cards are dealt by chance, so fights are begun anew until one has the wanted card. Whatever
    // the fight needs, such as its skills, has to be set before this call.
    do play.Start();
    while (PlaceOf(play, wanted) < 0);
}
}  // namespace

TEST(CardBattle, ACardBeatsAnother) {
    // The first digit is the kind, the second tells a single (1) from a double (2). Kinds beat
    // each other in a ring: 1 beats 3, 3 beats 2, 2 beats 1. The kind decides first, so 2_1 wins
    // against the double 1_2; only between equal kinds does the double win.
    const struct {
        const char *cat, *enemy;
        AdvCardGameEnd result;
    } cases[] = {{"2_1", "1_2", AdvCardGameEnd::Win},  {"3_1", "2_1", AdvCardGameEnd::Win}, {"1_1", "3_2", AdvCardGameEnd::Win},  {"2_2", "3_1", AdvCardGameEnd::Fail},
                 {"1_1", "2_1", AdvCardGameEnd::Fail}, {"2_2", "2_1", AdvCardGameEnd::Win}, {"2_1", "2_2", AdvCardGameEnd::Fail}, {"3_1", "3_1", AdvCardGameEnd::Pull},
                 {"13", "1_1", AdvCardGameEnd::Fail},  {"", "1_1", AdvCardGameEnd::Fail},   {"1_1", "", AdvCardGameEnd::Win},     {"", "", AdvCardGameEnd::Pull}};
    // Empty text stands for playing no card, which loses to a card and draws with another empty
    // one. "13" does go through ACard and still loses to 1_1.
    const auto read = [](const std::string& id) { return id.empty() ? std::optional<ACard>() : ACard(id); };
    for (const auto& one : cases) EXPECT_EQ(CardGameManager::Decide(read(one.cat), read(one.enemy)), one.result) << one.cat << " against " << one.enemy;
}

TEST(CardBattle, EachEnemyHasItsWayToChoose) {
    // What is expected is a place in mine. Against two rocks and a paper, BeatTheMost takes the
    // paper at 1 and BeatTheLeast the scissors at 0, which beat the lone paper. RepeatedFirst goes
    // by how often a kind is held and not by doubles: in 2_1 3_1 3_2 kind 3 comes twice, first at
    // 1.
    const struct {
        AIEnum strategy;
        const char *mine, *cats;
        int expected;
    } cases[] = {{AIEnum::BeatTheMost, "1_1 3_1 2_2", "2_1 2_1 3_1", 1},
                 {AIEnum::BeatTheMost, "2_2 2_1 1_1", "2_1 3_1", 0},       // no paper: its double equals a rock at least
                 {AIEnum::BeatTheMost, "3_1 1_2 1_1", "", 2},
                 {AIEnum::BeatTheLeast, "1_1 3_1 2_2", "2_1 2_1 3_1", 0},
                 {AIEnum::MyMost, "3_1 2_1 3_1", "", 0},
                 {AIEnum::MyLeast, "3_1 2_1 3_1", "", 1},
                 {AIEnum::SingleFirst, "3_1 2_1 3_1", "", 1},
                 {AIEnum::RepeatedFirst, "2_1 3_1 3_2", "", 1},
                 {AIEnum::Positive, "3_1 2_1 1_1", "", 0},
                 {AIEnum::Reverse, "3_1 2_1 1_1", "", 2},
                 {AIEnum::FavoriteGoseFirst_S, "3_1 1_2 1_1", "", 1},
                 {AIEnum::FavoriteGoseFirst_R, "3_1 1_2 2_1", "", 2},
                 {AIEnum::FavoriteGoseFirst_P, "1_1 3_2 3_1", "", 1}};
    for (const auto& one : cases)
        EXPECT_EQ(AIManager().FindACard(one.strategy, Hand(one.mine), Hand(one.cats)), one.expected) << static_cast<int>(one.strategy) << " with " << one.mine;

    AIManager round;                                       // these two go on where they were
    const auto next = [&](AIEnum strategy, const char* cards) { return round.FindACard(strategy, Hand(cards), {}); };
    // The same hand is asked twice and gives first the rock, then the scissors, because round
    // remembers how far it has gone. These calls can't be reordered or given managers of their
    // own.
    EXPECT_EQ(next(AIEnum::InMainTypeOrder_R, "3_1 1_1 2_1"), 2);
    EXPECT_EQ(next(AIEnum::InMainTypeOrder_R, "3_1 1_1 2_1"), 1);
    EXPECT_EQ(next(AIEnum::InMainTypeOrder_P, "3_1 1_1"), 0);
    EXPECT_EQ(next(AIEnum::InMainTypeOrder_P, "3_1 1_1"), 1);
    for (int strategy = 0; strategy <= 15; ++strategy) EXPECT_EQ(round.FindACard(static_cast<AIEnum>(strategy), {}, Hand("1_1")), -1) << strategy;
}

TEST(CardBattle, NobodyIsDealtTheSameSingleAgainAndAgain) {
    CardHands hands;
    // Hands this long make a run of three all but certain, so the check below can ask for exactly
    // three and not merely for three at most.
    hands.Start(2000, 2000);
    for (const CardPlayer side : {Cat, Enemy}) {
        hands.Refill(side);
        int run = 0, longest = 0;
        const auto& cards = hands.Of(side).cards;
        for (std::size_t i = 1; i < cards.size(); ++i) {
            // This counts the equal singles before the card, so a run is one longer: 2_1 2_1 2_1
            // 3_1 gives 1, 2, 0 and a longest of 3. A double sets it back to 0.
            run = cards[i] == cards[i - 1] && cards[i].subType == CardSubType::Single ? run + 1 : 0;
            longest = std::max(longest, run + 1);
        }
        EXPECT_EQ(longest, 3);
    }
}

TEST(CardBattle, ADoubleIsMadeOfTwoEqualSingles) {
    CardPlay play;
    play.Start();
    const auto& hand = play.battle.HandOf(Cat).cards;      // five cards of three kinds: two are equal
    std::vector<int> pair, others;
    for (int i = 0; i < 5; ++i)
        for (int j = i + 1; j < 5; ++j) (hand[i] == hand[j] ? pair : others) = {i, j};
    // Worked out before the join, since hand refers to the living hand, where the places in pair
    // mean other cards once two have gone.
    const ACard made = hand[pair[0]].Doubled();
    // Refused are two unequal cards, one card named twice, and place 5 in a hand that ends at 4. A
    // refusal must leave the hand as it was, or pair would no longer fit.
    EXPECT_FALSE(play.battle.UseComboCard(others));
    EXPECT_FALSE(play.battle.UseComboCard({pair[0], pair[0]}));
    EXPECT_FALSE(play.battle.UseComboCard({pair[0], 5}));
    EXPECT_TRUE(play.battle.UseComboCard(pair));
    EXPECT_EQ(hand.size(), 4u);
    EXPECT_EQ(hand.back(), made);
    EXPECT_EQ(play.rounds, 0);
}

TEST(CardBattle, AFedSkillActsAndTheRoundGoesOn) {
    CardPlay play;
    // The first number is the one that UseCardOnSkill is given, the second allows one use a round.
    // Tests that give 0 there feed the same skill several times in one round.
    play.Teach(1, 1, {CardSkillActiveType::ConsumeCard, {"1_0"}}, {CardSkillPerformType::GetCard, {"2_2", "3_2"}, false});
    StartWith(play, "1_1");
    // This is -1 when no rock was dealt, and the skill has to refuse that place too. A refusal
    // uses nothing up: the scissors are still taken afterwards.
    const int rock = PlaceOf(play, "2_1");
    EXPECT_FALSE(play.battle.UseCardOnSkill(rock, 1));
    EXPECT_TRUE(play.battle.UseCardOnSkill(PlaceOf(play, "1_1"), 1));
    // Both sides get the two cards: the cats have 5 - 1 + 2, the enemy 4 + 2.
    EXPECT_EQ(play.battle.HandOf(Cat).cards.size(), 6u);
    EXPECT_EQ(play.battle.HandOf(Enemy).cards.size(), 6u);
    EXPECT_EQ(play.rounds, 0);
    if (const int second = PlaceOf(play, "1_1"); second >= 0) EXPECT_FALSE(play.battle.UseCardOnSkill(second, 1)) << "only once a round";
    play.battle.UseSkip();
    EXPECT_EQ(play.rounds, 1);
    EXPECT_EQ(play.battle.HandOf(Cat).cards.size(), 6u) << "what is over the limit stays";
    EXPECT_EQ(play.battle.Skills().GetCatCardSkill(1)->left, 1);
}

TEST(CardBattle, ASkillThatBeatsTheEnemyEndsTheFightOnce) {
    CardPlay play;
    play.Teach(2, 0, {CardSkillActiveType::CumulateCard, {"0_0"}, 2}, {CardSkillPerformType::Attack, {}, false, 60});
    play.Start();
    // Two cards make one attack. After the third there has been one attack of 60 and one card is
    // saved up; the fourth brings the second attack, which ends the fight.
    for (int card = 0; card < 3; ++card) EXPECT_TRUE(play.battle.UseCardOnSkill(0, 2));
    EXPECT_EQ(play.attacks.size(), 1u);
    EXPECT_TRUE(play.battle.CanChoose());
    EXPECT_TRUE(play.battle.UseCardOnSkill(0, 2));
    EXPECT_EQ(play.battle.GetStatusEnum(), CardGameManager::GameState::GameOver);
    EXPECT_FALSE(play.battle.UseSkip());
    EXPECT_EQ(play.rounds, 0);
}

TEST(CardBattle, SkillsMoveCards) {
    const struct {
        SkillPerformRef effect;
        std::size_t cats, enemys, catsNextRound;           // of five and four, one fed
    } cases[] = {{{CardSkillPerformType::RobCard, {}}, 5, 3, 5},
                 {{CardSkillPerformType::EnemyLoseCard, {"0_0"}}, 4, 3, 5},
                 {{CardSkillPerformType::EnemyRefreshCard, {}}, 4, 4, 5},
                 {{CardSkillPerformType::ClearBothCard, {}}, 5, 4, 5},
                 {{CardSkillPerformType::AddMoreCard, {}, false, 2}, 4, 4, 7}};
    // Feeding leaves the cats four cards. RobCard makes them five with one of the enemy's,
    // ClearBothCard fills both hands at once, and AddMoreCard shows only in the next round, as 5 +
    // 2.
    for (const auto& one : cases) {
        CardPlay play;
        play.Teach(1, 1, {CardSkillActiveType::ConsumeCard, {"0_0"}}, one.effect);
        play.Start();
        play.battle.UseCardOnSkill(0, 1);
        EXPECT_EQ(play.battle.HandOf(Cat).cards.size(), one.cats) << static_cast<int>(one.effect.type);
        EXPECT_EQ(play.battle.HandOf(Enemy).cards.size(), one.enemys) << static_cast<int>(one.effect.type);
        play.battle.UseSkip();
        EXPECT_EQ(play.battle.HandOf(Cat).cards.size(), one.catsNextRound) << static_cast<int>(one.effect.type);
    }
}

TEST(CardBattle, WhoHasNoCardLeftPlaysNone) {
    CardPlay play;
    play.enemyCards = 1;
    play.Teach(1, 0, {CardSkillActiveType::ConsumeCard, {"0_0"}}, {CardSkillPerformType::EnemyLoseCard, {"0_0"}});
    play.Start();
    play.battle.UseCardOnSkill(0, 1);
    play.battle.UseCardOnSkill(0, 1);                      // misses, and the cats choose again
    EXPECT_TRUE(play.battle.HandOf(Enemy).cards.empty());
    play.battle.UseCard(0);
    EXPECT_EQ(play.results, std::vector{AdvCardGameEnd::Win});
    // The new round has dealt again. The first card takes the enemy's only one, the next ones
    // miss, and with the fifth neither side has a card, so the round is a draw.
    for (int card = 0; card < 5; ++card) play.battle.UseCardOnSkill(0, 1);  // the cats' last one ends the round
    EXPECT_EQ(play.results.back(), AdvCardGameEnd::Pull);
}

TEST(CardBattle, EveryFightEnds) {
    for (int strategy = 0; strategy <= 15; ++strategy) {   // unknown ones, too
        CardPlay play(strategy);
        play.TeachAll();
        for (int fight = 0; fight < 50; ++fight) ASSERT_EQ(play.PlayAtRandom(), "") << "strategy " << strategy;
    }
}

/*
 * Tests the rules of an adventure by stepping its parts directly. Begin writes map, part and team
 * into AdvManager, lets it load its data and prepares an AdvGameManager with it; GoUntil then
 * calls Go with a fixed frame until a condition holds or the run is over. One manager serves all
 * the runs of a test, so Prepare has to bring it back to a fresh start. The waves of small animals
 * are tested without a run and at two frame lengths, and the skills and their cards through direct
 * calls.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/Random.h"
#include "game/adventure/AdvGameManager.h"
#include "game/adventure/SkillManager.h"
#include "game/cats/PlayerCatsData.h"
#include "support/ServerGame.h"

// The rules of a run, without a screen.
class AdventureTest : public ServerGame {
protected:
    AdvManager data;
    Ref<GameObject> holder;

    void SetUp() override {
        account = "month";
        ServerGame::SetUp();
        Login();
        holder = &GameObject::Create("Run", nullptr);
    }
    // The choice travels through static members, so they have to be set before InitData. The
    // manager is added at the first call and prepared again at later ones, which keeps a single
    // one on the holder.
    AdvGameManager& Begin(int map, int part, AdvManager::Team team = {1, 2, 3}) {
        AdvManager::ChoosenMapId = map;
        AdvManager::ChoosenPartId = part;
        AdvManager::TeamMembers = team;
        data.InitData();
        if (!run) run = &holder->Add<AdvGameManager>();
        run->Prepare(data);
        return *run;
    }
    // Until something is there, in frames of that length; false: it has never come.
    template <class Condition>
    bool GoUntil(float frame, Condition condition) {
        // The condition comes before Go, so one that already holds costs no frame. It is asked a
        // last time after the loop, because the run may have ended in the very step that made it
        // true.
        for (int i = 0; i < 20000 && !run->IsOver(); ++i) {
            if (condition()) return true;
            run->Go(frame);
        }
        return condition();
    }
    // Null until the first Begin; afterwards it points to the component on holder.
    AdvGameManager* run = nullptr;
};

TEST_F(AdventureTest, EveryPartIsPlayedToItsEnd) {
    int won = 0;
    for (int map = 1; map <= 3; ++map)
        for (int part = 1; part <= 3; ++part)
            for (unsigned seed = 0; seed < 20; ++seed) {
                // Seeded before Begin, so that the preparation is repeatable too and a failure can
                // be replayed from the map, part and number in its message.
                Random::Seed(seed);
                Begin(map, part);
                // Odd seeds go in coarse frames and even ones in fine frames, so the end must be
                // reached with both.
                EXPECT_TRUE(GoUntil(seed % 2 ? 0.2f : 1 / 60.0f, [&] { return run->IsOver(); })) << map << "_" << part << ", chance " << seed;
                EXPECT_EQ(run->IsGameWin(), run->CurEnergy() > 0);
                won += run->IsGameWin();
            }
    // Three maps, three parts and 20 seeds make 180 runs, so more than half have to be won.
    EXPECT_GT(won, 90) << "a grown team gets home from most of them";
}

TEST_F(AdventureTest, WithoutEnergyItIsOverAtOnce) {
    Begin(1, 1, {0, 0, 0});
    EXPECT_TRUE(GoUntil(1 / 60.0f, [&] { return run->IsOver(); }));
    EXPECT_FALSE(run->IsGameWin());
    // The run ends before the first unit is walked.
    EXPECT_EQ(run->CurUnit(), 0);
}

TEST_F(AdventureTest, NothingMovesOrHurtsInAPause) {
    Begin(1, 1);
    ASSERT_TRUE(GoUntil(0.2f, [&] { return run->Animals().All().size() > 1; }));
    const int energy = run->CurEnergy();
    const float x = run->Animals().All().front().x;
    Lock::Hold board = run->Pause(), bag = run->Pause();           // the run goes on when both are closed
    // In the first round both holds are in place, in the second the bag's alone, and the run must
    // stand still in both. After that the same Go moves the animal again, to a smaller x.
    for (Lock::Hold* hold : {&board, &bag}) {
        for (int i = 0; i < 100; ++i) run->Go(0.2f);
        EXPECT_EQ(run->Animals().All().front().x, x);
        EXPECT_EQ(run->CurEnergy(), energy);
        hold->reset();
    }
    run->Go(0.2f);
    EXPECT_LT(run->Animals().All().front().x, x);
}

TEST_F(AdventureTest, WhoeverIsOnTheRoadStaysBehindWhenTheCatsArrive) {
    Begin(1, 1);
    ASSERT_TRUE(GoUntil(0.1f, [&] { return run->Animals().All().size() > 1; }));
    // One more than there are obstacles, so that the cats get past the last of them to the end
    // while animals are still on the road.
    run->FastThrough(run->ObsTotalAmount() + 1);
    ASSERT_TRUE(GoUntil(0.1f, [&] { return run->IsOver(); }));
    const int energy = run->CurEnergy();
    // Twelve more seconds after the end: Go still has to clear the road, but without costing
    // energy.
    for (int i = 0; i < 60; ++i) run->Go(0.2f);
    EXPECT_TRUE(run->Animals().All().empty());
    EXPECT_EQ(run->CurEnergy(), energy) << "a mouse that comes too late hurts nobody";
}

// A wave, and the player's finger.
class SmallAnimalsTest : public testing::TestWithParam<float> {
protected:
    MiniEnemiesSpawn animals;
    int hits = 0;
    void SetUp() override {
        // Stands in for the run, which isn't there: a hit is counted instead of taking energy.
        animals.hurt = [this] { ++hits; };
    }
    // Looks before it steps, so an enemy already in that state is found at once. With several of a
    // kind it gives the first in the list. The pointer leads into the wave, so callers take the
    // key or life from it before the next step.
    const MiniEnemy* Wait(int id, MiniEnemy::State state) {
        for (int i = 0; i < 5000; ++i, animals.Go(GetParam(), AdvGameManager::GroundSpeed))
            for (const MiniEnemy& enemy : animals.All())
                if (enemy.id == id && enemy.state == state) return &enemy;
        ADD_FAILURE() << "no " << id << " in state " << static_cast<int>(state);
        return nullptr;
    }
    void WaitUntilAllAreGone() {
        for (int i = 0; i < 5000 && !animals.All().empty(); ++i) animals.Go(GetParam(), AdvGameManager::GroundSpeed);
        EXPECT_TRUE(animals.All().empty());
    }
};
// The rules must come out the same in fine and in coarse frames.
INSTANTIATE_TEST_SUITE_P(Frames, SmallAnimalsTest, testing::Values(1 / 60.0f, 0.2f));

TEST_P(SmallAnimalsTest, EachMouseHurtsOnceUnlessItIsChasedAway) {
    // Of these four, mouse 2 goes after one click and the equipped one after two. The other two
    // are left alone and make the two hits.
    animals.ActiveSpawn({2, MiniEnemy::EquipedMouse, MiniEnemy::SinMouse, 1});
    animals.Click(Wait(2, MiniEnemy::State::Coming)->key);
    // The key is kept so that both clicks go to the same mouse.
    const int equiped = Wait(MiniEnemy::EquipedMouse, MiniEnemy::State::Coming)->key;
    animals.Click(equiped);                                        // it only loses its pan
    EXPECT_EQ(Wait(MiniEnemy::EquipedMouse, MiniEnemy::State::Coming)->life, 1);
    animals.Click(equiped);
    // Makes sure that mouse 1 has come, since the list could be empty for a moment before it does.
    Wait(1, MiniEnemy::State::Coming);
    WaitUntilAllAreGone();
    EXPECT_EQ(hits, 2);
}

TEST_P(SmallAnimalsTest, GophersThrowStonesUnlessTappedAndBombsAreLeftAlone) {
    // The tapped stone gopher does nothing, the tapped bomb hurts once, the bomb left alone
    // doesn't, and the second stone gopher throws: two hits in the end.
    animals.ActiveSpawn({MiniEnemy::StoneGopher, MiniEnemy::BoomerGopher, MiniEnemy::BoomerGopher, MiniEnemy::StoneGopher});
    animals.Click(Wait(MiniEnemy::StoneGopher, MiniEnemy::State::Waiting)->key);
    EXPECT_EQ(hits, 0);
    animals.Click(Wait(MiniEnemy::BoomerGopher, MiniEnemy::State::Waiting)->key);
    EXPECT_EQ(hits, 1);
    Wait(MiniEnemy::StoneGopher, MiniEnemy::State::Throwing);
    WaitUntilAllAreGone();
    EXPECT_EQ(hits, 2);
}

TEST_F(AdventureTest, AFullBagStillTakesWhatItHolds) {
    Begin(1, 1);
    for (int i = 1; i <= AdvGameManager::BagSize; ++i) EXPECT_TRUE(run->PickUp("4_" + std::to_string(i)));
    // With BagSize different things inside there is no place for a new kind, but 4_1 has its place
    // already and grows to 2.
    EXPECT_FALSE(run->PickUp("5_1"));
    EXPECT_TRUE(run->PickUp("4_1"));
    EXPECT_EQ(run->Bag().front().count, 2);
    // These take no place in the bag and are accepted although it is full. The second 3_1 is
    // accepted too, but the total stays at 1.
    for (const char* noBox : {"2_1", "2_2", "2_3", "3_1", "3_1", "12"}) EXPECT_TRUE(run->PickUp(noBox)) << noBox;
    EXPECT_GT(run->MoneyCount, 0);
    EXPECT_EQ(run->GoldCount, 2);
    EXPECT_EQ(run->BagItemTotalAmount().At("3_1"), 1);
}

TEST_F(AdventureTest, ATreasureIsBrokenByTapsAndAFateCardIsDecidedOnce) {
    int events = 0, treasures = 0;
    // Several seeds, so that both treasures and fate cards turn up; the last two checks make sure
    // they did.
    for (unsigned seed = 0; seed < 6; ++seed) {
        Random::Seed(seed);
        Begin(1, 2);
        while (!run->IsOver()) {
            ObsBehave* obstacle = run->GetCurrentObsBehave();
            if (obstacle && obstacle->CanBeClick() && obstacle->Type() == RoundEnemyRef::Treasure) {
                obstacle->OnClick(30);
                treasures += obstacle->IsDead();
            }
            if (auto* event = dynamic_cast<EventBehave*>(obstacle)) {
                ++events;
                const int before = run->CurEnergy(), money = run->MoneyCount + run->GoldCount;
                // The first choice changes the energy and hands out the awards. The second must
                // give the same ending and change nothing more.
                const auto ending = event->ChooseCard();
                EXPECT_EQ(run->CurEnergy(), before + event->EnergyChange());
                EXPECT_EQ(event->ChooseCard(), ending);
                EXPECT_EQ(run->CurEnergy(), before + event->EnergyChange());
                // Money and gold are compared as one sum: with 120 before and an award of 8 there
                // must be 128. Other awards are looked up in the bag.
                int shown = 0;
                for (const AdvEventAward& award : event->Awards())
                    if (award.type == ItemType::Money) shown += award.amount;
                    else EXPECT_EQ(run->BagItemTotalAmount().At(award.id), award.amount);
                EXPECT_EQ(run->MoneyCount + run->GoldCount, money + shown);
                // Closes the event, so that the run can go on and the card isn't met again in the
                // next frame.
                event->BattleEnd();
            }
            run->Go(0.1f);
        }
    }
    EXPECT_GT(events, 0);
    EXPECT_GT(treasures, 0);
}

TEST_F(AdventureTest, AFateCardShowsOnlyWhatTheBagHasTaken) {
    Begin(1, 1);
    // Fills the bag with other things, so that 4_1 finds no place while the money needs none.
    for (int i = 1; i <= AdvGameManager::BagSize; ++i) run->PickUp("16_" + std::to_string(i));
    AdvEventData data;
    data.awards = {{ItemType::FoodMat, "4_1", 2}, {ItemType::Money, "2_1", 8}};
    // A choice is final, so a bad ending calls for a new event. The exact 8 below also means that
    // the bad tries gave no money.
    for (;;) {
        EventBehave event(*run, data);
        if (event.ChooseCard() == EventBehave::Ending::Bad) continue;
        ASSERT_EQ(event.Awards().size(), 1u);
        EXPECT_EQ(event.Awards().front().id, "2_1");
        EXPECT_EQ(run->MoneyCount, 8);
        return;
    }
}

TEST_F(AdventureTest, SmallAnimalsThatDontFitStayAtHome) {
    LevelSetting crowd;
    // The waves are held to MaxRounds however many animals are asked for. {1, 4} alone makes no
    // gopher wave, while {6, 2} beside {1, 14} makes one.
    crowd.TinyEnemies = {{1, 13}, {6, 13}};
    EXPECT_LE(crowd.GopherWaves(), LevelSetting::MaxRounds);
    crowd.TinyEnemies = {{1, 4}};
    EXPECT_EQ(crowd.GopherWaves(), 0);
    crowd.TinyEnemies = {{1, 14}, {6, 2}};
    EXPECT_EQ(crowd.GopherWaves(), 1);
}

TEST_F(AdventureTest, SkillsGrowInChainsAndDontAddUpOnAnAdventure) {
    // Writes the skills as base and level. The numbers below fit one level per 100 points and five
    // levels to a skill: 750 fills skill 3 and is 250 into skill 4, hence 4:3. The chain stays at
    // 4:5 for 1234, and below zero there is no skill.
    const auto levels = [](int requirement) {
        std::string text;
        for (const SkillInstance& skill : SkillManager::LoadAdvSkillData(requirement, 3, 1)) text += std::to_string(skill._SkillBaseId) + ":" + std::to_string(skill._Lv) + " ";
        return text;
    };
    EXPECT_EQ(levels(0), "3:1 ");
    EXPECT_EQ(levels(499), "3:5 ");
    EXPECT_EQ(levels(750), "3:5 4:3 ");
    EXPECT_EQ(levels(1234), "3:5 4:5 ");
    EXPECT_EQ(levels(-100), "");
    SkillManager& skills = SkillManager::GetInstance();
    skills.LoadAllValidSkillData(SkillLimit::OnlyAdventure, {1, 9, 0});  // both walk softly
    EXPECT_EQ(skills.GetValidSkillDataWithSkillActiveType(SkillActiveType::None).front()._HostCatId, 1);
    EXPECT_EQ(skills.GetValidSkillDataWithSkillActiveType(SkillActiveType::CardSkill).size(), 2u);  // each its own
    // Set before loading, as the skills depend on the cat's closeness. One cat now has two stages
    // of the same skill, and GetNumber must give the higher one, not their sum.
    Data<PlayerCatsData>().AllCatsData.at(1).closenessLv = 9;
    skills.LoadAllValidSkillData(SkillLimit::OnlyAdventure, {1, 0, 0});
    const auto stages = skills.GetValidSkillDataWithSkillActiveType(SkillActiveType::None);
    ASSERT_GT(SkillManager::GetSkillNumber(stages.at(1)), SkillManager::GetSkillNumber(stages.at(0)));
    EXPECT_EQ(skills.GetNumber(SkillActiveType::None, SkillManager::GetSkillBase(stages[0]._SkillBaseId)->_SkillType), SkillManager::GetSkillNumber(stages[1]));
    // Loading replaces the earlier list, and outside an adventure these skills don't count.
    skills.LoadAllValidSkillData(SkillLimit::Other, {1, 9, 0});
    EXPECT_TRUE(skills.GetValidSkillDataWithSkillActiveType(SkillActiveType::None).empty());
}

TEST(CardSkillTest, IsFedWithTheCardsItWants) {
    using enum SkillActiveInstanceState;
    const struct {
        // A 0 in the wanted card leaves that half open: 1_0 takes 1_2 but not 2_2, and 0_2 takes
        // 3_2 but not 3_1.
        const char *wanted, *card;
        bool fits;
    } cards[] = {{"0_0", "3_1", true}, {"1_0", "1_2", true}, {"1_0", "2_2", false}, {"0_2", "3_2", true}, {"0_2", "3_1", false}, {"1_2", "1_2", true}, {"1_2", "1_1", false}};
    for (const auto& [wanted, card, fits] : cards) EXPECT_EQ(SkillActiveInstance::CheckCardValid(wanted, card), fits) << wanted << " " << card;

    const SkillActiveRef two{CardSkillActiveType::ConsumeCard, {"1_0", "1_2"}, 0};
    const auto pair = SkillActiveInstance::Create(two);
    EXPECT_EQ(pair->RefreshRequirement("1_2"), NotReadyForSkill);  // counts for the first that it fits
    // The first 1_2 was taken for 1_0, so what is left is 1_2 and a 1_1 no longer fits.
    EXPECT_EQ(pair->RefreshRequirement("1_1"), NotValidCard);
    EXPECT_EQ(pair->RefreshRequirement("1_2"), DoSkill);
    EXPECT_TRUE(pair->GetProgress().empty());

    const SkillActiveRef three{CardSkillActiveType::CumulateCard, {"3_0"}, 3};
    const auto count = SkillActiveInstance::Create(three);
    EXPECT_EQ(count->RefreshRequirement("3_1"), NotReadyForSkill);
    EXPECT_EQ(count->RefreshRequirement("2_1"), NotValidCard);
    // The progress is what is still to come: 2 after the first of three. The wrong card in between
    // changes nothing, and after the skill it starts again at 3.
    EXPECT_EQ(count->GetProgress().front(), "2");
    EXPECT_EQ(count->RefreshRequirement("3_2"), NotReadyForSkill);
    EXPECT_EQ(count->RefreshRequirement("3_1"), DoSkill);
    EXPECT_EQ(count->GetProgress().front(), "3");
}

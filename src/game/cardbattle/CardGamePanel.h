// The fight with cards on the screen: both hands, the cards of the round, the skills, the rounds left. It knows no rules: the manager tells it
// what has happened, and goes on when the player has seen it.
//
// The run's screen nests the template Adventure/CardGame/CardPanel and calls InitPanel once; the manager does the rest.
#pragma once
#include <array>
#include <optional>
#include <vector>

#include "engine/Tween.h"
#include "game/cardbattle/CardGameManager.h"

class CardSkillBoard;
class MyCardGroupLayout;

class CardGamePanel : public Component {
public:
    using Done = OwnedCall<>;
    void InitPanel(CardGameManager& manager);
    void RefreshEnergy(int current, int total);              // the team's, by the run, as often as it likes
    void SetStep(int rounds);

    // --- by the manager ---
    void StartFight();
    void EndFight();
    void StartRound(int roundsLeft);
    void LetChoose(bool can);                                // the cards and the skip button can be touched, or not
    void ShowChoice(Done done);                              // the hands, and what is new in them
    void ShowRound(int catCard, int enemyCard, Done done);   // -1: none
    void ShowCombo(const std::vector<int>& cards, const ACard& result, Done done);  // the places of the two, the last first
    void ShowFed(int card, int cat, bool acts, Done done);
    void ShowThrown(std::optional<int> card, Done done);     // out of the enemy's hand
    void ShowRobbed(std::optional<int> card, Done done);     // out of it into the cats'
    void ShowCleared(const std::vector<CardPlayer>& sides, Done done);  // these are dealt anew

    // --- for the finger on the hand ---
    CardGameManager& Manager() const { return *manager_; }
    CardSkillBoard& Board() const;
    const std::vector<Ref<GameObject>>& CatCards() const { return cards_[0]; }    // in the order of the hand
    GameObject& AnimRoot() const { return Need("CardsAnimRoot"); }

private:
    MyCardGroupLayout& Group(CardPlayer side) const;
    std::vector<Ref<GameObject>>& Cards(CardPlayer side) { return cards_[static_cast<std::size_t>(side)]; }
    GameObject* Take(CardPlayer side, int card);             // out of the hand, as it lies
    void Arrange(CardPlayer side);
    GameObject& MakeCard(CardPlayer side, const ACard& card);
    float LoadCards(CardPlayer side);                        // how long it takes to deal what is new
    void Deal(CardPlayer side, int card);
    void Send(Sequence& seq, GameObject* card, CardPlayer side, float at);
    void ShowBattleFieldCards(Done done);
    void OpenChoice(bool isOpen);

    Ref<CardGameManager> manager_;
    std::array<std::vector<Ref<GameObject>>, 2> cards_;
    std::optional<Vec2> dealsFrom_;                          // the skill that gives them
    Sequence glow_, counting_;
    int energy_ = -1;
};

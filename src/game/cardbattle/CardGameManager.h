// A fight with cards, round after round: both sides play one, the better one wins. Here are its rules; it is played to its end without a
// screen, too. With one, each step waits until the player has seen the last.
//
// In each round the cats play a card or skip, which ends it. Before that they may make doubles, and feed cards to their skills.
#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "core/BaseManager.h"
#include "game/adventure/CardFight.h"
#include "game/cardbattle/CardAI.h"
#include "game/cardbattle/CardHands.h"
#include "game/cardbattle/CardSkillManager.h"
#include "lib/OwnedCall.h"

class CardGamePanel;

class CardGameManager : public BaseManager, public CardFight {
public:
    // CheckRound: cards fly or a skill acts, and whatever the player touches changes nothing.
    enum class GameState { InitGame = 0, NewRound = 1, ChooseCard = 2, CheckRound = 3, Result = 4, GameOver = 5 };

    static CardGameManager* Current();                   // the one whose fight goes on; null: nobody fights
    ~CardGameManager() override;
    void InitData() override {}
    void SetPanel(CardGamePanel* panel);
    CardFight& SetCardGameStart(CardFightHost& enemy);
    void NewRound(int roundsLeft) override;
    void ChooseAgain() override;
    void SetCardGameEnd() override;

    AIEnum EnemyAIEnumCode{};                            // how the enemy plays

    // --- what the cats do. False, and nothing happens, unless it is their turn and they have that card ---
    bool UseCard(int card);
    bool UseSkip();
    bool UseComboCard(std::vector<int> cards);           // two equal singles: a double
    bool UseCardOnSkill(int card, int cat);

    GameState GetStatusEnum() const { return _gameState; }
    bool CanChoose() const { return _gameState == GameState::ChooseCard; }
    const CardHand& HandOf(CardPlayer side) const { return hands_.Of(side); }
    AdvCardGameEnd GetRoundResult() const { return _roundResult; }
    const std::optional<ACard>& BattleCard(CardPlayer side) const { return battleCards_[static_cast<int>(side)]; }
    CardSkillManager& Skills() { return skills_; }
    const CardFightHost* Enemy() const { return enemy_; }
    const Life& Fight() const { return fight_; }         // whatever is shown of it belongs to it

    static AdvCardGameEnd Decide(const std::optional<ACard>& cat, const std::optional<ACard>& enemy);

private:
    using Next = std::function<void()>;
    using Show = std::function<void(CardGamePanel&, OwnedCall<>)>;
    void MoveOn(GameState state);
    void Shown(const Show& show, Next next);             // without a screen it goes on at once
    void ChooseCard();
    void PlayRound(int card);                            // -1: the cats play nothing
    void DoCatSkill(int cat);

    Ref<CardGamePanel> panel_;
    CardFightHost* enemy_ = nullptr;
    Life fight_;
    GameState _gameState = GameState::GameOver;
    AdvCardGameEnd _roundResult = AdvCardGameEnd::Pull;
    std::optional<ACard> battleCards_[2];
    CardHands hands_;
    AIManager _aiManager;
    CardSkillManager skills_;
    int moreCards_ = 0;                                  // for the cats, in the next round
};

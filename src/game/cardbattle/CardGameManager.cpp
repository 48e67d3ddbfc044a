/*
 * Runs the fight as a chain of states: a start, then rounds in which the cats choose, both cards
 * are taken and compared, and the host hears the result. The player's moves are accepted only in
 * ChooseCard; each moves on to CheckRound, changes the hands and goes through Shown, whose
 * follow-up leads to the next step. SetCardGameStart must come first, since it sets enemy_, and
 * the host calls NewRound or ChooseAgain to keep the fight going.
 */
#include "game/cardbattle/CardGameManager.h"

#include <algorithm>
#include <utility>

#include "core/ClientMessageConst.h"
#include "core/QEventSystem.h"
#include "game/cardbattle/CardGamePanel.h"

namespace {
CardGameManager* fighting = nullptr;
}

void CardGameManager::SetPanel(CardGamePanel* panel) { panel_ = panel; }

CardGameManager* CardGameManager::Current() { return fighting; }
CardGameManager::~CardGameManager() {
    // Another fight may have taken the pointer since, and then it must stay.
    if (fighting == this) fighting = nullptr;
}
CardFight& CardGameManager::SetCardGameStart(CardFightHost& enemy) {
    fighting = this;
    enemy_ = &enemy;
    EnemyAIEnumCode = static_cast<AIEnum>(enemy.GetCurrentAI());
    fight_.Renew();
    _roundResult = AdvCardGameEnd::Pull;
    moreCards_ = 0;
    for (auto& card : battleCards_) card.reset();
    hands_.isTutorial = enemy.IsTutorial();
    hands_.Start(enemy.GetCatCardLimits(), enemy.GetCardLimits());
    skills_.LoadCurrentSkill(enemy.GetTeam());
    MoveOn(GameState::InitGame);
    if (panel_) panel_->StartFight();
    return *this;
}

void CardGameManager::NewRound(int roundsLeft) {
    if (!enemy_) return;
    MoveOn(GameState::NewRound);
    // Extra cards from skills count once: exchange passes their sum on and leaves 0 for the round
    // after.
    hands_.Refill(CardPlayer::Cat, std::exchange(moreCards_, 0));
    hands_.Refill(CardPlayer::Enemy);
    skills_.ResetLimits();
    if (panel_) panel_->StartRound(roundsLeft);
    ChooseCard();
}

void CardGameManager::ChooseAgain() {
    if (enemy_) ChooseCard();
}

void CardGameManager::SetCardGameEnd() {
    if (!enemy_) return;
    fighting = nullptr;
    enemy_ = nullptr;
    fight_.Renew();                                      // nothing that still waits acts any more
    hands_.Start(0, 0);
    MoveOn(GameState::GameOver);
    if (panel_) panel_->EndFight();
}

void CardGameManager::MoveOn(GameState state) {
    _gameState = state;
    if (panel_) panel_->LetChoose(CanChoose());
}

// Without a panel, next runs inside this call, so hands and results must be settled before Shown
// is called, not after it. With one, the follow-up is tied to fight_ and waits until the panel
// calls it.
void CardGameManager::Shown(const Show& show, Next next) {
    if (!panel_) return next();
    show(*panel_, {fight_, std::move(next)});
}

void CardGameManager::ChooseCard() {
    MoveOn(GameState::CheckRound);
    // With no cards left the cats can't choose, so the round is played for them with -1: lost if
    // the enemy still plays a card, a draw if neither side does.
    if (HandOf(CardPlayer::Cat).cards.empty()) return PlayRound(-1);
    Shown([](CardGamePanel& panel, OwnedCall<> done) { panel.ShowChoice(std::move(done)); }, [this] {
        hands_.RecordOldRoundCount(CardPlayer::Cat);
        hands_.RecordOldRoundCount(CardPlayer::Enemy);
        MoveOn(GameState::ChooseCard);
        if (enemy_->IsTutorial()) QEventSystem::GetInstance().Send(ClientMessageConst::GoNextTutorial, Json::object());
    });
}

bool CardGameManager::UseCard(int card) {
    if (!CanChoose() || card < 0 || card >= static_cast<int>(HandOf(CardPlayer::Cat).cards.size())) return false;
    PlayRound(card);
    return true;
}

bool CardGameManager::UseSkip() {
    if (!CanChoose()) return false;
    PlayRound(-1);
    return true;
}

// The enemy chooses while the cats still hold their card.
void CardGameManager::PlayRound(int card) {
    MoveOn(GameState::CheckRound);
    const int enemyCard = _aiManager.FindACard(EnemyAIEnumCode, HandOf(CardPlayer::Enemy).cards, HandOf(CardPlayer::Cat).cards);
    battleCards_[0] = hands_.Take(CardPlayer::Cat, card);
    battleCards_[1] = hands_.Take(CardPlayer::Enemy, enemyCard);
    // Cards and result are stored before Shown, as the panel reads them back through BattleCard
    // and GetRoundResult when it turns the cards over.
    _roundResult = Decide(battleCards_[0], battleCards_[1]);
    Shown([=](CardGamePanel& panel, OwnedCall<> done) { panel.ShowRound(card, enemyCard, std::move(done)); }, [this] {
        MoveOn(GameState::Result);
        enemy_->OnRoundResult(_roundResult);
    });
}

// Who plays nothing loses, unless nobody does.
AdvCardGameEnd CardGameManager::Decide(const std::optional<ACard>& cat, const std::optional<ACard>& enemy) {
    // has_value counts as 1 or 0: a card against none is 1 - 0 = 1, one step above Pull; none
    // against none is 0, a draw. The cast needs Fail and Win to lie one below and one above Pull,
    // and CompareTo to stay within -1 to 1.
    const int compared = cat && enemy ? cat->CompareTo(*enemy) : cat.has_value() - enemy.has_value();
    return static_cast<AdvCardGameEnd>(static_cast<int>(AdvCardGameEnd::Pull) + compared);
}

bool CardGameManager::UseComboCard(std::vector<int> cards) {
    const std::vector<ACard>& hand = HandOf(CardPlayer::Cat).cards;
    const auto isThere = [&](int card) { return card >= 0 && card < static_cast<int>(hand.size()); };
    if (!CanChoose() || cards.size() != 2 || cards[0] == cards[1] || !std::ranges::all_of(cards, isThere)) return false;
    // Copied, because hand refers to the live cards and the Takes below change them.
    const ACard card = hand[cards[0]];
    if (card.subType != CardSubType::Single || card != hand[cards[1]]) return false;
    MoveOn(GameState::CheckRound);
    // The higher place goes first, or the other removal would shift it: for 1 and 4, taking 1
    // first leaves the second card at 3.
    std::ranges::sort(cards, std::greater());
    for (const int used : cards) hands_.Take(CardPlayer::Cat, used);
    hands_.AddOneCardToShow(CardPlayer::Cat, card.Doubled());
    Shown([=](CardGamePanel& panel, OwnedCall<> done) { panel.ShowCombo(cards, card.Doubled(), std::move(done)); }, [this] { ChooseCard(); });
    return true;
}

bool CardGameManager::UseCardOnSkill(int card, int cat) {
    const std::vector<ACard>& hand = HandOf(CardPlayer::Cat).cards;
    if (!CanChoose() || card < 0 || card >= static_cast<int>(hand.size())) return false;
    const SkillActiveInstanceState answer = skills_.CheckActiveReqProgress(cat, hand[card]);
    // A card the skill can't use stays in the hand and the turn goes on, so the cats can still
    // choose.
    if (answer == SkillActiveInstanceState::NotValidCard) return false;
    MoveOn(GameState::CheckRound);
    hands_.Take(CardPlayer::Cat, card);
    const bool acts = answer == SkillActiveInstanceState::DoSkill;
    if (acts) enemy_->OnCatSkill(cat);
    Shown([=](CardGamePanel& panel, OwnedCall<> done) { panel.ShowFed(card, cat, acts, std::move(done)); }, [=, this] {
        if (acts) DoCatSkill(cat);
        else ChooseCard();
    });
    return true;
}

// The round goes on afterwards.
void CardGameManager::DoCatSkill(int cat) {
    const SkillPerformRef& effect = *skills_.GetCatCardSkill(cat)->effect;
    const Next next = [this] { ChooseCard(); };
    const auto dealAnew = [&](std::vector<CardPlayer> sides) {
        for (const CardPlayer side : sides) {
            // Thrown and refilled before anything is shown: the panel then clears its old cards,
            // and ShowChoice deals the new hand from its first place.
            hands_.ThrowAll(side);
            hands_.Refill(side);
        }
        Shown([=](CardGamePanel& panel, OwnedCall<> done) { panel.ShowCleared(sides, std::move(done)); }, next);
    };
    std::optional<int> place;
    switch (effect.type) {
        // The one case that doesn't lead back to ChooseCard from here: the host takes over and
        // calls ChooseAgain when the blow has been seen, or ends the fight.
        case CardSkillPerformType::Attack: return enemy_->OnSkillAttack(effect.value, cat);
        case CardSkillPerformType::EnemyLoseCard:
            place = hands_.ThrowCard(ACard(effect.req.front()));
            if (!place) enemy_->OnSkillMiss(cat);
            return Shown([=](CardGamePanel& panel, OwnedCall<> done) { panel.ShowThrown(place, std::move(done)); }, next);
        case CardSkillPerformType::RobCard:
            place = hands_.RobCard();
            if (!place) enemy_->OnSkillMiss(cat);
            return Shown([=](CardGamePanel& panel, OwnedCall<> done) { panel.ShowRobbed(place, std::move(done)); }, next);
        case CardSkillPerformType::EnemyRefreshCard: return dealAnew({CardPlayer::Enemy});
        case CardSkillPerformType::ClearBothCard: return dealAnew({CardPlayer::Cat, CardPlayer::Enemy});
        // Kept until the next NewRound, so two such skills in one round add up.
        case CardSkillPerformType::AddMoreCard: moreCards_ += effect.value; break;
        case CardSkillPerformType::GetCard:
            for (const std::string& card : effect.req) {
                hands_.AddOneCardToShow(CardPlayer::Cat, ACard(card));
                if (!effect.onlyCat) hands_.AddOneCardToShow(CardPlayer::Enemy, ACard(card));
            }
    }
    ChooseCard();
}

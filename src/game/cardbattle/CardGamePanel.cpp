/*
 * Keeps a list of card objects per side in step with the manager's hands and plays each step as
 * tweens before calling done. The manager changes a hand first; then the panel takes the same
 * places out of its list, arranges the row and moves flying copies on AnimRoot. Cards added to a
 * hand get their objects later, in ShowChoice, except a double, which ShowCombo makes itself. The
 * steps' sequences are tied to the manager's fight, and dealsFrom_ carries a skill's place over to
 * the next deal.
 */
#include "game/cardbattle/CardGamePanel.h"

#include <algorithm>
#include <map>

#include "engine/Controls.h"
#include "game/adventure/ObsBehave.h"
#include "game/cardbattle/CardSkillBoard.h"
#include "game/cardbattle/CardTouchListener.h"
#include "game/cardbattle/CommonCardAnim.h"
#include "game/cardbattle/MyCardGroupLayout.h"
#include "ui/widgets/ObjectPool.h"

using namespace CommonCardAnim;

void CardGamePanel::InitPanel(CardGameManager& manager) {
    manager_ = &manager;
    manager.SetPanel(this);
    Need<Button>("Skip").OnClick(this, [this] { manager_->UseSkip(); });
    SetActive(false);
}

CardSkillBoard& CardGamePanel::Board() const { return Need<CardSkillBoard>("SkillBoard"); }
MyCardGroupLayout& CardGamePanel::Group(CardPlayer side) const { return Need<MyCardGroupLayout>(side == CardPlayer::Cat ? "MyCards" : "EnemyGroup"); }

void CardGamePanel::RefreshEnergy(int current, int total) {
    // energy_ starts at -1, so the first real value passes, while repeats of a value don't restart
    // the count.
    if (std::exchange(energy_, current) == current) return;
    auto& bar = Need<Slider>("Energy");
    const auto show = [this, &bar](float value) {
        bar.Set(value);
        Need<Text>("Energy/Text").SetText(std::to_string(static_cast<int>(value)));
    };
    const float before = bar.Value();
    bar.maximum = static_cast<float>(total);
    // A count still running would go on writing to the same bar, so it is stopped; the new one
    // starts from wherever the bar stood, say 92 on the way from 100 to 85.
    counting_.Kill();
    if (!Object().ActiveInHierarchy()) return show(static_cast<float>(current));
    counting_ = Sequence(this);
    counting_.Append(Tween::Value(this, before, static_cast<float>(current), 0.3f, show));
}

void CardGamePanel::SetStep(int rounds) { Need<Text>("Step/Text").SetText("剩余" + std::to_string(rounds) + "回合"); }

void CardGamePanel::StartFight() {
    SetActive(true);
    SetStep(EnemiesBehave::MaxRound);
    OpenChoice(false);
    Need("MyCards").SetLocalScale(1);                        // whatever the last fight left
    Need("BattleField").SetActive(false);
    Board().LoadCatsSkillReq(manager_->Skills());
    Board().SetActive(false);
}

void CardGamePanel::EndFight() {
    Need<CardTouchListener>("MyCards").Release();
    ClearAnimObject(AnimRoot());
    glow_.Kill();
    for (const CardPlayer side : {CardPlayer::Cat, CardPlayer::Enemy})
        while (GameObject* card = Take(side, 0)) ObjectPool::Instance().Unspawn(card);
    dealsFrom_.reset();
    SetActive(false);
}

void CardGamePanel::StartRound(int roundsLeft) {
    SetStep(roundsLeft);
    Need("BattleField").SetActive(false);
    Board().RefreshAll();
    Board().ShowSkillBoad();
}

void CardGamePanel::LetChoose(bool can) { Need<Button>("Skip").interactable = can; }

// --- the hands ---

GameObject* CardGamePanel::Take(CardPlayer side, int card) {
    auto& cards = Cards(side);
    // Places out of range, such as the -1 for no card, give null, and callers rely on that to skip
    // the card or pause instead.
    if (card < 0 || card >= static_cast<int>(cards.size())) return nullptr;
    GameObject* taken = cards[card].Get();
    cards.erase(cards.begin() + card);
    return taken;
}

// The cats' hand lies sorted, the enemy's as it was dealt.
void CardGamePanel::Arrange(CardPlayer side) {
    std::multimap<int, Ref<GameObject>> row;                 // equal ones keep their order
    // Place i must mean the same card in both lists. The hand may be longer while new cards at its
    // end are still being dealt; then only those that have an object are arranged.
    for (std::size_t i = 0; i < Cards(side).size(); ++i)
        row.emplace(side == CardPlayer::Cat ? GetIndexInIndexRecorder(manager_->HandOf(side).cards[i]) : 0, Cards(side)[i]);
    std::vector<Ref<GameObject>> sorted;
    for (const auto& [kind, card] : row) sorted.push_back(card);
    Group(side).SetCards(std::move(sorted));
}

GameObject& CardGamePanel::MakeCard(CardPlayer side, const ACard& card) {
    GameObject& made = ObjectPool::Instance().SpawnUnder(Group(side).Object(), "/Adventure/CardGame", side == CardPlayer::Cat ? "CatsCard" : "EnemyCard");
    // A pooled object may come back with a tween, scale or turn from its last use.
    Tweens::Kill(made);
    made.SetLocalScale(1);
    made.SetRotation(0);
    LoadCardSprites(made, card);
    ShowSide(made, true);
    return made;
}

void CardGamePanel::Deal(CardPlayer side, int index) {
    GameObject& card = MakeCard(side, manager_->HandOf(side).cards[index]);
    Cards(side).emplace_back(&card);
    Arrange(side);
    Group(side).OnDealCard(card);
    // Places below shown appear at once and the rest fly in: with shown at 3, places 0 to 2 stay
    // still and 3 flies, hidden in the row until its flight ends.
    if (index < manager_->HandOf(side).shown) return;
    SetShown(card, false);
    const bool isCat = side == CardPlayer::Cat;
    Sequence flight = dealsFrom_ ? DealtCard(manager_->Fight(), AnimRoot(), card, isCat, *dealsFrom_)
                                 : DealtCard(manager_->Fight(), AnimRoot(), card, isCat);
    flight.OnComplete([&card] { SetShown(card, true); });
}

float CardGamePanel::LoadCards(CardPlayer side) {
    for (const auto& card : Cards(side)) ShowSide(*card, true);
    Arrange(side);
    Group(side).OnUpdateCardPos();
    const int count = static_cast<int>(manager_->HandOf(side).cards.size());
    Sequence dealing(manager_->Fight());
    float lasts = 0;
    // Only places without an object are dealt, each one interval after the last: with 3 objects
    // and 5 cards, place 3 goes at 0 and place 4 at one interval, and two intervals are returned.
    for (int i = static_cast<int>(Cards(side).size()); i < count; ++i) {
        dealing.InsertCall(lasts, [this, side, i] { Deal(side, i); });
        lasts += dealsFrom_ ? SkillDealSeconds : DealSeconds;
    }
    return lasts;
}

void CardGamePanel::ShowChoice(Done done) {
    Need<CardTouchListener>("MyCards").dragTutorialState.reset();
    ClearAnimObject(AnimRoot());
    OpenChoice(true);
    const float lasts = std::max(LoadCards(CardPlayer::Cat), LoadCards(CardPlayer::Enemy));
    Sequence(manager_->Fight()).Wait(lasts + Group(CardPlayer::Cat).cardMoveUseTime).AppendCall([this, done] {
        // Cleared only now, since each Deal reads it when its turn comes.
        dealsFrom_.reset();
        done();
    });
}

void CardGamePanel::OpenChoice(bool isOpen) {
    for (const char* part : {"MyCards", "EnemyGroup", "Skip"}) Need(part).SetActive(isOpen);
}

// --- a round ---

// A card of a hand flies to its place on the battlefield, face down.
void CardGamePanel::Send(Sequence& seq, GameObject* card, CardPlayer side, float at) {
    if (!card) return;
    const bool isCat = side == CardPlayer::Cat;
    const Vec2 to = Need(isCat ? "BattleField/Mine" : "BattleField/Enemy").WorldPosition();
    InsertFlipCardToBack(seq, *card, 0, 0.2f);
    // The real card stays in the scene until this moment; then a copy takes over on AnimRoot and
    // the card returns to the pool.
    seq.InsertCall(at, [=, this] {
        GameObject& flying = Fly(AnimRoot(), *card, card->WorldPosition(), isCat ? CatCardSize : EnemyCardSize, false);
        ObjectPool::Instance().Unspawn(card);
        Group(side).OnUpdateCardPos();
        Sequence flight(manager_->Fight());
        flight.Append(Tween::Scale(flying, 1.1f, 0.5f).With(Ease::OutBack));
        MoveTo(flight, flying, to, 0, 0.5f, Ease::InCirc, Ease::OutBack);
    });
}

void CardGamePanel::ShowRound(int catCard, int enemyCard, Done done) {
    // The manager's hands have already lost these cards, so both are taken before Arrange matches
    // the places again.
    GameObject *mine = Take(CardPlayer::Cat, catCard), *theirs = Take(CardPlayer::Enemy, enemyCard);
    Arrange(CardPlayer::Cat);
    Arrange(CardPlayer::Enemy);
    Board().HideSkillBoad();
    Sequence seq(manager_->Fight());
    for (const auto& card : Cards(CardPlayer::Enemy)) InsertFlipCardToBack(seq, *card, 0, 0.3f);
    // The enemy's card leaves at 0.3 and flies for 0.5 seconds, so it lands at 0.8, before the
    // battlefield opens at 1.
    Send(seq, theirs, CardPlayer::Enemy, 0.3f);
    Send(seq, mine, CardPlayer::Cat, 0.2f);
    if (mine) {                                              // the others close up with a bounce
        GameObject& hand = Group(CardPlayer::Cat).Object();
        seq.Insert(0.2f, Tween::Scale(hand, {0.9f, 1.05f}, 0.3f)).Insert(0.5f, Tween::Scale(hand, 1, 0.3f).With(Ease::InOutBack));
    }
    seq.InsertCall(1, [this, done] { ShowBattleFieldCards(done); });
}

void CardGamePanel::ShowBattleFieldCards(Done done) {
    ClearAnimObject(AnimRoot());
    OpenChoice(false);
    Board().SetActive(false);
    GameObject& field = Need("BattleField");
    GameObject *mine = &field.Need("Mine"), *theirs = &field.Need("Enemy");
    field.SetActive(true);
    field.SetLocalScale(1);
    glow_.Kill();
    Sequence seq(manager_->Fight());
    for (const CardPlayer side : {CardPlayer::Cat, CardPlayer::Enemy}) {
        GameObject& card = side == CardPlayer::Cat ? *mine : *theirs;
        const auto& what = manager_->BattleCard(side);
        card.SetActive(what.has_value());
        card.SetLocalScale(1.1f);
        // This image is the winner's glow, unseen until the result is played.
        card.Need<Image>("").SetAlpha(0);
        if (!what) continue;
        LoadCardSprites(card, *what);
        ShowSide(card, false);
        InsertFlipCardToFace(seq, card, 0, 0.5f);
    }
    seq.Append(Tween::Scale(field, 1.4f, 0.3f).With(Ease::OutCirc)).Append(Tween::Scale(field, 1, 0.1f)).Wait(0.25f);
    const AdvCardGameEnd result = manager_->GetRoundResult();
    if (result == AdvCardGameEnd::Pull) {
        BattlePull(seq, *mine, *theirs);
    } else {
        // From here on mine means the winner, whichever side it was; the lambda below copies the
        // pointer after the swap, so the glow lands on the right card.
        if (result == AdvCardGameEnd::Fail) std::swap(mine, theirs);
        seq.AppendCall([this, mine] {
            glow_ = Sequence(manager_->Fight());
            mine->Need<Image>("").SetAlpha(1);
            // -1 repeats without end, so glow_ has to be killed, as the last call of this sequence
            // does.
            glow_.Append(Tween::Alpha(mine->Need<Image>(""), 0.3f, 0.4f)).Loops(-1, true);
        });
        BattleAnim(seq, *mine, *theirs);
        seq.Wait(0.2f);
    }
    seq.AppendCall([this, done] {
        glow_.Kill();
        Need("BattleField").SetActive(false);
        done();
    });
}

// --- doubles ---

void CardGamePanel::ShowCombo(const std::vector<int>& cards, const ACard& result, Done done) {
    // Spawned before the two singles go back to the pool, so it can't be one of them while used is
    // still read below.
    GameObject& view = MakeCard(CardPlayer::Cat, result);
    GameObject* used = nullptr;
    // The places come highest first, so each Take leaves the next one valid, and used ends as the
    // lowest: for 4 and 1, the double appears where 1 lay.
    for (const int card : cards) {
        used = Take(CardPlayer::Cat, card);
        ObjectPool::Instance().Unspawn(used);
    }
    const Vec2 from = used->WorldPosition();
    GameObject &old = Fly(AnimRoot(), *used, from, CatCardSize, true), &made = Fly(AnimRoot(), view, from, CatCardSize, false);
    Cards(CardPlayer::Cat).emplace_back(&view);
    Arrange(CardPlayer::Cat);
    SetShown(view, false);
    Group(CardPlayer::Cat).OnDealCard(view);
    made.SetActive(false);
    Puff(AnimRoot(), from);
    Sequence seq(manager_->Fight());
    // The swelling takes 0.2 + 0.07 + 0.03 = 0.3 seconds, and the flip starts at 0.3. The two
    // objects change places once the back is up, so the swap isn't noticed.
    seq.Append(Tween::Scale(old, 1.22f, 0.2f)).Append(Tween::Scale(old, 0.9f, 0.07f)).Append(Tween::Scale(old, 1, 0.03f));
    seq.InsertCall(InsertFlipCardToBack(seq, old, 0.3f, 0.1f), [&old, &made] {
        made.SetActive(true);
        old.SetActive(false);
    });
    InsertFlipCardToFace(seq, made, 0.4f, 0.2f);
    seq.Wait(0.25f);
    MoveTo(seq, made, view.WorldPosition(), seq.Duration(), 0.2f, Ease::OutCirc, Ease::Linear);
    seq.AppendCall([&view, done] {
        SetShown(view, true);
        done();
    });
}

// --- skills ---

void CardGamePanel::ShowFed(int card, int cat, bool acts, Done done) {
    if (GameObject* fed = Take(CardPlayer::Cat, card)) {
        GameObject& flying = Fly(AnimRoot(), *fed, fed->WorldPosition(), fed->LocalScale().x, true);
        ObjectPool::Instance().Unspawn(fed);
        Sequence eaten(manager_->Fight());
        eaten.Append(Tween::Scale(flying, 0, 0.2f));
        MoveTo(eaten, flying, Board().GetBlockPos(cat), 0, 0.2f, Ease::OutQuad, Ease::OutQuad);
    }
    Arrange(CardPlayer::Cat);
    Group(CardPlayer::Cat).OnUpdateCardPos();
    // Cards the skill gives will fly out of its block, so the place is kept for the next
    // ShowChoice; throwing and clearing drop it, and robbing puts the robbed card's place there.
    if (acts) dealsFrom_ = Board().GetBlockPos(cat);
    else Board().RefreshCatSkill(cat);
    Sequence seq(manager_->Fight());
    seq.Wait(0.2f);
    if (acts) seq.Append(Board().AimBlockDoSkill(cat));
    seq.AppendCall([done] { done(); });
}

void CardGamePanel::ShowThrown(std::optional<int> card, Done done) {
    dealsFrom_.reset();
    Sequence seq(manager_->Fight());
    // No card means a miss: -1 makes Take return null, and a pause of half a second stands in for
    // the throw.
    if (GameObject* thrown = Take(CardPlayer::Enemy, card.value_or(-1))) {
        seq.Append(ThrowOneCard(manager_->Fight(), AnimRoot(), *thrown));
        ObjectPool::Instance().Unspawn(thrown);
        Arrange(CardPlayer::Enemy);
        Group(CardPlayer::Enemy).OnUpdateCardPos();
    } else {
        seq.Wait(0.5f);
    }
    seq.AppendCall([done] { done(); });
}

void CardGamePanel::ShowRobbed(std::optional<int> card, Done done) {
    dealsFrom_.reset();
    GameObject* robbed = Take(CardPlayer::Enemy, card.value_or(-1));
    if (!robbed) return ShowThrown(std::nullopt, std::move(done));
    dealsFrom_ = robbed->WorldPosition();                    // from there it comes into the cats' hand
    ObjectPool::Instance().Unspawn(robbed);
    Arrange(CardPlayer::Enemy);
    Group(CardPlayer::Enemy).OnUpdateCardPos();
    // No waiting here, as the flight is seen when ShowChoice deals the card.
    done();
}

// The old cards gather in the middle and go up in smoke.
void CardGamePanel::ShowCleared(const std::vector<CardPlayer>& sides, Done done) {
    // The new hands come from the usual place, not from the skill's block.
    dealsFrom_.reset();
    const Vec2 middle = Object().WorldPosition();
    Sequence seq(manager_->Fight());
    for (const CardPlayer side : sides)
        while (GameObject* card = Take(side, 0)) {
            const float size = side == CardPlayer::Cat ? CatCardSize : EnemyCardSize;
            GameObject& flying = Fly(AnimRoot(), *card, card->WorldPosition(), size, false);
            ObjectPool::Instance().Unspawn(card);
            // Inserted at 0, so the cards of both sides move together and reach one size; more
            // cards don't make it last longer.
            seq.Insert(0, Tween::Scale(flying, CatCardSize, 0.5f).With(Ease::InOutBack));
            MoveTo(seq, flying, middle, 0, 0.5f, Ease::OutCirc, Ease::OutCirc);
        }
    seq.AppendCall([this, middle] {
        ClearAnimObject(AnimRoot());
        Puff(AnimRoot(), middle);
    });
    // With cards to gather, done comes after 0.5 + 0.6 = 1.1 seconds.
    seq.Wait(0.6f).AppendCall([done] { done(); });
}

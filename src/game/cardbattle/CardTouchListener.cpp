/*
 * Turns taps and drags on the cats' hand into calls to the CardGameManager. OnBeginDrag picks the
 * card and remembers the finger; OnDrag then moves the card, calls Lift when it crosses the height
 * line, and lets Join gather equal singles while it is low. OnEndDrag reads the outcome from the
 * card's height, `attached_` and the board's aim, carries it out, and only then calls Release,
 * which clears these. At most one card is held at a time, and `ChoosenCard` being null means that
 * no drag is on.
 */
#include "game/cardbattle/CardTouchListener.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/QEventSystem.h"
#include "engine/Graphic.h"
#include "engine/Tween.h"
#include "game/cardbattle/CardComboTip.h"
#include "game/cardbattle/CardGamePanel.h"
#include "game/cardbattle/CardSkillBoard.h"
#include "game/cardbattle/CommonCardAnim.h"
#include "game/cardbattle/MyCardGroupLayout.h"
#include "ui/widgets/ObjectPool.h"

void CardTouchListener::OnCreate() {
    QEventSystem::GetInstance().Register(ClientMessageConst::CardGameDragTutorial, this, [this](int, const Json& message) {
        const CardFightHost* enemy = Panel().Manager().Enemy();
        if (enemy && enemy->IsTutorial()) dragTutorialState = static_cast<EndDragState>(message["arg"].i32());
    });
}

CardGamePanel& CardTouchListener::Panel() const { return *Object().GetInParents<CardGamePanel>(); }
CardComboTip& CardTouchListener::Tip() const { return Panel().Need<CardComboTip>("ComboTips"); }

GameObject* CardTouchListener::CardUnder(const PointerEvent& event) const {
    // The press may hit a picture deep inside the card, so climb to the direct child of this
    // object. Children that aren't in the hand's list give null.
    GameObject* card = event.pressed.Get();
    while (card && card->Parent() != &Object()) card = card->Parent();
    return card && IndexOf(*card) >= 0 ? card : nullptr;
}
int CardTouchListener::IndexOf(const GameObject& card) const {
    const auto& cards = Panel().CatCards();
    const auto found = std::ranges::find_if(cards, [&](const auto& one) { return one == &card; });
    return found == cards.end() ? -1 : static_cast<int>(found - cards.begin());
}
const ACard& CardTouchListener::CardOf(const GameObject& card) const {
    // Relies on the panel's card objects and the hand having the same order. For an object outside
    // the list the index is -1, and `at` throws.
    return Panel().Manager().HandOf(CardPlayer::Cat).cards.at(IndexOf(card));
}
bool CardTouchListener::IsAttached(const GameObject& card) const {
    return std::ranges::any_of(attached_, [&](const auto& one) { return one == &card; });
}

void CardTouchListener::OnPointerClick(const PointerEvent& event) {
    GameObject* card = CardUnder(event);
    // While one card is held, a tap on another is ignored.
    if (!card || (ChoosenCard && ChoosenCard != card)) return;
    Release();                                               // the finger that held it has only slipped
    // While the tutorial waits for a drag, a tap plays nothing and is reported as wrong.
    if (dragTutorialState) onDragTutorial.Raise(false);
    else Panel().Manager().UseCard(IndexOf(*card));
}

void CardTouchListener::OnBeginDrag(const PointerEvent& event) {
    GameObject* card = CardUnder(event);
    if (!card || ChoosenCard || !Panel().Manager().CanChoose()) return;
    ChoosenCard = card;
    pointer_ = event.pointer;
    CanBeSent = false;
    // The x is the card's place in the row, the y the finger's height at the press, so the rise
    // starts at 0 wherever the card was touched.
    StartPos = {Need<MyCardGroupLayout>("").GetCardPosition(*card).x, InHand(event.pressWorld).y};
    // Pressed at 130 on a card at 100, the grip is 30; a finger at 150 then puts the card at 120,
    // without a jump.
    grip_ = InHand(event.pressWorld).x - StartPos.x;
    // At first the card can slip only 10 to either side; Join widens the range as far as its likes
    // lie.
    MoveMin = card->LocalPosition().x - move;
    MoveMax = card->LocalPosition().x + move;
    card->SetAsLastSibling();
    Tip().SetCardComboCount(1);
    Sequence(card).Append(Tween::Scale(*card, 1.2f, 0.2f));
}

void CardTouchListener::OnDrag(const PointerEvent& event) {
    if (!ChoosenCard || event.pointer != pointer_) return;
    const Vec2 finger = InHand(event.world);
    const float rise = finger.y - StartPos.y;
    if (attached_.empty()) Tip().SetCardComboActive(false);  // unless something below shows it
    // Up to a rise of 20 the value is 0; then 100 gives 0.5, and from 200 on it stays at 1.
    Tip().SetComboCardsReadyForSending(rise > ReadyFrom ? std::clamp(rise / SendYPos, 0.0f, 1.0f) : 0);
    const bool isHigh = rise > HorMovementInvalidYPos;
    if (isHigh != CanBeSent) Lift(isHigh);
    // Low, the card keeps its grip and its range; high, it leaves both and centres on the finger.
    ChoosenCard->SetLocalPosition({isHigh ? finger.x : std::clamp(finger.x - grip_, MoveMin, MoveMax), rise});
    Tip().SetCardComboPos(ChoosenCard->WorldPosition() - Panel().Object().WorldPosition());
    // Only a card without gathered ones can be fed to a skill, so the aim isn't updated for a
    // group.
    if (isHigh && attached_.empty()) Panel().Board().RefreshSkillBlockSizeOnDrag(ChoosenCard->ToWorld()({0, ChoosenCard->Size().y / 2}));
    if (attached_.empty()) {
        const int cat = isHigh ? Panel().Board().GetNowNearestSkillHostCat() : 0;
        // With no skill in reach there is nothing to refuse, and the verdict is good.
        Tip().ShowVerdict(!cat || Panel().Manager().Skills().CheckActiveReqValid(cat, CardOf(*ChoosenCard)));
    }
    // Gathering stops above the line; what is attached by then stays attached.
    if (!isHigh)
        for (const auto& card : Panel().CatCards())
            if (card != ChoosenCard) Join(*card);
    // After the joining, so that a card attached in this very move already lies on the held one.
    for (const auto& card : attached_) card->SetLocalPosition(ChoosenCard->LocalPosition());
    if (HiddenFace) HiddenFace->SetWorldPosition(ChoosenCard->WorldPosition());
}

// Above the line the card is on its way out: the skills show whether they want it, and two equals what they will be.
void CardTouchListener::Lift(bool isHigh) {
    CanBeSent = isHigh;
    CardSkillBoard& board = Panel().Board();
    if (!isHigh) board.ResetAimBlockSize();
    // A lone card darkens just the skills that refuse it, a lifted group darkens them all, and
    // coming down lights them all again.
    if (isHigh && attached_.empty()) board.CheckDarkSkillBoard(CardOf(*ChoosenCard));
    else board.SetSkillBoadDark(isHigh);
    // Just one gathered card makes a double; with two or more there is nothing to show.
    ShowHiddenFace(isHigh && attached_.size() == 1);
}

void CardTouchListener::Join(GameObject& card) {
    const ACard& mine = CardOf(*ChoosenCard);
    // Doubles and special cards gather nothing, and a single gathers only its own kind.
    if (mine.subType != CardSubType::Single || mine != CardOf(card)) return;
    const auto& row = Need<MyCardGroupLayout>("");
    const float place = row.GetCardPosition(card).x, spread = row.Spread(), readyDistance = ReadyDistance * spread;
    MoveMin = std::min(MoveMin, place - move);
    MoveMax = std::max(MoveMax, place + move);
    const float side = place > StartPos.x ? 1.0f : -1.0f;
    // Measured towards the other card, so left and right work alike. From 100 to a like at 300,
    // with a spread of 1, 170 is needed: from 110 on it is near, from 170 on attached.
    const float come = side * (ChoosenCard->LocalPosition().x - StartPos.x), needed = side * (place - StartPos.x) - AttachMin * spread;
    const bool isPast = come >= needed, isNear = !isPast && come >= needed - readyDistance;
    if (isPast != IsAttached(card)) SetAttached(card, isPast);
    if (!isPast) card.SetLocalScale(1);
    if (!isNear) return;
    // Runs from 0 to 1 across the near zone: in the same example, having come 140 gives 0.5, and
    // the card is scaled to 1.1.
    const float ready = (come - needed + readyDistance) / readyDistance;
    Tip().SetCardComboActive(true);
    Tip().SetCardComboScale({1, 1 + ready}, false);
    Tip().SetCardComboAlpha(ready, attached_.size() >= 4);
    card.SetLocalScale(1 + 0.2f * ready);
}

void CardTouchListener::SetAttached(GameObject& card, bool attached) {
    if (attached) {
        attached_.emplace_back(&card);
        Tip().SetCardComboScale({1, 1}, true);
        Sequence(&card).Append(Tween::Scale(*ChoosenCard, 1, 0.3f).With(Ease::InOutBack));
    } else {
        std::erase_if(attached_, [&](const auto& one) { return one == &card; });
        card.SetLocalPosition(Need<MyCardGroupLayout>("").GetCardPosition(card));
    }
    // The held card isn't in `attached_`, hence one more.
    Tip().SetCardComboCount(static_cast<int>(attached_.size()) + 1);
    Sequence(&card).Append(Tween::Scale(card, 1, 0.3f).With(Ease::InOutBack));
}

// The double that comes of it, faintly, before it is one.
void CardTouchListener::ShowHiddenFace(bool show) {
    // Makes repeated calls harmless: both OnEndDrag and Release hide the face.
    if (show == static_cast<bool>(HiddenFace)) return;
    if (!show) {
        // The face goes back to the pool, so its fading must end first or it would go on in the
        // object's next use.
        Tweens::Kill(*HiddenFace);
        ObjectPool::Instance().Unspawn(HiddenFace.Get());
        HiddenFace = nullptr;
        return;
    }
    HiddenFace = &CommonCardAnim::Fly(Panel().AnimRoot(), *ChoosenCard, ChoosenCard->WorldPosition(), CommonCardAnim::CatCardSize, true);
    CommonCardAnim::LoadCardSprites(*HiddenFace, CardOf(*ChoosenCard).Doubled());
    Image& face = HiddenFace->Need<Image>("Face");
    face.SetAlpha(0);
    Sequence(HiddenFace.Get()).Append(Tween::Alpha(face, 1, 0.7f).With(Ease::InOutCubic).Loops(-1, true));
}

void CardTouchListener::OnEndDrag(const PointerEvent& event) {
    // A second finger that is lifted doesn't end the drag of the first.
    if (!ChoosenCard || event.pointer != pointer_) return;
    ShowHiddenFace(false);
    EndDragState state = CheckEndDragState();
    if (dragTutorialState) {
        const bool isRight = state == *dragTutorialState;
        // A wrong move becomes a cancel, for which Do has no action, so Release just puts the card
        // back.
        if (!isRight) state = EndDragState::cancel;
        onDragTutorial.Raise(isRight);
    }
    Do(state);
    Release();
}

CardTouchListener::EndDragState CardTouchListener::CheckEndDragState() const {
    // Crossing the line at 30 isn't enough: let go at a rise of 90, the card returns. So does a
    // group of three or more.
    if (ChoosenCard->LocalPosition().y < MustRise || attached_.size() > 1) return EndDragState::cancel;
    // Asked before the aim, so a pair becomes a double even when it is let go over a skill.
    if (attached_.size() == 1) return EndDragState::combo;
    const int cat = Panel().Board().GetNowNearestSkillHostCat();
    if (!cat) return EndDragState::click;
    return Panel().Manager().Skills().CheckActiveReqValid(cat, CardOf(*ChoosenCard)) ? EndDragState::doSkill : EndDragState::invalidSkillCard;
}

void CardTouchListener::Do(EndDragState state) {
    CardGameManager& manager = Panel().Manager();
    // Looked up before the manager is called, since playing a card may change the hand and its
    // places.
    const int card = IndexOf(*ChoosenCard);
    if (state == EndDragState::click) manager.UseCard(card);
    if (state == EndDragState::combo) manager.UseComboCard({card, IndexOf(*attached_.front())});
    if (state == EndDragState::doSkill) manager.UseCardOnSkill(card, Panel().Board().GetNowNearestSkillHostCat());
}

void CardTouchListener::Release() {
    // Taps, lost focus and disabling call this too, often with nothing held.
    if (!ChoosenCard) return;
    ShowHiddenFace(false);
    ChoosenCard = nullptr;
    attached_.clear();
    for (const auto& card : Panel().CatCards()) Sequence(card.Get()).Append(Tween::Scale(*card, 1, 0.2f));
    Need<MyCardGroupLayout>("").OnUpdateCardPos();
    // Does nothing if the board's aim is already cleared, as AimBlockDoSkill does.
    Panel().Board().ResetAimBlockSize();
    Panel().Board().SetSkillBoadDark(false);
    Tip().SetCardComboActive(false);
}

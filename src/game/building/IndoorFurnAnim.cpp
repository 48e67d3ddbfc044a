/*
 * Answers a click with three animations that run side by side: a hand knocks where the click was,
 * a random line pops up, and the door shakes. The hand and the door each have one sequence, which
 * is completed before it starts again. Answers may overlap, since each takes a text node that is
 * inactive and gives it back by hiding it.
 */
#include "game/building/IndoorFurnAnim.h"

#include <algorithm>

#include "engine/Graphic.h"
#include "engine/Random.h"
#include "engine/Text.h"

void IndoorFurnAnim::OnCreate() {
    for (const char* part : {"Hand", "Handprint", "Text"}) Need(part).SetActive(false);
    _Texts = {&Need("Text")};
}
void IndoorFurnAnim::OnPointerClick(const PointerEvent& event) {
    Knock(event.world);
    Answer();
    Shake();
}

void IndoorFurnAnim::Knock(Vec2 place) {
    constexpr Vec2 raised{29, 29};
    Image &hand = Need<Image>("Hand"), &print = Need<Image>("Handprint");
    seq.Complete();
    hand.SetActive(true);
    hand.SetAlpha(1);
    hand.Object().SetLocalScale(1.2f);
    hand.Object().SetWorldPosition(place + raised);
    seq = Sequence(this);
    seq.Append(Tween::Scale(hand.Object(), 1, 0.3f)).Join(Tween::WorldMove(hand.Object(), place, 0.2f)).AppendCall([&print, place] {
        print.SetActive(true);
        print.SetAlpha(1);
        print.Object().SetWorldPosition(place);
    });
    seq.Append(Tween::Alpha(print, 0, 0.5f)).Join(Tween::Alpha(hand, 0, 0.3f)).AppendCall([&hand, &print] {
        hand.SetActive(false);
        print.SetActive(false);
    });
}

Text& IndoorFurnAnim::GetADialog() {
    auto free = std::find_if(_Texts.begin(), _Texts.end(), [](const auto& line) { return !line->ActiveSelf(); });
    // The list grows to as many lines as were ever shown at once.
    if (free == _Texts.end()) free = _Texts.insert(free, &GameObject::Clone(*_Texts.front(), &Object()));
    (*free)->SetActive(true);
    return (*free)->Need<Text>();
}
void IndoorFurnAnim::Answer() {
    if (dialogs.empty()) return;
    Text& line = GetADialog();
    GameObject& node = line.Object();
    line.SetText(Random::Any(dialogs));
    node.SetLocalPosition({static_cast<float>(Random::Range(-90, 90)), static_cast<float>(Random::Range(-90, 90))});
    node.SetRotation(static_cast<float>(Random::Range(-30, 30)));
    // The node is active from now on, and so taken, but at size 0 it stays unseen during the first
    // half second.
    node.SetLocalScale(0);
    Sequence(this).Wait(0.5f).Append(Tween::Scale(node, 1, 0.7f)).Wait(0.7f).Append(Tween::Scale(node, 0, 0.4f)).AppendCall([&node] { node.SetActive(false); });
}
void IndoorFurnAnim::Shake() {
    GameObject& door = Need("Door");
    // Completed, not cut off: the moves are relative and return the door only as a whole, -9 + 15
    // - 6 = 0.
    door_.Complete();
    door_ = Sequence(this);
    door_.Wait(0.3f).Append(Tween::MoveBy(door, {-9, 0}, 0.08f)).Append(Tween::MoveBy(door, {15, 0}, 0.08f)).Append(Tween::MoveBy(door, {-6, 0}, 0.05f));
}

/*
 * Draws a dark cover with holes, decides which taps fall through it, and follows the control that
 * the player is to tap. Cover builds the mesh and keeps the open holes; Takes, called as the hit
 * filter, looks the tap up in them and may ask a hole's TutorialTarget whether the tap reaches its
 * object. The target is looked at again and again through Look or LookAt, which move a TapListener
 * onto the control that takes taps there. That listener reports a tap only while the last look
 * found the control ready.
 */
#include "game/tutorial/BaseTutorialUI.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Pointer.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "net/GameKbeManager.h"
#include "ui/menus/UIBase.h"
#include "ui/widgets/MyButton.h"

namespace {
// An object is part of itself, and null is part of nothing, nor is anything part of null. Look and
// Gets rely on this when nothing was hit.
bool IsPartOf(const GameObject* part, const GameObject* whole) {
    while (part && part != whole) part = part->Parent();
    return part != nullptr;
}
const GameObject* Root(const GameObject* node) {
    while (node->Parent()) node = node->Parent();
    return node;
}
}  // namespace

// --- the target ---

void TapListener::OnCreate() {
    auto* button = Object().Get<MyButton>();
    // A button reports through onMyClick, so OnPointerClick must stay silent for it, or one tap
    // would be heard twice.
    isButton_ = button != nullptr;
    if (!button) return;
    button->onMyClick.Add(this, [this] { Hear(); });
    // Kept in a member, as a local hold would end with this method.
    onlyTaps_ = button->onlyTaps.Take();
}

TutorialTarget::TutorialTarget(const Component& cover, std::function<void()> tapped) : tapped_(std::move(tapped)) {
    const UIBase* menu = cover.Object().GetInParents<UIBase>();
    // The whole menu around the cover counts as the tutorial's own, so its texts and hands are
    // skipped by Under as well.
    front_ = menu ? &menu->Object() : &cover.Object();
}

GameObject* TutorialTarget::Under(Vec2 place) const {
    for (GameObject* hit : Pointer::ObjectsUnder(place))
        if (!IsPartOf(hit, front_.Get())) return hit;
    return nullptr;
}

void TutorialTarget::Listen(GameObject* control) {
    // Called with the same control frame after frame: without this each look would replace the
    // listener. The destructor passes null, which cuts the callback that holds this target.
    if (listener_ && &listener_->Object() == control) return;
    if (listener_) {
        listener_->heard = nullptr;                // it goes at the end of the frame, maybe of the next one
        listener_->Object().Remove(*listener_);
    }
    listener_ = nullptr;
    if (!control) return;
    listener_ = &control->Add<TapListener>();
    listener_->heard = [this] {
        if (isReady_) tapped_();
    };
}

TutorialTarget::State TutorialTarget::Watch(GameObject* control) {
    Listen(control);
    const Selectable* button = control ? control->Get<Selectable>() : nullptr;
    // A control without a Selectable has nothing that could switch it off, so it is ready at once.
    // An unusable button still gets its listener, but its taps don't count.
    isReady_ = control && (!button || button->Usable());
    return isReady_ ? State::Ready : State::Covered;
}

bool TutorialTarget::Gets(Vec2 place) const {
    GameObject* hit = Under(place);
    const GameObject* control = Pointer::TakesTap(hit);
    // The tap may hit a part of the object, or the object may be just an icon inside the control
    // that takes the tap. LookAt doesn't set object_, so only a target that has gone through Look
    // can say yes.
    return object_ && (IsPartOf(hit, object_.Get()) || (control && IsPartOf(object_.Get(), control)));
}
TutorialTarget::State TutorialTarget::Look(GameObject* object) {
    // Cleared first: the early returns below leave the old listener in place, and its taps must
    // not count.
    isReady_ = false;
    object_ = object;
    if (!object || !object->ActiveInHierarchy() || object->LocalScale().x == 0 || object->LocalScale().y == 0) return State::Missing;
    const Vec2 middle = object->ToWorld()(object->GetRect().Center()), half = Screen::CanvasSize() * 0.5f;
    // World space has its origin in the middle of the screen. On a canvas 1000 wide, a middle at x
    // = 500 is already outside.
    if (std::abs(middle.x) >= half.x || std::abs(middle.y) >= half.y) return State::Covered;
    GameObject* hit = Under(middle);
    GameObject* control = Pointer::TakesTap(hit);
    // Another root means that something outside the object's own scene tree lies in front, which
    // is not the same as being covered within it.
    if (hit && Root(hit) != Root(object)) return State::Waiting;
    if (!control && IsPartOf(hit, object)) control = object;  // nothing happens there, but the player has looked at it
    return IsPartOf(control, object) || IsPartOf(object, control) ? Watch(control) : State::Covered;
}

TutorialTarget::State TutorialTarget::LookAt(Vec2 place) { return Watch(Pointer::TakesTap(Under(place))); }

// --- the cover ---

void BaseTutorialUI::OnCreate() {
    raycast = true;
    hitFilter = [this](Vec2 point) { return Takes(point); };
    // Without holes it takes every tap, until the first real call opens some.
    Cover({});
}
// Who asks what lies below it asks the cover, too.
bool BaseTutorialUI::Takes(Vec2 point) {
    // A hole's target asks what lies under the point, and that comes back here. The inner call
    // answers true at once instead of going round forever; Under then skips the cover as part of
    // its own screen.
    if (std::exchange(isAsking_, true)) return true;
    // The holes are in the node's space, while Gets wants the point in world space.
    const bool isOpen = std::ranges::any_of(open_, [&](const Hole& hole) { return hole.place.Contains(point) && (!hole.only || hole.only->Gets(Object().ToWorld()(point))); });
    isAsking_ = false;
    return !isOpen;
}

void BaseTutorialUI::FadeIn(float alpha) {
    SetAlpha(0);
    Sequence(this).Append(Tween::Alpha(*this, alpha, 0.2f)).RealTime();
}

// From above where there is no room below.
void BaseTutorialUI::PointWith(GameObject& hand, Vec2 place) {
    constexpr float room = 60;
    hand.SetWorldPosition(place);
    // Turned over when fewer than 60 units are left below. On a canvas 1000 high the edge is at
    // -500: a place at y = -450 turns the hand, one at -430 doesn't.
    hand.SetLocalScale({1, place.y - room < -Screen::CanvasSize().y / 2 ? -1.0f : 1.0f});
}
Rect BaseTutorialUI::WorldRect(const GameObject& object) {
    const Rect rect = object.GetRect();
    const Vec2 from = object.ToWorld()({rect.x, rect.y}), to = object.ToWorld()({rect.Right(), rect.Top()});
    // A mirrored object swaps its corners, hence the smaller one as origin and absolute sizes.
    return {std::min(from.x, to.x), std::min(from.y, to.y), std::abs(to.x - from.x), std::abs(to.y - from.y)};
}

bool BaseTutorialUI::IsServerAsked() {
    const GameKbeManager& server = GameKbeManager::GetInstance();
    return server.IsLost() || server.ShowsWaiting();
}

void BaseTutorialUI::Quad(Vec2 from, Vec2 to) {
    const auto first = static_cast<std::uint16_t>(vertices.size());
    for (const Vec2 corner : {from, Vec2{from.x, to.y}, to, Vec2{to.x, from.y}}) Point(corner);
    // Indices count from the first new vertex: with 8 there already, the triangles are 8 9 10 and
    // 10 11 8.
    for (const int corner : {0, 1, 2, 2, 3, 0}) triangles.push_back(static_cast<std::uint16_t>(first + corner));
}

// What a round corner leaves of the square one.
void BaseTutorialUI::Corner(Vec2 corner, Vec2 middle, float radius) {
    constexpr int parts = 12;
    // The way leads from the middle out to the corner. For a corner at (10, 10), a middle at (0,
    // 0) and radius 4 the centre is (6, 6), and the arc runs from (10, 6) to (6, 10).
    const Vec2 way{corner.x < middle.x ? -1.0f : 1.0f, corner.y < middle.y ? -1.0f : 1.0f}, centre = corner - way * radius;
    const auto first = static_cast<std::uint16_t>(vertices.size());
    Point(corner);
    for (int part = 0; part <= parts; ++part) {
        const float angle = std::numbers::pi_v<float> / 2 * static_cast<float>(part) / parts;
        Point(centre + Vec2{way.x * std::cos(angle), way.y * std::sin(angle)} * radius);
    }
    // A fan from the corner itself, vertex 0, over the 13 points of the arc: 12 triangles fill
    // what lies outside the curve.
    for (int part = 0; part < parts; ++part)
        for (const int point : {0, part + 1, part + 2}) triangles.push_back(static_cast<std::uint16_t>(first + point));
}

// The edges of all holes and of the cover cut the area into a grid, and each cell whose middle
// lies in no hole becomes a quad. One hole well inside gives three columns and three rows: nine
// cells, eight of them dark. The round corners are laid into the holes separately.
void BaseTutorialUI::Cover(const std::vector<Hole>& holes) {
    const Rect all = Object().GetRect();
    const Affine inside = Object().ToWorld().Inverse();
    std::vector<float> columns{all.x, all.Right()}, rows{all.y, all.Top()};
    vertices.clear();
    triangles.clear();
    open_.clear();
    std::vector<Rect> bright;
    for (const Hole& hole : holes) {
        const Vec2 from = inside({hole.place.x, hole.place.y}), to = inside({hole.place.Right(), hole.place.Top()});
        const Rect place = bright.emplace_back(Rect{from.x, from.y, to.x - from.x, to.y - from.y});
        // The target is kept as a bare pointer until the next Cover, so it must live that long.
        // Closed holes go only into bright: they are seen, but Takes doesn't know them.
        if (hole.isOpen) open_.push_back({place, hole.round, true, hole.only});
        // Clamped, so that a hole reaching over the edge doesn't stretch the cover.
        for (const float x : {from.x, to.x}) columns.push_back(std::clamp(x, all.x, all.Right()));
        for (const float y : {from.y, to.y}) rows.push_back(std::clamp(y, all.y, all.Top()));
        // At most half of the shorter side, or the corners would overlap.
        const float radius = std::min({hole.round, place.width / 2, place.height / 2});
        for (const Vec2 corner : {from, to, Vec2{from.x, to.y}, Vec2{to.x, from.y}}) Corner(corner, place.Center(), radius);
    }
    // Rims are reused and only hidden when there are too many. If the template gives none, the
    // loop must stop, as the count would never be reached.
    while (rims_.size() < open_.size()) {
        GameObject* rim = Templates::Instantiate("Story/Rim", &Object());
        if (!rim) break;
        rim->SetAsFirstSibling();                    // the hand is in front
        rims_.emplace_back(rim);
    }
    for (std::size_t i = 0; i < rims_.size(); ++i) {
        constexpr float wide = 3, fromEdge = 5;      // it is seen whole, also around a button in the corner
        rims_[i]->SetActive(i < open_.size());
        if (i >= open_.size()) continue;
        const Rect& place = open_[i].place;
        const Vec2 from{std::max(place.x - wide, all.x + fromEdge), std::max(place.y - wide, all.y + fromEdge)};
        const Vec2 to{std::min(place.Right() + wide, all.Right() - fromEdge), std::min(place.Top() + wide, all.Top() - fromEdge)};
        rims_[i]->SetLocalPosition((from + to) * 0.5f);
        rims_[i]->SetSize(to - from);
    }
    // Neighbours in the sorted lists bound a cell. Equal edges give cells without width or height,
    // which are left out below.
    std::ranges::sort(columns);
    std::ranges::sort(rows);
    for (std::size_t x = 1; x < columns.size(); ++x)
        for (std::size_t y = 1; y < rows.size(); ++y) {
            const Vec2 from{columns[x - 1], rows[y - 1]}, to{columns[x], rows[y]};
            const auto contains = [middle = (from + to) * 0.5f](const Rect& hole) { return hole.Contains(middle); };
            if (to.x > from.x && to.y > from.y && std::ranges::none_of(bright, contains)) Quad(from, to);
        }
}

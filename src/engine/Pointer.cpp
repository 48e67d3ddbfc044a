#include "engine/Pointer.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <map>

#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Graphic.h"
#include "engine/ObjectTree.h"
#include "engine/Time.h"
#include "lib/Log.h"

namespace {
struct Fed {
    int pointer;
    PointerEvent::Kind kind;
    Vec2 pixel, from;
};
struct Press {
    Ref<GameObject> hit, handler, dragged;
    Vec2 start, last;
    float farthest = 0;                    // from the start, also when it has come back
    bool dragging = false, left = false;
    bool renewed = false;                  // the handler means something else by now
    Vec2 touched;                          // the handler there, in its own space
};
struct Tapped {
    Ref<GameObject> taker, group, canvas;  // what took the tap, and what it stands in
    Vec2 place;
    double time = 0;
    const GameObject* under = nullptr;     // what takes taps there now: only compared
    double since = 0;                      // it came there, or means something else
};
std::deque<Fed> fed;
std::map<int, Press> presses;
Tapped tapped;  // the last one
bool multiTouch = false, pressedNow = false, releasedNow = false;
float threshold = Pointer::UsualDragThreshold;
Vec2 position;

Component::Hook HookOf(PointerEvent::Kind kind) {
    switch (kind) {
        case PointerEvent::Kind::Down: return Component::Down;
        case PointerEvent::Kind::Up: return Component::Up;
        case PointerEvent::Kind::Click: return Component::Click;
        case PointerEvent::Kind::Exit: return Component::Exit;
        case PointerEvent::Kind::BeginDrag: return Component::BeginDrag;
        case PointerEvent::Kind::Drag: return Component::Drag;
        default: return Component::EndDrag;
    }
}

void Tell(Component& component, const PointerEvent& event) {
    switch (event.kind) {
        case PointerEvent::Kind::Down: return component.OnPointerDown(event);
        case PointerEvent::Kind::Up: return component.OnPointerUp(event);
        case PointerEvent::Kind::Click: return component.OnPointerClick(event);
        case PointerEvent::Kind::Exit: return component.OnPointerExit(event);
        case PointerEvent::Kind::BeginDrag: return component.OnBeginDrag(event);
        case PointerEvent::Kind::Drag: return component.OnDrag(event);
        case PointerEvent::Kind::EndDrag: return component.OnEndDrag(event);
    }
}

bool Handles(const Component& component, PointerEvent::Kind kind) {
    if (!component.Enabled() || !component.Has(HookOf(kind))) return false;
    const auto* trigger = dynamic_cast<const PointerTrigger*>(&component);
    return !trigger || trigger->Hears(kind);
}
bool Handles(const GameObject& object, PointerEvent::Kind kind) {
    const auto components = object.Components();
    return std::any_of(components.begin(), components.end(), [&](const Component* one) { return Handles(*one, kind); });
}

// The nearest one, from the object upwards, that handles any of the kinds.
GameObject* Handler(GameObject* object, std::initializer_list<PointerEvent::Kind> kinds) {
    for (; object; object = object->Parent())
        for (const PointerEvent::Kind kind : kinds)
            if (Handles(*object, kind)) return object;
    return nullptr;
}

constexpr float fingertip = 44;  // canvas units

bool FollowsDrag(const GameObject& object, Vec2 way) {
    const auto components = object.Components();
    return std::all_of(components.begin(), components.end(), [way](const Component* one) { return one->FollowsDrag(way); });
}
// A drag that a list can't follow moves the page it stands in. Null: nothing goes that way, and the finger may only have slipped.
GameObject* Follows(GameObject* dragged, Vec2 way) {
    if (!dragged || FollowsDrag(*dragged, way)) return dragged;
    for (GameObject* page = dragged->Parent(); page; page = page->Parent())
        if (page->Get<ScrollView>() && FollowsDrag(*page, way)) return page;
    const Vec2 aside = std::abs(way.x) > std::abs(way.y) ? Vec2{0, way.y} : Vec2{way.x, 0};  // a thumb scrolls askew
    const bool scrolls = aside.Length() * Screen::PixelsPerUnit() >= threshold && FollowsDrag(*dragged, aside);
    return scrolls || way.Length() >= fingertip ? dragged : nullptr;
}

void Deliver(const Ref<GameObject>& target, PointerEvent event, PointerEvent::Kind kind) {
    if (!target) return;
    event.kind = kind;
    const std::string name = target->Path() + " pointer";
    std::vector<Ref<Component>> components;  // a callback may destroy the others
    for (Component* component : target->Components())
        if (Handles(*component, kind) && (!event.taken || component->Has(Component::Drag))) components.emplace_back(component);
    for (const auto& component : components)
        if (component) Guard(name, [&] { Tell(*component, event); });
}

using Lifted = std::multimap<int, std::pair<GameObject*, bool>, std::greater<>>;  // by order; whether rays pass the groups above
struct Hit {
    GameObject* node;
    bool beside;  // the finger has just missed a control that is smaller than a fingertip
};

bool Touches(const GameObject& node, Vec2 world) {
    if (const Graphic* graphic = node.Get<Graphic>()) return graphic->Enabled() && graphic->raycast && graphic->Hit(node.ToWorld().Inverse()(world));
    const Selectable* control = node.Get<Selectable>();
    return control && control->Enabled() && control->interactable && node.ContainsWorldPoint(world);
}

bool JustMissed(const GameObject& node, Vec2 world) {
    const Selectable* control = node.Get<Selectable>();
    const Rect rect = node.GetRect();
    if (!control || !control->Enabled() || rect.width <= 0 || rect.height <= 0 || (rect.width >= fingertip && rect.height >= fingertip)) return false;
    const Graphic* graphic = node.Get<Graphic>();
    if ((graphic && (!graphic->Enabled() || !graphic->raycast || graphic->hitFilter)) || !control->Usable()) return false;
    const Vec2 away = node.ToWorld().Inverse()(world) - rect.Center();
    return std::abs(away.x) < std::max(rect.width, fingertip) / 2 && std::abs(away.y) < std::max(rect.height, fingertip) / 2;
}

// What is hit below a node, front first. What is lifted out of its place comes into a list of its own: no clip above it cuts it off.
void CollectInPlace(GameObject& node, Vec2 world, bool raysPass, bool cutOff, std::vector<Hit>& hits, Lifted& lifted) {
    if (!node.ActiveInHierarchy() || node.LocalScale().x == 0 || node.LocalScale().y == 0) return;
    if (const auto* group = node.Get<CanvasGroup>()) raysPass = (group->ignoreParents || raysPass) && group->blocksRays;
    const auto* clip = node.Get<Clip>();
    cutOff = cutOff || (clip && clip->Enabled() && !node.ContainsWorldPoint(world));
    for (int i = node.ChildCount() - 1; i >= 0; --i) {
        if (const DrawOrder* order = ObjectTree::LiftOf(node.Child(i))) lifted.emplace(order->order, std::pair(&node.Child(i), raysPass));
        else CollectInPlace(node.Child(i), world, raysPass, cutOff, hits, lifted);
    }
    if (!raysPass || cutOff) return;
    if (Touches(node, world)) hits.push_back({&node, false});
    else if (JustMissed(node, world)) hits.push_back({&node, true});
}

void Collect(GameObject& root, Vec2 world, bool raysPass, std::vector<Hit>& hits) {
    std::vector<Hit> inPlace;
    Lifted lifted;
    CollectInPlace(root, world, raysPass, false, inPlace, lifted);
    for (const auto& [order, one] : lifted) Collect(*one.first, world, one.second, hits);
    hits.insert(hits.end(), inPlace.begin(), inPlace.end());
}
std::vector<Hit> HitsAt(Vec2 world) {
    const auto canvases = ObjectTree::Canvases();
    std::vector<Hit> hits;
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) Collect(**canvas, world, true, hits);
    return hits;
}

void NoteTap(GameObject& taker, Vec2 place) {
    GameObject* canvas = &taker;
    while (canvas->Parent()) canvas = canvas->Parent();
    tapped = {&taker, taker.Parent(), canvas, place, Time::SinceStart(), &taker, -Pointer::DoubleTap};
}
// In the same group, or in the same place of the next one.
bool IsNextOfItsKind(const GameObject& taker) {
    const GameObject *group = taker.Parent(), *before = tapped.group.Get();
    if (!group || !before) return false;
    return group == before || (group->Parent() && group->Parent() == before->Parent() && tapped.taker && taker.name == tapped.taker->name);
}
bool IsQuick(const GameObject& taker) {
    for (const GameObject* node = &taker; node; node = node->Parent())
        if (const auto* group = node->Get<CanvasGroup>(); group && group->quick) return true;
    return false;
}
// A second tap isn't meant for what has only just come under the finger, unless that is the next of its kind.
void Watch() {
    constexpr double watched = 2;  // seconds after a tap: what comes later is seen first
    if (!tapped.canvas || Time::SinceStart() - tapped.time > watched) return;
    const GameObject* now = Pointer::TakesTap(Pointer::ObjectUnder(tapped.place));
    if (now != std::exchange(tapped.under, now)) tapped.since = Time::SinceStart();
}
bool ComesTooLate(const GameObject& taker, Vec2 world) {
    if (!tapped.canvas || Time::SinceStart() - tapped.since >= Pointer::DoubleTap || (world - tapped.place).Length() >= fingertip) return false;
    return &taker != tapped.taker.Get() && !IsNextOfItsKind(taker) && !IsQuick(taker);
}

// A finger that comes down on a running list stops it, also from within a list in it. Nobody aims at what flies by; but an arrow outside its
// window stands still.
bool StopsFlying(GameObject* hit) {
    constexpr float flies = 4 * fingertip;         // units a second
    bool flew = false, inWindow = false;
    for (GameObject* node = hit; node; node = node->Parent()) {
        inWindow |= node->Get<Clip>() != nullptr;
        if (ScrollView* list = node->Get<ScrollView>(); list && list->inertia) {
            flew |= inWindow && list->Velocity().Length() > flies;
            list->SetVelocity({});
        }
    }
    return flew;
}

void PressDown(int pointer, PointerEvent event) {
    Press press;
    press.start = press.last = event.world;
    press.hit = Pointer::ObjectUnder(event.world);
    press.handler = Pointer::TakesTap(press.hit.Get());
    press.dragged = Handler(press.hit.Get(), {PointerEvent::Kind::Drag, PointerEvent::Kind::BeginDrag});
    if (press.handler && ComesTooLate(*press.handler, event.world)) {
        if (!press.dragged || !press.dragged->Get<ScrollView>()) return;
        press.handler = nullptr;                   // it may still be the beginning of a drag
    }
    if (StopsFlying(press.hit.Get())) press.handler = nullptr;
    if (press.handler) press.touched = press.handler->ToWorld().Inverse()(event.world);
    presses[pointer] = press;
    event.pressed = press.hit;
    Deliver(press.handler, event, PointerEvent::Kind::Down);
    event.taken = true;
    if (press.dragged != press.handler) Deliver(press.dragged, event, PointerEvent::Kind::Down);
}

void Move(Press& press, PointerEvent event) {
    if (!press.left && press.handler && Pointer::TakesTap(Pointer::ObjectUnder(event.world)) != press.handler.Get()) {
        press.left = true;
        Deliver(press.handler, event, PointerEvent::Kind::Exit);
    }
    if (!press.dragging && (event.world - press.start).Length() * Screen::PixelsPerUnit() >= threshold) {
        GameObject* const follows = Follows(press.dragged.Get(), event.world - press.start);
        if (!follows) return;
        press.dragging = true;
        press.dragged = follows;
        if (press.dragged != press.handler) Deliver(std::exchange(press.handler, nullptr), event, PointerEvent::Kind::Up);  // a list scrolls: no press any more
        Deliver(press.dragged, event, PointerEvent::Kind::BeginDrag);
    }
    if (press.dragging) Deliver(press.dragged, event, PointerEvent::Kind::Drag);
}

// A button gives way below a finger, and what runs goes on. Who stays has tapped it all the same, unless something has come before it. What can
// also be dragged is tapped only by who stays.
bool IsTap(const Press& press, Vec2 world) {
    const bool stays = press.farthest < fingertip / 2;
    if (!press.handler || press.renewed || (press.dragging && !stays)) return false;
    const auto isAt = [&press](Vec2 place) { return Pointer::TakesTap(Pointer::ObjectUnder(place)) == press.handler.Get(); };
    return isAt(world) || (stays && isAt(press.handler->ToWorld()(press.touched)));
}

void Release(const Press& press, const PointerEvent& event) {
    Deliver(press.handler, event, PointerEvent::Kind::Up);
    if (IsTap(press, event.world)) {
        NoteTap(*press.handler, event.world);
        Deliver(press.handler, event, PointerEvent::Kind::Click);
        Watch();                                   // a second tap may lie in the same slow frame
        tapped.under = press.handler.Get();        // what has come is seen only when that is drawn: the next frame notes it anew
    }
    if (press.dragging) Deliver(press.dragged, event, PointerEvent::Kind::EndDrag);
}

// Nobody has told that this finger left the screen.
void EndLost(int pointer, PointerEvent event) {
    const auto lost = presses.extract(pointer);
    if (lost.empty()) return;
    const Press& press = lost.mapped();
    event.world = press.last;
    event.position = Screen::FromWorld(press.last);
    event.pressWorld = press.start;
    event.pressed = press.hit;
    Deliver(press.handler, event, PointerEvent::Kind::Up);
    if (press.dragging) Deliver(press.dragged, event, PointerEvent::Kind::EndDrag);
}

void Handle(const Fed& one) {
    if (one.pointer != 0 && !multiTouch && !presses.contains(one.pointer)) return;  // one that is down still gets its end
    if (one.pointer == 0) position = one.pixel;
    PointerEvent event;
    event.pointer = one.pointer;
    event.position = one.pixel;
    event.world = Screen::ToWorld(one.pixel);
    event.pressWorld = event.world;
    if (one.kind == PointerEvent::Kind::Down) {
        EndLost(one.pointer, event);
        if (one.pointer == 0) pressedNow = true;
        return PressDown(one.pointer, event);
    }
    const auto found = presses.find(one.pointer);
    if (found == presses.end()) return;
    Press& press = found->second;
    event.pressWorld = press.start;
    event.pressed = press.hit;
    event.delta = event.world - press.last;
    press.last = event.world;
    press.farthest = std::max(press.farthest, (event.world - press.start).Length());
    if (one.kind == PointerEvent::Kind::Drag) return Move(press, event);
    const Press ended = press;
    presses.erase(found);
    releasedNow = true;
    Release(ended, event);
}
}  // namespace

bool PointerTrigger::Hears(PointerEvent::Kind kind) const {
    return std::any_of(entries.begin(), entries.end(), [&](const Entry& entry) {
        return entry.kind == kind && std::any_of(entry.callbacks.begin(), entry.callbacks.end(), [](const auto& one) { return one.first.Alive(); });
    });
}
void PointerTrigger::Call(const PointerEvent& event) {
    const auto current = entries;  // a callback may change them
    for (const Entry& entry : current) {
        if (entry.kind != event.kind) continue;
        for (const auto& [owner, callback] : entry.callbacks)
            if (owner.Alive()) Guard([] { return "PointerTrigger"; }, [&, &call = callback] { call(event); });
    }
}

std::vector<GameObject*> Pointer::ObjectsUnder(Vec2 world) {
    std::vector<GameObject*> objects;
    for (const Hit& hit : HitsAt(world))
        if (!hit.beside) objects.push_back(hit.node);
    return objects;
}
// Beside a small control, and on nothing but its ground: that control is meant.
GameObject* Pointer::ObjectUnder(Vec2 world) {
    GameObject* beside = nullptr;
    for (const Hit& hit : HitsAt(world)) {
        if (hit.beside) {
            if (!beside) beside = hit.node;
            continue;
        }
        const GameObject* taker = beside ? TakesTap(hit.node) : nullptr;
        const bool ground = beside && (!taker || taker->ContainsWorldPoint(beside->ToWorld()(beside->GetRect().Center())));
        return ground ? beside : hit.node;
    }
    return beside;
}
GameObject* Pointer::TakesTap(GameObject* hit) { return Handler(hit, {PointerEvent::Kind::Down, PointerEvent::Kind::Click}); }
std::optional<Vec2> Pointer::PlaceToTap(const GameObject& taker) {
    const Rect rect = taker.GetRect();
    const Vec2 half = Screen::CanvasSize() * 0.5f;
    for (const Vec2 part : {Vec2{0.5f, 0.5f}, Vec2{0.02f, 0.5f}, Vec2{0.5f, 0.02f}, Vec2{0.98f, 0.02f}}) {
        const Vec2 place = taker.ToWorld()(Vec2{rect.x + rect.width * part.x, rect.y + rect.height * part.y});
        if (std::abs(place.x) < half.x && std::abs(place.y) < half.y && TakesTap(ObjectUnder(place)) == &taker) return place;
    }
    return std::nullopt;
}

void Pointer::Renewed(const GameObject& part) {
    for (auto& [pointer, press] : presses)
        for (const GameObject* node = press.handler.Get(); node; node = node->Parent())
            if (node == &part) press.renewed = true;
    if (!tapped.canvas || !part.ContainsWorldPoint(tapped.place)) return;
    tapped.taker = tapped.group = nullptr;
    tapped.since = Time::SinceStart();
}

bool Pointer::Pressed() { return pressedNow; }
bool Pointer::Held() { return presses.contains(0); }
bool Pointer::Released() { return releasedNow; }
Vec2 Pointer::Position() { return position; }
Vec2 Pointer::World() { return Screen::ToWorld(position); }
void Pointer::SetMultiTouch(bool on) { multiTouch = on; }
void Pointer::SetDragThreshold(float pixels) { threshold = pixels; }
float Pointer::DragThreshold() { return threshold; }

bool Pointer::Send(GameObject& object, const PointerEvent& event) {
    GameObject* handler = Handler(&object, {event.kind});
    Deliver(handler, event, event.kind);
    return handler != nullptr;
}

// Many screens tell of a moving finger several times a frame: one way, one event. But within a slow frame it may go round a corner.
static bool GoesOn(const Fed& before, Vec2 pixel) {
    constexpr float straight = 0.7f, noticed = 16;
    const Vec2 came = before.pixel - before.from, goes = pixel - before.pixel;
    return came.Length() <= noticed || came.x * goes.x + came.y * goes.y >= straight * came.Length() * goes.Length();
}
void Pointer::Feed(int pointer, PointerEvent::Kind kind, Vec2 pixel) {
    Fed* const before = fed.empty() || fed.back().pointer != pointer ? nullptr : &fed.back();
    if (before && before->kind == kind && kind == PointerEvent::Kind::Drag && GoesOn(*before, pixel)) before->pixel = pixel;
    else fed.push_back({pointer, kind, pixel, before ? before->pixel : pointer == 0 ? position : pixel});
}
void Pointer::Frame() {
    pressedNow = releasedNow = false;
    Watch();
    if (fed.empty()) return;
    for (const Fed& one : std::exchange(fed, {})) Handle(one);
}

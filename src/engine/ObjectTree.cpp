/*
 * Owns the tree of game objects and runs their components' callbacks, all through one shared
 * State. Activation works out who is active, creates what is new, and enters live components in
 * the call lists that the loop's Run methods walk. Destroy only notes an object; Bury ends it and
 * parks its memory, which DestroyDoomed frees, so that must be called while no callback is
 * running. Copies and templates are built asleep and stay silent until Wake. Drawing walks the
 * tree depth first and puts lifted nodes off until the rest is drawn.
 */
#include "engine/ObjectTree.h"

#include <algorithm>
#include <map>
#include <unordered_map>

#include "engine/Canvas.h"
#include "engine/Painter.h"
#include "engine/Time.h"
#include "lib/Log.h"

// Components that want one kind of callback. A removed one leaves an empty place until the next walk is over.
class CallList {
public:
    void Add(Component& component) { list_.push_back(&component); }
    // Erasing here would shift the places under a walk in progress, so that it skipped a
    // component.
    void Remove(Component& component) { std::replace(list_.begin(), list_.end(), &component, static_cast<Component*>(nullptr)); }
    template <class Call>
    void Run(Call call) {
        const std::size_t count = list_.size();  // one added meanwhile waits for the next time
        // Goes by index because a call may add to the list, and a growing vector invalidates
        // iterators.
        for (std::size_t i = 0; i < count; ++i)
            if (list_[i]) call(*list_[i]);
        std::erase(list_, nullptr);
    }

private:
    std::vector<Component*> list_;
};

struct ObjectTree::State {
    std::vector<std::unique_ptr<GameObject>> roots;
    std::vector<std::unique_ptr<GameObject>> graveyard;          // ended, but perhaps still running a callback
    std::vector<std::unique_ptr<Component>> componentGraveyard;
    // These are Refs because an object may end in another way, with its parent for example, before
    // its turn comes.
    std::vector<Ref<GameObject>> doomed;
    std::vector<Ref<Component>> doomedComponents;
    std::vector<Ref<Component>> starts;
    CallList frame, late, fixed, focus, resize;
    std::unordered_map<const Component*, Vec2> sizes;            // as last told to those that listen for a new one
    double fixedTime = 0;
};

ObjectTree::State& ObjectTree::Get() {
    static State state;
    return state;
}

namespace {
// The name is put together on demand and asks alive first: the callback may have ended its own
// component, whose object must not be asked for a path then.
template <class Call>
void Run(Component& component, const char* hook, Call call) {
    const Ref<Component> alive(&component);
    Guard([&] { return (alive ? component.Object().Path() : "a destroyed object") + " " + hook; }, [&] { call(component); });
}
}  // namespace

// --- life ---

void ObjectTree::Adopt(std::unique_ptr<GameObject> object, GameObject* parent) {
    object->parent_ = parent;
    // What is put under a sleeping parent sleeps too, so Activate leaves it alone until the whole
    // tree is woken.
    if (parent) object->sleeping_ = object->sleeping_ || parent->sleeping_;
    (parent ? parent->children_ : Get().roots).push_back(std::move(object));
    if (parent) parent->MarkLayout();
}

std::unique_ptr<GameObject> ObjectTree::Release(GameObject& object) {
    auto& siblings = object.parent_ ? object.parent_->children_ : Get().roots;
    const auto place = std::find_if(siblings.begin(), siblings.end(), [&](const auto& one) { return one.get() == &object; });
    // A detached tree stands in no list. Its holder keeps the ownership, and Bury then has nothing
    // to park.
    if (place == siblings.end()) return nullptr;
    std::unique_ptr<GameObject> owned = std::move(*place);
    siblings.erase(place);
    if (object.parent_) object.parent_->MarkLayout();
    return owned;
}

// Writes down who is active now, and collects the components that must hear of it. Runs no callback.
void ObjectTree::Settle(GameObject& object, bool parentActive, std::vector<Ref<Component>>& touched) {
    const bool active = parentActive && object.activeSelf_;
    // Below an inactive object nothing is active, so one that stays inactive ends the descent. One
    // that stays active is still walked, as something new may have been added below it.
    if (active == object.active_ && !active) return;
    object.active_ = active;
    for (const auto& component : object.components_)
        if (!component->created_ || component->live_ != (active && component->enabled_)) touched.push_back(component.get());
    for (const auto& child : object.children_) Settle(*child, active, touched);
}

// Works in two passes, so every OnCreate in the tree has run before the first OnEnable. The list
// holds Refs and the state is asked again at each step, because a callback may destroy or
// deactivate what is still waiting.
void ObjectTree::Activate(GameObject& object) {
    if (object.sleeping_) return;
    std::vector<Ref<Component>> touched;
    Settle(object, !object.parent_ || object.parent_->active_, touched);
    for (const auto& component : touched)
        if (component && component->Object().active_) Create(*component);
    for (const auto& component : touched)
        if (component) SyncLive(*component);
}

void ObjectTree::Create(Component& component) {
    // The flag is set before the callback: if OnCreate activates its own object again, it isn't
    // run a second time.
    if (std::exchange(component.created_, true)) return;
    Run(component, "OnCreate", [](Component& one) { one.OnCreate(); });
}

void ObjectTree::SyncLive(Component& component) {
    // The one rule for being live: created, enabled, and on an active object. Whatever changes one
    // of the three has to come through here for the lists to follow.
    const bool live = component.created_ && component.enabled_ && component.object_->active_;
    if (live != component.live_) SetLive(component, live);
}

void ObjectTree::SetLive(Component& component, bool live) {
    // The flag and the lists change before the callback, so an OnEnable that disables its own
    // component finds a finished state to undo.
    component.live_ = live;
    State& state = Get();
    const std::pair<Component::Hook, CallList*> lists[] = {{Component::Frame, &state.frame},
                                                           {Component::LateFrame, &state.late},
                                                           {Component::FixedStep, &state.fixed},
                                                           {Component::Focus, &state.focus},
                                                           {Component::Resize, &state.resize}};
    for (const auto& [hook, list] : lists)
        if (component.Has(hook)) live ? list->Add(component) : list->Remove(component);
    // A component switched off and on before its start stands here twice; started_ keeps OnStart
    // to one run.
    if (live && !component.started_) state.starts.push_back(&component);
    // The size at this moment is the one to compare with, so OnResize comes only for a later
    // change.
    if (live && component.Has(Component::Resize)) state.sizes[&component] = component.Object().Size();
    if (live)
        Run(component, "OnEnable", [](Component& one) { one.OnEnable(); });
    else
        Run(component, "OnDisable", [](Component& one) { one.OnDisable(); });
}

void GameObject::Destroy() {
    // The flag keeps an object that is destroyed twice from being listed twice.
    if (!std::exchange(doomed_, true)) ObjectTree::Get().doomed.push_back(this);
}
void GameObject::DestroyNow() { ObjectTree::Bury(*this); }
// May be listed twice: after the first removal the second Ref is empty and is passed over.
void GameObject::Remove(Component& component) { ObjectTree::Get().doomedComponents.push_back(&component); }
void GameObject::KeepAcrossScenes() {
    // The mark goes to the root because DestroyScene asks nobody else; keeping a child therefore
    // keeps its whole tree.
    GameObject* root = this;
    while (root->parent_) root = root->parent_;
    root->keep_ = true;
}

// Tells the object and all below it that they end. From here on every Ref to them is empty.
void ObjectTree::End(GameObject& object) {
    // Children end before their parent, so in the parent's OnDestroy the Refs to them are already
    // empty. A live component hears OnDisable before OnDestroy.
    for (GameObject* child : object.Children()) End(*child);
    for (Component* component : object.Components()) {
        if (component->live_) SetLive(*component, false);
        if (component->created_) Run(*component, "OnDestroy", [](Component& one) { one.OnDestroy(); });
        Get().sizes.erase(component);
        component->EndLife();
    }
    object.active_ = false;
    object.EndLife();
}

// The memory stays until the end of the frame: the object may be destroying itself from its own callback.
void ObjectTree::Bury(GameObject& object) {
    // An object that has ended gives an empty Ref, so burying it again does nothing.
    const Ref<GameObject> alive(&object);
    if (!alive) return;
    // Ends before it is released, so that the callbacks still find the object in its place in the
    // tree.
    End(object);
    if (auto owned = Release(object)) Get().graveyard.push_back(std::move(owned));
}

void ObjectTree::DestroyDoomed() {
    State& state = Get();
    // The list is taken out before the walk. What a callback removes meanwhile goes to a fresh
    // list and waits for the next call, and the vector being walked doesn't move.
    for (const auto& component : std::exchange(state.doomedComponents, {})) {
        if (!component) continue;
        if (component->live_) SetLive(*component, false);
        if (component->created_) Run(*component, "OnDestroy", [](Component& one) { one.OnDestroy(); });
        auto& siblings = component->object_->components_;
        // Looked up only after the callbacks, since they may have added components and moved the
        // vector.
        const auto place = std::find_if(siblings.begin(), siblings.end(), [&](const auto& one) { return one.get() == component.Get(); });
        state.sizes.erase(component.Get());
        component->EndLife();
        state.componentGraveyard.push_back(std::move(*place));
        siblings.erase(place);
    }
    for (const auto& object : std::exchange(state.doomed, {}))
        if (object) Bury(*object);
    // Emptied by exchange, so a destructor that comes back to State finds an empty vector and not
    // one that is half cleared.
    std::exchange(state.componentGraveyard, {}).clear();
    std::exchange(state.graveyard, {}).clear();
}

void ObjectTree::DestroyScene() {
    // Roots() gives a copy, so Bury can take roots out of the list during the walk. The pointers
    // stay valid, as buried memory is kept until DestroyDoomed.
    for (GameObject* root : Roots())
        if (!root->keep_) Bury(*root);
    DestroyDoomed();
}
void ObjectTree::DestroyAll() {
    for (GameObject* root : Roots()) Bury(*root);
    DestroyDoomed();
}

// --- templates and clones ---

std::unique_ptr<GameObject> ObjectTree::DetachedRoot(std::string name) {
    std::unique_ptr<GameObject> root(new GameObject);
    root->name = std::move(name);
    root->sleeping_ = true;
    return root;
}

GameObject& ObjectTree::BuildSleeping(std::string name, GameObject* parent) {
    std::unique_ptr<GameObject> owned = DetachedRoot(std::move(name));
    GameObject& object = *owned;
    Adopt(std::move(owned), parent);
    return object;
}

void ObjectTree::Wake(GameObject& root) {
    // The whole tree has to be awake first: Activate returns at once for a sleeping root, and a
    // node left asleep would ignore later activations.
    root.Walk([](GameObject& node) { node.sleeping_ = false; });
    Activate(root);
}

namespace {
// Notes the addresses of a component's fields in the order in which Fields reports them.
// FieldCopier then pairs them by position, the third with the third, so Fields has to report the
// same sequence for the original and its copy.
class FieldRecorder : public FieldVisitor {
public:
    std::vector<void*> fields;

protected:
    void Visit(const char*, void* field, const Kind&) override { fields.push_back(field); }
};

class FieldCopier : public FieldVisitor {
public:
    FieldCopier(std::vector<void*> from, FieldContext& context) : from_(std::move(from)), context_(context) {}

protected:
    // at() throws if the copy reports more fields than the original did.
    void Visit(const char*, void* field, const Kind& kind) override { kind.copy(field, from_.at(next_++), context_); }

private:
    std::vector<void*> from_;
    std::size_t next_ = 0;
    FieldContext& context_;
};

class CloneContext : public FieldContext {
public:
    std::unordered_map<const GameObject*, GameObject*> copies;
    GameObject* Node(std::string_view) override { return nullptr; }
    // A reference to a node inside the cloned tree turns to its copy; one that leads outside keeps
    // pointing to the original.
    GameObject* Copied(GameObject* original) override {
        const auto found = copies.find(original);
        return found == copies.end() ? original : found->second;
    }
};
}  // namespace

// First builds all nodes and components, then copies the fields. A field of the parent may refer
// to a child, whose copy must be in context.copies by then. The result is asleep and has no
// parent; a component that keeps refuses, or that make_ gives no copy of, is left out.
std::unique_ptr<GameObject> ObjectTree::DetachedCopy(const GameObject& original, bool (*keeps)(const Component&)) {
    CloneContext context;
    std::vector<std::pair<Component*, Component*>> pairs;
    // A std::function, because the lambda calls itself for the children.
    const std::function<std::unique_ptr<GameObject>(const GameObject&)> copy = [&](const GameObject& from) {
        std::unique_ptr<GameObject> to = DetachedRoot(from.name);
        to->tag = from.tag;
        to->anchorMin_ = from.anchorMin_, to->anchorMax_ = from.anchorMax_, to->pivot_ = from.pivot_;
        to->position_ = from.position_, to->sizeDelta_ = from.sizeDelta_;
        to->scale_ = from.scale_, to->rotation_ = from.rotation_, to->activeSelf_ = from.activeSelf_;
        context.copies[&from] = to.get();
        for (const auto& component : from.components_) {
            std::unique_ptr<Component> made = keeps && !keeps(*component) ? nullptr : component->make_();
            if (!made) continue;
            made->enabled_ = component->enabled_;
            pairs.emplace_back(component.get(), made.get());
            to->Attach(std::move(made), component->hooks_, component->make_);
        }
        for (const auto& child : from.children_) {
            to->children_.push_back(copy(*child));
            to->children_.back()->parent_ = to.get();
        }
        return to;
    };
    std::unique_ptr<GameObject> root = copy(original);
    for (const auto& [from, to] : pairs) {
        FieldRecorder recorder;
        from->Fields(recorder);
        FieldCopier copier(std::move(recorder.fields), context);
        to->Fields(copier);
    }
    return root;
}

// --- the loop ---

void ObjectTree::RunStarts() {
    // An OnStart may bring new components to life, and they start in the next round of the same
    // call. The limit of 100 stops a chain without end from hanging the frame; the rest waits for
    // the next call. A component that isn't live drops out here, and SetLive lists it again.
    for (int round = 0; round < 100 && !Get().starts.empty(); ++round)
        for (const auto& component : std::exchange(Get().starts, {}))
            if (component && component->live_ && !std::exchange(component->started_, true))
                Run(*component, "OnStart", [](Component& one) { one.OnStart(); });
}
void ObjectTree::RunFixedSteps(float scaledSeconds) {
    State& state = Get();
    // The remainder carries over to the next frame. Were FixedStep 0.02, a frame of 0.05 would run
    // two steps and leave 0.01.
    state.fixedTime += scaledSeconds;
    for (int steps = 0; state.fixedTime >= Time::FixedStep; ++steps) {
        state.fixedTime -= Time::FixedStep;
        // After 20 steps the time is still used up but no callback runs, so a long pause isn't
        // made up for in later frames.
        if (steps < 20) state.fixed.Run([](Component& component) { Run(component, "OnFixedStep", [](Component& one) { one.OnFixedStep(); }); });
    }
}
void ObjectTree::RunFrames() {
    Get().frame.Run([](Component& component) { Run(component, "OnFrame", [](Component& one) { one.OnFrame(); }); });
}
void ObjectTree::RunLateFrames() {
    State& state = Get();
    state.late.Run([](Component& component) { Run(component, "OnLateFrame", [](Component& one) { one.OnLateFrame(); }); });
    // Comes after the late frames, so a size they change is told in the same frame. Several
    // changes since the last look make one OnResize, and a size that has gone back to its old
    // value makes none.
    state.resize.Run([&](Component& component) {
        const Vec2 size = component.Object().Size();
        if (std::exchange(state.sizes[&component], size) == size) return;
        Run(component, "OnResize", [](Component& one) { one.OnResize(); });
    });
}
void ObjectTree::RunFocus(bool focused) {
    Get().focus.Run([&](Component& component) { Run(component, "OnFocus", [&](Component& one) { one.OnFocus(focused); }); });
}

std::vector<GameObject*> ObjectTree::Roots() {
    std::vector<GameObject*> all;
    for (const auto& root : Get().roots) all.push_back(root.get());
    return all;
}
std::vector<GameObject*> ObjectTree::Canvases() {
    // Sorted by order; a multimap keeps equal keys as inserted, so canvases of the same order stay
    // in the order of the roots.
    std::multimap<int, GameObject*> ordered;
    for (GameObject* root : Roots())
        if (const Canvas* canvas = root->Get<Canvas>()) ordered.emplace(canvas->order, root);
    std::vector<GameObject*> canvases;
    for (const auto& [order, canvas] : ordered) canvases.push_back(canvas);
    return canvases;
}
void ObjectTree::FitCanvases(Vec2 size) {
    for (const auto& root : Get().roots)
        if (root->Get<Canvas>()) root->SetSizeDelta(size);
}
std::size_t ObjectTree::Count() {
    std::size_t count = 0;
    for (GameObject* root : Roots()) root->Walk([&](GameObject&) { ++count; });
    return count;
}

void ObjectTree::Draw(Painter& painter, GameObject& root, const Affine& parent, float alpha) {
    // The node is drawn here even if it is lifted itself, otherwise it would be put off forever.
    // Lifted nodes below it follow in a list of their own, so orders count only within one Draw:
    // an order 9 inside a lifted order 1 still comes before a neighbouring order 2.
    LiftedNodes lifted;
    DrawInPlace(painter, root, parent, alpha, lifted);
    for (const auto& [order, one] : lifted) Draw(painter, *one.node, one.parent, one.alpha);
}
void ObjectTree::DrawWorld(Painter& painter, const Affine& toPixels) {
    LiftedNodes lifted;
    for (GameObject* root : Roots())
        if (!root->Get<Canvas>()) DrawOrLift(painter, *root, toPixels, 1, lifted);
    for (const auto& [order, one] : lifted) Draw(painter, *one.node, one.parent, one.alpha);
}

// Asked of every node in every frame.
const DrawOrder* ObjectTree::LiftOf(const GameObject& node) {
    for (const auto& component : node.components_)
        if (component->Has(Component::Order))
            if (const auto* order = static_cast<const DrawOrder*>(component.get()); order->Lifted()) return order;
    return nullptr;
}

void ObjectTree::DrawOrLift(Painter& painter, GameObject& node, const Affine& parent, float alpha, LiftedNodes& lifted) {
    const DrawOrder* order = LiftOf(node);
    if (!order) return DrawInPlace(painter, node, parent, alpha, lifted);
    // Within one order, the smaller ty is drawn first: of rows 100 and 300, the one at 300 covers
    // the other. Without ByRow all share row 0 and keep the order of the tree.
    const float row = order->ByRow() ? (parent * node.ToParent()).ty : 0;
    // Parent transform and alpha are stored as they are here, so the fades above still count when
    // the node is drawn later.
    lifted.emplace(std::pair(order->order, row), Lifted{&node, parent, alpha});
}

void ObjectTree::DrawInPlace(Painter& painter, GameObject& node, const Affine& parent, float alpha, LiftedNodes& lifted) {
    if (!node.active_) return;
    const Affine transform = parent * node.ToParent();
    for (const auto& component : node.components_)
        if (component->Has(Component::Fade)) alpha = component->Faded(alpha);
    // A faded-out node hides all below it, lifted nodes included, as they are never reached.
    if (alpha <= 0) return;
    const auto each = [&](const char* hook, void (Component::*draw)(Painter&)) {
        for (std::size_t i = 0; i < node.components_.size(); ++i) {
            Component& component = *node.components_[i];
            if (!component.live_ || !component.Has(Component::Drawn)) continue;
            // Set anew for each component, because the one before may have changed the painter's
            // transform or alpha.
            painter.transform = transform;
            painter.alpha = alpha;
            Run(component, hook, [&](Component& one) { (one.*draw)(painter); });
        }
    };
    each("Draw", &Component::Draw);
    for (std::size_t i = 0; i < node.children_.size(); ++i) DrawOrLift(painter, *node.children_[i], transform, alpha, lifted);
    // Runs after the children, so it can close what Draw opened, such as a clip. Lifted nodes are
    // drawn later still, outside of it.
    each("DrawAfter", &Component::DrawAfter);
}

/*
 * Keeps the tree of objects: finding nodes by path, moving and copying them, and working out where
 * each one stands. An object's place is stored as anchors, pivot, position and size relative to
 * its parent, and world places are computed anew by climbing the parents. Changes of size or order
 * mark layouts through Layouts, and the getters of position and size refresh these before they
 * read. Ownership and waking are left to ObjectTree: an object is adopted by its parent first and
 * activated after that.
 */
#include "engine/GameObject.h"

#include <algorithm>

#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Layout.h"
#include "engine/ObjectTree.h"

namespace {
std::string_view FirstStep(std::string_view path) { return path.substr(0, path.find('/')); }
// "a/b/c" gives "b/c". The last step leaves an empty path, which the searches take as "this node
// is the one".
std::string_view RestOf(std::string_view path) {
    const auto slash = path.find('/');
    return slash == std::string_view::npos ? std::string_view() : path.substr(slash + 1);
}

// Passes over hidden ones of the same name: a list keeps its old rows.
GameObject* FindActive(GameObject& node, std::string_view path) {
    if (!node.ActiveInHierarchy()) return nullptr;
    if (path.empty()) return &node;
    for (int i = 0; i < node.ChildCount(); ++i) {
        if (node.Child(i).name != FirstStep(path)) continue;
        if (GameObject* found = FindActive(node.Child(i), RestOf(path))) return found;
    }
    return nullptr;
}

// Unlike Find, this lets the path begin at any depth, with the node itself included. It goes depth
// first and returns the first full match; a node that has the right name but lacks the rest of the
// path doesn't end the search.
GameObject* FindBelow(GameObject& node, std::string_view path, bool inactiveToo) {
    if (!inactiveToo && !node.ActiveInHierarchy()) return nullptr;
    if (node.name == FirstStep(path))
        if (GameObject* found = inactiveToo ? node.Find(RestOf(path)) : FindActive(node, RestOf(path))) return found;
    for (int i = 0; i < node.ChildCount(); ++i)
        if (GameObject* found = FindBelow(node.Child(i), path, inactiveToo)) return found;
    return nullptr;
}
}  // namespace

// --- components ---

const std::string& Component::Name() const { return object_->name; }
void Component::SetActive(bool active) { object_->SetActive(active); }
GameObject* Component::Find(std::string_view path) const { return object_->Find(path); }
GameObject& Component::Need(std::string_view path) const { return object_->Need(path); }
void Component::SetEnabled(bool enabled) {
    // Set before SyncLive, which is given nothing but the component.
    enabled_ = enabled;
    ObjectTree::SyncLive(*this);
}

// The component gets its owner and stands in the list before Create, so that code run from there
// can already find it on the object. On a sleeping or inactive object both calls below are left
// out for now.
void GameObject::Attach(std::unique_ptr<Component> component, unsigned hooks, std::unique_ptr<Component> (*make)()) {
    Component& added = *component;
    added.object_ = this;
    added.hooks_ = hooks;
    added.make_ = make;
    components_.push_back(std::move(component));
    if (sleeping_ || !active_) return;
    ObjectTree::Create(added);
    ObjectTree::SyncLive(added);
}

void GameObject::Missing(const GameObject& node, const std::type_info& type) {
    throw std::runtime_error("no " + ClassName(type) + " on \"" + node.Path() + "\"");
}

// A list of its own, so that Send can go on when a receiver attaches another component, which may
// move the original vector's storage. The new one doesn't get that message.
std::vector<Component*> GameObject::Components() const {
    std::vector<Component*> all;
    for (const auto& component : components_) all.push_back(component.get());
    return all;
}

// --- the tree ---

GameObject& GameObject::Create(std::string name, GameObject* parent) {
    std::unique_ptr<GameObject> owned(new GameObject);
    GameObject& object = *owned;
    object.name = std::move(name);
    // Ownership goes to the tree here; the reference stays good because the object itself doesn't
    // move.
    ObjectTree::Adopt(std::move(owned), parent);
    ObjectTree::Activate(object);
    return object;
}

// The copy is made outside the tree and gets its place before Wake, so that its components wake
// with their parents in reach.
GameObject& GameObject::Clone(const GameObject& original, GameObject* parent, bool (*keeps)(const Component&)) {
    std::unique_ptr<GameObject> owned = ObjectTree::DetachedCopy(original, keeps);
    GameObject& object = *owned;
    ObjectTree::Adopt(std::move(owned), parent);
    ObjectTree::Wake(object);
    return object;
}

GameObject* GameObject::FindInScenes(std::string_view path, bool inactiveToo) {
    for (GameObject* root : ObjectTree::Roots())
        if (GameObject* found = FindBelow(*root, path, inactiveToo)) return found;
    return nullptr;
}

GameObject::~GameObject() = default;

std::vector<GameObject*> GameObject::Children() const {
    std::vector<GameObject*> all;
    for (const auto& child : children_) all.push_back(child.get());
    return all;
}

// Begins with the children, not with this node's own name, and finds inactive ones too. If the
// first "row" has no "icon", "row/icon" goes on to the next "row".
GameObject* GameObject::Find(std::string_view path) const {
    if (path.empty()) return const_cast<GameObject*>(this);
    for (const auto& child : children_) {
        if (child->name != FirstStep(path)) continue;
        if (GameObject* found = child->Find(RestOf(path))) return found;
    }
    return nullptr;
}

GameObject& GameObject::Need(std::string_view path) const {
    if (GameObject* found = Find(path)) return *found;
    throw std::runtime_error("no node \"" + std::string(path) + "\" in \"" + Path() + "\"");
}

std::string GameObject::Path() const { return parent_ ? parent_->Path() + "/" + name : name; }

// A node that is switched off ends the walk there, so its own flag is enough for all below. The
// parents of the starting node are not asked. Children are listed after the visit: those that
// `visit` adds to the visited node are walked as well.
void GameObject::Walk(const std::function<void(GameObject&)>& visit, bool inactiveToo) const {
    if (!inactiveToo && !activeSelf_) return;
    visit(const_cast<GameObject&>(*this));
    for (GameObject* child : Children()) child->Walk(visit, inactiveToo);
}

// Keeps the anchored position unless asked to keep the world position, which therefore has to be
// read before the move.
void GameObject::SetParent(GameObject* parent, bool keepWorldPosition) {
    // Checked before anything changes. Below itself, the object would be owned by its own
    // descendant and cut off from the tree.
    for (const GameObject* node = parent; node; node = node->parent_)
        if (node == this) throw std::runtime_error("\"" + Path() + "\" can't move below itself");
    const Vec2 world = WorldPosition();
    ObjectTree::Adopt(ObjectTree::Release(*this), parent);
    ObjectTree::Activate(*this);
    if (keepWorldPosition) SetWorldPosition(world);
}

int GameObject::SiblingIndex() const {
    if (!parent_) return 0;
    const auto& siblings = parent_->children_;
    return static_cast<int>(std::find_if(siblings.begin(), siblings.end(), [&](const auto& one) { return one.get() == this; }) - siblings.begin());
}

void GameObject::SetSiblingIndex(int index) {
    if (!parent_) return;
    auto& siblings = parent_->children_;
    // The list holds at least this object, so the upper bound is not below 0.
    const int from = SiblingIndex(), to = std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
    // Shifts those in between by one and keeps their order: in a, b, c, d moving b from 1 to 3
    // gives a, c, d, b; moving d from 3 to 1 gives a, d, b, c.
    if (from < to) std::rotate(siblings.begin() + from, siblings.begin() + from + 1, siblings.begin() + to + 1);
    if (from > to) std::rotate(siblings.begin() + to, siblings.begin() + from, siblings.begin() + from + 1);
    parent_->MarkLayout();
}
void GameObject::SetAsLastSibling() { SetSiblingIndex(parent_ ? parent_->ChildCount() - 1 : 0); }

// A sleeping object just notes the flag and has its parent's layout marked; nothing is activated.
void GameObject::SetActive(bool active) {
    if (activeSelf_ == active) return;
    activeSelf_ = active;
    if (parent_) parent_->MarkLayout();
    if (!sleeping_) ObjectTree::Activate(*this);
}

// Reaches this object's own components, not those of its children.
void GameObject::Send(std::string_view message) {
    for (Component* component : Components())
        if (auto* receiver = dynamic_cast<MessageReceiver*>(component)) receiver->OnMessage(message);
}

// --- place ---

// A notch takes a strip of the screen's side. What stands at that side moves in beside it; what is stretched over the screen goes on below.
float GameObject::PastNotch(bool right) const {
    const GameObject* object = this;
    const Rect safe = Screen::SafeArea();
    float strip = (right ? Screen::Pixels().x - safe.Right() : safe.x) / Screen::PixelsPerUnit();
    for (; strip > 0 && object->Parent(); object = object->Parent()) {
        if (object->AnchorMin().x != 0 || object->AnchorMax().x != 1 || object->Get<Layout>() || object->Get<ScrollView>()) return 0;  // those place their children themselves
        // An offset that points outwards counts as 0, so it doesn't widen the strip.
        strip -= std::max(0.0f, right ? -object->OffsetMax().x : object->OffsetMin().x);  // a page that has slid aside takes them along
    }
    return strip > 0 && object->Get<Canvas>() ? right ? -strip : strip : 0;
}

// Where the anchors meet the pivot: the middle of the anchored rectangle, weighed by the pivot.
Vec2 GameObject::AnchorPoint() const {
    if (!parent_) return {};
    const Vec2 anchor = anchorMin_ + (anchorMax_ - anchorMin_) * pivot_;
    const bool atSide = anchorMin_.x == anchorMax_.x && (anchorMin_.x == 0 || anchorMin_.x == 1);
    return (anchor - parent_->pivot_) * parent_->Size() + Vec2{atSide ? parent_->PastNotch(anchorMin_.x == 1) : 0, 0};
}
// Anchors at 0.25 and 0.75 in a parent 800 wide give 400; Size adds the delta to it, so a delta of
// -20 makes 380. Equal anchors stretch nothing and spare the question to the parent.
Vec2 GameObject::StretchedSize() const {
    if (!parent_ || anchorMin_ == anchorMax_) return {};
    return (anchorMax_ - anchorMin_) * parent_->Size();
}
Vec2 GameObject::AnchoredPosition() const {
    Layouts::Refresh();
    return position_;
}
Vec2 GameObject::SizeDelta() const {
    Layouts::Refresh();
    return sizeDelta_;
}
Vec2 GameObject::Size() const {
    Layouts::Refresh();
    return sizeDelta_ + StretchedSize();
}
// How far the corner lies from the corner of the anchored rectangle: position 10, delta -20 and
// pivot 0.5 give 20 here and 0 for OffsetMax. SetOffsets turns the same numbers back.
Vec2 GameObject::OffsetMin() const { return AnchoredPosition() - sizeDelta_ * pivot_; }
Vec2 GameObject::OffsetMax() const { return AnchoredPosition() + sizeDelta_ * (Vec2{1, 1} - pivot_); }
// In the object's own space, where the pivot is the origin: size 100 by 40 with pivot (0.5, 0)
// gives {-50, 0, 100, 40}.
Rect GameObject::GetRect() const {
    const Vec2 size = Size();
    return {-pivot_.x * size.x, -pivot_.y * size.y, size.x, size.y};
}
Vec2 GameObject::LocalPosition() const {
    Layouts::Refresh();
    return AnchorPoint() + position_;
}

void GameObject::Resized() {
    if (!sleeping_) Layouts::Resized(*this);
}
void GameObject::MarkLayout() {
    if (!sleeping_) Layouts::Mark(*this);  // a template has no size of its own to arrange it in
}
// Position and delta keep their numbers, now counted from the new anchors, so the object may move
// and change its size.
void GameObject::SetAnchors(Vec2 min, Vec2 max) {
    anchorMin_ = min;
    anchorMax_ = max;
    Resized();
}
void GameObject::SetPivot(Vec2 pivot) { pivot_ = pivot; }
void GameObject::SetAnchoredPosition(Vec2 position) { position_ = position; }
void GameObject::SetSizeDelta(Vec2 size) {
    // The same size again marks no layout.
    if (sizeDelta_ == size) return;
    sizeDelta_ = size;
    Resized();
}
void GameObject::SetOffsets(Vec2 min, Vec2 max) {
    // Set before the size, as SetSizeDelta returns early when the size stays the same.
    position_ = min + (max - min) * pivot_;
    SetSizeDelta(max - min);
}
// Holds for the parent's present size: what is stored is the difference, so a stretched object
// goes on following its parent.
void GameObject::SetSize(Vec2 size) { SetSizeDelta(size - StretchedSize()); }
// Takes off the same anchor point that LocalPosition adds, with the shift past a notch in it, so
// the two agree.
void GameObject::SetLocalPosition(Vec2 position) { position_ = position - AnchorPoint(); }
void GameObject::SetLocalScale(Vec2 scale) { scale_ = scale; }
void GameObject::SetRotation(float degrees) { rotation_ = degrees; }

Affine GameObject::ToParent() const { return Affine::Placed(LocalPosition(), rotation_, scale_); }
// The object's own transform applies first, then each parent's up to the root. Nothing is
// remembered, so each call climbs the whole way.
Affine GameObject::ToWorld() const { return parent_ ? parent_->ToWorld() * ToParent() : ToParent(); }
void GameObject::SetWorldPosition(Vec2 position) {
    SetLocalPosition(parent_ ? parent_->ToWorld().Inverse()(position) : position);
}
// Brings the point into the object's space instead of turning the rectangle, so rotation and scale
// need no care of their own.
bool GameObject::ContainsWorldPoint(Vec2 point) const { return GetRect().Contains(ToWorld().Inverse()(point)); }

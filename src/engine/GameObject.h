// The object tree: what stands in a scene, its place, and the components that make it something.
//
// A GameObject owns its children and its components; everybody else holds a Ref. Destroy takes effect at the end of the frame.
// Find gives nothing where there is nothing; Need throws, which ends the callback it happens in (see Guard) and nothing else.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/Fields.h"
#include "engine/Geometry.h"
#include "lib/ClassName.h"
#include "lib/Life.h"

class Painter;
struct PointerEvent;

// The engine calls these. Which of them a class overrides is found out when it is added, so an empty one costs nothing.
// Overrides are public.
class Component : public Living {
public:
    virtual void Fields(FieldVisitor&) {}
    virtual void OnCreate() {}        // inside the call that creates the object; an inactive one waits for its first activation
    virtual void OnStart() {}         // once, before the first frame
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}     // after every OnFrame
    virtual void OnFixedStep() {}     // each Time::FixedStep of scaled time
    virtual void OnDestroy() {}
    virtual void OnFocus(bool) {}     // the application gained or lost the player's attention
    virtual void OnResize() {}        // the own rectangle has another size
    virtual void Draw(Painter&) {}    // before the children
    virtual void DrawAfter(Painter&) {}  // after them (clips, masks)
    virtual float Faded(float alpha) const { return alpha; }  // what becomes of the fade from above, for the object and all below it

    virtual void OnPointerDown(const PointerEvent&) {}
    virtual void OnPointerUp(const PointerEvent&) {}
    virtual void OnPointerClick(const PointerEvent&) {}
    virtual void OnPointerExit(const PointerEvent&) {}
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnEndDrag(const PointerEvent&) {}
    virtual bool FollowsDrag(Vec2) const { return true; }  // that way: a list that shows all it holds doesn't, and its buttons keep the press

    GameObject& Object() const { return *object_; }
    const std::string& Name() const;
    void SetActive(bool active);
    bool Enabled() const { return enabled_; }
    void SetEnabled(bool enabled);

    // Short for the same on the own object.
    GameObject* Find(std::string_view path) const;
    GameObject& Need(std::string_view path) const;
    template <class T> T* Find(std::string_view path) const;
    template <class T> T& Need(std::string_view path) const;
    template <class T> T* Get() const;

    enum Hook : unsigned { Frame = 1, LateFrame = 2, FixedStep = 4, Focus = 8, Resize = 16, Down = 32, Up = 64, Click = 128, Exit = 256, BeginDrag = 512, Drag = 1024, EndDrag = 2048, Drawn = 4096, Order = 8192, Fade = 16384 };
    bool Has(Hook hook) const { return (hooks_ & hook) != 0; }

private:
    friend class GameObject;
    friend class ObjectTree;
    GameObject* object_ = nullptr;
    unsigned hooks_ = 0;
    std::unique_ptr<Component> (*make_)() = nullptr;  // another of the same class, for clones
    bool enabled_ = true;
    bool created_ = false;
    bool started_ = false;
    bool live_ = false;  // enabled, on an active object, and told so
};

class GameObject final : public Living {
public:
    // A new object; without a parent it stands at the root of the active scene.
    static GameObject& Create(std::string name, GameObject* parent = nullptr);
    // A copy of an object and all below it, with the current settings. Callbacks are not copied, nor the components that `keeps` refuses.
    static GameObject& Clone(const GameObject& original, GameObject* parent, bool (*keeps)(const Component&) = nullptr);
    // By name or path ("Canvas/Board") among the objects of all scenes: the active ones, or hidden ones too.
    static GameObject* FindInScenes(std::string_view path, bool inactiveToo = false);
    ~GameObject() override;

    std::string name;
    std::string tag;

    // --- the tree ---
    GameObject* Parent() const { return parent_; }
    int ChildCount() const { return static_cast<int>(children_.size()); }
    GameObject& Child(int index) const { return *children_.at(index); }
    std::vector<GameObject*> Children() const;  // a copy: safe to walk while the tree changes
    GameObject* Find(std::string_view path) const;  // "Board/Tabs/RD"; inactive ones too; "" is the object itself
    GameObject& Need(std::string_view path) const;
    std::string Path() const;
    void SetParent(GameObject* parent, bool keepWorldPosition = false);  // nullptr: the root of the active scene
    int SiblingIndex() const;
    void SetSiblingIndex(int index);  // sibling order is drawing order; the last is in front
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling();
    void Destroy();     // at the end of the frame
    void DestroyNow();
    void KeepAcrossScenes();

    // --- components ---
    template <class T, class... Args> T& Add(Args&&... args) {
        auto owned = std::make_unique<T>(std::forward<Args>(args)...);
        T& component = *owned;
        Attach(std::move(owned), HooksOf<T>(), []() -> std::unique_ptr<Component> {
            if constexpr (std::is_default_constructible_v<T>) return std::make_unique<T>();
            else return nullptr;
        });
        return component;
    }
    template <class T> T* Get() const {
        for (const auto& component : components_)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    template <class T> T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    template <class T> T* Find(std::string_view path) const {
        const GameObject* node = Find(path);
        return node ? node->Get<T>() : nullptr;
    }
    template <class T> T& Need(std::string_view path = "") const {
        GameObject& node = Need(path);
        if (T* component = node.Get<T>()) return *component;
        Missing(node, typeid(T));
    }
    template <class T> T* GetInParents() const {  // the object itself first
        for (const GameObject* node = this; node; node = node->parent_)
            if (T* found = node->Get<T>()) return found;
        return nullptr;
    }
    template <class T> std::vector<T*> GetInChildren(bool inactiveToo = true) const {  // the object itself first, depth first
        std::vector<T*> found;
        Walk([&](GameObject& node) {
            for (const auto& component : node.components_)
                if (auto* match = dynamic_cast<T*>(component.get())) found.push_back(match);
        }, inactiveToo);
        return found;
    }
    void Remove(Component& component);  // at the end of the frame
    std::vector<Component*> Components() const;
    void Walk(const std::function<void(GameObject&)>& visit, bool inactiveToo = true) const;

    // --- shown or not ---
    void SetActive(bool active);
    bool ActiveSelf() const { return activeSelf_; }
    bool ActiveInHierarchy() const { return active_; }

    // --- place: a rectangle in its parent's rectangle, as canvases lay out ---
    Vec2 AnchorMin() const { return anchorMin_; }
    Vec2 AnchorMax() const { return anchorMax_; }
    Vec2 Pivot() const { return pivot_; }
    Vec2 AnchoredPosition() const;  // of the pivot, from the anchors
    Vec2 SizeDelta() const;         // the size, less what stretched anchors give
    Vec2 OffsetMin() const;         // the corners, from their anchors
    Vec2 OffsetMax() const;
    Vec2 Size() const;              // true at once after any change, layouts included
    Rect GetRect() const;           // around the pivot
    float PastNotch(bool right) const;  // how far a notch moves the children that stand at that side
    Vec2 LocalPosition() const;     // of the pivot, from the parent's pivot
    Vec2 LocalScale() const { return scale_; }
    float Rotation() const { return rotation_; }  // degrees, anticlockwise
    void SetAnchors(Vec2 min, Vec2 max);
    void SetPivot(Vec2 pivot);      // moves the object; see CommonUtils::SetPivot for one that stays
    void SetAnchoredPosition(Vec2 position);
    void SetSizeDelta(Vec2 size);
    void SetOffsets(Vec2 min, Vec2 max);
    void SetSize(Vec2 size);
    void SetLocalPosition(Vec2 position);
    void SetLocalScale(Vec2 scale);
    void SetLocalScale(float scale) { SetLocalScale({scale, scale}); }
    void SetRotation(float degrees);

    // World space is canvas units around the middle of the screen, for every canvas alike.
    Affine ToParent() const;
    Affine ToWorld() const;
    Vec2 WorldPosition() const { return ToWorld()({0, 0}); }
    void SetWorldPosition(Vec2 position);
    bool ContainsWorldPoint(Vec2 point) const;

    // Runs the operation of that name on every component that has one (pooled objects: "OnSpawn", "OnUnspawn").
    void Send(std::string_view message);

    // For layouts: the size or an element of this object has changed.
    void MarkLayout();

private:
    friend class ObjectTree;
    friend class TemplateLoader;
    GameObject() = default;
    Vec2 AnchorPoint() const;  // from the parent's pivot
    Vec2 StretchedSize() const;
    void Resized();
    void Attach(std::unique_ptr<Component> component, unsigned hooks, std::unique_ptr<Component> (*make)());
    [[noreturn]] static void Missing(const GameObject& node, const std::type_info& type);

    template <class T> static constexpr unsigned HooksOf();

    GameObject* parent_ = nullptr;
    std::vector<std::unique_ptr<GameObject>> children_;
    std::vector<std::unique_ptr<Component>> components_;
    Vec2 anchorMin_{0.5f, 0.5f}, anchorMax_{0.5f, 0.5f}, pivot_{0.5f, 0.5f}, position_, sizeDelta_{100, 100}, scale_{1, 1};
    float rotation_ = 0;
    bool activeSelf_ = true;
    bool active_ = false;
    bool doomed_ = false;
    bool sleeping_ = false;  // being built from a template: no hook runs yet
    bool keep_ = false;
};

// A component that wants messages by name.
class MessageReceiver {
public:
    virtual ~MessageReceiver() = default;
    virtual void OnMessage(std::string_view message) = 0;
};

template <class T>
constexpr unsigned GameObject::HooksOf() {
    const auto own = [](auto own, auto base, Component::Hook hook) { return std::is_same_v<decltype(own), decltype(base)> ? 0u : hook; };
    return own(&T::OnFrame, &Component::OnFrame, Component::Frame) | own(&T::OnLateFrame, &Component::OnLateFrame, Component::LateFrame) |
           own(&T::OnFixedStep, &Component::OnFixedStep, Component::FixedStep) | own(&T::OnFocus, &Component::OnFocus, Component::Focus) |
           own(&T::OnResize, &Component::OnResize, Component::Resize) | own(&T::OnPointerDown, &Component::OnPointerDown, Component::Down) |
           own(&T::OnPointerUp, &Component::OnPointerUp, Component::Up) | own(&T::OnPointerClick, &Component::OnPointerClick, Component::Click) |
           own(&T::OnPointerExit, &Component::OnPointerExit, Component::Exit) | own(&T::OnBeginDrag, &Component::OnBeginDrag, Component::BeginDrag) |
           own(&T::OnDrag, &Component::OnDrag, Component::Drag) | own(&T::OnEndDrag, &Component::OnEndDrag, Component::EndDrag) |
           own(&T::Draw, &Component::Draw, Component::Drawn) | own(&T::DrawAfter, &Component::DrawAfter, Component::Drawn) |
           own(&T::Faded, &Component::Faded, Component::Fade) |
           (requires { &T::Lifted; } ? Component::Order : 0u);
}

template <class T> T* Component::Find(std::string_view path) const { return object_->Find<T>(path); }
template <class T> T& Component::Need(std::string_view path) const { return object_->Need<T>(path); }
template <class T> T* Component::Get() const { return object_->Get<T>(); }

template <class T>
struct FieldKind<Ref<T>, std::enable_if_t<std::is_base_of_v<Component, T>>> {
    static void Read(Ref<T>& value, const std::string& text, FieldContext& context) {
        GameObject* node = context.Node(text);
        value = node ? node->Get<T>() : nullptr;
        if (!value) throw std::runtime_error("no " + ClassName(typeid(T)) + " at \"" + text + "\"");
    }
    static void Copy(Ref<T>& to, const Ref<T>& from, FieldContext& context) {
        GameObject* node = from ? context.Copied(&from->Object()) : nullptr;
        to = node ? node->Get<T>() : nullptr;
    }
};

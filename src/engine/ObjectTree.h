// The engine's own view of the object tree: what the application's loop calls. Nothing of the game includes it.
#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/GameObject.h"

class ObjectTree {
public:
    static void RunStarts();
    static void RunFixedSteps(float scaledSeconds);
    static void RunFrames();
    static void RunLateFrames();
    static void RunFocus(bool focused);
    static void DestroyDoomed();
    static void DestroyScene();                  // all but what is kept
    static void DestroyAll();
    static std::vector<GameObject*> Roots();
    static std::vector<GameObject*> Canvases();  // the one in front last
    static std::size_t Count();                  // living objects
    static void Draw(class Painter& painter, GameObject& root, const Affine& parent, float alpha);  // the node and all below it
    static const class DrawOrder* LiftOf(const GameObject& node);  // null: it is drawn in its place
    static void DrawWorld(Painter& painter, const Affine& toPixels);  // what stands on no canvas
    static GameObject& BuildSleeping(std::string name, GameObject* parent);  // no hook runs until Wake
    static std::unique_ptr<GameObject> DetachedRoot(std::string name);       // a template's tree: stands in no scene
    static void Wake(GameObject& root);
    static std::unique_ptr<GameObject> DetachedCopy(const GameObject& original, bool (*keeps)(const Component&) = nullptr);

private:
    friend class GameObject;
    friend class Component;
    struct State;
    static State& Get();
    struct Lifted {
        GameObject* node;
        Affine parent;
        float alpha;
    };
    using LiftedNodes = std::multimap<std::pair<int, float>, Lifted>;  // by order, then by the row on the screen
    static void DrawOrLift(Painter& painter, GameObject& node, const Affine& parent, float alpha, LiftedNodes& lifted);
    static void DrawInPlace(Painter& painter, GameObject& node, const Affine& parent, float alpha, LiftedNodes& lifted);
    static void Adopt(std::unique_ptr<GameObject> object, GameObject* parent);
    static std::unique_ptr<GameObject> Release(GameObject& object);
    static void Activate(GameObject& object);
    static void Create(Component& component);
    static void SyncLive(Component& component);
    static void SetLive(Component& component, bool live);
    static void End(GameObject& object);
    static void Bury(GameObject& object);
    static void Settle(GameObject& object, bool inScene, std::vector<Ref<Component>>& touched);
};

// The engine's own view of the object tree: what the application's loop calls. Nothing of the game includes it.
#pragma once
#include <functional>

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
    static std::size_t Count();                  // living objects
    static void Draw(class Painter& painter, GameObject& node, const Affine& parent, float alpha);  // the node and all below it
    static GameObject& BuildSleeping(std::string name, GameObject* parent);  // no hook runs until Wake
    static std::unique_ptr<GameObject> DetachedRoot(std::string name);       // a template's tree: stands in no scene
    static void Wake(GameObject& root);
};

// Searches in the object tree, beyond what objects offer themselves; and the sounds of an object.
#pragma once
#include <string>
#include <vector>

#include "engine/GameObject.h"

namespace GOExtentionUtil {
std::vector<GameObject*> GetAllChildCollection(const GameObject& obj);  // all below it, depth first
std::vector<GameObject*> FindGameObjectsWithTagRecursive(const GameObject& obj, const std::string& tag);  // what is deeper comes first
GameObject& GetRootParent(GameObject& obj);

// The `parentLevel`-th ancestor with such a component, among the `searchDepth` - 1 next ones.
template <class T>
T* GetComponentInParent(const Component& com, int parentLevel, int searchDepth) {
    const GameObject* ancestor = com.Object().Parent();
    for (; ancestor && searchDepth > 1; ancestor = ancestor->Parent(), --searchDepth)
        if (T* found = ancestor->Get<T>(); found && parentLevel-- == 1) return found;
    return nullptr;
}

// For screens that hold many sounds: registered once, then played by their path.
void AddMusicOnGO(GameObject& obj, const std::vector<std::string>& musicPath);
// One that nobody added sounds to is logged.
void PlayMusicOnGameObject(GameObject& obj, const std::string& musicName);   // kept; a loop goes on until it is stopped
void PlayOneShotOnGameObject(GameObject& obj, const std::string& musicName);
}  // namespace GOExtentionUtil

// Searches in the object tree, beyond what objects offer themselves.
#pragma once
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
}  // namespace GOExtentionUtil

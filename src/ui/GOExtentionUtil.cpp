#include "ui/GOExtentionUtil.h"

std::vector<GameObject*> GOExtentionUtil::GetAllChildCollection(const GameObject& obj) {
    std::vector<GameObject*> all;
    obj.Walk([&](GameObject& node) {
        if (&node != &obj) all.push_back(&node);
    });
    return all;
}

std::vector<GameObject*> GOExtentionUtil::FindGameObjectsWithTagRecursive(const GameObject& obj, const std::string& tag) {
    std::vector<GameObject*> found;
    for (GameObject* child : obj.Children()) {
        for (GameObject* below : FindGameObjectsWithTagRecursive(*child, tag)) found.push_back(below);
        if (child->tag == tag) found.push_back(child);
    }
    return found;
}

GameObject& GOExtentionUtil::GetRootParent(GameObject& obj) { return obj.Parent() ? GetRootParent(*obj.Parent()) : obj; }

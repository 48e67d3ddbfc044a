// Screens and their parts as files: content/ui/<path>.xml. The element's name is the kind of node (a built-in kind or a registered
// component), nesting is the tree, order is drawing order. See docs/architecture.md.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/GameObject.h"

namespace Templates {
// The template of that path; null, and an error line that says where, when it is missing or damaged.
const GameObject* Load(std::string_view path);
bool Exists(std::string_view path);
// A new object of it under a parent (nullptr: the root of the active scene), all hooks run. Null when it can't be loaded.
GameObject* Instantiate(std::string_view path, GameObject* parent);
void Clear();
void SetFolder(std::string folder);  // tests

// Makes a component known by the name that templates use.
void Register(std::string name, std::function<Component&(GameObject&)> add);
template <class T>
void Register(std::string name) {
    Register(std::move(name), [](GameObject& object) -> Component& { return object.Add<T>(); });
}
}  // namespace Templates

// What the resource manager hands out. The kind follows from the end of the asset's path.
#pragma once
#include <string>
#include <variant>

#include "engine/Sprite.h"

struct ObjectTemplate {   // ".prefab": a template, by its path
    std::string path;
    friend bool operator==(const ObjectTemplate&, const ObjectTemplate&) = default;
};
// Nothing, a text, a sprite (".png") or a template.
using Asset = std::variant<std::monostate, std::string, SpritePtr, ObjectTemplate>;

inline bool IsNothing(const Asset& asset) { return asset.index() == 0; }
template <class T>
T AssetAs(const Asset& asset) {  // an empty one when it is of another kind
    const T* value = std::get_if<T>(&asset);
    return value ? *value : T();
}

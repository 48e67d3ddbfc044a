// What the resource manager hands out.
#pragma once
#include <string>
#include <variant>

#include "engine/Sprite.h"

struct ObjectTemplate {   // by its path below content/ui
    std::string path;
    friend bool operator==(const ObjectTemplate&, const ObjectTemplate&) = default;
};
// Nothing, a text, a sprite or a template.
using Asset = std::variant<std::monostate, std::string, SpritePtr, ObjectTemplate>;

inline bool IsNothing(const Asset& asset) { return asset.index() == 0; }
template <class T>
T AssetAs(const Asset& asset) {  // an empty one when it is of another kind
    const T* value = std::get_if<T>(&asset);
    return value ? *value : T();
}

// A trait of a cat as a small coloured sign.
#pragma once
#include <string>

#include "engine/GameObject.h"
#include "game/cats/CatsInfoLoader.h"

class CatPage_Tag : public Component {
public:
    void SetInfo(CatCharacterTagType type, const std::string& name);
};

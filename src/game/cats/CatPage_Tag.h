// A trait of a cat as a small coloured sign.
#pragma once
#include <string>

#include "engine/GameObject.h"

enum class CatCharacterTagType { Buff = 0, Normal = 1, Debuff = 2 };

class CatPage_Tag : public Component {
public:
    void SetInfo(CatCharacterTagType type, const std::string& name);
};

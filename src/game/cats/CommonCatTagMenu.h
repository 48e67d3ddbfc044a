// Explains a cat's trait.
#pragma once
#include <string>
#include <vector>

#include "engine/Sprite.h"
#include "ui/menus/CommonMenu.h"

// Enough to pass it by value: a scoped enum declared like this has int beneath it.
enum class CatCharacterTagType;

class CommonCatTagMenu : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/CommonCatTagMenu", false};
    // DoShow takes the type's number as index, so the order must follow the enum's values.
    std::vector<SpritePtr> allCharacterTypeSprites;  // by CatCharacterTagType
    void Fields(FieldVisitor& field) override { field("allCharacterTypeSprites", allCharacterTypeSprites); }
    void InitData() override;
    void DoShow(const std::string& name, CatCharacterTagType catCharacterTagType, const std::string& describe);
};

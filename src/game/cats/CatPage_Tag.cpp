/*
 * Shows the child node that matches the trait's type, hides the others, and writes the name only
 * into the one shown.
 */
#include "game/cats/CatPage_Tag.h"

#include "engine/Text.h"

void CatPage_Tag::SetInfo(CatCharacterTagType type, const std::string& name) {
    for (const auto& [node, kind] : {std::pair("Buff", CatCharacterTagType::Buff), std::pair("Normal", CatCharacterTagType::Normal),
                                     std::pair("DeBuff", CatCharacterTagType::Debuff)}) {
        Need(node).SetActive(kind == type);
        if (kind == type) Need<Text>(std::string(node) + "/Name").SetText(name);
    }
}

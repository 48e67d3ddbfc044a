/*
 * Finds pictures by a name made of the type's name, a slash and the key; the number and guild
 * forms turn their argument into text and end in the same lookup.
 */
#include "data/ResManager.h"

#include <algorithm>
#include <charconv>


SpritePtr ResManager::GetSprite(ResType type, std::string_view key) {
    const auto index = static_cast<std::size_t>(type);
    const bool none = type == ResType::Adv_BuffTips || type == ResType::ATKIcon || type == ResType::ActivityBGSpinePack;
    if (key.empty() || none || index >= resTypeNames.size()) return nullptr;
    char name[160];  // lists ask again and again: no allocation for a known one
    const std::string_view kind = resTypeNames[index];
    // The 1 is for the slash; a name over 160 characters gives null, not a cut one.
    if (kind.size() + 1 + key.size() > sizeof name) return nullptr;
    char* end = std::copy(kind.begin(), kind.end(), name);
    *end++ = '/';
    end = std::copy(key.begin(), key.end(), end);
    return Pictures::Find(std::string_view(name, static_cast<std::size_t>(end - name)));
}
SpritePtr ResManager::GetSprite(ResType type, int key) {
    // The longest int, -2147483648, takes 11 characters.
    char digits[16];
    const auto end = std::to_chars(digits, digits + sizeof digits, key).ptr;
    return GetSprite(type, std::string_view(digits, static_cast<std::size_t>(end - digits)));
}

SpritePtr ResManager::GetSprite_GuildIcon(int icon) { return GetSprite(ResType::GuildIcon, "Association_Head_" + std::to_string(icon)); }

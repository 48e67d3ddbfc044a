// What the cards of all lists of cats show, each part in nodes of the same names.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "game/cats/CatStates.h"

namespace CatCards {
void ShowFace(const GameObject& card, int catId);                         // "CatMask/Cat", and its rarity in "Level"
void ShowState(const GameObject& card, CatState state);                   // "State"
std::string NameOf(int catId);                                            // also of one that only a later version knows
void ShowIdentity(const GameObject& names, int catId);                    // "Name" and "Gender"
// "Atk", "Interact", "Star", "Closeness": the value by which the list is sorted. `always`: where that is none of them, the last two.
void ShowValue(const GameObject& values, int catId, int sortType, bool always);
// The cat's own page, from which the player may turn to the others given.
void OpenPage(int catId, const std::vector<int>& others, const Owner& owner, std::function<void()> closed = nullptr);
}  // namespace CatCards

// What the furniture stores and the decoration screen do alike.
#pragma once
#include <vector>

#include "net/ReplyCall.h"

class UIBase;
struct FurnitureItem;

namespace Furnishing {
using Pieces = std::vector<const FurnitureItem*>;
void Buy(const Pieces& pieces, const Owner& owner, ReplyCall success);    // for gold, all or none
void Place(const Pieces& pieces, const Owner& owner, ReplyCall success);  // each in its part of the hall's room
void GoOn(UIBase& from, const char* menu);                                // the other of the two screens: over this one, or back to it below
void GoRoom();                                                            // closes what is open, and shows the player how it looks
}  // namespace Furnishing

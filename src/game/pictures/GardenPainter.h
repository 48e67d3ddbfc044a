// Pictures of the garden's decorations and backgrounds, from the very drawings that stand in the garden.
#pragma once
#include <string_view>

#include "engine/Sprite.h"

// The still picture of a moving decoration ("GardenDeco", "19"), what the bag shows of an item ("Item_AdvBonus", "24_6"),
// and a set of the shop ("GardenStoreSet", "1"). Empty for all others.
Painting PaintGarden(std::string_view kind, std::string_view key);

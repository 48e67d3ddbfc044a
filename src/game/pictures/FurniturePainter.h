// Draws furniture and the rooms that stand full of it, from the looks of its suits.
#pragma once
#include "engine/Sprite.h"

// A piece by its number: 23 is part 3 of suit 2. Parts 8 and 9 are the floor and the wall.
Painting PaintFurniture(int number, bool atNight = false);  // in the size that it has in a room
Painting PaintFurnitureItem(int number);  // as it lies in the bag
Painting PaintRoom(int suit);             // with all nine, small

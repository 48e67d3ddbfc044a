// The hotel and its street by every light. They are drawn once, by day; dusk and night come from that drawing.
#pragma once
#include <string_view>

#include "engine/Sprite.h"

Painting PaintHotel(std::string_view kind, std::string_view key);  // "HotelStreet", "2_Night"; or the small picture of something in a list. Else nothing

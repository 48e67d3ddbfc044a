// Paints a picture for any kind and key that has no drawn file, so that no screen ever shows a hole.
#pragma once
#include <string_view>

#include "engine/Sprite.h"

Painting PaintPicture(std::string_view kind, std::string_view key);  // the same on every machine
void InstallPicturePainter();  // and the looks of figures: a cat's face is that of its figure

// Which figure file stands for a kind, and how the key colours it: every cat has a coat and eyes of its own.
#pragma once
#include <string_view>

#include "engine/Figure.h"

FigureLook LookOfFigure(std::string_view kind, std::string_view key);  // the same on every machine

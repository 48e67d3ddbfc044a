// Which figure file stands for a kind, and how the key colours it: every cat has a coat and eyes of its own.
#pragma once
#include <string_view>
#include <vector>

#include "engine/Figure.h"

std::vector<std::string_view> FigureKinds();  // in the order of SpineResType
FigureLook LookOfFigure(std::string_view kind, std::string_view key);  // the same on every machine

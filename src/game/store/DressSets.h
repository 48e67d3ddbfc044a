// A set of clothes for a cat: most cost the game's own money, some real one. The one way to buy them, for the store and the dress room.
#pragma once
#include <functional>
#include <string>

#include "game/cats/CatDressLoader.h"
#include "lib/Life.h"

void BuyDressSet(const CatDressLoader::CatDecoSetInfo& set, const std::string& source, const Owner& owner, std::function<void()> bought);

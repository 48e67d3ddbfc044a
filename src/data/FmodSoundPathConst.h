// The sound events of the game by name, so that a misspelt one does not build.
#pragma once

namespace FmodSoundPathConst {
using Path = const char*;
#define PATH(name, path) inline constexpr Path name = path;
#include "data/FmodSoundPaths.inc"
#undef PATH

inline constexpr Path all[] = {  // a folder ends in "/"; its events follow
#define PATH(name, path) name,
#include "data/FmodSoundPaths.inc"
#undef PATH
};
}  // namespace FmodSoundPathConst

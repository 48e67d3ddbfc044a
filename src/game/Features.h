// Each feature names its managers, player-data modules, tables, components and pooled objects in an Install of its own, which stands
// in Features.inc.
#pragma once

#define FEATURE(name) void Install##name();
#include "game/Features.inc"
#undef FEATURE

void InstallFeatures();

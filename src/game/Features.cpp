/*
 * Expands the same feature list twice, into declarations and then calls.
 */
#include "game/Features.h"

#define FEATURE(name) void Install##name();
#include "game/Features.inc"
#undef FEATURE

void InstallFeatures() {
#define FEATURE(name) Install##name();
#include "game/Features.inc"
#undef FEATURE
}

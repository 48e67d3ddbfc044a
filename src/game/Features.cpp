#include "game/Features.h"

void InstallFeatures() {
#define FEATURE(name) Install##name();
#include "game/Features.inc"
#undef FEATURE
}

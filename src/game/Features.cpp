#include "game/Features.h"

void InstallFeatures() { InstallItems(); }

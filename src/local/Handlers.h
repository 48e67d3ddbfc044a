// What the game server answers, a file a feature.
#pragma once

void InstallBasicHandlers();
void InstallItemHandlers();

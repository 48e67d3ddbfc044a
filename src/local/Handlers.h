// What the game server answers, a file a feature.
#pragma once

void InstallBasicHandlers();
void InstallItemHandlers();

// And the web services.
void InstallUpdateServices();  // tables and bundles, from the folder `updates` among the player's files

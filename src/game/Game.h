// What the game itself adds to the engine at its start: components, scenes, the first screen.
#pragma once

namespace Game {
void Start();
}  // namespace Game

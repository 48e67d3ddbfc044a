// The way from a worker thread back to the main thread, where the whole game runs.
#pragma once
#include <functional>

#include "lib/Life.h"

namespace Loom {
// From any thread. Runs in the next frame, or in the first one after `delay` seconds of game time. Make the owner on the main thread.
void QueueOnMainThread(const Owner& owner, std::function<void()> action, float delay = 0);
void Frame();  // by the application object
}  // namespace Loom

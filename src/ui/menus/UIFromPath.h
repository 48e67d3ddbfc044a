// Where a menu was opened from: the first argument of those that act differently then.
#pragma once

enum class UIFromPath { basePath = 0, Indoor = 1, Task = 2 };

// The log, and the one place where failures end: Guard.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "lib/Life.h"

namespace Log {
enum class Level { Info, Warning, Error };
void Info(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);

// Called for every line, in the order of listening, on the thread that logs.
void Listen(const Owner& owner, std::function<void(Level, const std::string& text)> listener);
void SetQuiet(bool quiet);  // true: nothing below an error is printed (listeners still hear it)
}  // namespace Log

// Runs one callback. An exception is logged as an error with the callback's name and ends that call, nothing else.
// Returns false when it failed.
bool Guard(std::string_view name, const std::function<void()>& call);

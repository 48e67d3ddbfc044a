/*
 * Every log line passes through Write, which prints it to stderr and then raises it to the
 * listeners, all under one lock that Listen takes too. A failure becomes such a line as well: its
 * exception is rethrown to read its text, and the names of this thread's running guards go in
 * front.
 */
#include "lib/Log.h"

#include <cstdio>
#include <exception>
#include <mutex>

#include "lib/Signal.h"
#include "lib/Trial.h"

namespace {
// Recursive because a listener may log from inside Raise, which enters Write again on the same
// thread.
std::recursive_mutex mutex;  // the report worker logs too
bool quiet = false;

Signal<Log::Level, const std::string&>& Listeners() {
    static Signal<Log::Level, const std::string&> listeners;
    return listeners;
}

void Write(Log::Level level, std::string_view text) {
    const std::lock_guard lock(mutex);
    const std::string line(text);
    constexpr const char* names[] = {"", "warning: ", "error: "};
    if (!quiet || level == Log::Level::Error) std::fprintf(stderr, "%s%s\n", names[static_cast<int>(level)], line.c_str());
    static int depth = 0;
    // A listener that logs on each line is raised three times, at depths 0, 1 and 2; the fourth
    // line is only printed.
    if (depth > 2) return;  // a listener that fails is a line of its own: it must not hear of itself for ever
    ++depth;
    Listeners().Raise(level, line);
    --depth;
}
}  // namespace

void Log::Info(std::string_view text) { Write(Level::Info, text); }
void Log::Warning(std::string_view text) { Write(Level::Warning, text); }
void Log::Error(std::string_view text) { Write(Trial::Takes() ? Level::Warning : Level::Error, text); }
void Log::Listen(const Owner& owner, std::function<void(Level, const std::string&)> listener) {
    const std::lock_guard lock(mutex);
    Listeners().Add(owner, std::move(listener));
}
void Log::SetQuiet(bool value) { quiet = value; }

std::string Log::Way() {
    std::string way;
    // Each outer name goes in front: "Click" inside "Menu" gives "Menu > Click".
    for (const Place* place = Place::here; place; place = place->outer) way = place->text(place->name) + (way.empty() ? "" : " > ") + way;
    return way;
}
void Log::Failure() {
    const std::string way = Way();
    try {
        // Needs an exception in handling: a bare throw without one ends the program.
        throw;
    } catch (const std::exception& error) {
        Error(way + ": " + error.what());
    } catch (...) {
        Error(way + ": unknown failure");
    }
}

bool Guard(std::string_view name, const std::function<void()>& call) {
    return Guard([&] { return std::string(name); }, call);
}

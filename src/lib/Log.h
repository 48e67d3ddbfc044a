// The log, and the one place where failures end: Guard.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

#include "lib/Life.h"

namespace Log {
enum class Level { Info, Warning, Error };
void Info(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);

// Called for every line, in the order of listening, on the thread that logs.
void Listen(const Owner& owner, std::function<void(Level, const std::string& text)> listener);
std::string Way();          // the guards that run now, from the outside in
void Failure();             // an error line of the exception that is being handled
void SetQuiet(bool quiet);  // true: nothing below an error is printed (listeners still hear it)

// The guards that run now, from the inside out: a failure tells the whole way to its place.
struct Place {
    const void* name;
    std::string (*text)(const void* name);
    const Place* outer = here;
    Place(const void* itsName, std::string (*itsText)(const void*)) : name(itsName), text(itsText) { here = this; }
    Place(const Place&) = delete;
    Place& operator=(const Place&) = delete;
    ~Place() { here = outer; }
    static inline thread_local const Place* here = nullptr;
};
}  // namespace Log

// Runs one callback. An exception is logged as an error with the callback's name and ends that call, nothing else.
// Returns false when it failed.
bool Guard(std::string_view name, const std::function<void()>& call);
// The same for what runs in every frame: the name is only put together when there is something to report.
template <class Name, class Call>
    requires std::is_invocable_r_v<std::string, Name>
bool Guard(const Name& name, const Call& call) {
    const Log::Place place(&name, [](const void* own) { return std::string((*static_cast<const Name*>(own))()); });
    try {
        call();
        return true;
    } catch (...) {
        Log::Failure();
        return false;
    }
}

/*
 * Leaves a log when one of the listed signals ends the program. Capture prepares the path, a stack
 * of its own and the handlers while all is well; OnCrash then only adds the time to the path,
 * writes through a plain file descriptor, and puts the former handlers back.
 */
#include "engine/CrashLog.h"

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <charconv>
#include <csignal>
#include <cstring>
#include <ctime>
#include <filesystem>

namespace {
constexpr int signals[] = {SIGSEGV, SIGABRT, SIGBUS, SIGFPE, SIGILL};
struct sigaction former[std::size(signals)];
char stem[1024], user[64];  // ready before a crash: then nothing may be allocated

void Say(int file, const char* text) { (void)!write(file, text, std::strlen(text)); }

void OnCrash(int signal) {
    char path[sizeof stem + 32], number[16] = {};
    std::strcpy(path, stem);
    // The 8 bytes held back leave room for ".log" and its closing zero.
    char* end = std::to_chars(path + std::strlen(path), path + sizeof path - 8, static_cast<long long>(std::time(nullptr))).ptr;
    std::strcpy(end, ".log");
    if (const int file = open(path, O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600); file >= 0) {
        std::to_chars(number, number + sizeof number - 1, signal);
        const char* const head[] = {"signal ", number, "\nplayer ", user, "\n"};
        for (const char* text : head) Say(file, text);
        void* stack[64];
        backtrace_symbols_fd(stack, backtrace(stack, 64), file);
        close(file);
    }
    // The fault happens again on return, and finds who handled it before.
    for (std::size_t i = 0; i < std::size(signals); ++i) sigaction(signals[i], &former[i], nullptr);
}

// A text that is too long is cut, and the closing zero is always set.
template <std::size_t size>
void Keep(char (&target)[size], const std::string& text) { target[text.copy(target, size - 1)] = '\0'; }
}  // namespace

void CrashLog::SetUser(const std::string& name) { Keep(user, name); }

void CrashLog::Capture(const std::string& folder) {
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    // A filled stem means the handlers are in place. A second installation would store OnCrash
    // itself as the former handler, and a crash would come back to it without end; a later call
    // changes the folder only.
    const bool first = stem[0] == '\0';
    Keep(stem, folder + "crash-");
    if (!first) return;
    void* once[1];
    backtrace(once, 1);  // loads what it needs
    static char ownStack[128 << 10];  // the usual one may be what has run out
    const stack_t own{ownStack, 0, sizeof ownStack};
    sigaltstack(&own, nullptr);
    struct sigaction action{};
    action.sa_handler = OnCrash;
    action.sa_flags = SA_ONSTACK;
    for (std::size_t i = 0; i < std::size(signals); ++i) sigaction(signals[i], &action, &former[i]);
}

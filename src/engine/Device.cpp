/*
 * Tells what the game runs on and how it is connected, gives the device a lasting id, and hands
 * links to the browser callback. Model and processor data come from system properties on Android,
 * elsewhere from uname and /proc/cpuinfo. Reaches builds on Network, which looks at the interfaces
 * anew on each call.
 */
#include "engine/Device.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>
#ifdef __ANDROID__
#include <sys/system_properties.h>
#else
#include <sys/utsname.h>
#endif

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <memory>
#include <random>

#include "engine/Files.h"
#include "lib/Log.h"
#include "lib/Utf8.h"

namespace {
#ifdef __ANDROID__
std::string Property(const char* name) {
    char value[PROP_VALUE_MAX] = "";
    __system_property_get(name, value);
    return value;
}
#else
// The first matching line counts, so with several cores it is the first one's. The result is empty
// if there is no such line or file.
std::string OfProcessor(const std::string& name) {  // "model name", "cpu MHz"
    std::ifstream file("/proc/cpuinfo");
    for (std::string line; std::getline(file, line);)
        if (line.starts_with(name) && line.find(": ") != std::string::npos) return line.substr(line.find(": ") + 2);
    return "";
}
#endif
}  // namespace

#ifdef __ANDROID__
std::string Device::Model() { return Property("ro.product.model"); }
std::string Device::Processor() { return Property("ro.soc.model"); }
int Device::ProcessorSpeed() {
    constexpr int thousand = 1000;
    int speed = 0;                                  // kHz
    std::ifstream("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq") >> speed;
    // 2400000 kHz become 2400 MHz; a file that can't be read leaves 0.
    return speed / thousand;
}
#else
std::string Device::Model() {
    utsname system{};
    return uname(&system) ? "unknown" : std::string(system.sysname) + " " + system.machine;
}
std::string Device::Processor() { return OfProcessor("model name"); }
// atoi stops at the point, so "2400.000" gives 2400, and an empty text gives 0.
int Device::ProcessorSpeed() { return std::atoi(OfProcessor("cpu MHz").c_str()); }
#endif

// In a file of its own: a player who clears the stored settings is still on the same device.
std::string Device::Id() {
    const std::string file = Files::Persistent() + "device.txt";
    if (const auto known = Files::ReadOwn(file); known && !known->empty()) return *known;
    static const std::string made = [] {          // the same until the game ends, even where it can't be kept
        std::random_device random;
        // Four numbers of eight hex digits each, and the closing zero.
        char id[33];
        std::snprintf(id, sizeof id, "%08x%08x%08x%08x", random(), random(), random(), random());
        return std::string(id);
    }();
    Files::WritePrivate(file, made);
    return made;
}

// Links come from servers and tables.
bool Device::OpenUrl(const std::string& link) {
    const std::string scheme = Utf8::Lower(link.substr(0, link.find("://")));
    const bool plain = std::all_of(scheme.begin(), scheme.end(), [](unsigned char letter) { return std::isalnum(letter) || letter == '-' || letter == '.'; });
    if (scheme.size() == link.size() || scheme.empty() || !std::isalpha(static_cast<unsigned char>(scheme[0])) || !plain || scheme == "file") {
        Log::Warning("this is no link to open: " + link);
        return false;
    }
    if (browser) browser(link);
    return true;
}

bool Device::Reaches(const std::string& host) {
    // The device's own addresses need no network, and Network leaves the loopback interface out,
    // so they are asked for first.
    return online && (host.starts_with("127.") || host == "localhost" || host == "::1" || Network() != NetworkKind::None);
}

NetworkKind Device::Network() {
    if (!online) return NetworkKind::None;
    ifaddrs* first = nullptr;
    if (getifaddrs(&first)) return NetworkKind::None;
    // Frees the list on the early return in the loop as well.
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> all(first, freeifaddrs);
    NetworkKind kind = NetworkKind::None;
    for (const ifaddrs* one = first; one; one = one->ifa_next) {
        const bool usable = one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6) &&
                            (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
        if (!usable) continue;
        const std::string name = one->ifa_name;
        const bool carrier = name.starts_with("rmnet") || name.starts_with("ccmni") || name.starts_with("pdp_ip") || name.starts_with("wwan");
        // Any other running interface wins at once, while a carrier's is only remembered until the
        // list ends: rmnet0 followed by wlan0 gives Local, rmnet0 alone gives Carrier.
        if (!carrier) return NetworkKind::Local;
        kind = NetworkKind::Carrier;
    }
    return kind;
}

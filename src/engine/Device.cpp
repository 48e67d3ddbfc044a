#include "engine/Device.h"

#include <sys/utsname.h>

#include <cstdio>
#include <random>

#include "engine/Files.h"
#include "lib/Log.h"

std::string Device::Model() {
    utsname system{};
    return uname(&system) ? "unknown" : std::string(system.sysname) + " " + system.machine;
}

// In a file of its own: a player who clears the stored settings is still on the same device.
std::string Device::Id() {
    const std::string file = Files::Persistent() + "device.txt";
    if (const auto known = Files::Read(file); known && !known->empty()) return *known;
    std::random_device random;
    char id[33];
    std::snprintf(id, sizeof id, "%08x%08x%08x%08x", random(), random(), random(), random());
    Files::WritePrivate(file, id);
    return id;
}

void Device::OpenUrl(const std::string& url) {
    if (!url.starts_with("https://") && !url.starts_with("http://")) return Log::Warning("Device: no web address to open");
    if (browser) browser(url);
}

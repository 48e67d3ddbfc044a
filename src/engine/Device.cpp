#include "engine/Device.h"

#include <sys/utsname.h>

#include <cstdio>
#include <random>

#include "engine/Preferences.h"
#include "lib/Log.h"

std::string Device::Model() {
    utsname system{};
    return uname(&system) ? "unknown" : std::string(system.sysname) + " " + system.machine;
}

std::string Device::Id() {
    constexpr const char* key = "DeviceId";
    if (!Preferences::Has(key)) {
        std::random_device random;
        char id[33];
        std::snprintf(id, sizeof id, "%08x%08x%08x%08x", random(), random(), random(), random());
        Preferences::SetText(key, id);
    }
    return Preferences::GetText(key);
}

void Device::OpenUrl(const std::string& url) {
    if (!url.starts_with("https://") && !url.starts_with("http://")) return Log::Warning("Device: no web address to open");
    if (browser) browser(url);
}

#include "engine/Device.h"

#include <sys/utsname.h>

#include <cstdio>
#include <random>

#include "engine/Preferences.h"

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

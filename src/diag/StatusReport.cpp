/*
 * Gathers what is known of the device and the game, names the report, and turns it into one
 * archive and back. Describe has to run before GenerateReportPath and Pack: the path takes
 * version, time and device from basicInfo, and Pack writes basicInfo as the first entry. Pack and
 * Unpack go by the same entry names, which decide what an entry is decoded into.
 */
#include "diag/StatusReport.h"

#include <sys/utsname.h>

#include <cstdio>
#include <ctime>
#include <thread>

#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/VersionManager.h"
#include "engine/Device.h"
#include "engine/Time.h"
#include "net/KbeConfigConst.h"
#include "net/PlayerDataManager.h"

namespace {
constexpr const char *basicName = "basic", *logName = "logs", *statsFolder = "stats/", *comment = "vesparo status report";
constexpr int openGLES3 = 11;                            // the only one that there is; other numbers are for others
// Ticks are 100 ns long, so one second after the start of 1970 is 621355968010000000.
constexpr std::int64_t ticksOfSecond = 10'000'000, ticksBefore1970 = 621'355'968'000'000'000;

template <class T>
ZipArchive::ZipFile Entry(const std::string& name, const T& value) {
    SerdeBuffer buffer;
    SerdeBufferSlice content;
    BinarySerdeSupport().Ser(value, buffer);
    content.UpdateLen(buffer);
    return {name, content};
}
template <class T>
void Decode(const ZipArchive::ZipFile& entry, T& value) {
    SerdeBuffer buffer = entry.content.ToBuffer();
    BinarySerdeSupport().De(value, buffer);
}
}  // namespace

void StatusReport::Describe(double runningTime) {
    utsname system{};
    uname(&system);
    basicInfo.deviceGuid = Device::Id();
    basicInfo.deviceName = basicInfo.deviceModel = Device::Model();
    basicInfo.deviceOS = std::string(system.sysname) + " " + system.release;
    basicInfo.cpuName = Device::Processor();
    basicInfo.cpuFrequency = Device::ProcessorSpeed();
    basicInfo.cpuCount = static_cast<std::int32_t>(std::thread::hardware_concurrency());
    basicInfo.gpuName = Device::graphics;
    basicInfo.gpuVendor = Device::graphicsVendor;
    basicInfo.graphicsAPIType = openGLES3;
    // 1500 ms become 15,000,000 ticks before the shift to the year 1. GenerateReportPath takes
    // both steps back, so the two must change together.
    basicInfo.collectTime = Time::DeviceMilliseconds() * (ticksOfSecond / 1000) + ticksBefore1970;
    basicInfo.gameRunningTime = runningTime;
    basicInfo.appVersion = VersionManager::GetNewestVersionByPack();
}

std::string StatusReport::GenerateReportPath(bool activeSubmit, const std::string& logType) const {
    std::string path = statsFolder;
    // A `logType` overrides `activeSubmit`: "Crash" gives "3_Crash_", an empty one "True_" or
    // "False_". Without player data the path goes straight from the folder to the device.
    if (const auto* player = FindData<GamePlayerData>())
        path += (logType.empty() ? activeSubmit ? "True" : "False" : "3_" + logType) + "_" + KbeConfigConst::playerID + "_CV" + basicInfo.appVersion + "_SV" + player->GetServerVersion() + "#";
    const std::time_t seconds = (basicInfo.collectTime - ticksBefore1970) / ticksOfSecond;
    std::tm time{};
    gmtime_r(&seconds, &time);
    char text[64];                                       // the day before the month
    // 5 March 2024, 14:07:09 and a half, ends in ".2024.05.03.14.07.09.5000000.quorStats". The
    // remainder needs no shift to 1970, as ticksBefore1970 is a whole number of seconds.
    std::snprintf(text, sizeof text, ".%04d.%02d.%02d.%02d.%02d.%02d.%07d.quorStats", time.tm_year + 1900, time.tm_mday, time.tm_mon + 1, time.tm_hour, time.tm_min, time.tm_sec,
                  static_cast<int>(basicInfo.collectTime % ticksOfSecond));
    return path + basicInfo.deviceGuid + text;
}

// A quarter of the way is spent on writing the entries, the rest on packing them.
std::optional<std::string> StatusReport::Pack(const CancelToken& token, float part) const {
    const float entries = part / 4;
    std::vector<ZipArchive::ZipFile> files{Entry(basicName, basicInfo)};
    token.SetProgress(entries * 0.1f);
    files.push_back(Entry(logName, logData));
    token.SetProgress(entries * 0.2f);
    for (const auto& [name, history] : statusData) {
        if (token.IsCancelRequested()) return std::nullopt;
        files.push_back(Entry(statsFolder + name, history));
        // The two fixed entries are taken off the count: after the first of four histories this is
        // a quarter of `entries`. Without histories the loop is not entered, so nothing is divided
        // by zero.
        token.SetProgress(entries * static_cast<float>(files.size() - 2) / static_cast<float>(statusData.size()));
    }
    return ZipArchive::Write(files, comment, token, entries, part - entries);
}

StatusReport StatusReport::Unpack(std::string_view archive) {
    StatusReport report;
    for (const ZipArchive::ZipFile& entry : ZipArchive::Read(archive)) {
        // The whole names are compared first, then the prefix, which is cut off again: "stats/fps"
        // is kept as "fps". Other names are passed over, and what has no entry keeps its default.
        if (entry.name == basicName) Decode(entry, report.basicInfo);
        else if (entry.name == logName) Decode(entry, report.logData);
        else if (entry.name.starts_with(statsFolder)) Decode(entry, report.statusData.emplace_back(entry.name.substr(std::string_view(statsFolder).size()), SerdeObject()).second);
    }
    return report;
}

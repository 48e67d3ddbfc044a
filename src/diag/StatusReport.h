// All that the support learns of a device and its last minutes, packed into one file.
#pragma once
#include "diag/LogData.h"
#include "lib/ZipArchive.h"

struct StatusReport {
    struct BasicInfo {
        bool hasError = false;
        std::string deviceGuid, deviceName, deviceModel, deviceOS, cpuName;
        std::int32_t cpuFrequency = 0, cpuCount = 0;     // MHz
        std::string gpuName;
        std::int32_t gpuID = 0;
        std::string gpuVendor;
        std::int32_t gpuVendorID = 0, gpuMemorySize = 0, graphicsAPIType = 0;
        std::int64_t collectTime = 0;                    // in 100 ns since the year 1
        double gameRunningTime = 0;                      // seconds in the foreground
        std::string appVersion;
        std::int32_t tag0 = 0, tag1 = 0, tag2 = 0;
        std::uint64_t flag = 0;
        std::string userTitle, userMessage, userContact; // of who writes to the support
        static constexpr auto serde = SerdeFields(
            "Vesparo.Logging.StatusReport+BasicInfo", SerdeField("hasError", &BasicInfo::hasError), SerdeField("deviceGuid", &BasicInfo::deviceGuid),
            SerdeField("deviceName", &BasicInfo::deviceName), SerdeField("deviceModel", &BasicInfo::deviceModel), SerdeField("deviceOS", &BasicInfo::deviceOS),
            SerdeField("cpuName", &BasicInfo::cpuName), SerdeField("cpuFrequency", &BasicInfo::cpuFrequency), SerdeField("cpuCount", &BasicInfo::cpuCount),
            SerdeField("gpuName", &BasicInfo::gpuName), SerdeField("gpuID", &BasicInfo::gpuID), SerdeField("gpuVendor", &BasicInfo::gpuVendor),
            SerdeField("gpuVendorID", &BasicInfo::gpuVendorID), SerdeField("gpuMemorySize", &BasicInfo::gpuMemorySize),
            SerdeField("graphicsAPIType", &BasicInfo::graphicsAPIType), SerdeField("collectTime", &BasicInfo::collectTime),
            SerdeField("gameRunningTime", &BasicInfo::gameRunningTime), SerdeField("appVersion", &BasicInfo::appVersion), SerdeField("tag0", &BasicInfo::tag0),
            SerdeField("tag1", &BasicInfo::tag1), SerdeField("tag2", &BasicInfo::tag2), SerdeField("flag", &BasicInfo::flag),
            SerdeField("userTitle", &BasicInfo::userTitle), SerdeField("userMessage", &BasicInfo::userMessage), SerdeField("userContact", &BasicInfo::userContact));
    };
    BasicInfo basicInfo;
    LogData logData;
    std::vector<std::pair<std::string, SerdeObject>> statusData;  // the histories, by their providers' names

    void Describe(double runningTime);                   // the device, and the present time
    // Where it is kept and what the server knows it by: "stats/True_10001_CV2.8.7_SV1#<device>.<time>.quorStats". Of a `logType`, the
    // kind is "3_" and that.
    std::string GenerateReportPath(bool activeSubmit, const std::string& logType) const;
    std::optional<std::string> Pack(const CancelToken& token, float part) const;  // on any thread; nothing when it was cancelled
    static StatusReport Unpack(std::string_view archive);                         // throws for a damaged one
};

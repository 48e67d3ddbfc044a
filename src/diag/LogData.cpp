/*
 * Sorts each line under a distinct log, found by the hash of its level and stack trace, and also
 * keeps it by itself. Lines refer to logs by a running number that is never reused, and the views
 * subtract the number of dropped logs to find the place.
 */
#include "diag/LogData.h"

#include "lib/Crc32.h"

void LogData::Add(Log::Level level, const std::string& message, const std::string& stackTrace, double time) {
    const auto hash = static_cast<std::int32_t>(Crc32::GetCrc32(std::to_string(static_cast<int>(level)) + stackTrace));
    auto known = logHashIndexDict.find(hash);
    if (known != logHashIndexDict.end()) {
        // The type sits in the lowest two bits, the count above: 4 + 2 = 6 is one of type 2, and
        // two more make 14.
        logs[known->second - logRingBufferOffset].occurenceAndType += 4;
    } else {
        const std::int32_t index = logRingBufferOffset + logs.Count();
        if (logs.Count() == logs.Capacity()) {
            // Forgotten before its log goes, or a later line with this hash would lead to a place
            // that is gone.
            logHashIndexDict.erase(logs[0].stackTraceHash);
            ++logRingBufferOffset;
        }
        logs.PushBack({time, message, stackTrace, 4 + static_cast<std::int32_t>(level), hash});
        known = logHashIndexDict.emplace(hash, index).first;
    }
    instances.PushBack({known->second, time, message});
}

LogData::LogDisplayEntry LogData::InstanceView(int index) const {
    const LogInstance& line = instances[index];
    const int place = line.stackTraceIndex - logRingBufferOffset;
    if (place >= 0 && place < logs.Count()) return {line.receivedTime, line.message, logs[place]};
    return {line.receivedTime, line.message, {0, "(lost)", "(lost)", 0, 0}};
}
LogData::LogDisplayEntry LogData::CollapsedView(int index) const {
    const RecordedLog& log = logs[index];
    return {log.initialReceiveTime, log.initialMessage, log};
}

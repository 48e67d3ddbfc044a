// What the log has said: the distinct lines, counted, and every line with its time. Both forget what is oldest.
#pragma once
#include <string>

#include "lib/Log.h"
#include "lib/serde/Serder.h"

struct RecordedLog {
    double initialReceiveTime = 0;                       // of the first line, on the monitor's clock
    std::string initialMessage, stackTrace;
    std::int32_t occurenceAndType = 0, stackTraceHash = 0;
    int GetOccurence() const { return occurenceAndType >> 2; }
    Log::Level GetType() const { return static_cast<Log::Level>(occurenceAndType & 3); }
    static constexpr auto serde = SerdeFields("Vesparo.Logging.LogRecorderSo+Log", SerdeField("initialReceiveTime", &RecordedLog::initialReceiveTime),
                                              SerdeField("initialMessage", &RecordedLog::initialMessage), SerdeField("stackTrace", &RecordedLog::stackTrace),
                                              SerdeField("occurenceAndType", &RecordedLog::occurenceAndType), SerdeField("stackTraceHash", &RecordedLog::stackTraceHash));
};

struct LogInstance {
    std::int32_t stackTraceIndex = 0;                    // of its log, counted from the first that there ever was
    double receivedTime = 0;
    std::string message;
    static constexpr auto serde = SerdeFields("Vesparo.Logging.LogRecorderSo+LogInstance", SerdeField("stackTraceIndex", &LogInstance::stackTraceIndex),
                                              SerdeField("receivedTime", &LogInstance::receivedTime), SerdeField("message", &LogInstance::message));
};

struct LogData {
    RingBuffer<RecordedLog> logs{256};
    std::unordered_map<std::int32_t, std::int32_t> logHashIndexDict;  // by the hash of their stack traces
    std::int32_t logRingBufferOffset = 0;                // so many have been dropped
    RingBuffer<LogInstance> instances{2048};
    static constexpr auto serde = SerdeFields("Vesparo.Logging.LogRecorderSo+LogData", SerdeField("logs", &LogData::logs), SerdeField("logHashIndexDict", &LogData::logHashIndexDict),
                                              SerdeField("logRingBufferOffset", &LogData::logRingBufferOffset), SerdeField("instances", &LogData::instances));

    void Add(Log::Level level, const std::string& message, const std::string& stackTrace, double time);
    struct LogDisplayEntry {
        double receiveTime = 0;
        std::string message;
        RecordedLog log;                                 // "(lost)" when it was dropped
    };
    LogDisplayEntry InstanceView(int index) const;       // one of the lines
    LogDisplayEntry CollapsedView(int index) const;      // one of the distinct ones
};

// What the monitor watches: each provider takes a sample twice a second and keeps the last ones.
#pragma once
#include <memory>

#include "lib/PackedValues.h"
#include "lib/WorkerThread.h"

struct Bitmap;

class StatusProvider {
public:
    virtual ~StatusProvider() = default;
    virtual void GatherStatus(double dt, double currentTime) = 0;  // in every frame
    virtual const char* GetStatusName() const = 0;       // in reports, too: it must not change
    virtual SerdeObject GetDataBlob(bool abandon) = 0;   // true: the history itself, and it begins anew; else a copy
    virtual void LoadDataBlob(const SerdeObject& from) = 0;  // a history of another kind is ignored
};

template <class Status>
class StatusHistory : public StatusProvider {
public:
    explicit StatusHistory(int capacity = 128) : bufferCapacity(capacity) {}
    const RingBuffer<Status>& GetStatusBuffer() const { return *statusBuffer; }

    SerdeObject GetDataBlob(bool abandon) override {
        if (abandon) return SerdeObject(std::exchange(statusBuffer, std::make_shared<RingBuffer<Status>>(bufferCapacity)));
        return SerdeObject(std::make_shared<RingBuffer<Status>>(*statusBuffer));
    }
    void LoadDataBlob(const SerdeObject& from) override {
        if (auto history = from.As<RingBuffer<Status>>()) statusBuffer = std::move(history);
    }

protected:
    bool IsDue(double currentTime) const {
        return statusBuffer->Count() == 0 || currentTime - (*statusBuffer)[statusBuffer->Count() - 1].timestamp >= gatherInterval;
    }
    void Add(Status status) { statusBuffer->PushBack(std::move(status)); }

private:
    static constexpr double gatherInterval = 0.5;        // seconds
    const int bufferCapacity;
    std::shared_ptr<RingBuffer<Status>> statusBuffer = std::make_shared<RingBuffer<Status>>(bufferCapacity);
};

struct FrameStatus {
    double dt = 0;                                       // seconds of the frame
    std::int32_t fps = 0;
    double timestamp = 0;
    static constexpr auto serde = SerdeFields("Vesparo.Logging.FrameStatus", SerdeField("dt", &FrameStatus::dt), SerdeField("fps", &FrameStatus::fps),
                                              SerdeField("timestamp", &FrameStatus::timestamp));
};
class FrameStatusProvider : public StatusHistory<FrameStatus> {
public:
    const char* GetStatusName() const override { return "FrameStatusProvider"; }
    void GatherStatus(double dt, double currentTime) override {
        if (IsDue(currentTime)) Add({dt, dt > 0 ? static_cast<std::int32_t>(1 / dt) : 0, currentTime});
    }
};

struct MemoryStatus {                                    // bytes
    std::int64_t engineAllocatedTotal = 0, processWorkingSet = 0, processPrivateMemory = 0, systemCommitTotal = 0, systemPhysicalFree = 0;
    double timestamp = 0;
    static constexpr auto serde = SerdeFields(
        "Vesparo.Logging.MemoryStatus", SerdeField("engineAllocatedTotal", &MemoryStatus::engineAllocatedTotal, 0x2BF4906962B4BC),  // so it stands in the reports that there are
        SerdeField("processWorkingSet", &MemoryStatus::processWorkingSet), SerdeField("processPrivateMemory", &MemoryStatus::processPrivateMemory),
        SerdeField("systemCommitTotal", &MemoryStatus::systemCommitTotal), SerdeField("systemPhysicalFree", &MemoryStatus::systemPhysicalFree),
        SerdeField("timestamp", &MemoryStatus::timestamp));
};
class MemoryStatusProvider : public StatusHistory<MemoryStatus> {
public:
    const char* GetStatusName() const override { return "MemoryStatusProvider"; }
    void GatherStatus(double dt, double currentTime) override;
};

struct ScreenshotData {
    double timestamp = 0;
    std::int32_t width = 0;
    std::vector<Rgba5551> data;                          // row after row, the lowest first
    int Height() const { return width > 0 ? static_cast<int>(data.size()) / width : 0; }
    std::string EncodeAsPng() const;                     // of a picture that has pixels
    static constexpr auto serde = SerdeFields("Vesparo.Logging.ScreenshotData", SerdeField("timestamp", &ScreenshotData::timestamp), SerdeField("width", &ScreenshotData::width),
                                              SerdeField("data", &ScreenshotData::data));
};
// Small pictures of the last seconds. None shows what the player is typing.
class ScreenshotStatusProvider : public StatusHistory<ScreenshotData> {
public:
    explicit ScreenshotStatusProvider(WorkerThread& worker) : StatusHistory(32), worker(worker) {}
    const char* GetStatusName() const override { return "ScreenshotStatusProvider"; }
    void GatherStatus(double dt, double currentTime) override;
    static ScreenshotData Convert(const Bitmap& picture, double time);

private:
    WorkerThread& worker;                                // reduces the colours
    double askedAt = 0;
    bool isAsked = false, isClean = false;               // nobody had typed anything, one frame ago
    std::shared_ptr<Future<ScreenshotData>> converted;
};

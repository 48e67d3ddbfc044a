/*
 * Takes the memory samples and the small screenshots that the histories keep. A picture needs
 * several frames: GatherStatus asks the renderer for it, fetches it in a later frame, hands it to
 * the worker and adds the result once that is done. One picture is converted at a time, and
 * further ones wait for it.
 */
#include "diag/StatusProviders.h"

#include <sys/sysinfo.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <utility>

#include "diag/imgui/ImguiHost.h"
#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/ObjectTree.h"

namespace {
constexpr int height = 360;                              // of the pictures
constexpr double patience = 2;                           // seconds: one that was under way when a phone took the screen away never comes

bool IsTyping() {                                        // or has typed: it still stands there
    return std::ranges::any_of(ObjectTree::Canvases(), [](const GameObject* canvas) {
        return std::ranges::any_of(canvas->GetInChildren<InputField>(false), [](const InputField* field) { return !field->GetText().empty(); }) ||
               std::ranges::any_of(canvas->GetInChildren<ImguiHost>(false), &ImguiHost::ShowsTyped);
    });
}
}  // namespace

void MemoryStatusProvider::GatherStatus(double, double currentTime) {
    if (!IsDue(currentTime)) return;
    MemoryStatus status;
    status.timestamp = currentTime;
    if (std::FILE* file = std::fopen("/proc/self/statm", "r")) {
        long long resident = 0, shared = 0, data = 0;
        // The file counts in pages: size, resident, shared, text, lib, data; the stars skip what
        // isn't used. 25600 pages of 4096 bytes give 104857600. When it can't be read the fields
        // stay 0, and the sample is added all the same.
        if (std::fscanf(file, "%*d %lld %lld %*d %*d %lld", &resident, &shared, &data) == 3) {
            status.engineAllocatedTotal = data * getpagesize();
            status.processWorkingSet = resident * getpagesize();
            status.processPrivateMemory = (resident - shared) * getpagesize();
        }
        std::fclose(file);
    }
    struct sysinfo machine{};
    if (sysinfo(&machine) == 0) {
        status.systemPhysicalFree = static_cast<std::int64_t>(machine.freeram + machine.bufferram) * machine.mem_unit;
        status.systemCommitTotal = static_cast<std::int64_t>(machine.totalram) * machine.mem_unit - status.systemPhysicalFree;
    }
    Add(status);
}

void ScreenshotStatusProvider::GatherStatus(double, double currentTime) {
    if (converted) {
        if (converted->GetStatus() < FutureStatus::Succeed) return;
        if (!converted->Fault()) Add(converted->Result());
        converted = nullptr;
    }
    Renderer* renderer = App::ScreenRenderer();
    if (!renderer) return;
    auto picture = renderer->TakeView();
    if (isAsked && picture) {
        isAsked = false;
        converted = worker.Enqueue([picture = std::move(*picture), time = askedAt] { return Convert(picture, time); });
    }
    // A picture asked for at 10 s is waited for until 12 s; after that a new one may be asked for.
    if (converted || (isAsked && currentTime - askedAt < patience) || !IsDue(currentTime)) return;
    const bool wasClean = std::exchange(isClean, !IsTyping());  // the view is of the frame before, which may still show a field that has just closed
    if (!wasClean || !isClean) return;
    isAsked = renderer->AskForView(height);
    // The first clean frame that is due just sets this, and the next one asks. Cleared here, it
    // makes the next picture wait for two clean frames as well.
    isClean = false;
    askedAt = currentTime;
}
ScreenshotData ScreenshotStatusProvider::Convert(const Bitmap& picture, double time) {
    ScreenshotData small{time, picture.width, {}};
    small.data.reserve(picture.rgba.size() / 4);
    const auto row = static_cast<std::size_t>(picture.width) * 4;
    // Goes from the last row to the first: with a width of 3 and 24 bytes, bytes 12 to 23 are
    // taken and then 0 to 11. A width of 0 makes row 0, and without the test for it the loop
    // wouldn't end.
    for (std::size_t end = picture.rgba.size(); end >= row && row > 0; end -= row)
        for (const std::uint8_t* pixel = &picture.rgba[end - row]; pixel != picture.rgba.data() + end; pixel += 4) small.data.emplace_back().SetC32({pixel[0], pixel[1], pixel[2], 255});
    return small;
}
std::string ScreenshotData::EncodeAsPng() const {
    Bitmap picture{width, Height(), {}};
    picture.rgba.reserve(data.size() * 4);
    // Turns the rows round again, as Convert has put the lowest first.
    for (int row = Height() - 1; row >= 0; --row)
        for (int column = 0; column < width; ++column) {
            const auto colour = data[row * width + column].c32();
            picture.rgba.insert(picture.rgba.end(), {colour[0], colour[1], colour[2], 255});
        }
    return EncodePng(picture);
}

/*
 * Holds the scenes' build functions by index and changes from one scene to the next in two steps.
 * Load only notes the wish, and Apply carries it out: it destroys the old tree, builds the new one
 * and then raises Loaded.
 */
#include "engine/Scenes.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

#include "engine/ObjectTree.h"
#include "engine/Time.h"
#include "lib/Log.h"

namespace {
struct SceneEntry {
    std::string name;
    std::function<void()> build;
};
std::map<int, SceneEntry>& All() {
    static std::map<int, SceneEntry> scenes;
    return scenes;
}
int active = -1, wanted = -1;
const std::string noName;
}  // namespace

void Scenes::Add(int buildIndex, std::string name, std::function<void()> build) { All()[buildIndex] = {std::move(name), std::move(build)}; }

void Scenes::Load(int buildIndex) {
    if (!All().contains(buildIndex)) throw std::runtime_error("no scene " + std::to_string(buildIndex));
    wanted = buildIndex;
}

bool Scenes::Apply() {
    if (wanted < 0) return false;
    // The wish is cleared before the build, so that a Load made while building stays for the next
    // Apply.
    active = std::exchange(wanted, -1);
    ObjectTree::DestroyScene();
    Guard("Scene " + ActiveName(), All().at(active).build);
    Loaded().Raise();
    return true;
}

void Scenes::Loading::Step() {
    constexpr float aSecond = 60;
    // One percent for a sixtieth of a second, at least one a step: a frame of 0.1 s adds 6.
    percent_ = std::min(100, percent_ + std::max(1, static_cast<int>(std::lround(Time::UnscaledDelta() * aSecond))));
}
void Scenes::Loading::Activate() {
    if (percent_ < 100 || std::exchange(done_, true)) return;
    if (wanted < 0) Load(index_);  // else another way was chosen in this very frame
}

int Scenes::ActiveIndex() { return active; }
const std::string& Scenes::ActiveName() {
    const auto found = All().find(active);
    return found == All().end() ? noName : found->second.name;
}
Signal<>& Scenes::Loaded() {
    static Signal<> loaded;
    return loaded;
}

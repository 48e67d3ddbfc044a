#include "engine/Scenes.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/ObjectTree.h"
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
    active = std::exchange(wanted, -1);
    ObjectTree::DestroyScene();
    Guard("Scene " + ActiveName(), All().at(active).build);
    Loaded().Raise();
    return true;
}

// The tree is built at the activation; what takes time, templates and pictures, comes from their caches.
void Scenes::Loading::Step() { progress_ = std::min(progress_ + 0.15f, 0.9f); }
void Scenes::Loading::Activate() {
    if (done_ || progress_ < 0.9f) return;
    progress_ = 1;
    done_ = true;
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

// Scenes: object trees that are loaded and left whole. Objects marked with KeepAcrossScenes survive.
#pragma once
#include <functional>
#include <string>

#include "engine/GameObject.h"
#include "lib/Signal.h"

namespace Scenes {
void Add(int buildIndex, std::string name, std::function<void()> build);  // `build` creates the scene's objects
void Load(int buildIndex);                       // at the end of the frame: the old scene goes, the new one is built
// The way to another scene, as a bar shows it. The tree is built at the activation; what takes time, templates and pictures, comes from their caches.
class Loading {
public:
    explicit Loading(int buildIndex) : index_(buildIndex) {}
    int Percent() const { return percent_; }
    void Step();                                 // once a frame; a slow one takes the steps that it has missed
    void Activate();                             // at 100, once

private:
    int index_, percent_ = 0;
    bool done_ = false;
};
int ActiveIndex();
const std::string& ActiveName();
Signal<>& Loaded();                              // after a scene was built
bool Apply();                                    // by the application's loop; whether there is another scene now
}  // namespace Scenes

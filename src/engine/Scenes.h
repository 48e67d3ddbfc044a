// Scenes: object trees that are loaded and left whole. Objects marked with KeepAcrossScenes survive.
#pragma once
#include <functional>
#include <string>

#include "engine/GameObject.h"
#include "lib/Signal.h"

namespace Scenes {
void Add(int buildIndex, std::string name, std::function<void()> build);  // `build` creates the scene's objects
void Load(int buildIndex);                       // at the end of the frame: the old scene goes, the new one is built
// In the background: progress stops at 0.9 until activation is allowed.
class Loading {
public:
    explicit Loading(int buildIndex) : index_(buildIndex) {}
    float Progress() const { return progress_; }
    void Step();                                 // once a frame
    void Activate();
    bool Done() const { return done_; }

private:
    int index_;
    float progress_ = 0;
    bool done_ = false;
};
int ActiveIndex();
const std::string& ActiveName();
Signal<>& Loaded();                              // after a scene was built
bool Apply();                                    // by the application's loop; whether there is another scene now
}  // namespace Scenes

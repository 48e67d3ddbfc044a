// The screen between two scenes: loads the target in the background while a bar counts up one percent a frame.
#pragma once
#include "engine/GameObject.h"
#include "engine/Routine.h"
#include "lib/Signal.h"

enum class Scene;
class Slider;
class Text;

class LoadingManager : public Component {
public:
    void Fields(FieldVisitor& field) override;
    void OnStart() override;
    static Signal<Scene>& Soon();                // it is about to be built: its large pictures may be drawn while the bar runs

private:
    Routine Load();
    static int GetNextScene();
    void SetLoadingPercentage(int percent);
    Ref<Slider> loadingSlider;
    Ref<Text> loadingText;
};

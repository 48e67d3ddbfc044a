// A small burst where the player's finger comes down. It stands on the top canvas, which stays for the whole run.
#pragma once
#include <string>

#include "engine/Figure.h"

class TouchEffectManager : public Component {
public:
    void OnCreate() override;             // a second one takes its object with it
    void OnFrame() override;

    // Off while the player's touches mean something else (a toy): the last burst stays where it is.
    bool ActiveTapEffect() const { return Enabled(); }
    void SetActiveTapEffect(bool active) { SetEnabled(active); }

protected:
    virtual void Dress(Figure&) {}        // before each tap
    virtual void OnSceneLoaded();

private:
    void ShowEffectByclick();
    int idx = 0;                          // of the turn that was used last
    std::string scene;
};

// With the look that the player has chosen.
class TapEffectManager : public TouchEffectManager {
public:
    static TapEffectManager& GetInstance();
    void SetTouchSpine(FigurePtr skeletonDataAsset);  // from the next tap on

protected:
    void Dress(Figure& effect) override;
    void OnSceneLoaded() override;

private:
    static void SetpixelDragThreshold();
};

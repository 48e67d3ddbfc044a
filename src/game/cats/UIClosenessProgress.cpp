/*
 * Plays back a growth in closeness that has already been worked out. DoShow resets the node and
 * starts Play, which runs Fill and Flash for each level passed, then Fill for the last one, and
 * fades out. The routine and its tweens hang on showing_, which is renewed on each call and when
 * the component is disabled.
 */
#include "game/cats/UIClosenessProgress.h"

#include <algorithm>
#include <cmath>

#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/cats/CatClosenessManager.h"

void UIClosenessProgress::Fields(FieldVisitor& field) { field("progressSpeed", progressSpeed); }

void UIClosenessProgress::DoShow(const GrowResult& growResult) {
    showing_.Renew();
    Object().SetActive(true);
    Need<CanvasGroup>("").alpha = 1;
    for (const char* later : {"LvUpLighting", "LvUpPrompt", "LvUpGraphic"}) Need(later).SetActive(false);
    Routines::Start(showing_, Play(growResult));
}

// The result is taken by value, since the routine outlives the reference DoShow was given. From
// level 2 to 4 it fills 2 and 3 with a flash each, then 4 up to newCloseness.
Routine UIClosenessProgress::Play(GrowResult growResult) {
    constexpr float flash = 1, fade = 1.5f;
    for (int level = growResult.lvFrom; level < growResult.lvTo; ++level) {
        co_await Fill(level, static_cast<float>(CatClosenessManager::GetClosenessLvUpValue(level)));
        Flash();
        co_await Seconds(flash);
    }
    co_await Fill(growResult.lvTo, static_cast<float>(growResult.newCloseness));
    Sequence(showing_).Append(Tween::Alpha(Need<CanvasGroup>(""), 0, fade));
    co_await Seconds(fade);
    Object().SetActive(false);
}

Routine UIClosenessProgress::Fill(int level, float to) {
    float closeness = 0;
    while (closeness != to) {
        closeness = std::lerp(closeness, to, std::min(progressSpeed * Time::Delta(), 1.0f));
        // Each step covers only a part of what is left, so the last half point is jumped to end
        // the loop.
        if (std::abs(closeness - to) < 0.5f) closeness = to;
        Need<Image>("Foreground").fillAmount = CatClosenessManager::GetClosenessPart(closeness, level);
        co_await NextFrame();
    }
    // With to at 0 the loop doesn't run, and this line alone empties the bar.
    Need<Image>("Foreground").fillAmount = CatClosenessManager::GetClosenessPart(closeness, level);
}

void UIClosenessProgress::Flash() {
    for (const char* part : {"LvUpLighting", "LvUpPrompt", "LvUpGraphic"}) Need(part).SetActive(true);
    Need<SkeletonGraphic>("LvUpGraphic").Play(0, "animation", false);
    auto &light = Need<CanvasGroup>("LvUpLighting"), &word = Need<CanvasGroup>("LvUpPrompt");
    light.alpha = word.alpha = 1;
    // An earlier flash has moved the word up by 100.
    word.Object().SetLocalPosition({});
    Sequence(showing_).Append(Tween::Alpha(light, 0, 1));
    Sequence(showing_).Append(Tween::Alpha(word, 0, 1.5f)).Join(Tween::LocalMoveY(word.Object(), 100, 1.5f));
}

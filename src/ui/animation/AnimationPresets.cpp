/*
 * Makes the animations of CommonAnimation available by name through a constant table, and builds
 * the coming and going of panels on it. PlayPreset looks up a name and plays it. ShowPanel and
 * HidePanel run a preset through a PanelMotion that stays on the panel: it records how the panel
 * looks, takes away its input, and puts everything back at the end. A new request on a panel first
 * finishes the one under way, its callback included.
 */
#include "ui/animation/AnimationPresets.h"

#include <algorithm>

#include "engine/Canvas.h"
#include "lib/Log.h"

std::span<const AnimationPreset> AnimationPresets() {
    using namespace CommonAnimation;
    // Each entry fits one animation to the common signature and fills in its other arguments, such
    // as 60 units to the right for DoHideMoveX. An entry has to pass on or call done: a panel
    // played through one that does neither would stay without input until the next request ends
    // it. Animations that loop or take no callback therefore call done right after they start.
    static constexpr AnimationPreset presets[] = {
        {"DoShowFade", [](GameObject& o, Done done) { DoShowFade(o, std::move(done)); }},
        {"DoHideFade", [](GameObject& o, Done done) { DoHideFade(o, std::move(done)); }},
        {"DoShowEx", [](GameObject& o, Done done) { DoShowEx(o, std::move(done)); }},
        {"DoShowEx_ei", [](GameObject& o, Done done) { DoShowEx_ei(o, std::move(done)); }},
        {"DoHideIn", [](GameObject& o, Done done) { DoHideIn(o, std::move(done)); }},
        {"DoShowMoveX", [](GameObject& o, Done done) { DoShowMoveX(o, o.LocalPosition().x, std::move(done)); }},
        {"DoHideMoveX", [](GameObject& o, Done done) { DoHideMoveX(o, o.LocalPosition().x + 60, false, std::move(done)); }},
        {"DoShowScaleX", [](GameObject& o, Done done) { DoShowScaleX(o, std::move(done)); }},
        {"DoHideScaleX", [](GameObject& o, Done done) { DoHideScaleX(o, std::move(done)); }},
        {"DoShowScaleY", [](GameObject& o, Done done) { DoShowScaleY(o, std::move(done)); }},
        {"DoHideScaleY", [](GameObject& o, Done done) { DoHideScaleY(o, std::move(done)); }},
        {"DoShowScaleXFade", [](GameObject& o, Done done) { DoShowScaleXFade(o, o, std::move(done)); }},
        {"DoHideScaleXFade", [](GameObject& o, Done done) { DoHideScaleXFade(o, o, std::move(done)); }},
        {"DoTipEnterAni", [](GameObject& o, Done done) { DoTipEnterAni(o, std::move(done)); }},
        {"DoTipExitAni", [](GameObject& o, Done done) { DoTipExitAni(o, std::move(done)); }},
        {"DoRewardEnterAni", [](GameObject& o, Done done) { DoRewardEnterAni(o, std::move(done)); }},
        {"DoFilpAniX", [](GameObject& o, Done done) { DoFilpAniX(o, 6, std::move(done)); }},
        {"DoBtnShak", [](GameObject& o, Done done) { DoBtnShak(o); done(); }},
        {"DoYaw", [](GameObject& o, Done done) { DoYaw(o).OnComplete(std::move(done)); }},
        {"DoJumpAni", [](GameObject& o, Done done) { DoJumpAni(o, std::move(done)); }},
        {"DoSmallJumpAni", [](GameObject& o, Done done) { DoSmallJumpAni(o, std::move(done)); }},
        {"DoBigJumpAni", [](GameObject& o, Done done) { DoBigJumpAni(o, std::move(done)); }},
        {"DoJumpXAni", [](GameObject& o, Done done) { DoJumpXAni(o, std::move(done)); }},
        {"DoLittleQuickJumpAni", [](GameObject& o, Done done) { DoLittleQuickJumpAni(o, std::move(done)); }},
        {"DoQuickJumpAni", [](GameObject& o, Done done) { DoQuickJumpAni(o, std::move(done)); }},
        {"DOJumpAndHideAni", [](GameObject& o, Done done) { DOJumpAndHideAni(o, std::move(done)); }},
        {"DOFadeToShowAni", [](GameObject& o, Done done) { DOFadeToShowAni(o, std::move(done)); }},
        {"DOQiuckJumpAndHideAni", [](GameObject& o, Done done) { DOQiuckJumpAndHideAni(o, std::move(done)); }},
        {"DoBoinJumpAni", [](GameObject& o, Done done) { DoBoinJumpAni(o); done(); }},
        {"DoDaruVodaVovResultMenuJumpAni", [](GameObject& o, Done done) { DoDaruVodaVovResultMenuJumpAni(o, std::move(done)); }},
        {"DoDaruVodaVovScoreJumpAni", [](GameObject& o, Done done) { DoDaruVodaVovScoreJumpAni(o, std::move(done)); }},
        {"DoDaruVodaVovBtnJumpAni", [](GameObject& o, Done done) { DoDaruVodaVovBtnJumpAni(o, std::move(done)); }},
        {"DoShow", [](GameObject& o, Done done) { DoShow(o, std::move(done)); }},
        {"DoShowAni", [](GameObject& o, Done done) { DoShowAni(o, std::move(done)); }},
        {"DoHideAni", [](GameObject& o, Done done) { DoHideAni(o, std::move(done)); }},
        {"DOShowToFadeAni", [](GameObject& o, Done done) { DOShowToFadeAni(o, std::move(done)); }},
        {"DoFlyAni", [](GameObject& o, Done done) { DoFlyAni(o, o.LocalScale()); done(); }},
        {"DoShowShakeWithX", [](GameObject& o, Done done) { DoShowShakeWithX(o, std::move(done)); }},
        {"DoHideShakeWithX", [](GameObject& o, Done done) { DoHideShakeWithX(o, std::move(done)); }},
        {"DoShowShakeWithY", [](GameObject& o, Done done) { DoShowShakeWithY(o, std::move(done)); }},
        {"DoHideShakeWithY", [](GameObject& o, Done done) { DoHideShakeWithY(o, std::move(done)); }},
        {"DoDuang", [](GameObject& o, Done done) { DoDuang(o, {0.5f, 0}).OnComplete(std::move(done)); }},
        {"DoSpineDuang", [](GameObject& o, Done done) { DoSpineDuang(o, 20).OnComplete(std::move(done)); }},
        {"DoShortDuang", [](GameObject& o, Done done) { DoShortDuang(o, {0.5f, 0}, {}, 0, 1, std::move(done)); }},
        {"DoShow, pivot", [](GameObject& o, Done done) { Sequence own; DoShow(o, {0.5f, 0}, own); own.OnComplete(std::move(done)); }},
        {"StartIdleShake", [](GameObject& o, Done done) { Sequence own; StartIdleShake(o, own, {0.5f, 0}); done(); }},
        {"StartIdleShake2", [](GameObject& o, Done done) { StartIdleShake2(o, {0.5f, 0}, 0); done(); }},
        {"DoShowLightBeam", [](GameObject& o, Done done) { DoShowLightBeam(o).OnComplete(std::move(done)); }},
        {"DoLightFlash", [](GameObject& o, Done done) { DoLightFlash(o); done(); }},
        {"DoLightBeamRotate", [](GameObject& o, Done done) { DoLightBeamRotate(o, 0.3f, 90); done(); }},
        {"GetLoopJumpAni", [](GameObject& o, Done done) { GetLoopJumpAni(o).Play(); done(); }},
    };
    // The table is static, so the span stays valid after the return.
    return presets;
}

void PlayPreset(const std::string& name, GameObject& element, CommonAnimation::Done done) {
    const auto presets = AnimationPresets();
    // Names are compared exactly, capitals included, and the first match wins.
    const auto found = std::find_if(presets.begin(), presets.end(), [&](const AnimationPreset& preset) { return preset.name == name; });
    if (found != presets.end()) return found->play(element, std::move(done));
    Log::Warning("there is no animation preset \"" + name + "\"");
    // Without this call a panel with a misspelt preset would never reach its ending.
    done();
}

// --- a panel that comes and goes ---

namespace {
// What is under way on a panel. Whoever asks next ends it first, so that it is always whole when something begins.
class PanelMotion : public Component {
public:
    // Runs one motion from start to end: finish the old one, record the panel's state, prepare the
    // ending, then play the preset.
    void Begin(bool show, CommonAnimation::Done done, const std::string& preset) {
        // Must come before the state is read below. A panel caught while growing, say at scale
        // 0.5, would otherwise be recorded at that size and put back to it.
        End();
        Tweens::Kill(Object());
        CanvasGroup& group = Object().GetOrAdd<CanvasGroup>();
        // Scale, place and alpha are taken here, before the preset sets its own start values, such
        // as scale 0 in DoShowEx. The ending restores them for a hidden panel too, so that it is
        // whole when it is shown next. The callback comes last and finds the panel in its final
        // state.
        end_ = [this, &group, show, done = std::move(done), scale = Object().LocalScale(), place = Object().LocalPosition(), alpha = group.alpha] {
            Tweens::Kill(Object());
            Object().SetLocalScale(scale);
            Object().SetLocalPosition(place);
            group.alpha = alpha;
            group.interactable = true;
            SetActive(show);
            done();
        };
        // The panel is active during a hide as well; the ending decides whether it stays so.
        SetActive(true);
        group.interactable = false;
        // The preset reports back to End, as does a new request; whichever comes first runs the
        // ending.
        PlayPreset(preset, Object(), {way_, [this] { End(); }});
    }
    void End() {
        way_.Renew();
        // The ending is taken out of end_ before it runs, so it runs once. Its callback may ask
        // for another motion on the same panel: that Begin calls End again, finds nothing left,
        // and can fill end_ while the old ending is still running from the local copy.
        if (const auto end = std::exchange(end_, nullptr)) end();
    }

private:
    Life way_;
    std::function<void()> end_;
};
}  // namespace

// A panel that is already visible plays the preset again.
void CommonAnimation::ShowPanel(GameObject& panel, Done done, const std::string& preset) { panel.GetOrAdd<PanelMotion>().Begin(true, std::move(done), preset); }
void CommonAnimation::HidePanel(GameObject& panel, Done done, const std::string& preset) {
    auto& motion = panel.GetOrAdd<PanelMotion>();
    // Ended before the check below, because the ending sets whether the panel is active. A second
    // hide during a hide thus finds the panel gone and is done at once, while a hide during a show
    // finds it there and plays.
    motion.End();
    if (!panel.ActiveSelf()) return done();
    motion.Begin(false, std::move(done), preset);
}

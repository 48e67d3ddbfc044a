// Ready-made animations in the house's style. Each belongs to its element and ends with it. What follows has an owner, and is optional:
//
//     CommonAnimation::DoJumpAni(button, {this, [this] { Buy(); }});
//
// Panels are timed in frames of 20 a second, pops in seconds. A step without an ease takes the tweens' usual one.
// A text returned is the key of the timer that will call back (see TimeUtils); empty without a callback.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/Tween.h"
#include "lib/OwnedCall.h"

namespace CommonAnimation {
using Done = OwnedCall<>;
constexpr float frameRate = 20;

// --- a panel that comes and goes. It takes touches only while it is there, and is off when it has gone. Asked again meanwhile, it jumps
// to where it was going first. Any pair of the presets below will do, by name. ---
void ShowPanel(GameObject& panel, Done done = nullptr, const std::string& preset = "DoShowEx");
void HidePanel(GameObject& panel, Done done = nullptr, const std::string& preset = "DoHideIn");

// --- panels: end what runs on the element first, completing it ---
Sequence DoShowFade(GameObject& content, Done done = nullptr);
Sequence DoHideFade(GameObject& content, Done done = nullptr);       // opaque again after the callback
Sequence DoShowEx(GameObject& content, Done done = nullptr);
Sequence DoShowEx_ei(GameObject& content, Done done = nullptr);
Sequence DoHideIn(GameObject& content, Done done = nullptr);         // full size again after the callback
Sequence DoShowMoveX(GameObject& content, float showPosx, Done done = nullptr);
Sequence DoHideMoveX(GameObject& content, float hidePosx, bool needOffset, Done done = nullptr);  // offset: as far as the safe area asks
Sequence DoShowScaleX(GameObject& content, Done done = nullptr);
Sequence DoShowScaleX(GameObject& content, float endVal, Done done = nullptr);
Sequence DoHideScaleX(GameObject& content, Done done = nullptr);
Sequence DoHideScaleX(GameObject& content, float fromVal, Done done = nullptr);
Sequence DoShowScaleY(GameObject& content, Done done = nullptr);
Sequence DoHideScaleY(GameObject& content, Done done = nullptr);
Sequence DoShowScaleXFade(GameObject& content, GameObject& back, Done done = nullptr);
Sequence DoHideScaleXFade(GameObject& content, GameObject& back, Done done = nullptr);

// --- tips, rewards, cards ---
Sequence DoTipEnterAni(GameObject& obj, Done done = nullptr);
Sequence DoTipExitAni(GameObject& obj, Done done = nullptr);
Sequence DoRewardEnterAni(GameObject& obj, Done done = nullptr);
Sequence DoFilpAniX(GameObject& obj, float frame, Done done = nullptr);

// --- buttons: keep what they return and pass it back ---
Sequence DoBtnShak(GameObject& tf, Sequence running = {});           // endless
bool StopBtnShak(Sequence& running);
Sequence DoYaw(GameObject& tf, Sequence running = {});

// --- jumps: a swell, a squash, rest at (xState, yState) ---
void DoJumpAni(GameObject& obj, Done done = nullptr, float xState = 1, float yState = 1);
void DoSmallJumpAni(GameObject& obj, Done done = nullptr, float xState = 1, float yState = 1);
void DoBigJumpAni(GameObject& obj, Done done = nullptr, float xState = 1, float yState = 1);
void DoJumpXAni(GameObject& obj, Done done = nullptr, float xState = 1);
void DoLittleQuickJumpAni(GameObject& obj, Done done = nullptr, float xState = 1, float yState = 1);
void DoQuickJumpAni(GameObject& obj, Done done = nullptr);
std::string DOJumpAndHideAni(GameObject& obj, Done done = nullptr);  // ends at scale 0
std::string DOFadeToShowAni(GameObject& obj, Done done = nullptr);   // the same
void DOQiuckJumpAndHideAni(GameObject& obj, Done done = nullptr);
void DoBoinJumpAni(GameObject& obj);
void DoDaruVodaVovResultMenuJumpAni(GameObject& obj, Done done = nullptr, float xState = 1, float yState = 1);
void DoDaruVodaVovScoreJumpAni(GameObject& obj, Done done = nullptr, float xState = 1, float yState = 1);
void DoDaruVodaVovBtnJumpAni(GameObject& obj, Done done = nullptr, float xState = 1, float yState = 1);

// --- coming and going ---
Sequence DoShow(GameObject& obj, Done done = nullptr);               // elastic, in real time
std::string DoShowAni(GameObject& obj, Done done = nullptr, float seconds = 0.15f, Vec2 to = {1, 1});
std::string DoHideAni(GameObject& obj, Done done = nullptr, float seconds = 0.15f, Vec2 from = {1, 1});
std::string DOShowToFadeAni(GameObject& obj, Done done = nullptr);   // rises and fades
Sequence DoFlyAni(GameObject& obj, Vec2 originSize);                 // hovers, endless
void DoShowShakeWithX(GameObject& obj, Done done = nullptr, float endScale = 1, bool isQuick = false);
void DoHideShakeWithX(GameObject& obj, Done done = nullptr, float endScale = 1, bool isQuick = false);
void DoShowShakeWithY(GameObject& obj, Done done = nullptr, float endScale = 1, bool isQuick = false);
void DoHideShakeWithY(GameObject& obj, Done done = nullptr, float endScale = 1, bool isQuick = false);

// --- squash and stretch: into the sequence given, from `start` on, or into a new one; `speed` seconds are one beat ---
// The element swells, wobbles and turns about the pivot, without moving; afterwards it has its own again.
Sequence DoDuang(GameObject& obj, Vec2 pivot, Sequence sequence = {}, float start = 0, float speed = 1);
Sequence DoSpineDuang(GameObject& obj, float yDelta, Sequence sequence = {}, float start = 0, float speed = 1);  // with a hop
Sequence DoShortDuang(GameObject& obj, Vec2 pivot, Sequence sequence = {}, float start = 0, float speed = 1, Done done = nullptr);  // stays squashed
void DoShow(GameObject& obj, Vec2 pivot, Sequence& sequence, float speed = 1, float start = 0);

// --- endless, in real time: keep what they return and kill it ---
void StartIdleShake(GameObject& obj, Sequence& sequence, Vec2 pivot, float speed = 1);
Sequence StartIdleShake2(GameObject& obj, Vec2 pivot, float orginZ, float speed = 1, Sequence sequence = {});  // about its angle at rest
Sequence DoShowLightBeam(GameObject& obj, float speed = 1, Sequence running = {});  // bursts open, once
std::vector<Sequence> DoLightFlash(GameObject& obj, float speed = 1, Sequence running = {});  // the burst, and the pulse after it
Sequence DoLightBeamRotate(GameObject& obj, float speed, float aimAngle);
Sequence GetLoopJumpAni(GameObject& obj, float speed = 1);                          // waits for Play
}  // namespace CommonAnimation

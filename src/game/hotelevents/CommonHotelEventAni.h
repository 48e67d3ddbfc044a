// How things move in the stories of the hotel's events: boxes pop in, wobble and close, roles appear and change, the picture comes and goes.
// All in real time. Each jumps to the end of whatever still moved its element.
#pragma once
#include "engine/Figure.h"
#include "ui/animation/CommonAnimation.h"

namespace CommonHotelEventAni {
using Done = CommonAnimation::Done;
Sequence DoDialogShow(GameObject& box, Done done = nullptr);          // also a button
Sequence DoDialogEnd(GameObject& box, Done done = nullptr);           // full size again after the callback
Sequence DoNone(GameObject& box, Done done = nullptr);                // the same box says more
Sequence DoShock1(GameObject& box, bool isShow, Done done = nullptr); // isShow: out of nothing
Sequence DoKeepShaking(GameObject& object);                           // endless: rewind it
Sequence DoImageShowAnim(GameObject& frame);
Sequence DoImageShakeAnim(GameObject& frame);                         // as if it had just come
Sequence DoImageChangeAnim(GameObject& frame);
Sequence DoImageQuitAnim(GameObject& frame);
Sequence DoRoleShow(GameObject& role);
Sequence DoRoleChange(GameObject& role);
Sequence DoRoleSpineFade(SkeletonGraphic& role);                      // somebody else speaks
void DoRoleFade(GameObject& role);                                    // the same for one of pictures: "Role" and its "Mood"
Sequence DoRoleIdle(GameObject& role);                                // endless: it breathes
Sequence DoShow(GameObject& box, GameObject* mood, Done done = nullptr);  // a box pops up, and its mood after it
Sequence DoHint(GameObject& tip);                                     // unrolls downwards
Sequence DoImageAnim(GameObject& board);                              // unfolds sideways
Sequence DoTapHintShow(GameObject& paw, Done done = nullptr);         // when the player has waited a while
Sequence DoTapHintShake(GameObject& paw);                             // it taps, and its child "Light" shines; endless
}  // namespace CommonHotelEventAni

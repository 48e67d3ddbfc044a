// The small movements of the story's pages. Each begins at once and takes the place of what moved that node before. They go by real time.
//
// `side` is 1, or -1 for a node that rests mirrored.
#pragma once
#include <functional>

#include "engine/Tween.h"

namespace CommonNewStoryAni {
using Done = std::function<void()>;

void DoHint(GameObject& tip, Done done = nullptr);                    // opens from its middle line
void DoImageAnim(GameObject& picture, Done done = nullptr);           // opens to both sides

void DoImageShow(GameObject& frame, Done done = nullptr);
void DoImageChange(GameObject& frame, Done done = nullptr);           // also when the same one is meant again
void DoImageQuit(GameObject& frame, Done done = nullptr);             // folds away

void DoRoleShow(GameObject& role, float side, Done done = nullptr);   // somebody else is there
void DoRoleChange(GameObject& role, float side, Done done = nullptr); // another face
void DoRoleIdle(GameObject& role, float side);                        // breathes
void DoRoleFade(GameObject& group, bool grey);                        // who listens is grey

void DoDialogShow(GameObject& box, Done done = nullptr);
void DoDialogEnd(GameObject& box, Done done = nullptr);
void DoNone(GameObject& box, Done done = nullptr);                    // the same one goes on talking
void DoShock1(GameObject& box, bool isShow, Done done = nullptr);
void DoKeepShaking(GameObject& box);

void DoTapHintShow(GameObject& hint, float side, float after);        // then it rocks, and its "Light" blinks
}  // namespace CommonNewStoryAni

/*
 * Starts animations on figures, repeats them through completion callbacks, and dresses figures by
 * skin or by slot. The repeated play is built on the single play with a callback, which starts a
 * track and then subscribes once to its end. Skins and attachments are found by name, so the
 * naming scheme of the figure's data has to match the strings put together here.
 */
#include "ui/animation/SpineUtils.h"

#include "engine/Random.h"
#include "lib/Log.h"

void SpineUtils::PlayAnim(Figure* skeleton, int trackIndex, const std::string& animName, bool loop) {
    if (skeleton) skeleton->Play(trackIndex, animName, loop);
}

void SpineUtils::PlayAnimWithComplateCall(Figure* skeleton, const Owner& owner, int trackIndex, const std::string& animName, bool loop,
                                          std::function<void()> action) {
    if (!skeleton) return;
    skeleton->Play(trackIndex, animName, loop);
    skeleton->complete.Once(owner, std::move(action));
}

void SpineUtils::PlayAnimMulitTimeWithComplateCall(Ref<SkeletonGraphic> skeleton, const Owner& owner, int trackIndex, const std::string& animName, int times,
                                                   std::function<void()> action) {
    // A count of 0 or less runs action at once, before the figure is looked at, so here it runs
    // even without one.
    if (times <= 0) {
        if (action) action();
        return;
    }
    // Each completion starts the next round with one fewer: times = 3 plays three times, and the
    // call with 0 runs action. The Ref is asked anew each round; once it yields null, the chain
    // ends without action.
    PlayAnimWithComplateCall(skeleton.Get(), owner, trackIndex, animName, false, [=, action = std::move(action)] {
        PlayAnimMulitTimeWithComplateCall(skeleton, owner, trackIndex, animName, times - 1, action);
    });
}

void SpineUtils::SetRandomSkin(Figure& Effect) {
    if (!Effect.skeleton) return;
    const auto& skins = Figures::Skins(*Effect.skeleton);
    // Index 0 is passed over when there is a choice. Range has to leave out its upper bound, or
    // the index could run past the list.
    Effect.startSkin = skins.size() > 1 ? skins[Random::Range(1, static_cast<int>(skins.size()))] : "default";
    Effect.Rebuild();
}


bool SpineUtils::Change_part(Figure& view, int skinIndex, int catSkin) {
    const std::string slot = [&] {
        switch (catSkin) {
            case 1: return "Dec_Earring";
            case 2: return "Dec_Eye";
            case 3: return "Dec_Face";
            case 4: return "Dec_Back";
            case 5: return "Dec_Neck";
            case 6: return "Dec_Tail";
            case 101: return "Dec_Hair";
            case 103: return "Dec_Hand";
            case 106: return "Dec_MaoLeft_1";
            case 206: return "Dec_MaoRight_1";
            default: return "Dec_Hat";
        }
    }();
    if (skinIndex == 0) {
        view.SetAttachment(slot, "");
        return true;
    }
    // Slot Dec_Eye with number 3 asks for Dec_Eye_3. Number 1 may also stand under the bare slot
    // name, which is tried only after Dec_Eye_1 has failed.
    if (view.SetAttachment(slot, slot + "_" + std::to_string(skinIndex)) || (skinIndex == 1 && view.SetAttachment(slot, slot))) return true;
    Log::Warning("找不到皮肤Id=" + std::to_string(skinIndex));
    return false;
}

float CommonUtils::GetSpineAniTime(const SkeletonGraphic& graphic, const std::string& aniName) { return graphic.Length(aniName); }




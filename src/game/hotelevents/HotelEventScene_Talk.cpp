/*
 * Shows one line of talk at a time, with a figure on the left or right or a voice from the middle.
 * For each line OnUpdateScene stops what the last one left running, then sets picture, text box
 * and figure. Taps are ignored until the box has finished its animation and
 * OnShowDilogCommpleteCall clears isAnim; the next tap asks the menu to go on. What stood there
 * before is remembered, so that only real changes are animated.
 */
#include "game/hotelevents/HotelEventScene_Talk.h"

#include "data/ResManager.h"
#include "engine/Text.h"
#include "game/hotelevents/CommonHotelEventAni.h"

using namespace CommonHotelEventAni;

void HotelEventScene_Talk::OnUpdateScene(const HotelEventProcessRef& process, bool isEnter) {
    isAnim = true;
    // What is remembered from an earlier talk has to go, or SetARole and SetContent would take
    // hidden figures and boxes for present ones and leave out their entrance.
    if (isEnter) {
        roles_.clear();
        oldActiveContent = nullptr;
        oldImageId = 0;
        for (const char* group : {"Roles", "Content"})
            for (GameObject* child : Need(group).Children()) child->SetActive(false);
    }
    const HotelEventSpeaker speaker(process.data.role);
    // Rewound before it is killed, so the box returns to where the shaking began; a kill alone
    // would leave it off its place.
    shaking_.Rewind();
    shaking_.Kill();
    hint_.Kill();
    Need("TapHint").SetActive(false);
    SetImage(process.data.alignType, process.data.imageID);
    SetContent(process, speaker.name);
    // When the voice in the middle speaks, the figures stay as they are.
    if (process.data.alignType != 0) SetARole(process.data.alignType, speaker.spineName, process.data);
}
void HotelEventScene_Talk::OnClickNext() {
    if (!isAnim) Menu().OnEndScene();
}

// Pictures belong to the middle voice, so any other side counts as 0. From 0 to 5 the picture
// appears, from 5 to 7 it changes, from 5 to 0 it leaves, and from 0 to 0 the frame is just kept
// off.
void HotelEventScene_Talk::SetImage(int align, int imageId) {
    if (align != 0) imageId = 0;
    GameObject& frame = Need("Frame");
    const int before = std::exchange(oldImageId, imageId);
    if (imageId == 0) {
        if (before) DoImageQuitAnim(frame);
        else frame.SetActive(false);
        return;
    }
    Need<Image>("Frame/Image").SetSprite(ResManager::GetSprite(ResType::Event, imageId));
    frame.SetActive(true);
    if (before) DoImageChangeAnim(frame);
    else DoImageShowAnim(frame);
}

void HotelEventScene_Talk::SetContent(const HotelEventProcessRef& process, const std::string& talkName) {
    const int align = process.data.alignType;
    const bool isShock = process.data.effect.find("Shock") != std::string::npos;
    GameObject& group = Need(align > 0 ? "Content/RContent" : align < 0 ? "Content/LContent" : "Content/NormalContent");
    // At the sides the effect names the box to use; an effect without a box of its own gets
    // "Normal", as the middle always does.
    GameObject* named = group.Find(align == 0 ? "Normal" : process.data.effect);
    GameObject& box = named ? *named : group.Need("Normal");
    for (GameObject* other : group.Children()) other->SetActive(other == &box);
    if (align != 0) box.Need<Text>("NameBoard/Name").SetText(talkName);
    box.Need("BigText").SetActive(isShock);
    box.Need("Text").SetActive(!isShock);
    box.Need<Text>(isShock ? "BigText" : "Text").SetText(TextOf(process));

    Tweens::Kill(group, true);                             // skipping doesn't wait: the group may still be on its way out
    const bool isNew = oldActiveContent != &group;
    // The callback holds the old group by value, since oldActiveContent already points to the new
    // one when it runs.
    if (isNew && oldActiveContent) DoDialogEnd(*oldActiveContent, {this, [old = oldActiveContent] { old->SetActive(false); }});
    oldActiveContent = &group;
    // Must come after the kill above: this group may be the one that was leaving, and the end of
    // that animation switches it off.
    group.SetActive(true);
    group.SetAsLastSibling();
    // Each of the three ways has to end in OnShowDilogCommpleteCall, or taps would stay blocked. A
    // box already in view gets only its new text, or the shock.
    if (isShock) DoShock1(box, isNew, {this, [this, &group, align] {
        if (align != 0) shaking_ = DoKeepShaking(group);
        OnShowDilogCommpleteCall();
    }});
    else if (isNew) DoDialogShow(group, {this, [this] { OnShowDilogCommpleteCall(); }});
    else DoNone(group, {this, [this] { OnShowDilogCommpleteCall(); }});
}

void HotelEventScene_Talk::OnShowDilogCommpleteCall() {
    isAnim = false;
    GameObject& paw = Need("TapHint");
    paw.SetActive(true);
    hint_.Kill();
    // Both the appearing and the shaking are held in hint_, so one Kill at the next line stops
    // whichever is running.
    hint_ = DoTapHintShow(paw, {this, [this, &paw] { hint_ = DoTapHintShake(paw); }});
}

// A side without a figure is cleared and the other side is left alone. Otherwise the speaker is
// built anew, and whoever stands opposite is faded, or hidden if it is the same figure.
void HotelEventScene_Talk::SetARole(int align, const std::string& spineName, const HotelEventProcessData& step) {
    auto& graphic = Need<SkeletonGraphic>(align < 0 ? "Roles/Left" : "Roles/Right");
    auto& otherGraphic = Need<SkeletonGraphic>(align < 0 ? "Roles/Right" : "Roles/Left");
    const Role before = roles_[align];
    Role& other = roles_[-align];
    graphic.Object().SetActive(!spineName.empty());
    if (spineName.empty()) {
        roles_[align] = {};
        return;
    }
    const bool isSame = before.spineName == spineName, hasMoved = before.spineName.empty() && other.spineName == spineName;
    // The step's own loop comes first. Otherwise a figure keeps the loop it had, even when it
    // moves to an empty side: one that sat on the left still sits on the right. This must be read
    // before `other` is emptied.
    const std::string loopAnim = !step.ani.empty() ? step.ani : isSame ? before.loopAnim : hasMoved ? other.loopAnim : HotelEventLoader::GetDefaultLoopAnim(spineName);
    Tweens::Kill(graphic.Object(), true);
    // Cats are mirrored on the right, NPCs on the left.
    ShowRole(graphic, spineName, (align > 0) == spineName.starts_with("Cat"), loopAnim, step.oneShotAni);
    if (other.spineName == spineName) {                    // it has changed sides
        otherGraphic.Object().SetActive(false);
        other = {};
    } else if (!other.spineName.empty()) {
        DoRoleSpineFade(otherGraphic);
    }
    if (!isSame) DoRoleShow(graphic.Object());
    else if (loopAnim != before.loopAnim) DoRoleChange(graphic.Object());
    roles_[align] = {spineName, loopAnim};
}

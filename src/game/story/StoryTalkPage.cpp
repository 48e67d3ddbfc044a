/*
 * Shows a line of dialogue in one of three panels, moves the portraits and types the text. Show()
 * sets the box in motion; when it has arrived, Type() starts the ticking, and Finish() ends it
 * after the last letter or on a tap and completes the step. line_ is the life of the current line:
 * renewing it stops the ticking and makes a start that is still pending do nothing. Side, faces
 * and mood of the former line are kept, so that only changes are animated, until Forget() clears
 * them.
 */
#include "game/story/StoryTalkPage.h"

#include <algorithm>
#include <map>

#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "data/ResType.h"
#include "engine/Controls.h"
#include "engine/RichText.h"
#include "engine/Text.h"
#include "game/story/CommonNewStoryAni.h"
#include "game/story/StoryRole.h"
#include "ui/animation/CommonPanelUIAnim.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

using namespace CommonNewStoryAni;

namespace {
constexpr const char* talking = "event:/Common/sfx_story_talking";
constexpr float wordShowDelTime = 0.07f, untilHint = 6;

// A face without '_' comes back whole, and an empty one stays empty.
std::string Character(const std::string& face) { return face.substr(0, face.rfind('_')); }  // "Cat_5_happy": whatever face it makes
}  // namespace

void StoryTalkPage::InitPage() {
    GOExtentionUtil::AddMusicOnGO(Object(), {talking});
    Need<Button>("SkipBtn").OnClick(this, [this] {
        // While the box is still moving a tap is ignored: typing has not begun, and Type() would
        // start it after the line was already finished.
        if (!aning) Finish();
    });
    for (Text* label : Object().GetInChildren<Text>())  // letters that are still to come have their place already
        if (label->rich)
            label->onCharacter = [this, label](int index, Vec2 center, std::span<Vertex> corners) {
                // All four corners fall into one point, so the letter takes up its room but can't
                // be seen. The test for label_ keeps the text of a panel that is just leaving
                // whole, although shown_ has started again at 0 for the new one.
                if (label == label_ && index >= shown_)
                    for (Vertex& corner : corners) corner.position = center;
            };
    Forget();
}
void StoryTalkPage::End() {
    Forget();
    // Forget() hides the frame but not its id. If the id stayed, the next talk would bring its
    // first picture with DoImageChange instead of DoImageShow.
    oldImageID.clear();
    line_.Renew();
}

void StoryTalkPage::Forget() {
    for (const Side side : {Side::Left, Side::Right, Side::Middle}) Panel(side).SetActive(false);
    for (const char* node : {"Frame", "Roles/Left", "Roles/Right", "LeftPaws", "RightPaws", "LHint", "RHint"}) Need(node).SetActive(false);
    faces_[0] = faces_[1] = nowTalkCat = lastEmo = "";
    lastSide_ = Side::Middle;
    hasTalked_ = false;
}

GameObject& StoryTalkPage::Panel(Side side) const { return Need(side == Side::Left ? "LeftContent" : side == Side::Right ? "RightContent" : "NormalContent"); }

void StoryTalkPage::Show(const ProgressData& step) {
    // This has to come first: the former line's ticking would otherwise count on in the new text.
    line_.Renew();
    Menu().SetDark(true);
    // Whatever is neither "left" nor "middle" stands on the right.
    const Side side = step.contentType == "left" ? Side::Left : step.contentType == "middle" ? Side::Middle : Side::Right;
    const StoryRole who(step.role, step.ani);
    if (step.effect.starts_with("shock") && !who.voice.empty()) FMODSoundPlayer::JustPlayOneShot(who.voice);
    SetImage(step.imageID);
    SetContent(side, who.name, step);
    SetHint(side);
    if (side == Side::Middle) {
        // faces_ is left alone, so the next line from a side can bring the listener back.
        for (const char* group : {"Roles/Left", "Roles/Right"}) Need(group).SetActive(false);
    } else {
        SetARole(side, who.face, step.emo);
    }
    // "c_5" is the same cat as "Cat_5", but without paws.
    const bool isCat = step.role.starts_with("Cat_");    // it holds on to the box
    Need("LeftPaws").SetActive(isCat && side == Side::Left);
    Need("RightPaws").SetActive(isCat && side == Side::Right);
    // Set last, since SetContent() and SetARole() still need the side of the former line.
    lastSide_ = side;
}

void StoryTalkPage::SetImage(const std::string& id) {
    GameObject& frame = Need("Frame");
    // From none to a picture it is shown, from one picture to the next changed, from a picture to
    // none taken away; none after none does nothing.
    const std::string before = std::exchange(oldImageID, id == "0" ? "" : id);
    if (oldImageID.empty()) {
        if (!before.empty()) DoImageQuit(frame);
        return;
    }
    frame.SetActive(true);
    CommonUtils::SetSprite(frame.Need("Image"), ResType::Story, "Story_" + oldImageID);
    if (before.empty()) DoImageShow(frame);
    else DoImageChange(frame);
}

// --- the box ---

void StoryTalkPage::SetContent(Side side, const std::string& name, const ProgressData& step) {
    GameObject &panel = Panel(side), &box = panel.Need("Box");
    // Just "shock_1" is loud, with big letters and a shaking box. Other effects that begin with
    // "shock" change the box and let the cat shout, but the text stays normal.
    const bool entering = !hasTalked_ || side != lastSide_, isLoud = step.effect == "shock_1" && side != Side::Middle;
    if (hasTalked_ && entering) {
        GameObject& former = Panel(lastSide_);
        DoDialogEnd(former.Need("Box"), [&former] { former.SetActive(false); });
    }
    hasTalked_ = true;
    panel.SetActive(true);
    if (side != Side::Middle) {
        const bool shock = step.effect.starts_with("shock");
        box.Need("ShockBox").SetActive(shock);
        box.Need("NormalBox").SetActive(!shock);
        box.Need<Text>("NameBoard/Name").SetText(name);
        box.Need("BigText").SetActive(isLoud);
        box.Need("Text").SetActive(!isLoud);
    }
    // isLoud is false in the middle, so that panel is not asked for a "BigText".
    label_ = &box.Need<Text>(isLoud ? "BigText" : "Text");
    label_->SetText(Spoken(step.content));
    shown_ = 0;
    // Counted from the finished text, with the names in it. shown_ runs up to this number and is
    // compared with the index in onCharacter, so all three must count the same characters.
    length_ = RichText::CountCharacters(label_->GetText());
    Need("SkipBtn").SetActive(true);
    aning = true;
    // The owner is taken now, for this line. If the next Show() renews line_ before the box has
    // arrived, the callback finds its owner dead and doesn't type into the new line.
    const auto begin = [this, &box, isLoud, line = Owner(line_)] {
        if (!line.Alive()) return;
        if (isLoud) DoKeepShaking(box);
        Type();
    };
    if (isLoud) DoShock1(box, entering, begin);
    else if (entering) DoDialogShow(box, begin);
    else DoNone(box, begin);
}

// After a long frame all letters come that are due.
void StoryTalkPage::Type() {
    aning = false;
    TimeUtils::GetInstance().AddInterval(line_, [this](int letters) {
        // A sound comes when an even number is reached or passed: from 3 to 4 the halves are 1 and
        // 2, from 4 to 5 both are 2. A long frame from 2 to 7 still plays just one.
        if (shown_ / 2 != (shown_ + letters) / 2) Object().Need<FMODSoundPlayer>().PlayOneShot(talking);  // a syllable for two letters
        shown_ += letters;
        if (shown_ >= length_) Finish();
    }, {.time = wordShowDelTime, .delay = -1});
}
void StoryTalkPage::Finish() {
    // Ends the ticking, so that it can't finish the line again after a tap.
    line_.Renew();
    // After a long frame shown_ may be past the end, after a tap before it; either way the whole
    // text is visible now.
    shown_ = length_;
    Need("SkipBtn").SetActive(false);
    Complete();
}

// Where the next tap goes, for whoever waits.
void StoryTalkPage::SetHint(Side side) {
    // The hint is on the side across from the speaker; a line in the middle has it on the right.
    const bool right = side != Side::Right;
    Need("RHint").SetActive(right);
    Need("LHint").SetActive(!right);
    DoTapHintShow(Need(right ? "RHint" : "LHint"), right ? 1 : -1, untilHint);
}

// --- the speakers ---

// Only what has changed moves; who listens turns grey.
void StoryTalkPage::SetARole(Side side, const std::string& face, const std::string& emo) {
    static const std::map<std::string, const char*> icons = {{"Exciting", "star"}, {"emo_confident", "confident"}, {"Happy", "happy"},
                                                             {"Sad", "sad"},       {"emo_angry", "angry"},         {"Shock", "shock"}};
    const bool isLeft = side == Side::Left;
    GameObject &own = Need(isLeft ? "Roles/Left" : "Roles/Right"), &other = Need(isLeft ? "Roles/Right" : "Roles/Left");
    std::string &here = faces_[isLeft ? 0 : 1], &there = faces_[isLeft ? 1 : 0];
    GameObject &role = own.Need("Role"), &mood = own.Need("Mood");
    own.SetActive(true);
    CommonUtils::SetSprite(role, ResType::StoryFace, face);
    DoRoleFade(own, false);
    other.SetActive(!there.empty());
    if (lastSide_ != Side::Middle && !there.empty()) DoRoleFade(other, true);
    // The same face again stays still. From "Cat_5_Idle" to "Cat_5_happy" the portrait just
    // changes, while "Cat_3_Idle" makes a new entrance. Clearing lastEmo lets the mood pop up
    // again with a new face, even if it is the same mood.
    if (face != nowTalkCat) {
        const auto idle = [&role, side] { DoRoleIdle(role, Sign(side)); };
        if (Character(face) == Character(nowTalkCat)) DoRoleChange(role, Sign(side), idle);
        else DoRoleShow(role, Sign(side), idle);
        nowTalkCat = face;
        lastEmo.clear();
    }
    here = face;
    const auto icon = icons.find(emo);
    mood.SetActive(icon != icons.end());
    if (icon == icons.end()) return;
    CommonUtils::SetSprite(mood.Need("Image"), Pictures::Find(std::string("story/mood_") + icon->second));
    // The exchange returns the former mood, so one that lasts over several lines pops up once. A
    // step without an icon has returned above and leaves lastEmo as it was.
    if (std::exchange(lastEmo, emo) != emo) DoRoleChange(mood, 1);
}

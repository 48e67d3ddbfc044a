/*
 * Takes a page from being bound to the centre, through receiving an activity row, to being shown,
 * refreshed and hidden. InitData must come first and DoInitInfo before UpdateInfo, since what
 * follows reads the menu and the row; derived pages fill in the underscored hooks that are called
 * between the fixed steps. A tap's action and a page's music last no longer than one showing.
 */
#include "game/activity/centre/BaseActivityPageType.h"

#include "core/SceneManager.h"
#include "data/FmodSoundManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/building/Daylight.h"
#include "ui/animation/CommonAnimation.h"

void BaseActivityPageType::InitData(ActivityMenu& menu) {
    activityMenu = &menu;
    SetActive(false);
    _InitData();
}

void BaseActivityPageType::DoInitInfo(const ActivityData& row) {
    // Rows are compared by address, so choosing the same activity again leaves the ground and
    // headline as they are.
    if (activityData == &row) return;
    activityData = &row;
    _DoOnEnter();
    ShowGround();
    _DoInitInfo();
    Object().Walk([this](GameObject& node) {
        if (node.name == "Headline") node.Need<Text>("Text").SetText(activityData->title);
    });
}
// An animated ground, or else a picture; many pages have one of their own.
void BaseActivityPageType::ShowGround() {
    GameObject *picture = Find("BGImg"), *figure = Find("BGSpine");
    const bool moves = figure && !activityData->contentBGSpineIndex.empty();
    if (figure) figure->SetActive(moves);
    if (picture) picture->SetActive(!moves && !activityData->contentBGIndex.empty());
    if (moves) {
        auto& view = figure->Need<SkeletonGraphic>();
        view.skeleton = ResManager::GetSpines(SpineResType::ActivityBG, activityData->contentBGSpineIndex);
        view.Rebuild();
    } else if (picture && picture->ActiveSelf()) {
        picture->GetOrAdd<Daylight>().Show("ActivityBGPack/" + activityData->contentBGIndex);
    }
}

void BaseActivityPageType::UpdateInfo() {
    if (!shown_) {
        shown_ = true;
        // Renewed before _DoShow, so that what the hook starts belongs to this showing.
        showing_.Renew();
        SetActive(true);
        _DoShow();
    }
    _UpdateInfo();
}
void BaseActivityPageType::DoHide() {
    if (!shown_) return;
    shown_ = false;
    SetActive(false);
    _DoHide();
    // Must precede the reset, because an empty event brings back the track held in formerMusic_.
    if (formerMusic_) PlayMusic("");
    formerMusic_.reset();
    showing_.End();
}

void BaseActivityPageType::OnTap(Button& button, std::function<void()> action) {
    // The scale is read now rather than at the tap, so a tap during a bounce cannot take a passing
    // size for the resting one.
    button.OnClick(this, [this, &button, rest = button.Object().LocalScale(), action = std::move(action)] {  // arrows are mirrored
        CommonAnimation::DoJumpAni(button.Object(), {Showing(), [work = Work(), action] { action(); }}, rest.x, rest.y);
    });
}
void BaseActivityPageType::PlayMusic(const std::string& event) {
    auto& sound = FmodSoundManager::GetInstance();
    // Kept from the first call of a showing: with A playing, then B and C asked for, an empty
    // event returns to A.
    if (!formerMusic_) formerMusic_ = sound.PlayingBgm();
    const std::string& music = event.empty() ? *formerMusic_ : event;
    music.empty() ? sound.StopBgmEvent() : sound.ChangeBgmEvent(music);
}
Lock::Hold BaseActivityPageType::Work() const { return activityMenu->Work(); }
void BaseActivityPageType::UpdateTab() const { activityMenu->UpdateBtn(activityData->activityID); }
void BaseActivityPageType::Leave(const std::string& menu, const Args& args) const {
    activityMenu->DoExit_WithAction([menu, args] { SceneManager::GetInstance().PushUIPanel(menu, args); });
}

/*
 * Runs the invitation of one cat into one house as a small state machine. Open fills in the cat's
 * card and ties the button to isHeld_; OnFrame turns that flag into a rising or falling time, and
 * a full bar calls Ask. Ask waits, sends the request and ends in finish or back in holding,
 * according to the reply. state_ decides what the button, the backdrop and each frame may do, so a
 * change to one of them has to be checked against all three states.
 */
#include "game/cathouse/screen/InvitePanel.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/building/DateLoader.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/MyButton.h"

namespace {
// Seconds of holding from empty to full, since the time grows by the frame's own length.
constexpr float full = 3.567f;
void PlayMusic() { FmodSoundManager::GetInstance().ChangeBgmEvent("event:/DorAderorozo/cd_invite"); }
void Sound(const char* name) { FMODSoundPlayer::JustPlayOneShot(std::string("event:/DorAderorozo/") + name); }
}  // namespace

void InvitePanel::Open(const Args& args) {
    nowInviteCat = Arg<int>(args, 1).value_or(1);
    house_ = Arg<int>(args, 2).value_or(Houses().nowCatHouseIndex);
    const auto* info = Table<CatsInfoLoader>().GetBaseInfo(nowInviteCat);
    Need<Image>("CatHead").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(nowInviteCat)));
    Need<Text>("NumText").SetText(std::to_string(house_ + 1) + "号宿舍");
    if (info) Need<Text>("NameText").SetText(info->name + (info->isMale ? " ♂" : " ♀"));
    if (const auto* row = Table<CatHouseLoader>().id2CatDic.Find(nowInviteCat)) {
        Need<Text>("BirthText").SetText(std::to_string(row->birthDay_month) + "月" + std::to_string(row->birthDay_day) + "日");
        // The star sign hangs on month and day; the year just completes the date.
        const std::string day = "2023-" + std::to_string(row->birthDay_month) + "-" + std::to_string(row->birthDay_day);
        Need<Text>("StarText").SetText(Table<DateLoader>().GetStarName(DateUtils::GetTimeStampFromString(day)));
    }
    auto& cat = Need<SkeletonGraphic>("CatChara");
    CommonUtils::SetCatSpine(cat, nowInviteCat, true);
    cat.Play(0, "Idle_2", true);
    Need<Text>("Btn_Invite/Text").SetText("按住邀请");
    auto& button = Need<HoldableButton>("Btn_Invite");
    // One button, two jobs: in holding it merely raises the flag, after a yes it makes the new
    // house the current one and enters it.
    button.onHoldStart.Add(this, [this] {
        isHeld_ = true;
        if (state_ != State::finish) return;
        Houses().nowCatHouseIndex = house_;
        Menu().GoCatHouse();
    });
    button.onHoldStop.Add(this, [this] { isHeld_ = false; });
    Need<Image>("ProgressBar/Fill").fillAmount = 0;
}
// After a yes the list also gets the house. While the answer is pending neither line applies, so
// the panel stays until the reply. The result is false throughout, because the panel does its own
// switching.
bool InvitePanel::LeavesByBackdrop() {
    if (state_ == State::finish) Menu().SetPanel({CatHouseMenu::Panel::expand, house_});
    if (state_ == State::holding) Menu().SetPanel({CatHouseMenu::Panel::expand});
    return false;
}

// Held it fills, let go it empties again as fast.
void InvitePanel::OnFrame() {
    if (state_ != State::holding) return;
    // Held for 2 seconds and let go for 0.5, the bar stands at 1.5.
    const float old = nowInviteTime, step = Time::Delta() * (isHeld_ ? 1.0f : -1.0f);
    nowInviteTime = std::clamp(old + step, 0.0f, full);
    if (nowInviteTime == old) return;
    // An unchanged time has returned above, so leaving 0 can only mean that the filling has begun.
    if (old == 0) {
        FmodSoundManager::GetInstance().StopBgmEvent();  // it holds its breath
        Sound("cd_im_loading");
    }
    // A mark sounds when it is crossed upwards; sinking below 1.1 and filling again sounds it once
    // more.
    for (const float mark : {0.1f, 1.1f, 2.1f, 3.1f})
        if (old < mark && nowInviteTime >= mark) Sound("cd_im_iconFlip");
    Need<Image>("ProgressBar/Fill").fillAmount = nowInviteTime / full;
    // The darkening reaches its limit of 0.5 after a quarter of a second.
    Need<Image>("holdMask").color.a = std::min(0.5f, 2 * nowInviteTime);
    if (nowInviteTime == 0) PlayMusic();                 // it was let go
    if (nowInviteTime >= full) Ask();
}

void InvitePanel::Ask() {
    state_ = State::asking;
    // Cleared so that after a no the bar stays empty until the button is pressed anew.
    isHeld_ = false;
    Sound("cd_im_success");
    Need<SkeletonGraphic>("CatChara").Play(0, "Success", true);
    Need("Btn_Invite").SetActive(false);
    CommonAnimation::DoShowLightBeam(Need("Light"));
    // Both replies end here. The time goes back to 0 either way, but after a yes the bar is drawn
    // full and OnFrame no longer touches it, as the state is finish.
    const auto answered = [this](bool isIn) {
        state_ = isIn ? State::finish : State::holding;
        nowInviteTime = 0;
        Need<Image>("holdMask").color.a = 0;
        PlayMusic();
        if (!isIn) Need<SkeletonGraphic>("CatChara").Play(0, "Idle_2", true);
        Need<Image>("ProgressBar/Fill").fillAmount = isIn ? 1.0f : 0.0f;
        Need<Text>("Btn_Invite/Text").SetText(isIn ? "进入宿舍" : "按住邀请");
        Need("Btn_Invite").SetActive(true);
        CommonAnimation::DoJumpAni(Need("Btn_Invite"));
    };
    Sequence(this).Wait(1.5f).AppendCall([this, answered, work = Menu().Work()] {
        Houses().Req_InviteCat(CatHousePlayerData::InviteMode::invite, house_, nowInviteCat, this, [answered, work](const Json&) { answered(true); }, [answered, work](const Json&) { answered(false); });
    });
}

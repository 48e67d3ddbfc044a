/*
 * Shows a photo just taken: a flash, the picture sliding in, then a comment and the buttons. A new
 * photo is saved straight away by Keep, while one already unlocked goes through CompareWithOld,
 * where the player picks the old or the new. Open sets photo_ and moment_, which the views and the
 * request to save rely on. mayLeave_ turns true when the id is unknown or the request is refused.
 */
#include "game/cathouse/screen/TakePhotoPanel.h"

#include <algorithm>

#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/cathouse/screen/CatPhotoView.h"
#include "game/cats/PlayerCatsData.h"
#include "game/sharing/ShareUtils.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/effects/ImageShaders.h"

namespace {
constexpr int ranks = 5;
constexpr const char* words[ranks] = {"好可爱！", "超可爱！", "拍得真好！", "高光时刻！", "可爱到犯规！"};
void Sound(const char* name) { FMODSoundPlayer::JustPlayOneShot(std::string("event:/DorAderorozo/sfx_cdt_photo_") + name); }
}  // namespace

void TakePhotoPanel::Open(const Args& args) {
    const int id = Arg<int>(args, 1).value_or(0);
    const auto row = Table<CatHouseLoader>().id2catPhotoDic.find(id);
    mayLeave_ = row == Table<CatHouseLoader>().id2catPhotoDic.end();
    // Hidden before the check below, so an unknown id leaves none of these parts on screen.
    for (const char* part : {"Photo", "Bubble", "Buttons", "Choice"}) Need(part).SetActive(false);
    if (mayLeave_) return SceneManager::ShowCommonLineTip("不存在的照片id: " + std::to_string(id));
    photo_ = &row->second;
    // The cat and its pose come as a set in arguments 2 to 5. The size check covers all the
    // dereferences below.
    if (args.size() > 5) {
        const int cat = *Arg<int>(args, 2);
        moment_ = {*Arg<std::string>(args, 3), *Arg<float>(args, 4), *Arg<bool>(args, 5), Data<PlayerCatsData>().GetCatSkin(cat)};
    }
    Need<CatPhotoView>("Photo").Show(*photo_, moment_);
    // Ranks count from 1 and the array from 0. Ranks outside the range take the nearest words: 0
    // gets the first, 7 the last.
    Need<Text>("Bubble/Text").SetText(words[std::clamp(photo_->rank, 1, ranks) - 1]);
    Need<Button>("Buttons/Btn_take").OnClick(this, [this] { Houses().IsUnlockedPhoto(photo_->id) ? CompareWithOld() : Keep(); });
    Need<Button>("Buttons/Btn_share").OnClick(this, [this] { Share(); });
    Need<Button>("Choice/Btn_old").OnClick(this, [this] { Menu().Close(); });
    Need<Button>("Choice/Btn_new").OnClick(this, [this] { Keep(); });
    Routines::Start(this, Develop());
}

Routine TakePhotoPanel::Develop() {
    constexpr float flash = 0.43f, slide = 0.4f, appear = 0.53f;
    auto& light = Need<Image>("Flash");
    GameObject& photo = Need("Photo");
    Sound("take");
    // The parts 0.15, 0.25 and 0.6 add up to the whole flash, so the light has faded when the wait
    // ends and the photo appears.
    Sequence(&light.Object()).Append(Tween::Alpha(light, 1, flash * 0.15f)).Wait(flash * 0.25f).Append(Tween::Alpha(light, 0, flash * 0.6f));
    co_await Seconds(flash);
    Sound(Houses().IsUnlockedPhoto(photo_->id) ? "get_2" : "get_1");
    photo.SetActive(true);
    // Taken before the photo is shifted, so the slide ends where the layout had put it.
    const Vec2 home = photo.AnchoredPosition();
    photo.SetAnchoredPosition(home + Vec2{84, 117});
    photo.SetRotation(-2.3f);
    auto& shown = photo.GetOrAdd<CanvasGroup>();
    shown.alpha = 0;
    Sequence(&photo).Append(Tween::Move(photo, home, slide)).Join(Tween::Rotate(photo, 0, slide)).Join(Tween::Alpha(shown, 1, appear));
    // The fade outlasts the slide, so waiting for it covers both.
    co_await Seconds(appear);
    Need("Bubble").SetActive(true);
    CommonAnimation::DoShowEx(Need("Bubble"));
    co_await Seconds(0.5f);
    Need("Buttons").SetActive(true);
    CommonAnimation::DoShowEx(Need("Buttons"));
    TimeUtils::GetInstance().AddInterval(swaying_, [this](int) { Sway(); }, {.time = 1});
}
// It wants to be looked at: each second time a gleam runs over it.
void TakePhotoPanel::Sway() {
    GameObject& photo = Need("Photo");
    constexpr float part = 1.0f / 15;
    FMODSoundPlayer::JustPlayOneShot("event:/Indoor/Invite/sc_catJump_0");
    // std::exchange returns the old value while storing its opposite, which makes the gleam run on
    // every other call.
    if (std::exchange(gleams_, !gleams_)) photo.Need<SetUVRect>("Photo").Flash();
    Sequence(&photo).Append(Tween::Rotate(photo, 4.1f, part)).Append(Tween::Rotate(photo, -3.6f, part)).Append(Tween::Rotate(photo, 0, part));
}

void TakePhotoPanel::Keep() {
    // After CompareWithOld the photo is hidden and there is nothing to tuck away, so the menu
    // closes at once.
    const auto kept = [this, work = Menu().Work()](const Json&) {
        Sound("end");
        Need("Photo").ActiveSelf() ? TuckAway() : Menu().Close();
    };
    // The panel stays open after a refusal, and the player may now leave it.
    const auto refused = [this](const Json&) { mayLeave_ = true; };
    Houses().Req_UnlockPhoto(photo_->id, moment_.ani, moment_.aniTime, moment_.faceRight, photo_->catId, Menu().Showing(), kept, refused);
}
// Into a pocket.
void TakePhotoPanel::TuckAway() {
    swaying_.End();
    GameObject& photo = Need("Photo");
    // A sway still under way would turn the photo against the movement below.
    Tweens::Kill(photo);
    // Both moves are measured from this starting point, not from each other. The menu closes only
    // at the end of the sequence, about 0.3 seconds later.
    const Vec2 home = photo.AnchoredPosition();
    Sequence(&photo).Append(Tween::Scale(photo, 0.9f, 0.13f)).Join(Tween::Move(photo, home + Vec2{46, 120}, 0.13f)).Join(Tween::Rotate(photo, 15, 0.13f))
        .Wait(0.07f).Append(Tween::Scale(photo, 0, 0.1f)).Join(Tween::Move(photo, home - Vec2{62, 8}, 0.1f)).Join(Tween::Rotate(photo, 50, 0.1f))
        .AppendCall([this, work = Menu().Work()] { Menu().Close(); });
}
void TakePhotoPanel::Share() const {
    ShareUtils::ReqShareWithoutTapEffect({"9", "超萌超可爱的澜岫", "澜岫daza梦幻联动！一起来摸鱼养豆崽吧！", ""}, Menu().Object());
}
void TakePhotoPanel::CompareWithOld() {
    // The photo that sways is about to be hidden, so the timer ends first.
    swaying_.End();
    for (const char* part : {"Photo", "Bubble", "Buttons"}) Need(part).SetActive(false);
    // Reached only for a photo that counts as unlocked; at() relies on id2photoDic having its
    // earlier shot.
    Need<CatPhotoView>("Choice/Pic_old").Show(*photo_, Houses().id2photoDic.at(photo_->id));
    Need<CatPhotoView>("Choice/Pic_new").Show(*photo_, moment_);
    Need("Choice").SetActive(true);
    CommonAnimation::DoShowEx(Need("Choice"));
}

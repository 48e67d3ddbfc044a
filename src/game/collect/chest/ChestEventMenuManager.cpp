/*
 * Shows one chest story over its background, with music, and moves through its lines tap by tap.
 * ShowMenu sets everything up and starts the entrance, each tap runs GoNextConten, and after the
 * last line HideMenu plays the way out and calls back. `aning` is true while something moves and
 * makes taps do nothing; PopTalk clears it once the line stands still. The music and its highlight
 * hold end in Quiet, whether the story is finished or the screen goes away.
 */
#include "game/collect/chest/ChestEventMenuManager.h"

#include <utility>

#include "core/GameManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/collect/chest/ChestEventData.h"
#include "ui/widgets/GOExtentionUtil.h"

namespace {
constexpr const char* tunes[] = {FmodSoundPathConst::fmodEvent_chestEvent_1, FmodSoundPathConst::fmodEvent_chestEvent_2};

void Sound(const char* name) { FMODSoundPlayer::JustPlayOneShot(std::string("event:/") + name); }
}  // namespace

void ChestEventMenuManager::OnCreate() {
    GOExtentionUtil::AddMusicOnGO(Object(), {tunes[0], tunes[1]});
    Object().Need<Button>().OnClick(this, [this] { GoNextConten(); });
}

void ChestEventMenuManager::ShowMenu(const ChestEventData& event, std::function<void()> done) {
    // Only the address is kept, so the event must live as long as the menu shows it.
    chestEventData = &event;
    completeCall = std::move(done);
    nowContenIndex = 0;
    const std::string ground = std::to_string(event.bgID);
    for (const char* half : {"BG/BG_Left", "BG/BG_Right"}) Need<Image>(half).SetSprite(ResManager::GetSprite(ResType::ChestEventBG, "BG_" + ground));
    Need<Image>("BG/BG_LeftIcon").SetSprite(ResManager::GetSprite(ResType::ChestEventBG, "Flower_" + ground + "_1"));
    Need<Image>("BG/BG_RightIcon").SetSprite(ResManager::GetSprite(ResType::ChestEventBG, "Flower_" + ground + "_2"));
    Need<Image>("Frame/EventImg").SetSprite(ResManager::GetSprite(ResType::ChestEvent, event.eventImgID));
    // The list must not be empty: front() has no answer then.
    Need<Text>("Talk/Content").SetText(event.contentList.front());
    Object().SetActive(true);
    GameObject &ground2 = Need("BG"), &frame = Need("Frame");
    // Tweens left from an earlier show would pull at the same parts, so they go before the
    // starting values are set.
    for (GameObject* part : {&ground2, &frame, &Need("Talk")}) Tweens::Kill(*part);
    aning = true;
    frame.SetRotation(0);
    ground2.SetLocalScale(1.1f);
    ground2.Need<CanvasGroup>().alpha = 0;
    Sequence(&ground2).Append(Tween::Scale(ground2, 1, 0.5f).With(Ease::InCubic)).Join(Tween::Alpha(ground2.Need<CanvasGroup>(), 1, 0.5f));
    frame.SetLocalScale({0, 1});
    // The frame opens from 0.4 to 0.9 seconds, while the talk pops up from 0.8 on. Its pop takes
    // 0.45 seconds, so the first tap counts after about 1.25.
    Sequence(&frame).Wait(0.4f).Append(Tween::ScaleX(frame, 1.14f, 0.2f)).Append(Tween::ScaleX(frame, 0.92f, 0.1f)).Append(Tween::ScaleX(frame, 1.03f, 0.1f)).Append(Tween::ScaleX(frame, 1, 0.1f));
    Need("Talk").SetLocalScale(0);
    PopTalk(0.8f);
    if (event.eventID == 1) Sound("CollectGame/ChestEvent/loveInSound");
    if (event.eventID == 2 || event.eventID == 4) Sound("CollectGame/ChestEvent/wowSound");
    // Events 1, 2, 4 and 5 get the first tune, 3 and those from 6 on the second.
    const bool isFirstTune = event.eventID != 3 && event.eventID <= 5;
    highlight_ = FmodSoundManager::GetInstance().IntoHighlightMode();
    Object().Need<FMODSoundPlayer>().PlaySound(tunes[isFirstTune ? 0 : 1]);
}

// Used for the first line, after a wait, and for each later one at once. The caller sets `aning`
// and the starting scale; this clears `aning` at the end.
void ChestEventMenuManager::PopTalk(float after) {
    GameObject& talk = Need("Talk");
    Sequence(&talk)
        .Wait(after)
        .Append(Tween::Scale(talk, Vec2{0.9f, 1.11f}, 0.15f))
        .Append(Tween::Scale(talk, Vec2{1.02f, 0.94f}, 0.1f))
        .Append(Tween::Scale(talk, Vec2{0.97f, 1.02f}, 0.1f))
        .Append(Tween::Scale(talk, 1, 0.1f))
        .OnComplete([this] { aning = false; });
}

void ChestEventMenuManager::GoNextConten() {
    if (aning) return;
    aning = true;
    if (++nowContenIndex >= chestEventData->contentList.size()) return HideMenu();
    Sound("Common/commonBiu");
    Need<Text>("Talk/Content").SetText(chestEventData->contentList[nowContenIndex]);
    GameObject& frame = Need("Frame");
    Sequence(&frame).Append(Tween::Rotate(frame, -2, 0.1f)).Append(Tween::Rotate(frame, 1.83f, 0.1f)).Append(Tween::Rotate(frame, 0, 0.1f));
    Need("Talk").SetLocalScale({1, 0});
    PopTalk(0);
}

void ChestEventMenuManager::HideMenu() {
    Sound("CollectGame/ChestEvent/chestEventEnd");
    Quiet();
    GameObject &frame = Need("Frame"), &talk = Need("Talk"), &ground = Need("BG");
    Sequence(&frame).Append(Tween::ScaleX(frame, 1.08f, 0.1f)).Append(Tween::ScaleX(frame, 0, 0.1f));
    Sequence(&talk).Append(Tween::Scale(talk, Vec2{0.97f, 1.03f}, 0.1f)).Append(Tween::Scale(talk, Vec2{1.02f, 0.94f}, 0.1f)).Append(Tween::Scale(talk, 0, 0.1f));
    // At 0.6 seconds this is the longest of the three (the frame takes 0.2, the talk 0.3), so the
    // clean-up hangs on it.
    Sequence(&ground).Wait(0.4f).Append(Tween::Scale(ground, 1.1f, 0.2f)).Join(Tween::Alpha(ground.Need<CanvasGroup>(), 0, 0.2f)).OnComplete([this] {
        aning = false;
        Object().SetActive(false);
        // Taken out before it runs, so it runs once, and a new ShowMenu from inside it can store
        // its own callback.
        if (const auto done = std::exchange(completeCall, nullptr)) done();
    });
}
void ChestEventMenuManager::Quiet() {
    // HideMenu has mostly been here before OnDisable comes; the emptied hold makes the second call
    // do nothing.
    if (std::exchange(highlight_, nullptr)) Object().Need<FMODSoundPlayer>().StopAllSound();
}

/*
 * Runs three rounds of a timing game and reports how many went well. DoOnEntering resets the state
 * and plays the approach, then BeginTurn places a new target and, after a second, opens the round
 * with waitHitBtn. While that is set, OnFrame moves the pivot; OnClickHitBtn clears it, judges the
 * position and schedules React, EndTurn and then the next round or PopPanel. Positions on the bar
 * are parts of it from 0 to 1, so what is judged is what the anchors display.
 */
#include "game/guests/CustomMiniGame.h"

#include <algorithm>

#include "data/FMODSoundPlayer.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "game/guests/CustomLoader.h"
#include "game/guests/GuestFigure.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/MyButton.h"

namespace {
// One way along the bar takes about 1.18 seconds.
constexpr float pivotMoveSpeed = 0.85f;            // bars a second
// InitCritArea takes nowScore as the index, so a round that went badly leaves the width as it was.
constexpr float widths[] = {0.26f, 0.2f, 0.14f};   // of the bright part, by how often it went well
constexpr float bgOffset = 260, farAway = 1.25f;
constexpr const char *bar = "HitBar", *button = "HitBtn", *bubble = "Customer/Bubble", *pausePanel = "PausePanel", *result = "EndBar";
}  // namespace

void CustomMiniGame::InitData() {
    Need<Button>(button).OnClick(this, [this] { OnClickHitBtn(); });
    OnTap("PauseBtn", [this] { Pause(true); });
    OnTap("PausePanel/Content/Continue", [this] { Pause(false); });
    OnTap("PausePanel/Content/Cancel", [this] { DoExit(); });
    Need<Button>("EndBar/BG").OnClick(this, [this] { DoExit(); });
}
void CustomMiniGame::DoOnEntering(const Args& args) {
    constexpr float approach = 1.5f, f = 0.5f;
    customType = Arg<int>(args, 0).value_or(1);
    const bool isTryPlay = Arg<bool>(args, 1).value_or(true);
    ended_ = Arg<OwnedCall<int>>(args, 2).value_or(OwnedCall<int>());
    // Pausing is offered only in a try.
    for (const char* node : {"PauseBtn", "TryTip"}) Need(node).SetActive(isTryPlay);
    for (const char* node : {bar, button, bubble, pausePanel, result}) Need(node).SetActive(false);
    nowTurn = nowScore = 0;
    waitHitBtn = false;
    DressGuest(Need<SkeletonGraphic>("Customer/Figure"), customType);
    Need<SkeletonGraphic>("Customer/Figure").Play(0, "Idle_2", true);
    Need<SkeletonGraphic>("Character").Play(0, "Idle_1", true);
    Need<Text>("TurnTip/Text").SetText("1/" + std::to_string(allTurns));
    // Starts halfway to the far view: scale 1 + 0.25 * 0.5 = 1.125 and the grass 130 to either
    // side. The sequence below brings these back to 1 and 0.
    Need("BG").SetLocalScale(1 + (farAway - 1) * f);
    Need("GrassLeft").SetAnchoredPosition({-bgOffset * f, 0});
    Need("GrassRight").SetAnchoredPosition({bgOffset * f, 0});
    Sequence(Showing())
        .Append(Tween::Scale(Need("BG"), 1, approach)).Join(Tween::MoveX(Need("GrassLeft"), 0, approach)).Join(Tween::MoveX(Need("GrassRight"), 0, approach))
        .AppendCall([this] {
            for (const char* node : {bar, button}) {
                Need(node).SetActive(true);
                CommonAnimation::DoShowAni(Need(node));
            }
            BeginTurn();
        });
}

void CustomMiniGame::BeginTurn() {
    constexpr float ready = 1;
    ++nowTurn;
    Need<Text>("TurnTip/Text").SetText(std::to_string(nowTurn) + "/" + std::to_string(allTurns));
    CommonAnimation::DoJumpAni(Need("TurnTip"));
    Need(bubble).SetActive(false);
    Need<SkeletonGraphic>("Character").Play(0, "Stand", true);
    Need<SkeletonGraphic>("Customer/Figure").Play(0, "Talk", true);
    // Placed before the wait, so the player has a second to see the target while clicks still
    // count for nothing.
    InitCritArea();
    Sequence(Showing()).Wait(ready).AppendCall([this] { waitHitBtn = true; });
}
void CustomMiniGame::InitCritArea() {
    // The centre keeps half a width from both ends, so the bright part never sticks out: with 0.2
    // it lies between 0.1 and 0.9. The limit of 2 keeps the index inside the three widths.
    const float width = widths[std::min(nowScore, 2)], centre = Random::Range(width / 2, 1 - width / 2);
    critFrom = centre - width / 2;
    critTo = centre + width / 2;
    nowPosRate = 0;
    isBack = false;
    GameObject& area = Need("HitBar/Area/Crit");
    area.SetAnchors({critFrom, 0}, {critTo, 1});
    ShowPivot();
}
void CustomMiniGame::ShowPivot() { Need("HitBar/Area/Pivot").SetAnchors({nowPosRate, 0.5f}, {nowPosRate, 0.5f}); }

void CustomMiniGame::OnFrame() {
    if (!waitHitBtn || Need(pausePanel).ActiveSelf()) return;
    // A long frame could overshoot the end: 0.98 plus 0.05 is held at 1, and the next line turns
    // the pivot round there.
    nowPosRate = std::clamp(nowPosRate + Time::Delta() * pivotMoveSpeed * (isBack ? -1.0f : 1.0f), 0.0f, 1.0f);
    if (nowPosRate >= 1 || nowPosRate <= 0) isBack = nowPosRate >= 1;
    ShowPivot();
}
void CustomMiniGame::OnClickHitBtn() {
    // Takes the round's only click: a second one finds waitHitBtn false, and OnFrame stops the
    // pivot for the same reason.
    if (!std::exchange(waitHitBtn, false)) return;
    constexpr float reaction = 1.5f, pauseAfter = 1;
    const bool isWin = nowPosRate >= critFrom && nowPosRate <= critTo;
    nowScore += isWin;
    CommonAnimation::DoJumpAni(Need(button), {Showing(), [this, isWin] { React(isWin); }});
    // Runs beside the button's jump: EndTurn after 1.5 seconds, and the next round or the result
    // after 2.5.
    Sequence(Showing()).Wait(reaction).AppendCall([this, isWin] { EndTurn(isWin); }).Wait(pauseAfter).AppendCall([this] {
        if (nowTurn < allTurns) BeginTurn();
        else PopPanel();
    });
}
void CustomMiniGame::React(bool isWin) {
    FMODSoundPlayer::JustPlayOneShot("event:/Indoor/customer_buyTip");
    Need<SkeletonGraphic>("Character").Play(0, isWin ? "Good" : "Bad", true);
    Need<SkeletonGraphic>("Customer/Figure").Play(0, isWin ? "Happy" : "Anger", true);
    Need(bubble).SetActive(true);
    Need("Customer/Bubble/Happy").SetActive(isWin);
    Need("Customer/Bubble/Angry").SetActive(!isWin);
    CommonAnimation::DoShowAni(Need(bubble));
}
// Only shows the outcome; moving on to the next round is left to the sequence in OnClickHitBtn.
void CustomMiniGame::EndTurn(bool isWin) {
    FMODSoundPlayer::JustPlayOneShot(isWin ? "event:/Indoor/NewMiniGame/sfx_mng_g_right" : "event:/Indoor/NewMiniGame/sfx_mng_g_wrong");
    Need<SkeletonGraphic>("Character").Play(0, isWin ? "Success" : "Failure", true);
}

void CustomMiniGame::PopPanel() {
    ended_(nowScore);                              // what the player reads now has happened
    GameObject& content = Need("EndBar/Content");
    const bool isWin = nowScore > 0;
    for (int i = 0; i < allTurns; ++i) content.Need<Image>("Score/" + std::to_string(i)).color.a = i < nowScore ? 1.0f : 0.25f;
    for (const char* node : {"Glow", "Custom", "Share"}) content.Need(node).SetActive(isWin);
    content.Need("Cry").SetActive(!isWin);
    if (const CustomData* guest = CustomLoader::Find(customType)) content.Need<Image>("Custom").SetSprite(ResManager::GetSprite(ResType::Customer, "C" + std::to_string(guest->resID) + "_Happy_1"));
    content.Need<Text>("Title/Text").SetText(isWin ? "邀请成功！" : "没能递出去……");
    content.Need<Text>("Word").SetText(isWin ? "他今天来住店的机会" : "他说：下次我一定来！");
    // A score of 2 reads "50%  +  20%"; without a score the line is hidden.
    content.Need<Text>("Share").SetText("50%  +  " + std::to_string(nowScore * 10) + "%");
    Need(button).SetActive(false);                 // it would stand behind the result's hint
    Need(result).SetActive(true);
    // The callback has no work to do but holds what Work() returned for as long as it exists
    // itself.
    CommonAnimation::DoShowEx(content, {Showing(), [work = Work()] {}});
}
// No flag is kept: OnFrame asks the panel whether it is active.
void CustomMiniGame::Pause(bool on) {
    if (on) CommonAnimation::ShowPanel(Need(pausePanel));
    else CommonAnimation::HidePanel(Need(pausePanel));
}

/*
 * Plays the level-up show, and holds the small button that displays the hotel's level and opens
 * the hub on its fame tab. Init puts the animated parts into their starting poses, fills in the
 * level and the rewards, changes the music and calls Start. Start only builds sequences that
 * overlap by their start times; they are tied to show_, which Close ends before it brings back the
 * earlier music.
 */
#include "game/profile/FameEffectAnimation.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/FmodSoundManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/fame/FamePlayerData.h"
#include "game/profile/FameMenu.h"
#include "game/sharing/ShareUtils.h"
#include "sdk/GameSDKManager.h"

void FameEffectAnimation::Fields(FieldVisitor& field) {
    field("commonSpeed", commonSpeed);
    field("pixelPerUnit", pixelPerUnit);
}
void FameEffectAnimation::OnCreate() {
    Need<Button>("Close").OnClick(this, [this] { Close(); });
    Need<Button>("Share").OnClick(this, [this] { ShareInfoBtn(); });
}

void FameEffectAnimation::Init(int lv, const std::vector<RewardItem>& rewards) {
    // Comes first, because every sequence built in Start is tied to this life.
    show_.Renew();
    SetActive(true);
    ShowLevel(lv);
    ShowRewards(rewards);
    // From here on parts are flattened along one axis or shrunk to nothing; the sequences in Start
    // open them again.
    Need("Sky").SetLocalScale({1, 0});
    Need("Sky/LightCircle").SetRotation(0);
    Need<Image>("Bubbles").SetAlpha(0);
    for (const char* wide : {"WhiteBar", "BlueBar", "Text", "Close", "Share"}) Need(wide).SetLocalScale({0, 1});
    for (const char* tall : {"LvUpText", "Level"}) Need(tall).SetLocalScale({1, 0});
    // FlyStar measures its flight from where the star stands, so a second show would begin where
    // the last one ended if the places weren't set again.
    const std::pair<const char*, Vec2> stars[] = {{"Stars/1", {-120, -42}}, {"Stars/2", {-285, 48}}, {"Stars/3", {112, 25}}};
    for (const auto& [star, place] : stars) {
        Need(star).SetLocalPosition(place);
        Need(star).SetLocalScale(0);
        Need(star).SetRotation(0);
    }
    // Must be read before the change below, or Close would bring back the level-up music.
    bgm_ = FmodSoundManager::GetInstance().PlayingBgm();
    FmodSoundManager::GetInstance().ChangeBgmEvent("event:/MainBGM/levelUp");
    Start();
}

// One or two figures.
void FameEffectAnimation::ShowLevel(int lv) {
    // Level 23 fills Level/2 with 23 / 10 % 10 = 2 and 23 % 10 = 3; level 7 shows the single
    // figure of Level/1. Both are filled each time, but only one is active.
    const auto digit = [this](const char* place, int number) { Need<Image>(place).SetSprite(ResManager::GetSprite(ResType::Lang_1, "DisLvUp_Num_" + std::to_string(number))); };
    Need("Level/1").SetActive(lv <= 9);
    Need("Level/2").SetActive(lv > 9);
    digit("Level/1", lv % 10);
    digit("Level/2/0", lv / 10 % 10);
    digit("Level/2/1", lv % 10);
}
void FameEffectAnimation::ShowRewards(const std::vector<RewardItem>& rewards) {
    // There are three slots, so a fourth reward isn't shown. Their width starts at 0, and Start
    // opens them.
    for (std::size_t i = 0; i < 3; ++i) {
        GameObject& slot = Need("Rwd/" + std::to_string(i + 1));
        slot.SetActive(i < rewards.size());
        slot.SetLocalScale({0, 1});
        if (i < rewards.size()) rewards[i].ShowOn(slot);
    }
}

// --- what moves; times and lengths in beats ---

Sequence FameEffectAnimation::Play(const char* part, float start, const std::vector<Step>& steps) {
    // Start and steps are given in beats: at a commonSpeed of 0.4, a step of 0.2 beats takes 0.08
    // seconds. The sequence is returned so that callers can add what follows it or let it loop.
    Sequence sequence(show_);
    sequence.Wait(start * commonSpeed);
    for (const Step& step : steps) sequence.Append(Tween::Scale(Need(part), step.size, step.beats * commonSpeed));
    return sequence;
}
Sequence FameEffectAnimation::Wobble(const char* part, float start) { return Play(part, start, {{{1.4f, 1}, 0.2f}, {{0.7f, 1}, 0.2f}, {{1.1f, 1}, 0.2f}, {{0.9f, 1}, 0.2f}, {{1, 1}, 0.1f}}); }

void FameEffectAnimation::Start() {
    const float beat = commonSpeed;
    Play("Sky", 0, {{{1, 1}, 0.8f}}).OnComplete([this] {
        // The 24 is in seconds, not beats. Linear easing keeps the speed even where one turn
        // passes into the next.
        Sequence(show_).Append(Tween::RotateBy(Need("Sky/LightCircle"), -360, 24).With(Ease::Linear)).RealTime().Loops(-1);
    });
    const std::vector<Step> bounce{{{1.2f, 1.8f}, 0.4f}, {{1.63f, 0.7f}, 0.2f}, {{0.8f, 1.2f}, 0.2f}, {{1.05f, 0.83f}, 0.2f}, {{0.94f, 1.11f}, 0.2f}, {{1.05f, 1}, 0.2f}, {{1, 1}, 0.1f}};
    Play("Cat", 0, bounce).OnComplete([this, bounce] {
        // One round is a slow swell over 17 beats, a snap back to full size in no time, and the
        // bounce of 1.5 beats: 18.5 beats, or 7.4 seconds at 0.4.
        std::vector<Step> again{{{1.07f, 1.07f}, 17}, {{1, 1}, 0}};
        again.insert(again.end(), bounce.begin(), bounce.end());
        Play("Cat", 0, again).RealTime().Loops(-1);
    });
    Sequence(show_).Append(Tween::Alpha(Need<Image>("Bubbles"), 1, beat)).OnComplete([this] {
        Play("Bubbles", 0, {{{1.19f, 1.19f}, 18.5f}, {{1, 0.65f}, 0.3f}, {{1, 1}, 0.2f}}).Loops(-1);
    });
    Play("BlueBar", 1, {{{1, 1}, 0.6f}});
    // Starts at 1.6 and lasts 2.1 beats, so it ends at 3.7. That is when the first two stars land
    // (2.7 + 0.6 + 0.4), and why the stars can be hidden on its completion.
    Play("LvUpText", 1.6f, {{{0.9f, 0.7f}, 0.3f}, {{1.36f, 1.91f}, 0.3f}, {{0.9f, 0.7f}, 0.3f}, {{1.32f, 1.09f}, 0.3f}, {{0.57f, 1.03f}, 0.2f}, {{1.14f, 0.95f}, 0.2f}, {{0.81f, 1.01f}, 0.2f}, {{1.04f, 0.97f}, 0.2f}, {{1, 1}, 0.1f}})
        .OnComplete([this] { Need("Stars").SetActive(false); });
    Need("Stars").SetActive(true);
    for (const char* star : {"Stars/1", "Stars/2"}) FlyStar(star, 3.47f, 1.77f, {-176.372f, 17.748f}, {-245.882f, -45.252f}, 42, 90, 2.7f);
    FlyStar("Stars/3", 1.92f, 1.92f, {76.762f, -14.198f}, {113.578f, -14.198f}, -30, -102.4f, 2.3f);

    Play("WhiteBar", 2, {{{1, 1}, 0.5f}});
    Play("Level", 2.5f, {{{1, 1.2f}, 0.2f}, {{1, 1}, 0.2f}, {{1, 1.3f}, 0.2f}, {{1, 1}, 0.1f}});
    // Moves the number in step with its scaling above: the same start and the same four lengths.
    // Heights are divided by pixelPerUnit, so 106.84 becomes 1.0684 at 100.
    Sequence hop(show_);
    hop.Wait(2.5f * beat);
    for (const auto& [height, beats] : {std::pair(106.84f, 0.2f), std::pair(68.95f, 0.2f), std::pair(93.2f, 0.2f), std::pair(84.1f, 0.1f)}) hop.Append(Tween::LocalMoveY(Need("Level"), height / pixelPerUnit, beats * beat));
    Play("Text", 2.5f, {{{1.2f, 1}, 0.2f}, {{0.9f, 1}, 0.2f}, {{1, 1}, 0.1f}});
    for (const char* slot : {"Rwd/1", "Rwd/2", "Rwd/3"}) Play(slot, 2.8f, {{{1.16f, 1}, 0.2f}, {{0.89f, 1}, 0.2f}, {{1, 1}, 0.2f}});
    Wobble("Close", 2);
    // The later rounds carry their pause in front: 8.2 beats of waiting, then 0.9 of wobbling.
    Wobble("Share", 2.8f).OnComplete([this] { Wobble("Share", 8.2f).Loops(-1); });
}

// Both ways are offsets from the place read at the start, so the second isn't added to the first:
// star 1 goes from x -120 to -296.372 and then to -365.882. Growth and turning begin at beat 1.7;
// leaves is the beat at which the star departs, which may be while it still settles.
void FameEffectAnimation::FlyStar(const char* name, float peak, float rest, Vec2 firstWay, Vec2 secondWay, float firstTurn, float secondTurn, float leaves) {
    GameObject& star = Need(name);
    const Vec2 place = star.LocalPosition();
    const float beat = commonSpeed;
    Sequence flight(show_);
    flight.Insert(1.7f * beat, Tween::Scale(star, peak, 0.6f * beat).With(Ease::OutCubic)).Insert(2.3f * beat, Tween::Scale(star, rest, 0.4f * beat))
        .Insert(1.7f * beat, Tween::Rotate(star, firstTurn, 0.6f * beat).With(Ease::OutCubic)).Insert(2.3f * beat, Tween::Rotate(star, secondTurn, 0.4f * beat).With(Ease::OutCubic))
        .Insert(leaves * beat, Tween::LocalMove(star, place + firstWay, 0.6f * beat).With(Ease::OutCubic)).Insert((leaves + 0.6f) * beat, Tween::LocalMove(star, place + secondWay, 0.4f * beat));
}

void FameEffectAnimation::Close() {
    // FameMenu calls this on each exit, shown or not; without the check it would change the music
    // to a stale bgm_.
    if (!Object().ActiveSelf()) return;
    show_.End();
    SetActive(false);
    FmodSoundManager::GetInstance().ChangeBgmEvent(bgm_);
}
void FameEffectAnimation::ShareInfoBtn() const {
    ShareUtils::ReqShareWithoutTapEffect({"1", "澜岫物语", "快来跟我一起撸猫开旅馆吧！~", GameSDKManager::GetDownloadUrl()}, Object());
}

void ShowFameComponent::OnCreate() {
    RefreshData();
    // Listens to both the fame and the hotel data, though the number itself is the hotel's level.
    Data<FamePlayerData>().ModifySuccess.Add(this, [this] { RefreshData(); });
    Data<HotelLevelPlayerData>().OnLvChange.Add(this, [this] { RefreshData(); });
    Need<Button>("").OnClick(this, [] { SceneManager::GetInstance().PushUIPanel("FameMenu", {FameMenu::PageMode::Fame}); });
}
void ShowFameComponent::RefreshData() const { Need<Text>("lv/Text").SetText(std::to_string(Data<HotelLevelPlayerData>().currentLevel)); }

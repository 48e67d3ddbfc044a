/*
 * Plays the title of a new level and its rewards as a chain: PlayLvUpTitleIn springs the title in,
 * its end opens the rewards, and a tap on them sends the title away. The caller hears twice, at
 * the tap and when the title has gone. The tap hangs on show_ and the other steps on title_, so
 * Stop breaks the chain at any point by ending both. InitData has to run first; it also hides
 * everything.
 */
#include "game/hotel/HotelLevelAnimator.h"

#include "core/GameManager.h"
#include "engine/Text.h"
#include "game/building/HotelLevelLoader.h"
#include "game/items/CommonRwdTip.h"
#include "ui/animation/AnimComponents.h"

namespace {
constexpr float frame = 1 / MyDoTweenUtil::FrameRate;
constexpr const char* titleNode = "Place/LevelUpTitle";
constexpr float titleStands = 120.257f, titleStays = 18;

// An element of the title flies up from below, a little too far, and settles.
struct Spring {
    // The element starts at frame from and passes over and under on its way to rest, with a turn
    // for each of the three. The scale follows size: Num, with 0.636, reaches a height of about
    // 0.85, drops to 0.57 and settles at 0.636.
    const char* node;
    float from, size;           // in frames; at rest
    Vec2 start, over, under, rest;
    float turnOver, turnUnder, turnRest;
};
constexpr Spring springs[] = {
    {"Num", 0, 0.636f, {-36.9f, -251.3f}, {-144.8f, 28.8f}, {-131.5f, -20.6f}, {-131.5f, -9.8f}, 19.9f, 13.4f, 16.4f},
    {"Text1", 0, 1, {-0.9f, -232.5f}, {-5.5f, 50.2f}, {-6.6f, -1.8f}, {-2.7f, 9}, -14.4f, -17.9f, -16.4f},
    {"Text2", 2, 1, {21.6f, -241.5f}, {115.2f, 28.1f}, {118, -10.8f}, {118, 0}, 14.6f, 11, 11},
    {"StarL", 4, 1, {-0.5f, -258.4f}, {-255.6f, 38.6f}, {-242.4f, -10.8f}, {-242.4f, 0}, 21.6f, 27.2f, 22.9f},
    {"StarR", 4, 1, {4.8f, -261}, {256.5f, 38.6f}, {230.7f, -10.8f}, {230.7f, 0}, -32.6f, -45.3f, -29.1f}};

// Scale 0 keeps a late element hidden until its turn. Scale, place and rotation run side by side,
// each for 3 + 2 + 2 = 7 frames.
void Insert(Sequence& sequence, GameObject& object, const Spring& way) {
    object.SetLocalScale(0);
    object.SetAnchoredPosition(way.start);
    object.SetRotation(0);
    const float at = way.from * frame, size = way.size;
    MyDoTweenUtil::Insert(sequence, {Tween::Scale(object, Vec2{0.97f, 1.33f} * size, 3 * frame).With(Ease::OutCubic),
                                     Tween::Scale(object, Vec2{1, 0.9f} * size, 2 * frame).With(Ease::OutCubic), Tween::Scale(object, size, 2 * frame)}, at);
    MyDoTweenUtil::Insert(sequence, {Tween::Move(object, way.over, 3 * frame).With(Ease::OutCubic),
                                     Tween::Move(object, way.under, 2 * frame).With(Ease::OutCubic), Tween::Move(object, way.rest, 2 * frame)}, at);
    MyDoTweenUtil::Insert(sequence, {Tween::Rotate(object, way.turnOver, 3 * frame).With(Ease::OutCubic), Tween::Rotate(object, way.turnUnder, 2 * frame),
                                     Tween::Rotate(object, way.turnRest, 2 * frame)}, at);
}
}  // namespace

void HotelLevelAnimator::InitData() {
    Need<CommonRwdTip>("LevelUpRwd").InitData();
    Need("LevelUpRwd/Content/RwdTip/BG/Ribbon").SetActive(false);  // the title is there
    Need<Image>("LevelUpRwd/CloseMark").SetAlpha(0);               // and so is the dark
    Stop();
}

void HotelLevelAnimator::PlayLvUpTitleIn(int level, OwnedCall<> afterTap, OwnedCall<> whenGone) {
    afterTap_ = std::move(afterTap);
    whenGone_ = std::move(whenGone);
    show_.Renew();
    GameObject& title = Need(titleNode);
    title.Need<Text>("Num").SetText(std::to_string(level));
    // The last departure has left the title low and at scale 0, so both are set back.
    title.SetAnchoredPosition({0, titleStands});
    title.SetLocalScale(1);
    title.SetActive(true);
    title_ = Sequence(this);
    for (const Spring& spring : springs) Insert(title_, title.Need(spring.node), spring);
    GameObject& ground = title.Need("LvUpNumBg");
    ground.SetLocalScale({1, 0});
    MyDoTweenUtil::Insert(title_, {Tween::ScaleY(ground, 1.73f, 3 * frame).With(Ease::OutCubic),
                                   Tween::ScaleY(ground, 0.9f, 2 * frame).With(Ease::OutCubic), Tween::ScaleY(ground, 1, 2 * frame)}, 3 * frame);
    // The stars finish last, at frame 4 + 7 = 11; with the 18 frames of waiting the rewards come
    // at frame 29.
    title_.Wait(titleStays * frame).OnComplete([this, level] { CreateRwdPanel(level); });
}

void HotelLevelAnimator::CreateRwdPanel(int level) {
    auto& rewards = Need<CommonRwdTip>("LevelUpRwd");
    rewards.ReSetContent(Table<HotelLevelLoader>().GetRule(level).lvUpRwd, {});
    // Bound to show_, so a tap after Stop no longer gets here.
    rewards.AddListenerAfterTap(show_, [this] { AfetrPlayerTap(); });
    rewards.PlayInAnime();
}

void HotelLevelAnimator::AfetrPlayerTap() {
    GameObject& title = Need(titleNode);
    // Called before the title moves, so the caller's shade can fade while the title leaves within
    // 4 frames.
    afterTap_();
    title_ = Sequence(this);
    MyDoTweenUtil::Insert(title_, {Tween::MoveY(title, 135.415f, 2 * frame), Tween::MoveY(title, -106.106f, 2 * frame)}, 0);
    MyDoTweenUtil::Insert(title_, {Tween::Scale(title, {1, 1.24f}, 2 * frame), Tween::Scale(title, 0, 2 * frame)}, 0);
    title_.OnComplete([this] {
        Need(titleNode).SetActive(false);
        // Last, because the receiver may call Stop, as HotelFacade does through EndShow.
        whenGone_();
    });
}

void HotelLevelAnimator::Stop() {
    show_.End();
    title_.Kill();
    Need(titleNode).SetActive(false);
    Need("LevelUpRwd").SetActive(false);
}

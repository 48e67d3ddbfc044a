/*
 * Runs a show from a clock: each frame adds the elapsed time and carries out the steps that have
 * come due, until the music's end or the last step is behind. DoOnEntering fetches the music and
 * resets clock and step, and OnFrame does nothing without that music. A step gives the cat on its
 * seat a new dance and, if it has a light, moves it from the back layer to the front. CloseMenu
 * clears discoMusic, which also marks that the show is on.
 */
#include "game/minigame/DiscoMenu.h"

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "data/FmodSoundManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Time.h"
#include "game/building/IndoorManager.h"
#include "game/cats/CatSpine.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/ItemPlayerData.h"
#include "ui/animation/SpineUtils.h"

namespace {
constexpr int piece = 1;
constexpr float end = 52.965f;                     // of the music
constexpr const char *back = "CatSeatList_B", *front = "CatSeatList_F";
constexpr Color lights[] = {{1, 0.45f, 0.5f}, {1, 0.82f, 0.35f}, {0.55f, 0.9f, 0.6f}, {0.45f, 0.75f, 1}, {0.85f, 0.55f, 1}};
}  // namespace

// --- a cat ---

void DiscoCat::SetCat(int catID) {
    nowCatID = catID;
    playAniName.clear();
    Object().SetActive(HasCat());
    if (!HasCat()) return;
    auto& figure = Need<SkeletonGraphic>("CatSpine");
    CommonUtils::SetCatSpine(figure, catID, true);
    figure.Play(0, "Idle_1", true);
}
void DiscoCat::GoTo(GameObject& layer, int light) {
    Object().SetParent(&layer, true);
    auto& beam = Need<Image>("Light");
    beam.SetActive(light >= 0);
    // The remainder keeps large numbers inside the palette: with five colours, light 7 takes index
    // 2.
    if (light >= 0) beam.color = lights[static_cast<std::size_t>(light) % std::size(lights)];
}
// Another than the one it dances, where there is one.
std::string DiscoCat::GetRandomAni(const DiscoMusic& music, std::vector<int> dances) const {
    // The list is a copy, so the table's step stays whole. A single dance is kept even if it is
    // the current one; of two different dances, the one now playing drops out and the other is
    // certain.
    if (dances.size() > 1) std::erase_if(dances, [&](int dance) { return music.aniPool.at(dance) == playAniName; });
    return dances.empty() ? "" : music.aniPool.at(CommonUtils::GetRandomOf(dances));
}
void DiscoCat::DoDiscoData(const DiscoMusic& music, const DiscoTimeData& step) {
    const std::string dance = GetRandomAni(music, step.aniIndexList);
    // Without a choice the cat goes on with its current animation, and playAniName must stay in
    // step with that.
    if (dance.empty()) return;
    playAniName = dance;
    Need<SkeletonGraphic>("CatSpine").Play(0, dance, true);
}

// --- the show ---

void DiscoMenu::InitData() {
    Need<Button>("ReturnButton").OnClick(this, [this] { CloseMenu(); });
    // Filled in order of seat number, because Cat uses the seat as the index.
    for (int seat = 0; seat < DiscoLoader::seats; ++seat) seats_.emplace_back(&Need<DiscoCat>(std::string(back) + "/CatSeat_" + std::to_string(seat)));
}
void DiscoMenu::DoOnEntering(const Args& args) {
    SetCloneRoom(Arg<Ref<GameObject>>(args, 0).value_or(nullptr).Get());
    SetCat();
    discoMusic = Table<DiscoLoader>().GetDiscoMusic(piece);
    nowMusicTime = 0;
    discoStep = 0;
    Need<SkeletonGraphic>("DiscoBall").Play(0, "Play", true);
    FmodSoundManager::GetInstance().ChangeBgmEvent("event:/MainBGM/disco");
}
void DiscoMenu::SetCloneRoom(const GameObject* room) {
    // A copy stays after its show and is removed on the next entry, so there is at most one.
    if (cloneRoom) cloneRoom->Destroy();
    cloneRoom = room ? &GameObject::Clone(*room, &Need("Room/DiscoBGNode")) : nullptr;
}
void DiscoMenu::SetCat() {
    for (int seat = 0; seat < DiscoLoader::seats; ++seat) {
        Cat(seat).SetCat(IndoorManager::GetCatOnSeat(seat));
        Cat(seat).GoTo(Need(back), -1);
    }
}

// What is due at once begins with all cats stepping back.
void DiscoMenu::OnFrame() {
    if (!discoMusic) return;
    nowMusicTime += Time::Delta();
    // This test also guards the access to steps below. The show closes on the frame after its last
    // step, even if the music's end is not reached.
    if (nowMusicTime >= end || discoStep == discoMusic->steps.size()) return CloseMenu();
    if (discoMusic->steps[discoStep].musicTime > nowMusicTime) return;
    // Reached only when a step is due, so lit cats keep their place in front until the next such
    // moment.
    for (const auto& cat : seats_) cat->GoTo(Need(back), -1);
    // Steps of the same time run in one frame, and a long frame catches up: at 2.1 seconds, steps
    // at 2.0, 2.0 and 2.1 run and one at 2.5 waits. A step for an empty seat is used up as well.
    for (; discoStep < discoMusic->steps.size() && discoMusic->steps[discoStep].musicTime <= nowMusicTime; ++discoStep) {
        const DiscoTimeData& step = discoMusic->steps[discoStep];
        if (!Cat(step.catSeat).HasCat()) continue;
        Cat(step.catSeat).DoDiscoData(*discoMusic, step);
        if (step.lightColor >= 0) Cat(step.catSeat).GoTo(Need(front), step.lightColor);
    }
}

void DiscoMenu::CloseMenu() {
    // The button and the clock can both ask to close; taking the pointer away first lets only the
    // first call show the reward and leave.
    if (!std::exchange(discoMusic, nullptr)) return;
    PopUp<CommonShowRewardMenu>().DoShowAni({RewardItem(RewardType::Item, souvenir, 1)});  // it came when the ball was taken
    DoExit();
}

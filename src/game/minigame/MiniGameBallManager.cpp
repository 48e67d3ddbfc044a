/*
 * Lets a ball appear over a random cat, stay a while and vanish, with HideBall and ShowBall
 * scheduling each other in turn. Their timers and tweens hang on wait_, which is renewed before
 * each new phase so that the former one can't interfere. A null seat_ means that there is no ball
 * to follow or to click. InitData must come first because it sets the view that ShowBall searches;
 * ResetInfo then starts the round of waits.
 */
#include "game/minigame/MiniGameBallManager.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "engine/Controls.h"
#include "game/hotel/UIIndoor.h"
#include "game/minigame/MiniGamePlayerData.h"
#include "ui/menus/UIConstant.h"

namespace {
constexpr float opening = 0.3f, staysUp = 5, aboveCat = 132;
constexpr const char* icons[] = {"minigame/love", "minigame/gift", "minigame/rps", "minigame/memory"};
}  // namespace

void MiniGameBallManager::InitData(UIIndoor& view) {
    uIIndoor = &view;
    Ball().Need<Button>().OnClick(this, [this] { OnClickBall(); });
    Ball().SetLocalScale(0);
}
void MiniGameBallManager::ResetInfo() {
    Tweens::Kill(Ball());
    Ball().SetLocalScale(0);
    HideBall();
}
void MiniGameBallManager::Rest() {
    ResetInfo();
    // ResetInfo has just scheduled the next ball through HideBall; renewing wait_ once more drops
    // that too, so all stays quiet until the next ResetInfo.
    wait_.Renew();
}
bool MiniGameBallManager::CheckCat(int catID) const { return seat_ && seat_->CurrentCatId == catID; }

// The more cats, the more balls.
void MiniGameBallManager::HideBall() {
    constexpr float seats = 5;
    seat_ = nullptr;
    wait_.Renew();
    Tweens::Kill(Ball());
    Sequence(wait_).Append(Tween::Scale(Ball(), 0, opening));
    const MiniGameBaseData& times = Table<MiniGameLoader>().miniGameBaseData();
    // An empty hall counts as one cat, which avoids dividing by zero. With an eventMinTime of 10,
    // one cat waits at least 50 seconds and five cats at least 10.
    const float cats = std::max(1.0f, static_cast<float>(IndoorManager::GetAllCatInDoor().size()));
    TimeUtils::GetInstance().AddOnceInterval(wait_, [this] { ShowBall(); }, Random::Range(times.eventMinTime * seats / cats, times.eventMaxTime * seats / cats));
}

void MiniGameBallManager::ShowBall() {
    std::vector<IndoorSpawn*> free;
    for (const auto& seat : uIIndoor->indoorSpawnDic)
        if (seat->CurrentCatId && !seat->isSleep && !uIIndoor->catWordManager->IsSpeaking(seat->SpawnId)) free.push_back(seat.Get());
    wait_.Renew();
    if (!free.empty()) {
        const auto& table = Table<MiniGameLoader>();
        miniGameType = table.GetRandomMiniGame();
        // Leaves without a timer, so no further ball comes until HideBall runs again, for instance
        // through ResetInfo.
        if (miniGameType == MiniGameType::Default) return;  // nothing is left today
        seat_ = CommonUtils::GetRandomOf(free);
        // Keeps the table's index inside icons: 7 becomes 3, and -1 becomes 0.
        const int icon = std::clamp(table.GetMiniEvent(miniGameType)->iconIndex, 0, static_cast<int>(std::size(icons)) - 1);
        Ball().Need<Image>("Icon").SetSprite(Pictures::Find(icons[icon]));
        Sequence(wait_).Append(Tween::Scale(Ball(), 1, opening).With(Ease::OutBack));
    }
    // Also reached when no cat was free: HideBall then simply draws a new wait.
    TimeUtils::GetInstance().AddOnceInterval(wait_, [this] { HideBall(); }, staysUp);
}
void MiniGameBallManager::OnLateFrame() {
    if (seat_) Ball().SetWorldPosition(seat_->_MyPosition() + Vec2{0, aboveCat});
}

void MiniGameBallManager::OnClickBall() {
    if (!seat_) return;
    const int cat = seat_->CurrentCatId;
    const auto love = [view = uIIndoor](const Json& reply) {
        // The cat may have moved or left by the time the reply arrives, so its seat is looked up
        // again, and without one the animation is dropped.
        const int seat = IndoorManager::FindSeatByCatId(reply["catID"].i32());
        if (seat != IndoorManager::noSeat) view->Seat(seat).DoLoveAni(reply["rwdNum"].i32());
    };
    if (miniGameType == MiniGameType::Cloness) Data<MiniGamePlayerData>().ReqClonessEvent(cat, uIIndoor->Showing(), love);
    else if (miniGameType == MiniGameType::Item) SceneManager::GetInstance().PushUIPanel("MiniItemMenu", {cat});
    else SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_MiniGame, {cat, miniGameType});
    // Clears seat_ at once, so a second click on the shrinking ball does nothing.
    HideBall();
}

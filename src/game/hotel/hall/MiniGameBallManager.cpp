#include "game/hotel/hall/MiniGameBallManager.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "engine/Controls.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/PlayerCatsData.h"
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
    wait_.Renew();
}
// Yesterday perhaps nothing was left.
void MiniGameBallManager::DoOnNewData() {
    if (!seat_) HideBall();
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
    const float cats = std::max(1.0f, static_cast<float>(IndoorManager::GetAllCatInDoor().size()));
    TimeUtils::GetInstance().AddOnceInterval(wait_, [this] { ShowBall(); }, Random::Range(times.eventMinTime * seats / cats, times.eventMaxTime * seats / cats));
}

void MiniGameBallManager::ShowBall() {
    std::vector<IndoorSpawn*> free;
    for (const auto& seat : uIIndoor->indoorSpawnDic)
        if (seat->CurrentCatId && !seat->isSleep && !uIIndoor->catWordManager->IsSpeaking(seat->SpawnId)) free.push_back(seat.Get());
    wait_.Renew();
    const auto& table = Table<MiniGameLoader>();
    if (!free.empty()) {
        miniGameType = table.GetRandomMiniGame();
        if (miniGameType == MiniGameType::Default) return;  // nothing is left today
        if (miniGameType == MiniGameType::Cloness) std::erase_if(free, [](const IndoorSpawn* seat) { return Data<PlayerCatsData>().IsClosest(seat->CurrentCatId); });
    }
    if (!free.empty()) {
        seat_ = CommonUtils::GetRandomOf(free);
        const int icon = std::clamp(table.GetMiniEvent(miniGameType)->iconIndex, 0, static_cast<int>(std::size(icons)) - 1);
        Ball().Need<Image>("Icon").SetSprite(Pictures::Find(icons[icon]));
        Sequence(wait_).Append(Tween::Scale(Ball(), 1, opening).With(Ease::OutBack));
    }
    TimeUtils::GetInstance().AddOnceInterval(wait_, [this] { HideBall(); }, staysUp);
}
void MiniGameBallManager::OnLateFrame() {
    if (!seat_) return;
    constexpr float radius = 45;                        // of the ball, and some air
    const GameObject &left = uIIndoor->Need("UIButton/EventBar"), &right = uIIndoor->Need("UIButton/InteractUI");  // below the buttons nobody could tap it
    const float from = left.ToWorld()({left.GetRect().Right(), 0}).x + radius, to = right.ToWorld()({right.GetRect().x, 0}).x - radius;
    const Vec2 place = seat_->_MyPosition() + Vec2{0, aboveCat};
    Ball().SetWorldPosition({std::clamp(place.x, from, to), place.y});
}

void MiniGameBallManager::OnClickBall() {
    if (!seat_) return;
    const int cat = seat_->CurrentCatId;
    const auto love = [view = uIIndoor](const Json& reply) {
        const int seat = IndoorManager::FindSeatByCatId(reply["catID"].i32());
        if (seat != IndoorManager::noSeat) view->Seat(seat).DoLoveAni(reply["rwdNum"].i32());
    };
    if (miniGameType == MiniGameType::Cloness) Data<MiniGamePlayerData>().ReqClonessEvent(cat, uIIndoor->Showing(), love);
    else if (miniGameType == MiniGameType::Item) SceneManager::GetInstance().PushUIPanel("MiniItemMenu", {cat});
    else SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_MiniGame, {cat, miniGameType});
    HideBall();
}

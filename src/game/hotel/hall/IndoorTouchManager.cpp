#include "game/hotel/hall/IndoorTouchManager.h"

#include <string>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "game/cats/CatInteractionLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/hotel/UIIndoor.h"
#include "game/hotel/hall/ScreenShot.h"
#include "game/story/NewStoryManager.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/effects/TapEffectManager.h"

namespace {
using Play = IndoorTouchManager::Play;
constexpr std::pair<Play, const char*> boxes[] = {{Play::Toy, "UIButton/InteractUI/ToyBox"}, {Play::Brush, "UIButton/InteractUI/hairBox"}};
bool StoryPlays() { return Manager<NewStoryManager>().isPlayingStory; }
}  // namespace

void IndoorTouchManager::InitData(UIIndoor& view) {
    uiIndoor = &view;
    toy_ = &Need("Toy");
    for (const auto& [mode, path] : boxes) {
        GameObject& box = Need(path);
        const auto onTap = [&](const char* button, std::function<void()> action) { uiIndoor->OnTap(box.Need<Button>(button), std::move(action)); };
        onTap("On", [this, mode] { startInteract(mode); });
        onTap("Close", [this] { stopInteract(); });
    }
}

// --- taps ---

bool IndoorTouchManager::Continues(int catId) {
    constexpr double pause = 1;
    const double now = Time::SinceStart();
    const bool goesOn = keepClickData && keepClickData->lastClickCat == catId && now - keepClickData->lastClickTime < pause;
    keepClickData = {now, catId, goesOn ? keepClickData->clickCount + 1 : 1};
    return goesOn;
}

void IndoorTouchManager::ClickOnCat(IndoorSpawn& seat) {
    using State = IndoorSpawn::CatState;
    if (StoryPlays()) return;
    if (uiIndoor->indoorButtonsAndMsg.PhotoMode()) return ScreenShot::TakePhoto(*uiIndoor, seat);
    IndoorManager::CatToInviteOrFeed = seat.CurrentCatId;
    const State state = seat.curCatState;
    if (state == State::Run) return;
    const int patience = state == State::Angry ? 4 : 3;
    if (!Continues(seat.CurrentCatId) || keepClickData->clickCount != patience) return seat.NormalClick();
    keepClickData->clickCount = 0;
    if (state == State::Swear) seat.EnterAngry();
    else if (state == State::Angry) seat.EnterRun(true);
    else seat.EnterSwear();
}

void IndoorTouchManager::ClickOnGuest(int customType) {
    constexpr int fromTheHall = 0;
    if (!StoryPlays()) SceneManager::GetInstance().PushUIPanel("NewCustomMenu", {fromTheHall, customType});
}

// --- toy and brush ---

int IndoorTouchManager::Left(Play mode) const {
    const auto& limits = Table<CatInteractionLoader>();
    const auto& cats = Data<PlayerCatsData>();
    return mode == Play::Toy ? limits.touchLimit - cats.GetTouchCatCount() : limits.hairLimit - cats.GetHairCatCount();
}
void IndoorTouchManager::UpdateInteractUIInfo() {
    const auto& limits = Table<CatInteractionLoader>();
    for (const auto& [mode, path] : boxes)
        Need<Text>(path + std::string("/Tip/Text")).SetText(std::to_string(Left(mode)) + "/" + std::to_string(mode == Play::Toy ? limits.touchLimit : limits.hairLimit));
}

void IndoorTouchManager::startInteract(Play mode) {
    if (SceneManager::GetInstance().IsShowMenu()) return;
    if (mode == Play::None) mode = Left(Play::Toy) > 0 ? Play::Toy : Left(Play::Brush) > 0 ? Play::Brush : lastMode;
    playMode = lastMode = mode;
    uiIndoor->catWordManager->StopAllCatWord();
    TapEffectManager::GetInstance().SetActiveTapEffect(false);
    toy_->Need<Image>("Image").SetSprite(Pictures::Find(mode == Play::Toy ? "indoor/toy" : "indoor/brush"));
    SetInteractButtonTo(mode);
    if (explained_.insert(mode).second) SceneManager::ShowCommonLineTip(mode == Play::Toy ? "手指按住猫咪不放，陪它玩一会儿吧~" : "手指按住猫咪不放，给它梳梳毛吧~");
}
void IndoorTouchManager::stopInteract() {
    if (!IsInteractMode()) return;
    Reach(nullptr);
    playMode = Play::None;
    uiIndoor->StopSound("event:/Indoor/Interact/touchCat");
    uiIndoor->catWordManager->StartAllCatWord();
    TapEffectManager::GetInstance().SetActiveTapEffect(true);
    SetInteractButtonTo(Play::None);
}
void IndoorTouchManager::SetInteractButtonTo(Play mode) {
    for (const auto& [own, path] : boxes) Need(path + std::string("/On")).SetActive(own != mode);
    toy_->SetActive(false);                        // it shows when the finger moves
}

void IndoorTouchManager::OnFrame() {
    if (!uiIndoor || !IsInteractMode() || SceneManager::GetInstance().IsShowMenu()) return;
    if (Pointer::Held()) MoveToy();
    else if (toy_->ActiveSelf()) toy_->SetActive(false);
    Reach(Pointer::Held() ? SeatUnderFinger() : nullptr);
}
void IndoorTouchManager::MoveToy() {
    toy_->SetActive(true);
    toy_->SetWorldPosition(Pointer::World());
}
void IndoorTouchManager::Reach(IndoorSpawn* seat) {
    if (reached_ == seat) return;
    if (reached_) reached_->OnEndInteracting();
    reached_ = seat;
    if (seat) seat->OnStartInteracting();
}
IndoorSpawn* IndoorTouchManager::SeatUnderFinger() const {
    IndoorSpawn* nearest = nullptr;                // the later sibling is in front
    for (const auto& seat : uiIndoor->indoorSpawnDic)
        if (seat->CurrentCatId && seat->Object().ContainsWorldPoint(Pointer::World()) && (!nearest || seat->Object().SiblingIndex() > nearest->Object().SiblingIndex()))
            nearest = seat.Get();
    return nearest;
}

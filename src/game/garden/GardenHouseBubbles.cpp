/*
 * Shows bubbles over the cat of the cat house: how far its command has got, a favour story that
 * waits to be told, and a cheer when its mood rises. Init must come first, as it supplies the
 * world and subscribes to the player's data. Changes of the house set favour_, a tap on the bubble
 * uses it up, and OnLateFrame decides from it and the cat's state what is visible, then moves the
 * bubbles along.
 */
#include "game/garden/GardenHouseBubbles.h"

#include "core/GameManager.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Canvas.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/CatHouseTrip.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenStoryPanel.h"

namespace {
CatHousePlayerData& Houses() { return *GameManager::GetPlayerData<CatHousePlayerData>(PlayerDataKind::CatHouse); }
const char* IconOf(const CathouseCat& cat) {
    switch (cat.NowCommandType()) {
        case CathouseCat::CommandType::eat: return "CatHouse/need_eat";
        case CathouseCat::CommandType::drink: return "CatHouse/need_drink";
        // Any other command shares one picture per kind of inhabitant: litter for those that IsCat
        // accepts, play for the rest.
        default: return CatHouseLoader::IsCat(cat.id) ? "CatHouse/need_litter" : "CatHouse/need_play";
    }
}
}  // namespace

void GardenHouseBubbles::Init(Garden& world) {
    world_ = &world;
    Need<Button>("Favour").OnClick(this, [this] {
        // Emptied before the story is told, so a second tap does nothing and the bubble goes with
        // the next frame. The next change of the house may fill it again.
        if (const auto* story = std::exchange(favour_, nullptr)) world_->Menu().Get<GardenStoryPanel>().Tell(*story);
    });
    // Looked up here and not in each frame, as the search goes through the event info of both
    // bowls.
    Houses().HouseChanged.Add(this, [this](CatHouseData&, bool) { favour_ = FavourStory(); });
    Houses().MoodBandRisen.Add(this, [this] { Cheer(); });
}

void GardenHouseBubbles::OnLateFrame() {
    if (!world_) return;
    // While the cat is on a trip it counts as absent, which hides both bubbles below.
    const CathouseCat* cat = world_->Trip().OnTrip() ? nullptr : world_->Room().CatHouseCat();
    const bool isSeen = cat && cat->transform;
    // Called even without a cat, because null is what switches the bubble off; the early return
    // has to stay behind this.
    ShowProgress(isSeen && cat->NowCommandState() == CathouseCat::CommandState::waitAni ? cat : nullptr);
    // The story waits until the cat has no command left, so it never competes with the progress
    // bubble.
    Need("Favour").SetActive(isSeen && world_->NowState == Garden::State::catHouse && !cat->HasCommand() && favour_);
    constexpr float overHead = 2.6f;
    if (!isSeen) return;
    // Goes through the screen because the garden's camera and the canvas have different world
    // coordinates.
    const Vec2 place = Screen::ToWorld(world_->Cam().FromWorld(cat->TransformPos() + Vec2{0, overHead}));
    for (GameObject* bubble : Object().Children()) bubble->SetWorldPosition(place);
}
void GardenHouseBubbles::ShowProgress(const CathouseCat* cat) const {
    Need("Progress").SetActive(cat != nullptr);
    if (!cat) return;
    Need<Image>("Progress/Icon").SetSprite(Pictures::Find(IconOf(*cat)));
    Need<Image>("Progress/Fill").fillAmount = cat->NowCmdProgress();
}
const CatHouseLoader::CatStoryInfo* GardenHouseBubbles::FavourStory() const {
    const CatHouseData* house = Houses().NowCatHouseData();
    if (!house || house->catId <= 0) return nullptr;
    // The water bowl is asked first, so its story wins when both bowls have one. Only the value
    // "1" counts as waiting.
    for (const CHactionType kind : {CHactionType::水碗, CHactionType::饭碗})
        if (std::string found; CatHouses::GetFavorEventInfo(kind, house->catId, found) && found == "1")
            return GameManager::GetLoader<CatHouseLoader>(LoaderType::CatHouse)->GetCatFavorStory(house->catId, kind);
    return nullptr;
}
void GardenHouseBubbles::Cheer() const {
    constexpr float seconds = 1.74f;
    GameObject& joy = Need("MoodLvUp");
    // Outside the cat house mode the effect stays hidden, but the sound is played all the same.
    joy.SetActive(world_->IsCatHouseMode());
    FMODSoundPlayer::JustPlayOneShot("event:/DorAderorozo/sfx_cd_moodPromote");
    // The object is also given as the timer's owner; the callback holds a bare reference to it and
    // needs it alive.
    TimeUtils::GetInstance().AddOnceInterval(&joy, [&joy] { joy.SetActive(false); }, seconds);
}

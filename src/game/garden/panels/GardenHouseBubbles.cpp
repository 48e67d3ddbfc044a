/*
 * Keeps the bubbles over the house's cat up to date. When the house data changes, the cat's favour
 * story and its wish for clothes are worked out and stored; each late frame weighs them against
 * what the cat is doing, then shows, hides and moves the bubbles. Tapping a wish clears it and
 * tells its story. A rise in mood plays a short effect of its own.
 */
#include "game/garden/panels/GardenHouseBubbles.h"

#include "core/GameManager.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Canvas.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/cats/CatDressLoader.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/CatHouseTrip.h"
#include "game/garden/Garden.h"
#include "game/garden/panels/GardenStoryPanel.h"
#include "ui/animation/SpineUtils.h"

namespace {
const char* IconOf(const CathouseCat& cat) {
    switch (cat.NowCommandType()) {
        case CathouseCat::CommandType::eat: return "CatHouse/need_eat";
        case CathouseCat::CommandType::drink: return "CatHouse/need_drink";
        // Any command other than eat and drink ends here, and what it looks like depends on
        // whether the id is a cat's.
        default: return CatsInfoLoader::IsCat(cat.id) ? "CatHouse/need_litter" : "CatHouse/need_play";
    }
}
// Who wears little may wish for a set: its pieces.
std::vector<int> WishedDress(int catId) {
    const auto& table = Table<CatHouseLoader>();
    const std::size_t worn = Data<PlayerCatsData>().GetCatSkin(catId).size();
    constexpr std::size_t little = 3;
    const auto* cat = table.id2CatDic.Find(catId);
    // More than 3 pieces rule out a wish; 1 to 3 use one rate and none at all the other. With a
    // rate of 30, rolls of 0 to 29 grant it. Each call rolls anew.
    if (!cat || worn > little || Random::Range(0, 100) >= (worn ? table.DressEventRate_lessCloth : table.DressEventRate_emptyCloth)) return {};
    const auto* set = Table<CatDressLoader>().id2DecoSetDic.Find(cat->RandomWantDressSet());
    return set ? set->decoId : std::vector<int>();
}
}  // namespace

void GardenHouseBubbles::Init(Garden& world) {
    world_ = &world;
    Need<Button>("Favour").OnClick(this, [this] {
        // The wish is cleared before the story starts, so a second tap finds null and tells
        // nothing.
        if (const auto* story = std::exchange(favour_, nullptr)) world_->Menu().Get<GardenStoryPanel>().Tell(*story);
    });
    Need<Button>("Dress").OnClick(this, [this] {
        wantsClothes_ = false;
        const auto* story = Table<CatHouseLoader>().GetCatDressStory(0);
        if (story) world_->Menu().Get<GardenStoryPanel>().Tell(*story);
    });
    Data<CatHousePlayerData>().HouseChanged.Add(this, [this](CatHouseData& house, bool isOnEnter) {
        favour_ = FavourStory();
        // The clothes are rolled only on entering or for another cat. Rolling at every change of
        // the data would make the bubble come and go by chance. catId_ is updated afterwards
        // because it is compared here.
        if (isOnEnter || catId_ != house.catId) DressUp(house.catId);
        catId_ = house.catId;
    });
    Data<CatHousePlayerData>().MoodBandRisen.Add(this, [this] { Cheer(); });
}

void GardenHouseBubbles::OnLateFrame() {
    if (!world_) return;
    // During a trip the room's cat is ignored, which hides progress and wishes alike.
    const CathouseCat* cat = world_->Trip().OnTrip() ? nullptr : world_->Room().CatHouseCat();
    const bool isSeen = cat && cat->transform;
    ShowProgress(isSeen && cat->NowCommandState() == CathouseCat::CommandState::waitAni ? cat : nullptr);
    const bool isIdle = isSeen && world_->NowState == Garden::State::catHouse && !cat->HasCommand() && cat->id == catId_;
    Need("Favour").SetActive(isIdle && favour_);
    // The bubbles share one place, so clothes wait until the favour has been told.
    Need("Dress").SetActive(isIdle && wantsClothes_ && !favour_);
    constexpr float overHead = 2.6f;
    if (!isSeen) return;
    // The point over the cat's head goes through the garden's camera to the screen and from there
    // to the place of the bubbles. Hidden bubbles are moved too, so one that is switched on later
    // is already in place.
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
    const CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData();
    if (!house || house->catId <= 0) return nullptr;
    // Water is asked about before food and wins when both records read "1". The first such record
    // settles the answer, even if its story is null.
    for (const CHactionType kind : {CHactionType::水碗, CHactionType::饭碗})
        if (std::string found; CatHouses::GetFavorEventInfo(kind, house->catId, found) && found == "1")
            return Table<CatHouseLoader>().GetCatFavorStory(house->catId, kind);
    return nullptr;
}
void GardenHouseBubbles::DressUp(int catId) {
    const std::vector<int> dress = WishedDress(catId);
    // An empty result also takes back an earlier wish, such as that of the previous cat.
    wantsClothes_ = !dress.empty();
    if (dress.empty()) return;
    Need("Dress").SetActive(true);                 // a figure that wakes up later wears nothing
    auto& dream = Need<SkeletonGraphic>("Dress/Cat");
    // The skeleton has to be this cat's before the pieces are put on it.
    CommonUtils::SetCatSpine(dream, catId, false);
    Data<PlayerCatsData>().CatDress(dream, catId, dress);
    dream.Play(0, CatsInfoLoader::IsCat(catId) ? "Shake" : "Dese", true);
}
void GardenHouseBubbles::Cheer() const {
    if (!Object().ActiveInHierarchy()) return;     // it grew happy while the player was elsewhere
    constexpr float seconds = 1.74f;
    GameObject& joy = Need("MoodLvUp");
    joy.SetActive(true);
    FMODSoundPlayer::JustPlayOneShot("event:/DorAderorozo/sfx_cd_moodPromote");
    // The timer is tied to the effect's own object, which is the one it switches off.
    TimeUtils::GetInstance().AddOnceInterval(&joy, [&joy] { joy.SetActive(false); }, seconds);
}

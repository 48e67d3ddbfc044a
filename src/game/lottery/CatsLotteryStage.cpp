/*
 * Shows a theme's foremost cats in a row, with a box at the end for the cats that have no place of
 * their own, and lets the slot machine run over them. LoadCatsPool comes first: it fills `cats`,
 * by whose size the other methods count, and the place after the last cat means the box
 * throughout. Tapping a place chooses it and moves the beam. A draw darkens the scene, hands the
 * target to the machine and brings the light back once it has stopped.
 */
#include "game/lottery/CatsLotteryStage.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Tween.h"
#include "game/building/Daylight.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/lottery/CatsLotteryLoader.h"
#include "game/lottery/CatsLotteryMenu.h"
#include "game/lottery/CatsLotteryPlayerData.h"
#include "game/lottery/SlotMachine.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/UITools.h"

namespace {
const char* RankTag(int catId) {
    const CommonLevel level = Table<CatsInfoLoader>().IsCatSR(catId);
    // S and above share a tag. The fourth rank is kept for the box.
    return level >= CommonLevel::S ? "CL_Rank_3" : level == CommonLevel::R ? "CL_Rank_2" : "CL_Rank_1";
}
// Enough pieces count as much as the cat itself.
bool IsCollected(int catId) { return Data<PlayerCatsData>().CheckCat(catId) || Data<PlayerCatsData>().IsCatPiecesEnough(catId); }
}  // namespace

// The box is the last child however many cats there are. With 3 cats in a row of 6 children, place
// 3 is child 5, and children 3 and 4 are hidden.
CatSlotBlock& CatsLotteryStage::Place(std::size_t index) const {
    GameObject& row = Need("Cats/Content");
    return row.Child(index < cats.size() ? static_cast<int>(index) : row.ChildCount() - 1).Need<CatSlotBlock>();
}
SlotMachine& CatsLotteryStage::Machine() const { return Need<SlotMachine>(""); }

void CatsLotteryStage::LoadCatsPool(const std::string& activity) {
    const CatsLotteryLoader& table = Table<CatsLotteryLoader>();
    activityId = activity;
    cats = table.GetCatsPoolTop5Ids(activityId);
    isCollectors = table.GetActivityKind(activityId) == CatsLotteryLoader::collectorsKind;
    Need<Daylight>("BG").Show("CatLotteryBG/" + table.GetResId(activityId));

    const GameObject& row = Need("Cats/Content");
    for (int i = 0; i + 1 < row.ChildCount(); ++i) row.Child(i).SetActive(i < static_cast<int>(cats.size()));
    // The first half, rounded up, faces right: of five cats places 0 to 2, while 3 and 4 are
    // flipped.
    for (std::size_t i = 0; i < cats.size(); ++i) LoadCatPosGo(i, i < (cats.size() + 1) / 2);
    LoadBoxPosGo();
    Machine().rewardList.clear();
    // Runs one past the cats to take in the box. The order must match Place, because RollToCat
    // gives the machine an index into this list.
    for (std::size_t i = 0; i <= cats.size(); ++i) {
        Machine().rewardList.emplace_back(&Place(i));
        Place(i).Need<Button>("").OnClick(this, [this, i] { Choose(i, true); });
    }
    DOSceneDark(false, 0);
    // Begins in the middle: place 2 of five, 1 of four. Without cats it is 0, the box; the check
    // keeps the unsigned size from wrapping below zero. As nobody tapped, there is no voice and no
    // exchange button.
    Choose(cats.empty() ? 0 : (cats.size() - 1) / 2, false);
}

void CatsLotteryStage::LoadCatPosGo(std::size_t index, bool facesRight) const {
    CatSlotBlock& place = Place(index);
    const int catId = cats[index];
    SkeletonGraphic& cat = place.Cat();
    cat.startFlip = !facesRight;
    CommonUtils::SetCatSpine(cat, catId, false);
    cat.Play(0, IsCollected(catId) ? "Rest_1" : "Idle_1", true);
    CommonUtils::SetSprite(place.Need<Image>("Level/Image"), ResType::Lang_1, RankTag(catId));
    place.Need<Button>("Level").interactable = false;
    // The cat is fixed when the button is set up, the theme is read at the tap. The menu does the
    // exchange.
    place.Need<Button>("Button/Exchange").OnClick(this, [this, catId] { Object().GetInParents<CatsLotteryMenu>()->ClickExchangCat(catId, activityId); });
    place.Need("Box").SetActive(false);
    SetExchangeBtn(index);
}

void CatsLotteryStage::LoadBoxPosGo() const {
    CatSlotBlock& place = Place(cats.size());
    CommonUtils::SetSprite(place.Need<Image>("Level/Image"), ResType::Lang_1, "CL_Rank_4");
    place.Need<Button>("Level").OnClick(this, [this] { SceneManager::GetInstance().PushUIPanel("Lottery/LotPoolBag", {activityId}); });
    place.Need("Button").SetActive(false);
    // Flipped like the cats on the right, unless the box stands alone.
    place.Cat().startFlip = !cats.empty();
    place.Cat().SetActive(false);
    place.Box().SetActive(true);
    place.Box().Play(0, "Idle", true);
}

void CatsLotteryStage::SetExchangeBtn(std::size_t index) const {
    const GameObject& row = Place(index).Need("Button");
    const int price = Table<CatsLotteryLoader>().GetExchangePrice(activityId, cats[index], CatsLotteryLoader::priceRow).count;
    // Collectors' themes and cats without a price show neither button. For the others it is the
    // price, or the collected mark once the cat can reach full stars. Whether the row is seen at
    // all is up to Choose.
    const bool isForSale = !isCollectors && price > 0, isFull = Data<PlayerCatsData>().IsCatCanFullStar(cats[index]);
    row.Need("Locked").SetActive(false);
    row.Need("Exchange").SetActive(isForSale && !isFull);
    row.Need("Collected").SetActive(isForSale && isFull);
    row.Need<Text>("Exchange/Amount").SetText(MyStringUtil::MoneyToText(price));
}
void CatsLotteryStage::RefreshAllButtonState() const {
    for (std::size_t i = 0; i < cats.size(); ++i) SetExchangeBtn(i);
}

void CatsLotteryStage::Choose(std::size_t index, bool byPlayer) {
    // No choosing while the machine runs, or labels and beam would come back in the middle of a
    // draw.
    if (Machine().IsStartSlotGame()) return;
    const bool isOpen = Data<CatsLotteryPlayerData>().IsActivityUnlock(activityId);
    for (std::size_t i = 0; i <= cats.size(); ++i) {
        // Collectors' themes keep all the labels on; elsewhere the chosen place alone has one.
        Place(i).Need("Level").SetActive(isCollectors || i == index);
        Place(i).Need("Button").SetActive(i < cats.size() && i == index && byPlayer && isOpen);
    }
    GameObject& beam = Need("LightBeam");
    beam.SetActive(true);
    // The beam moves sideways and keeps its height.
    beam.SetWorldPosition({Place(index).Object().WorldPosition().x, beam.WorldPosition().y});
    if (byPlayer && index < cats.size())
        if (const auto* info = Table<CatsInfoLoader>().GetBaseInfo(cats[index])) SceneManager::PlayCatVoice(info->isMale);
}

// --- the draw ---

void CatsLotteryStage::RollToCat(int catId, OwnedCall<bool> end) {
    const auto found = std::find(cats.begin(), cats.end(), catId);
    const bool inBox = found == cats.end();
    for (std::size_t i = 0; i <= cats.size(); ++i)
        for (const char* part : {"Level", "Button"}) Place(i).Need(part).SetActive(false);
    DOSceneDark(true, doColorDuration);
    // For a cat not in the row `found` is the end, so the difference equals cats.size(), the box's
    // place. Of five cats the one at place 3 stops the machine at 3, an outsider at 5. The caller
    // hears of the end before the light starts to return.
    Machine().StartSlotGame(static_cast<int>(found - cats.begin()), catId, doColorDuration, inBox, {this, [this, end, inBox] {
        end(inBox);
        DOSceneDark(false, doColorDuration);
    }});
}

void CatsLotteryStage::DOSceneDark(bool dark, float seconds) const {
    Image& ground = Need<Image>("BG");
    const Color aim = dark ? DarkColor : Color();
    // Zero sets the colour at once, for a theme just loaded that should not be seen fading.
    if (seconds == 0) ground.color = aim;
    else Sequence(this).Append(Tween::Colour(ground, aim, seconds));
    for (std::size_t i = 0; i <= cats.size(); ++i) Place(i).Light(!dark, seconds);
}

// Plays the closing once, lets the idle loop follow it, and hides the cat so that the box is ready
// for another draw.
void CatsLotteryStage::DoBoxEndAnim() const {
    CatSlotBlock& place = Place(cats.size());
    place.Box().Play(0, "End", false);
    place.Box().Queue(0, "Idle", true);
    place.Cat().SetActive(false);
}

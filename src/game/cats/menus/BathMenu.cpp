/*
 * Shows the pool either closed, with a button to the board, or open with cats in it. InitData
 * reads the pool's outline and builds the board's rows; on entering, bathUseCount decides which
 * state is shown. Choosing a row leads through UseBath to a request, and its reply opens the pool.
 * OpenBath places the cats one after another by TryGetRandomPos, which they also call for their
 * walks, and each frame SortCatList puts them in drawing order.
 */
#include "game/cats/menus/BathMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyMath.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "engine/Template.h"
#include "game/cats/CatInteractionLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/CurrencyPlayerData.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/GOExtentionUtil.h"

namespace {
constexpr const char *waterSound = "event:/Hotel/hotSpring_on", *board = "ConfigMenu/Content";

// A missing template throws, so callers get a reference they needn't check.
GameObject& Create(const char* path, GameObject& parent) {
    if (GameObject* object = Templates::Instantiate(path, &parent)) return *object;
    throw std::runtime_error(std::string("no template ") + path);
}
// Nobody pays when all cats are as close as they can be.
int PriceOf(const BathSetting& bath) {
    const auto& mine = Data<PlayerCatsData>();
    // all_of is true for an empty list as well, so a player without cats gets a price of 0.
    return std::ranges::all_of(mine.AllCatsData, [&](const auto& cat) { return mine.IsClosest(cat.first); }) ? 0 : bath.cost.rewardItemNum;
}
}  // namespace

void BathMenu::InitData() {
    for (const GameObject* corner : Need("Content/CheckPoiList").Children()) {
        const Vec2 place = corner->LocalPosition();
        checkPoiList.push_back(place);
        checkMin = {std::min(checkMin.x, place.x), std::min(checkMin.y, place.y)};
        checkMax = {std::max(checkMax.x, place.x), std::max(checkMax.y, place.y)};
    }
    // The diagonal of the box around the outline. BathCat measures its walking time by it, and
    // TryGetRandomPos starts from it as the largest gap.
    distance = (checkMax - checkMin).Length();
    OnTap("ConfigBtn", [this] { DoShow(); });
    OnTap("ConfigMenu/Content/CloseBtn", [this] { DoHide(); });
    // The rows are made in the order of the list, and DoShow relies on that when it matches prices
    // by index. Their click handlers keep a reference to the entry, so the list has to outlive
    // them.
    for (const BathSetting& bath : Table<CatInteractionLoader>().allBathSettingList)
        SetItem(Create("Cats/BathConfigMenuItem", Need("ConfigMenu/Content/ItemList")), bath);
    GOExtentionUtil::AddMusicOnGO(Object(), {waterSound});
}
void BathMenu::DoOnEntering(const Args&) {
    FmodSoundManager::GetInstance().ChangeBgmEvent("event:/MainBGM/hotSpring");
    Need("ConfigMenu").SetActive(false);
    if (Data<PlayerCatsData>().bathUseCount) OpenBath();
    else SetPool(false);
}
void BathMenu::DoOnPausing(UIBase* pausedBy) {
    UIBase::DoOnPausing(pausedBy);
    Need<FMODSoundPlayer>("").StopSound(waterSound);
}
void BathMenu::DoOnExiting() { Need<FMODSoundPlayer>("").StopSound(waterSound); }

// --- the pool ---

void BathMenu::SetPool(bool open) {
    GameObject& place = Need("Content");
    for (const char* part : {"Water", "SmogEffect", "StoneLight"}) place.Need(part).SetActive(open);
    for (const char* part : {"WaterSpringEffect", "Lantern"}) place.Need<SkeletonGraphic>(part).Play(0, open ? "Idle" : "End", open);
    Need("ConfigBtn").SetActive(!open);
    // All cats are hidden in both states. OpenBath then wakes as many as it needs, and those left
    // over from a larger group stay hidden.
    for (const BathCat* cat : allBathCatList) cat->Object().SetActive(false);
}
void BathMenu::OpenBath() {
    SetPool(true);
    Need<FMODSoundPlayer>("").PlaySound(waterSound);
    const std::vector<int> cats = Data<PlayerCatsData>().GetRandomCat(-1);
    while (allBathCatList.size() < cats.size()) allBathCatList.push_back(&CreateBathCat());
    // One at a time, since each cat keeps its distance from those that are already active.
    for (std::size_t i = 0; i < cats.size(); ++i) allBathCatList[i]->ResetCat(cats[i]);
}
BathCat& BathMenu::CreateBathCat() {
    GameObject& object = Create("Cats/BathCat", Need("Content/CatList"));
    object.name = "bathCat_" + std::to_string(allBathCatList.size());
    // Inactive until ResetCat gives it a place; otherwise TryGetRandomPos would keep away from a
    // cat that isn't in the water.
    object.SetActive(false);
    auto& cat = object.Need<BathCat>();
    cat.InitData(*this, Need("Content/Water"));
    return cat;
}

// Where it is too full for that, as far from the nearest cat as chance has found.
Vec2 BathMenu::TryGetRandomPos() const {
    constexpr int tries = 200;
    constexpr float checkRange = 80;
    Vec2 best;
    // Below any real gap, so the first point inside the outline is taken even if it lies right on
    // a cat.
    float most = -1;
    for (int i = 0; i < tries && most <= checkRange; ++i) {
        const Vec2 place{Random::Range(checkMin.x, checkMax.x), Random::Range(checkMin.y, checkMax.y)};
        if (!CommonUtils::IsPointInPolygon(place, checkPoiList)) continue;
        // Without other active cats this stays the gap, and where it is above checkRange the first
        // point inside ends the search.
        float nearest = distance;
        for (const BathCat* cat : allBathCatList)
            if (cat->Object().ActiveSelf()) nearest = std::min(nearest, (cat->GetPlace() - place).Length());
        // With gaps of 50, 30 and 95 in turn, 50 is kept, 30 is passed over, and 95 is taken and
        // ends the loop, being above 80.
        if (nearest <= most) continue;
        most = nearest;
        best = place;
    }
    return best;
}

// Who is nearer stands in front.
void BathMenu::SortCatList() const {
    // A copy is sorted, so allBathCatList keeps its order. The highest y gets index 0 and is drawn
    // first, behind the others.
    std::vector<BathCat*> cats = allBathCatList;
    std::sort(cats.begin(), cats.end(), [](const BathCat* a, const BathCat* b) { return a->Object().LocalPosition().y > b->Object().LocalPosition().y; });
    for (std::size_t i = 0; i < cats.size(); ++i) cats[i]->Object().SetSiblingIndex(static_cast<int>(i));
}

// --- the board ---

void BathMenu::SetItem(GameObject& row, const BathSetting& bath) {
    row.Need<Text>("Name").SetText(bath.name);
    row.Need<Text>("AddNum").SetText("所有猫咪好感度 +" + std::to_string(bath.closeness));
    row.Need<Button>().OnClick(this, [this, &row, &bath] {
        CommonAnimation::DoJumpAni(row, {Showing(), [this, &bath, work = Work()] { UseBath(bath); }});
    });
}
void BathMenu::DoShow() {
    Need<Text>("ConfigMenu/Content/Money/Num").SetText(MyStringUtil::MoneyToText(Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold)));
    const auto rows = Need("ConfigMenu/Content/ItemList").Children();
    for (std::size_t i = 0; i < rows.size(); ++i) rows[i]->Need<Text>("Cost/Num").SetText(std::to_string(PriceOf(Table<CatInteractionLoader>().allBathSettingList.at(i))));
    Need("ConfigMenu").SetActive(true);
    CommonAnimation::DoShowShakeWithX(Need(board), {Showing(), [work = Work()] {}});
}
void BathMenu::DoHide() {
    // The menu is switched off in the callback, because doing it at once would hide the board
    // before its animation could be seen.
    CommonAnimation::DoHideShakeWithX(Need(board), {Showing(), [this, work = Work()] { Need("ConfigMenu").SetActive(false); }});
}
void BathMenu::UseBath(const BathSetting& bath) {
    // The price is worked out again at this moment, by the same rule that DoShow used for the row.
    if (!Data<CurrencyPlayerData>().IsEnoughCurrency(CurrencyKind::Gold, PriceOf(bath))) return SceneManager::ShowCommonLineTip("鱼饼干不足");
    Data<PlayerCatsData>().ReqUseBath(Showing(), [this, work = Work(), closeness = bath.closeness](const Json& reply) {
        Need("ConfigMenu").SetActive(false);
        OpenBath();
        // An empty catDataList means that no cat's closeness has changed, so the tip names no
        // points.
        SceneManager::ShowCommonLineTip(reply["catDataList"].size() == 0 ? "水温刚刚好，大家泡得暖乎乎的~" : "所有猫咪好感度提高了 " + std::to_string(closeness) + " 点");
    });
}

/*
 * Shows one area of the farm: scenery for its level, at most one state mark, and its cats. Refresh
 * reads the player's data and calls SetLvScene first, because the state, the lock and the labels
 * all depend on nowLv. OnFrame then walks one working cat at a time along the children of Route
 * and back, using what the last Refresh left in workingCatList. The camp has no walker and shows
 * idle cats instead.
 */
#include "game/farm/FarmAreaItem.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "game/cats/PlayerCatsData.h"
#include "game/farm/FarmMenuVer2.h"
#include "game/farm/FarmPlayerData.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr float catScale = 0.5f;

void Rest(SkeletonGraphic& view, int catId) {
    CommonUtils::SetCatSpine(view, catId, true);
    // The upper bound is exclusive for whole numbers, so this picks Rest_1 or Rest_2.
    view.Play(0, "Rest_" + std::to_string(Random::Range(1, 3)), true);
}
}  // namespace

void FarmAreaItem::Fields(FieldVisitor& field) {
    field("area", area);
    field("routeTime", routeTime);
}

void FarmAreaItem::Init(FarmMenuVer2& menu) {
    Need<Button>("AreaBtn").OnClick(this, [this, &menu] {
        CommonAnimation::Done open(menu.Showing(), [this, &menu, work = menu.Work()] { menu.OpenArea(area); });
        // The first piece takes the callback with it and the others get null, so the area opens
        // once however many pieces jump.
        for (GameObject* piece : Pieces()) CommonAnimation::DoJumpAni(*piece, std::exchange(open, nullptr));
    });
}

// --- the scene ---

std::vector<GameObject*> FarmAreaItem::Pieces() const {
    std::vector<GameObject*> pieces = Need("Scene").Children();
    std::erase_if(pieces, [](const GameObject* piece) { return !piece->ActiveSelf(); });
    return pieces;
}
void FarmAreaItem::SetLvScene() {
    const int lv = Data<FarmPlayerData>().GetLevel(area);
    // An unchanged level leaves the pieces alone.
    if (std::exchange(nowLv, lv) == lv) return;
    for (GameObject* piece : Need("Scene").Children()) {
        const std::vector<int> levels = MyStringUtil::SplitString2Int(piece->tag, '_');
        // A tag holds the first and the last level of a piece. "2_4" shows from 2 to 4, "2" from 2
        // upwards, since last is then the present level, and "0" at level 0 alone.
        const int last = levels.size() > 1 ? levels[1] : levels[0] == 0 ? 0 : lv;
        piece->SetActive(levels[0] <= lv && lv <= last);
    }
}
void FarmAreaItem::SetShade(Color shade) const {
    // A part that this area doesn't have is skipped.
    for (const char* part : {"Scene", "RouteMat", "Cat", "Cats"})
        if (const GameObject* node = Find(part))
            for (Graphic* graphic : node->GetInChildren<Graphic>()) graphic->color = shade;
}
void FarmAreaItem::DoLvUpAnim() {
    constexpr float before = 0.7f, between = 0.2f;
    Sequence show(&Object());
    float at = before;
    for (GameObject* piece : Pieces()) {
        // Only pieces that begin at the new level pop up: atoi reads "3_5" as 3. SetLvScene must
        // have run for that level before, or nowLv and the active pieces are still the old ones.
        if (std::atoi(piece->tag.c_str()) != nowLv) continue;
        // Hidden by scale until its turn comes, while the piece itself stays active.
        piece->SetLocalScale(0);
        show.InsertCall(at, [this, piece] {
            GOExtentionUtil::PlayOneShotOnGameObject(Object().GetInParents<FarmMenuVer2>()->Object(), FmodSoundPathConst::fmodEvent_smoke);
            auto& smoke = Need<SkeletonGraphic>("Smoke");
            smoke.SetActive(true);
            smoke.Object().SetWorldPosition(piece->WorldPosition());
            smoke.Play(0, "animation", false);
        });
        // Each piece overshoots to 1.4, dips to 0.85 and settles at 1 after 0.35. The next one
        // starts 0.2 after it, so they overlap, and the single smoke figure moves along.
        show.Insert(at, Tween::Scale(*piece, 1.4f, 0.15f)).Insert(at + 0.2f, Tween::Scale(*piece, 0.85f, 0.1f));
        show.Insert(at + 0.3f, Tween::Scale(*piece, 1, 0.05f));
        at += between;
    }
}

// --- what it tells ---

FarmAreaItem::AreaState FarmAreaItem::StateNow() const {
    const auto& orders = Data<FarmPlayerData>().ProgressOrders();
    const auto here = [this](const auto& order) { return order.refData->area == area; };
    // The order of these checks is their priority: a possible level-up hides a finished order, and
    // a finished order hides a running one. The camp takes no orders, so a level-up is all it can
    // show.
    if (nowLv < 1) return AreaState::None;
    if (Data<FarmPlayerData>().CanLvUp(area)) return AreaState::LvUp;
    if (area == FarmAreaType::Camp) return AreaState::None;
    if (std::any_of(orders.begin(), orders.end(), [&](const auto& order) { return here(order) && order.IsComplete(); })) return AreaState::Finished;
    if (std::any_of(orders.begin(), orders.end(), here)) return AreaState::None;
    // Finished orders still take up a place here. With a maximum of 3, three orders elsewhere give
    // Full and two give NoCat.
    return static_cast<int>(orders.size()) >= Data<FarmPlayerData>().GetMaxOrderAmount() ? AreaState::Full : AreaState::NoCat;
}
void FarmAreaItem::Refresh() {
    SetLvScene();
    const AreaState state = StateNow();
    // The marks exclude each other, and one that the area lacks is passed over.
    for (const auto& [mark, of] : {std::pair("NoCat", AreaState::NoCat), std::pair("LvUp", AreaState::LvUp), std::pair("Full", AreaState::Full),
                                   std::pair("Finished", AreaState::Finished)})
        if (GameObject* hint = Find("Hint/" + std::string(mark))) hint->SetActive(state == of);
    const auto& unlock = Table<FarmLoader>().AreaUnlockLvDic();
    if (GameObject* lock = Find("Hint/Locked")) {
        lock->SetActive(nowLv < 1);
        const auto at = unlock.find(area);
        lock->Need<Text>("Text").SetText("营地" + std::to_string(at == unlock.end() ? 0 : at->second) + "级开放");
    }
    Need<Button>("AreaBtn").interactable = nowLv > 0;
    Need("Name").SetActive(nowLv > 0);
    Need<Text>("Name/Text").SetText(FarmRefUtils::GetName(area) + " " + std::to_string(nowLv) + "级");
    if (area == FarmAreaType::Camp) ShowCampCats();
    else ShowCats();
}

// --- the cats ---

SkeletonGraphic& FarmAreaItem::Cat() const { return Need<SkeletonGraphic>("Cat"); }

// One or two of those who have nothing to do.
void FarmAreaItem::ShowCampCats() {
    std::vector<int> idle = Data<PlayerCatsData>().GetUnlockedCatList();
    // Cats of finished orders count as busy too, as long as the order is in the list.
    for (const auto& order : Data<FarmPlayerData>().ProgressOrders())
        for (const int catId : order.cats) std::erase(idle, catId);
    int count = Random::Range(1, 3);
    for (GameObject* place : Need("Cats").Children()) {
        place->SetActive(count > 0 && !idle.empty());
        // With a count of 2 the first two places are filled and the third brings it to -1. A
        // chosen cat leaves the list, so none sits in two places.
        if (--count < 0 || idle.empty()) continue;
        const auto cat = idle.begin() + Random::Range(0, static_cast<int>(idle.size()));
        Rest(place->Need<SkeletonGraphic>(), *cat);
        idle.erase(cat);
    }
}

void FarmAreaItem::ShowCats() {
    std::vector<int> working, done;
    for (const auto& order : Data<FarmPlayerData>().ProgressOrders())
        if (order.refData->area == area) {
            std::vector<int>& cats = order.IsComplete() ? done : working;
            cats.insert(cats.end(), order.cats.begin(), order.cats.end());
        }
    Need("RouteMat").SetActive(!working.empty());
    Cat().SetActive(!working.empty() || !done.empty());
    const bool rests = working.empty() && !done.empty();
    // Done only on the change to resting; otherwise each Refresh would pick another cat and pose.
    // The cat lies down at the last point of the route.
    if (rests && !resting) {
        Need("Cat/mat").SetActive(false);
        Cat().Object().SetWorldPosition(Need("Route").Child(Need("Route").ChildCount() - 1).WorldPosition());
        Rest(Cat(), done.at(Random::Range(0, static_cast<int>(done.size()))));
    }
    resting = rests;
    // A Refresh with the same workers must not throw the walking cat back to the start.
    if (std::exchange(workingCatList, working) != working && !working.empty()) RestartRoute();
}

void FarmAreaItem::RestartRoute() {
    nowRouteIndex = 0;
    isforward = true;
    // NextCat steps on before it chooses, so starting at the last index makes it begin with cat 0:
    // of three, (2 + 1) % 3 = 0.
    workingCatIndex = workingCatList.size() - 1;
    NextCat();
    NextSegment();
}
void FarmAreaItem::NextCat() {
    workingCatIndex = (workingCatIndex + 1) % workingCatList.size();
    CommonUtils::SetCatSpine(Cat(), workingCatList[workingCatIndex], true);
    Cat().Play(0, "Walk", true);
}
// Out with empty paws, back with the goods.
void FarmAreaItem::NextSegment() {
    nowCountingTime = 0;
    // The random part varies the pace, and with a routeTime of 0 it still keeps OnFrame from
    // dividing by zero.
    segmentTime = routeTime + Random::Range(0.5f, 1.5f);
    const GameObject& route = Need("Route");
    // The first two points decide the direction for the whole route. A negative x scale mirrors
    // the cat when it walks to the left.
    const bool toTheRight = route.Child(0).LocalPosition().x < route.Child(1).LocalPosition().x;
    Cat().Object().SetLocalScale({toTheRight == isforward ? catScale : -catScale, catScale});
    Need("Cat/mat").SetActive(!isforward);
}

void FarmAreaItem::OnFrame() {
    // Without workers there is no segment to walk, and a resting cat stays where ShowCats put it.
    if (workingCatList.empty()) return;
    const GameObject& route = Need("Route");
    const int next = nowRouteIndex + (isforward ? 1 : -1);
    const Vec2 from = route.Child(nowRouteIndex).LocalPosition(), to = route.Child(next).LocalPosition();
    nowCountingTime += Time::Delta();
    // Capped at 1, so that a long frame ends on the point and not beyond it; the time left over is
    // dropped.
    const float way = std::min(nowCountingTime / segmentTime, 1.0f);
    Cat().Object().SetLocalPosition(from + (to - from) * way);
    if (way < 1) return;
    nowRouteIndex = next;
    // On three points the index goes 0, 1, 2, 1, 0, and both 2 and the last 0 are ends.
    const bool atEnd = next == (isforward ? route.ChildCount() - 1 : 0);
    // Turned before NextSegment, which reads isforward for the cat's direction and its load.
    if (atEnd) isforward = !isforward;
    NextSegment();
    if (!atEnd) return;
    // Already turned: forward now means that the cat has come home, and the next one sets out.
    // Otherwise it is at the far end and picks up the goods.
    if (isforward) return NextCat();
    CommonAnimation::DoShowAni(Need("Cat/mat"));
    CommonAnimation::DoJumpAni(Need("RouteMat"));
}

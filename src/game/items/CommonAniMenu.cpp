/*
 * Sends copies of an item's picture across the screen, a tenth of a second apart, and tells the
 * caller when the last has landed. Each call of DoFlyItemAni makes a swarm, an interval launches
 * its icons through FlyOne, and each arrival counts down in Land. The menu shows itself for the
 * first swarm and hides after the last one.
 */
#include "game/items/CommonAniMenu.h"

#include "core/TimeUtils.h"
#include "engine/Graphic.h"
#include "game/items/ItemPictures.h"
#include "lib/Log.h"
#include "ui/animation/ShowAnswers.h"

// Shared by the list, the interval and the icons in flight, so it lasts as long as one of them
// needs it.
struct CommonAniMenu::Swarm {
    Ref<GameObject> from, to;
    Vec2 start, end;      // where they were last
    SpritePtr icon;
    int left = 0;
    ShowAnswers landed;
};

void CommonAniMenuObj::DoAni(const FlightRange& range, Vec2 from, Vec2 to, std::function<void()> call) {
    completeCall = std::move(call);
    InitAni(range, from, to);
}
void CommonAniMenuObj::OnFinish() {
    Object().Destroy();
    completeCall();
}

void CommonAniMenu::InitData() { SetActive(false); }

void CommonAniMenu::DoFlyItemAni(GameObject& startPosTra, GameObject& endPosTra, const std::string& itemID, int itemNum, const Owner& owner,
                                 std::function<void()> call) {
    if (itemNum < 1) {
        Log::Warning("CommonAniMenu: " + std::to_string(itemNum) + " of " + itemID);
        if (call) call();
        return;
    }
    const auto swarm = std::make_shared<Swarm>(&startPosTra, &endPosTra, startPosTra.WorldPosition(), endPosTra.WorldPosition(), ItemPictures::GetAdvBonusSpriteById(itemID), itemNum);
    swarm->landed.Add(owner, std::move(call));
    // Tested before the swarm is added: a menu that is already showing must not be opened twice,
    // since DoHideMenu closes it once.
    if (swarms.empty()) DoOnShow();
    swarms.push_back(swarm);
    SetActive(true);
    // One call may stand for several periods. Each needs its icon, because Land waits for exactly
    // `itemNum` arrivals.
    TimeUtils::GetInstance().AddInterval(this, [this, swarm](int periods) {
        while (periods-- > 0) FlyOne(swarm);
    }, {.time = 0.1f, .loopNum = itemNum});
}

void CommonAniMenu::FlyOne(const std::shared_ptr<Swarm>& swarm) {
    constexpr FlightRange range{0.2f, 0.2f, 173, 230};
    // Read anew for each icon, so later ones follow places that move. Once an object is gone, its
    // last position serves.
    if (swarm->from) swarm->start = swarm->from->WorldPosition();
    if (swarm->to) swarm->end = swarm->to->WorldPosition();
    GameObject& icon = GameObject::Clone(*flyAniObject, &Need("AniList"));
    icon.Need<Image>().SetSprite(swarm->icon);
    icon.Add<CommonAniMenuObj>().DoAni(range, swarm->start, swarm->end, [this, swarm] { Land(*swarm); });
}

void CommonAniMenu::Land(Swarm& swarm) {
    if (--swarm.left > 0) return;
    // Told while the swarm is still listed: if the callback starts another swarm, the menu counts
    // as open and stays so.
    swarm.landed.Give();
    std::erase_if(swarms, [&](const auto& one) { return one.get() == &swarm; });
    if (swarms.empty()) DoHideMenu();
}

void CommonAniMenu::DoHideMenu() {
    DoOnHide();
    SetActive(false);
}

// Left while they fly: nothing flies on, and who waits goes on.
void CommonAniMenu::OnDisable() {
    // The usual way out, through Land, has emptied the list before hiding, so there is nothing to
    // break off.
    if (swarms.empty()) return;
    TimeUtils::GetInstance().RemoveInterval(this);
    for (const auto& swarm : std::exchange(swarms, {})) swarm->landed.GiveSoon();
    for (CommonAniMenuObj* icon : Object().GetInChildren<CommonAniMenuObj>()) icon->Object().Destroy();
    SetActive(false);
}

/*
 * Runs an invitation from the choice in the menu to the return to the garden view. Choose checks
 * the price and the limit, lets Settle work out who stays, saves that and pays; Begin then clears
 * the stage, InviteProgress brings the cats in one by one, and End and GoOn close the mode.
 * backCat links the two halves: Settle fills it, Begin takes those cats away and End names them.
 * work_ is held from Begin to End and marks that cats are still being brought in.
 */
#include "game/garden/GardenInvite.h"

#include <algorithm>
#include <cmath>

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "engine/Time.h"
#include "game/cats/CatCards.h"
#include "game/garden/GardenDaysCats.h"
#include "game/garden/GardenMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "net/GameKbeManager.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
bool Contains(const std::vector<int>& cats, int cat) { return std::find(cats.begin(), cats.end(), cat) != cats.end(); }

// One of those that the player hasn't chosen; 0: there is none.
int SendAway(std::vector<int>& todays, const std::vector<int>& chosen) {
    std::vector<int> others = todays;
    // Chosen cats are spared, as they would otherwise leave and be called in the same round.
    std::erase_if(others, [&](int cat) { return Contains(chosen, cat); });
    const int gone = CommonUtils::GetRandomOf(others);
    std::erase(todays, gone);
    return gone;
}
}  // namespace

PickCatSource GardenInvite::Source() {
    PickCatSource source;
    source.states = [](CatStates& states) {
        if (!Garden::Instance()) return;
        const GardenDaysCats cats = GardenDaysCats::Read(Garden::Instance()->Rules().starWithCats);
        for (const int cat : cats.todays) states[cat] = CatState::GardenInvite_TodaysCat;
        for (const int cat : cats.invited) states[cat] = CatState::GardenInvite_InvitedCat;
    };
    // Without a garden it reports success, so the menu isn't kept waiting for something that can't
    // happen.
    source.chosen = [](const std::vector<int>& cats) { return !Garden::Instance() || Garden::Instance()->Invite().Choose(cats); };
    return source;
}
SkeletonRenderer& GardenInvite::Barbecue() const { return World().GetConstTransform(GardenPlace::InviteBBQ)->Need<SkeletonRenderer>("Body/Visual"); }

// Only those cost something who wouldn't be here today.
bool GardenInvite::Choose(const std::vector<int>& cats) {
    const GardenData& rules = World().Rules();
    const GardenDaysCats day = GardenDaysCats::Read(rules.starWithCats);
    // Counts places, while the next line counts what is paid. With a price of 100, one cat of
    // today and one from elsewhere take two places but cost 100.
    const auto invited = std::count_if(cats.begin(), cats.end(), [&](int cat) { return cat > 0 && !Contains(day.invited, cat); });
    const auto paid = std::count_if(cats.begin(), cats.end(), [&](int cat) { return cat > 0 && !Contains(day.invited, cat) && !Contains(day.todays, cat); });
    const int cost = static_cast<int>(paid) * rules.inviteCost;
    auto& purse = Data<CurrencyPlayerData>();
    const auto refuse = [](const char* why) {
        SceneManager::ShowCommonLineTip(why);
        return false;
    };
    if (purse.GetCurrency(CurrencyKind::Gold) < cost) return refuse("邀请所需道具不足！");
    // The limit holds for the whole day: earlier invitations count, and so does a cat of today
    // that is now invited.
    if (static_cast<int>(invited) + static_cast<int>(day.invited.size()) > rules.starWithCats) return refuse("超出邀请上限了喵！");
    // Saved before the payment is sent. `day` itself stays unchanged, since Settle works on a
    // copy, and the failure branch below writes it back.
    Settle(day, cats).Save();
    if (cost == 0) {
        Begin(cats);
        return true;
    }
    const Lock::Hold kept = GameKbeManager::GetInstance().Keep();  // who is paid for comes, and who comes is paid for, whatever happens to the game meanwhile
    purse.ReduceCurrency(CurrencyKind::Gold, cost, World().Menu().Showing(), [this, cats](const Json&) { Begin(cats); }, [refuse, day](const Json&) {
        day.Save();
        refuse("邀请所需道具不足！");
    });
    // Means only that the payment is under way; a refusal by the server arrives later through the
    // second callback.
    return true;
}
// Who is here today, once they have come: for each that finds the garden full, another one leaves.
GardenDaysCats GardenInvite::Settle(GardenDaysCats day, const std::vector<int>& cats) {
    // Taken once for all of them: in a full garden each newcomer is matched by one that leaves, so
    // the number stays the same.
    const bool isFull = static_cast<int>(World().catList.size()) >= World().Rules().starWithCats;
    backCat.clear();
    for (const int cat : cats) {
        if (cat < 1 || Contains(day.invited, cat)) continue;
        // A cat of today just changes lists and pushes nobody out. In a full garden with 1, 2 and
        // 3 here today and 2 and 9 chosen, 2 moves over, then 9 sends away 1 or 3. If only chosen
        // cats are left, nobody goes.
        if (std::erase(day.todays, cat) == 0 && isFull)
            if (const int gone = SendAway(day.todays, cats)) backCat.push_back(gone);
        day.invited.push_back(cat);
    }
    return day;
}

void GardenInvite::Begin(const std::vector<int>& cats) {
    Garden& world = World();
    world.NowState = Garden::State::invite;
    work_ = world.Menu().Work();
    world.Menu().SetInviteState(true);
    world.ShowCats(true, false);
    Barbecue().Play(0, "Start", true);
    countingTime = 0;
    coming_.clear();
    for (const int gone : backCat) {
        // Hidden before the erase, after which the pointer mustn't be used.
        if (GardenCat* cat = world.FindCat(gone)) cat->Show(false);
        std::erase_if(world.catList, [gone](const auto& cat) { return cat->id == gone; });
    }
    for (const int cat : cats) {
        if (cat < 1) continue;
        // Cats invited earlier today queue up too if they were chosen again, though Settle passed
        // over them.
        coming_.push_back(cat);
        if (GardenCat* here = world.FindCat(cat)) {
            // Cats that are already here vanish first, so that they can appear at the fire like
            // the others.
            here->Show(false);
            here->state = GardenCat::State::inviting;
        }
    }
}
void GardenInvite::InviteProgress() {
    constexpr float inviteCatFreq = 0.25f, untilSeen = 1.2f;
    // The wait is 0.25 seconds before each cat and 1.2 after the last: three cats come at about
    // 0.25, 0.5 and 0.75, and the end follows near 1.95. Without work_ nothing is counted, which
    // keeps End from running again while its message is open and the mode is still `invite`.
    if (!work_ || (countingTime += Time::Delta()) < (coming_.empty() ? untilSeen : inviteCatFreq)) return;
    countingTime = 0;
    if (coming_.empty()) return End();
    ComeUpCat(coming_.front());
    coming_.erase(coming_.begin());
}
void GardenInvite::ComeUpCat(int catId) {
    Garden& world = World();
    const Vec2 fire = Barbecue().Object().WorldPosition();
    // The area is 10 by 8 cells around the fire. With the fire at (12.3, 7) its corner is (8, 3).
    const GardenCell cell = world.GetRandomCatPos({static_cast<int>(std::ceil(fire.x)) - 5, static_cast<int>(std::ceil(fire.y)) - 4, 10, 8});
    world.PlaySmoke(cell.Point(), true);
    GardenCat* here = world.FindCat(catId);
    // Reuses a cat that Begin has hidden; creating another would put the same cat in the garden
    // twice.
    GardenCat& cat = here ? *here : world.CreateCat(cell, catId);
    cat.CarryTo(cell.Point());
    cat.ForceIdleState(0, true, false);
    cat.Show(world.InCamSight(cell.x));
    // Comes after the idle state has been forced, so that the greeting is the last animation asked
    // for.
    cat.PlayAni(GardenCat::AniType::invite);
}

void GardenInvite::End() {
    // Released before the message, so the menu isn't held while the player reads.
    work_ = nullptr;
    if (backCat.empty()) return GoOn();
    std::string names;
    for (const int cat : backCat) names += (names.empty() ? "" : "、") + CatCards::NameOf(cat);
    BaseCommonMSGType options(this);
    options.successCall = nullptr;
    options.useCatHead = false;
    // The mode ends only when the box makes this call; without leavers End goes there directly.
    options.bgCall = [this] { GoOn(); };
    SceneManager::ShowCommonMSGBox("喵喵喵喵", "花园太拥挤了，" + names + "去别的地方玩耍了。", options);
}
void GardenInvite::GoOn() {
    constexpr float untilOut = 3.4f;
    World().NowState = Garden::State::viewGarden;
    World().Menu().SetInviteState(false);
    World().StayAtFinger();
    Barbecue().Queue(0, "End", false, untilOut);
    Barbecue().Queue(0, "Idle", true);
}

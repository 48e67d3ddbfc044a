/*
 * Lists the cat houses and leads from each to what its state allows: build, speed up, invite or
 * enter. Open makes one cell for each possible house, its position being the index into catHouses,
 * and a timer refreshes the cells every second, so that building times run down and end by
 * themselves. The manager takes the place of the list while it is open and shows the food and
 * water stock, or the way to the store when there is no card. After building or speeding up, the
 * answer leads to RefreshInfoWithItemAni, which redraws the cells.
 */
#include "game/cathouse/screen/ExpandPanel.h"

#include <algorithm>
#include <cmath>

#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "engine/Template.h"
#include "game/cats/CatCards.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/ItemPictures.h"
#include "game/store/StorePlayerData.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/TimeRemain.h"

namespace {
constexpr int settled = 2;                               // seconds after which a new house counts as finished
bool HasCard() {
    const auto* store = FindData<StorePlayerData>();
    // Store data that is absent counts as no card, and so does a subscription with no time left.
    return store && store->GetLeftSubscribeTime() > 0;
}
std::string Wants(const std::vector<RewardItem>& goods) {
    std::string text;
    // The separator goes before each item but the first: 3 of A and 2 of B give 3xA、2xB.
    for (const RewardItem& item : goods) text += (text.empty() ? "" : "、") + std::to_string(item.GetRwdItemNum()) + "x" + item.GetRwdItemName();
    return text;
}
}  // namespace

void ExpandPanel::Open(const Args& args) {
    FmodSoundManager::GetInstance().ChangeBgmEvent("event:/DorAderorozo/cd_invite");
    GameObject& list = Cells();
    for (int i = 0; i < Table<CatHouseLoader>().buildMax; ++i) {
        GameObject& cell = *Templates::Instantiate("CatHouse/House", &list);
        cell.Need<Button>().OnClick(this, [this, i] { OnClickCatHouseItem(i); });
    }
    Need<Button>("houseSelect/btn_houseMgr").OnClick(this, [this] { OpenCatManager(true); });
    Need<Button>("catMgr/back").OnClick(this, [this] { OpenCatManager(false); });
    Need<Button>("catMgr/content/btn_add").OnClick(this, [this] {
        Houses().CatMgrSetFull();
        RefreshCatMgr();
    });
    Need<Button>("catMgr/unlock/btn_goUnlock").OnClick(this, [] {
        SceneManager::GetInstance().PushUIPanel("NewStoreMenu", {1});
    });
    Need("catMgr").SetActive(false);
    AnnounceTrial();
    // Comes before the jump below, so that the cell of the house just moved into is already filled
    // and shown.
    RefreshExpandItem();
    if (const auto movedIn = Arg<int>(args, 1)) {
        FMODSoundPlayer::JustPlayOneShot("event:/CollectGame/BonusPeriod/levelCompleted");
        CommonAnimation::DoJumpAni(list.Child(*movedIn));
    }
    TimeUtils::GetInstance().AddInterval(this, [this](int) { RefreshExpandItem(); }, {.time = 1});
}
void ExpandPanel::Resume() {
    // Opened anew and not merely refreshed, because HasCard decides which half of the manager is
    // shown. The houses need nothing here, as the timer redraws them.
    if (Need("catMgr").ActiveSelf()) OpenCatManager(true);  // perhaps with a card from the store
}
bool ExpandPanel::LeavesByBackdrop() {
    if (!Need("catMgr").ActiveSelf()) return true;
    // TapBackdrop plays this sound only when the menu leaves or the panel changes; here neither
    // happens, so it is played by hand.
    FMODSoundPlayer::JustPlayOneShot("event:/Common/tapExit");
    OpenCatManager(false);
    return false;
}

// Some cats can be had for a while before they are the player's.
void ExpandPanel::AnnounceTrial() const {
    const auto& cats = Table<CatHouseLoader>().id2CatDic;
    // Only the first cat in the table's order that is on trial and not yet owned is announced.
    const auto onTrial = std::find_if(cats.begin(), cats.end(), [](const auto& cat) { return cat.second.TryPlayble() && !Data<PlayerCatsData>().CheckCat(cat.first); });
    const auto show = [this](bool isOpen) {
        Need("houseSelect/TempEvent").SetActive(isOpen);
        Need("houseSelect/downHint").SetActive(!isOpen);
    };
    show(onTrial != cats.end());
    if (onTrial == cats.end()) return;
    auto& left = Need<TimeRemain>("houseSelect/TempEvent");
    // Holds a copy of show, since the countdown outlasts this call.
    left.OnTimeOver = [show] { show(false); };
    left.SetRemain((*onTrial).second.tryPlayTime, "新角色“" + CatCards::NameOf((*onTrial).first) + "”现已开放试玩, <color=#a8502a> @ </color>后结束试玩，成功召唤角色后可永久解锁~");
}

// --- the houses ---

GameObject& ExpandPanel::Cells() const { return *Need<ScrollView>("houseSelect/Houses").content; }
int ExpandPanel::BuildedNum() const {
    return static_cast<int>(std::ranges::count_if(Houses().catHouses, [](const auto& house) { return house != nullptr; }));
}

// One free site shows, once all others stand.
void ExpandPanel::RefreshExpandItem() {
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    // A house holds up the next site until settled seconds after it is ready: ready at 100, it can
    // be entered from 100 on, but the free site is back only at 102.
    const bool isBuilding = std::ranges::any_of(Houses().catHouses, [now](const auto& house) { return house && house->enterableTime + settled > now; });
    const auto cells = Cells().Children();
    // Starting with true hides the free sites during a building. Otherwise the first gap is shown
    // and sets it: with houses at 0 and 2, cell 1 is the free site and the cells from 3 on are
    // hidden.
    bool isFreeShown = isBuilding;
    for (std::size_t i = 0; i < cells.size(); ++i) {
        const bool isThere = i < Houses().catHouses.size() && Houses().catHouses[i];
        cells[i]->SetActive(isThere || !isFreeShown);
        if (!isThere) isFreeShown = true;
        if (cells[i]->ActiveSelf()) FillCell(*cells[i], static_cast<int>(i));
    }
    constexpr auto inARow = 3;
    Need("houseSelect/Visitor").SetActive(std::ranges::count_if(cells, &GameObject::ActiveSelf) <= inARow);
    Need<Text>("houseSelect/text_amount").SetText(std::to_string(BuildedNum()) + "/" + std::to_string(Table<CatHouseLoader>().buildMax));
    Need("houseSelect/btn_houseMgr/RD").SetActive(!HasCard() || Houses().CatMgr_Empty());
}

void ExpandPanel::FillCell(GameObject& cell, int index) {
    // catHouses can be shorter than the list of cells and can have gaps; both mean a plot without
    // a house.
    const CatHouseData* house = static_cast<std::size_t>(index) < Houses().catHouses.size() ? Houses().catHouses[index].get() : nullptr;
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    // The four views exclude each other: free plot, building site, house without a cat, house with
    // one.
    const bool isBuilding = house && house->enterableTime > now, hasCat = house && !isBuilding && house->catId > 0;
    // Three pictures take turns by position: index 4 gives 4 % 3 + 1, so house_2.
    cell.Need<Image>("House").SetSprite(Pictures::Find(!house ? "CatHouse/plot" : isBuilding ? "CatHouse/site" : "CatHouse/house_" + std::to_string(index % 3 + 1)));
    cell.Need("ctn_build").SetActive(!house);
    cell.Need("ctn_progress").SetActive(isBuilding);
    cell.Need("ctn_enter").SetActive(hasCat);
    cell.Need("ctn_invite").SetActive(house && !isBuilding && !hasCat);
    cell.Need("RD").SetActive(Houses().IsEmpty() || (house && house->IsEmergency()));
    if (hasCat) {
        cell.Need<Image>("ctn_enter/image").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(house->catId)));
        cell.Need<Text>("ctn_enter/text").SetText(CatCards::NameOf(house->catId) + " 的宿舍");
    }
    if (!isBuilding) return;
    // At least 1, or equal times would divide by zero. Begun at 100, ready at 400 and now 300,
    // there are 100 of 300 seconds left and the bar is filled to about 0.67.
    const auto total = std::max<std::int64_t>(1, house->enterableTime - house->startBuildTime), left = house->enterableTime - now;
    cell.Need<Image>("ctn_progress/value").fillAmount = 1 - static_cast<float>(left) / static_cast<float>(total);
    cell.Need<Text>("ctn_progress/text").SetText(DayTimeConfig::GetTimeStr(left));
}

void ExpandPanel::OnClickCatHouseItem(int index) {
    const CatHouseData* house = static_cast<std::size_t>(index) < Houses().catHouses.size() ? Houses().catHouses[index].get() : nullptr;
    CommonAnimation::DoQuickJumpAni(*Cells().Children()[index]);
    if (!house) Build(index);
    else if (house->enterableTime > DateUtils::GetNowTimeUnix()) SpeedUp(index);
    else if (house->catId <= 0) ChooseResident(index);
    else {
        // Set before leaving, because GoCatHouse is given no index.
        Houses().nowCatHouseIndex = index;
        Menu().GoCatHouse();
    }
}

void ExpandPanel::Build(int index) {
    // The price goes by how many houses there are, not by the plot tapped: with two houses it is
    // row 3. Past the last row the tap does nothing more.
    const auto row = Table<CatHouseLoader>().BuildInfoDic.find(BuildedNum() + 1);
    if (row == Table<CatHouseLoader>().BuildInfoDic.end()) return;
    const auto build = [this, index] {
        const std::int64_t now = DateUtils::GetNowTimeUnix();
        // Checked on the yes and with the time of that moment, as the box may have been open for a
        // while. It is the same condition as in RefreshExpandItem, and the two have to stay alike.
        if (std::ranges::any_of(Houses().catHouses, [now](const auto& house) { return house && house->enterableTime + settled > now; })) return SceneManager::ShowCommonLineTip("只能同时建造一间宿舍哦~");
        Houses().Req_AddCatHouse(index, Menu().Showing(), [this, index, work = Menu().Work()](const Json&) { RefreshInfoWithItemAni(index); });
    };
    Ask("猫宿舍扩建", "要创建新的猫宿舍吗？建造需要\n" + Wants(row->second.matReq), build);
}
void ExpandPanel::SpeedUp(int index) {
    // Here the row goes by position: the house at index 2 takes row 3.
    const auto row = Table<CatHouseLoader>().BuildInfoDic.find(index + 1);
    if (row == Table<CatHouseLoader>().BuildInfoDic.end()) return;
    const auto hurry = [this, index] {
        Houses().Req_CatHouseBuildAcc(index, Menu().Showing(), [this, index, work = Menu().Work()](const Json&) { RefreshInfoWithItemAni(index); });
    };
    Ask("加速确认", "该宿舍正在建造中，要加速完成建造吗？加速需要\n" + Wants(row->second.accReq), hurry);
}
void ExpandPanel::RefreshInfoWithItemAni(int index) {
    FMODSoundPlayer::JustPlayOneShot("event:/Hotel/hotel_upgrade");
    GameObject& cell = Cells().Child(index);
    // The cells are redrawn between hiding and showing, so the change of picture is not seen. The
    // reference to the cell stays good because Open makes the cells once and later calls only
    // switch them on and off.
    CommonAnimation::DoHideAni(cell, {this, [this, &cell] {
        RefreshExpandItem();
        CommonAnimation::DoShowAni(cell);
    }});
}
PickCatSource ExpandPanel::Residents() {
    PickCatSource source;
    // Cats that have a house are marked and not left out: the list below still contains them.
    source.states = [](CatStates& states) {
        for (const auto& house : Houses().catHouses)
            if (house && house->catId > 0) states[house->catId] = CatState::CatHouse_HaveHouse;
    };
    source.cats = [] {
        std::vector<int> cats;
        for (const auto& [id, cat] : Table<CatHouseLoader>().id2CatDic)
            if (cat.TryPlayble() || Data<PlayerCatsData>().CheckCat(id)) cats.push_back(id);
        return cats;
    };
    return source;
}
void ExpandPanel::ChooseResident(int index) {
    // Holds the menu and not this panel, because SetPanel destroys the panel. An empty choice or
    // an id of 0 changes nothing; otherwise the invite panel gets the cat as its first argument
    // after the kind, then the house index.
    const OwnedCall<std::vector<int>> chosen(Menu().Showing(), [menu = &Menu(), index](const std::vector<int>& cats) {
        if (!cats.empty() && cats.front() > 0) menu->SetPanel({CatHouseMenu::Panel::invite, cats.front(), index});
    });
    constexpr int seat = 0, one = 1;
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_ChooseACat, {PickCatSrcType::MenuType_CatHouse, seat, one, one, std::vector<int>(), "10", chosen});
}

// --- the manager ---

void ExpandPanel::OpenCatManager(bool active) {
    // One of the two halves is on show at a time. On the way back the houses are redrawn at once,
    // without waiting for the timer.
    Need("houseSelect").SetActive(!active);
    Need("catMgr").SetActive(active);
    if (!active) return RefreshExpandItem();
    CommonAnimation::DoShowEx(Need("catMgr"));
    Need("catMgr/content").SetActive(HasCard());
    Need("catMgr/unlock").SetActive(!HasCard());
    if (HasCard()) return RefreshCatMgr();
    const char* moods[] = {"Eat_1", "Walk", "Idle_1", "Bored", "emo_happy", "emo_confident"};
    Need<SkeletonGraphic>("catMgr/unlock/catSpine").Play(0, Random::Any(moods), true);
}
void ExpandPanel::RefreshCatMgr() {
    // The scarcer stock decides: 20 food and 15 water with a maximum of 20 make least 15, so
    // filling up is still offered.
    const int most = Houses().CatMgr_InvMax(), least = std::min(Houses().catMgr_foodInv, Houses().catMgr_waterInv), cats = Houses().LivingNum();
    GameObject& view = Need("catMgr/content");
    // The time is worked out for one cat and shared among those living here below: 10 left at a
    // UsePerSec of 2 give 500 seconds, and 100 with five cats. Without cats 0 is shown, which also
    // avoids dividing by zero. The rate of the food bowl is used for whichever stock is scarcer.
    const auto seconds = static_cast<std::int64_t>(std::ceil(least * 100 / Table<CatHouseLoader>().GetStateInfo(CHactionType::饭碗).UsePerSec));
    view.Need<Text>("text").SetText(least < 1 ? "猫粮和饮品库存空啦，\n我没办法工作了~" : "剩余的猫粮和饮品库存\n预计用完时间");
    view.Need<Text>("text2").SetText(least < 1 ? "快来补充库存吧~" : DayTimeConfig::GetTimeStr(cats ? seconds / cats : 0));
    view.Need<SkeletonGraphic>("catSpine").Play(0, least < 1 ? "Rest_1" : "Walk", true);
    view.Need("hint_full").SetActive(least >= most);
    view.Need("btn_add").SetActive(least < most);
    view.Need("btn_add/RD").SetActive(Houses().CatMgr_Empty());
    const auto stock = [&](const char* name, CHactionType kind, int food, int left) {
        const auto* row = Table<CatHouseLoader>().GetFood(kind, food);
        // Without a row for the food the icon stays as it is, while the amount is still written.
        if (row) view.Need<Image>(std::string(name) + "/icon").SetSprite(ResManager::GetSprite(ResType::CatHouseFood, row->resId));
        view.Need<Text>(std::string(name) + "/text").SetText("剩余 " + std::to_string(left) + " / " + std::to_string(most));
    };
    stock("ctn_food", CHactionType::饭碗, Houses().catMgr_foodId, Houses().catMgr_foodInv);
    stock("ctn_water", CHactionType::水碗, Houses().catMgr_waterId, Houses().catMgr_waterInv);
    view.Need<Text>("hintText").SetText("每只入住的猫猫最多可分配 " + std::to_string(CatHousePlayerData::CatMgr_InvPerCat) + " 份库存哦~");
}

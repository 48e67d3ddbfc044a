/*
 * Puts cats into the places of an order and sends them off. Show proposes a list through
 * GetAutoCatList unless the same order was chosen last; tapping a place opens the picker, whose
 * answer comes back through the source that Init sets and lands in OnSelectCatEnd. tempOrderData
 * and tempOrderCatList carry the choice between these steps, one entry for each place, and
 * `choosing` says which place the picker is for. Start checks what it can locally before it asks
 * the server, which may still refuse.
 */
#include "game/farm/FarmSelectCatPanel.h"

#include <algorithm>
#include <numeric>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "data/ResourcesUtils.h"
#include "engine/Controls.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/ChooseACatMenu.h"
#include "game/cats/GameSortUtil.h"
#include "game/cats/PlayerCatsData.h"
#include "game/farm/FarmOrderPanel.h"
#include "game/items/CurrencyPlayerData.h"
#include "ui/animation/SpineUtils.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/UITools.h"

void FarmSelectCatPanel::Init() {
    Need<Button>("Mask").OnClick(this, [this] { Close(); });
    OnTap("Content/Btn_Cancel", [this] { Close(); });
    OnTap("Content/Btn_Go", [this] { Start(); });
    const GameObject& places = Need("Content/Places");
    for (int i = 0; i < places.ChildCount(); ++i)
        places.Child(i).Need<Button>().OnClick(this, [this, i] { Choose(static_cast<std::size_t>(i)); });
    // The picker's source holds a Ref, not `this`, so that it can tell when the panel has gone.
    // The place being chosen is left out of the marked cats, so its own cat isn't shown as taken.
    const Ref<FarmSelectCatPanel> panel(this);
    ChooseACatMenu::SetSource(PickCatSrcType::MenuType_Farm2, {[panel](CatStates& states) {
        for (std::size_t i = 0; panel && i < panel->tempOrderCatList.size(); ++i)
            if (const int catId = panel->tempOrderCatList[i]; catId > 0 && i != panel->choosing) states[catId] = CatState::DutyType_Farm_OrderSelect;
    }, nullptr, [panel](const std::vector<int>& chosen) {
        if (panel) panel->OnSelectCatEnd(chosen.front());
        return true;
    }});
}

void FarmSelectCatPanel::Remember(const FarmLoader::OrderData& order, std::vector<int> cats) {
    tempOrderData = &order;
    tempOrderCatList = std::move(cats);
}
void FarmSelectCatPanel::Show(const FarmLoader::OrderData& order) {
    Open();
    // Orders are compared by address. Forget() clears the pointer, so that the next Show proposes
    // cats anew.
    if (tempOrderData != &order) {
        tempOrderData = &order;
        tempOrderCatList = GetAutoCatList();
        if (std::count(tempOrderCatList.begin(), tempOrderCatList.end(), 0) > 0) SceneManager::ShowCommonLineTip("没有找到能力匹配的猫猫哦~");
    }
    Need<Text>("Content/Title").SetText(order.name);
    Refresh();
}

// The place that the fewest cats will do for is filled first, each by the weakest of them, so that the strong ones stay free.
std::vector<int> FarmSelectCatPanel::GetAutoCatList() const {
    const std::vector<StatusReq>& reqs = tempOrderData->catReqs;
    const CatStates busy = GetCatsAtWork();
    std::vector<int> free = Data<PlayerCatsData>().GetUnlockedCatList(), chosen(reqs.size());
    std::erase_if(free, [&](int catId) { return busy.contains(catId); });
    std::vector<std::size_t> places(reqs.size());
    std::iota(places.begin(), places.end(), 0);
    // Counted again each round, since `free` shrinks. If two cats fit the first place and only one
    // of them the second, the second is filled first; the other way round it could find its only
    // cat taken.
    const auto fitting = [&](std::size_t place) { return std::ranges::count_if(free, [&](int catId) { return reqs[place].CheckFit(catId); }); };
    while (!places.empty()) {
        const auto next = std::ranges::min_element(places, {}, fitting);
        const StatusReq& req = reqs[*next];
        GameSortUtil::SortCatByAEValue(free, req.status, true);
        // The list runs from strong to weak, so the search from the back meets the weakest fitting
        // cat first. base() points one past a reverse iterator's element, hence next(): in 7, 4, 9
        // with 4 found, weakest.base() is at 9 and next(weakest).base() at 4.
        if (const auto weakest = std::find_if(free.rbegin(), free.rend(), [&](int catId) { return req.CheckFit(catId); }); weakest != free.rend()) {
            chosen[*next] = *weakest;
            free.erase(std::next(weakest).base());
        }
        // The place goes even if nobody fits, and keeps its 0; otherwise the loop wouldn't end.
        places.erase(next);
    }
    return chosen;
}

void FarmSelectCatPanel::ShowAbility(GameObject& row, const StatusReq& req) {
    CommonUtils::SetSprite(row.Need<Image>("Icon"), ResType::PickCat_UI, "icon_" + ResourcesUtils::GetSortTypeTipResId(req.status));
    if (Text* name = row.Find<Text>("AbilityText")) name->SetText(req.status == 4 ? "体力" : MyStringUtil::GetAtkNameByAtkIndex(req.status));
    row.Need<Text>("NumText").SetText(std::to_string(req.value));
}

void FarmSelectCatPanel::Refresh() {
    const std::vector<GameObject*> places = Need("Content/Places").Children();
    for (std::size_t i = 0; i < places.size(); ++i) {
        places[i]->SetActive(i < tempOrderData->catReqs.size());
        if (i >= tempOrderData->catReqs.size()) continue;
        const int catId = i < tempOrderCatList.size() ? tempOrderCatList[i] : 0;
        const StatusReq& req = tempOrderData->catReqs[i];
        places[i]->Need("Hide_Content").SetActive(catId < 1);
        places[i]->Need("Show_Content").SetActive(catId > 0);
        places[i]->Need("Show_Content/Unfit").SetActive(catId > 0 && !req.CheckFit(catId));
        ShowAbility(places[i]->Need("Ability"), req);
        if (catId < 1) continue;
        auto& view = places[i]->Need<SkeletonGraphic>("Show_Content/CatSpine");
        CommonUtils::SetCatSpine(view, catId, true);
        view.Play(0, "Idle_1", true);
    }
}

void FarmSelectCatPanel::Choose(std::size_t place) {
    // Set before the picker opens, because its source and its answer both rely on it.
    choosing = place;
    const StatusReq& req = tempOrderData->catReqs.at(place);
    std::vector<int> now;
    if (tempOrderCatList.at(place) > 0) now.push_back(tempOrderCatList[place]);
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_ChooseACat,
                                            {PickCatSrcType::MenuType_Farm2, 0, 1, 1, now, MyStringUtil::AEValIdx2TypeStr(req.status), req});
}
void FarmSelectCatPanel::OnSelectCatEnd(int catId) {  // it leaves the place that it had
    // Must come first, or it would wipe the new entry as well. With 5, 12, 0 and cat 5 chosen for
    // the last place, the list becomes 0, 12, 5.
    std::replace(tempOrderCatList.begin(), tempOrderCatList.end(), catId, 0);
    tempOrderCatList.at(choosing) = catId;
    Refresh();
}

// --- off they go ---

const char* FarmSelectCatPanel::WhyNotStart() const {
    const FarmLoader::OrderData& order = *tempOrderData;
    const auto& purse = Data<CurrencyPlayerData>();
    if (!purse.IsEnoughCurrency(CurrencyKind::Gold, order.costMoney)) return "派遣所需金币不足哦！";
    for (std::size_t i = 0; i < order.catReqs.size(); ++i) {
        if (tempOrderCatList[i] < 1) return "还有未安排的猫哦！";
        if (!order.catReqs[i].CheckFit(tempOrderCatList[i])) return "有猫咪未达到要求哦！";
    }
    if (Data<FarmPlayerData>().FindProgress(order)) return "该订单还在进行中哦！";
    // Equal is already too many, because this order would be one more: with 3 allowed and 3
    // running it is refused.
    if (static_cast<int>(Data<FarmPlayerData>().ProgressOrders().size()) >= Data<FarmPlayerData>().GetMaxOrderAmount()) return "超出最多可同时进行订单数哦！";
    if (Data<FarmPlayerData>().GetLevel(FarmAreaType::Camp) < order.campLvReq || Data<FarmPlayerData>().GetLevel(order.area) < order.areaLvReq) return "农场区域等级不满足订单需求哦！";
    return nullptr;
}

void FarmSelectCatPanel::Start() {
    if (const char* why = WhyNotStart()) return SceneManager::ShowCommonLineTip(why);
    // The order is captured now, since tempOrderData may point to another one when the reply
    // comes.
    const auto started = [this, &order = *tempOrderData, work = Menu().Work()](const Json&) {
        Close({Menu().Showing(), [this, &order] { Menu().Get<FarmOrderPanel>().SwitchOrderStateAni(order); }});
        Menu().RefreshFarmArea();
    };
    const auto refused = [work = Menu().Work()](const Json& reply) {
        // These tips mirror the local checks, since the server's view can differ from the
        // client's; a state without its own tip gets the general one.
        const int state = reply["state"].i32();
        SceneManager::ShowCommonLineTip(state == -5   ? "农场区域等级不满足订单需求！"
                                        : state == -4 ? "超出最多可同时进行订单数！"
                                        : state == -3 ? "派遣所需金币不足！"
                                        : state == -2 ? "该订单还在进行中！"
                                                      : "请求失败！");
    };
    Data<FarmPlayerData>().ReqOrderStart(*tempOrderData, tempOrderCatList, Menu().Showing(), started, refused);
}

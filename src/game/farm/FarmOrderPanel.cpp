/*
 * Lists the orders of one area as cards and carries out their buttons. Show sets the menu's area
 * and Fill picks and sorts tempOrderList; the scroll list then passes an entry to each card's
 * SetInfo, and RefreshOrderItems later redraws the cards without sorting again. A cancel goes
 * through Finish first and reaches ReqOrderCancel only when the server answers that just a part
 * was handed out. The cats' places are kept in the player data's walks and not in the cards, so
 * OnFrame and a redraw go on from the same spot.
 */
#include "game/farm/FarmOrderPanel.h"

#include <algorithm>
#include <tuple>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "game/cats/CatSpine.h"
#include "game/farm/FarmAcceleratePanel.h"
#include "game/farm/FarmLvUpPanel.h"
#include "game/farm/FarmResultPanel.h"
#include "game/farm/FarmSelectCatPanel.h"
#include "game/items/Item.h"
#include "ui/animation/SpineUtils.h"
#include "ui/lists/LoopScroll.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/popups/UINewsBox.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char* list = "Content/OrderList";
constexpr float wayEnd = 200;                     // of the cats on a card, from its middle

void Tip(const char* text) { SceneManager::ShowCommonLineTip(text); }
}  // namespace

void FarmOrderPanel::Init() {
    Need<Button>("Mask").OnClick(this, [this] { Close(); });
    OnTap("Content/Close", [this] { Close(); });
    OnTap("Content/LvUp", [this] { Menu().Get<FarmLvUpPanel>().Show(); });
    OnTap("Content/btn_Last", [this] { Page(-1); });
    OnTap("Content/btn_Next", [this] { Page(1); });
}

void FarmOrderPanel::Show(FarmAreaType area) {
    Menu().nowOrderType = area;
    // Page comes here with the panel open; then the list is just filled anew, without the opening
    // animation.
    if (!IsOpen()) Open();
    Fill();
}
void FarmOrderPanel::Page(int step) {             // to the next one that is open; at the latest this one
    int area = static_cast<int>(Menu().nowOrderType);
    // Areas run from 1 to 4 and wrap around: from 1 a step of -1 gives 3 % 4 + 1 = 4, from 4 a
    // step of 1 gives 8 % 4 + 1 = 1. The 3 keeps the sum from falling below zero, where % would
    // give a negative remainder. To end, the loop needs one area of at least level 1.
    do area = (area + step + 3) % 4 + 1;
    while (Data<FarmPlayerData>().GetLevel(static_cast<FarmAreaType>(area)) < 1);
    Show(static_cast<FarmAreaType>(area));
}

void FarmOrderPanel::Fill() {
    const FarmAreaType area = Menu().nowOrderType;
    const int areaLv = Data<FarmPlayerData>().GetLevel(area), campLv = Data<FarmPlayerData>().GetLevel(FarmAreaType::Camp);
    Need<Text>("Content/Title/Text").SetText(FarmRefUtils::GetName(area));
    Need<Text>("Content/Level").SetText("等级" + std::to_string(areaLv));
    Need("Content/LvUp").SetActive(areaLv < Table<FarmLoader>().CampMaxLv());
    tempOrderList = Table<FarmLoader>().GetOrders(area);
    std::erase_if(tempOrderList, [&](const auto* order) { return order->campLvReq > campLv || order->areaLvReq > areaLv; });
    // Running orders come first by rising level, then the others by falling level: running 3 and 1
    // with idle 2 and 4 become 1, 3, 4, 2. The pointer settles ties, which std::sort would
    // otherwise leave in no fixed order.
    const auto place = [](const FarmLoader::OrderData* order) {  // equal ones stand as in the table
        const int rank = static_cast<int>(order->level);
        return Data<FarmPlayerData>().FindProgress(*order) ? std::tuple(0, rank, order) : std::tuple(1, -rank, order);
    };
    std::sort(tempOrderList.begin(), tempOrderList.end(), [&](const auto* a, const auto* b) { return place(a) < place(b); });
    Need("Content/Empty").SetActive(tempOrderList.empty());
    ShowCounts();
    // The callback reads tempOrderList when a row is filled, so row numbers refer to the list as
    // last sorted.
    Need<LoopScroll>(list).Show(static_cast<int>(tempOrderList.size()), this,
                                [this](GameObject& row, int i) { row.Need<FarmOrderCard>().SetInfo(*this, Menu(), *tempOrderList.at(i)); });
}
void FarmOrderPanel::ShowCounts() {
    Need<Text>("Content/Progress").SetText(std::to_string(Data<FarmPlayerData>().ProgressOrders().size()) + "/" + std::to_string(Data<FarmPlayerData>().GetMaxOrderAmount()) + " 订单进行中");
    Need<Text>("Content/SpeedUpTicket/Value").SetText(std::to_string(Data<FarmPlayerData>().GetSpeedUpTickets()) + "/" + std::to_string(Table<FarmLoader>().speedUp.maxTicket));
}
// Keeps the order of the list, so a card stays in its place when its order starts or ends; sorting
// waits for the next Fill.
void FarmOrderPanel::RefreshOrderItems() {
    ShowCounts();
    Need<LoopScroll>(list).RefreshCells();
}

// Compares addresses, so it needs the very entry that the list points to and not a copy. The third
// order has cell 2; one that is not listed gives the index after the last. Callers have to reckon
// with null.
GameObject* FarmOrderPanel::CardOf(const FarmLoader::OrderData& order) const {
    return Need<LoopScroll>(list).CellAt(static_cast<int>(std::ranges::find(tempOrderList, &order) - tempOrderList.begin()));
}
void FarmOrderPanel::JumpAfterSpeedUp(const FarmLoader::OrderData& order) {
    CommonAnimation::DoJumpAni(Need("Content/SpeedUpTicket"));
    GameObject* card = CardOf(order);
    if (!card) return;
    GameObject& finish = card->Need("Content_Progress/Finish");
    CommonAnimation::DoJumpAni(finish.ActiveSelf() ? finish : card->Need("Content_Progress/Accelerate"));
}
void FarmOrderPanel::SwitchOrderStateAni(const FarmLoader::OrderData& order) {
    GameObject* card = CardOf(order);
    if (!card) return RefreshOrderItems();
    PlaySound(FmodSoundPathConst::fmodEvent_enterLevel3);
    // The redraw happens between hiding and showing, so the change of state itself is not seen.
    // The second animation takes the same work along, which keeps it alive to the end of both.
    CommonAnimation::DoHideAni(*card, {Menu().Showing(), [this, card, work = Menu().Work()] {
        RefreshOrderItems();
        CommonAnimation::DoShowAni(*card, {Menu().Showing(), [work] {}});
    }});
}

// --- what the cards' buttons do ---

void FarmOrderPanel::Accelerate(const FarmLoader::OrderData& order) {
    const auto* running = Data<FarmPlayerData>().FindProgress(order);
    if (!running || running->IsComplete()) return Tip("订单已完成，无需加速喵！");
    if (Data<FarmPlayerData>().GetSpeedUpTickets() < 1) return Tip("加速次数已用完！");
    Menu().Get<FarmAcceleratePanel>().Show(order);
}

void FarmOrderPanel::Cancel(const FarmLoader::OrderData& order) {
    const auto* running = Data<FarmPlayerData>().FindProgress(order);
    if (!running) return Tip("该订单未开始喵！");
    if (running->IsComplete()) return Tip("订单已完成，无需取消订单喵！");
    BaseCommonMSGType options(Menu().Showing(), [this, &order] { Finish(order, true); });
    options.useCatHead = false;
    options.no = "再想想";
    // The order can ripen while the box is open, so this looks it up anew instead of keeping the
    // pointer from above.
    options.stillTrue = [&order] {
        const auto* now = Data<FarmPlayerData>().FindProgress(order);
        return now && !now->IsComplete();
    };
    SceneManager::ShowCommonMSGBox("订单取消", "是否确认要取消订单？\n已经成熟的会先收下，鱼饼干不退还哦～", options);
}
void FarmOrderPanel::ReqOrderCancel(const FarmLoader::OrderData& order, const Json& ripe, int progress) {
    const auto* running = Data<FarmPlayerData>().FindProgress(order);
    if (!running) return;
    // cats is copied, as running points into data that may have changed when the reply comes. The
    // result panel gets ripe and progress from the finish request that went before; the reply to
    // the cancel itself is not used.
    const auto stopped = [this, &order, ripe, progress, cats = running->cats, work = Menu().Work()](const Json&) {
        Menu().Get<FarmSelectCatPanel>().Remember(order, cats);
        Menu().RefreshFarmArea();
        Menu().Get<FarmResultPanel>().Show(ripe, progress, {Menu().Showing(), [this, &order] {
            if (IsOpen()) SwitchOrderStateAni(order);
            Tip("订单已取消！");
        }});
    };
    Data<FarmPlayerData>().ReqOrderCancel(order.id, Menu().Showing(), stopped,
                          [work = Menu().Work()](const Json& reply) { Tip(reply["state"].i32() == -3 ? "订单已完成，无需取消订单喵！" : reply["state"].i32() == -2 ? "该订单未开始！" : "取消失败！"); });
}

// The server knows whether it is the whole order or a part of it. One that is to be stopped hands out its part first.
void FarmOrderPanel::Finish(const FarmLoader::OrderData& order, bool stops) {
    const auto* running = Data<FarmPlayerData>().FindProgress(order);
    if (!running) return;
    const int progress = running->Progress();
    // Reached for a whole order, also when a cancel was meant but the order got done in the
    // meantime; then nothing is left to cancel.
    const auto finished = [this, &order, cats = running->cats, work = Menu().Work()](const Json& reply) {
        Menu().Get<FarmSelectCatPanel>().Remember(order, cats);
        Menu().RefreshFarmArea();
        Menu().Get<FarmResultPanel>().Show(reply, 100, {Menu().Showing(), [this, &order] {
            if (IsOpen()) SwitchOrderStateAni(order);
        }});
    };
    const auto refused = [this, &order, stops, progress, work = Menu().Work()](const Json& reply) {
        switch (reply["state"].i32()) {
            // 2 means that only a part is ripe and the order runs on. With stops it is cancelled
            // now, and this reply goes along to be shown afterwards. Otherwise the cards are
            // redrawn, and the tip appears if the result panel's Show returns false.
            case 2:
                if (stops) return ReqOrderCancel(order, reply, progress);
                RefreshOrderItems();
                if (!Menu().Get<FarmResultPanel>().Show(reply, progress)) Tip("暂时还没有可以收获的东西哦！");
                return;
            case -3: return PopUp<UINewsBox>().DoShow("背包和仓库的剩余空间放不下太多数量，无法完成订单！不如先去仓库出售些道具吧~");
            case -2: return Tip("该订单时间未到！");
            default: return Tip("请求失败！");
        }
    };
    Data<FarmPlayerData>().ReqOrderFinish(order.id, Menu().Showing(), finished, refused);
}
void FarmOrderPanel::SayWhyNoFinish(const Json& reply) {
    for (const Json& record : reply["stateList"]) {  // "1_3#-3"
        // In the sample the # is at 3, so reading starts at 4 and gives -3. Without a #, npos + 1
        // wraps to 0 and the text is read from its start. The first negative state decides the
        // message; if there is none, the last line of the method speaks.
        const int state = std::atoi(record.str().c_str() + (record.str().find('#') + 1));
        if (state >= 0) continue;
        if (state == -3) return PopUp<UINewsBox>().DoShow("背包和仓库的剩余空间放不下太多数量，无法同时完成太多订单！不如先去仓库出售些道具吧~");
        return Tip(state == -2 ? "该订单时间未到！" : "请求失败！");
    }
    Tip("请求失败！");
}

// --- a card ---

FarmPlayerData::ProgressOrderData* FarmOrderCard::Running() const { return order ? Data<FarmPlayerData>().FindProgress(*order) : nullptr; }
// Falls from 6 to 1 as progress grows: 0 gives 6 - 0 = 6, 50 gives 6 - 3 = 3, and from 80 on it is
// 1. The clamp matters at 100, where 100 / 16 = 6 would lead to 0.
int FarmOrderCard::GetAniProgress(int progress) { return 6 - std::clamp(progress / 16, 0, 5); }

void FarmOrderCard::SetInfo(FarmOrderPanel& panel, FarmMenuVer2& menu, const FarmLoader::OrderData& data) {
    // Set before Running is called, which looks up the progress by it.
    order = &data;
    const auto* running = Running();
    // Keeps what the card was drawn as; OnFrame compares it with the data to notice that the order
    // has ended.
    complete = running && running->IsComplete();
    Object().name = "order_" + data.id;
    CommonUtils::SetSprite(Need<Image>("Rank"), ResType::Level_Left, static_cast<int>(data.level));
    Need<Text>("Name").SetText(data.name);
    Need("Content_Ready").SetActive(!running);
    Need("Content_Progress").SetActive(running != nullptr);
    const auto on = [&](const char* button, std::function<void()> action) { menu.OnTap(Need<Button>(button), std::move(action)); };
    on("Content_Ready/Start", [&menu, &data] { menu.Get<FarmSelectCatPanel>().Show(data); });
    on("Content_Progress/Cancel", [&panel, &data] { panel.Cancel(data); });
    on("Content_Progress/Accelerate", [&panel, &data] { panel.Accelerate(data); });
    on("Content_Progress/Finish", [&panel, &data] { panel.Finish(data); });
    on("Content_Progress/Collect", [&panel, &data] { panel.Finish(data); });
    if (running) ShowProgress(*running);
    else ShowReady();
}

void FarmOrderCard::ShowReady() {
    GameObject& ready = Need("Content_Ready");
    const std::vector<GameObject*> slots = ready.Need("Goods").Children(), needs = ready.Need("Needs").Children();
    for (std::size_t i = 0; i < slots.size(); ++i) {
        slots[i]->SetActive(i < order->rwd.size());
        if (i >= order->rwd.size()) continue;
        const RewardItem& reward = order->rwd[i];
        slots[i]->Need<Image>("Full/icon").SetSprite(reward.GetRwdItemSprite());
        slots[i]->Need<Text>("Full/amountText").SetText(std::to_string(reward.GetRwdItemNum()));
        slots[i]->Need<Button>().OnClick(UseOf(Object()), [reward] { reward.OnClick(); });
    }
    for (std::size_t i = 0; i < needs.size(); ++i) {
        needs[i]->SetActive(i < order->catReqs.size());
        if (i < order->catReqs.size()) FarmSelectCatPanel::ShowAbility(*needs[i], order->catReqs[i]);
    }
    ready.Need<Text>("Time").SetText("需要" + DayTimeConfig::GetTimeStr(order->costTime));
    ready.Need<Text>("Start/Cost").SetText(std::to_string(order->costMoney));
}

void FarmOrderCard::ShowProgress(const FarmPlayerData::ProgressOrderData& running) {
    GameObject& view = Need("Content_Progress");
    const std::string area = std::to_string(static_cast<int>(order->area));
    view.Need<Image>("Scene/Ground").SetSprite(Pictures::Find("farm/strip_" + area));
    view.Need("Finish").SetActive(complete);
    for (const char* button : {"Accelerate", "Cancel", "Collect"}) view.Need(button).SetActive(!complete);
    const std::vector<GameObject*> cats = view.Need("Scene/Cats").Children();
    for (std::size_t i = 0; i < cats.size(); ++i) {
        cats[i]->SetActive(i < running.cats.size());
        if (i >= running.cats.size()) continue;
        const auto& walk = running.walks[i];
        // The sign may be left from an earlier drawing, so only the amount is taken and the
        // direction is put in afresh.
        const float size = std::abs(cats[i]->LocalScale().x);
        auto& cat = cats[i]->Need<SkeletonGraphic>();
        CommonUtils::SetCatSpine(cat, running.cats[i], true);
        cat.Play(0, complete ? "Rest_1" : "Walk", true);
        cats[i]->SetLocalScale({complete || walk.facingRight ? size : -size, size});
        // On a finished order the cats rest side by side from -100 on, 100 apart; on a running one
        // they go on from where the walk has brought them.
        cats[i]->SetLocalPosition({complete ? -100 + 100 * static_cast<float>(i) : walk.xPos, cats[i]->LocalPosition().y});
        cats[i]->Need<Image>("mat").SetSprite(Pictures::Find("farm/goods_" + area));
        cats[i]->Need("mat").SetActive(!complete && walk.facingRight);
    }
    auto& heap = view.Need<SkeletonGraphic>("Scene/MaterialGroup");
    heap.SetActive(!complete);
    // The skin has to be set before Rebuild, which takes it up; the animation is started after
    // that.
    heap.startSkin = "Item_" + area;
    heap.Rebuild();
    ShowHeap(complete ? 100 : running.Progress(), "Idle_");
    if (!complete) return ShowRemain(running);
    view.Need<Text>("Remain").SetText("任务已顺利完成！");
    view.Need<Text>("Scene/Percent/Text").SetText("100%");
}
void FarmOrderCard::ShowRemain(const FarmPlayerData::ProgressOrderData& running) {
    const std::int64_t left = std::clamp<std::int64_t>(running.EndTime() - DateUtils::GetNowTimeUnix(), 0, order->costTime);  // the clocks may differ a little
    Need<Text>("Content_Progress/Remain").SetText("剩余" + DayTimeConfig::GetTimeStr(left));
    Need<Text>("Content_Progress/Scene/Percent/Text").SetText(std::to_string(running.Progress()) + "%");
}
void FarmOrderCard::ShowHeap(int progress, const char* animation) {
    auto& heap = Need<SkeletonGraphic>("Content_Progress/Scene/MaterialGroup");
    const std::string size = std::to_string(GetAniProgress(progress));
    // Plays once and then rests in the loop: at 50 percent Get_3 is followed by Idle_3.
    heap.Play(0, animation + size, false);
    heap.Queue(0, "Idle_" + size, true);
}

// They take something from the heap on the left and bring it to the basket on the right.
void FarmOrderCard::OnFrame() {
    auto* running = Running();
    if (!running || complete) return;
    // complete is still false here, so the order has ended since the card was drawn. The redraw
    // runs SetInfo, which sets complete, and later frames return above.
    if (running->IsComplete()) return Object().GetInParents<FarmOrderPanel>()->RefreshOrderItems();
    ShowRemain(*running);
    const std::vector<GameObject*> cats = Need("Content_Progress/Scene/Cats").Children();
    for (std::size_t i = 0; i < std::min(cats.size(), running->walks.size()); ++i) {
        auto& walk = running->walks[i];
        walk.xPos += walk.moveSpeed * (walk.facingRight ? 1.0f : -1.0f) * Time::Delta();
        if (std::abs(walk.xPos) >= wayEnd) Turn(walk, *cats[i]);
        cats[i]->SetLocalPosition({walk.xPos, cats[i]->LocalPosition().y});
    }
}
void FarmOrderCard::Turn(FarmPlayerData::ProgressOrderData::Walk& walk, GameObject& cat) {
    // Taken before walk is overwritten, as it decides the new direction and what becomes of the
    // goods: they appear at the heap and vanish at the basket.
    const bool atHeap = walk.xPos < 0;
    if (atHeap) ShowHeap(Running()->Progress(), "Get_");
    // The clamp keeps a cat from turning twice: left at 203 with a new speed of 10 and a frame of
    // 0.05, it would get to 202.5 and still be past the end; from 200 it gets to 199.5.
    walk = {std::clamp(walk.xPos, -wayEnd, wayEnd), static_cast<float>(Random::Range(10, 50)), atHeap};
    const float size = std::abs(cat.LocalScale().x);
    cat.SetLocalScale({atHeap ? size : -size, size});
    GameObject& goods = cat.Need("mat");
    if (atHeap) return void(CommonAnimation::DoShowAni(goods));
    CommonAnimation::DoHideAni(goods);
    CommonAnimation::DoJumpAni(Need("Content_Progress/Collect"));
}

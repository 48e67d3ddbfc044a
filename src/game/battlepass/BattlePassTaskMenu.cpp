/*
 * Draws the pages where the pass's score is earned and its tokens are spent, and turns taps into
 * requests. The task page and the two shop boards redraw as a whole from the player data and the
 * loader's tables: once when shown and again on onChanged, the boards also on onSeasonChanged.
 * Rerolls, suits and draws first check what the player holds, then ask for a yes, and only that
 * yes calls a Req method of BattlePassPlayerData. Nothing here changes level, tokens or tasks
 * itself.
 */
#include "game/battlepass/BattlePassTaskMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/battlepass/BattlePassMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
std::string Number(int value) { return std::to_string(value); }
}  // namespace

void BattlePassTaskMenu::InitData() {
    OnTap("Content/NoPass", [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_BattlePassUnlockPassMenu); });
}
void BattlePassTaskMenu::DoOnEntering(const Args&) {
    Data<BattlePassPlayerData>().onChanged.Add(Showing(), [this] { Redraw(); });
    Redraw();
}
void BattlePassTaskMenu::Redraw() {
    const auto& pass = Data<BattlePassPlayerData>();
    const int limit = Table<BattlePassLoader>().taskDayRollLimit, next = pass.ScoreToNextLevel();
    const bool last = pass.IsCurrMaxLv();
    LoadItems();
    GameObject& bars = Need("Content/Tasks");
    bars.SetActive(!last);
    Need("Content/Empty").SetActive(last);
    // Slots count from 1, children from 0.
    for (int i = 0; i < bars.ChildCount(); ++i) SetExTaskBar(bars.Child(i), i + 1);
    Need<Text>("Content/Roll").SetText(last ? "" : "太难了？点击任务左上角可以刷新任务，今天剩余刷新次数" + Number(limit - pass.rollTaskCount_Today) + "/" + Number(limit));
    Need<Text>("Content/Level/Badge/Text").SetText(Number(pass.currLevel));
    Need<Text>("Content/Level/Score").SetText(Number(last ? next : pass.currScore) + "/" + Number(next));
    // Both sides become float, as 30 / 100 in whole numbers would be 0; the max keeps a level that
    // needs 0 points from dividing by zero.
    Need<Image>("Content/Level/Bar/Fill").fillAmount = last ? 1 : static_cast<float>(pass.currScore) / static_cast<float>(std::max(1, next));
    Need<Text>("Content/Level/Tip").SetText(last ? "已满级" : "需要" + Number(next - pass.currScore) + "分升级到下一等级");
    Need("Content/HasPass").SetActive(pass.isPass);
    Need("Content/NoPass").SetActive(!pass.isPass);
}

void BattlePassTaskMenu::LoadItems() {
    auto& pass = Data<BattlePassPlayerData>();
    int total = 0, bonusTotal = 0;
    for (const BattlePassScoreRef& source : Table<BattlePassLoader>().scores) {
        // The bonus is rounded down for one payment and then multiplied: 15 points at 30 percent
        // give 4, so 14 payments give 56 and not 63. A source with 2 a day and no weekly limit
        // counts 14 times a week.
        const int bonus = pass.isPass ? source.score * pass.Season().scoreRate / 100 : 0, times = std::max(source.max_week, 7 * source.max_day);
        // The [] adds zero counts for a source that has not paid yet, which is why pass is not
        // const here.
        const auto [day, week] = pass.counts[source.refId];
        total += source.score * times;
        bonusTotal += bonus * times;
        GameObject& row = Need("Content/Sources/" + Number(static_cast<int>(source.refId)));
        row.Need<Text>("Name").SetText(source.name);
        row.Need<Text>("Score").SetText(Number(source.score) + (bonus ? "+" + Number(bonus) : "") + "分");
        // A negative limit means there is none; when both exist, only the daily one shows.
        row.Need<Text>("Limit").SetText(source.max_day >= 0 ? "今日上限：" + Number(day) + "/" + Number(source.max_day) : source.max_week >= 0 ? "本周上限：" + Number(week) + "/" + Number(source.max_week) : "");
        row.Need<Button>("Jump").OnClick(this, [id = source.refId] { JumpTo(id); });
    }
    Need<Text>("Content/Week").SetText("每周坚持完成基础任务可获得" + Number(total) + "(+" + Number(bonusTotal) + ")分");
}
void BattlePassTaskMenu::JumpTo(SrcType_BattlePassScore source) {
    SceneManager& scene = SceneManager::GetInstance();
    scene.PopUntilPanel(UIConstant::UI_Menu_Hotel, false);
    // Sign has a page of its own; Daily opens the tasks menu with 1, any other source with 2.
    if (source == SrcType_BattlePassScore::Sign) scene.PushUIPanel(UIConstant::UI_Menu_DailyRwd);
    else scene.PushUIPanel("Tasks/TasksMenu", {source == SrcType_BattlePassScore::Daily ? 1 : 2});
}

void BattlePassTaskMenu::SetExTaskBar(GameObject& bar, int taskId) {
    const auto& pass = Data<BattlePassPlayerData>();
    const auto found = pass.dic_PlayerTask.find(taskId);
    bar.SetActive(found != pass.dic_PlayerTask.end() && !found->second.isEmpty);
    if (!bar.ActiveSelf()) return;
    // A copy, since the click handlers below keep it longer than this call, and the map may hold
    // another task by then.
    const BattlePassTask task = found->second;
    const int bonus = pass.isPass ? task.GetScore() * pass.Season().scoreRate / 100 : 0, process = task.GetProcess();
    // Compared before the new text overwrites the old one. Progress is no part of the text, so a
    // task that only moved on does not count as renewed.
    if (bar.Need<Text>("Desc").GetText() != task.GetLanguage()) Pointer::Renewed(bar);
    bar.Need<Text>("Desc").SetText(task.GetLanguage());
    bar.Need<Text>("Score").SetText(Number(task.GetScore()) + (bonus ? "+" + Number(bonus) : "") + "分");
    bar.Need<Text>("Process").SetText(Number(process) + "/" + Number(task.maxProcess));
    // Goods held may exceed the goal: 7 of 5 reads 7/5 above, while the bar stops at full.
    bar.Need<Image>("Bar/Fill").fillAmount = std::min(1.0f, static_cast<float>(process) / static_cast<float>(std::max(1, task.maxProcess)));
    bar.Need("Reroll").SetActive(pass.CanRollExTask());
    bar.Need<Button>("Reroll").OnClick(this, [this, task] { RollTask(task); });
    bar.Need("Jump").SetActive(!task.CanCommit());
    bar.Need<Button>("Jump").OnClick(this, [task] { task.DoJump(); });
    bar.Need("Finish").SetActive(task.CanCommit());
    bar.Need<Text>("Finish/Word").SetText(task.NeedCommit() ? "提交" : "完成");
    bar.Need<Button>("Finish").OnClick(this, [taskId] { Data<BattlePassPlayerData>().ReqSuibmitTask(taskId); });
}
void BattlePassTaskMenu::RollTask(const BattlePassTask& task) {
    const RewardItem& cost = Table<BattlePassLoader>().taskDayRollCost;
    // Gold is kept with the currencies, any other cost with the items.
    const int held = cost.rewardItemID == Const::GoldId ? Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold) : Data<ItemPlayerData>().GetItemAmount(cost.rewardItemID);
    if (held < cost.GetRwdItemNum()) return SceneManager::ShowCommonLineTip("刷新任务所需" + cost.GetRwdItemName() + "不足");
    std::string question = "是否消耗" + Number(cost.GetRwdItemNum()) + "个" + cost.GetRwdItemName() + "刷新当前任务？";
    // Reads process and not GetProcess(): for goods to hand in the latter is the player's stock,
    // which would bring up the warning though nothing was counted.
    if (task.process > 0) question += "\n注意，当前任务进度不会保留！";
    SceneManager::ShowCommonMSGBox("确认刷新任务？", question, BaseCommonMSGType(Showing(), [id = task.taskId] { Data<BattlePassPlayerData>().ReqRollTask(id); }));
}

// --- what the tokens buy ---

void BattlePassRedeemMenu::InitData() { Need<BaseTagMenu>("Content").InitData(); }
void BattlePassRedeemMenu::DoOnEntering(const Args& args) {
    const int last = Need<BaseTagMenu>("Content").TagCount() - 1;
    // No argument, or one that is no number, opens the first tab; a number beyond the end means
    // the last, so 7 with three tabs gives 2. At least one tab is needed, as clamp demands that
    // last is not below 0.
    Need<BaseTagMenu>("Content").DoOnEntering(std::clamp(args.empty() ? 0 : Arg<int>(args, 0).value_or(0), 0, last));
}
void BattlePassRedeemMenu::DoOnExiting() { Need<BaseTagMenu>("Content").DoOnExiting(); }

void BattlePassRedeemFurnBoard::DoOnShow() {
    auto& pass = Data<BattlePassPlayerData>();
    pass.onChanged.Add(Showing(), [this] { Redraw(); });
    pass.onSeasonChanged.Add(Showing(), [this] { Redraw(); });
    // The list is set up with no rows and told how to fill one; Redraw then gives it the real
    // count.
    Need<LoopScroll>("Suits").Show(0, Showing(), [this](GameObject& node, int index) { ShowSuit(node, index); });
    Redraw();
}
void BattlePassRedeemFurnBoard::Redraw() {
    const auto& shops = Table<BattlePassLoader>().shops;
    const auto shop = shops.find(Data<BattlePassPlayerData>().currSeason);
    const int count = shop == shops.end() ? 0 : static_cast<int>(shop->second.size());
    // count is 0 when the season has no shop, which keeps shop->second from being read at the end
    // of the map.
    const auto collected = count ? std::ranges::count_if(shop->second, [](const auto& suit) { return Data<ItemPlayerData>().IsFurnSuitCollected(suit.suitId); }) : 0;
    Need<Text>("Count").SetText(count ? "已集齐套装 " + std::to_string(collected) + "/" + Number(count) : "");
    Need<Text>("Tokens/Text").SetText(Number(Data<ItemPlayerData>().GetItemAmount(Const::BattlePassRedeemTicket)));
    Need("Empty").SetActive(count == 0);
    Need<LoopScroll>("Suits").Refresh(count);
}
void BattlePassRedeemFurnBoard::ShowSuit(GameObject& node, int index) {
    const BattlePassSuitShopRef& suit = Table<BattlePassLoader>().shops.at(Data<BattlePassPlayerData>().currSeason).at(index);
    int tokens = 0, crystals = 0;
    for (int piece = 1; piece <= BattlePassSuitShopRef::pieces; ++piece) {
        // Only missing pieces are charged: prices 10, 20 and 30 with the second owned make 40.
        // Pieces count from 1, their prices from 0.
        if (Data<ItemPlayerData>().IsHaveItem(suit.Piece(piece))) continue;
        tokens += suit.cost_Coin.at(piece - 1);
        crystals += suit.cost_Crystal.at(piece - 1);
    }
    // Owning all pieces leaves the sum at 0. The tokens alone decide, so this rests on each piece
    // costing some.
    const bool collected = tokens == 0;
    CommonUtils::SetSprite(node.Need("Preview"), ResType::FS_PreviewPack, std::to_string(suit.suitId));
    node.Need("Collected").SetActive(collected);
    // The first entry spells out std::tuple, which gives the braced second one its type.
    for (const auto& [button, price, byCrystals] : {std::tuple("Token", tokens, false), {"Crystal", crystals, true}}) {
        node.Need(button).SetActive(!collected);
        node.Need<Text>(std::string(button) + "/Price").SetText(Number(price));
        node.Need<Button>(button).OnClick(UseOf(node), [this, id = suit.suitId, price = price, byCrystals = byCrystals] { Buy(id, price, byCrystals); });
    }
}
void BattlePassRedeemFurnBoard::Buy(int suitId, int price, bool byCrystals) {
    const RewardItem cost(RewardType::Item, byCrystals ? Const::CrystalId : Const::BattlePassRedeemTicket, price);
    const int held = byCrystals ? Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal) : Data<ItemPlayerData>().GetItemAmount(cost.rewardItemID);
    if (held < price) return SceneManager::ShowCommonLineTip(byCrystals ? "金枪鱼数量不足" : cost.GetRwdItemName() + "数量不足");
    // The season is read now and not on the yes: asked in season 4 and answered in season 5, the
    // request still names 4. The price is not sent; it serves the check and the dialog.
    const OwnedCall<> yes(Showing(), [season = Data<BattlePassPlayerData>().currSeason, suitId, byCrystals] { Data<BattlePassPlayerData>().ReqBuySuit(season, suitId, byCrystals); });
    SceneManager::GetInstance().PushUIPanel("CommonCostConfirmMenu", {cost, "购买整套家具", yes});
}

void BattlePassRedeemGachaBoard::InitData() {
    Need<Button>("Draw").OnClick(this, [this] { DrawPrize(); });
}
void BattlePassRedeemGachaBoard::DoOnShow() {
    auto& pass = Data<BattlePassPlayerData>();
    pass.onChanged.Add(Showing(), [this] { Redraw(); });
    pass.onSeasonChanged.Add(Showing(), [this] { Redraw(); });
    Redraw();
}
void BattlePassRedeemGachaBoard::Redraw() {
    const auto& gachas = Table<BattlePassLoader>().gachas;
    const auto gacha = gachas.find(Data<BattlePassPlayerData>().currSeason);
    GameObject& slots = Need("Rwds");
    for (int i = 0; i < slots.ChildCount(); ++i) {
        GameObject& slot = slots.Child(i);
        const auto place = static_cast<std::size_t>(i);
        // Slots beyond the prizes are hidden: with 8 slots and 6 prizes, the last two. Without a
        // gacha for the season all are.
        slot.SetActive(gacha != gachas.end() && place < gacha->second.prizes.size());
        if (!slot.ActiveSelf()) continue;
        const RewardItem prize = gacha->second.prizes[place];
        prize.ShowOn(slot);
        slot.Need<Button>().OnClick(this, [prize] { prize.OnClick(); });
    }
    Need<Text>("Draw/Count").SetText(gacha == gachas.end() ? "" : Number(gacha->second.cost.GetRwdItemNum()));
    Need<Text>("Tokens/Text").SetText(Number(Data<ItemPlayerData>().GetItemAmount(Const::BattlePassRedeemTicket)));
}
void BattlePassRedeemGachaBoard::DrawPrize() {
    const auto& gachas = Table<BattlePassLoader>().gachas;
    // Looked up again on each tap, as the season may have changed since the board was drawn.
    const auto gacha = gachas.find(Data<BattlePassPlayerData>().currSeason);
    if (gacha == gachas.end()) return SceneManager::ShowCommonLineTip("扭蛋消耗配置有误");
    const RewardItem& cost = gacha->second.cost;
    if (Data<ItemPlayerData>().GetItemAmount(cost.rewardItemID) < cost.GetRwdItemNum()) return SceneManager::ShowCommonLineTip(cost.GetRwdItemName() + "数量不足");
    const OwnedCall<> yes(Showing(), [season = gacha->first] { Data<BattlePassPlayerData>().ReqConvertGacha(season); });
    SceneManager::GetInstance().PushUIPanel("CommonCostConfirmMenu", {cost, "进行一次扭蛋", yes});
}

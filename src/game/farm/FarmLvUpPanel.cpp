/*
 * Shows what the next level of the camp or of an area needs and brings, and carries the level-up
 * out. Confirm checks the conditions and then either sends the request at once, when the base rate
 * is 100 or more, or opens FarmRatePanel, where the player adds material to raise the chance. Both
 * ways end in ReqLvUp, which checks again before it sends. FarmRatePanel keeps its amounts in
 * rows, which match the children of its list by index. When the reply brings a result to show, the
 * open panels are closed first.
 */
#include "game/farm/FarmLvUpPanel.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/farm/FarmCampPanel.h"
#include "game/farm/FarmOrderPanel.h"
#include "game/farm/FarmPlayerData.h"
#include "game/farm/FarmResultPanel.h"
#include "game/items/Item.h"
#include "game/items/ItemPlayerData.h"
#include "ui/popups/UINewsBox.h"
#include "ui/widgets/MyButton.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr auto Camp = FarmAreaType::Camp;

int Held(const std::string& itemID) { return Data<ItemPlayerData>().GetItemAmount(itemID); }
void News(const std::string& text) { PopUp<UINewsBox>().DoShowNews(text); }
std::string Red(const std::string& text) { return "<color=#d8432a>" + text + "</color>"; }

// The lowest level of the camp with which an area may go on.
int NeededCampLv(int areaLv) {
    const int now = Data<FarmPlayerData>().GetLevel(Camp);
    // Starts above the present level of the camp. Take an area at level 3, a camp at level 2, and
    // an areaLvMax of 3 at camp level 3 and of 5 at camp level 4: the answer is 4.
    for (int lv = now + 1; lv <= Table<FarmLoader>().CampMaxLv(); ++lv)
        if (Table<FarmLoader>().GetCampLvData(lv).areaLvMax > areaLv) return lv;
    // No higher level allows more, so the present one is given back.
    return now;
}
}  // namespace

void FarmLvUpPanel::Init() {
    Need<Button>("Mask").OnClick(this, [this] { Close(); });
    OnTap("Content/Close", [this] { Close(); });
    OnTap("Content/Btn_LvUp", [this] { Confirm(); });
}

void FarmLvUpPanel::Show() {
    Open();
    const int lv = Data<FarmPlayerData>().GetLevel(Subject());
    Need<Text>("Content/Title/Text").SetText(FarmRefUtils::GetName(Subject()) + "升级");
    Need<Text>("Content/Levels").SetText("等级" + std::to_string(lv) + " → 等级" + std::to_string(lv + 1));
    ShowNeeds();
    const std::vector<Unlock> news = Unlocks();
    FillRow("Content/UnlockFunc", news.size(), [&](GameObject& row, std::size_t i) {
        CommonUtils::SetSprite(row.Need<Image>("Image"), ResType::FarmCollect, news[i].first);
        row.Need<Text>("Text").SetText(news[i].second);
    });
    // The button and the text below exclude each other, as both follow CanLvUp.
    Need("Content/Btn_LvUp").SetActive(Data<FarmPlayerData>().CanLvUp(Subject()));
    Need("Content/Unable").SetActive(!Data<FarmPlayerData>().CanLvUp(Subject()));
    // The first reason that fits is told: the camp's limit, then material that lies in the
    // warehouse, then too little of it. The text is set even while it is hidden.
    Need<Text>("Content/Unable").SetText(Data<FarmPlayerData>().IsAtCampLimit(Subject()) ? "先把营地升一级吧~" : IsInWarehouse() ? "仓库里有！先把材料放进背包吧~" : "材料还没备齐，再攒一攒吧~");
}

// --- what it needs ---

void FarmLvUpPanel::ShowNeeds() {
    const FarmLoader::LvUpReqData* req = Data<FarmPlayerData>().GetLvUpReq(Subject());
    // Without a requirement there are no material rows.
    const std::vector<RewardItem> materials = req ? req->upLevelMatReqs : std::vector<RewardItem>();
    // At the camp's limit the first row names the camp level that is needed, and the materials
    // move down by one: row 1 then shows materials[0].
    const std::size_t first = Data<FarmPlayerData>().IsAtCampLimit(Subject()) ? 1 : 0;
    FillRow("Content/Need", materials.size() + first, [&](GameObject& row, std::size_t i) {
        if (i >= first) return ShowMaterial(row, materials[i - first]);
        CommonUtils::SetSprite(row.Need<Image>("Image"), ResType::FarmCollect, "Icon_CampLvLimit");
        row.Need("levelMark").SetActive(false);
        row.Need("doneMark").SetActive(false);
        row.Need<Text>("textInfo").SetText(Red("营地需达到" + std::to_string(NeededCampLv(Data<FarmPlayerData>().GetLevel(Subject()))) + "级"));
    });
}
// All that lacks lies in the camp.
bool FarmLvUpPanel::IsInWarehouse() const {
    const FarmLoader::LvUpReqData* req = Data<FarmPlayerData>().GetLvUpReq(Subject());
    return req && std::all_of(req->upLevelMatReqs.begin(), req->upLevelMatReqs.end(), [](const RewardItem& need) {
        // Bag and warehouse together must cover each need: of 20 needed, 5 held and 15 stored will
        // do. It is true as well when the bag alone has enough, but the text that rests on it
        // shows only while the level-up isn't possible.
        return Held(need.rewardItemID) + Data<FarmPlayerData>().GetItemAmountInv(need.rewardItemID) >= need.rewardItemNum;
    });
}
void FarmLvUpPanel::ShowMaterial(GameObject& row, const RewardItem& need) const {
    const int held = Held(need.rewardItemID);
    // An ID that starts with "2_" is handled as money: it gets no level mark, and a lack of it
    // shows only the price.
    const bool enough = held >= need.rewardItemNum, money = need.rewardItemID.starts_with("2_");
    const std::string count = std::to_string(need.rewardItemNum);
    const Item* item = need.GetRwdItem();
    row.Need<Image>("Image").SetSprite(need.GetRwdItemSprite());
    row.Need("levelMark").SetActive(item && !money);
    if (item) CommonUtils::SetSprite(row.Need<Image>("levelMark"), ResType::Level_Left, static_cast<int>(item->level));
    row.Need("doneMark").SetActive(enough);
    // With enough in the bag just the need is shown. Otherwise it turns red, with what is held in
    // front, as in "5/20"; for money the need stands alone.
    row.Need<Text>("textInfo").SetText(enough ? count : Red(money ? count : std::to_string(held) + "/" + count));
}

// --- what it brings ---

std::vector<FarmLvUpPanel::Unlock> FarmLvUpPanel::Unlocks() const {
    const int lv = Data<FarmPlayerData>().GetLevel(Subject()), campLv = Data<FarmPlayerData>().GetLevel(Camp);
    std::vector<Unlock> news;
    if (Subject() == Camp) AddOfCamp(news);
    else if (const int more = Table<FarmLoader>().GetAreaMatMax(Subject(), campLv, lv + 1) - Table<FarmLoader>().GetAreaMatMax(Subject(), campLv, lv))
        news.emplace_back("Icon_UnlockArea", FarmRefUtils::GetName(Subject()) + " 材料上限提升 " + std::to_string(more));
    if (Subject() != Camp) AddOrders(news);
    return news;
}
void FarmLvUpPanel::AddOfCamp(std::vector<Unlock>& news) const {
    const int lv = Data<FarmPlayerData>().GetLevel(Camp);
    // The rows of this level and the next are compared, and only what differs gets a line.
    const FarmLoader::CampLvData &now = Table<FarmLoader>().GetCampLvData(lv), &next = Table<FarmLoader>().GetCampLvData(lv + 1);
    for (const auto& [area, at] : Table<FarmLoader>().AreaUnlockLvDic())
        if (at == lv + 1) news.emplace_back("Icon_UnlockArea", "解锁" + FarmRefUtils::GetName(area));
    if (next.areaLvMax != now.areaLvMax) news.emplace_back("Icon_AreaLvLimit", "农场区域等级上限升至" + std::to_string(next.areaLvMax));
    // The extra reward is judged by its upper end alone.
    if (next.exReward_max != now.exReward_max) news.emplace_back("Icon_RewardRateUp", "额外奖励增加");
    if (next.orderMax != now.orderMax) news.emplace_back("Icon_QueueExpanded", "可同时进行订单上限至" + std::to_string(next.orderMax));
    if (next.exMoney != now.exMoney) news.emplace_back("Icon_SellsPriceAddUp", "增加仓库材料售价");
}
// A better rank than any so far, and more orders of the ranks that are known.
void FarmLvUpPanel::AddOrders(std::vector<Unlock>& news) const {
    const int lv = Data<FarmPlayerData>().GetLevel(Subject()), campLv = Data<FarmPlayerData>().GetLevel(Camp);
    const std::string name = FarmRefUtils::GetName(Subject());
    // Both start at the rank D, so orders of that rank are never announced as a new one.
    CommonLevel best = CommonLevel::D, next = CommonLevel::D;
    for (const auto* order : Table<FarmLoader>().GetOrders(Subject())) {
        // Orders that need a higher camp are left out: raising the area alone wouldn't open them.
        if (order->campLvReq > campLv) continue;
        // best is the highest rank open now, next the highest with one more level. If C needs area
        // level 1 and A needs level 3, an area at level 2 has C as best and A as next, and A is
        // announced.
        if (order->areaLvReq <= lv) best = std::max(best, order->level);
        if (order->areaLvReq <= lv + 1) next = std::max(next, order->level);
    }
    if (next > best) news.emplace_back("Icon_MissionsTypeUnlock", "解锁" + name + "的" + MyStringUtil::GetStringByCommonLevel(next) + "级订单");
    for (const auto* order : Table<FarmLoader>().GetOrders(Subject()))
        if (order->level <= best && order->areaLvReq == lv + 1)
            news.emplace_back("Icon_MissionsAddUp", "增加" + name + "更多" + MyStringUtil::GetStringByCommonLevel(order->level) + "级订单");
}

// --- the level-up ---

std::string FarmLvUpPanel::WhyNot() const {
    // The order decides which tip is shown. The top level comes first, and it is the same for the
    // camp and the areas.
    if (Data<FarmPlayerData>().GetLevel(Subject()) >= Table<FarmLoader>().CampMaxLv()) return "已经满级了哦！";
    if (Data<FarmPlayerData>().IsAtCampLimit(Subject())) return "已达到区域等级上限，请先提升营地等级哦~";
    return Data<FarmPlayerData>().CanLvUp(Subject()) ? "" : "升级条件不满足哦~请准备确认升级条件全部达标再继续吧~";
}
void FarmLvUpPanel::Confirm() {
    if (const std::string why = WhyNot(); !why.empty()) return News(why);
    // WhyNot has ruled out the top level, so a requirement is expected here. From 100 percent on
    // more material can't help, and the request goes out without any.
    if (Data<FarmPlayerData>().GetLvUpReq(Subject())->baseRate >= 100) ReqLvUp({});
    else Menu().Get<FarmRatePanel>().Show();
}

void FarmLvUpPanel::ReqLvUp(const std::vector<RewardItem>& exMat) {
    // Checked here again, because FarmRatePanel calls this directly and not through Confirm.
    if (const std::string why = WhyNot(); !why.empty()) return News(why);
    // Closes this panel and FarmRatePanel and, if asked, those of the orders and the camp too.
    // Panels that aren't open are left alone.
    const auto closeAll = [this](bool others) {
        std::vector<FarmPanel*> open{this, &Menu().Get<FarmRatePanel>()};
        if (others) open.insert(open.end(), {&Menu().Get<FarmOrderPanel>(), &Menu().Get<FarmCampPanel>()});
        for (FarmPanel* panel : open)
            if (panel->IsOpen()) panel->Close();
    };
    // The area is asked for now and kept, so the growth shown belongs to this request even if the
    // subject has changed when the reply comes.
    const auto risen = [this, closeAll, area = Subject(), work = Menu().Work()](const Json&) {
        // The panels go first, so that they don't stand over the area while it grows.
        closeAll(true);
        Menu().ShowGrowth(area);
        SceneManager::ShowCommonLineTip("升级成功！");
    };
    const auto failed = [this, closeAll, work = Menu().Work()](const Json& reply) {
        switch (const int state = reply["state"].i32()) {
            // The attempt was made and failed. Only the two level-up panels close, and the result
            // panel gets the returnList of the reply. The other states are told in a news box, and
            // all panels stay open.
            case 2:
                closeAll(false);
                return Menu().Get<FarmResultPanel>().ShowFailure(reply["returnList"]);
            case -4: return News("已达到区域等级上限，请先提升营地等级！");
            case -3: return News("已经满级！");
            case -2: return News("升级材料不足或条件不满足，请检查！");
            default: return News("操作失败！state: " + std::to_string(state));
        }
    };
    Data<FarmPlayerData>().ReqLvUp(Subject(), exMat, Menu().Showing(), risen, failed);
}

// --- the chance ---

void FarmRatePanel::Init() {
    Need<Button>("Mask").OnClick(this, [this] { Close(); });
    OnTap("Content/Close", [this] { Close(); });
    // The text says that more material raises the chance, and that a failure adds half of the last
    // chance to the next try: 30 percent after one at 60.
    OnTap("Content/Help", [] {
        News("概率说明：升级使用的材料越多，升级成功的概率越高。\n\n保底规则：如果升级失败，则下次升级的概率会自动增加上一次升级概率的一半。\n例如：若首次升级概率为60%，升级失败后，下次升级概率增加30%。");
    });
    OnTap("Content/Btn_LvUp", [this] {
        // Only what goes beyond the required amounts is sent along; a row without any extra is
        // left out.
        std::vector<RewardItem> extras;
        for (const Row& row : rows)
            if (row.Extra() > 0) extras.emplace_back(RewardType::Item, row.material.rewardItem.rewardItemID, row.Extra());
        Menu().Get<FarmLvUpPanel>().ReqLvUp(extras);
    });
    // Bound once for each child of the list, before any material is known. Show fills rows later,
    // and Step refuses an index that has no row.
    for (int i = 0; i < Need("Content/UnlockReq").ChildCount(); ++i) {
        BindStep(static_cast<std::size_t>(i), "Button_add", true);
        BindStep(static_cast<std::size_t>(i), "Button_minus", false);
    }
}
void FarmRatePanel::BindStep(std::size_t i, const char* path, bool add) {
    auto& button = Need("Content/UnlockReq").Child(static_cast<int>(i)).Need<HoldableButton>(path);
    const auto step = [this, i, add, &button] {
        // A refused step ends the hold, so its tip isn't repeated as long as the finger stays
        // down.
        if (!Step(i, add)) button.Stop();
    };
    button.onHoldStart.Set(this, step);
    button.onHoldFreq.Set(this, step);
}

void FarmRatePanel::Show() {
    Open();
    rows.clear();
    const GameObject& list = Need("Content/UnlockReq");
    // Each row starts at the required amount, the least that Step allows. Materials beyond the
    // number of children in the scene are left out.
    for (const FarmLoader::LvUpMat& material : Data<FarmPlayerData>().GetLvUpReq(Menu().nowOrderType)->upLevelMatRateReqs)
        if (static_cast<int>(rows.size()) < list.ChildCount()) rows.push_back({material, material.rewardItem.rewardItemNum});
    for (int i = 0; i < list.ChildCount(); ++i) {
        // Children without a material are hidden.
        list.Child(i).SetActive(i < static_cast<int>(rows.size()));
        if (i < static_cast<int>(rows.size())) ShowRow(static_cast<std::size_t>(i));
    }
    ShowRate();
}

int FarmRatePanel::Rate() const {
    int rate = Data<FarmPlayerData>().GetLvUpReq(Menu().nowOrderType)->baseRate;
    // Each extra piece adds the rate of its material: a base of 40 and 3 extra pieces at 5 make
    // 55. The sum isn't limited here, and what GetExLvUpRate gives is added by the callers.
    for (const Row& row : rows) rate += row.Extra() * row.material.rate;
    return rate;
}
void FarmRatePanel::ShowRate() {
    // With 55 from Rate and 30 from GetExLvUpRate, own is 55 and all is 85. The bars fill to 0.55
    // and 0.85, both measured from zero, so the second includes the first.
    const int own = std::clamp(Rate(), 0, 100), all = std::clamp(Rate() + Data<FarmPlayerData>().GetExLvUpRate(Menu().nowOrderType), 0, 100);
    Need<Text>("Content/SuccessRate").SetText(std::to_string(all) + "%");
    Need<Image>("Content/Bar/Own").fillAmount = static_cast<float>(own) / 100;
    Need<Image>("Content/Bar/Ex").fillAmount = static_cast<float>(all) / 100;
}
void FarmRatePanel::ShowRow(std::size_t i) {
    const Row& row = rows[i];
    const RewardItem& need = row.material.rewardItem;
    GameObject& view = Need("Content/UnlockReq").Child(static_cast<int>(i));
    view.Need<Image>("infoGroup/icon").SetSprite(need.GetRwdItemSprite());
    if (const Item* item = need.GetRwdItem()) CommonUtils::SetSprite(view.Need<Image>("rankBg"), ResType::Level_Left, static_cast<int>(item->level));
    view.Need<Text>("infoGroup/AmountText").SetText(std::to_string(row.nowAmount) + "/" + std::to_string(need.rewardItemNum));
    view.Need<Text>("infoGroup/exRateText").SetText(row.Extra() ? "+" + std::to_string(row.Extra() * row.material.rate) + "%" : "");
    // The fading follows the amount in the bag only; that the chance is already full is found out
    // in Step.
    view.Need<Image>("Button_add").SetAlpha(row.nowAmount < Held(need.rewardItemID) ? 1 : 0.4f);
    view.Need<Image>("Button_minus").SetAlpha(row.Extra() > 0 ? 1 : 0.4f);
}

bool FarmRatePanel::Step(std::size_t i, bool add) {
    if (i >= rows.size()) return false;
    Row& row = rows[i];
    const RewardItem& need = row.material.rewardItem;
    std::string why;
    // The chance is looked at before the step, so the last one may go past the top: at 98 a piece
    // worth 5 is still taken, and ShowRate limits the 103 to 100.
    if (add && Rate() + Data<FarmPlayerData>().GetExLvUpRate(Menu().nowOrderType) >= 100) why = "已达到最高成功率！";
    else if (add && row.nowAmount >= Held(need.rewardItemID)) why = "已达到持有上限！";
    else if (!add && row.Extra() < 1) why = "最少需要" + std::to_string(need.rewardItemNum) + "个" + need.GetRwdItemName() + "！";
    // Shows the tip and returns false, with the amount left as it was.
    if (!why.empty()) return SceneManager::ShowCommonLineTip(why), false;
    row.nowAmount += add ? 1 : -1;
    ShowRow(i);
    // The chance depends on all rows together, so it is shown anew after a change in one.
    ShowRate();
    CommonAnimation::DoJumpAni(Need("Content/UnlockReq").Child(static_cast<int>(i)).Need("infoGroup"));
    return true;
}

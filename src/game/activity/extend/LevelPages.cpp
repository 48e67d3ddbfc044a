/*
 * Two activity views and a reward menu, for runs of levels and for an item that levels bring. The
 * views find their table row by the id in the page's content, the menu by its first argument;
 * progress comes from the server records, which are looked up again at a refresh instead of being
 * kept. Buying and claiming are requests that hold the centre's or the menu's work until the
 * answer, which calls UpdateInfo to draw the new state.
 */
#include "game/activity/extend/LevelPages.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "game/activity/ActivityExtendPlayerData.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/activity/extend/LevelTeam.h"
#include "game/activity/extend/ScoreLineList.h"
#include "game/cats/CatDressLoader.h"
#include "game/cats/CatSpine.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/CommonBuyItem.h"
#include "game/items/Fitting.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/menus/RewardItemGO.h"
#include "ui/animation/SpineUtils.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"

namespace {
std::string Held(const std::string& item) { return std::to_string(Data<ItemPlayerData>().GetItemAmount(item)); }

// As the server has told it last; nothing of it before.
template <class Record>
Record RecordOf(const std::map<int, Record>& records, int id) {
    // Without an entry the caller gets a default record, so no view has to test for null before
    // the first answer. The record is returned by value, since that default lives only in this
    // function.
    const auto found = records.find(id);
    return found == records.end() ? Record() : found->second;
}
}  // namespace

// --- runs of levels ---

const LevelActivityData& ActivityLevel_1::Row() const { return Table<ActivityLoader>().allLevelActivityDataDic.at(Content<ActivityType_21>().levelActivityID); }

void ActivityLevel_1::_InitData() {
    OnTap("GoBtn", [this] { OnClickGoBtn(); });
    OnTap("EnergyBar", [this] { OnClickEnergyBarBtn(); });
    OnTap("BtnRwd", [this] { SceneManager::GetInstance().PushUIPanel("Activity/ActivityLevel/ActivityLevelLineRwdMenu", {Row().levelActivityID}); });
}
void ActivityLevel_1::_UpdateText() {
    Need<Text>("EnergyBar/NowNum").SetText(Held(Row().energyItemID));
    Need<Text>("EnergyBar/MaxNum").SetText("/" + std::to_string(Row().maxEnergy));
}
void ActivityLevel_1::_UpdateInfo() {
    const ActivityLevelServerData state = RecordOf(Data<ActivityExtendPlayerData>().allLevelServerData, Row().levelActivityID);
    Need<Text>("BtnRwd/Score").SetText(std::to_string(state.score));
    // The index of the next reward to claim, past the end once all are taken. It is tested against
    // the size first, so the list is not read beyond its end; with index 1 and that reward at 50
    // points, a score of 50 lights the dot and 49 does not.
    const auto waiting = static_cast<std::size_t>(state.curRewardIndex);
    Need("BtnRwd/RD").SetActive(waiting < Row().allLineRwdList.size() && state.score >= Row().allLineRwdList[waiting].score);
    Need<LevelTeam>("Team").UpdateCatSpine();
}
void ActivityLevel_1::OnClickGoBtn() {
    if (Data<ItemPlayerData>().GetItemAmount(Row().energyItemID) < 1) return SceneManager::ShowCommonLineTip("入场道具不足！无法进入");
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_LevelActivityUICollectGrid, {Row().levelActivityID});
}
void ActivityLevel_1::OnClickEnergyBarBtn() {
    // With a limit of 5 and 5 conversions made, the tap ends here, before the purchase window
    // opens.
    if (RecordOf(Data<ActivityExtendPlayerData>().allLevelServerData, Row().levelActivityID).conversionCount >= Row().conversionLimit)
        return SceneManager::ShowCommonLineTip("剩余兑换次数不足!");
    const auto buy = [this](int count) {
        // The number passed is how many conversions to ask for. The answer belongs to the host's
        // showing, and the captured work lasts as long as the callback, so the centre stays busy
        // through the refresh.
        Data<ActivityExtendPlayerData>().ReqConversionItemData(Row().levelActivityID, count, {Host().Showing(), [this, work = Host().Menu().Work()](const Json&) { UpdateInfo(); }});
    };
    PopUp<CommonBuyItem>().ShowMultiBuy({Row().conversionRwds.front(), Row().conversionCost}, 1, Host().Showing(), {.onBuySuccess = buy});
}

void ActivityLevelLineRwdMenu::InitData() { OnTap("Content/SpecialRwd", [this] { TapSpecial(); }); }
void ActivityLevelLineRwdMenu::DoOnEntering(const Args& args) {
    const auto& rows = Table<ActivityLoader>().allLevelActivityDataDic;
    const auto found = rows.find(Arg<int>(args, 0).value_or(0));
    // row_ has to be set before UpdateInfo, which reads it without a test, so an unknown id closes
    // the menu here.
    if (found == rows.end()) return DoExit();
    row_ = &found->second;
    UpdateInfo();
    // Tied to Showing(), the timer does not outlast the menu's view. A template without a star is
    // allowed, hence Find and the test.
    TimeUtils::GetInstance().AddInterval(Showing(), [this](int) {
        if (auto* star = Find<SkeletonGraphic>("Content/SpecialRwd/StarSpine")) star->Play(0, "Star_Play" + std::to_string(Random::Range(1, 3)), false);
    }, {.time = 8, .delay = -1});
}
void ActivityLevelLineRwdMenu::UpdateInfo() {
    const ActivityLevelServerData state = RecordOf(Data<ActivityExtendPlayerData>().allLevelServerData, row_->levelActivityID);
    Need<Text>("Content/Score/Num").SetText(std::to_string(state.score));
    Need<ScoreLineList>("Content/RwdList").Show(row_->allLineRwdList, state.score, state.curRewardIndex, [this] {
        Data<ActivityExtendPlayerData>().ReqGetNowRwdData(row_->levelActivityID, {Showing(), [this, work = Work()](const Json&) { UpdateInfo(); }});
    });
    SetSpecialRwd(state.curRewardIndex);
}

// The next special one, or the last of them when all are taken; a line without any shows its last reward.
void ActivityLevelLineRwdMenu::SetSpecialRwd(int taken) {
    // With special rewards at 1 and 4 and 2 taken, the loop passes 1 as claimed and stops at 4,
    // still to come. With 5 taken it ends on 4 with hasAll true. The line must not be empty,
    // because its last reward is the starting value.
    const LevelLineRwdData* shown = &row_->allLineRwdList.back();
    bool hasAll = false;
    for (int i = 0; i < static_cast<int>(row_->allLineRwdList.size()); ++i) {
        const LevelLineRwdData& reward = row_->allLineRwdList[i];
        if (!reward.specialRwd) continue;
        shown = &reward;
        hasAll = i < taken;
        if (!hasAll) break;
    }
    // Only a reward still to come is passed through Fitting for the player; a claimed one is shown
    // as the table has it. TapSpecial reads the same list later.
    special_ = hasAll ? shown->rwdList : Fitting(shown->rwdList, Holder::Player());
    GameObject& place = Need("Content/SpecialRwd");
    // The first item decides between figure and icon: the cast gives null for what is not a
    // CatDecoItem.
    const auto* dress = dynamic_cast<const CatDecoItem*>(special_.front().GetRwdItem());
    place.Need("AllDoneNode").SetActive(hasAll);
    place.Need("StarSpine").SetActive(!hasAll);
    place.Need("ItemIcon").SetActive(!dress);
    place.Need("ItemSpine").SetActive(dress != nullptr);
    const RewardLook look = special_.front().GetLook();
    place.Need<Text>("ItemName").SetText(look.name);
    place.Need<Image>("ItemIcon").SetSprite(look.icon);
    if (!dress) return;
    auto& figure = place.Need<SkeletonGraphic>("ItemSpine");
    CommonUtils::SetCatSpine(figure, dress->catId, false);
    figure.Play(0, "Idle_1", true);
    std::vector<int> clothes;
    // All the clothes are put on the first item's cat together, and anything else in the list is
    // passed over.
    for (const RewardItem& piece : special_)
        if (const auto* item = dynamic_cast<const CatDecoItem*>(piece.GetRwdItem())) clothes.push_back(item->id);
    Data<PlayerCatsData>().CatDress(figure, dress->catId, clothes);
}
void ActivityLevelLineRwdMenu::TapSpecial() const {
    const RewardItem& reward = special_.front();
    if (!dynamic_cast<const CatDecoItem*>(reward.GetRwdItem())) return ShowWhatItIs(reward);
    // The first set that contains the piece is named; if none does, the tap has no effect.
    for (const auto& [id, suit] : Table<CatDressLoader>().id2DecoSetDic)
        if (std::ranges::count(suit.rwd, reward.rewardItemID, &RewardItem::rewardItemID)) return SceneManager::ShowCommonLineTip("奖励为整套" + suit.name + "装扮！");
}

// --- a thing that levels bring ---

const SpecialLineActivityData& ActivitySpecialLineType_0::Row() const { return Table<ActivityLoader>().allSpecialLineActivityDataDic.at(Content<ActivityType_26>().specialLineActivityID); }

void ActivitySpecialLineType_0::_InitData() {
    OnTap("GoBtn", [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_MinesLevel, {"11@"}); });
    OnTap("ConverBtn", [this] { SceneManager::GetInstance().PushUIPanel("Activity/ActivitySpecialLine/ActivitySpecialLineConvertMenu", {Row().specialLineActivityID}); });
    OnTap("GetCatBtn", [this] {
        // The lock is tested first, so a player without the lottery gets a tip instead of the
        // panel.
        if (storyHooks.isLocked(UIConstant::UI_Menu_CatsLottery)) return SceneManager::ShowCommonLineTip(TextConst::Tip_FuncLock_CatLottery);
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatsLottery, {Row().jumpCollectCatID});
    });
    const RewardLook look = RewardItem(RewardType::Item, Row().scoreItemID, 1).GetLook();
    for (const char* icon : {"ConverItemNum/Icon", "ScoreTip/Icon"}) Need<Image>(icon).SetSprite(look.icon);
    Need<Text>("ConverItemNum/Word").SetText("持有" + look.name);
    Need<Text>("ScoreTip/Word").SetText("累计获得" + look.name);
}
void ActivitySpecialLineType_0::_UpdateText() {
    // Two different counts: what the player holds now, from the items, and the score, from the
    // server record. A score of 120 on a line ending at 500 reads 120/500.
    const int score = RecordOf(Data<ActivityExtendPlayerData>().allSpecialLineServerData, Row().specialLineActivityID).curRewardScore;
    Need<Text>("ConverItemNum/Num").SetText(Held(Row().scoreItemID));
    Need<Text>("ScoreTip/Num").SetText(std::to_string(score) + "/" + std::to_string(Row().allLineRwdList.back().score));
}
void ActivitySpecialLineType_0::_UpdateInfo() {
    const ActivitySpcialLineServerData state = RecordOf(Data<ActivityExtendPlayerData>().allSpecialLineServerData, Row().specialLineActivityID);
    Need<LevelTeam>("Team").UpdateCatSpine();
    // The closure claims the next reward, and its answer refreshes the whole view, team included.
    Need<ScoreLineList>("RwdListMenu").Show(Row().allLineRwdList, state.curRewardScore, state.curRewardIndex, [this] {
        Data<ActivityExtendPlayerData>().GetNowSpecialLineRwdData(Row().specialLineActivityID, {Host().Showing(), [this, work = Host().Menu().Work()](const Json&) { UpdateInfo(); }});
    });
}

/*
 * Shows the daily levels as a row of weekday tabs with the chosen day's card and a stall of its
 * finds. InitData comes first, as it builds the tabs and keeps the menu. UpdateAllInfo refreshes
 * the rest and picks today; ChooseDay puts that day's level into the menu's
 * nowSelectCollectGameLevel, and RefreshInfo takes it from there. The choice thus lives in the
 * menu, whose Go pays for it.
 */
#include "game/collect/map/MinesActivityContent.h"

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/TextTools.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Template.h"
#include "game/activity/ActivityLoader.h"
#include "game/collect/map/LevelCard.h"
#include "game/collect/map/MinesLevelMenu.h"
#include "game/items/ItemPictures.h"
#include "game/items/RewardItem.h"
#include "net/GameHttpManager.h"

namespace {
constexpr int days = 7;
constexpr std::size_t goods = 4;  // lie on the counter
const std::string weekdays[] = {"周一", "周二", "周三", "周四", "周五", "周六", "周日"};
// Days count from 1 for Monday, so day 7 reads the last entry; 0 would lie outside.
const std::string& NameOf(int day) { return weekdays[day - 1]; }
}  // namespace

void MinesActivityContent::InitData(MinesLevelMenu& menu) {
    menu_ = &menu;
    Need<Button>("LevelInfo/GoBtn").OnClick(this, [this] { menu_->Go(Need("LevelInfo/GoBtn")); });
    // All seven tabs are made once and kept; UpdateAllInfo hides those for which the week's table
    // has no level.
    for (int day = 1; day <= days; ++day) {
        GameObject& tab = *Templates::Instantiate("Mines/Day", &Need("PageInfo"));
        tab.Need<Text>("Title").SetText(NameOf(day) + "关卡");
        tab.Need<Button>().OnClick(this, [this, day] { ChooseDay(day); });
        tabs_[day] = &tab;
    }
}

void MinesActivityContent::UpdateAllInfo() {
    const auto* page = MinesLevelMenu::Tables().GetCurActivityCollectSettingData();
    if (page) Need<Image>("BackBG").SetSprite(ResManager::GetSprite(ResType::MinesLevelDailyBG, page->bgResID));
    const auto& week = MinesLevelMenu::Tables().GetWeekLevelDataDic();
    for (const auto& [day, tab] : tabs_) tab->SetActive(week.contains(day));
    ShowCollection();
    // Each refresh returns to today, whatever tab was chosen, so after midnight the new day's
    // level is selected.
    ChooseDay(DateUtils::GetWeekDayNowToInt());
}

// Some weeks belong to an activity: what is found in them goes to its shop, for as long as that stands.
void MinesActivityContent::ShowCollection() {
    const auto& activities = Table<ActivityLoader>();
    // Each step asks only if the one before found something. A shop therefore means that the
    // activity is there too, and the last line may use it.
    const ActivityData* activity = activities.GetActivityData(MinesLevelMenu::Tables().GetActivityCollectSettingActivityID(), ActivityGroupTypeEnum::Normal);
    const auto* content = activity ? activity->Content<ActivityType_5>() : nullptr;
    const ConvertActivityData* shop = content ? activities.GetConvertActivityData(content->activityID) : nullptr;
    Need("TimeTip").SetActive(shop);
    if (!shop) return;
    const RewardItem found(RewardType::Item, shop->GetActivityConvertItemID(), 1);
    found.SetRwdItemSprite(Need<Image>("TimeTip/Icon"), false);
    // An activity without an end time, that is 0, only says that collecting goes on; otherwise the
    // time from now to the end is added.
    Need<Text>("TimeTip/Word").SetText(found.GetLook().name + (activity->activityEndTime ? "收集剩余 " + MyStringUtil::TimeSpanToString(activity->activityEndTime - DateUtils::GetNowTimeUnix()) : "收集中"));
}

void MinesActivityContent::ChooseDay(int day) {
    const auto& week = MinesLevelMenu::Tables().GetWeekLevelDataDic();
    for (const auto& [number, tab] : tabs_) tab->Need<Image>().SetSprite(ResManager::GetSprite(ResType::MinesLevel, number == day ? "DL_DateBG_2" : "DL_DateBG_1"));
    const auto level = week.find(day);
    Need("LevelInfo").SetActive(level != week.end());
    // The menu's choice stays as it was, and with LevelInfo hidden there is no button to go there.
    if (level == week.end()) return;                     // nothing that day
    // Must come before RefreshInfo, which asks the menu for the level and uses it without a check.
    menu_->nowSelectCollectGameLevel = level->second->collectGameLevel;
    Need<LevelCard>("LevelInfo/Card").Show(*level->second, false);
    RefreshInfo(day);
}

void MinesActivityContent::RefreshInfo(int day) {
    const BaseCollectLevelData& level = *menu_->LevelData();
    const int left = MinesLevelMenu::Progress().leftActivityCount;
    const bool isToday = day == DateUtils::GetWeekDayNowToInt(), canGo = (isToday && left > 0) || GameHttpManager::GetInstance().IsCrabOpen();  // testers play any day
    // Another day's notice comes before the used-up one, so on other days the count isn't
    // mentioned.
    Need<Text>("LevelInfo/Tip").SetText(!isToday ? "店铺打烊，改天再来吧" : left < 1 ? "今天的挑战次数用完啦" : "今日剩余挑战次数: " + std::to_string(left) + "次");
    Need<Text>("Stall/Caption/Word").SetText(NameOf(day) + "挑战奖励");
    Need("LevelInfo/GoBtn").SetActive(canGo);
    Need("LevelInfo/CantGoBtn").SetActive(!canGo);
    Need<Text>("LevelInfo/GoBtn/CostItemNum").SetText(std::to_string(level.priceItemNum));
    Need<Image>("LevelInfo/GoBtn/CostItemIcon").SetSprite(ItemPictures::GetAdvBonusSpriteById(level.priceItemID));
    // Monday to Thursday play Play_1, Friday and Saturday Play_2, Sunday Play_3: day 6 isn't below
    // 5 but below 7.
    const std::string sign = day < 5 ? "Play_1" : day < 7 ? "Play_2" : "Play_3";
    const std::vector<RewardItem> finds = LevelCard::FindsOf(level);
    // With two finds, goods 0 and 1 are shown and 2 and 3 hidden; from a fifth find on there is no
    // place on the counter.
    for (std::size_t i = 0; i < goods; ++i) {
        auto& good = Need<Image>("Stall/Good_" + std::to_string(i));
        good.Object().SetActive(i < finds.size());
        if (i < finds.size()) LevelCard::ShowFind(good, finds[i]);
    }
    auto& figure = Need<SkeletonGraphic>("Stall/DailyLevelSpine");
    // The start plays once, and the queued idle follows it in a loop.
    figure.Play(0, sign + "_Start", false);
    figure.Queue(0, sign + "_Idle", true);
}

/*
 * Runs one tab of the activity centre: its title, its look when chosen, its red dot and the tap
 * that opens its page. The menu calls InitData once, then gives the tab a row with DoInitInfo or
 * takes it away with DoHide, so one tab can serve several activities in turn. UpdateInfo and the
 * tap read the current row and need one to be set.
 */
#include "core/GameManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/activity/pages/AchievementPage.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "ui/widgets/UITools.h"

void ActivityBtn::InitData(ActivityMenu& menu) {
    activityMenu = &menu;
    // The row is read at the tap, not now, so a tab that was given another activity opens the
    // right one.
    Need<Button>("").OnClick(this, [this] { activityMenu->TryOpenActivityByActivityID(activityData->activityID, false); });
}
void ActivityBtn::DoInitInfo(const ActivityData& row) {
    activityData = &row;
    Object().name = "Tab_" + row.activityID;
    Need<Text>("Title").SetText(row.title);
    SetActive(true);
    UpdateInfo();
}
void ActivityBtn::DoHide() {
    activityData = nullptr;
    SetActive(false);
}
bool ActivityBtn::IsRD() const { return Need("RD").ActiveSelf(); }

void ActivityBtn::UpdateInfo() {
    const bool isOn = activityMenu->Selected() == activityData->activityID;
    CommonUtils::SetSprite(Need<Image>("BG"), ResType::ActivityPack, isOn ? "TabBar_Button_2" : "TabBar_Button_1");
    auto& title = Need<Text>("Title");
    title.color = isOn ? Color::Hex(0xfff8e8) : Color::Hex(0x5b3a29);
    title.outline = Color::Hex(0x7a3f22).WithAlpha(isOn ? 1 : 0);
    auto& table = Table<ActivityLoader>();
    // Read before the activity is marked as seen, because the next line may change the answer.
    const bool isUnread = table.CheckNeedShowUnreadRD(*activityData);
    if (isOn && isUnread) table.AddNewRD(activityData->activityID);  // seen now
    // Being new lights the dot only on a tab that is not chosen; news lights it on either.
    Need("RD").SetActive((isUnread && !isOn) || HasNews());
}

// What can be taken there.
bool ActivityBtn::HasNews() const {
    const auto& messages = MessageManager::GetInstance();
    switch (static_cast<int>(activityData->activityType)) {
        // Kinds of activity that work out their news from their own data; the others below ask the
        // messages, the bag or the page.
        case 1: case 5: case 7: case 23: return activityData->CheckSpecialRD();
        case 8: return messages.CheckRedDotMessageType("RD_21");
        case 9: return messages.CheckRedDotMessageType("RD_22") || messages.CheckRedDotMessageType("RD_23");
        case 10: case 11: return messages.CheckRedDotMessageKey(RD_24(activityData->activityID));
        case 17: {                               // the player can vote
            const VoteActivityData& vote = Table<ActivityLoader>().allVoteActicityDataDic.at(activityData->Content<ActivityType_17>()->voteActivityID);
            // Two conditions: the vote still runs, and the bag holds at least one of the first
            // item that counts for it.
            return vote.CheckVoteOpen() && Data<ItemPlayerData>().GetItemAmount(vote.GetCostItemID()) > 0;
        }
        case 20: case 29: return messages.CheckRedDotMessageKey(RD_31("456"));
        case 27: return ActivityPageType_27::ShowRd();
        default: return false;
    }
}

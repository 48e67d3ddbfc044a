/*
 * Turns the "content" of an activity row into an object of its type's own struct and answers for
 * the page what the button does and whether something is waiting there. Make picks the struct by
 * type. The base stores the content as job before the fields of the derived struct are set, which
 * is why the constructors can read from job. Type 3 sends the player elsewhere by its button key,
 * after a check of the lock. Types 5 and 7 ask the player's activity data, so their answers change
 * while the table data stays as read.
 */
#include "game/activity/ActivityTypeData.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "engine/Device.h"
#include "game/activity/ActivityLoader.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/RewardItem.h"
#include "game/services/OthersPlayerData.h"
#include "lib/Log.h"
#include "sdk/GameSDKManager.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
// The object is handed on as a pointer to the base, so the virtual destructor there is needed to
// delete it rightly.
template <class T>
std::unique_ptr<BaseActivityTypeData> As(const Json& content) { return std::make_unique<T>(content); }
}  // namespace

std::unique_ptr<BaseActivityTypeData> BaseActivityTypeData::Make(ActivityTypeEnum type, const Json& content) {
    using enum ActivityTypeEnum;
    // Content that is not an object gives null, as do the types listed below, so a caller has to
    // test the result before using it.
    if (!content.isObject()) return nullptr;
    switch (type) {
        case Type_1: case Type_2: case Type_4: case Type_8: case Type_9: case Type_10: case Type_11: return nullptr;
        case Type_3: return As<ActivityType_3>(content);
        case Type_5: return As<ActivityType_5>(content);
        case Type_7: return As<ActivityType_7>(content);
        case Type_12: return As<ActivityType_12>(content);
        case Type_16: return As<ActivityType_16>(content);
        case Type_17: return As<ActivityType_17>(content);
        case Type_18: return As<ActivityType_18>(content);
        case Type_21: return As<ActivityType_21>(content);
        case Type_22: return As<ActivityType_22>(content);
        case Type_25: return As<ActivityType_25>(content);
        case Type_26: return As<ActivityType_26>(content);
        case Type_30: return As<ActivityType_30>(content);
        // A type without a struct of its own, such as Type_6 or Type_20, still gets a base object:
        // job can be read, the button does nothing and CheckSpecialRD is false.
        default: return As<BaseActivityTypeData>(content);
    }
}

// --- a way to somewhere else ---

namespace {
constexpr float reviewTime = 0.5f;               // the store opens first

// Null means that the key leads to no menu. OnClickBtn_0 relies on this to go on to keys such as
// "2_1" or "6_1".
const char* MenuOf(const std::string& key) {
    static const std::map<std::string, const char*> menus{
        {"1_1", UIConstant::UI_Menu_MinesLevel}, {"1_2", UIConstant::UI_Menu_CatsLottery}, {"1_3", UIConstant::UI_Menu_NewStore},
        {"1_4", UIConstant::UI_Menu_NewIndoor}, {"1_5", UIConstant::UI_Menu_Farm}, {"1_6", UIConstant::UI_Menu_Kitchen}, {"1_7", UIConstant::UI_Menu_Hotel},
        {"1_8", UIConstant::UI_Menu_Collection}, {"1_9", "FurnitureStoreMenu/NewFurnitureStoreMenu"}, {"1_10", UIConstant::UI_Menu_EggMenu},
        {"1_11", UIConstant::UI_Menu_ClipArt}, {"1_12", UIConstant::UI_Menu_HotelDiy}};
    const auto found = menus.find(key);
    return found == menus.end() ? nullptr : found->second;
}

void GoTo(const std::string& menu, const Args& args) {
    // On this way args is dropped, since nothing is opened anew.
    if (menu == UIConstant::UI_Menu_Hotel) SceneManager::GetInstance().PopUntilPanel(menu, false);  // it stands below all others
    else SceneManager::GetInstance().OpenAnew(menu, args);
}

void ShowReviewPage() {
    const std::string page = GameSDKManager::GetDownloadUrl();
    if (page.empty()) return SDKManager::GetInstance().Review();
    // A page alone is not enough: on a channel that is not listed here the SDK's own review is
    // used, even if there is a download URL.
    switch (GameSDKManager::curSDKChannel) {
        case SDKChannel::Android_Taptap: case SDKChannel::Android_Tencent: case SDKChannel::Android_HYKB: case SDKChannel::Android_Huawei:
        case SDKChannel::Android_OPPO: case SDKChannel::Android_Vivo: case SDKChannel::Android_233: Device::OpenUrl(page); break;
        default: SDKManager::GetInstance().Review();
    }
}
// The reward request follows the delay and not a result of the review page, as ShowReviewPage
// hands none back.
void Review() {
    ShowReviewPage();
    auto& others = Data<OthersPlayerData>();
    const auto take = [&others] {
        // Tested when the delay is over, not at the click, so a reward that was taken meanwhile is
        // not asked for again.
        if (others.isGetReviewRwd) return;
        others.ReqChangeReviewRwdState(&others, [](const Json& reply) {
            const std::vector<RewardItem> rewards = RewardItemConfig::GetRwdList(reply["rewardList"]);
            // A reply without rewards still shows something: the fixed item "1#1_1#10" takes the
            // place of the empty list.
            PopUp<CommonShowRewardMenu>().DoShowAni(rewards.empty() ? std::vector{RewardItem("1#1_1#10")} : rewards);
        });
    };
    TimeUtils::GetInstance().AddOnceInterval(&others, take, reviewTime, {.isIgnoreTimeScale = true});
}
}  // namespace

ActivityType_3::ActivityType_3(const Json& content)
    : BaseActivityTypeData(content), btnKey(readString(job, "btnKey")), btnText(readString(job, "btnText")), btnTypeIndex(readString(job, "btnTypeIndex")),
      btnSubData(readString(job, "btnSubData")) {}

// Tells whether the button may be used; OnClickBtn_0 asks this before anything else.
bool ActivityType_3::CheckBtnUnLockState() const {
    if (const std::size_t mark = btnSubData.find('@'); btnKey == "1_1" && mark != std::string::npos) {  // levels: "11@", or one of them: "1@3_5"
        // The '@' becomes '_' in a copy, as btnSubData goes unchanged to the menu later. "1@3_5"
        // turns into "1_3_5" and that level must be unlocked; "11@" turns into "11_", which names
        // no single level, so the story lock alone decides.
        std::string level = btnSubData;
        level[mark] = '_';
        return !storyHooks.isLocked(UIConstant::Func_GoActivity) &&
               (level.ends_with('_') || Data<CollectGamePlayerData>().CheckLevelUnlock(CollectGameLevel(level)));
    }
    // A key that is not in this list counts as unlocked, such as "1_10", "2_1" or a "1_1" without
    // '@'. Each key here must also stand in the table of MenuOf, or isLocked would be handed null.
    const std::string guarded[] = {"1_2", "1_3", "1_4", "1_5", "1_6", "1_7", "1_8", "1_9"};
    return std::ranges::find(guarded, btnKey) == std::end(guarded) || !storyHooks.isLocked(MenuOf(btnKey));
}
std::string ActivityType_3::GetBtnLockTip() const { return btnKey == "1_2" ? TextConst::Tip_FuncLock_CatLottery : TextConst::Tip_FuncLock; }

void ActivityType_3::OnClickBtn_0() const {
    // The lock comes first, so a locked button shows its tip and goes nowhere.
    if (!CheckBtnUnLockState()) return SceneManager::ShowCommonLineTip(GetBtnLockTip());
    // Menu keys are done here, so the tests below see just the others. The sub data goes along if
    // it has an '@': "1_1" with "11@" opens the levels with "11@" as the argument.
    if (const char* menu = MenuOf(btnKey)) return GoTo(menu, btnSubData.find('@') == std::string::npos ? Args{} : Args{btnSubData});
    if (btnKey == "2_1") return SDKManager::GetInstance().Forum();
    if (btnKey == "4_1") return GameSDKManager::GoQQSupport();
    if (btnKey == "5_1") return GameSDKManager::GoQQGroup();
    if (btnKey == "6_1") return Review();
    if (btnKey != "3_1") return Log::Warning("无法解析的活动按钮跳转配置");
    if (btnSubData.starts_with("https://")) Device::OpenUrl(btnSubData);
}

// --- the others ---

ActivityType_5::ActivityType_5(const Json& content)
    : BaseActivityTypeData(content), activityID(readString(job, "activityID")), dailyRwdList(MyJsonUtils::ReadRewardItemList(job, "dailyRwd")),
      openGoBtn(readInt(job, "openGoBtn", 1) == 1), levelOpenStartTime(ActivityTime::Read(job, "levelOpenStartTime")),
      levelOpenEndTime(ActivityTime::Read(job, "levelOpenEndTime")) {}
bool ActivityType_5::CheckLevelOpen() const { return ActivityTime::IsBetween(levelOpenStartTime, levelOpenEndTime); }
bool ActivityType_5::CheckSpecialRD() const {
    // Without gifts the answer is false before the player's data is looked at, so the warning
    // below is not logged for a shop that has none.
    if (dailyRwdList.empty()) return false;
    const ActivityServerData* state = Data<ActivityPlayerData>().GetActivityServerData(activityID);
    if (!state) Log::Warning("正在读取不存在的活动 ! id:" + activityID);
    // A missing state gives false after the warning; otherwise the gift counts as waiting while
    // getDailyRwdState is 0.
    return state && state->getDailyRwdState == 0;
}

ActivityType_7::ActivityType_7(const Json& content) : BaseActivityTypeData(content), activityID(readString(job, "activityID")) {}
// Unlike in type 5, a missing state is simply false here, without a warning.
bool ActivityType_7::CheckSpecialRD() const {
    const SignInActivityServerData* state = Data<ActivityPlayerData>().GetSignInActivityServerData(activityID);
    return state && state->CanSign();
}

ActivityType_12::ActivityType_12(const Json& content)
    : BaseActivityTypeData(content), activityKeepDays(readInt(job, "activityKeepDays")), offlineDays(readInt(job, "offlineDays")) {}
// The key in the table is "miniGameID", although the field is called miniGameActivityID.
ActivityType_16::ActivityType_16(const Json& content)
    : BaseActivityTypeData(content), miniGameActivityID(readInt(job, "miniGameID")), activityMiniGameEnum(MyJsonUtils::ReadEnum<ActivityMiniGameEnum>(job, "miniGameType")) {}
ActivityType_17::ActivityType_17(const Json& content)
    : BaseActivityTypeData(content), voteActivityID(readInt(job, "voteActivityID")), voteActivityType(readInt(job, "voteActivityType")) {}
ActivityType_18::ActivityType_18(const Json& content)
    : BaseActivityTypeData(content), turntableActivityID(readInt(job, "turntableActivityID")), turntableActivityType(readInt(job, "turntableActivityType")) {}
ActivityType_21::ActivityType_21(const Json& content)
    : BaseActivityTypeData(content), levelActivityID(readInt(job, "levelActivityID")), levelActivityType(readInt(job, "levelActivityType")) {}
ActivityType_22::ActivityType_22(const Json& content) : BaseActivityTypeData(content), activityID(readInt(job, "activityID")) {}
ActivityType_25::ActivityType_25(const Json& content)
    : BaseActivityTypeData(content), rewardPoolID(readInt(job, "rewardPoolID")), activityModel(readInt(job, "activityModel")) {}
ActivityType_26::ActivityType_26(const Json& content)
    : BaseActivityTypeData(content), specialLineActivityID(readInt(job, "specialLineActivityID")), specialLineActivityType(readInt(job, "specialLineActivityType")) {}

ActivityType_30::ActivityType_30(const Json& content) : BaseActivityTypeData(content), rewardPoolID(readInt(job, "rewardPoolID")) {
    constexpr std::string_view pool = "questPool_";
    constexpr int firstKind = 6;
    // The number after the prefix is moved up by firstKind: "questPool_0" fills catList[6] and
    // "questPool_2" fills catList[8]. Other keys of the content, such as "rewardPoolID", are
    // passed over.
    for (const auto& [key, cats] : job.members())
        if (key.starts_with(pool)) catList[MyJsonUtils::ParseInt(key.substr(pool.size())) + firstKind] = MyJsonUtils::ReadIntList(job, key);
}

/*
 * Fills the reward lists of four activity pages from the player's data. A page's Tiers() turns its
 * table and progress into tiers with a state; UpdateAllRewardInfo draws a row for each and wires
 * its tap, and a tap on an Open row goes to the page's Claim(), whose reply redraws the list.
 * Tiers() is asked again at each refresh, so the player data has to be up to date before a redraw.
 * The sign-in page has no Open rows and collects through its own button.
 */
#include "game/activity/pages/RewardListPages.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/items/Fitting.h"
#include "game/items/Item.h"
#include "game/sharing/ShareUtils.h"
#include "game/social/SocialPlayerData.h"
#include "game/store/RewardCells.h"
#include "game/store/StoreLoader.h"
#include "game/store/StorePlayerData.h"
#include "sdk/GameSDKManager.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/UITools.h"

using State = ActivityRewardItem::State;

// The numbers of State do double duty: they index the title colours, the digits of "321" and the
// tips. Taken (0) gives AT_Button_3, Open (1) AT_Button_2 and Later (2) AT_Button_1, so a
// reordered enum would mix up the looks.
void ActivityRewardItem::SetData(const Tier& tier) {
    constexpr Color titles[] = {Color::Hex(0x7d5a42), Color::Hex(0xfff8e8), Color::Hex(0x5b3a29)};
    const int state = static_cast<int>(tier.state);
    CommonUtils::SetSprite(Need<Image>("BG"), ResType::ActivityPack, std::string("AT_Button_") + "321"[state]);
    auto& name = Need<Text>("Name");
    name.SetText(tier.name);
    name.color = titles[state];
    name.outline = Color::Hex(0x7a3f22).WithAlpha(tier.state == State::Open ? 1 : 0);
    ShowRewards(Need("Rewards"), tier.rewards);
    Need("Rewards").GetOrAdd<CanvasGroup>().blocksRays = tier.state != State::Open;  // then the whole row takes them
    std::string names;
    for (const RewardItem& reward : tier.rewards) names += (names.empty() ? "" : "、") + reward.GetLook().name;
    Need<Text>("ItemName").SetText(names);
    for (int i = 0; i < 3; ++i)
        if (GameObject* tip = Find("RwdTip_" + std::to_string(i))) tip->SetActive(i == state);
    // Must come after the loop above, since it may switch RwdTip_0 off again for a taken reward.
    ShowWay(tier);
}
// What has been taken can be put to use: furniture in a room, a frame or a title on the player's profile.
void ActivityRewardItem::ShowWay(const Tier& tier) const {
    GameObject *furniture = Find("GoFurnitureBtn"), *avatar = Find("GoAvatarBtn");
    if (!furniture || !avatar) return;
    const Item* item = tier.state == State::Taken && !tier.rewards.empty() ? tier.rewards.front().GetRwdItem() : nullptr;
    const ItemType type = item ? item->itemType : ItemType{};
    furniture->SetActive(type == ItemType::Furniture);
    avatar->SetActive((type == ItemType::AvatarFrame || type == ItemType::PlayerTitle) && SceneManager::HasMenu("SetPlayerIconMenu"));
    // The plain tip gives way when one of the two buttons shows, so a taken row has either a way
    // on or the tip.
    Need("RwdTip_0").SetActive(tier.state == State::Taken && !furniture->ActiveSelf() && !avatar->ActiveSelf());
}

// Rows are reused: missing ones are cloned from rwdItem, surplus ones are only hidden. With 5 rows
// and 3 tiers, rows 3 and 4 go dark, and a later list of 5 finds them again.
void RewardListPage::UpdateAllRewardInfo() {
    std::vector<ActivityRewardItem::Tier> tiers = Tiers();
    for (ActivityRewardItem::Tier& tier : tiers)
        if (tier.state != State::Taken) tier.rewards = Fitting(tier.rewards, Holder::Player());  // as they will come
    GameObject& list = *Need<ScrollView>("ItemList/ItemView").content;
    std::vector<GameObject*> rows = list.Children();
    while (rows.size() < tiers.size()) rows.push_back(&GameObject::Clone(Need("rwdItem"), &list));
    for (std::size_t i = 0; i < rows.size(); ++i) {
        rows[i]->SetActive(i < tiers.size());
        if (i >= tiers.size()) continue;
        rows[i]->name = std::to_string(i);
        rows[i]->Need<ActivityRewardItem>().SetData(tiers[i]);
        // The closure has its own copy of the tier, because tiers is gone once this method
        // returns; the tap therefore acts on the state drawn last. Claim() isn't told which row
        // was tapped.
        rows[i]->Need<Button>().OnClick(this, [this, tier = tiers[i]] {
            if (tier.state == State::Open) Claim();
            else if (!tier.rewards.empty()) tier.rewards.front().OnClick();
        });
    }
}

namespace {
// Taken is tested first, since a tier already taken can pass the test for Open too. With taken 2
// and reached 5, tier 2 is Taken, tier 3 needing 5 is Open and tier 4 needing 10 is Later.
State StateOf(const RewardTier& tier, int taken, int reached) {
    return taken >= tier.index ? State::Taken : reached >= tier.need ? State::Open : State::Later;
}
}  // namespace

// --- friends ---

void ActivityPageType_1::_InitData() {
    OnTap("Btn", [] { PopUp<SharePageMenu>().ReqShare({"4", "邀请分享", "快来跟我一起撸猫开旅馆吧！~", ""}); });
    Need("Btn").SetActive(!GameSDKManager::IsHWChannel(GameSDKManager::curSDKChannel));
    OnTap("EnterFriendCode/DoneBtn", [this] { EnterCode(); });
}
void ActivityPageType_1::_DoShow() {
    // The listener goes in before the request, so that a change brought by the reply finds it
    // waiting.
    Data<SocialPlayerData>().onChanged.Add(Showing(), [this] {
        _UpdateInfo();
        UpdateTab();
    });
    Data<SocialPlayerData>().Req_InvitationCountData();
}
std::vector<ActivityRewardItem::Tier> ActivityPageType_1::Tiers() const {
    const auto& friends = Data<SocialPlayerData>();
    std::vector<ActivityRewardItem::Tier> tiers;
    for (const RewardTier& tier : Table<StoreLoader>().GetLocalSocialRwdData())
        tiers.push_back({tier.name, tier.rewardList, StateOf(tier, friends.invitationRwdIndex, friends.invitationCount)});
    return tiers;
}
void ActivityPageType_1::_UpdateInfo() {
    const auto& friends = Data<SocialPlayerData>();
    Need("EnterFriendCode").SetActive(!friends.hadSetInvitationCode);
    Need("HadEnterCode").SetActive(friends.hadSetInvitationCode);
    UpdateAllRewardInfo();
    Need<Text>("Tip").SetText("已邀请好友: " + std::to_string(friends.invitationCount) + "名");
    Need<Text>("MyCode").SetText("我的邀请码: " + SocialPlayerData::MyInvitationCode());
}
void ActivityPageType_1::Claim() {
    Data<SocialPlayerData>().Req_GetInvitationRwd({Showing(), [this, work = Work()] {
        UpdateAllRewardInfo();
        UpdateTab();
    }});
}
void ActivityPageType_1::EnterCode() {
    Data<SocialPlayerData>().Req_SetInvitation(Need<InputField>("EnterFriendCode/InputField").GetText(), {Showing(), [this, work = Work()] { UpdateInfo(); }});
}

// --- money ---

void ActivityPageType_2::_InitData() { OnTap("Btn", [this] { Leave(UIConstant::UI_Menu_NewStore); }); }
// Taken and Open tiers are always listed. A Later tier needing 1001 or more stays out until 688
// has been paid: at 500 paid a tier of 2000 is left out, at 688 it appears, while one of 1000 is
// there from the start.
std::vector<ActivityRewardItem::Tier> ActivityPageType_2::Tiers() const {
    constexpr int farOff = 1001, nearIt = 688;   // what nobody would reach is no goal to show
    std::vector<ActivityRewardItem::Tier> tiers;
    const auto& paid = Data<StorePlayerData>().accruingAmountsData;
    if (!paid) return tiers;
    for (const RewardTier& tier : Table<StoreLoader>().GetAccruingAmounsData())
        if (const State state = StateOf(tier, paid->currentIndex, paid->accruing); state != State::Later || tier.need < farOff || paid->accruing >= nearIt)
            tiers.push_back({tier.name, tier.rewardList, state});
    return tiers;
}
void ActivityPageType_2::_UpdateInfo() {
    UpdateAllRewardInfo();
    const auto& paid = Data<StorePlayerData>().accruingAmountsData;
    Need<Text>("Tip").SetText("已充值消费: " + std::to_string(paid ? paid->accruing : 0) + "元");
}
void ActivityPageType_2::Claim() {
    Data<StorePlayerData>().ReqGetAccruingRwd(Showing(), [this, work = Work()](const Json&) { UpdateAllRewardInfo(); });
}

// --- found things ---

void ActivityPageType_4::_InitData() {
    OnTap("Btn", [] { SceneManager::GetInstance().PushUIPanel("MinesLevelMenu", {"11@"}); });
    Need("Btn").SetActive(!storyHooks.isLocked("GoActivity"));
}
// Same order of tests as in StateOf, with progress as the threshold. Each step holds a single
// reward, wrapped here into a list of one.
std::vector<ActivityRewardItem::Tier> ActivityPageType_4::Tiers() const {
    const auto& state = Data<ActivityPlayerData>();
    std::vector<ActivityRewardItem::Tier> tiers;
    for (const Activity_1_ProgressData& row : Table<ActivityLoader>().activity_1Data->progressDataList)
        tiers.push_back({row.name, {row.rewardItem}, state.currentRewardIndex >= row.index ? State::Taken : state.GetNowDropNum() >= row.progress ? State::Open : State::Later});
    return tiers;
}
void ActivityPageType_4::_UpdateInfo() {
    UpdateAllRewardInfo();
    Need<Text>("Tip/NowProgress").SetText(std::to_string(Data<ActivityPlayerData>().GetNowDropNum()));
    Need<Text>("Tip/MaxProgress").SetText(std::to_string(Data<ActivityPlayerData>().GetMaxDropNum()));
}
void ActivityPageType_4::Claim() {
    Data<ActivityPlayerData>().ReqGetLineActivityReward("1", {Showing(), [this, work = Work()](const Json&) { UpdateAllRewardInfo(); }});
}

// --- days ---

void ActivityPageType_7::_InitData() { OnTap("Btn", [this] { Sign(); }); }
// A day is Taken or Later, never Open, even if it can be signed today. A tap on a row thus goes to
// its reward and never to the empty base Claim(); signing goes through Btn and Sign().
std::vector<ActivityRewardItem::Tier> ActivityPageType_7::Tiers() const {
    std::vector<ActivityRewardItem::Tier> tiers;
    const auto* content = Content<ActivityType_7>();
    const auto* days = content ? Table<ActivityLoader>().GetSignInActivityData(content->activityID) : nullptr;
    const auto* state = content ? Data<ActivityPlayerData>().GetSignInActivityServerData(content->activityID) : nullptr;
    if (!days || !state) return tiers;
    for (const BaseSignInActivityProcessData& day : days->signInActivityProcessDataDic) tiers.push_back({day.name, day.rewardList, state->currentIndex >= day.signInDay ? State::Taken : State::Later});
    return tiers;
}
void ActivityPageType_7::_UpdateInfo() {
    UpdateAllRewardInfo();
    Need("Btn").SetActive(GetActivityData().CheckSpecialRD());
    const auto tiers = Tiers();
    const auto taken = std::ranges::count(tiers, State::Taken, &ActivityRewardItem::Tier::state);
    // Scrolls towards the last day signed. With 7 days and 3 signed that's 2 / 6, a third of the
    // way; with none signed the count less one is -1 and is raised to 0. A single day would divide
    // by zero, hence the test.
    if (tiers.size() > 1) Need<ScrollView>("ItemList/ItemView").SetProgress(static_cast<float>(std::max<std::ptrdiff_t>(0, taken - 1)) / static_cast<float>(tiers.size() - 1));
}
void ActivityPageType_7::Sign() {
    Data<ActivityPlayerData>().ReqGetSignInActivityDailyReward(Content<ActivityType_7>()->activityID, {Showing(), [this, work = Work()](const Json&) {
        _UpdateInfo();
        UpdateTab();
    }});
}

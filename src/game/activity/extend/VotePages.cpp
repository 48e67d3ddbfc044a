/*
 * Shows how a vote between two sides stands and lets the player give items to one of them. The
 * page keeps no copy of the votes: it looks up its table row and the server's state anew whenever
 * it draws. A refresh draws what is known, sends a request without votes and draws again when the
 * reply comes. A tap on a side opens the dialog, which takes the vote's id and the side, counts
 * what is given and sends it with that same request. Once the vote is over, the difference of the
 * votes picks the moods and the background.
 */
#include "game/activity/extend/VotePages.h"

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "engine/Device.h"
#include "engine/Figure.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/activity/extend/CountControl.h"
#include "game/building/Daylight.h"
#include "game/cats/CatSpine.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/ItemPlayerData.h"
#include "game/story/NewStoryManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/GameSDKManager.h"
#include "ui/animation/SpineUtils.h"
#include "ui/menus/UIConstant.h"

using enum VoteSide;

namespace {
constexpr const char* isOver = "投票活动已经结束咯，敬请期待下一期活动";
int Held(const std::string& item) { return Data<ItemPlayerData>().GetItemAmount(item); }
const char* NameOf(VoteSide side) { return side == Left ? "Left" : "Right"; }
}  // namespace

void ActivityVoteType::Fields(FieldVisitor& field) {
    field("tip_1", tip_1);
    field("tip_2", tip_2);
    field("ground", ground);
}
const VoteActivityData& ActivityVoteType::Row() const { return Table<ActivityLoader>().allVoteActicityDataDic.at(Content<ActivityType_17>().voteActivityID); }
ActivityVoteServerData* ActivityVoteType::State() const { return Data<ActivityPlayerData>().GetVoteServerData(Row().voteActivityID); }
std::string ActivityVoteType::ItemOf(const std::string& tip) const { return tip == "shop" ? Row().GetConversionItemID() : Row().GetExtraIndexItemID(tip == "vote2" ? 2 : 1); }

void ActivityVoteType::_InitData() {
    // The layouts differ: what is guarded by Find may be missing, the two vote icons are taken for
    // granted.
    for (const VoteSide side : {Left, Right}) {
        const std::string place = std::string("Vote") + NameOf(side);
        OnTap(place + "/Icon", [this, side] { Vote(side); });
        if (Find(place + "/Btn")) OnTap(place + "/Btn", [this, side] { ShowRank(side); });
        if (Find(place + "/TipBtn")) OnTap(place + "/TipBtn", [this, side] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CommonTip, {side == Left ? Row().leftTip : Row().rightTip}); });
        if (auto* cat = Find<SkeletonGraphic>(std::string("Cat_") + NameOf(side))) {
            CommonUtils::SetCatSpine(*cat, Row().GetCatID(side), true);
            cat->Play(0, "Idle_1", true);
        }
    }
    if (Find("ConversionBtn")) OnTap("ConversionBtn", [this] { SceneManager::GetInstance().PushUIPanel("Activity/ActivityVote/ActivityVoteConvertMenu", {Row().voteActivityID}); });
    if (Find("DailyRwdBtn")) OnTap("DailyRwdBtn", [this] {
        // The hold is kept in the callback, so it lasts as long as the callback does and not just
        // until the tap has been handled. CheckPageState then hides the button once
        // getDailyRwdState is no longer 0.
        Data<ActivityPlayerData>().ReqGetVoteDailyRwd(Row().voteActivityID, {Host().Showing(), [this, work = Host().Menu().Work()](const Json&) { CheckPageState(); }});
    });
    if (Find("StoryBtn")) OnTap("StoryBtn", [this] { PlayerStory(0, false); });
    if (Find("LinkBtn")) OnTap("LinkBtn", [this] { Device::OpenUrl(Row().linkURL); });
    for (const auto& [node, tip] : {std::pair("Tip_1", tip_1), {"Tip_2", tip_2}})
        if (Find(node)) Need<Image>(std::string(node) + "/Icon").SetSprite(RewardItem(RewardType::Item, ItemOf(tip), 1).GetRwdItemSprite());
}
void ActivityVoteType::_UpdateText() {
    for (const auto& [node, tip] : {std::pair("Tip_1", tip_1), {"Tip_2", tip_2}})
        if (Find(node)) Need<Text>(std::string(node) + "/Num").SetText(std::to_string(Held(ItemOf(tip))));
}

// What is known at once, and then how it stands now: the others vote, too.
void ActivityVoteType::_UpdateInfo() {
    const auto show = [this] {
        UpdateSlider();
        CheckPageState();
    };
    show();
    Data<ActivityPlayerData>().ReqVoteToCharacter(Row().voteActivityID, {}, {Host().Showing(), [show](const Json&) { show(); }});
    const std::int64_t left = Row().voteEndTime - DateUtils::GetNowTimeUnix();
    // Only a vote that ends in less than DateUtils::Day gets a timer. The extra second puts the
    // redraw past the end: with 90 seconds left it comes after 91, when there is a result to show.
    if (left > 0 && left < DateUtils::Day) TimeUtils::GetInstance().AddOnceInterval(Host().Showing(), show, static_cast<float>(left + 1));
    if (Find("StoryBtn")) PlayerStory(0, true);
}

void ActivityVoteType::UpdateSlider() {
    const ActivityVoteServerData* state = State();
    const int left = state ? state->Votes(Left) : 0, right = state ? state->Votes(Right) : 0;
    // Without votes the bar stands in the middle, which also avoids 0 / 0. With 30 votes on the
    // left and 10 on the right, part is 0.75.
    const float part = left + right == 0 ? 0.5f : static_cast<float>(left) / static_cast<float>(left + right);
    Need<Image>("ProgressBar/SliderLeft").fillAmount = part;
    GameObject& mark = Need("ProgressBar/Mark");
    mark.SetAnchors({part, 0.5f}, {part, 0.5f});
    Need<Text>("ProgressBar/LeftCount").SetText(std::to_string(left));
    Need<Text>("ProgressBar/RightCount").SetText(std::to_string(right));
}
// While it is on, and who has won.
void ActivityVoteType::CheckPageState() {
    const ActivityVoteServerData* state = State();
    const bool isOpen = Row().CheckVoteOpen();
    // Stays 0 while the vote is open, so nobody looks like a winner early; a tie at the end gives
    // 0 as well. Above 0 the left has won, below 0 the right.
    const int lead = state && !isOpen ? state->Votes(Left) - state->Votes(Right) : 0;
    for (const VoteSide side : {Left, Right}) {
        Need(std::string("Vote") + NameOf(side) + "/Icon/Close").SetActive(!isOpen);
        auto* cat = Find<SkeletonGraphic>(std::string("Cat_") + NameOf(side));
        // The comparison is true for the winner's side: with a lead of -5 the left compares false
        // with true and is sad, the right false with false and is happy.
        const char* mood = lead == 0 ? "Idle_1" : (lead > 0) == (side == Left) ? "emo_happy" : "emo_sad";
        // This runs before and after the reply of a refresh, so an animation that already plays is
        // left alone and doesn't jump back to its start.
        if (cat && !cat->Plays(mood)) cat->Play(0, mood, true);
    }
    if (!ground.empty()) Need("BGImg").GetOrAdd<Daylight>().Show("ActivityBGPack/" + ground + std::to_string(lead == 0 ? 0 : lead > 0 ? 1 : 2));
    if (GameObject* gift = Find("DailyRwdBtn")) gift->SetActive(state && state->getDailyRwdState == 0);
    const bool hasLink = GameSDKManager::IsSDKChannel(SDKChannel::IOS) || GameSDKManager::IsSDKChannel(SDKChannel::Android_Taptap);
    if (GameObject* link = Find("LinkBtn")) link->SetActive(hasLink && !Row().linkURL.empty());
}

void ActivityVoteType::Vote(VoteSide side) {
    if (!Row().CheckVoteOpen()) return SceneManager::ShowCommonLineTip(isOver);
    // A row with a second item needs the layout with two counters. The dialog reads its arguments
    // by place: first the vote, then the side.
    SceneManager::GetInstance().PushUIPanel("Activity/ActivityVote/" + std::string(Row().GetExtraIndexItem(2) ? "ActivityVoteDoneMenu_2" : "ActivityVoteDoneMenu"), {Row().voteActivityID, static_cast<int>(side)});
}
void ActivityVoteType::ShowRank(VoteSide side) {
    Data<ActivityPlayerData>().ReqVoteNewRank(Row().voteActivityID, {Host().Showing(), [this, side, work = Host().Menu().Work()](const Json&) {
        // The ranking opens only after the reply. It takes the side first and the vote second, the
        // other way round from the dialog for giving.
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_ActivityRank, {static_cast<int>(side), Row().voteActivityID});
    }});
}

// The stories that are open, one after the other; by themselves only those that the player hasn't seen.
void ActivityVoteType::PlayerStory(int storyIndex, bool isCheckSaveKey) {
    auto& stories = Manager<NewStoryManager>();
    for (; storyIndex < static_cast<int>(Row().allStoryList.size()); ++storyIndex) {
        const VoteStory& story = Row().allStoryList[storyIndex];
        // Stops at the first story that isn't open, so later ones wait for it even if they are
        // open themselves.
        if (!story.CheckStoryOpen() || stories.IsPlayingStory()) return;
        const std::string seen = "VoteActivity_Story_" + std::to_string(Row().voteActivityID) + "_" + std::to_string(storyIndex);
        if (isCheckSaveKey && PlayerPrefabsUtil::HasPlayerDataKey(seen)) continue;
        // A story that can't be started is passed over without being marked, so it gets another
        // chance at a later refresh.
        if (!stories.InitStory(story.storyKey, NewStoryManager::Kind::Main, true)) continue;
        // Marked when it starts, not when it ends: a story broken off doesn't come by itself
        // again. StoryBtn neither reads nor writes the mark.
        if (isCheckSaveKey) PlayerPrefabsUtil::SavePlayerData(seen, "1");
        // Goes on with the next index when the story ends. The Ref is tested because the page may
        // be gone or hidden by then.
        stories.completeCall = [page = Ref<ActivityVoteType>(this), storyIndex, isCheckSaveKey] {
            if (page && page->Host().IsShown()) page->PlayerStory(storyIndex + 1, isCheckSaveKey);
        };
        return SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
    }
}

// --- giving ---

void ActivityVoteDoneMenu::InitData() {
    for (const char* item : {"Content/Item_1", "Content/Item_2"})
        if (auto* control = Find<CountControl>(item)) control->onChange.Add(this, [this] { UpdateItemTip(); });
    OnTap("Content/DoneBtn", [this] { OnClickDoneBtn(); });
}
bool ActivityVoteDoneMenu::HasTwo() const { return Find("Content/Item_2") != nullptr; }
void ActivityVoteDoneMenu::DoOnEntering(const Args& args) {
    const auto& votes = Table<ActivityLoader>().allVoteActicityDataDic;
    const auto found = votes.find(Arg<int>(args, 0).value_or(0));
    if (found == votes.end()) return DoExit();
    row_ = &found->second;
    index = Arg<int>(args, 1).value_or(1);
    auto& cat = Need<SkeletonGraphic>("Content/Cat");
    CommonUtils::SetCatSpine(cat, row_->GetCatID(static_cast<VoteSide>(index)), true);
    cat.Play(0, "Idle_1", true);
    int held = 0;
    for (const int kind : {1, 2}) {
        const std::string node = "Content/Item_" + std::to_string(kind);
        if (!Find(node)) continue;
        const std::string item = row_->GetExtraIndexItemID(kind);
        Need<Image>(node + "/ItemIcon").SetSprite(RewardItem(RewardType::Item, item, 1).GetRwdItemSprite());
        Need<CountControl>(node).Show(Held(item), HasTwo() ? 0 : 1, HasTwo() ? Held(item) : 1);
        held += Held(item);
    }
    Need("Content/DoneBtn").SetActive(held > 0);
    Need("Content/None").SetActive(held == 0);
}

// Of two items it is the votes that count, of one what it brings.
void ActivityVoteDoneMenu::UpdateItemTip() {
    if (!row_) return;
    int sum = 0;
    for (const int kind : {1, 2}) {
        const auto* control = Find<CountControl>("Content/Item_" + std::to_string(kind));
        const VoteCharacter* item = row_->GetExtraIndexItem(kind);
        // With two items, 2 of one worth 1 and 3 of one worth 5 make 17. With one item the first
        // reward's amount is multiplied, so its rwdList must not be empty.
        if (control && item) sum += control->Count() * (HasTwo() ? item->addPopularityValue : item->rwdList.front().rewardItemNum);
    }
    Need<Text>("Content/ItemBG/Num").SetText("+" + std::to_string(sum));
    if (!HasTwo()) Need<Image>("Content/ItemBG/Icon").SetSprite(row_->GetExtraIndexItem(1)->rwdList.front().GetRwdItemSprite());
}
void ActivityVoteDoneMenu::OnClickDoneBtn() {
    std::vector<std::string> votes;
    for (const int kind : {1, 2}) {
        const auto* control = Find<CountControl>("Content/Item_" + std::to_string(kind));
        // Reads as side, kind and count: 5 of the second item for side 1 become "1_2#5". An item
        // with a count of 0 is left out, and if none remains nothing is sent.
        if (control && control->Count() > 0) votes.push_back(std::to_string(index) + "_" + std::to_string(kind) + "#" + std::to_string(control->Count()));
    }
    if (votes.empty()) return DoExit();
    if (!row_->CheckVoteOpen()) {                // it has ended meanwhile
        SceneManager::ShowCommonLineTip(isOver);
        return DoExit();
    }
    Data<ActivityPlayerData>().ReqVoteToCharacter(row_->voteActivityID, votes, {Showing(), [this, work = Work()](const Json& reply) {
        const std::vector<RewardItem> rewards = RewardItemConfig::GetRwdList(reply["rwdList"]);
        if (!rewards.empty()) PopUp<CommonShowRewardMenu>().DoShowAni(rewards);
        DoExit();
    }});
}

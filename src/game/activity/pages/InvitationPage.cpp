/*
 * Runs a page of two boards: on one a new player enters a friend's code and collects a reward for
 * points, on the other the player copies their own code and collects rewards for friends invited.
 * The page decides which board may open and switches between them, and each board draws itself in
 * DoOnShow. Both read the social data, and a change in it redraws the board that is on show.
 * Opening the page asks for a new count of invitations.
 */
#include "game/activity/pages/InvitationPage.h"

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/items/Fitting.h"
#include "game/newguide/NewGuidePlayerData.h"
#include "game/services/OthersPlayerData.h"
#include "game/social/SocialPlayerData.h"
#include "game/store/RewardCells.h"
#include "game/store/StoreLoader.h"
#include "ui/widgets/TimeRemain.h"

namespace {
// These numbers are also the places of the boards in the tag menu, so the order here must match
// the one there.
enum Board { bound, invite };
const char* const guideEvent = "51";             // its activity
SocialPlayerData& Friends() { return Data<SocialPlayerData>(); }
}  // namespace

void ActivityPageType_23::_InitData() { Boards().InitData(); }
// The first board hangs on the event for new players, the second on the hotel's level. One can
// therefore be open while the other is locked.
bool ActivityPageType_23::CanOpen(int board) { return board == bound ? Data<NewGuidePlayerData>().IsActivityOpen() : Data<HotelLevelPlayerData>().currentLevel >= ActivityLoader::Act23_hotellv; }
void ActivityPageType_23::_DoShow() {
    // The second board comes first only when it alone can open. If neither can, the page still
    // enters on the first.
    Boards().DoOnEntering(!CanOpen(bound) && CanOpen(invite) ? invite : bound);
    // Registered before the request below, so that a change it brings is not missed.
    Friends().onChanged.Add(Showing(), [this] { Boards().OnShowBoard().DoOnShow(); });
    Friends().Req_InvitationCountData();
}
void ActivityPageType_23::_UpdateInfo() {
    const std::string level = "活动于旅馆等级" + std::to_string(ActivityLoader::Act23_hotellv) + "级解锁";
    for (const int board : {bound, invite}) {
        GameObject& tab = *Boards().GetTag(board);
        tab.Need("Off/Lock").SetActive(!CanOpen(board));
        tab.Need<Button>().OnClick(this, [this, board, level] {
            // Asked anew at the tap, because the event can end while the page is open and the lock
            // was drawn earlier.
            if (CanOpen(board)) Boards().SwitchMode(board);
            else SceneManager::ShowCommonLineTip(board == bound ? "活动已结束" : level);
        });
    }
    Boards().OnShowBoard().DoOnShow();
}
void ActivityPageType_23::_DoHide() { Boards().DoOnExiting(); }

// --- who it was ---

void Act_23_Page_Bound::InitData() {
    Need<Button>("Unbound/Bind").OnClick(this, [this] { OnClickBound(); });
    Need<Button>("Bound/Jump").OnClick(this, [this] { Object().GetInParents<BaseActivityPageType>()->Menu().TryOpenActivityByActivityID(guideEvent); });
    Need<Button>("Bound/GetRwd").OnClick(this, [this] { OnClickGetRwd(); });
}
// Draws the whole board from the player data, so the requests below need only call it again when
// they succeed.
void Act_23_Page_Bound::DoOnShow() {
    const auto& event = Data<NewGuidePlayerData>();
    const bool isBound = Friends().hadSetInvitationCode, isPaid = Data<OthersPlayerData>().isSubmitInviteTask;
    const bool isReached = event.processPoint >= ActivityLoader::Act23_source;
    Need("Bound").SetActive(isBound);
    Need("Unbound").SetActive(!isBound);
    Need<TimeRemain>("Time/Text").SetRemain(event.GetEndDateTime(), "剩余@");
    Need<Text>("Bound/Points").SetText(std::to_string(event.processPoint) + "/" + std::to_string(ActivityLoader::Act23_source));
    // Just one of these three is on at a time. If 100 points were needed, 60 would show the jump
    // to the tasks and 100 the reward button; once it is paid, only the mark remains.
    Need("Bound/Rwded").SetActive(isPaid);
    Need("Bound/GetRwd").SetActive(!isPaid && isReached);
    Need("Bound/Jump").SetActive(!isPaid && !isReached);
}
void Act_23_Page_Bound::OnClickBound() {
    Friends().Req_SetInvitation(Need<InputField>("Unbound/InviteCode").GetText(), {Showing(), [this] { DoOnShow(); }});
}
void Act_23_Page_Bound::OnClickGetRwd() {
    Data<OthersPlayerData>().Req_42_SubmitInviteTask(Showing(), [this](const Json&) { DoOnShow(); });
}

// --- who came ---

void Act_23_Page_Invite::InitData() {
    Need<Button>("MyInviteCode").OnClick(this, [] {
        CommonUtils::Copy(SocialPlayerData::MyInvitationCode());
        SceneManager::ShowCommonLineTip("邀请码已复制到剪切板");
    });
}
void Act_23_Page_Invite::DoOnShow() {
    Need<Text>("MyInviteCode/Text").SetText(SocialPlayerData::MyInvitationCode());
    Need<Text>("Count").SetText("已邀请" + std::to_string(Friends().invitationCount) + "位喵友");
    ShowSteps();
}
// Matches the objects to the tiers by place and hides those to spare. It also runs alone after a
// reward, as the code and the count above are not touched by that.
void Act_23_Page_Invite::ShowSteps() {
    const std::vector<RewardTier>& tiers = Table<StoreLoader>().GetLocalSocialRwdData();
    const std::vector<GameObject*> steps = Need("List/Viewport/Content").Children();
    for (std::size_t i = 0; i < steps.size(); ++i) {
        steps[i]->SetActive(i < tiers.size());
        if (i >= tiers.size()) continue;
        // 0 means that the reward can be taken, 1 that it was taken, and below 0 that too few
        // friends have come. A taken step keeps the "Off" look and adds its mark.
        const int step = static_cast<int>(i), state = Friends().CheckSocialRwdState(step);
        steps[i]->Need("Off").SetActive(state != 0);
        steps[i]->Need("On").SetActive(state == 0);
        steps[i]->Need("Taken").SetActive(state == 1);
        for (const char* look : {"Off/Text", "On/Text"}) steps[i]->Need<Text>(look).SetText(CommonUtils::TurnNum(tiers[i].need) + "位喵友");
        // What was taken is shown as the table has it; what is still to come is first fitted to
        // the player.
        ShowRewards(steps[i]->Need("Rewards"), state == 1 ? tiers[i].rewardList : Fitting(tiers[i].rewardList, Holder::Player()));
        steps[i]->Need<Button>().OnClick(this, [this, step] { OnClickStep(step); });
    }
}
// Reads the state again rather than the one drawn. A step already taken does nothing.
void Act_23_Page_Invite::OnClickStep(int step) {
    const int state = Friends().CheckSocialRwdState(step);
    if (state < 0) SceneManager::ShowCommonLineTip("邀请好友并推进新手任务,互相解锁新的奖励!");
    // The request names no step, so the answer redraws the whole list and not only the one tapped.
    if (state == 0) Friends().Req_GetInvitationRwd({Showing(), [this] { ShowSteps(); }});
}

/*
 * Plays a timed round of activity boards as an advert and tells the caller whether it was watched
 * to the end. DoOnEntering draws the activities, fills the boards and starts the timer that sets
 * isWatched_. A plain exit and a tap on a board's button both go through Leave, which reports that
 * state. AdvertisementManager works apart from the menu: it notes when an advert of a kind
 * succeeded and derives the wait from that.
 */
#include "game/activity/pages/AdvertisementMenu.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/activity/ActivityLoader.h"
#include "game/activity/pages/PosterPages.h"
#include "ui/lists/CarouselActor.h"

void AdvertisementMenu::DoOnEntering(const Args& args) {
    UIBase::DoOnEntering(args);
    OnComplate = Arg<OwnedCall<int>>(args, 0).value_or(nullptr);
    const AdsEnterKind source = Arg<AdsEnterKind>(args, 1).value_or(AdsEnterKind::Other);
    const std::vector<GameObject*> boards = Need("Carousel/View").Children();
    const auto activities = Table<ActivityLoader>().GetAllActivity_Advertisement(ActivityGroupTypeEnum::Normal);
    const auto chosen = DoRandomUtils::GetRandomIdxList(static_cast<int>(activities.size()), static_cast<int>(boards.size()));
    // Leave reads this for its result, so it must be set before DoExit below; with no activities
    // the caller hears 1.
    isWatched_ = chosen.empty();                         // nobody has to look at nothing
    if (isWatched_) {
        SceneManager::ShowCommonLineTip("可展示活动为空");
        return DoExit();
    }
    // With fewer activities than boards the choice repeats: two for five boards gives 0, 1, 0, 1,
    // 0.
    for (std::size_t i = 0; i < boards.size(); ++i) ShowBoard(*boards[i], *activities[chosen[i % chosen.size()]], source);
    Need<CarouselActor>("Carousel").InitData(boards, true);
    TimeUtils::GetInstance().AddUpdateInterval(Showing(), [this](float passed) {
        isWatched_ = passed >= totalPlayTime;
        // Rounded up, so that 0 seconds never shows while the reward is still out of reach: after
        // 12.3 seconds it says 18.
        Need<Text>("LeftTime/Text").SetText(isWatched_ ? "奖励可领取" : "剩余" + std::to_string(static_cast<int>(std::ceil(totalPlayTime - passed))) + "秒");
    }, totalPlayTime);
}

void AdvertisementMenu::ShowBoard(GameObject& board, const ActivityData& activity, AdsEnterKind source) {
    board.Need<Image>("BG").SetSprite(activity.contentBGIndex.empty() ? nullptr : ResManager::GetSprite(ResType::ActivityBGPack, activity.contentBGIndex));
    const bool isLevel = source == AdsEnterKind::CollectGame || source == AdsEnterKind::CollectGameTicket;  // which the player would lose
    auto& button = board.Need<Button>("Btn");
    const auto* way = activity.Content<ActivityType_3>();
    ShowWay(button, isLevel || source == AdsEnterKind::ReSign ? nullptr : way);
    button.OnClick(this, [this, way] {
        if (way->CheckBtnUnLockState()) Leave([way] { way->OnClickBtn_0(); });
        else SceneManager::ShowCommonLineTip(way->GetBtnLockTip());  // nobody loses the reward for that
    });
}

void AdvertisementMenu::Leave(std::function<void()> then) {
    // The call is taken out of the member, so leaving a second time can't report the same advert
    // again. The result is fixed now, not when the exit is done, and the caller hears it before
    // the next menu opens.
    DoExit_WithAction([call = std::exchange(OnComplate, nullptr), result = isWatched_ ? 1 : 0, then = std::move(then)] {
        call(result);
        if (then) then();
    });
}

void AdvertisementManager::OnPlayAdvSuccess(AdsEnterKind kind) { advPlayTime[kind] = DateUtils::GetNowTimeUnix(); }
int AdvertisementManager::GetLeftSpace(AdsEnterKind kind) const {
    const auto last = advPlayTime.find(kind);
    // Ten seconds after an advert 20 are left. The upper bound matters when the clock is set back:
    // an hour back would give over 3600, but the wait never exceeds 30. A kind without an entry
    // has no wait.
    return last == advPlayTime.end() ? 0 : static_cast<int>(std::clamp<std::int64_t>(last->second + adsPlaySpace - DateUtils::GetNowTimeUnix(), 0, adsPlaySpace));
}

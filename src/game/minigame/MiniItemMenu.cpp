/*
 * Offers one randomly drawn present, as it is or multiplied after an advert, and closes once the
 * gift has flown off. DoOnEntering draws itemIndex and writes both offers, and the same index is
 * sent later, so the player asks for the present that was shown. Both buttons end in ReqItemEvent,
 * the advert button by way of SelectADS.
 */
#include "game/minigame/MiniItemMenu.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/cats/CatSpine.h"
#include "game/items/CommonItemAniTip.h"
#include "game/items/RewardItem.h"
#include "game/minigame/MiniGamePlayerData.h"
#include "sdk/GameSDKManager.h"
#include "sdk/StatisticsHelper.h"
#include "ui/animation/SpineUtils.h"

void MiniItemMenu::InitData() {
    Need<CommonItemAniTip>("ItemAni").InitData();
    OnTap("Content/ADSBtn/Btn_0", [this] { ReqItemEvent(false); });
    OnTap("Content/ADSBtn/Btn_1", [this] { SelectADS(); });
}

void MiniItemMenu::DoOnEntering(const Args& args) {
    const auto* table = FindTable<MiniGameLoader>();
    itemIndex = table->GetRandomItemEventIndex();
    // Nothing could be drawn, so the menu leaves before the index is used on rwdList.
    if (itemIndex < 0) return DoExit();
    const BaseMiniEvent& event = *table->GetMiniEvent(MiniGameType::Item);
    const RewardItem& present = event.rwdList[itemIndex];
    const auto offer = [&](const char* way, int number) { return way + present.GetRwdItemName() + "x" + std::to_string(number); };
    static const std::vector<std::string> thanks{"谢谢你一直以来的照顾", "看看我刚刚在房间里发现了什么！", "我好喜欢住在这间旅馆里呀~", "其实！我喜欢你很久啦！", "最好的礼物送给最爱的你~"};
    auto& cat = Need<SkeletonGraphic>("Content/EventBG/CatSpine");
    CommonUtils::SetCatSpine(cat, Arg<int>(args, 0).value_or(1), true);
    cat.Play(0, "Idle_1", true);
    Need<Text>("Content/Describe_1").SetText(CommonUtils::GetRandomOf(thanks));
    Need<Text>("Content/Describe_2").SetText("这是特意为你准备哒！");
    present.SetRwdItemSprite(Need<Image>("Content/EventBG/Present"), false);
    Need<Text>("Content/ADSBtn/Btn_0/Tip").SetText(offer("获得 ", present.rewardItemNum));
    // A present of 5 with a rate of 3 is announced as 15. This is just the label; the request
    // carries the index and the flag, and the flight shows what the reply lists.
    Need<Text>("Content/ADSBtn/Btn_1/Tip").SetText(offer("看广告获得 ", present.rewardItemNum * event.rate));
    Need("Content/ADSBtn/Btn_1").SetActive(GameSDKManager::ReqIsHasAds("MiniItem"));
    StatisticsHelper::SendAdsShow(AdsEnterKind::MiniItem);
}

void MiniItemMenu::SelectADS() {
    GameSDKManager::GetInstance().ReqPlayADS(AdsEnterKind::MiniItem, Showing(), [this, work = Work()](const Json& result) {
        // A result other than 0 earns the larger present. An advert the player closed passes
        // without a word, and anything else gets the failure tip; in both cases the plain offer
        // can still be taken.
        if (result["result"].i32() != 0) ReqItemEvent(true);
        else if (!result["isClosed"].i32()) SceneManager::ShowCommonLineTip("广告播放失败！");
    }, true);
}
void MiniItemMenu::ReqItemEvent(bool isWatchADS) {
    // The hold is taken before the request goes out and handed on to the timer, so it lasts from
    // the tap until the menu closes.
    const auto fly = [this, work = Work()](const Json& reply) {
        constexpr float flight = 1.6f;
        Need<CommonItemAniTip>("ItemAni").SetRewardInfoAndDoAnim(MyJsonUtils::ReadRewardItemList(reply, "rwdList"), Need("Content/EventBG/Present").WorldPosition());
        TimeUtils::GetInstance().AddOnceInterval(Showing(), [this, work] { DoExit(); }, flight);
    };
    // With no present left the failure call comes at once, without a request, and the menu closes.
    Data<MiniGamePlayerData>().ReqItemEvent(isWatchADS, itemIndex, Showing(), fly, [this](const Json&) {
        SceneManager::ShowCommonLineTip("今日领取次数已达上限,明天再来吧~");
        DoExit();
    });
}

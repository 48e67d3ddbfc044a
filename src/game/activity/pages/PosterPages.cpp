/*
 * Drives pages that are mostly one picture with buttons to other places. Some buttons check a lock
 * at the tap and play a short jump before they lead on. The page with a picture from the web moves
 * between loading, shown and failed, and stops trying after four failures.
 */
#include "game/activity/pages/PosterPages.h"

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "game/store/barter/BarterMenus.h"
#include "sdk/GameSDKManager.h"
#include "sdk/ServiceHost.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/fitting/ScreenFit.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/HttpImage.h"
#include "ui/widgets/UITools.h"

void ActivityPageType_3::_InitData() {
    auto& button = Need<Button>("Btn");
    button.OnClick(this, [this, &button] {
        const auto* way = Content<ActivityType_3>();
        // The lock is checked at the tap and answered with its reason, so a locked button can
        // still be seen and pressed.
        if (!way->CheckBtnUnLockState()) return SceneManager::ShowCommonLineTip(way->GetBtnLockTip());
        // The way is followed only when the jump has ended, and the animation is bound to the page
        // being shown.
        CommonAnimation::DoJumpAni(button.Object(), {Showing(), [way, work = Work()] { way->OnClickBtn_0(); }});
    });
}
void ActivityPageType_3::_DoInitInfo() { ShowWay(Need<Button>("Btn"), Content<ActivityType_3>()); }

// Without a way or its key the button is hidden. With a key but no type index it is shown and
// keeps the look and words it had.
void ShowWay(Button& button, const ActivityType_3* way) {
    button.SetActive(way && !way->btnKey.empty());
    if (!way || way->btnKey.empty() || way->btnTypeIndex.empty()) return;
    CommonUtils::SetSprite(button.Need<Image>(""), ResType::ActivityPack, "Button_Enter_" + way->btnTypeIndex);
    CommonUtils::SetSprite(button.Need<Image>("Icon"), ResType::ActivityPack, "Button_Enter_Arrow_" + way->btnTypeIndex);
    button.Need<Text>("Text").SetText(way->btnText.empty() ? "去看看" : way->btnText);
}

// --- a picture from the web ---

void ActivityPageType_6::_InitData() {
    Need<HttpImage>("FitPic/Pic").url = ServiceAddress("CATHOTEL_PICTURES");
    Need<Button>("FailTip/Reload").OnClick(this, [this] { DoReqImage(); });
}
void ActivityPageType_6::_DoShow() {
    // A picture that has come is not asked for again when the page is reopened. Failures add up
    // over reopenings too, as nothing here sets the count back.
    if (!isShown_ && failTime < 4) DoReqImage();
}
void ActivityPageType_6::DoReqImage() {
    Need("LoadTip").SetActive(true);
    Need("FailTip").SetActive(false);
    // One function serves both of the first two callbacks of SetImage, so either way the covers go
    // and the frame is fitted to the new picture.
    const auto show = [this] {
        isShown_ = true;
        for (const char* cover : {"Shade", "LoadTip", "FailTip"}) Need(cover).SetActive(false);
        Need<FitImage>("FitPic").UpdateImage();
    };
    Need<HttpImage>("FitPic/Pic").SetImage(show, show, [this] { OnFail(); });
}
void ActivityPageType_6::OnFail() {
    // Counted before the test: failures 1 to 3 leave the reload button, the fourth takes it away
    // and changes the words.
    const bool isLast = ++failTime >= 4;
    Need("Shade").SetActive(true);
    Need("LoadTip").SetActive(false);
    Need("FailTip").SetActive(true);
    Need("FailTip/Reload").SetActive(!isLast);
    Need<Text>("FailTip/Text").SetText(isLast ? "画被猫咪叼走了，改天再来看吧~" : "画还没有送到，再等等看？");
}

// --- ways to somewhere ---

void ActivityPageType_31::_InitData() {
    OnTap("button_Go", [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_ClipArt); });
    OnTap("button_Share", [] { GameSDKManager::TapMomentDriectlyOpen("clipart"); });
}

void ActivityPageType_35::_InitData() {
    auto& button = Need<Button>("Btn");
    button.OnClick(this, [this, &button] {
        if (storyHooks.isLocked(UIConstant::UI_Menu_CatsLottery)) return SceneManager::ShowCommonLineTip(TextConst::Tip_FuncLock);
        CommonAnimation::DoJumpAni(button.Object(), {Showing(), [work = Work()] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatsLottery); }});
    });
}

void ActivityPageType_36::_InitData() {
    OnTap("Btn_1", [] { SceneManager::GetInstance().PushUIPanel("Barter/BarterMenu", {BarterMenuConfig{"105", "7_47"}}); });
    OnTap("Btn_2", [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatsLottery); });
    // The button is hidden where the game has no such menu, so its tap can't ask for one that
    // isn't there.
    Need("Btn_2").SetActive(SceneManager::HasMenu(UIConstant::UI_Menu_CatsLottery));
}

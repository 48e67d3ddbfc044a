#include "ui/PopUpKinds.h"

#include "core/Steps.h"
#include "engine/Template.h"
#include "ui/AnimComponents.h"
#include "ui/BaseTagMenu.h"
#include "ui/BugView.h"
#include "ui/CommonAniMenu.h"
#include "ui/CommonAwdAnim.h"
#include "ui/CommonBuyItem.h"
#include "ui/CommonCatLevelUpMenu.h"
#include "ui/CommonCatTagMenu.h"
#include "ui/CommonCostConfirmMenu.h"
#include "ui/CommonErrorMenu.h"
#include "ui/CommonItemAniTip.h"
#include "ui/CommonItemInfo.h"
#include "ui/CommonLineTip.h"
#include "ui/CommonLoveTip.h"
#include "ui/CommonMSGBox.h"
#include "ui/CommonMoneyAnitip.h"
#include "ui/CommonOpenChest.h"
#include "ui/CommonRwdTip.h"
#include "ui/CommonShowRewardMenu.h"
#include "ui/CommonShowRewardMenuItem.h"
#include "ui/CommonShutdownTip.h"
#include "ui/CommonThreeSelectMenu.h"
#include "ui/CommonTipMenu.h"
#include "ui/CommonUseItemMenu.h"
#include "ui/CommonWarningTip.h"
#include "ui/HttpImage.h"
#include "ui/MapScrollItems.h"
#include "ui/MyButton.h"
#include "ui/OfflineData.h"
#include "ui/PingUtil.h"
#include "ui/ScreenFit.h"
#include "ui/TimeRemain.h"
#include "ui/UIBranchBox.h"
#include "ui/UIHider.h"
#include "ui/UINewsBox.h"
#include "ui/UINoticeBoxes.h"
#include "ui/UpLoadingMenu.h"
#include "ui/WaitingMenu.h"

void RegisterPopUps() {
    using Templates::Register;
    Register<CommonLineTip>("CommonLineTip");
    Register<CommonMSGBox>("CommonMSGBox");
    Register<BugView>("BugView");
    Register<CommonTipMenu>("CommonTipMenu");
    Register<CommonScrollItem>("CommonScrollItem");
    Register<CommonErrorMenu>("CommonErrorMenu");
    Register<CommonWarningTip>("CommonWarningTip");
    Register<CommonShutdownTip>("CommonShutdownTip");
    Register<CommonRwdTip>("CommonRwdTip");
    Register<CommonMoneyAnitip>("CommonMoneyAnitip");
    Register<CommonAniMenu>("CommonAniMenu");
    Register<CommonAwdAnim>("CommonAwdAnim");
    Register<CommonOpenChest>("CommonOpenChest");
    Register<CommonShowRewardMenu>("CommonShowRewardMenu");
    Register<CommonShowRewardMenuItem>("CommonShowRewardMenuItem");
    Register<CommonShowReward_PersonalDecorationItem>("CommonShowReward_PersonalDecorationItem");
    Register<CommonUseItemMenu>("CommonUseItemMenu");
    Register<CommonThreeSelectMenu>("CommonThreeSelectMenu");
    Register<UIBranchBox>("UIBranchBox");
    Register<CommonItemAniTip>("CommonItemAniTip");
    Register<CommonItemInfoView>("CommonItemInfoView");
    Register<CommonItemInfoMini>("CommonItemInfoMini");
    Register<CommonBuyItem>("CommonBuyItem");
    Register<CommonCostConfirmMenu>("CommonCostConfirmMenu");
    Register<CommonCatTagMenu>("CommonCatTagMenu");
    Register<CommonCatLevelUpMenu>("CommonCatLevelUpMenu");
    Register<CommonLoveTip>("CommonLoveTip");
    Register<WaitingMenu>("WaitingMenu");
    Register<UpLoadingMenu>("UpLoadingMenu");
    Register<UINewsBox>("UINewsBox");
    Register<UINetwordBox>("UINetwordBox");
    Register<UIErrorBox>("UIErrorBox");
    Register<HttpImage>("HttpImage");
    Register<PingUtil>("PingUtil");
    Register<MyButton>("Button");
    Register<HoldableButton>("HoldableButton");
    Register<BaseTagMenu>("BaseTagMenu");
    Register<UIHider>("UIHider");
    Register<TimeRemain>("TimeRemain");
    Register<SideUIFit>("SideUIFit");
    Register<FitImage>("FitImage");
    Register<FitStage>("FitStage");
    Register<FitCanvas>("FitCanvas");
    Register<OutSideUIFit>("OutSideUIFit");
    Register<OutSideUIFitCreater>("OutSideUIFitCreater");
    Register<DoShowHideAnimUtil>("DoShowHideAnimUtil");
    Register<DoSerieAnim>("DoSerieAnim");
    Register<MyAnimation>("MyAnimation");
    Register<LightAnim>("LightAnim");
    Register<IconRotate>("IconRotate");
    Register<SimpleMovementUtil>("SimpleMovementUtil");
    Register<ScaleBreath>("ScaleBreath");
    Register<ShakingObj>("ShakingObj");
    Register<OfflineData>("OfflineData");
    Steps::Sample("Activity/CommonTipMenu", [] { return Args{CommonTip("怎么照顾猫咪", {"每天摸一摸，[cr]亲密度[/cr]会慢慢变高。", "饿了就去厨房做一份料理。"})}; });
    Steps::Sample("ErrorBox", [] { return Args{std::string("旅馆里出现了异常情况，请向客服反馈~")}; });
}

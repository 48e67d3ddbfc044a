/*
 * Ties component types to the names by which templates ask for them, and gives sample arguments
 * for two screens. All of it happens in one function, which has to run before a template with one
 * of these names is built.
 */
#include "ui/popups/PopUpKinds.h"

#include "core/Steps.h"
#include "engine/Template.h"
#include "ui/animation/AnimComponents.h"
#include "ui/animation/CommonAwdAnim.h"
#include "ui/fitting/ScreenFit.h"
#include "ui/menus/BaseTagMenu.h"
#include "ui/menus/MenuButton.h"
#include "ui/menus/UIBranchBox.h"
#include "ui/menus/UIHider.h"
#include "ui/menus/UINoticeBoxes.h"
#include "ui/menus/Veil.h"
#include "ui/popups/BugView.h"
#include "ui/popups/CommonErrorMenu.h"
#include "ui/popups/CommonLineTip.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/popups/CommonShutdownTip.h"
#include "ui/popups/CommonThreeSelectMenu.h"
#include "ui/popups/CommonTipMenu.h"
#include "ui/popups/CommonWarningTip.h"
#include "ui/popups/UINewsBox.h"
#include "ui/popups/UpLoadingMenu.h"
#include "ui/popups/WaitingMenu.h"
#include "ui/widgets/HttpImage.h"
#include "ui/widgets/MyButton.h"
#include "ui/widgets/OfflineData.h"
#include "ui/widgets/PingUtil.h"
#include "ui/widgets/TimeRemain.h"

void RegisterPopUps() {
    using Templates::Register;
    // The string is what templates hold, so renaming a class must leave it as it is, or the
    // templates must change with it.
    Register<CommonLineTip>("CommonLineTip");
    Register<CommonMSGBox>("CommonMSGBox");
    Register<BugView>("BugView");
    Register<CommonTipMenu>("CommonTipMenu");
    Register<CommonErrorMenu>("CommonErrorMenu");
    Register<CommonWarningTip>("CommonWarningTip");
    Register<CommonShutdownTip>("CommonShutdownTip");
    Register<CommonAwdAnim>("CommonAwdAnim");
    // This one has no kind of its own, unlike the pop-ups derived from CommonMenu here; it is
    // still registered, since another menu's template contains it.
    Register<CommonThreeSelectMenu>("CommonThreeSelectMenu");
    Register<UIBranchBox>("UIBranchBox");
    Register<WaitingMenu>("WaitingMenu");
    Register<UpLoadingMenu>("UpLoadingMenu");
    // The name of the component, not of the pop-up: its kind says "NewsBox".
    Register<UINewsBox>("UINewsBox");
    Register<UINetwordBox>("UINetwordBox");
    Register<UIErrorBox>("UIErrorBox");
    Register<HttpImage>("HttpImage");
    Register<PingUtil>("PingUtil");
    // Name and type differ here: a template that says Button gets a MyButton, with its sounds,
    // click animation and long press. Code that asks for a Button still works with it, as MyButton
    // builds on that class.
    Register<MyButton>("Button");
    Register<MenuButton>("MenuButton");
    Register<HoldableButton>("HoldableButton");
    Register<BaseTagMenu>("BaseTagMenu");
    Register<UIHider>("UIHider");
    Register<Veil>("Veil");
    Register<TimeRemain>("TimeRemain");
    Register<SideUIFit>("SideUIFit");
    Register<BesideNotch>("BesideNotch");
    Register<Backdrop>("Backdrop");
    Register<FitImage>("FitImage");
    Register<FitStage>("FitStage");
    Register<FitCanvas>("FitCanvas");
    Register<OutSideUIFit>("OutSideUIFit");
    Register<OutSideUIFitCreater>("OutSideUIFitCreater");
    Register<DoShowHideAnimUtil>("DoShowHideAnimUtil");
    Register<DoSerieAnim>("DoSerieAnim");
    Register<LightAnim>("LightAnim");
    Register<IconRotate>("IconRotate");
    Register<SimpleMovementUtil>("SimpleMovementUtil");
    Register<ScaleBreath>("ScaleBreath");
    Register<ShakingObj>("ShakingObj");
    Register<OfflineData>("OfflineData");
    // CommonTipMenu reads its CommonTip from argument 0, so the sample must hold exactly that type
    // there. The marks in the first line go through GetAllTipDes like those from the tables.
    Steps::Sample("Activity/CommonTipMenu", [] { return Args{CommonTip("怎么照顾猫咪", {"每天摸一摸，[cr]好感度[/cr]会慢慢变高。", "饿了就去厨房做一份料理。"})}; });
    // Wrapped as a std::string, because a bare literal would be a pointer to characters.
    Steps::Sample("ErrorBox", [] { return Args{std::string("旅馆里出现了异常情况，请向客服反馈~")}; });
}

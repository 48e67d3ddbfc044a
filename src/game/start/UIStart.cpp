/*
 * Leads the player from the logo to the hotel. Once the logo and the platform layer are both done,
 * it asks for the server state, lets the hotfix run, shows the clear panel and chooses a login,
 * saved or new. When the game server's data has arrived, it verifies the player's identity where
 * that is required and loads the indoor scene. Most steps end in a callback that starts the next
 * one, and refusals lead back to an earlier step. The bottom bar, its report button and the queued
 * message box are shared by all of them.
 */
#include "game/start/UIStart.h"

#include <utility>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "core/VersionManager.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "data/HotPatchManager.h"
#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "game/account/VerificationMenu.h"
#include "game/announcement/AnnouncementManager.h"
#include "game/console/MyConsole.h"
#include "game/hotfix/HotFixDownLoadMenu.h"
#include "game/hotfix/HotFixDownloadFailMenu.h"
#include "game/hotfix/HotfixManager.h"
#include "game/hotfix/OfflineAnnouncementMenu.h"
#include "game/start/UIEnterTip.h"
#include "game/start/UILogin.h"
#include "game/start/UIStartClearPanel.h"
#include "lib/Log.h"
#include "net/GameHttpManager.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/GameSDKManager.h"
#include "sdk/StatisticsHelper.h"
#include "ui/fitting/ScreenFit.h"
#include "ui/popups/BugView.h"
#include "ui/popups/CommonErrorMenu.h"
#include "ui/popups/UINewsBox.h"

namespace {
constexpr const char* checkAnnouncementKey = "PlayerPrefab_CheckAnnouncementKey";
constexpr float waitTime = 8, getReadySecBeforeLoadScene = 1;

// The screen that Current hands to the logo, the login page and others. They must expect null, as
// there may be no start screen.
Ref<UIStart> current;
}  // namespace

UIStart* UIStart::Current() { return current.Get(); }

void UIStart::OnCreate() {
    current = this;
    BindButtons();
    HideBottomBar();
    Need<UIStartClearPanel>("ClearPanel").InitData(*this);
    Need<BugView>("BugView").InitData();
    hotFixDownLoadMenu = &Need<HotFixDownLoadMenu>("HotFixDownLoadMenu");
    hotFixDownloadFailMenu = &Need<HotFixDownloadFailMenu>("HotFixDownloadFailMenu");
    offlineAnnouncementMenu = &Need<OfflineAnnouncementMenu>("OfflineAnnouncementMenu");
    hotFixDownLoadMenu->InitData(*this);
    hotFixDownloadFailMenu->InitData(*this);
    offlineAnnouncementMenu->InitData(*this);
    LoadVersionInfo();
    FollowSession();
    // The event may have been sent before this registration. Nothing is lost then, because
    // TryOnShow asks IsInitOver itself when the logo ends.
    QEventSystem::GetInstance().Register(SDKEventConstant::Init, this, [this](int, const Json&) { TryOnShow(); });
    logo = Templates::Instantiate("UILogo", Object().Parent());
}

void UIStart::BindButtons() {
    const auto click = [this](const char* button, std::function<void()> then) { Need<Button>(button).OnClick(this, std::move(then)); };
    click("ClearPanel/Tip", [this] { Need("TipNode").SetActive(true); });
    click("TipNode/BlackBG", [this] { Need("TipNode").SetActive(false); });
    click("ClearPanel/HelpBtn", [] { GameSDKManager::OpenCustomerSystem_Login(); });
    click("ClearPanel/Protocol", [this] {
        if (GameObject* viewer = Templates::Instantiate("EnterTipNode", Object().Parent())) viewer->Need<UIEnterTip>().Show(nullptr);
    });
    click("ReportBtn", [this] { OnClickReportBtn(); });
    for (const char* hidden : {"TipNode", "ReportBtn"}) Need(hidden).SetActive(false);
}

void UIStart::OnDestroy() {
    // Only its own entry is cleared: a newer start screen may already have put itself there.
    if (current == this) current = nullptr;
}

// --- logo, configuration, update ---

void UIStart::OnLogoOver() {
    isLogoOver = true;
    if (auto* sound = FindManager<FmodSoundManager>()) sound->ChangeBgmEvent(FmodSoundPathConst::fmodEvent_login);
    SkeletonGraphic& air = Need<SkeletonGraphic>("BGSpine");
    air.ClearTracks();
    air.Play(0, "enter", true);
    // isLogoOver is already set here, so a box that is asked for from now on is shown at once
    // instead of being queued.
    if (const auto show = std::exchange(queuedBox, nullptr)) show();
    TryOnShow();
}

// The logo and the platform layer: whichever comes last opens the screen.
void UIStart::TryOnShow() {
    // The exchange stands last so that isShown is set only when both conditions hold. If the logo
    // ends first, the call returns with isShown still false; the Init event then opens the screen,
    // and any later call finds it true and returns.
    if (!isLogoOver || !GameSDKManager::GetInstance().IsInitOver() || std::exchange(isShown, true)) return;
    MyConsole* console = MyConsole::Current();
    if (!GameManager::IsBuildRelease && console && console->IsActice()) console->SetActionOnClose(this, [this] { BeginStart(); });  // whoever tests isn't done
    else BeginStart();
}
void UIStart::BeginStart() {
    GameSDKManager::GetInstance().UpdatePrivacyPermissionStatus(true);
    DoCheckHotFix();
}

void UIStart::DoCheckHotFix() {
    // Also the retry of the error menu, so it may run many times.
    GameHttpManager::GetInstance().StartHttpReq(
        VersionManager::GetNewestVersionByPack(), static_cast<int>(GameSDKManager::curSDKChannel), ClientRegion::Mainland, this,
        [this](ServerState state) { OnServerState(state); },
        [this](float percent, int attempt) {
            // Attempt 0 is the first request. From 1 on the title names the number of the
            // reconnect.
            const std::string title = attempt == 0 ? "正在请求服务器配置 进度: " : "请求服务器配置出错 正在进行第 (" + std::to_string(attempt) + ") 次重连 进度: ";
            SetButtomBarInfo(title, static_cast<int>(percent), false);
        });
}

void UIStart::OnServerState(ServerState state) {
    // Made ready for the Unknown state, whose only way on is to try again. NeedsUpdate replaces it
    // whole, which is why needSupport is set a second time there; Open and Closed return without
    // using it.
    CommonErrorMenu::View view{"哎呀，出错啦~", "网络连接异常，请尝试切换网络~", "再试一次", [this] { DoCheckHotFix(); }, KbeConfigConst::playerID, DateUtils::GetNowTimeUnix()};
    view.needSupport = true;
    switch (state) {
        case ServerState::Open:
            // This callback is given no owner, so it checks by itself whether the screen still
            // exists when the hotfix is over.
            return HotfixManager::GetInstance().InitData([start = Ref<UIStart>(this)] {
                if (start) start->AfterHotFix();
            });
        case ServerState::Closed: return offlineAnnouncementMenu->DoShow(GameHttpManager::GetInstance().ClosedUntil(), GameHttpManager::GetInstance().ServerTime());
        case ServerState::NeedsUpdate:
            view = {"有新版本推出咯~", "新版本将提供更好的游戏体验！\n请点击按钮更新哦~", "马上更新!", GameSDKManager::GoUpdatePage, "", 0};
            view.exitAfterInteract = false;
            view.mark = view.icon = 1;
            view.needSupport = true;
            break;
        case ServerState::Unknown: break;
    }
    PopUp<CommonErrorMenu>().DoShow(view);
}

void UIStart::HotFixDone() {
    // The build number comes from the current patch, so the version text is read again.
    LoadVersionInfo();
    SetTips("热更结束", false);
}

// --- before the login ---

void UIStart::AfterHotFix() {
    // The announcements are only requested here. The clear panel appears without waiting for the
    // answer.
    HideBottomBar();
    SetCustomerRd();
    CheckAnnouncement();
    ShowClearPanel();
}

void UIStart::SetCustomerRd() {
    // No dot until the answer says that something is unread.
    Need("ClearPanel/HelpBtn/RD").SetActive(false);
    GameSDKManager::IsHotRedCustomerSystem_Login(this, [this](bool unread) { Need("ClearPanel/HelpBtn/RD").SetActive(unread); });
}

// Not at the very first start: who has never been here has missed nothing.
void UIStart::CheckAnnouncement() {
    if (!PlayerPrefabsUtil::HasPlayerDataKey(checkAnnouncementKey, false)) {
        PlayerPrefabsUtil::SavePlayerData(checkAnnouncementKey, "1", false);
        isAnnouncementComplete = true;
        return;
    }
    AnnouncementManager& announcements = AnnouncementManager::GetInstance();
    announcements.ReqGetNewAnnouncement(
        this,
        [this, &announcements] {
            // Set on failure as well, and on the very first start: no way out leaves it open.
            isAnnouncementComplete = true;
            if (announcements.allAnnouncementDic.Size() == 0) Log::Warning("公告内容为空！");
            else SceneManager::GetInstance().PushUIPanel("Announcement/AnnouncementMenu");
        },
        [this](const std::string& error) {
            isAnnouncementComplete = true;
            Log::Warning("获取公告内容失败！ err:" + error);
            SetCommonMSGBoxOnLogoEnd("提示", "暂时无法读取公告信息，请登入游戏后查看");
        });
}

void UIStart::ShowClearPanel() {
    HideBottomBar();
    HideUILogin();
    // Also the way back after a refused login. Leaving the panel leads to ChooseLogin again.
    Need<UIStartClearPanel>("ClearPanel").DoShow([this] { ChooseLogin(); });
}

// --- the login ---

void UIStart::ChooseLogin() {
    // From here on the login has something to tell. A reconnect tells the same again: once under way, the game is not loaded twice.
    QEventSystem& events = QEventSystem::GetInstance();
    // Registered before any login is started below, so that no answer can come unheard. A message
    // whose result isn't 1 is ignored here.
    events.Register(SDKEventConstant::Login, this, [this](int, const Json& message) {
        if (MyJsonUtils::NumberOr(message, "result") != 1) return;
        HideUILogin();
        SetTips("登录验证中...");              // until the game server answers
    });
    events.Register(KbeMessageKind::Login_Success, this, [this](int, const Json&) { SetTips("连接服务器成功"); });
    events.Register(KbeMessageKind::OnLoadingSuccess, this, [this](int, const Json&) { OnLoadingSuccess(); });

    const auto saved = GameSDKManager::SavedLogin();
    if (!saved) return ReShowUILogin();
    SetTips("登录验证中...");
    const auto type = MyJsonUtils::ReadEnum<LoginType>(*saved, "loginType");
    // Tests a range, so the order of LoginType matters: a type placed between Huawei and Leyuan233
    // is verified again through the platform, while one outside goes straight to OnLogin with what
    // was saved.
    if (type < LoginType::Huawei || type > LoginType::Leyuan233) return GameSDKManager::GetInstance().OnLogin(*saved);
    // The channel's own accounts are verified anew each time.
    const Json request = Json::object({{"type", static_cast<int>(SDKEventConstant::Login)},
                                       {"loginType", static_cast<int>(type)},
                                       {"verifyGameUserUrl", GameSDKConstant::GetChannelConfig().Url_Game_Login()}});
    const auto answered = [this](const Json& answer) { answer["result"].i32() == 1 ? GameSDKManager::GetInstance().OnLogin(answer) : ReShowUILogin(); };
    // If the call reports false, the login page opens at once, without waiting for an answer.
    if (!SDKManager::GetInstance().DoSDKAPI(request, this, answered)) ReShowUILogin();
}

void UIStart::ReShowUILogin() {
    HideBottomBar();
    // The page is built once and then kept. DoOnEntering binds the buttons and shows it the first
    // time; later only DoShow is needed.
    if (uiLogin) return uiLogin->DoShow();
    GameObject* page = Templates::Instantiate("UILogin", Object().Parent());
    if (!page) return;
    uiLogin = &page->Need<UILogin>();
    uiLogin->DoOnEntering();
}
void UIStart::HideUILogin() {
    if (uiLogin) uiLogin->DoHide();
}

// Says why, and leads back to where the player can choose again.
void UIStart::OnLoginRefused(int code) {
    GameKbeManager& session = GameKbeManager::GetInstance();
    const auto [title, content] = session.Explain(code);
    // For these codes the clear panel is left as it is: a short tip, and the login page again. For
    // any other code but 25, the box disconnects and goes back to the clear panel, whether the
    // player confirms or reports.
    if (code == 23 || code == 30 || code == 31) {  // another login may do
        SceneManager::GetInstance().ShowCommonLineTip(content);
        return ReShowUILogin();
    }
    BaseCommonMSGType box(this);
    box.successCall = box.reportCall = [this, &session] {
        session.DoDisconnect();
        ShowClearPanel();
    };
    SetCommonMSGBoxOnLogoEnd(title, content, code == 25 ? GameSDKManager::CommonMSGType_GoAppStorePage() : box);
}

void UIStart::FollowSession() {
    GameKbeManager& session = GameKbeManager::GetInstance();
    session.onLoginRefused.Add(this, [this](int code) { OnLoginRefused(code); });
    session.onSnapshotProgress.Add(this, [this](const std::string& what, int percent) { SetButtomBarInfo(what, percent); });
    session.onSnapshotFailed.Add(this, [this](const std::string& why) {
        BaseCommonMSGType options(this);
        // Without its first data the game can't go on, so confirming quits and the box is told not
        // to close by itself.
        options.autoClose = false;
        options.successCall = App::Quit;
        SetCommonMSGBoxOnLogoEnd("接受玩家初始数据失败", why, options, true);
    });
}

// --- into the hotel ---

void UIStart::OnLoadingSuccess() {
    // Sent again after a reconnect. Only the first one goes on, or the scene would be loaded
    // twice.
    if (std::exchange(isLoadDataSuccess, true)) return;
    HideUILogin();
    Need("ClearPanel").SetActive(false);     // a reconnect may have brought the player this far
    LoadVersionInfo();
    SetTips("数据下发成功");
    TryGoPlay();
}

void UIStart::TryGoPlay() {
    // Identity is checked only in a release and outside the Huawei channels; everyone else goes
    // straight on.
    if (GameManager::isRelease && !GameSDKManager::IsHWChannel(GameSDKManager::curSDKChannel)) CheckRealIdentity();
    else PreGoPlay();
}

void UIStart::CheckRealIdentity() {
    IsShowVerificationMenu = true;
    // The tip about the received data has just started the wait for the report button. It is
    // stopped here, and the flag above keeps SetTips from starting another while the menu is open.
    TimeUtils::GetInstance().RemoveInterval(tipWaitKey);
    PopUp<VerificationMenu>().DoShow(
        this,
        [this](int, const RealIdentity& identity) {
            // Lowered before the request, so that tips from here on can bring up the report button
            // again.
            IsShowVerificationMenu = false;
            CheckRealName(identity);
        },
        [this](int) { IsShowVerificationMenu = false; });
}

// The name and the number stay out of the log.
void UIStart::CheckRealName(const RealIdentity& identity) {
    const auto* player = FindData<GamePlayerData>();
    // Without player data the request goes out with an empty player id.
    GameSDKManager::GetInstance().ReqRealName(player ? player->GetPlayerID() : "", identity.name, identity.idNum, this, [this](const Json& answer) {
        // Here 0 is the refusal and any other number passes, unlike the login, where only 1 does.
        if (answer["result"].i32() != 0) {
            PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefab_PlayerRealName, "1", false);
            StatisticsHelper::SendRealNameFirstSuccess();
            return PreGoPlay();
        }
        StatisticsHelper::SendRealNameFirstFailed("");
        // Either back to the menu for another try, or out to a new login.
        PopUp<UINewsBox>().DoShow("实名认证失败", this, [this] { CheckRealIdentity(); }, [] { GameManager::GetInstance().Relogin(); });
    });
}

void UIStart::PreGoPlay() {
    // A short pause, so that the last tip can be read before the loading text takes its place.
    TimeUtils::GetInstance().AddOnceInterval(this, [this] {
        SceneManager::GoScene(Scene::Indoor);
        Routines::Start(this, AsyncLoading());
    }, getReadySecBeforeLoadScene);
}

Routine UIStart::AsyncLoading() {
    Scenes::Loading operation(static_cast<int>(Scene::Indoor));
    // One step for each frame, so the bar keeps moving. When a step reaches 100, that is still
    // drawn and a frame passes before the scene is activated.
    while (operation.Percent() < 100) {
        operation.Step();
        SetLoadingPercentage(operation.Percent());
        co_await NextFrame();
    }
    operation.Activate();
}
void UIStart::SetLoadingPercentage(int percent) {
    SetTips("猫咪们正在舔毛（加载进度" + std::to_string(percent) + "%）");
    Need<Slider>("BottomBar/Slider").SetSilently(static_cast<float>(percent));
}

// --- what the player reads ---

void UIStart::HideBottomBar() {
    // The wait is cancelled together with the bar, or the report button would appear later on its
    // own.
    TimeUtils::GetInstance().RemoveInterval(tipWaitKey);
    for (const char* part : {"BottomBar", "ReportBtn"}) Need(part).SetActive(false);
}

void UIStart::SetTips(const std::string& content, bool isShowReportBtn) {
    // True while the button is still awaited and also once it is there. The same text then changes
    // nothing: a progress stuck at 40% gets its button after 8 seconds, while a step to 41% hides
    // it and starts the wait again.
    const bool waits = TimeUtils::GetInstance().Contains(tipWaitKey) || Need("ReportBtn").ActiveSelf();
    if (isShowReportBtn && waits && Need<Text>("BottomBar/Tips").GetText() == content) return;  // progress that stands still is told again and again
    HideBottomBar();
    ShowBottomBar();
    Need<Text>("BottomBar/Tips").SetText(content);
    // There is nothing to report before the screen has opened, while the clear panel is up or
    // while the player fills in the verification.
    const bool underWay = isShown && !Need("ClearPanel").ActiveSelf() && !IsShowVerificationMenu;
    if (isShowReportBtn && underWay) tipWaitKey = TimeUtils::GetInstance().AddOnceInterval(this, [this] { ShowReportBtn(); }, waitTime);
}

void UIStart::SetButtomBarInfo(const std::string& title, int Percentage, bool needSetTip, bool isShowReportBtn) {
    // A negative percentage means that none is known: the title stands alone and the slider is
    // empty.
    SetTips(needSetTip && Percentage >= 0 ? title + "  " + std::to_string(Percentage) + "%" : title, isShowReportBtn);
    Need<Slider>("BottomBar/Slider").SetSilently(static_cast<float>(std::max(0, Percentage)));
}

void UIStart::ShowReportBtn() {
    GameObject& button = Need("ReportBtn");
    button.SetActive(true);
    Sequence pop(&button);
    // The last scale must be 1, as it is the size at which the button stays.
    for (const float scale : {1.1f, 0.95f, 1.03f, 1.0f}) pop.Append(Tween::Scale(button, scale, 0.1f));
}

void UIStart::OnClickReportBtn() {
    Need<BugView>("BugView").QuickUp([] { GameManager::GetInstance().Relogin(); }, "1");
}

void UIStart::LoadVersionInfo() {
    // Without a patch the text says Build 0. The player's line stays empty until an id is known,
    // which is why this is called again once the data has arrived.
    const Pathces* patch = HotPatchManager::GetInstance().CurrentPatches();
    Need<Text>("server/Text").SetText(GamePlayerData::GetServerName());
    Need<Text>("Version").SetText(VersionManager::GetNewestVersionByPack() + " Build " + std::to_string(patch ? patch->Version : 0) + "\n" + GameSDKManager::GetChannelName());
    Need<Text>("PlayerText").SetText(KbeConfigConst::playerID.empty() ? "" : "玩家ID:" + KbeConfigConst::playerID);
}

void UIStart::SetCommonMSGBoxOnLogoEnd(const std::string& title, const std::string& content, BaseCommonMSGType commonMSGType, bool authSetReport) {
    // Replaces a reportCall that came with the options.
    if (authSetReport) commonMSGType.reportCall = [] {};
    // Everything is copied, because the box may be shown long after the caller is done. There is
    // one place only: a second box before the logo ends replaces the first.
    queuedBox = [title, content, commonMSGType] { SceneManager::GetInstance().ShowCommonMSGBox(title, content, commonMSGType); };
    // Without a logo, no OnLogoOver would come to show the box, so it is shown now.
    if (isLogoOver || !logo) std::exchange(queuedBox, nullptr)();
}

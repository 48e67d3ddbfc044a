/*
 * Leads the start from unpacking bundled files through the version check and the download to the
 * loading of the tables. The steps are chained by callbacks: each calls the next, or Fail with an
 * action for trying again. All ways on meet in StartOnFinish, which clears the progress display
 * and starts the StartGame routine. InitData may be called again at any time through Again, so it
 * first drops what an earlier start left running.
 */
#include "game/hotfix/HotfixManager.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/AssetBundleManager.h"
#include "data/GameDataManager.h"
#include "data/HotFixConstant.h"
#include "data/HotPatchManager.h"
#include "data/ObjectManager.h"
#include "data/ResourceManager.h"
#include "engine/Device.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "game/hotfix/HotFixDownLoadMenu.h"
#include "game/hotfix/HotFixDownloadFailMenu.h"
#include "game/hotfix/UIHotfix.h"
#include "game/start/UIStart.h"
#include "lib/Log.h"
#include "net/KbeConfigConst.h"

namespace {
HotPatchManager& Patches() { return HotPatchManager::GetInstance(); }
}  // namespace

HotfixManager& HotfixManager::GetInstance() { return GameManager::GetInstance().Object().GetOrAdd<HotfixManager>(); }

void HotfixManager::InitData(std::function<void()> completeCall) {
    Routines::StopAll(this);  // a start that the player has broken off must not end this one
    // The old callback would otherwise still report to the start that was broken off.
    GameDataManager::onGameDataCallback = nullptr;
    CloseProgress();
    completeCall_ = std::move(completeCall);
    failedDownloads = 0;
    ResourceManager::GetInstance().Init();
    ObjectManager::GetInstance().Init();
    Patches().Init();
    CheckHotfix();
}

void HotfixManager::CheckHotfix() {
    // Runs after unpacking, or at once if there is nothing to unpack; with isHotFix off the server
    // isn't asked for patches at all.
    const auto next = [this] { HotFixConstant::isHotFix ? HotFix() : StartOnFinish(); };
    if (!Patches().ComputeUnPackFile()) return next();
    Patches().StartUnackFile(next, [](float part, const std::string& sizes) {
        if (UIStart* start = UIStart::Current()) start->SetButtomBarInfo("正在解压缩文件 进度:" + sizes, static_cast<int>(part * 100));
    });
}

void HotfixManager::HotFix() {
    if (Device::Reaches(KbeConfigConst::Server_Current.Server_IP)) return CheckVersion();
    Fail(101, "网络链接失败，请检查网络链接是否正常", [] { GameManager::GetInstance().Relogin(); });
}

void HotfixManager::CheckVersion() {
    if (UIStart* start = UIStart::Current()) start->SetTips("正在检查更新……", true);  // a slow service leaves a way to report it
    Patches().CheckVersion(
        [this](bool needed) {
            UIStart* start = UIStart::Current();
            if (!needed || !start) return StartOnFinish();
            const Pathces& patches = *Patches().NewPatches();
            // The sum is in kilobytes and the menu wants megabytes: 5120 becomes 5.00 M.
            start->hotFixDownLoadMenu->DoShowTip_1(Patches().CurVersion(), std::to_string(patches.Version), patches.Des, Patches().LoadSumSize() / 1024,
                                                   [this] { OnClickStartDownLoad(); });
        },
        [this](const std::string& error) { ServerInfoError(error); });
}

void HotfixManager::OnClickStartDownLoad() {
    if (UIStart* start = UIStart::Current()) start->OnHotfix();
    StartDownLoad();
}

void HotfixManager::StartDownLoad() {
    // A panel that is still there is used again. If none can be made, the download runs without
    // it.
    if (!uiHotfix) {
        GameObject* panel = Templates::Instantiate("UIHotfix", GameObject::FindInScenes("Canvas"));
        uiHotfix = panel ? panel->Get<UIHotfix>() : nullptr;
    }
    if (uiHotfix) uiHotfix->InitData();
    Start1();
}

// From the failure screen. The list itself may be at fault, or an older one than the files.
void HotfixManager::StartAgain() {
    // Unlike CheckVersion, this goes straight to the download without a new offer, since the
    // player has already agreed. The count of failed downloads is kept.
    Patches().CheckVersion([this](bool needed) { needed ? Start1() : StartOnFinish(); }, [this](const std::string& error) { ServerInfoError(error); });
}

void HotfixManager::Start1() {
    Patches().StartDownLoadAB([this] { StartOnFinish(); }, [this](const std::string& names) { ItemError(names); });
    // The key holds one timer only, so the old one has to go before its key is overwritten. The
    // new one captures its own start time, and the seconds count from this attempt.
    TimeUtils::GetInstance().RemoveInterval(downLoadTimeKey);
    downLoadTimeKey = TimeUtils::GetInstance().AddInterval(this, [this, start = Time::SinceStart()](int) { ShowProgress(static_cast<float>(Time::SinceStart() - start)); });
}

void HotfixManager::ShowProgress(float seconds) {
    UIStart* start = UIStart::Current();
    if (!start || !Patches().IsDownloading()) return;
    // This is the average since the attempt began, not the speed of the moment: 3000 kilobytes
    // after 2 seconds give 1500, shown as 1.46 M/s. At 0 seconds the speed is 0, which avoids the
    // division.
    start->hotFixDownLoadMenu->DoShowTip_2(Patches().GetProgress(), seconds > 0 ? Patches().GetLoadSize() / seconds : 0);
}

void HotfixManager::CloseProgress() {
    TimeUtils::GetInstance().RemoveInterval(downLoadTimeKey);
    if (UIStart* start = UIStart::Current()) start->hotFixDownLoadMenu->DoHide();
    if (uiHotfix) uiHotfix->Close();
    // Cleared so that a second call closes nothing twice; ItemError calls this and then
    // StartOnFinish, which calls it again.
    uiHotfix = nullptr;
}

void HotfixManager::StartOnFinish() {
    UIStart* start = UIStart::Current();
    if (start) start->OnHotfix();
    // Must come before CloseProgress, which clears uiHotfix. The panel stands for a download that
    // took place, so a start without one doesn't claim an update.
    if (start && uiHotfix) start->SetTips("热更新完成", false);
    CloseProgress();
    Routines::Start(this, StartGame());
}

void HotfixManager::ServerInfoError(const std::string& error) {
    // The code follows from how the error text begins: 102 for a missing list, 103 for a damaged
    // one, 105 for the rest.
    const int code = error.starts_with(HotPatchManager::listMissing) ? 102 : error.starts_with(HotPatchManager::listDamaged) ? 103 : 105;
    Fail(code, "网络连接异常，如重试后无法解决，请联系客服~", [this] { CheckVersion(); });
}

void HotfixManager::ItemError(const std::string& names) {
    Log::Warning("HotfixManager: not downloaded: " + names);
    // Only InitData sets the count back. The first failure offers another try with code 100, the
    // second gives up and starts the game.
    if (++failedDownloads > 1) {  // the service's fault, it seems: what was there before still plays
        // Done here already, so that StartOnFinish finds no panel and leaves out the message that
        // the update is complete.
        CloseProgress();
        SceneManager::GetInstance().ShowCommonLineTip("更新没有成功，旅馆先照原样营业吧~");
        return StartOnFinish();
    }
    Fail(100, "更新失败，请尝试重新下载哦~", [this] { StartAgain(); });
}

void HotfixManager::Fail(int code, const std::string& text, std::function<void()> again) {
    if (UIStart* start = UIStart::Current()) start->hotFixDownloadFailMenu->DoShow(code, std::move(again), text);
    else StartOnFinish();
}

// InitData can stop this routine at any of its waits. The bundle configuration is loaded before
// the tables are asked for.
Routine HotfixManager::StartGame() {
    co_await Seconds(0.1f);
    co_await NextFrame();
    AssetBundleManager::GetInstance().LoadAssetBundleConfig();
    co_await NextFrame();
    // Has to be set before the tables begin to load, as InitData has left it null. The start
    // screen hears of the end first, then the caller.
    GameDataManager::onGameDataCallback = [this] {
        if (UIStart* start = UIStart::Current()) start->HotFixDone();
        if (completeCall_) completeCall_();
    };
    Manager<GameDataManager>().InitData();
}

#include "core/Game.h"

#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/LoadingManager.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/GameDataManager.h"
#include "data/PicturePainter.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "net/GameKbeManager.h"
#include "net/KeyValuePlayerData.h"
#include "net/PlayerDataManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "net/clientApp.h"
#include "ui/AnimComponents.h"
#include "ui/BaseTagMenu.h"
#include "ui/BugView.h"
#include "ui/CommonErrorMenu.h"
#include "ui/CommonLineTip.h"
#include "ui/CommonMSGBox.h"
#include "ui/CommonTipMenu.h"
#include "ui/CommonWarningTip.h"
#include "ui/MapScrollItems.h"
#include "ui/MyButton.h"
#include "ui/ScreenFit.h"
#include "ui/TimeRemain.h"
#include "ui/UIHider.h"
#include "ui/WaitingMenu.h"

namespace {
// The timers' beat: survives scene changes, as the timers of lasting owners do.
class TimerDriver : public Component {
public:
    void OnFrame() override { TimeUtils::GetInstance().Frame(); }
    void OnFocus(bool focused) override { TimeUtils::GetInstance().OnFocus(focused); }
};

GameObject& AddCanvas(const char* name, int order) {
    GameObject& canvas = GameObject::Create(name);
    canvas.Add<Canvas>().order = order;
    canvas.SetSizeDelta(Screen::CanvasSize());
    return canvas;
}

void BuildStartScene() {
    Templates::Instantiate("Common/FitCanvas", &AddCanvas("BorderCanvas", -10));
    GameObject& canvas = AddCanvas("Canvas", 0);
    AddCanvas("AssistCanvas", 10);
    AddCanvas("TopCanvas", 20);
    canvas.Add<SceneManager>();
    GameManager::GetInstance().DoAwake();
    Templates::Instantiate("UIStart", &canvas);
}

void BuildLoadingScene() { Templates::Instantiate("Loading", &AddCanvas("Canvas", 0)); }
}  // namespace

void Game::Start() {
    Templates::Register<LoadingManager>("LoadingManager");
    Templates::Register<CommonLineTip>("CommonLineTip");
    Templates::Register<CommonMSGBox>("CommonMSGBox");
    Templates::Register<BugView>("BugView");
    Templates::Register<CommonTipMenu>("CommonTipMenu");
    Templates::Register<CommonScrollItem>("CommonScrollItem");
    Templates::Register<CommonErrorMenu>("CommonErrorMenu");
    Templates::Register<CommonWarningTip>("CommonWarningTip");
    Templates::Register<WaitingMenu>("WaitingMenu");
    Templates::Register<MyButton>("Button");
    Templates::Register<HoldableButton>("HoldableButton");
    Templates::Register<BaseTagMenu>("BaseTagMenu");
    Templates::Register<UIHider>("UIHider");
    Templates::Register<TimeRemain>("TimeRemain");
    Templates::Register<SideUIFit>("SideUIFit");
    Templates::Register<FitImage>("FitImage");
    Templates::Register<FitCanvas>("FitCanvas");
    Templates::Register<OutSideUIFit>("OutSideUIFit");
    Templates::Register<OutSideUIFitCreater>("OutSideUIFitCreater");
    Templates::Register<DoShowHideAnimUtil>("DoShowHideAnimUtil");
    Templates::Register<DoSerieAnim>("DoSerieAnim");
    Templates::Register<MyAnimation>("MyAnimation");
    Templates::Register<LightAnim>("LightAnim");
    Templates::Register<IconRotate>("IconRotate");
    Templates::Register<SimpleMovementUtil>("SimpleMovementUtil");
    Templates::Register<ScaleBreath>("ScaleBreath");
    Templates::Register<ShakingObj>("ShakingObj");
    GameManager::Install<ResManager>(BaseManagerKind::Resources);
    GameManager::Install<GameDataManager>(BaseManagerKind::GameData);
    GameManager::Install<GameTimeManager>(BaseManagerKind::Time);
    GameManager::Install<GameKbeManager>(BaseManagerKind::GameKbe);
    GameManager::Install<ScreenManager>(BaseManagerKind::Screen);
    GameManager::Install<PlayerDataManager>(BaseManagerKind::PlayerData);
    PlayerDataManager::Install<TimePlayerData>(PlayerDataKind::Time);
    PlayerDataManager::Install<KeyValuePlayerData>(PlayerDataKind::KeyValue);
    InstallFeatures();
    KbeConfigConst::LoadPlayerID();
    GameTimeManager::ForgetServerTime();
    InstallPicturePainter();
    GameObject& client = GameObject::Create("ClientApp");
    client.KeepAcrossScenes();
    client.Add<clientApp>();
    GameObject& application = GameObject::Create("GameManager");
    application.KeepAcrossScenes();
    application.Add<TimerDriver>();
    application.Add<GameManager>();
    Scenes::Add(0, "Start", BuildStartScene);
    Scenes::Add(4, "0.5Loading", BuildLoadingScene);
    Scenes::Load(0);
}

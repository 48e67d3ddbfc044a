/*
 * Fills the engine's registries, then makes two objects that outlive scene changes, one for the
 * client and one for the managers, and loads the first scene. Start keeps a strict order:
 * settings, then templates, managers, player data and tables, then the features, and objects last,
 * so that what those look up is already registered. From then on TimerDriver passes each frame to
 * the work of other threads and to the timers, while the scenes are built by the two functions
 * that Start registers.
 */
#include "game/Game.h"

#include "core/GamePlayerData.h"
#include "core/GameScene.h"
#include "core/GameTimeManager.h"
#include "core/LoadingManager.h"
#include "core/SceneManager.h"
#include "core/Loom.h"
#include "core/TimeUtils.h"
#include "data/FmodSoundManager.h"
#include "data/GameDataManager.h"
#include "data/ResManager.h"
#include "data/SoundManager.h"
#include "diag/LogRecorderSo.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "diag/LogReporter.h"
#include "diag/StatusMonitor.h"
#include "diag/StatusMonitorView.h"
#include "diag/StatusReportSender.h"
#include "engine/Files.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/console/MyConsole.h"
#include "game/pictures/PicturePainter.h"
#include "game/tables/CommonDataLoader.h"
#include "game/tables/NewCommonLoader.h"
#include "game/tutorial/PlayerTempData.h"
#include "game/tutorial/TutorialManager.h"
#include "lib/Setting.h"
#include "net/GameKbeManager.h"
#include "net/KeyValuePlayerData.h"
#include "net/PlayerDataManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "net/ServerPlayerData.h"
#include "net/clientApp.h"
#include "sdk/GameSDKManager.h"
#include "sdk/SDKManager.h"
#include "ui/effects/EffectKinds.h"
#include "ui/fitting/ScreenFit.h"
#include "ui/popups/PopUpKinds.h"
#include "ui/widgets/WidgetKinds.h"

namespace {
// The beat of the timers and of what other threads hand over: survives scene changes, as the timers of lasting owners do.
class TimerDriver : public Component {
public:
    // The notch holds two insets, x for the left edge and y for the right one, so both come off
    // the width: 2400 pixels with {80, 40} leave an area that starts at 80 and is 2280 wide. It's
    // set anew each frame, so a change of the screen or the insets is followed, and before the
    // handed-over work and the timers run.
    void OnFrame() override {
        const Vec2 screen = Screen::Pixels(), notch = SDKManager::GetInstance().Notch();
        Screen::SetSafeArea({notch.x, 0, screen.x - notch.x - notch.y, screen.y});
        Loom::Frame();
        TimeUtils::GetInstance().Frame();
    }
    void OnFocus(bool focused) override { TimeUtils::GetInstance().OnFocus(focused); }
};

// Never from a patch: what is downloaded doesn't say where the next download comes from.
void ReadSettings() {
    // Without the file an empty object is parsed, so the loop adds nothing and the settings stay
    // as they are.
    const Json settings = Json::parse(Files::ReadShipped("settings.json").value_or("{}"));
    for (const auto& [name, value] : settings.members()) BuildSettings()[std::string(name)] = value.str();
}

void BuildStartScene() {
    // Runs through Scenes::Load(0), which Start calls after adding the GameManager. The canvas has
    // to come first, since UIStart is put under it, and the managers are awakened before that
    // screen exists.
    GameObject& canvas = GameScene::Build<UIManager>();
    MyConsole::AddToScreen();
    GameManager::GetInstance().DoAwake();
    Templates::Instantiate("UIStart", &canvas);
}

void BuildLoadingScene() { Templates::Instantiate("Loading", &Layers::Add(Layer::Menus)); }
}  // namespace

void Game::Start() {
    ReadSettings();
    Templates::Register<LoadingManager>("LoadingManager");
    Templates::Register<LogReporter>("LogReporter");
    Templates::Register<StatusReportSender>("StatusReportSender");
    StatusMonitorView::Install();
    RegisterPopUps();
    RegisterEffects();
    RegisterWidgets();
    GameManager::Install<ResManager>();
    GameManager::Install<GameDataManager>();
    GameManager::Install<GameTimeManager>();
    GameManager::Install<GameKbeManager>();
    GameManager::Install<GameSDKManager>();
    GameManager::Install<SoundManager>();
    GameManager::Install<FmodSoundManager>();
    GameManager::Install<ScreenManager>();
    GameManager::Install<PlayerDataManager>();
    GameManager::Install<TutorialManager>();
    PlayerDataManager::Install<GamePlayerData>();
    PlayerDataManager::Install<PlayerTempData>();
    PlayerDataManager::Install<TimePlayerData>();
    PlayerDataManager::Install<KeyValuePlayerData>();
    PlayerDataManager::Install<ServerPlayerData>();
    GameDataManager::Install<CommonDataLoader>();
    GameDataManager::Install<NewCommonLoader>();
    InstallFeatures();
    // The scene is looked up at each press, not captured, because it changes while this handler
    // stays. Between scenes there may be none, and the press does nothing.
    App::onBack = [] {
        if (SceneManager* scene = SceneManager::Current()) scene->GetCurrentSceneManager()->GoBack();
    };
    KbeConfigConst::LoadPlayerID();
    GameTimeManager::ForgetServerTime();
    InstallPicturePainter();
    GameObject& client = GameObject::Create("ClientApp");
    client.KeepAcrossScenes();
    client.Add<clientApp>();
    GameObject& application = GameObject::Create("GameManager");
    application.KeepAcrossScenes();
    application.Add<LogRecorderSo>();
    application.Add<StatusMonitor>();
    application.Add<TimerDriver>();
    // Added last, so the recorder, the monitor and the timers already stand beside it.
    application.Add<GameManager>();
    // The number is what Load asks for, so this 0 and the one below belong together.
    Scenes::Add(0, "Start", BuildStartScene);
    Scenes::Add(4, "0.5Loading", BuildLoadingScene);
    Scenes::Load(0);
}

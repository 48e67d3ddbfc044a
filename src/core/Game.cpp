/*
 * Puts the program together before its first scene runs. Start first registers the component
 * classes by name and the factories of the managers, then creates two objects that outlive scene
 * changes, and at last adds the scenes and loads the start scene. Building that scene calls
 * GameManager::DoAwake, which makes the managers from the factories, so what they need has to be
 * registered before the load. The same builder serves each later return to the start screen, while
 * Start's own registrations are not repeated by it.
 */
#include "core/Game.h"

#include "core/GameScene.h"
#include "core/GamePlayerData.h"
#include "core/GameTimeManager.h"
#include "core/LoadingManager.h"
#include "core/Loom.h"
#include "core/Steps.h"
#include "core/TimeUtils.h"
#include "data/FmodSoundManager.h"
#include "data/CommonDataLoader.h"
#include "data/GameDataManager.h"
#include "data/NewCommonLoader.h"
#include "data/PicturePainter.h"
#include "data/ResManager.h"
#include "data/SoundManager.h"
#include "diag/LogRecorderSo.h"
#include "game/story/NewStoryManager.h"
#include "game/tutorial/PlayerTempData.h"
#include "game/tutorial/TutorialManager.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/hotel/RoomsData.h"
#include "game/social/SocialPlayerData.h"
#include "net/GameKbeManager.h"
#include "net/KeyValuePlayerData.h"
#include "net/PlayerDataManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "net/ServerPlayerData.h"
#include "sdk/GameSDKManager.h"
#include "net/clientApp.h"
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
#include "ui/EffectKinds.h"
#include "ui/HttpImage.h"
#include "ui/MapScrollItems.h"
#include "ui/MyButton.h"
#include "ui/OfflineData.h"
#include "ui/PingUtil.h"
#include "ui/ScreenFit.h"
#include "ui/PingUtil.h"
#include "ui/TimeRemain.h"
#include "ui/UIBranchBox.h"
#include "ui/UIHider.h"
#include "ui/UINewsBox.h"
#include "ui/UINoticeBoxes.h"
#include "ui/UpLoadingMenu.h"
#include "ui/WaitingMenu.h"
#include "ui/WidgetKinds.h"

namespace {
// The beat of the timers and of what other threads hand over: survives scene changes, as the timers of lasting owners do.
class TimerDriver : public Component {
public:
    void OnFrame() override {
        // Loom comes before the timers, so whatever it runs in this frame has been done by the
        // time the timers are looked at.
        Loom::Frame();
        TimeUtils::GetInstance().Frame();
    }
    void OnFocus(bool focused) override { TimeUtils::GetInstance().OnFocus(focused); }
};

void BuildStartScene() {
    // The canvas comes first because UIStart is placed under it, and DoAwake runs in between so
    // that the managers exist before the start screen is made. GetInstance needs the GameManager
    // component, which Start adds before it loads this scene.
    GameObject& canvas = GameScene::Build<UIManager>();
    GameManager::GetInstance().DoAwake();
    Templates::Instantiate("UIStart", &canvas);
}

// Unlike the start scene this one leaves the managers alone: those of the previous scene stay
// registered until DoAwake runs again.
void BuildLoadingScene() { Templates::Instantiate("Loading", &GameScene::AddCanvas("Canvas", 0)); }
}  // namespace

void Game::Start() {
    // Each line ties a class to a name given as plain text, which the compiler can't compare with
    // the class. After renaming a class, check its text here as well.
    Templates::Register<LoadingManager>("LoadingManager");
    Templates::Register<CommonLineTip>("CommonLineTip");
    Templates::Register<CommonMSGBox>("CommonMSGBox");
    Templates::Register<BugView>("BugView");
    Templates::Register<CommonTipMenu>("CommonTipMenu");
    Templates::Register<CommonScrollItem>("CommonScrollItem");
    Templates::Register<CommonErrorMenu>("CommonErrorMenu");
    Templates::Register<CommonWarningTip>("CommonWarningTip");
    Templates::Register<CommonShutdownTip>("CommonShutdownTip");
    Templates::Register<CommonRwdTip>("CommonRwdTip");
    Templates::Register<CommonMoneyAnitip>("CommonMoneyAnitip");
    Templates::Register<CommonAniMenu>("CommonAniMenu");
    Templates::Register<CommonAwdAnim>("CommonAwdAnim");
    Templates::Register<CommonOpenChest>("CommonOpenChest");
    Templates::Register<CommonShowRewardMenu>("CommonShowRewardMenu");
    Templates::Register<CommonShowRewardMenuItem>("CommonShowRewardMenuItem");
    Templates::Register<CommonShowReward_PersonalDecorationItem>("CommonShowReward_PersonalDecorationItem");
    Templates::Register<CommonUseItemMenu>("CommonUseItemMenu");
    Templates::Register<CommonThreeSelectMenu>("CommonThreeSelectMenu");
    Templates::Register<UIBranchBox>("UIBranchBox");
    Templates::Register<CommonItemAniTip>("CommonItemAniTip");
    Templates::Register<CommonItemInfoView>("CommonItemInfoView");
    Templates::Register<CommonItemInfoMini>("CommonItemInfoMini");
    Templates::Register<CommonBuyItem>("CommonBuyItem");
    Templates::Register<CommonCostConfirmMenu>("CommonCostConfirmMenu");
    Templates::Register<CommonCatTagMenu>("CommonCatTagMenu");
    Templates::Register<CommonCatLevelUpMenu>("CommonCatLevelUpMenu");
    Templates::Register<CommonLoveTip>("CommonLoveTip");
    Templates::Register<WaitingMenu>("WaitingMenu");
    Templates::Register<UpLoadingMenu>("UpLoadingMenu");
    Templates::Register<UINewsBox>("UINewsBox");
    Templates::Register<UINetwordBox>("UINetwordBox");
    Templates::Register<UIErrorBox>("UIErrorBox");
    Templates::Register<HttpImage>("HttpImage");
    Templates::Register<PingUtil>("PingUtil");
    // The name differs from the class here: MyButton is registered as "Button".
    Templates::Register<MyButton>("Button");
    Templates::Register<HoldableButton>("HoldableButton");
    Templates::Register<BaseTagMenu>("BaseTagMenu");
    Templates::Register<UIHider>("UIHider");
    Templates::Register<TimeRemain>("TimeRemain");
    Templates::Register<PingUtil>("PingUtil");
    Templates::Register<SideUIFit>("SideUIFit");
    Templates::Register<FitImage>("FitImage");
    Templates::Register<FitStage>("FitStage");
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
    Templates::Register<OfflineData>("OfflineData");
    RegisterEffects();
    RegisterWidgets();
    // Nothing is made here yet: RegisterDataManager makes the managers when the start scene is
    // built. The order of these lines doesn't set the order in which managers start or update; the
    // table in GameManager.cpp does, and a kind without a row there is only reported as an error.
    GameManager::Install<ResManager>(BaseManagerKind::Resources);
    GameManager::Install<GameDataManager>(BaseManagerKind::GameData);
    GameManager::Install<GameTimeManager>(BaseManagerKind::Time);
    GameManager::Install<GameKbeManager>(BaseManagerKind::GameKbe);
    GameManager::Install<GameSDKManager>(BaseManagerKind::GameSDK);
    GameManager::Install<SoundManager>(BaseManagerKind::Sound);
    GameManager::Install<FmodSoundManager>(BaseManagerKind::FMOD_Sound);
    GameManager::Install<ScreenManager>(BaseManagerKind::Screen);
    GameManager::Install<PlayerDataManager>(BaseManagerKind::PlayerData);
    GameManager::Install<NewStoryManager>(BaseManagerKind::NewStory);
    GameManager::Install<TutorialManager>(BaseManagerKind::Tutorial);
    // Player data is installed by kind, like the managers above, and before the start scene is
    // built.
    PlayerDataManager::Install<GamePlayerData>(PlayerDataKind::Game);
    PlayerDataManager::Install<PlayerTempData>(PlayerDataKind::Temp);
    PlayerDataManager::Install<TimePlayerData>(PlayerDataKind::Time);
    PlayerDataManager::Install<RoomsData>(PlayerDataKind::Room);
    PlayerDataManager::Install<SocialPlayerData>(PlayerDataKind::Social);
    PlayerDataManager::Install<KeyValuePlayerData>(PlayerDataKind::KeyValue);
    PlayerDataManager::Install<ServerPlayerData>(PlayerDataKind::Server);
    GameDataManager::Install<CommonDataLoader>(LoaderType::CommonData);
    GameDataManager::Install<NewCommonLoader>(LoaderType::NewCommon);
    Steps::Sample("Activity/CommonTipMenu", [] { return Args{CommonTip("怎么照顾猫咪", {"每天摸一摸，[cr]亲密度[/cr]会慢慢变高。", "饿了就去厨房做一份料理。"})}; });
    Steps::Sample("ErrorBox", [] { return Args{std::string("旅馆里出现了异常情况，请向客服反馈~")}; });
    // Has to stay ahead of the first load: the managers' table also lists kinds not installed
    // above, such as Task and Guest, and RegisterDataManager passes over a kind that has no
    // factory at that moment.
    InstallFeatures();
    // ShowErr puts the player's ID into its dialog, so it is loaded before any scene can report a
    // fault.
    KbeConfigConst::LoadPlayerID();
    GameTimeManager::ForgetServerTime();
    InstallPicturePainter();
    GameObject& client = GameObject::Create("ClientApp");
    // Loading another scene must not take the client with it; the same holds for the object below.
    client.KeepAcrossScenes();
    client.Add<clientApp>();
    GameObject& application = GameObject::Create("GameManager");
    // The managers' holders are created as children of this object, so they live on through scene
    // changes and go only when RegisterDataManager destroys them.
    application.KeepAcrossScenes();
    application.Add<LogRecorderSo>();
    application.Add<TimerDriver>();
    // Added before the load below, since BuildStartScene reaches for the instance that this
    // component sets in OnCreate.
    application.Add<GameManager>();
    Scenes::Add(0, "Start", BuildStartScene);
    // GameManager::Relogin loads this scene by its number, kept there as loadingScene, so the two
    // must change together.
    Scenes::Add(4, "0.5Loading", BuildLoadingScene);
    // Stays last: the start scene uses the templates, factories and objects set up above.
    Scenes::Load(0);
}

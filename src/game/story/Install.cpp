/*
 * Connects the story to the rest of the game through one call, InstallStory. It fills storyHooks
 * with small lambdas, so that menus can ask about the story without including its classes, then
 * installs the managers, the data tables and the player's data, and registers the page and menu
 * classes under their names. Last come a "story" step and a sample for NewStoryMenu, which start
 * an act directly. The lambdas look their manager up at the moment of the call, so the hooks can
 * be filled before anything is installed.
 */
#include <stdexcept>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/story/BranchPlayerData.h"
#include "game/story/CatStories.h"
#include "game/story/NewStoryLoader.h"
#include "game/story/NewStoryManager.h"
#include "game/story/NewStoryMenu.h"
#include "game/story/PlayerStoryData.h"
#include "game/story/StoryCollectionMenu.h"
#include "game/story/StoryPages.h"
#include "game/story/StoryTalkPage.h"
#include "game/story/StoryUnlockFuncPage.h"
#include "game/tutorial/HardTutorialController.h"
#include "game/tutorial/TutorialManager.h"
#include "game/tutorial/TutorialPageManager.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/CommonTutorialReciver.h"

namespace {
// Null while no such manager exists. The hooks test for that and answer false; the step and the
// sample further down use the pointer directly and so need the manager to be there.
NewStoryManager* Stories() { return FindManager<NewStoryManager>(); }
}  // namespace

void InstallStory() {
    storyHooks.begin = [](const std::string& trigger) { return Stories() && Stories()->CheckAndInitStory(trigger); };
    storyHooks.isPlaying = [] { return Stories() && Stories()->isPlayingStory; };
    storyHooks.isTutorial = [] { return Stories() && Stories()->IsTutorial(); };
    // The answer is turned round here, and the loader is asked instead of the manager. A key that
    // the loader doesn't know counts as open, so it isn't locked.
    storyHooks.isLocked = [](const std::string& function) { return !NewStoryLoader::CheckIsFuncUnlockWithKey(function); };
    storyHooks.isDone = [](const std::string& act) { return Stories() && Stories()->CheckStoryRefId(act); };
    // Tests the mark at which the tutorial manager stands now; without that manager nothing goes
    // on.
    storyHooks.goesOn = [] {
        auto* tutorial = FindManager<TutorialManager>();
        return tutorial && tutorial->CheckActToPlay(tutorial->currentBeginMark);
    };
    GameManager::Install<NewStoryManager>();
    GameDataManager::Install<NewStoryLoader>();
    PlayerDataManager::Install<PlayerStoryData>();
    GameDataManager::Install<StoryLinesLoader>();
    GameDataManager::Install<CatStoryLoader>();
    GameManager::Install<CatStoryManager>();
    PlayerDataManager::Install<BranchPlayerData>();
    PlayerDataManager::Install<CatStoryPlayerData>();
    Templates::Register<CatStorySelectMenu>("CatStorySelectMenu");
    Templates::Register<StoryCollectionMenu>("StoryCollectionMenu");
    Templates::Register<NewStoryMenu>("NewStoryMenu");
    Templates::Register<HiddenByStory>("HiddenByStory");
    Templates::Register<StoryTalkPage>("StoryTalkPage");
    Templates::Register<StorySelectPage>("StorySelectPage");
    Templates::Register<StoryNewPicPage>("StoryNewPicPage");
    Templates::Register<StoryPicPage>("StoryPicPage");
    Templates::Register<StoryHintPage>("StoryHintPage");
    Templates::Register<StoryAniPage>("StoryAniPage");
    Templates::Register<StoryAwdPage>("StoryAwdPage");
    Templates::Register<StoryPausePage>("StoryPausePage");
    Templates::Register<StoryUnlockFuncPage>("StoryUnlockFuncPage");
    Templates::Register<StoryNewTutorialPage>("StoryNewTutorialPage");
    Templates::Register<StoryTutorialPage>("StoryTutorialPage");
    Templates::Register<TutorialPageManager>("TutorialPageManager");
    Templates::Register<HighLightUITool>("HighLightUITool");
    Templates::Register<WaitForNextStepTool>("WaitForNextStepTool");
    Templates::Register<HardTutorialController>("HardTutorialController");
    Templates::Register<CommonTutorialReciver>("CommonTutorialReciver");
    // InitStory skips triggers, conditions and the list of done acts. Its kind defaults to Main,
    // so ids of branches and cats' tales aren't found here and throw.
    Steps::Add("story", [](const std::string& act) {  // "story 50_4": plays it, whatever the player has done
        if (!Stories()->InitStory(act)) throw std::runtime_error("there is no such act");
        SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
    });
    // The act is prepared as a replay, so showing the sample neither records it as done nor hands
    // out its rewards.
    Steps::Sample("NewStoryMenu", [] {
        Stories()->InitStory("50_1", NewStoryManager::Kind::Main, true);
        return Args{};
    });
}

/*
 * Leads the player from one tutorial act to the next. StoryPeriod names the act that is due; a
 * screen reports its moment through Advise, and the act begins if it waits for that moment. When
 * it is done, AddDoneStory clears StoryPeriod and reports to the server, whose first reply renews
 * the list of done acts and whose second names the next act. Those who registered with
 * WhenNextIsKnown wait until both requests are over.
 */
#include "game/tutorial/TutorialManager.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "game/story/CatStories.h"
#include "game/story/NewStoryManager.h"
#include "game/story/PlayerStoryData.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "net/GameKbeManager.h"
#include "ui/menus/UIManager.h"

bool TutorialManager::CheckActToPlay(StoryBeginMark moment) {
    const Story* act = FindTable<StoryLoader>() ? Table<StoryLoader>().GetStory(StoryPeriod) : nullptr;
    auto* stories = FindManager<NewStoryManager>();
    // InitStory stands last because it has an effect: a wrong moment or a story that is still
    // playing ends the chain before it.
    return act && act->BeginMark == moment && stories && !stories->isPlayingStory && stories->InitStory(StoryPeriod, NewStoryManager::Kind::Tutorial);
}

bool TutorialManager::Advise(StoryBeginMark moment) {
    const auto* progress = FindData<PlayerStoryData>();
    const auto* tasks = FindData<NewPlayerTaskPlayerData>();
    if (!progress || progress->playerVersion != 0 || !tasks || tasks->GetEndPercent() < 100) return false;
    auto* tutorial = FindManager<TutorialManager>();
    const Story* next = Table<StoryLoader>().GetStory(tutorial->StoryPeriod);
    // The lock of the act's level is asked before CheckActToPlay, which would already begin the
    // act.
    const bool begins = next && GetTaleLock("level#" + next->Levelpart).empty() && tutorial->CheckActToPlay(moment);
    if (begins) SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
    return begins;
}

bool TutorialManager::CheckStoryDone(const std::string& id) const { return std::ranges::find(*DoneStoryPeriod, id) != DoneStoryPeriod->end(); }

bool TutorialManager::AddDoneStory(const std::string& id) {
    // The act that is due goes even if the id was done before; only a new id is added and
    // reported.
    StoryPeriod.clear();
    if (CheckStoryDone(id)) return false;
    DoneStoryPeriod->push_back(id);
    if (const Story* act = Table<StoryLoader>().GetStory(id)) currentBeginMark = act->BeginMark;
    Report(id);                                                    // at once: its reward has been given
    return true;
}

// --- with the server ---

void TutorialManager::Report(const std::string& id) {
    // The callback carries the hold on asking_ and passes it to the second request, so the lock
    // stays busy between the two replies.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 301}, {"tutorialStepUpdate", id}}), this, [this, asking = asking_.Take()](const Json& reply) {
        *DoneStoryPeriod = MyJsonUtils::ReadStringList(reply, "tutorialStep");
        CheckCurrentStory(asking);
    });
}
void TutorialManager::CheckCurrentStory(const Lock::Hold& asking) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 302}}), this, [this, asking](const Json& reply) { StoryPeriod = reply["currentTutorial"].str(); });
}
void TutorialManager::WhenNextIsKnown(const Owner& owner, std::function<void()> call) {
    // Queued first and given afterwards, so that an immediate call takes the same way as one that
    // waits.
    known_.Add(owner, std::move(call));
    if (!asking_.Busy()) known_.Give();
}

// --- by parts of the game ---

std::vector<Story> TutorialManager::CheckLevelStory(const std::string& levelPart) const {
    const std::vector<Story> acts = Table<StoryLoader>().GetCurrentLevelStoryInfo(levelPart);
    // One open act is enough to return them all, the done ones included. For a level without acts
    // all_of is true, and the result is empty as well.
    const bool allDone = std::ranges::all_of(acts, [this](const Story& act) { return CheckStoryDone(act.StoryId); });
    return allDone ? std::vector<Story>{} : acts;
}
void TutorialManager::ActiveStoryPeriod(const std::vector<Story>& acts, StoryBeginMark mark) {
    if (acts.empty()) return StoryPeriod.clear();
    const auto act = std::ranges::find(acts, mark, &Story::BeginMark);
    // Without an act of that mark StoryPeriod keeps its value; only an empty list clears it.
    if (act != acts.end()) StoryPeriod = act->StoryId;
}

// What is wrong in the acts.
#include <algorithm>
#include <iterator>
#include <map>
#include <set>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "engine/Figure.h"
#include "engine/Files.h"
#include "engine/Template.h"
#include "game/collect/CollectGameLoader.h"
#include "game/story/NewStoryLoader.h"
#include "game/story/StoryGuide.h"
#include "game/tables/ContentCheck.h"
#include "game/tutorial/HardTutorialController.h"
#include "game/tutorial/TutorialPageManager.h"
#include "lib/Log.h"
#include "ui/widgets/CommonTutorialReciver.h"

namespace {
using enum ProgressType;

// Reports and goes on, so one run can list many mistakes. `what` is put together even when the
// condition holds, so its parts have to be valid in both cases.
void Need(bool is, const std::string& where, const std::string& what) {
    if (!is) Log::Error("stories, " + where + ": " + what);
}
// An empty id names no act and passes, which makes such a field optional.
void NeedAct(const Acts& acts, const std::string& where, const std::string& id) { Need(id.empty() || acts.Contains(id), where, "there is no act " + id); }

void CheckCondition(const ContentCheck& check, const Acts& acts, const NewStory& act) {
    std::vector<std::string> fields = MyStringUtil::Split(act.triggerType, '#');
    // Fields that aren't written become empty ones, so the indexes below exist. "2#50_3#50_7#12@4"
    // asks for the acts 50_3 and 50_7 and the item 12; without '@' the whole last field is the
    // item.
    fields.resize(4);
    const std::string& kind = fields[0];
    Need(kind.size() == 1 && kind >= "0" && kind <= "7", act.refId, "no condition is called " + act.triggerType);
    if (kind != "5" && kind != "6") NeedAct(acts, act.refId, fields[1]);
    if (kind == "2") NeedAct(acts, act.refId, fields[2]);
    if (kind == "2" && !fields[3].empty()) check.Item("stories, " + act.refId, fields[3].substr(0, fields[3].find('@')));
    if (kind == "3") check.Cat("stories, " + act.refId, MyJsonUtils::ParseInt(fields[2]));
    if (act.trigger.starts_with("9#")) Need(SceneManager::HasMenu(act.trigger.substr(2)), act.refId, "there is no menu " + act.trigger.substr(2));
}

void CheckSpeaker(const ContentCheck& check, const ProgressData& step) {
    // "npc_7" gives "npc" and "7". "me" has no '_', and std::min keeps the start at 2, where
    // substr() returns an empty string; at 3 it would throw.
    const std::string kind = step.role.substr(0, step.role.find('_')), number = step.role.substr(std::min(step.role.size(), kind.size() + 1));
    if (kind == "Cat" || kind == "c" || kind == "u") check.Cat("stories, " + step.refId, MyJsonUtils::ParseInt(number));
    else if (kind == "npc") Need(*NewStoryLoader::OtherAnimalName(MyJsonUtils::ParseInt(number)), step.refId, "nobody is " + step.role);
    else Need(kind == "me" || kind == "aside", step.refId, "nobody is \"" + step.role + "\"");
    if (step.type != Talk) return;
    Need(kind != "aside" || step.contentType == "middle", step.refId, "the narrator stands in the middle");
    // An empty `ani` means the normal face: npc_7 needs Face_7_Normal, and "me" needs
    // Face_0_Normal.
    if (kind == "me" || kind == "npc") check.Picture("stories, " + step.refId, "StoryFace/Face_" + (kind == "me" ? "0" : number) + "_" + (step.ani.empty() ? "Normal" : step.ani));
}

// Whether something is under way that tells the story to go on.
bool IsAnswered(const NewStory& act, int pause) {
    constexpr const char* answering[] = {"SetRoomName", "SetNickName", "showDailyEvent"};
    // Looks at the step numbered just before the pause; with a gap in the numbers there is none,
    // and the pause counts as unanswered.
    const auto before = act.steps.find(pause - 1);
    return before != act.steps.end() && std::ranges::find(answering, before->second.msgData) != std::end(answering);
}

// Templates by the name that their objects have in the scene.
const std::map<std::string, std::string>& Screens() {
    static const std::map<std::string, std::string> screens = [] {
        std::map<std::string, std::string> all;
        for (const std::string& file : Files::ListContent("ui")) {
            const std::string name = file.substr(0, file.rfind('.'));
            // A file Farm/OrderCard is found under OrderCard. Of two files with the same last name
            // emplace() keeps the first.
            all.emplace(name.substr(name.rfind('/') + 1), name);
        }
        // Objects whose name in the scene differs from their template's. Assignment, unlike
        // emplace(), wins over a file of that name.
        all["UIIndoor"] = "UI/NewIndoor/NewUIIndoorMenu";
        all["kitchenItem_1"] = "Kitchen/KitchenItem";
        all["order_1_1"] = "Farm/OrderCard";
        return all;
    }();
    return screens;
}

// A node of a screen; what isn't in its template is a row, with one of its own.
void CheckTarget(const std::string& where, const std::string& path) {
    // The first part has no node to search in, so it must be a screen. In
    // "UIIndoor/kitchenItem_1/Icon" the search begins in the indoor menu; if kitchenItem_1 isn't a
    // node there, it goes on in Kitchen/KitchenItem, where Icon then has to be.
    const GameObject* node = nullptr;
    for (const std::string& part : MyStringUtil::Split(path, '/')) {
        const GameObject* next = node ? node->Find(part) : nullptr;
        if (!next)
            if (const auto screen = Screens().find(part); screen != Screens().end()) next = Templates::Load(screen->second);
        if (!next) return Need(false, where, "nothing is called " + path);
        node = next;
    }
}

void CheckTutorial(const ProgressData& step) {
    const std::string name = (step.type == Tutorial ? "Story/HardT/" : "Story/NewTutorial/") + step.tutorialType;
    const GameObject* tutorial = Templates::Exists(name) ? Templates::Load(name) : nullptr;
    if (!tutorial) return Need(false, step.refId, "there is no tutorial " + name);
    // Stages are what the lines of talk are measured against: two WaitForNextStepTool and one
    // HighLightUITool make 3, so up to three lines fit. A HardTutorialController adds 1 at most,
    // however many targets it names.
    std::size_t stages = tutorial->GetInChildren<WaitForNextStepTool>().size();
    for (const auto* light : tutorial->GetInChildren<HighLightUITool>()) {
        Need(light->TargetCount() > 0, name, "it points at nothing");
        ++stages;
        for (const std::string& path : light->hightLightObjPaths) CheckTarget(name, path);
        for (const std::string& key : light->hightLightObjEventKeys) Need(std::ranges::find(CommonTutorialReciver::keys, key) != std::end(CommonTutorialReciver::keys), name, "nothing has the key " + key);
    }
    for (const auto* hard : tutorial->GetInChildren<HardTutorialController>()) {
        stages += hard->DynamicTarget || !hard->targetName.empty();
        for (const auto* paths : {&hard->targetName, &hard->watched})
            for (const std::string& path : *paths) CheckTarget(name, path);
    }
    Need(stages > 0, name, "it teaches nothing");
    // With no stage one line is still let through; the check above has reported that tutorial
    // already.
    Need(step.speakTipList.size() <= std::max<std::size_t>(stages, 1), step.refId, "it has more lines than targets");
}

// What the screens do for the story.
void CheckMessage(const ProgressData& step) {
    constexpr const char* wishes[] = {"SetNickName", "SetRoomName", "showDailyReward", "showQuickStoreMenu", "showDailyEvent", "JumpCollect", "JumpFurniture", "mineSweep",
                                      "Custom", "CheckHotel", "OpenCreateCustomer", "StopIndoorSpawn", "ActivateIndoorSpawn"};
    constexpr const char* kinds[] = {"openBtnJump#", "closeBtnJump#", "end#"};
    // Wishes have to match in full, the kinds by their beginning, as more follows the '#'.
    const bool isKnown = std::ranges::find(wishes, step.msgData) != std::end(wishes) || std::ranges::any_of(kinds, [&](const char* kind) { return step.msgData.starts_with(kind); });
    Need(isKnown, step.refId, "nobody hears \"" + step.msgData + "\"");
}

void CheckStep(const ContentCheck& check, const NewStory& act, const ProgressData& step) {
    const std::string where = "stories, " + step.refId;
    if (step.type == Talk || step.type == Select) {
        CheckSpeaker(check, step);
        Need(!step.content.empty(), step.refId, "nothing is said");
        // Here an empty id or "0" means no picture, whereas a NewPic step below has to have one.
        if (!step.imageID.empty() && step.imageID != "0") check.Picture(where, "Story/Story_" + step.imageID);
    }
    if (step.type == Select) Need(step.contentList.size() == 2, step.refId, "a choice has two answers");
    if (step.type == NewPic) check.Picture(where, "Story/Story_" + step.imageID);
    if (step.type == Ani) Need(step.aniData.empty() || Figures::Find(step.aniData), step.refId, "there is no figure " + step.aniData);
    if (step.type == Awd) Need(step.rewardList.size() == 1, step.refId, "its card shows one reward");
    for (const RewardItem& reward : step.rewardList) {
        Need(reward.rewardType == RewardType::Item, step.refId, "stories give items only");
        check.Reward(where, reward);
    }
    if (step.type == UnlockFunc) Need(Table<NewStoryLoader>().GetUnlockFuncData(step.funcKey), step.refId, "there is no function " + step.funcKey);
    if (step.type == Msg) CheckMessage(step);
    if (step.type == Tutorial || step.type == NewTutorial) CheckTutorial(step);
    if (step.type == Pic) Need(Templates::Exists("Story/Pics/" + step.imageID), step.refId, "there is no picture " + step.imageID);
    // A pause ends by its time or by the answer to the step before it; with neither, the act would
    // stand still.
    if (step.type == Pause) Need(step.pauseTime > 0 || IsAnswered(act, step.step), step.refId, "nothing ends that pause");
}

std::vector<int> Following(const ProgressData& step) {
    // A choice at step 4 with answers to 5 and 8 gives {5, 8}, a Jump without answers gives its
    // target and not step 5, and another step without answers gives {5}.
    std::vector<int> steps;
    for (const SelectItem& answer : step.contentList) steps.push_back(answer.nextStep);
    if (step.type == Jump) steps.push_back(step.nextStep);
    else if (steps.empty()) steps.push_back(step.step + 1);
    return steps;
}

void CheckWays(const NewStory& act) {
    std::set<int> ending;                        // a way leads from there to the end
    // `known` and `before` start unequal so that the loop runs at least once, and it stops when a
    // round adds nothing. A number that isn't a step is the end. With 1 to 2, 2 to 3 or 9, and 3
    // back to 1, the first round finds 2 through the missing 9, the second finds 1 and then 3;
    // without the 9 the three would be reported.
    for (std::size_t known = 0, before = 1; known != before;) {
        before = ending.size();
        for (const auto& [number, step] : act.steps)
            if (std::ranges::any_of(Following(step), [&](int next) { return !act.steps.contains(next) || ending.contains(next); })) ending.insert(number);
        known = ending.size();
    }
    for (const auto& [number, step] : act.steps) Need(ending.contains(number), step.refId, "no way leads from it to the end");
}
// Each act waits for others that can be done before it.
void CheckOrder(const Acts& acts) {
    std::set<std::string> reached;
    // Grows `reached` until a round adds nothing. Acts that wait for no act of this set start it;
    // if A waits for B and B for A, neither gets in and both are reported.
    for (std::size_t before = 1; before != reached.size();) {
        before = reached.size();
        for (const auto& [id, act] : acts) {
            const std::vector<std::string> fields = MyStringUtil::Split(act.triggerType, '#');
            if (fields.size() < 2 || !acts.Contains(fields[1]) || reached.contains(fields[1])) reached.insert(id);
        }
    }
    for (const auto& [id, act] : acts) Need(reached.contains(id), id, "it waits for acts that wait for it");
}

// Functions that no act unlocks stay closed for ever.
void CheckFunctions(const ContentCheck& check, const NewStoryLoader& table) {
    std::set<std::string> unlocked;
    for (const auto& [id, act] : table.GetAllStory())
        for (const std::string& key : table.GetFuncKeysInStory(id)) unlocked.insert(key);
    for (const auto& [id, function] : table.getAllUnlockFuncData()) {
        check.Picture("NewStory, function " + id, function.iconRes);
        // A showType longer than one character is an act's id. A single character isn't looked up,
        // but like an id it spares the function the need of an act that unlocks it.
        if (function.showType.size() > 1) NeedAct(table.GetAllStory(), "function " + id, function.showType);
        if (const std::string button = function.ButtonPath(); !button.empty()) CheckTarget("function " + id, button);
        Need(!function.showType.empty() || unlocked.contains(id), "function " + id, "no act unlocks it");
    }
}
}  // namespace

void CheckStories(const ContentCheck& check, const std::string& folder, const Acts& acts) {
    for (const auto& [id, act] : acts) {
        Need(!act.steps.empty(), id, "nothing happens");
        NeedAct(acts, id, act.nextRefId);
        if (act.unlockReq.starts_with("level#"))
            Need(Table<CollectGameLoader>().GetCollectLevelData(CollectGameLevel(act.unlockReq.substr(6))), id, "there is no " + act.unlockReq);
        // Looked up in the main table even when `acts` holds the branch stories, unlike nextRefId,
        // which has to be in the same set.
        if (act.unlockReq.starts_with("story#")) NeedAct(Table<NewStoryLoader>().GetAllStory(), id, act.unlockReq.substr(6));
        CheckCondition(check, acts, act);
        for (const auto& [number, step] : act.steps) CheckStep(check, act, step);
        CheckWays(act);
        for (const auto* rewards : {&act.needs, &act.cost})
            for (const RewardItem& item : *rewards) check.Reward(folder + ", " + id, item);
        // The other half of the "end#" messages: an ending needs a step that sends its id, such as
        // "end#3" for ending 3.
        for (const CatStoryEndData& ending : act.endings)
            Need(std::ranges::any_of(act.steps, [&](const auto& step) { return step.second.msgData == "end#" + ending.refId; }), id, "nothing leads to ending " + ending.refId);
    }
    CheckOrder(acts);
}

void NewStoryLoader::Check(const ContentCheck& check) const {
    // The two sets are checked apart, so the order of the acts and the next act are settled within
    // each.
    CheckStories(check, "stories", allStory);
    CheckStories(check, "branchstories", branches_);
    CheckFunctions(check, *this);
    for (const std::string& button : StoryGuide::Buttons()) CheckTarget("the way to the story", button);
}

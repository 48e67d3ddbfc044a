/*
 * Chooses the act that a trigger begins, walks its steps and settles what it gives. The
 * CheckAndInit methods pick an act and InitStory copies it into current_; nothing moves until the
 * menu calls BindNewStoryMenu. From then on GoIndex runs the steps without a page by itself and
 * stops at one with a page, until a missing step number leads to EndStory. That finishes the act
 * and either binds the next one to the same menu or lets the menu go and calls completeCall.
 * _UpdateData drops an act whose menu has vanished.
 */
#include "game/story/NewStoryManager.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/cats/PlayerCatsData.h"
#include "game/fame/FamePlayerData.h"
#include "game/guests/ShoppingManager.h"
#include "game/items/AdvBonusLoader.h"
#include "game/messages/MessageManager.h"
#include "game/story/BranchPlayerData.h"
#include "game/story/CatStories.h"
#include "game/story/NewStoryLoader.h"
#include "game/story/NewStoryMenu.h"
#include "game/story/PlayerStoryData.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "game/tutorial/TutorialManager.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/StatisticsHelper.h"

namespace {
constexpr const char* jumpButtons = "SaveLocalJumpBtnKey";


void Tell(int event, const std::string& act, const ProgressData* step = nullptr) {
    Json message = Json::object({{"storyRefID", act}});
    if (step) message.set("msgData", step->msgData).set("msgRemark", step->msgRemark);
    QEventSystem::GetInstance().Send(event, message);
}

// Each kind has its own table, so an id means something only together with its kind. Null when the
// table lacks it.
const NewStory* Find(NewStoryManager::Kind kind, const std::string& id) {
    switch (kind) {
        case NewStoryManager::Kind::Main: return Table<NewStoryLoader>().GetStory(id);
        case NewStoryManager::Kind::Branch: return Table<NewStoryLoader>().GetAllBranchStory().Find(id);
        case NewStoryManager::Kind::Tutorial: return Table<StoryLoader>().GetContent(id);
        case NewStoryManager::Kind::Cat: return Table<CatStoryLoader>().GetStory(id);
    }
    return nullptr;
}

// What a replay leaves out: it changes the game, or waits for screens that aren't there.
bool IsOnlyLived(const ProgressData& step) {
    using enum ProgressType;
    // A pause with a time of its own ends by itself and stays in a replay; one with 0 would wait
    // for a screen.
    return step.type == Msg || step.type == Tutorial || step.type == NewTutorial || (step.type == Pause && step.pauseTime <= 0);
}

// "5_12@3": more than three; "5_12@-3": less.
bool FitsBag(const std::string& condition) {
    if (condition.empty()) return true;
    const std::vector<std::string> fields = MyStringUtil::Split(condition, '@');
    // Both comparisons are strict. With "5_12@3" a player who holds 4 fits and one with 3 doesn't;
    // with "5_12@-3" it takes 2 or fewer. A count of 0 fits nobody. The '@' is required, since
    // at(1) throws without a second field.
    const int count = MyJsonUtils::ParseInt(fields.at(1)), held = Data<ItemPlayerData>().GetItemAmount(fields[0]);
    return count > 0 ? held > count : count < 0 && held < -count;
}
}  // namespace

void NewStoryManager::InitData() {
    // Cleared first, so that a second call doesn't double the list.
    saveLocalJumpBtnList.clear();
    const Json saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(jumpButtons).value_or(Json());
    for (const Json& id : saved["valList"]) saveLocalJumpBtnList.push_back(id.str());
}

// When the menu is closed, or goes with its scene, the act isn't done: it begins anew another time.
void NewStoryManager::_UpdateData() {
    guide_.Update(*this);
    // isBound_ keeps an act alive that InitStory has prepared but no menu has taken over yet. Once
    // bound, a lost or inactive menu ends it here without FinishAct, and completeCall is dropped
    // uncalled.
    if (!isBound_ || (newStoryMenu && newStoryMenu->Object().ActiveSelf())) return;
    isBound_ = isPlayingStory = false;
    completeCall = nullptr;
}

bool NewStoryManager::CheckStoryRefId(const std::string& id) const { return FindData<PlayerStoryData>() && Data<PlayerStoryData>().CheckStoryRefId(id); }

// --- which act begins ---

bool NewStoryManager::Fits(const NewStory& act, const std::string& trigger, const std::string& done) const {
    if (act.trigger != trigger || !GetTaleLock(act.unlockReq).empty()) return false;
    std::vector<std::string> fields = MyStringUtil::Split(act.triggerType, '#');
    const std::string kind = fields[0];
    // Fills absent parameters with empty strings, so "0" or "1#50_3" can be read like a full
    // condition. The references below must be taken after this, because resize may move the
    // strings.
    fields.resize(4);
    const std::string &first = fields[1], &second = fields[2], &third = fields[3];
    const auto isDone = [&](const std::string& id) { return id == done || CheckStoryRefId(id); };
    // Stands before the test for done acts, because this kind may play again. It asks for what is
    // really done and leaves the assumed `done` aside.
    if (kind == "2") return (first.empty() || CheckStoryRefId(first)) && !CheckStoryRefId(second) && FitsBag(third);
    // The remaining kinds play once. The assumed act is excluded too, or CheckTrigger could name
    // the same act for both triggers.
    if (CheckStoryRefId(act.refId) || act.refId == done) return false;
    if (kind == "0") return true;
    if (kind == "1") return isDone(first);
    if (kind == "3") return isDone(first) && Data<PlayerCatsData>().CheckCat(MyJsonUtils::ParseInt(second));
    // The split has cut the message key in two; it is joined again here, so "4#50_3#7#x" looks for
    // "7#x".
    if (kind == "4") return isDone(first) && MessageManager::GetInstance().CheckMessageKey(second + "#" + third);
    if (kind == "5") return Data<FamePlayerData>().fameLevel == MyJsonUtils::ParseInt(first);
    if (kind == "6") return Data<HotelLevelPlayerData>().currentLevel >= MyJsonUtils::ParseInt(first);
    if (kind == "7") return (first.empty() || isDone(first)) && Data<NewPlayerTaskPlayerData>().HasReached(MyJsonUtils::ParseInt(second), MyJsonUtils::ParseInt(third));
    // An unknown kind doesn't begin.
    return false;
}

// The first act that fits wins, so the order of the table decides between acts with the same
// trigger.
std::string NewStoryManager::GetStoryLoaderRefID(const std::string& trigger, const std::string& done) const {
    if (FindTable<NewStoryLoader>() && FindData<PlayerStoryData>())
        for (const auto& [id, act] : Table<NewStoryLoader>().GetAllStory())
            if (Fits(act, trigger, done)) return id;
    return "";
}

bool NewStoryManager::CheckAndInitStory(const std::string& trigger) {
    if (GameManager::flag_OppenAllStory || isPlayingStory) return false;
    const std::string id = GetStoryLoaderRefID(trigger);
    // The order matters: an id is found only when the player's data exists, which makes the Data
    // call after it possible. With a playerVersion other than 0, only acts that IsNewVersionAct
    // accepts begin.
    return !id.empty() && (Data<PlayerStoryData>().playerVersion == 0 || PlayerStoryData::IsNewVersionAct(id)) && InitStory(id);
}
bool NewStoryManager::CheckAndInitSpecialStory(const std::string& id) {
    // Trigger and condition aren't asked. The FindData test is needed because CheckStoryRefId also
    // says false when there is no data, which would look like an act not yet done.
    return !isPlayingStory && FindData<PlayerStoryData>() && !CheckStoryRefId(id) && InitStory(id);  // one of another version counts as done
}

bool NewStoryManager::CheckAndInitBranchStory() {
    if (isPlayingStory || GameManager::flag_OppenAllStory || !FindData<PlayerStoryData>() || Data<PlayerStoryData>().playerVersion != 0) return false;
    const std::vector<std::string> ready = Data<BranchPlayerData>().CheckIsAnyStoryReadyToBeUnlock();
    return !ready.empty() && InitStory(ready[0], Kind::Branch);
}

// A failure leaves the running act as it was. On success current_ is a copy, and the rewards start
// empty, so a chained act doesn't give those of the one before. The menu and completeCall stay
// untouched, which lets a chain go on with both.
bool NewStoryManager::InitStory(const std::string& id, Kind kind, bool isReview) {
    const NewStory* act = Find(kind, id);
    if (!act || act->steps.empty()) return Log::Warning("NewStoryManager: there is no act " + id), false;
    current_ = *act;
    kind_ = kind;
    isReviewStoryPlaying = isReview;
    isPlayingStory = true;
    rewardItemList = {};
    _Step = 1;
    return true;
}

// --- from step to step ---

void NewStoryManager::BindNewStoryMenu(NewStoryMenu& menu) {
    if (Data<PlayerStoryData>().Enter(CurrentStory())) StatisticsHelper::SendStoryEnter(CurrentStory());
    newStoryMenu = &menu;
    isBound_ = true;
    menu.InitAct();
    // Copied, and isBound_ set beforehand, because GoIndex can run to the end of the act at once:
    // EndStory then clears isBound_ or puts another act into current_.
    const std::string id = CurrentStory();
    GoIndex(1);
    Tell(ClientMessageConst::StoryStart, id);
}

// Jumps and messages have no page: they go by until one has. An act that only jumps in a circle ends.
void NewStoryManager::GoIndex(int step) {
    _Step = step;
    for (int passed = 0; passed < 100; ++passed) {
        // A number without a step is the regular end: with steps 1 to 3, GoNext from 3 asks for 4
        // and ends the act. A gap in the numbers does the same.
        if (!Steps().contains(_Step)) return EndStory();
        if (CheckStep()) return newStoryMenu->UpdatePageInfo();
    }
    Log::Warning("NewStoryManager: act " + CurrentStory() + " runs in a circle");
    EndStory();
}

void NewStoryManager::Pass(const ProgressData& step) {
    // Statistics hear of a step only when Reach returns true.
    if (Data<PlayerStoryData>().Reach(step.refId)) StatisticsHelper::SendStoryStep(step.refId);
}

// True for a step with a page.
bool NewStoryManager::CheckStep() {
    const ProgressData& step = currentProgress();
    Pass(step);
    // Amounts add up by item: 2 in one step and 3 in another make 5. They are only noted here;
    // FinishAct hands them over.
    for (const RewardItem& reward : step.rewardList) rewardItemList[reward.rewardItemID] += reward.rewardItemNum;
    // Tested before the replay's filter, so a replay follows jumps as well.
    if (step.type == ProgressType::Jump) {
        _Step = step.nextStep;
    } else if (isReviewStoryPlaying && IsOnlyLived(step)) {
        ++_Step;
    } else if (step.type == ProgressType::Msg) {
        PostMessage(step);
        ++_Step;
    } else {
        return true;
    }
    return false;
}

// "openBtnJump#1_1" makes button 1_1 point at itself, "closeBtnJump#1_1" stops it. Whatever the
// words are, the message also goes out as an event for other listeners.
void NewStoryManager::PostMessage(const ProgressData& step) {
    const std::vector<std::string> words = MyStringUtil::Split(step.msgData, '#');
    if (words.size() > 1 && words[0] == "openBtnJump") AddLocalJumpBtnData(words[1]);
    if (words.size() > 1 && words[0] == "closeBtnJump") RemoveLocalJumpBtnData(words[1]);
    Tell(ClientMessageConst::StoryUpdate, CurrentStory(), &step);
}

// The opening, what later versions tell players who know the game, and all that isn't the story itself; but not a lesson.
bool NewStoryManager::CanBeSkipped() const {
    // The prefix is compared as plain text, so "100_2" and "1001_1" both match.
    if (kind_ != Kind::Tutorial) return kind_ == Kind::Cat || CurrentStory() == "50_1" || CurrentStory().starts_with("100");
    return std::ranges::none_of(Steps(), [](const auto& step) { return step.second.type == ProgressType::Tutorial || step.second.type == ProgressType::NewTutorial; });
}

// Rewards, tutorials and whatever else changes something. In a cat's tale the player decides, in small advice nothing else counts.
bool NewStoryManager::MustBeSeen(ProgressType kind) const {
    using enum ProgressType;
    constexpr ProgressType needed[] = {Awd, Pause, Tutorial, Msg, NewTutorial, UnlockFunc, OpenTask, CompleteTask};
    // Small advice stops for awards alone, since rewards are collected by CheckStep and would be
    // lost if the step were passed over.
    if (kind_ == Kind::Tutorial) return kind == Awd;
    return std::ranges::find(needed, kind) != std::end(needed) || (kind_ == Kind::Cat && (kind == Select || kind == Jump));
}
void NewStoryManager::SkipStory() {
    for (const auto& [number, step] : Steps()) {
        // Steps up to the present one have been through CheckStep already. Those skipped from here
        // on are still recorded by Pass.
        if (number <= _Step) continue;
        // GoIndex carries the step out, so a message is posted and the walk goes on to the next
        // page. Leave the loop at once: GoIndex may replace current_, whose steps are being
        // walked.
        if (MustBeSeen(step.type)) return GoIndex(number);
        Pass(step);
    }
    EndStory();
}

bool NewStoryManager::HasOpened(const std::string& funcKey) const {
    // Counts by step number: with the unlock at step 4 the answer turns true when _Step reaches 4.
    return isPlayingStory && std::ranges::any_of(Steps(), [&](const auto& step) { return step.first <= _Step && step.second.type == ProgressType::UnlockFunc && step.second.funcKey == funcKey; });
}

// --- its end ---

void NewStoryManager::EndStory() {
    // Both are copied before InitStory overwrites current_. Only main acts have a successor.
    const std::string id = CurrentStory(), next = kind_ == Kind::Main ? current_.nextRefId : "";
    newStoryMenu->ClearAllPage();
    if (isReviewStoryPlaying) Tell(ClientMessageConst::StoryEnd, id);
    else FinishAct();
    // The chain goes on in the same menu, and completeCall waits for its last act. If the next act
    // can't be found, InitStory returns false and the story ends normally below.
    if (!next.empty() && InitStory(next, Kind::Main, isReviewStoryPlaying)) return BindNewStoryMenu(*newStoryMenu);
    isPlayingStory = isBound_ = false;
    std::exchange(newStoryMenu, nullptr)->EndStory();
    // Emptied before it is called, so the callback can begin another act and set a new
    // completeCall without losing it.
    if (const auto ended = std::exchange(completeCall, nullptr)) ended();
}

// An act is done together with all that it gives.
void NewStoryManager::FinishAct() {
    const std::string id = CurrentStory();
    constexpr const char* goods = "2_7";             // what the hall has earned until now was earned without the player's choice
    const auto opens = [this](const char* function) { return std::ranges::any_of(current_.steps, [function](const auto& step) { return step.second.type == ProgressType::UnlockFunc && step.second.funcKey == function; }); };
    if (opens(goods)) Manager<ShoppingManager>().ReceiveOfflineBenefits();
    // Both holds last until the function returns, and so cover all requests below. As unnamed
    // temporaries they would be gone before the first one.
    const Lock::Hold kept = GameKbeManager::GetInstance().Keep(), together = GameKbeManager::GetInstance().Together();
    if (Data<PlayerStoryData>().End(id)) StatisticsHelper::SendStoryEnd(id);
    // When AddDoneStory returns false, neither rewards nor unlocks follow.
    if (kind_ == Kind::Tutorial && !Manager<TutorialManager>().AddDoneStory(id)) return;
    // Holds its own copy of the id, because the answer may come when current_ is already the next
    // act.
    const auto told = [id](const Json&) { Tell(ClientMessageConst::StoryEnd, id); };
    if (kind_ == Kind::Main) Data<PlayerStoryData>().ReqAddStory(id, this, told);
    if (kind_ == Kind::Branch) Data<BranchPlayerData>().ReqAddStory(id, this, told);
    std::vector<ItemData> rewards;
    for (const auto& [item, count] : rewardItemList) rewards.push_back({Table<AdvBonusLoader>().GetItem(item), count});
    if (!rewards.empty()) Data<ItemPlayerData>().AddItemList(rewards, ItemUsage::Story);
    // Goes through all steps of the act, passed or not, while the rewards above come from the
    // steps that were walked.
    for (const auto& [number, step] : current_.steps)
        if (step.type == ProgressType::UnlockFunc) Data<PlayerStoryData>().ReqUnlockFunc(step.funcKey, this);
}

// --- what screens and stories tell each other ---

bool NewStoryManager::CheckJumpBtn(const std::string& id) const { return std::ranges::find(saveLocalJumpBtnList, id) != saveLocalJumpBtnList.end(); }
void NewStoryManager::AddLocalJumpBtnData(const std::string& id) {
    if (id.empty() || CheckJumpBtn(id)) return;
    saveLocalJumpBtnList.push_back(id);
    SaveJumpButtons();
}
void NewStoryManager::RemoveLocalJumpBtnData(const std::string& id) {
    // Saves only if something was removed.
    if (std::erase(saveLocalJumpBtnList, id) > 0) SaveJumpButtons();
}
void NewStoryManager::SaveJumpButtons() const {
    // Writes the whole list in the shape that InitData reads: {"valList": ["1_1", "1_9"]}.
    Json list = Json::array();
    for (const std::string& id : saveLocalJumpBtnList) list.push(id);
    PlayerPrefabsUtil::SavePlayerData(jumpButtons, Json::object({{"valList", list}}).dump());
}
// The player was sent to the furniture store, and lacks some of the first set.
bool NewStoryManager::CheckGoFurniture() const {
    if (!CheckJumpBtn("1_9")) return false;
    // Looks for "6_11" to "6_19"; a single missing piece is enough for true.
    for (int piece = 11; piece <= 19; ++piece)
        if (Data<ItemPlayerData>().GetItemAmount("6_" + std::to_string(piece)) == 0) return true;
    return false;
}

// The two lists belong together by index, so they are cleared and extended in step.
void NewStoryManager::ClearTargetPos() {
    TutorialTargetPos.clear();
    TutorialTargetName.clear();
}
void NewStoryManager::AddTargetPos(Vec2 place, const std::string& name) {
    TutorialTargetPos.push_back(place);
    TutorialTargetName.push_back(name);
}

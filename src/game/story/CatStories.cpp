/*
 * Runs the cats' tales from lock to reward. A tale such as "cat_5" is chosen in the list, must
 * pass its lock, the day's count and its cost, and is then played by NewStoryManager. The ending
 * it reaches comes back as a StoryUpdate message and becomes a key such as "5_A". On completion
 * that key picks the rewards and goes to the player data, which notes it and tells the server. A
 * local mark spans the time from payment to ending, so a tale that broke off can be played again
 * without paying twice.
 */
#include "game/story/CatStories.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Text.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/story/NewStoryManager.h"
#include "game/story/PlayerStoryData.h"
#include "game/tables/ContentCheck.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char* paidTale = "Player_Prefs_Key_PaidCatStory";  // those for which the player has paid, until they have ended
// Without an underscore, npos + 1 wraps round to 0 and the whole text is read as the number.
int CatOf(const std::string& tale) { return MyJsonUtils::ParseInt(tale.substr(tale.find('_') + 1)); }  // "cat_5"
std::string KeyOf(const std::string& tale, const std::string& end) { return std::to_string(CatOf(tale)) + "_" + end; }
}  // namespace

std::string GetTaleLock(const std::string& unlockReq) {
    const std::size_t cut = unlockReq.find('#');
    // No '#' means no condition, so an empty requirement leaves the tale or answer open.
    if (cut == std::string::npos) return "";
    const std::string kind = unlockReq.substr(0, cut), id = unlockReq.substr(cut + 1);
    if (kind == "level") {
        const CollectGameLevel level(id);
        return Data<CollectGamePlayerData>().CheckPassLevel(level) ? "" : "通过" + level.GetDescribe() + "再来听吧~";
    }
    if (kind == "story") return Data<PlayerStoryData>().CheckStoryRefId(id) ? "" : "旅馆的故事还没讲到这里呢~";
    // Whatever is neither "level" nor "story" is looked up as an ending. One that the table does
    // not have counts as open, so a wrong key never shuts the player out.
    const CatStoryEndData* end = Table<CatStoryLoader>().GetEnd(id);
    return !end || Data<CatStoryPlayerData>().HasEnd(id) ? "" : "先听过结局“" + end->title + "”，才会想到这样回答~";
}

// --- the tales ---

void CatStoryLoader::LoadGameObjectData(const Json& data) {
    // The present value goes in as the fallback, so the default stays when the table has no entry.
    maxEnterCount = MyJsonUtils::readInt(Rows(data, "commonData")["1"], "maxEnterCount", maxEnterCount);
    allStory = ReadStories("catstories");
}
void CatStoryLoader::Check(const ContentCheck& check) const {
    CheckStories(check, "catstories", allStory);
    for (const auto& [id, story] : allStory) {
        check.Cat("catstories", CatOf(id));
        // GetTaleLock would silently open an answer whose ending does not exist, so such a key is
        // reported here. The substr(4) drops "end#": "end#5_A" is looked up as "5_A".
        for (const auto& [number, step] : story.steps)
            for (const SelectItem& answer : step.contentList)
                if (answer.unlockReq.starts_with("end#") && !GetEnd(answer.unlockReq.substr(4))) Log::Error("catstories, " + step.refId + ": there is no ending " + answer.unlockReq);
        for (const CatStoryEndData& end : story.endings)
            for (const auto* rewards : {&end.firstPassRwd, &end.othersPassRwd})
                for (const RewardItem& reward : *rewards) check.Reward("catstories, " + id, reward);
    }
}
const CatStoryEndData* CatStoryLoader::GetEnd(const std::string& endKey) const {
    // "5_A" is split into the tale "cat_5" and its ending "A". A key without an underscore, the
    // empty one included, gives null. The pointer leads into the loader's own table, so callers
    // must not keep it longer than that table.
    const std::size_t cut = endKey.find('_');
    const NewStory* story = GetStory("cat_" + endKey.substr(0, cut));
    if (!story || cut == std::string::npos) return nullptr;
    const auto end = std::ranges::find(story->endings, endKey.substr(cut + 1), &CatStoryEndData::refId);
    return end == story->endings.end() ? nullptr : &*end;
}

// --- what the player has heard ---

void CatStoryPlayerData::InitData() {
    constexpr int all = 6201, entered = 6203;
    QEventSystem::GetInstance().Register(all, this, [this](int, const Json& reply) {
        if (reply["state"].i32() != 1) return;
        // Replaces the whole list, so the server's answer wins over endings that were only noted
        // here. A reply with another state leaves list and count as they were.
        serverStoryEndKey = MyJsonUtils::ReadStringList(reply, "storyList");
        leftEnterCount = reply["leftEnterCount"].i32();
    });
    QEventSystem::GetInstance().Register(entered, this, [this](int, const Json& reply) {
        if (reply["state"].i32() == 1) leftEnterCount = reply["leftEnterCount"].i32();
    });
}
void CatStoryPlayerData::InitOver() { GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 4201}}), this, nullptr, nullptr, false); }
void CatStoryPlayerData::ResetDayilyData() {
    // The table may not be loaded yet; then the count stays as it is.
    if (const auto* table = FindTable<CatStoryLoader>()) leftEnterCount = table->maxEnterCount;
}

bool CatStoryPlayerData::HasEnd(const std::string& endKey) const { return std::ranges::find(serverStoryEndKey, endKey) != serverStoryEndKey.end(); }

void CatStoryPlayerData::ReqEnter(int cat, const Owner& owner, ReplyCall success, ReplyCall fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 4203}, {"catId", cat}}), owner, std::move(success), std::move(fail));
}
// Also a known one: it brings something each time.
void CatStoryPlayerData::ReqUpNewEnd(const std::string& endKey, const Owner& owner, ReplyCall success) {
    // Noted before the server answers, so HasEnd is true from here on. Callers that treat a first
    // hearing differently must ask HasEnd before this call.
    if (!HasEnd(endKey)) serverStoryEndKey.push_back(endKey);
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 4202}, {"storyRefID", endKey}}), owner, std::move(success));
}

// --- playing one ---

void CatStoryManager::InitData() {
    QEventSystem::GetInstance().Register(ClientMessageConst::StoryUpdate, this, [this](int, const Json& message) {
        const std::string &tale = message["storyRefID"].str(), &step = message["msgData"].str();
        // "cat_5" with "end#A" becomes "5_A". Other stories send the same message, hence the test
        // for the prefix. If several endings come in, the last one counts.
        if (tale.starts_with("cat_") && step.starts_with("end#")) end_ = KeyOf(tale, step.substr(4));
    });
}

void CatStoryManager::InitStory(int cat) {
    auto& stories = Manager<NewStoryManager>();
    const std::string tale = "cat_" + std::to_string(cat);
    // An unknown tale or a story already playing ends this without a tip.
    if (!Table<CatStoryLoader>().GetStory(tale) || stories.isPlayingStory) return;
    if (const std::string lock = GetTaleLock(Table<CatStoryLoader>().GetStory(tale)->unlockReq); !lock.empty()) return SceneManager::ShowCommonLineTip(lock);
    // Used on two ways: directly for a tale already paid for, and as the success call of ReqEnter.
    // It holds a copy of the name because the reply can come after this function has returned.
    const auto play = [this, &stories, tale](const Json&) {
        // Otherwise an ending left from the previous tale could be rewarded when this one stops
        // without its own.
        end_.clear();
        if (!stories.InitStory(tale, NewStoryManager::Kind::Cat)) return;
        stories.completeCall = [this, tale] {
            const CatStoryEndData* end = Table<CatStoryLoader>().GetEnd(end_);
            // Closed before an ending: the mark stays, and the next InitStory plays the tale again
            // without payment.
            if (!end) return;
            // Chosen before ReqUpNewEnd, which notes the ending at once; after it even a first
            // hearing would get othersPassRwd. The copy is kept for the reply below.
            const std::vector<RewardItem> rewards = Data<CatStoryPlayerData>().HasEnd(end_) ? end->othersPassRwd : end->firstPassRwd;
            SceneManager::ShowCommonLineTip("达成结局：" + end->title);
            PlayerPrefabsUtil::Mark(paidTale, tale, false);
            const Lock::Hold kept = GameKbeManager::GetInstance().Keep();
            Data<CatStoryPlayerData>().ReqUpNewEnd(end_, this, [rewards](const Json&) {
                if (!rewards.empty()) PopUp<CommonShowRewardMenu>().DoShowAni(rewards);
            });
        };
        SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
    };
    // Comes before the tests of count and cost, since both were passed when the tale was paid for.
    if (PlayerPrefabsUtil::IsMarked(paidTale, tale)) return play(Json());  // it broke off: the server still waits for its ending
    if (Data<CatStoryPlayerData>().leftEnterCount < 1) return SceneManager::ShowCommonLineTip("今天的故事讲完啦，明天再来听吧~");
    if (!Data<ItemPlayerData>().IsHaveItem(Table<CatStoryLoader>().GetStory(tale)->cost)) return SceneManager::ShowCommonLineTip("没有零食，猫咪不想开口……");
    PlayerPrefabsUtil::Mark(paidTale, tale, true);   // on disk with the payment
    const Lock::Hold kept = GameKbeManager::GetInstance().Keep();
    // The count is not lowered here; it changes with the server's reply. A refusal takes the mark
    // off again, or the next try would be free.
    Data<CatStoryPlayerData>().ReqEnter(cat, this, play, [tale](const Json&) {
        PlayerPrefabsUtil::Mark(paidTale, tale, false);
        SceneManager::ShowCommonLineTip("猫咪睡着了，等会儿再来听吧~");
    });
}

// --- the list ---

void CatStorySelectMenu::DoOnEntering(const Args&) {
    // Replies can change the count or the endings while the menu is open, so the list is drawn
    // anew.
    for (const int heard : {6202, 6203}) QEventSystem::GetInstance().Register(heard, Showing(), [this](int, const Json&) { ShowList(); });
    ShowList();
}
void CatStorySelectMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    ShowList();
}

void CatStorySelectMenu::ShowList() {
    Need<Text>("BG/Left/Text").SetText("今天还能听 " + std::to_string(Data<CatStoryPlayerData>().leftEnterCount) + " 个");
    std::vector<const NewStory*> tales;
    for (const auto& [id, story] : Table<CatStoryLoader>().GetAllStory()) tales.push_back(&story);
    // The pointers lead into the loader's table and are copied into the call, because cards can be
    // filled after this function has returned.
    Need<LoopScroll>("BG/List").Show(static_cast<int>(tales.size()), Showing(), [this, tales](GameObject& card, int i) { ShowCard(card, *tales.at(i)); });
}

void CatStorySelectMenu::ShowCard(GameObject& card, const NewStory& story) {
    const int cat = CatOf(story.refId);
    // A cat that has not moved in comes before the tale's own lock. Either text then stands in
    // place of the title and hides the button.
    const std::string lock = Data<PlayerCatsData>().CheckCat(cat) ? GetTaleLock(story.unlockReq) : "它还没搬进来";
    // Endings carry only their letter, such as "A", while the player data knows "5_A", so KeyOf
    // joins them. Two heard of three show as "2/3".
    const auto heard = std::ranges::count_if(story.endings, [&](const CatStoryEndData& end) { return Data<CatStoryPlayerData>().HasEnd(KeyOf(story.refId, end.refId)); });
    CommonUtils::SetSprite(card.Need("Face"), ItemPictures::GetCatFaceByCatId(std::to_string(cat)));
    card.Need<Text>("Title").SetText(lock.empty() ? story.title : lock);
    card.Need<Text>("Ends").SetText("结局 " + std::to_string(heard) + "/" + std::to_string(story.endings.size()));
    card.Need("Go").SetActive(lock.empty());
    for (const RewardItem& price : story.cost) price.ShowOn(card.Need("Go/Cost"));
    // A tale already paid for shows GoOn in place of text and price, matching InitStory, which
    // asks nothing for it.
    const bool goesOn = PlayerPrefabsUtil::IsMarked(paidTale, story.refId);
    for (const char* offer : {"Text", "Cost"}) card.Need(std::string("Go/") + offer).SetActive(!goesOn);
    card.Need("Go/GoOn").SetActive(goesOn);
    card.Need<Button>("Go").OnClick(UseOf(card), [cat] { Manager<CatStoryManager>().InitStory(cat); });
}

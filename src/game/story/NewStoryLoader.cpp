/*
 * Reads the acts and the unlockable functions from the game's data and answers questions about
 * them. The central path leads from the key of a menu or feature through GetFuncIDWithKey to an
 * id, from there to the entry in functions_, and its isActiveBtn decides. Keys without an id are
 * open from the start. The static methods fetch the loaded table themselves, and those that ask
 * about a key cope with a table that isn't loaded yet.
 */
#include "game/story/NewStoryLoader.h"

#include <algorithm>
#include <iterator>
#include <unordered_map>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "game/story/PlayerStoryData.h"

namespace {
bool Teaches(const NewStory& act) {
    return std::ranges::any_of(act.steps, [](const auto& step) { return step.second.type == ProgressType::Tutorial || step.second.type == ProgressType::NewTutorial; });
}
}  // namespace

// Main acts and branch acts land in separate containers. GetStory and the tutorial list look at
// the main ones, so the id of a branch gives nothing there.
void NewStoryLoader::LoadGameObjectData(const Json& data) {
    using MyJsonUtils::readString;
    // Functions are filed under the row's refId, not under the row's own key. GetFuncIDWithKey has
    // to return exactly these ids.
    for (const auto& [key, row] : Rows(data, "unlockFuncData").members()) {
        const std::string id = readString(row, "refId");
        functions_.Set(id, {id, readString(row, "name"), readString(row, "iconRes"), readString(row, "path"), readString(row, "showType")});
    }
    allStory = ReadStories("stories");
    branches_ = ReadStories("branchstories");
}

// An unknown id gives an empty list. A function named by two steps appears twice.
std::vector<std::string> NewStoryLoader::GetFuncKeysInStory(const std::string& id) const {
    std::vector<std::string> keys;
    if (const NewStory* act = GetStory(id))
        for (const auto& [number, step] : act->steps)
            if (step.type == ProgressType::UnlockFunc) keys.push_back(step.funcKey);
    return keys;
}

// Without the player's data each act that teaches counts as left, so IsPassAllTutorial doesn't
// report success too early.
std::vector<std::string> NewStoryLoader::LeftTutorialList() const {
    const auto* progress = FindData<PlayerStoryData>();
    std::vector<std::string> left;
    for (const auto& [id, act] : allStory)
        if (Teaches(act) && !(progress && progress->CheckStoryRefId(id))) left.push_back(id);
    return left;
}

const char* NewStoryLoader::OtherAnimalName(int number) {
    static constexpr const char* names[] = {"熊熊", "小兔子", "兔姐姐", "老大", "老二", "老三", "布丁", "小螃螃", "客人", "阿九"};
    // Numbers start at 1: 1 gives names[0], 10 gives names[9], and 0 or 11 give "".
    return number >= 1 && number <= static_cast<int>(std::size(names)) ? names[number - 1] : "";
}

// The pointers lead into functions_, so use them at once and don't keep them over a reload of the
// table.
std::vector<const NewStoryUnlockFuncData*> NewStoryLoader::GetAllButtonInKey(const std::string& page) const {
    std::vector<const NewStoryUnlockFuncData*> found;
    for (const auto& [id, function] : functions_)
        if (function.Page() == page) found.push_back(&function);
    return found;
}

// One of the functions behind a button is enough.
void NewStoryLoader::ShowButtons(const std::string& page) {
    // Several functions may share a button. The answers are gathered first and applied afterwards:
    // closed then open gives false | true, and the button shows. Calling SetActive inside the
    // first loop would let the last function decide alone.
    std::map<GameObject*, bool> buttons;
    for (const NewStoryUnlockFuncData* function : Table<NewStoryLoader>().GetAllButtonInKey(page))
        if (GameObject* button = function->TryGetButton()) buttons[button] |= function->isActiveBtn();
    for (const auto& [button, isOpen] : buttons) button->SetActive(isOpen);
}

// Different keys may share an id and then open together: "TimeGift/TimeGiftStore" and
// "NewStoreMenu" both lead to "1_10". A key that is left out of the map yields "", which
// CheckIsFuncUnlockWithKey takes as open, so a new lockable feature needs an entry here.
std::string NewStoryLoader::GetFuncIDWithKey(const std::string& key) {
    static const std::unordered_map<std::string, std::string> functions = {
        {"MinesLevelMenu", "1_1"}, {"FarmVer2/FarmMenuVer2", "1_2"}, {"UIAdvanture", "1_3"}, {"NewIndoor/NewUIIndoorMenu", "1_4"}, {"EggSpawnMenu", "1_7"},
        {"Tasks/TasksMenu", "1_9"}, {"TimeGift/TimeGiftStore", "1_10"}, {"NewStoreMenu", "1_10"}, {"CLMsg", "1_11"}, {"ItemBagMenu", "1_12"}, {"Money", "1_13"},
        {"Crystal", "1_14"}, {"Achievement/AchievementMenu", "1_15"}, {"FurnitureStoreMenu/NewFurnitureStoreMenu", "1_17"}, {"DailyRwdMenu", "1_18"},
        {"Lottery/CatsLotteryMenu", "1_20"}, {"Activity/ActivityMenu", "1_21"}, {"GoConvenient", "1_22"}, {"GoQuickStore", "1_23"}, {"GoBattlePassBtn", "1_24"},
        {"Convenient", "1_25"}, {"GoActivity", "1_26"}, {"ChangeDayNight", "1_27"}, {"MeetNewGuest", "1_28"}, {"GetTaoQi", "1_29"}, {"CatsNoteBookMenu", "1_30"},
        {"UnlockOrder", "1_31"}, {"LevelUpHotel", "1_32"}, {"Collection/CollectionMenu", "1_33"}, {"RankMenu", "1_34"}, {"Mail/MailMenu", "1_35"},
        {"MopUp/MopUpMenu", "1_36"}, {"Guild/GuildMenu", "1_37"}, {"Garden/GardenMenu", "1_38"}, {"CatHouse/CatHouseMenu", "1_39"}, {"DailyEventMenu", "1_999"},
        {"NewPaperMenu", "1_999"}, {"Fame", "2_1"}, {"Popularity", "2_3"}, {"MenuBar", "2_4"}, {"SellingCountMenu", "2_5"}, {"CatArrangeMenu", "2_6"},
        {"ShoppingMenu", "2_7"}, {"PromotionActivityCountMenu", "2_8"}, {"KitchenMenu", "2_9"}, {"CustomerOrderMenu", "2_12"}, {"Garden/Bath/BathMenu", "2_13"},
        {"RichCat/RichCatMenu", "2_14"}, {"NewMiniGame/NewMiniGameSelectMenu", "2_15"}, {"Toy", "2_17"}, {"Brush", "2_18"}, {"Disco", "2_19"}, {"Photo", "2_20"},
        {"Barter/RozuzShopMenu", "2_23"}, {"AutoAdv/AdventureMapMenu", "3_2"},
    };
    const auto function = functions.find(key);
    return function == functions.end() ? "" : function->second;
}

// A menu that a later version brings is closed, too.
bool NewStoryLoader::CheckIsFuncUnlockWithKey(const std::string& key) {
    const std::string id = GetFuncIDWithKey(key);
    // Tells menus from plain features by their key: "RankMenu" and "Mail/MailMenu" are menus,
    // "Money" and "MenuBar" aren't, and the latter skip the HasMenu test.
    const bool isMenu = key.find('/') != std::string::npos || key.ends_with("Menu");
    if (id.empty() || GameManager::flag_OppenAllStory) return true;
    if (isMenu && !SceneManager::HasMenu(key)) return false;
    // From here on doubt means closed: no table yet, or an id without an entry, gives false.
    const NewStoryUnlockFuncData* function = FindTable<NewStoryLoader>() ? Table<NewStoryLoader>().GetUnlockFuncData(id) : nullptr;
    return function && function->isActiveBtn();
}

// The set holds ids, not keys. Keys with a common id therefore share the mark, and removing it for
// one removes it for the other.
bool NewStoryLoader::CheckNewUnlockedFuncWithPanel(const std::string& key) { return FindTable<NewStoryLoader>() && Table<NewStoryLoader>().newUnlocked_.contains(GetFuncIDWithKey(key)); }
void NewStoryLoader::RemoveNewUnlockedFuncWithPanel(const std::string& key) {
    if (FindTable<NewStoryLoader>()) Table<NewStoryLoader>().newUnlocked_.erase(GetFuncIDWithKey(key));
}

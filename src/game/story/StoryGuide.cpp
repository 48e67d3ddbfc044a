/*
 * Looks at most twice a second where the player is and, after some patience, puts a hand on the
 * button that leads on. Update first rules out moments when nothing should point, then asks
 * FindGoal for a menu, and either starts the act due there or searches the ways for a button. It
 * plans a single press at a time; the menu that opens next brings its own rows. Want keeps what is
 * pursued and since when, and a change takes the hand away and restarts the wait.
 */
#include "game/story/StoryGuide.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Pointer.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/collect/LevelTickets.h"
#include "game/guests/CustomPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/story/NewStoryManager.h"
#include "game/story/PlayerStoryData.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "ui/menus/UIConstant.h"
#include "ui/menus/UIManager.h"

namespace {
constexpr const char *hotel = "HotelMenu", *hall = "NewIndoor/NewUIIndoorMenu", *kitchen = "KitchenMenu", *levels = "MinesLevelMenu", *farm = "FarmVer2/FarmMenuVer2",
                     *garden = "Garden/GardenMenu", *areas = "NewConvenientMenu", *cats = "CatsNoteBookMenu", *upgrade = "upgrade", *counter = "ShoppingMenu";

// What starts an act, and where.
struct Place {
    const char *trigger, *menu;
};
// Order is rank: of several acts that are due, FindGoal takes the first one listed, unless another
// belongs to the open task.
constexpr Place places[] = {{"1", hotel},      {"6", hall},       {"7", kitchen},   {"9#MinesLevelMenu", levels}, {"9#FarmVer2/FarmMenuVer2", farm},
                            {"50_31", garden}, {"50_32", garden}, {"50_39", garden}};

// From a menu towards a goal. The first one that is there holds; "" is every other goal.
struct Way {
    const char *menu, *goal, *button;
};
// Rows are tried from the top, so exact goals stand before "". The hall has no row for the levels:
// there Quit is shown, and on the hotel's screen GoCollectBtn. A row whose menu is its own goal
// says what to press after arrival.
constexpr Way ways[] = {
    {hotel, hall, "BG/Street/House"},
    {hotel, kitchen, "BG/Street/House"},
    {hotel, counter, "BG/Street/House"},
    {hotel, levels, "BtnList/GoCollectBtn"},
    {hotel, farm, "BtnList/GoFarmBtn"},
    {hotel, garden, "BtnList/GoConvenient"},
    {hotel, cats, "BtnList/LeftBar/GoCatsBook"},
    {hotel, upgrade, "BG/Street/CanLvUpTip"},
    {hotel, upgrade, "BtnList/GoCollectBtn"},       // it lacks boards
    {areas, garden, "Content/Detail/BtnList/Btn_0"},
    {hall, hall, "RoomContent/LayoutManager/TipLayer/TipDrop"},  // what a guest has paid
    {hall, kitchen, "UIButton/GoKitchenBtn"},
    {hall, counter, "UIButton/ShoppingMenuBtn"},
    {hall, "", "UIButton/Quit"},
    {kitchen, kitchen, "CompoundDoneMenu/Content/DoneBtn"},
    {kitchen, kitchen, "InfoNode/ItemView/Viewport/Content/kitchenItem_1/UnLockNode/CompoundBtn"},
    {kitchen, "", "ReturnBtn"},
    {counter, counter, "Content/ShoppingItem_0/Button"},
    {counter, "", "Content/CancleBtn"},
    {levels, levels, "Content_Main/LevelInfo/Content/GoBtn"},
    {levels, upgrade, "Content_Main/LevelInfo/Content/GoBtn"},
    {levels, "", "ReturnBtn"},
    {areas, "", "Content/Arrow"},
    {farm, "", "LeftBar/Buttons/Btn_Exit"},
    {garden, "", "Panels/View/LeftBar/GoBackBtn"},
    {cats, cats, "Content/MainPage/Mine/Viewport/Content/CatItemNB"},
    {cats, "", "Content/MainPage/Close"},
    {"CatPage/CatPageMenu", cats, "Page/Content/RightContent/Cloness/BtnGigt"},
    {"CatPage/CatPageMenu", "", "Page/ExitBtn"},
    {"CatPage/CatLevelUpMenu", cats, "Content/DoneBtn"},
    {"CatPage/CatLevelUpMenu", "", "Content/ExitImg"},
};

// There is something to sell, but not on the counter.
bool SellsNothing() {
    const auto& bag = Data<ItemPlayerData>();
    // A bag without food gives false, and PlaceOf chooses the hall; food that isn't among the
    // counter's selected items gives true, and the counter comes first.
    return bag.GetItemAmount_Type(ItemType::FoodProduct) > 0 && std::ranges::none_of(Data<CustomPlayerData>().shoppingSelectItemList, [&](const std::string& item) { return bag.GetItemAmount(item) > 0; });
}
const char* PlaceOf(const NewPlayerTask& task) {
    switch (task.taskTypeEnum) {
        case NewPlayerTaskTypeEnum::LevelUpHotel: return upgrade;
        case NewPlayerTaskTypeEnum::CreateKitchenItem: return kitchen;
        case NewPlayerTaskTypeEnum::PassMainLevel: return levels;
        case NewPlayerTaskTypeEnum::SellItem: return SellsNothing() ? counter : hall;
        case NewPlayerTaskTypeEnum::LevelUpCat: return cats;
        default: return "";
    }
}

// They come back by themselves. Until then the way into a level leads to an offer.
bool LacksTickets() {
    const auto next = Data<CollectGamePlayerData>().GetLatestUnlockLevel(CollectType::Main);
    const BaseCollectLevelData* level = next ? Table<CollectGameLoader>().GetCollectLevelData(*next) : nullptr;
    return level && LevelTickets::AreTooFew(*level);
}

// A finger would reach it; or its like beside it, in place of one that something covers.
GameObject* Reachable(GameObject* button) {
    const std::vector<GameObject*> alike = button ? button->Parent()->Children() : std::vector<GameObject*>();
    const auto found = std::ranges::find_if(alike, [&](GameObject* one) {
        if (one->name != button->name || !one->ActiveInHierarchy()) return false;
        // The object hit at the centre may be a child of the button, so the walk goes up until it
        // meets the button or runs out of parents.
        for (const GameObject* hit = Pointer::ObjectUnder(one->ToWorld()(one->GetRect().Center())); hit; hit = hit->Parent())
            if (hit == one) return true;
        return false;
    });
    return found == alike.end() ? nullptr : *found;
}
}  // namespace

std::vector<std::string> StoryGuide::Buttons() {
    std::vector<std::string> buttons;
    // Cuts the folders off the menu: NewIndoor/NewUIIndoorMenu gives
    // NewUIIndoorMenu/UIButton/Quit. Without a slash rfind returns npos, and npos + 1 wraps to 0,
    // which keeps the whole name.
    for (const auto& [menu, goal, button] : ways) buttons.push_back(std::string(menu).substr(std::string(menu).rfind('/') + 1) + "/" + button);
    return buttons;
}

// The open task comes first, then whatever else the story has to tell. Who has done all tasks knows the hotel, where acts begin by themselves.
StoryGuide::Goal StoryGuide::FindGoal(const NewStoryManager& stories) {
    const auto* tasks = FindData<NewPlayerTaskPlayerData>();
    constexpr int whole = 100;
    const bool knowsTheHotel = tasks && tasks->GetEndPercent() >= whole;
    const NewPlayerTask* task = tasks && !knowsTheHotel ? tasks->GetCurrentExcelData() : nullptr;
    const bool isOpen = task && !task->CheckTaskComplete();
    // A task with a place of its own wins outright. The empty trigger tells Update to point at
    // buttons and start no act.
    if (isOpen && *PlaceOf(*task)) return {PlaceOf(*task), ""};
    Goal goal;
    for (const auto& [trigger, menu] : places) {
        if (knowsTheHotel && menu == hotel) continue;
        const std::string act = stories.GetStoryLoaderRefID(trigger);
        // The open task's act beats one found earlier in the table; without such a match the first
        // due act stays the goal.
        if (isOpen && act == task->num) return {menu, trigger};
        if (!act.empty() && goal.menu.empty()) goal = {menu, trigger};
    }
    return goal;
}

void StoryGuide::Update(NewStoryManager& stories) {
    constexpr double often = 0.5, patience = 2, muchPatience = 6;  // who has just come somewhere looks around first
    const double now = Time::SinceStart();
    if (now < next_) return;
    next_ = now + often;
    const auto* progress = FindData<PlayerStoryData>();
    SceneManager* scene = SceneManager::Current();
    if (!scene || !progress || progress->playerVersion != 0 || GameManager::flag_OppenAllStory || stories.isPlayingStory) return Want("");
    if (GameObject::FindInScenes("CommonShowRwdMenu") || GameObject::FindInScenes("HotelMenu/LevelUp/LevelUpRwd")) return Want("");  // gifts are looked at first
    UIManager* menus = scene->GetCurrentSceneManager();
    const auto isHere = [menus](const auto& place) { return menus->IsTopUIBase(place.menu); };
    // menus is tested before isHere runs, because the lambda dereferences it.
    if (!menus || (std::ranges::none_of(ways, isHere) && std::ranges::none_of(places, isHere))) return Want("");
    const Goal goal = FindGoal(stories);
    if (goal.menu.empty()) return Want("");
    const bool arrived = menus->IsTopUIBase(goal.menu);
    if (arrived && !goal.trigger.empty()) {         // it came to be due while the player was there
        Want(goal.trigger);
        // CheckAndInitStory stands last, so that it isn't called until the patience is used up and
        // the menu is in front.
        if (now - since_ > patience && menus->GetUIBaseWaithoutCreate(goal.menu)->InFront() && stories.CheckAndInitStory(goal.trigger)) menus->PauseByTutorial();
        return;
    }
    for (const Way& way : ways) {
        // A row with a goal must name this one. A "" row serves only until the player has arrived,
        // so it can't lead him away from his goal.
        if (!menus->IsTopUIBase(way.menu) || (*way.goal ? goal.menu != way.goal : arrived)) continue;
        GameObject* button = Reachable(menus->GetUIBaseWaithoutCreate(way.menu)->Find(way.button));
        // A hidden or covered button gives way to the next fitting row; that is how GoCollectBtn
        // stands in for CanLvUpTip.
        if (!button) continue;
        // Goes on to the last Want, which takes the hand away while tickets are lacking.
        if (button->name == "GoBtn" && LacksTickets()) break;
        Want(button->Path());
        if (hand_ && hand_->Parent() != button) hand_->Destroy();  // one coin after the other
        // Rows for an exact goal wait more than 2 seconds, the ways out more than 6: the hall's
        // GoKitchenBtn is pointed at sooner than its Quit.
        if (!hand_ && now - since_ > (*way.goal ? patience : muchPatience)) hand_ = Templates::Instantiate("Story/TutorialHand", button);
        return;
    }
    Want("");
}

void StoryGuide::Want(const std::string& what) {
    // The same wish must leave since_ alone, or the wait would start anew at each look and never
    // reach 2 seconds.
    if (wanted_ == what) return;
    if (hand_) hand_->Destroy();
    hand_ = nullptr;
    wanted_ = what;
    since_ = Time::SinceStart();
}

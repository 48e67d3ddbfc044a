#include "game/story/NewStoryLoader.h"

#include <algorithm>
#include <iterator>
#include <unordered_map>

#include "core/GameManager.h"
#include "core/SceneManager.h"

const UnlockFuncData* NewStoryLoader::GetUnlockFuncData(const std::string& id) {
    static constexpr UnlockFuncData functions[] = {
        {"1_2", "农场", "UnlockFuncIcon/1"}, {"1_7", "扭蛋机", "UnlockFuncIcon/3"}, {"1_17", "家具商店", "hotel/btn_furniture"}, {"1_18", "每日奖励", "UnlockFuncIcon/5"},
        {"1_33", "收藏图鉴", "UnlockFuncIcon/2"}, {"1_34", "排行榜", "UnlockFuncIcon/9"}, {"1_38", "花园", "hotel/area_0"}, {"1_39", "猫舍", "HotelDormIcon/1"},
        {"3_2", "探险", "hotel/btn_trip"}};
    const auto found = std::find_if(std::begin(functions), std::end(functions), [&](const UnlockFuncData& function) { return function.id == id; });
    return found == std::end(functions) ? nullptr : found;
}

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
        {"NewMiniGame/NewMiniGameSelectMenu", "2_15"}, {"Toy", "2_17"}, {"Brush", "2_18"}, {"Disco", "2_19"}, {"Photo", "2_20"}, {"Barter/RozuzShopMenu", "2_23"},
        {"AutoAdv/AdventureMapMenu", "3_2"},
    };
    const auto function = functions.find(key);
    return function == functions.end() ? "" : function->second;
}

bool NewStoryLoader::CheckIsFuncUnlockWithKey(const std::string& key) {
    const bool isMenu = key.find('/') != std::string::npos || key.ends_with("Menu");
    return GameManager::flag_OppenAllStory || !isMenu || GetFuncIDWithKey(key).empty() || SceneManager::HasMenu(key);
}

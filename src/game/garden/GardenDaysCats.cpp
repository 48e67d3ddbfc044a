/*
 * Keeps the day's cats in the player's preferences as two lists and the time when they were saved.
 * Read returns the stored lists as long as that time lies in today; otherwise it draws new ones
 * and saves them at once, so that each later call on the same day gets the same cats.
 */
#include "game/garden/GardenDaysCats.h"

#include <string>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"
#include "game/cats/PlayerCatsData.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr const char* chosenAt = "Player_Prefab_GardenCatsChosenAt";

std::vector<int> ReadCats(const char* key) {       // "#12#40#7"
    std::vector<int> cats;
    for (const std::string& cat : MyStringUtil::Split(PlayerPrefabsUtil::GetPlayerData(key), '#'))
        if (const int id = std::atoi(cat.c_str())) cats.push_back(id);
    return cats;
}
void SaveCats(const char* key, const std::vector<int>& cats) {
    std::string text;
    for (const int cat : cats) text += "#" + std::to_string(cat);
    PlayerPrefabsUtil::SavePlayerData(key, text);
}
}  // namespace

GardenDaysCats GardenDaysCats::Read(int most) {
    // Empty or unreadable text becomes 0, a moment long past, which leads to a new choice.
    if (DateUtils::IsToday(std::atoll(PlayerPrefabsUtil::GetPlayerData(chosenAt).c_str())))
        return {ReadCats(Const::Player_Prefab_GardenCatsListToday), ReadCats(Const::Player_Prefab_GardenCatsInvitedToday)};
    GardenDaysCats cats{Data<PlayerCatsData>().GetUnlockedCatList(), {}};
    while (static_cast<int>(cats.todays.size()) > most) cats.todays.erase(cats.todays.begin() + Random::Range(0, static_cast<int>(cats.todays.size())));
    cats.Save();
    return cats;
}
void GardenDaysCats::Save() const {
    // Whatever is saved counts for the day of saving, also when only the invited cats have
    // changed.
    PlayerPrefabsUtil::SavePlayerData(chosenAt, std::to_string(DateUtils::GetNowTimeUnix()));
    SaveCats(Const::Player_Prefab_GardenCatsListToday, todays);
    SaveCats(Const::Player_Prefab_GardenCatsInvitedToday, invited);
}
std::vector<int> GardenDaysCats::All() const {
    std::vector<int> cats = todays;
    cats.insert(cats.end(), invited.begin(), invited.end());
    return cats;
}

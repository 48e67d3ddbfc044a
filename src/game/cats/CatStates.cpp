/*
 * Gathers the busy cats into one map and gives the id of the word for a state. Features register a
 * callback under their kind of player data; GetCatsAtWork enters the cats of room "1_1" first and
 * then hands the same map to each callback, which can overwrite earlier entries.
 */
#include "game/cats/CatStates.h"

#include "core/GameManager.h"
#include "game/cats/PlayerCatsData.h"

namespace {
std::map<PlayerDataKind, std::function<void(CatStates&)>>& Features() {
    // Created on first use, so features can register even during static initialisation.
    static std::map<PlayerDataKind, std::function<void(CatStates&)>> features;
    return features;
}
}  // namespace

std::string GetStatusResId(CatState state) {
    switch (state) {
        case CatState::DutyType_Farm:
        case CatState::DutyType_Farm_1: return "2_1";
        case CatState::DutyType_Farm_2: return "2_2";
        case CatState::DutyType_Farm_3: return "2_3";
        case CatState::DutyType_Farm_4: return "2_4";
        case CatState::DutyType_Indoor: return "3";
        case CatState::DutyType_Adventure: return "4";
        case CatState::GardenInvite_TodaysCat: return "5_1";
        case CatState::GardenInvite_InvitedCat: return "5_2";
        case CatState::DutyType_Farm_OrderSelect: return "6";
        case CatState::CatHouse_HaveHouse: return "7";
        // Also covers None, DutyType_Farm_Rest and GardenInvite_NotTodaysCat.
        default: return "1";
    }
}

CatStates GetCatsAtWork() {
    CatStates states;
    for (const auto& [catId, roomId] : Data<PlayerCatsData>().GetRoomIdByCat)
        if (roomId == "1_1") states[catId] = CatState::DutyType_Indoor;
    // Callbacks run in the order of PlayerDataKind, not of registration.
    for (const auto& [feature, tell] : Features()) tell(states);
    return states;
}
void TellCatsAtWork(PlayerDataKind feature, std::function<void(CatStates&)> tell) {
    // Each kind holds one callback, so a second registration replaces the first.
    if (tell) Features()[feature] = std::move(tell);
    else Features().erase(feature);
}

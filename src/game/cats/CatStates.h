// What cats are busy with, as their cards show it.
#pragma once
#include <functional>
#include <map>
#include <string>

#include "net/PlayerDataManager.h"

enum class CatState {
    None = 0, DutyType_Farm_Rest = 1, DutyType_Farm = 2, DutyType_Indoor = 3, DutyType_Adventure = 4, GardenInvite_InvitedCat = 5,
    DutyType_Farm_OrderSelect = 11,                                      // for another place of the order that is being prepared
    DutyType_Farm_1 = 21, DutyType_Farm_2 = 22, DutyType_Farm_3 = 23, DutyType_Farm_4 = 24,  // crops, fish, minerals, animals
    GardenInvite_TodaysCat = 51, GardenInvite_NotTodaysCat = 52,
    CatHouse_HaveHouse = 61,
};
using CatStates = std::map<int, CatState>;                               // by cat; one that isn't there is free

std::string GetStatusResId(CatState state);                              // of its word

// Those in the hall, on adventures and at the farm. A feature that takes cats away tells here which ones; nullptr: it does no more.
CatStates GetCatsAtWork();
void TellCatsAtWork(PlayerDataKind feature, std::function<void(CatStates&)> tell);

// The hall introduces who comes for the first time: their card would lie over what a test wants to touch.
#pragma once
#include "core/GameManager.h"
#include "game/guests/GuestPlayerData.h"

inline void IntroduceNewGuests() {
    auto* guests = FindData<GuestPlayerData>();
    while (guests->HasNewGuest_Meet()) guests->GetNewGuestId_Meet();
}

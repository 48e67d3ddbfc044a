#include "net/KbeConfigConst.h"

#include "engine/Preferences.h"

void KbeConfigConst::LoadPlayerID() { playerID = Preferences::GetText(SaveLocalPlayerID); }
void KbeConfigConst::SavePlayerID(int id) {
    playerID = std::to_string(id);
    Preferences::SetText(SaveLocalPlayerID, playerID);
}

#include "net/KbeConfigConst.h"

#include "engine/Preferences.h"
#include "lib/Setting.h"

void KbeConfigConst::LoadPlayerID() { playerID = Preferences::GetText(SaveLocalPlayerID); }
void KbeConfigConst::SavePlayerID(int id) {
    playerID = std::to_string(id);
    Preferences::SetText(SaveLocalPlayerID, playerID);
}
std::string KbeConfigConst::Password() { return Setting("CATHOTEL_SERVER_PASSWORD", "123456"); }

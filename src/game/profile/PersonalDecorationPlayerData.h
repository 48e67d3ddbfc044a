// How a player shows: the burst under the finger is chosen here. Avatar, frame and title in use belong to SocialPlayerData; what the player
// owns of them all lies in the bag.
#pragma once
#include <map>
#include <string>

#include "core/ItemType.h"
#include "engine/Figure.h"
#include "lib/OwnedCall.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"

class PersonalDecorationPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::PreDeco;
    std::string GetPlayerDataKey() const override { return "Player_Prefs_Key_TouchEffect"; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json&) override {}       // it only changes by the player's own choice

    void ReqSetDecoration(const std::string& itemId, OwnedCall<> success = nullptr, OwnedCall<> fail = nullptr);  // what is in use already succeeds at once
    Signal<> onChanged;                                  // another one is in use
    void EnableTapEffect(const std::string& refId = "") const;  // under the finger from the next tap on; "": the chosen one
    std::string GetPrefDecoId(ItemType type) const;      // the item in use, "22_3"; "" for none
    bool IsDecoOnUsed(ItemType type, const std::string& refId) const;
    static FigurePtr GetSpineOfTapEffect(const std::string& refId);

private:
    std::map<ItemType, std::string> _currPrefDeco;       // numbers within the type
};

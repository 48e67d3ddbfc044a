// The hotel's level, and the skins that it wears and owns.
#pragma once
#include <map>
#include <set>
#include <string>

#include "game/building/HotelLevelLoader.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class HotelLevelPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::HotelLevel;
    using OutSideType = HotelItemData::OutSideType;

    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_HotelLevel; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json& snapshot) override { currentLevel = snapshot["hotelPlayerData"]["hotelLv"].i32(); }
    void InitOver() override;

    int currentLevel = 0;
    void ReqHotelLevel(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void ReqUpHotelLv(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    Signal<> OnLvChange;                          // the hotel has gained a level

    // What it wears, by the ids of the table. Until a house is chosen it is that of the level.
    int NowDiyBuilding() const;
    int NowDiyStreet() const { return Chosen(Const::Kv_HotelStreetDiy); }
    int NowDiyMailBox() const { return Chosen(Const::Kv_HotelMailBoxDiy); }
    int NowDiyDorm() const { return Chosen(Const::Kv_HotelDormDiy); }
    int NowDiyOutSide(OutSideBgType time) const;
    std::string NowHotelBgm() const;
    void SetOutSideInfo(OutSideBgType time, int id, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void SetBuildingInfo(OutSideType kind, int id);  // a house, street, mailbox or house of the cats
    Signal<> SkinChange;                          // something else is worn, or it is known at last

    bool IsBuildUnlock(int id) const;
    bool IsOutSideUnlock(int id) const;
    int NowOutSideUnlockAmount() const;           // skies
    void ReqUnlockSkin(OutSideType kind, int id, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);  // buys it
    void TakeReward(const RewardItem& reward);    // a skin: it is owned now, and worn at once
    void UnlockSkin(OutSideType kind, int id) { (kind == OutSideType::building ? boughtBuildings : boughtOutSides).insert(id); }  // a reward

private:
    void OnUpHotelLv(const Json& reply);
    int Chosen(const std::string& key) const;
    void Choose(const std::string& key, int id, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    std::map<std::string, int> chosen;            // by its key on the server
    std::set<int> boughtOutSides, boughtBuildings;
};

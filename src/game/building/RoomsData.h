// The hotel's houses and rooms: who lives there, what is being built, the rent, and the furniture.
//
// A room's id is its house, "_" and its number there, both from 1: "2_3". They are built in that order, so the latest tells them all.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/JsonReaders.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

struct RoomRef {
    std::string RoomId;
    std::vector<int> RoomCats;                   // in order of arrival
};
struct Building {
    int BuildingId = 0;
    std::map<std::string, RoomRef> UnlockedRoom;
};
struct RoomState {                               // of its litter and water
    int shitState = 0, waterState = 0;           // litter 0: clean; water 1: full
    int shitType = 1, waterType = 1;
};
using RoomDeco = std::vector<std::string>;       // nine pieces of furniture, one for each part

class RoomsData final : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Room;
    static constexpr const char* buildingFull = "FULL";

    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json& snapshot) override;
    void InitOver() override;

    // --- houses and rooms ---
    static int GetBuildingIdByRoom(const std::string& roomId);
    static int GetRoomNumber(const std::string& roomId);
    static int GetSortedIdx(const std::string& roomId);      // among all rooms, from 0; -1 for none
    static std::string GetRoomIdBySortedIdx(int idx);
    static std::string RoomAfter(const std::string& roomId) { return GetRoomIdBySortedIdx(GetSortedIdx(roomId) + 1); }
    const Building* GetBuilding(int buildingId) const;       // null: not the player's
    int GetBuildingCount() const { return static_cast<int>(BuildingInfo.size()); }
    int GetBuildingSize(int buildingId) const;               // rooms
    bool IsBuildingFull(int buildingId) const;
    const RoomRef* GetRoomInfo(const std::string& roomId) const;  // null: not built
    const std::vector<int>* GetCatInRoom(const std::string& roomId) const;
    int GetCatCountInRoom(const std::string& roomId) const;
    int GetCatCountInBuilding(int buildingId) const;
    int GetRoomTotalCount() const { return GetSortedIdx(latestRoom) + 1; }
    const std::string& GetLatestRoom() const { return latestRoom; }
    const RoomState* GetRoomState(const std::string& roomId) const;  // null: nothing is known of it
    void AddCatToRoom(const std::string& roomId, int catId);
    void RemoveCatFromRoom(const std::string& roomId, int catId);
    bool ChangeSelectedRoom(const std::string& roomId);      // the one that the hall shows; false: it can't

    // --- building ---
    // The next room of a house, of the last one when none is named. A full one is "FULL", or the first room of the next house.
    std::string GetAimBuildingObjectId(const Building* building, bool getNewHouseString) const;
    bool IsBuildingSomething() const { return !AimBuilding.empty(); }
    const std::string& GetAimBuilding() const { return AimBuilding; }  // the room under construction
    int GetBuildTotalTime() const { return BuildTotalTime; }
    int getTimeSecLeft() const;
    void DecoratBuild(const std::string& roomId, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);  // starts
    void ReqDoneBuild(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);  // when its time is over

    // --- rent ---
    std::int64_t GetRentStartTime() const { return LastCollectRentTime; }
    int GetRentOfOneBuilding(int buildingId) const;
    int GetRentOfAllBuilding() const;
    int GetMaxRentTime() const;                              // seconds until no more gathers
    bool CheckTime() const;                                  // an hour's rent waits
    void ReceiveAllRent(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);

    // --- litter, water, the name ---
    void ReqPickShit(const std::string& roomId, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void ReqDrinkWater(const std::string& roomId, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void RenameHotel(const std::string& name, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    std::string HotelName = "澜岫";                          // shown with 旅馆 behind it

    // --- furniture (RoomsDecoration.cpp) ---
    static RoomDeco GetEmptyRoom();                          // the default pieces
    static bool IsDefaultPiece(const std::string& itemID);   // of which there are always enough
    bool NeedDecoInfoOfRoom(const std::string& roomId) const { return !DecorateInfo.contains(roomId); }
    RoomDeco GetDecorationInRoom(const std::string& roomId) const;  // the default ones while it is not loaded
    bool IsEquipt(const std::string& itemId) const;          // it stands in the hall's room
    void ReqLoadDecoOfRoom(const std::string& roomId);       // and of the whole house. LoadDecoSuccess follows
    void ReqSaveNewDecoration(const std::string& roomId, const RoomDeco& deco, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void ReqAutoDecorate(const std::string& furniture, int part, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);  // parts from 0
    Signal<> LoadDecoSuccess;
    using Plan = std::shared_ptr<const RoomDeco>;
    const std::vector<Plan>& GetDecorationPlan() const { return LastFourDeco; }  // saved lately, the oldest first
    const MyJsonUtils::ItemCounts& GetAllInv() const { return AllIdleInv; }  // pieces that stand nowhere
    // Right after a save, until the server has counted again. Default pieces don't count.
    void ModifyInv(const MyJsonUtils::ItemCounts& add, const MyJsonUtils::ItemCounts& reduce);

private:
    Building* Own(int buildingId);
    RoomRef* Own(const std::string& roomId);
    void AddRoom(const std::string& roomId);
    void StartBuild(const std::string& roomId, std::int64_t startTime);
    void EndBuild();
    void OnDoneBuild(const std::string& roomId);
    std::int64_t RentUnits() const;
    void OnCare(const Json& reply, bool isLitter);
    void OnRename(const Json& reply);

    void ListenToDecoration();
    void ForgetDecoration();
    void ReadPlans();
    void LoadDecoInfoOfBuilding(const Json& data, bool isSaved);
    void AddDecorationPlanToRecord(const Plan& deco);
    void ReqUsedDecoration();
    void InitDecorateInv();
    void OnAutoDecorate(const std::string& roomId);

    std::string latestRoom, AimBuilding;
    std::map<int, Building> BuildingInfo;
    std::map<std::string, RoomState> roomStateDic;
    std::int64_t LastCollectRentTime = 0, BuildDoneTime = 0;
    int BuildTotalTime = 0;
    std::map<std::string, std::shared_ptr<RoomDeco>> DecorateInfo;  // of the rooms that have been loaded
    std::vector<Plan> LastFourDeco;
    MyJsonUtils::ItemCounts AllIdleInv, OnUseDeco;
    int DecoPartId = -1;                                     // of the last piece that the server was to place
};

/*
 * Keeps the player's houses, their rooms and cats, the building under way, the rent and the care
 * of the rooms. Methods that ask the server change nothing themselves: the listeners of InitData
 * apply the replies, whoever sent the request. ToRead builds the houses anew from the snapshot, in
 * which case the cats have to move in again afterwards. One building runs at a time, from
 * StartBuild to EndBuild, and the rent is worked out from the time since it was last collected.
 */
#include "game/building/RoomsData.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/Const.h"
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "game/building/BuildingLoader.h"
#include "game/building/IndoorManager.h"
#include "game/cats/PlayerCatsData.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "sdk/StatisticsHelper.h"
#include "ui/popups/UINewsBox.h"

namespace {
constexpr int BuildHouse = 501, NewRoom = 502, DoneBuild = 504, GetAllRent = 506, DoneAtOnce = 507, PickShit = 514, DrinkWater = 515, ChangeHotelName = 518;
constexpr int newHouseLine = 7;                // of achievements
constexpr int hour = 3600;

std::string RoomId(int building, int room) { return std::to_string(building) + "_" + std::to_string(room); }

// The same state means different things for different requests: -1 is a missing house for
// BuildHouse, but for DoneBuild that it is too early.
struct Refusal {
    int request, state;
    const char* news;
};
constexpr const char *busy = "已有进行中的建造项目～", *tooPoor = "鱼饼干不够啦！快去挣钱吧～", *noSuchHouse = "找不到目标楼……";
constexpr Refusal refusals[] = {
    {BuildHouse, -1, noSuchHouse}, {BuildHouse, -2, "前面的房子都还没满级呢，不要贪心哦~"}, {BuildHouse, -3, tooPoor}, {BuildHouse, -4, busy}, {BuildHouse, -5, "分店数量已经达到上限啦～"},
    {NewRoom, -1, noSuchHouse},    {NewRoom, -3, tooPoor}, {NewRoom, -4, busy}, {NewRoom, -5, "楼层已经达到上限啦～"},
    {DoneBuild, -1, "时间还没到哦……"}, {DoneBuild, -2, "重复建造啦！"}, {DoneBuild, -3, "无正在进行中的建造。"},
    {GetAllRent, -1, "租金已经全部收完啦~"}, {GetAllRent, -2, noSuchHouse},
};
// True only for state 1. Any other state is logged, and the player is told if the table has a row
// for it; requests without rows, such as PickShit, fail with the log alone.
bool Done(const Json& reply, const char* what) {
    const int request = reply["type"].i32(), state = reply["state"].i32();
    if (state == 1) return true;
    Log::Warning(std::string("RoomsData::") + what + " , state = " + std::to_string(state) + ", fail!");
    for (const Refusal& refusal : refusals)
        if (refusal.request == request && refusal.state == state) PopUp<UINewsBox>().DoShowNews(refusal.news);
    return false;
}
}  // namespace

void RoomsData::InitData() {
    const auto on = [this](int request, auto&& apply) {
        QEventSystem::GetInstance().Register(KbeConst::Client_Start + request, this, [apply](int, const Json& reply) { apply(reply); });
    };
    for (const int request : {BuildHouse, NewRoom})
        on(request, [this](const Json& reply) {
            if (!Done(reply, "DecoratBuild")) return;
            // Only the start time is taken from the reply. The target is worked out here, and this
            // must happen before the room is added, or it would be the one after.
            StartBuild(GetAimBuildingObjectId(nullptr, true), reply["startTime"].i64());
            for (const std::string& hint : {CL_1().GetMessageKey(), CL_8().GetMessageKey(), RD_4().GetMessageKey()}) MessageManager::GetInstance().RemoveMessageKey(hint);
        });
    for (const int request : {DoneBuild, DoneAtOnce})
        on(request, [this](const Json& reply) { if (Done(reply, "DoneBuild")) OnDoneBuild(reply["data"].str()); });
    // The server's time of collection, from which RentUnits counts anew.
    on(GetAllRent, [this](const Json& reply) { if (Done(reply, "GetAllRent")) LastCollectRentTime = reply["buildRent"].i64(); });
    on(PickShit, [this](const Json& reply) { if (Done(reply, "OnPickShit")) OnCare(reply, true); });
    on(DrinkWater, [this](const Json& reply) { if (Done(reply, "OnDrinkWater")) OnCare(reply, false); });
    on(ChangeHotelName, [this](const Json& reply) { if (Done(reply, "OnRename")) OnRename(reply); });
    ListenToDecoration();
}

void RoomsData::ToRead(const Json& snapshot) {
    const Json& data = snapshot["buildPlayerData"];
    HotelName = data["hotelName"].str();
    latestRoom = data["currentBuild"].str();
    LastCollectRentTime = data["buildRent"].i64();
    BuildingInfo.clear();
    roomStateDic.clear();
    for (const Json& entry : data["roomInfo"]) {  // "1_2#1_3#1_0": type and state of the litter, then of the water
        const std::vector<std::string> fields = MyStringUtil::Split(entry.str(), '#');
        if (fields.size() < 3) continue;
        const std::vector<int> litter = MyStringUtil::SplitString2Int(fields[1], '_'), water = MyStringUtil::SplitString2Int(fields[2], '_');
        // "1_2#1_3#1_0" is room "1_2" with litter of type 1 in state 3 and water of type 1 in
        // state 0. The states are stored before the types: {3, 0, 1, 1}. Entries that are too
        // short are left out.
        if (litter.size() > 1 && water.size() > 1) roomStateDic[fields[0]] = {litter[1], water[1], litter[0], water[0]};
    }
    // The rooms come from a count, since they are opened in a fixed order. Houses beyond the
    // table's maximum are not added.
    for (int i = 0; i < GetRoomTotalCount(); ++i)  // before the cats move in
        if (const std::string room = GetRoomIdBySortedIdx(i); GetBuildingIdByRoom(room) <= Table<BuildingLoader>().MaxBuildingCount) AddRoom(room);
    EndBuild();                                    // another player's, or one that has ended meanwhile
    // The snapshot is read for the start time alone; what is being built is the room that follows
    // the latest one.
    if (data["upgrade"]["upgradeMode"].i32() != 0) StartBuild(RoomAfter(latestRoom), data["upgrade"]["startTime"].i64());
}

// ToRead leaves all rooms without cats, so without the second step the rooms would look empty and
// the houses would show no rent.
void RoomsData::ReconnectionRead(const Json& snapshot) {
    ToRead(snapshot);
    Data<PlayerCatsData>().InitAllCatsRoom();  // they have read theirs
}
void RoomsData::InitOver() {
    ForgetDecoration();                           // another player's. After a reconnect it is still true
    // Without a house CurrentRoom would name a room that does not exist.
    if (GetBuildingCount() > 0) ReqLoadDecoOfRoom(IndoorManager::CurrentRoom());
    ReqUsedDecoration();
    InitDecorateInv();
}

// --- houses and rooms ---

int RoomsData::GetBuildingIdByRoom(const std::string& roomId) { return std::atoi(roomId.c_str()); }
int RoomsData::GetRoomNumber(const std::string& roomId) {
    const std::size_t bar = roomId.find('_');
    return bar == std::string::npos ? 0 : std::atoi(roomId.c_str() + bar + 1);
}
// The index counts from 0, houses and rooms from 1. With 5 rooms to a house, index 7 would be
// "2_3", and GetSortedIdx leads back: (2 - 1) * 5 + 3 - 1 = 7.
std::string RoomsData::GetRoomIdBySortedIdx(int idx) { return RoomId(idx / BuildingLoader::MaxRoomCount + 1, idx % BuildingLoader::MaxRoomCount + 1); }
int RoomsData::GetSortedIdx(const std::string& roomId) {
    return roomId.empty() ? -1 : (GetBuildingIdByRoom(roomId) - 1) * BuildingLoader::MaxRoomCount + GetRoomNumber(roomId) - 1;
}

Building* RoomsData::Own(int buildingId) {
    const auto found = BuildingInfo.find(buildingId);
    return found == BuildingInfo.end() ? nullptr : &found->second;
}
// The cast only lets both versions share one lookup; nothing is changed, and the caller gets a
// const pointer.
const Building* RoomsData::GetBuilding(int buildingId) const { return const_cast<RoomsData*>(this)->Own(buildingId); }
RoomRef* RoomsData::Own(const std::string& roomId) {
    Building* building = Own(GetBuildingIdByRoom(roomId));
    const auto found = building ? building->UnlockedRoom.find(roomId) : decltype(building->UnlockedRoom.end())();
    // Without a house, found belongs to no map and must not be compared, so building is tested
    // first.
    return building && found != building->UnlockedRoom.end() ? &found->second : nullptr;
}
const RoomRef* RoomsData::GetRoomInfo(const std::string& roomId) const { return const_cast<RoomsData*>(this)->Own(roomId); }
int RoomsData::GetBuildingSize(int buildingId) const {
    const Building* building = GetBuilding(buildingId);
    return building ? static_cast<int>(building->UnlockedRoom.size()) : 0;
}
bool RoomsData::IsBuildingFull(int buildingId) const { return GetBuildingSize(buildingId) >= BuildingLoader::MaxRoomCount; }
// Makes the house too if this is its first room. A room that is known already keeps its cats, so
// adding it twice does no harm.
void RoomsData::AddRoom(const std::string& roomId) {
    Building& building = BuildingInfo[GetBuildingIdByRoom(roomId)];
    building.BuildingId = GetBuildingIdByRoom(roomId);
    building.UnlockedRoom.try_emplace(roomId, RoomRef{roomId, {}});
}

// Null means that the player has no such room; a room without cats gives an empty list. The
// pointer leads into the room itself, so it must not be kept past ToRead.
const std::vector<int>* RoomsData::GetCatInRoom(const std::string& roomId) const {
    const RoomRef* room = GetRoomInfo(roomId);
    return room ? &room->RoomCats : nullptr;
}
int RoomsData::GetCatCountInRoom(const std::string& roomId) const {
    const auto* cats = GetCatInRoom(roomId);
    return cats ? static_cast<int>(cats->size()) : 0;
}
int RoomsData::GetCatCountInBuilding(int buildingId) const {
    int count = 0;
    if (const Building* building = GetBuilding(buildingId))
        for (const auto& [id, room] : building->UnlockedRoom) count += static_cast<int>(room.RoomCats.size());
    return count;
}
void RoomsData::AddCatToRoom(const std::string& roomId, int catId) {
    RoomRef* room = Own(roomId);
    if (!room) return Log::Warning("RoomData::Add Cat" + std::to_string(catId) + "To No such Room!" + roomId);
    // A cat is listed once in a room, or it would count twice in the rent shares. Its former room
    // is not touched here.
    if (std::find(room->RoomCats.begin(), room->RoomCats.end(), catId) == room->RoomCats.end()) room->RoomCats.push_back(catId);
}
void RoomsData::RemoveCatFromRoom(const std::string& roomId, int catId) {
    if (RoomRef* room = Own(roomId)) std::erase(room->RoomCats, catId);
}
const RoomState* RoomsData::GetRoomState(const std::string& roomId) const {
    const auto found = roomStateDic.find(roomId);
    return found == roomStateDic.end() ? nullptr : &found->second;
}
bool RoomsData::ChangeSelectedRoom(const std::string& roomId) {
    // A room that the player does not have is refused, and the earlier choice stays saved.
    if (!GetRoomInfo(roomId)) return false;
    IndoorManager::SetCurrentRoom(roomId);
    return true;
}

// --- building ---

std::string RoomsData::GetAimBuildingObjectId(const Building* building, bool getNewHouseString) const {
    // Null stands for the newest house, which is the last in the map as that is sorted by number.
    // With no houses at all the answer is "1_1".
    if (!building && !BuildingInfo.empty()) building = &BuildingInfo.rbegin()->second;
    if (!building) return RoomId(1, 1);
    const int rooms = static_cast<int>(building->UnlockedRoom.size());
    // Rooms are numbered without gaps, so a house with 3 rooms gets number 4 next. A full house 2
    // leads to "3_1" or to buildingFull, as the caller wishes.
    if (rooms < BuildingLoader::MaxRoomCount) return RoomId(building->BuildingId, rooms + 1);
    return getNewHouseString ? RoomId(building->BuildingId + 1, 1) : buildingFull;
}

void RoomsData::DecoratBuild(const std::string& roomId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const int building = GetBuildingIdByRoom(roomId);
    if (GetRoomInfo(roomId)) {
        Log::Warning("RoomsData::DecoratBuild==目标早已解锁过");
        // No request goes out here; fail is called before this method returns, with a reply made
        // up in the server's form.
        if (fail) fail(Json::object({{"state", -1}}));
        return;
    }
    // A house that exists gets another room; otherwise a new house is asked for, without a number.
    // The building itself starts when the reply comes.
    const Json request = GetBuilding(building) ? Json::object({{"type", NewRoom}, {"buildId", building}}) : Json::object({{"type", BuildHouse}});
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, owner, std::move(success), std::move(fail));
}
// The notice and the red dot appear when it is ready.
void RoomsData::StartBuild(const std::string& roomId, std::int64_t startTime) {
    AimBuilding = roomId;
    BuildTotalTime = Table<BuildingLoader>().GetCostOf(roomId).seconds;
    // In seconds: a start at 1000 and a duration of 600 give 1600. The notice and the red dot are
    // both set to this time, and EndBuild takes them back by the same keys.
    BuildDoneTime = startTime + BuildTotalTime;
    MessageManager::GetInstance().AddMessageKey(CL_6().GetMessageKey(), BuildDoneTime);
    MessageManager::GetInstance().AddRedDotMessageKey(RD_5(), BuildDoneTime);
}
void RoomsData::EndBuild() {
    AimBuilding.clear();
    MessageManager::GetInstance().RemoveMessageKey(CL_6().GetMessageKey());
    MessageManager::GetInstance().RemoveRedDotMessageKey(RD_5());
}
// Kept between 0 and the whole duration, so a clock that is behind the start time shows no more
// than the full time, and one past the end shows 0.
int RoomsData::getTimeSecLeft() const { return IsBuildingSomething() ? static_cast<int>(std::clamp<std::int64_t>(BuildDoneTime - GameTimeManager::Now(), 0, BuildTotalTime)) : 0; }
void RoomsData::ReqDoneBuild(const Owner& owner, ReplyCall success, ReplyCall fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", DoneBuild}}), owner, std::move(success), std::move(fail));
}
// Serves both the normal end and the one at once. The room comes from the reply, not from
// AimBuilding, which EndBuild has just cleared.
void RoomsData::OnDoneBuild(const std::string& roomId) {
    EndBuild();
    latestRoom = roomId;
    const bool isNewHouse = GetRoomNumber(roomId) == 1;  // after a lost connection it may be known already
    if (isNewHouse) Data<AchievementPlayerData>().ReqUpdateAchievement(AchievementType::All, newHouseLine, 1, this);
    AddRoom(roomId);
    StatisticsHelper::SendUnlockBuild(isNewHouse ? StatisticsHelper::Build_Kind_Build : StatisticsHelper::Build_Kind_Room, roomId);
}

// --- rent ---

std::int64_t RoomsData::RentUnits() const {
    // A clock behind the last collection counts as no time. Only whole units pay: with a unit of
    // 600 seconds, 1500 seconds make 2.
    const std::int64_t elapsed = std::max<std::int64_t>(GameTimeManager::Now() - LastCollectRentTime, 0);
    return Table<BuildingLoader>().rentRefreshFreq == 0 ? 0 : elapsed / Table<BuildingLoader>().rentRefreshFreq;
}
// Its share by its cats: what the houses show adds up to what is paid.
int RoomsData::GetRentOfOneBuilding(int buildingId) const {
    int before = 0, all = 0;
    for (const auto& [id, building] : BuildingInfo) {
        all += GetCatCountInBuilding(id);
        if (id < buildingId) before = all;
    }
    // The share is the difference of two rounded running totals, so no rest is lost. A rent of 100
    // for three houses with one cat each gives totals 33, 66 and 100, and so 33, 33 and 34. The
    // product is made in 64 bits, as it may exceed an int.
    const auto upTo = [rent = GetRentOfAllBuilding(), all](int cats) { return all ? static_cast<int>(std::int64_t{rent} * cats / all) : 0; };
    return upTo(before + GetCatCountInBuilding(buildingId)) - upTo(before);
}
int RoomsData::GetRentOfAllBuilding() const {
    // The rent stops growing at the maximum, however long it is left. The smaller value is picked
    // in 64 bits, before it is made an int.
    return static_cast<int>(std::min<std::int64_t>(Table<BuildingLoader>().GetMaxRentOfBuildings(), Table<BuildingLoader>().rentPerUnit * RentUnits()));
}
// The seconds after which waiting brings no more: a maximum of 1200 at 300 a unit of 600 seconds
// gives 4 * 600 = 2400. A rent of 0 per unit would divide by zero, hence the test.
int RoomsData::GetMaxRentTime() const { return Table<BuildingLoader>().rentPerUnit == 0 ? 0 : Table<BuildingLoader>().GetMaxRentOfBuildings() / Table<BuildingLoader>().rentPerUnit * Table<BuildingLoader>().rentRefreshFreq; }
// Time beyond the maximum does not count, so if the rent is full in less than an hour this stays
// false.
bool RoomsData::CheckTime() const { return std::min<std::int64_t>(GameTimeManager::Now() - LastCollectRentTime, GetMaxRentTime()) >= hour; }
void RoomsData::ReceiveAllRent(const Owner& owner, ReplyCall success, ReplyCall fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", GetAllRent}}), owner, std::move(success), std::move(fail));
}

// --- litter, water, the name ---

void RoomsData::ReqPickShit(const std::string& roomId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const RoomState* state = GetRoomState(roomId);
    // Without litter, or for an unknown room, nothing is sent and neither callback is called.
    if (state && state->shitState != 0)
        GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", PickShit}, {"roomID", roomId}}), owner, std::move(success), std::move(fail));
}
void RoomsData::ReqDrinkWater(const std::string& roomId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const RoomState* state = GetRoomState(roomId);
    // For water it is state 1 that needs no request, where for litter it is 0. Again no callback
    // is called then.
    if (state && state->waterState != 1)
        GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", DrinkWater}, {"roomID", roomId}}), owner, std::move(success), std::move(fail));
}
// The text "1_0" is type 1 and state 0; at() throws if a part is missing. A room without an entry
// gets one. The message goes out last, so that its listeners find the new state.
void RoomsData::OnCare(const Json& reply, bool isLitter) {
    const std::vector<int> now = MyStringUtil::SplitString2Int(reply[isLitter ? "shitData" : "waterData"].str(), '_');  // type and state
    RoomState& room = roomStateDic[reply["roomID"].str()];
    (isLitter ? room.shitType : room.waterType) = now.at(0);
    (isLitter ? room.shitState : room.waterState) = now.at(1);
    QEventSystem::GetInstance().Send(isLitter ? ClientMessageConst::ShitStateChange : ClientMessageConst::WaterStateChange, reply);
}

void RoomsData::RenameHotel(const std::string& name, const Owner& owner, ReplyCall success, ReplyCall fail) {
    auto* renaming = GameKbeManager::GetInstance().ReqMergetMessage(Json::object({{"type", ChangeHotelName}, {"hotelName", name}}), owner, std::move(success), std::move(fail));
    // HotelName still holds the old name here, as it changes only in OnRename. A null renaming
    // leaves nothing to bind a payment to, so no ticket is used.
    if (!renaming || HotelName.empty()) return;       // the first name is free
    // Each payment is bound to the renaming request as a SuccessCall, which ties the ticket to the
    // renaming.
    for (const auto* payment : Data<ItemPlayerData>().UseItem(Const::ReNameTicketId, 1, ItemUsage::Rename, this, nullptr, nullptr, true))
        GameKbeManager::BindMessageData(renaming, payment, PreMessageTypeEnum::SuccessCall);
}
void RoomsData::OnRename(const Json& reply) {
    // The name is taken from the reply, and before the message is sent, so that listeners read the
    // new one.
    HotelName = reply["hotelName"].str();
    QEventSystem::GetInstance().Send(ClientMessageConst::DoRenameHotelSuccess, reply);
}

/*
 * Holds what is known of the player's cats: their records, pieces, rooms, seats, relations and
 * daily care. ToRead fills most of it from a snapshot and the rest, meals and "new" flags, from
 * storage on the device. InitOver then places the cats in RoomsData and sets the red dot. Later
 * changes go through methods such as SetPieces, SetFlag_NewUnlock and SetCatToRoom, which also
 * refresh the dot or the rooms that depend on them.
 */
#include "game/cats/PlayerCatsData.h"

#include <algorithm>
#include <set>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "game/building/IndoorManager.h"
#include "game/building/RoomsData.h"
#include "game/cats/CatClosenessManager.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/FatCatLoader.h"
#include "game/cats/GameSortUtil.h"
#include "game/items/RewardItem.h"
#include "game/messages/MessageManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
// Looks without inserting, so asking about an unknown cat adds no entry to the map.
int CountIn(const std::map<int, int>& counts, int key) {
    const auto found = counts.find(key);
    return found == counts.end() ? 0 : found->second;
}
}  // namespace

// "1##1_2#30#3#0#1#0#2": the cat, its name, room, points, level, marked, descriptions, flavour, star.
ACatTempData ACatTempData::Read(const std::string& text) {
    // All nine fields must be there, since at() throws on a missing one. The name may be empty, as
    // in the example, but its place between the two signs still counts; otherwise the room and all
    // that follows would shift.
    const std::vector<std::string> fields = MyStringUtil::Split(text, '#');
    using MyJsonUtils::ParseInt;
    // The members are set in the order in which the struct declares them, which isn't the order of
    // the text, hence the jumping indices.
    return {.catId = ParseInt(fields.at(0)),
            .closenessLv = ParseInt(fields.at(4)),
            .closeness = MyJsonUtils::ParseFloat(fields.at(3)),
            .catStar = ParseInt(fields.at(8)),
            .roomData = fields.at(2),
            .catName = fields.at(1),
            .isLike = fields.at(5) == "1",
            .catUnlockDesIndex = ParseInt(fields.at(6)),
            .isUnlockFlavor = fields.at(7) == "1"};
}

void PlayerCatsData::ToRead(const Json& snapshot) {
    std::set<int> here;  // a cat that stays keeps its record: screens hold on to it over a reconnect
    GetRoomIdByCat.clear();
    MyJsonUtils::EachRecord(snapshot["catPlayerData"], [&](const Json& record) {
        ACatTempData cat = ACatTempData::Read(record.str());
        cat.closenessLv = CatClosenessManager::PossibleLevel(cat.closenessLv);
        here.insert(cat.catId);
        // Assigning to an existing entry overwrites it in place, so references to it stay valid
        // and see the new values.
        AllCatsData[cat.catId] = cat;
        if (cat.roomData != NoRoom) GetRoomIdByCat[cat.catId] = cat.roomData;
    });
    // Only now is it known which cats the snapshot left out. Their records go, and references to
    // those are no longer valid.
    std::erase_if(AllCatsData, [&](const auto& cat) { return !here.contains(cat.first); });
    CatsPieces.clear();
    MyJsonUtils::EachRecord(snapshot["currentMeetCatData"], [this](const Json& record) {
        // "12_30" means 30 pieces of cat 12.
        const std::vector<int> pieces = MyStringUtil::SplitString2Int(record.str(), '_');
        CatsPieces[pieces.at(0)] = pieces.at(1);
    });
    catTouchDic = MyJsonUtils::ReadIntList(snapshot, "currentTouchCatData");
    catHairDic = MyJsonUtils::ReadIntList(snapshot, "currentHairCatData");
    bathUseCount = MyJsonUtils::readInt(snapshot, "bathUseCount");
    AllUnlockedRelationship.clear();
    if (const std::string web = MyJsonUtils::readString(snapshot, "unlockedCatWeb"); !web.empty()) AllUnlockedRelationship = MyStringUtil::Split(web, '_');

    // The meals and the flags below aren't in the snapshot. They are read from this device, so
    // another one may know different counts.
    FatableCatsFeedCount.clear();
    if (const auto meals = PlayerPrefabsUtil::GetPlayerDataJsonObject(Const::Player_Prefs_Key_FatableCatsFeedCount))
        for (const auto& [cat, count] : meals->members()) FatableCatsFeedCount[MyJsonUtils::ParseInt(std::string(cat))] = count.i32();
    bitA_NewUnlockData.clear();
    if (const std::string flags = PlayerPrefabsUtil::GetPlayerData(Const::Player_Prefs_Key_CatNewUnlockData); !flags.empty())
        for (const int bits : MyStringUtil::SplitString2Int(flags, '_')) bitA_NewUnlockData.push_back(static_cast<std::uint32_t>(bits));
}

// True only for the very meal that makes the cat fat: the third gives true, the fourth false
// again. Use IsFat to ask about the state. Each counted meal is saved at once.
bool PlayerCatsData::CountGoodMeal(int catId) {
    const auto* table = FindTable<FatCatLoader>();
    if (!table || !table->CanGetFat(catId)) return false;
    const int count = ++FatableCatsFeedCount[catId];
    Json meals = Json::object({});
    for (const auto& [cat, eaten] : FatableCatsFeedCount) meals.set(std::to_string(cat), eaten);
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_FatableCatsFeedCount, meals.dump());
    return count == FatCatLoader::EatToFat;
}
bool PlayerCatsData::IsFat(int catId) const {
    const auto* table = FindTable<FatCatLoader>();
    return table && table->CanGetFat(catId) && CheckCat(catId) && CountIn(FatableCatsFeedCount, catId) >= FatCatLoader::EatToFat;
}

// The rooms must be filled first, because the seats are derived from them.
void PlayerCatsData::InitOver() {
    InitAllCatsRoom();
    Req_ReadCatSkin();
    CheckRD_CatNoteBook();
}

void PlayerCatsData::ResetDayilyData() {
    catTouchDic.clear();
    catHairDic.clear();
    bathUseCount = 0;
}

// --- who is here ---

const ACatTempData& PlayerCatsData::GetCatTempData(int catId) const {
    static const ACatTempData nobody;
    const auto found = AllCatsData.find(catId);
    return found == AllCatsData.end() ? nobody : found->second;
}
std::vector<int> PlayerCatsData::GetUnlockedCatList() const {
    std::vector<int> cats;
    for (const auto& [catId, cat] : AllCatsData) cats.push_back(catId);
    return cats;
}
std::vector<int> PlayerCatsData::GetLockedCatList() const {
    std::vector<int> cats = Table<CatsInfoLoader>().GetAllCatList_Enable();
    std::erase_if(cats, [this](int catId) { return CheckCat(catId); });
    // The rarest come first, and GetALockedCat relies on it when it takes the last one as the
    // commonest.
    GameSortUtil::SortCatByRarity(cats, true);
    return cats;
}
// Unlike GetLockedCatList, this goes through all base infos, enabled or not, and doesn't sort by
// rarity.
std::vector<int> PlayerCatsData::GetAllLockedCats() const {
    std::vector<int> cats;
    for (const auto& [catId, cat] : Table<CatsInfoLoader>().GetGetBaseInfoDic())
        if (!CheckCat(catId)) cats.push_back(catId);
    return cats;
}
// One that is rarer than the commonest of them.
int PlayerCatsData::GetALockedCat() const {
    std::vector<int> cats = GetLockedCatList();
    if (cats.empty()) return -1;
    // With rarities 3, 2, 1 and 1 the choice is between the 3 and the 2. If all are equally rare
    // nothing is left, and the result is -1 although cats are still locked.
    std::erase_if(cats, [commonest = Table<CatsInfoLoader>().IsCatSR(cats.back())](int catId) { return Table<CatsInfoLoader>().IsCatSR(catId) <= commonest; });
    return cats.empty() ? -1 : Random::Any(cats);
}
std::vector<int> PlayerCatsData::GetRandomCat(int randomNum) const {
    std::vector<int> cats = GetUnlockedCatList();
    CommonUtils::MyShuffleList(cats);
    const int count = randomNum == -1 ? Random::Range(5, 11) : randomNum;
    // The count is held between 0 and the number of cats: a negative one gives an empty list, and
    // one too large can't pad the list with zeros.
    cats.resize(std::min(cats.size(), static_cast<std::size_t>(std::max(0, count))));
    return cats;
}
bool PlayerCatsData::IsConstellationUnlock(int idx) const { return CheckCat(CatsInfoLoader::GetConstellationCatId(idx)); }

void PlayerCatsData::SortCatForNoteBook(std::vector<int>& cats, bool isReverse) const {
    GameSortUtil::SortCatByGroup(cats, [&](int catId) {
        // A cat that can get a star and is new has 3, one that only can get a star 2, one that is
        // only new 1. Equal cats keep the order the caller gave them.
        const int value = 2 * IsCatCanStarUp(catId) + GetFlag_NewUnlock(catId);
        return isReverse ? -value : value;
    });
}

bool PlayerCatsData::GetFlag_NewUnlock(int catId) const {
    // Each word holds 32 cats: cat 37 is bit 5 of word 1. A cat beyond the last word has no flag
    // set.
    const auto place = static_cast<std::size_t>(catId / 32);
    return place < bitA_NewUnlockData.size() && bitA_NewUnlockData[place] >> catId % 32 & 1;
}
void PlayerCatsData::SetFlag_NewUnlock(int catId, bool flag) {
    if (GetFlag_NewUnlock(catId) != flag) {
        const auto place = static_cast<std::size_t>(catId / 32);
        if (place >= bitA_NewUnlockData.size()) bitA_NewUnlockData.resize(place + 1);
        // Flipping the bit is right only because the flag is known to differ here. The words are
        // then saved as signed numbers, the form ToRead expects.
        bitA_NewUnlockData[place] ^= 1u << catId % 32;
        std::string text;
        for (const std::uint32_t bits : bitA_NewUnlockData) text += (text.empty() ? "" : "_") + std::to_string(static_cast<std::int32_t>(bits));
        PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_CatNewUnlockData, text);
    }
    CheckRD_CatNoteBook();
}

// --- pieces and stars ---

int PlayerCatsData::GetPiecesCount(int catId) const { return CountIn(CatsPieces, catId); }
int PlayerCatsData::GetNeedPiecesCount(int catId) const {
    const auto* pieces = Table<CatsExcelLoader>().allPieceRef.Find(Table<CatsInfoLoader>().IsCatSR(catId));
    return pieces ? pieces->exchangeCatCost : 0;
}
std::vector<int> PlayerCatsData::GetCatsWithPieces() const {
    std::vector<int> cats;
    for (const auto& [catId, count] : CatsPieces) cats.push_back(catId);
    return cats;
}
// The first test matters when the price is 0, as for a rarity without an entry: a cat with no
// pieces is still not enough.
bool PlayerCatsData::IsCatPiecesEnough(int catId) const { return GetPiecesCount(catId) > 0 && GetPiecesCount(catId) >= GetNeedPiecesCount(catId); }
bool PlayerCatsData::IsCatCanStarUp(int catId) const {
    return CheckCat(catId) && GetCatTempData(catId).catStar < MaxStar && GetPiecesCount(catId) >= Pieces_StarUpReq;
}
bool PlayerCatsData::IsCatCanFullStar(int catId) const {
    if (catId < 1) return true;
    // A cat that isn't here yet must first be paid for and then starts with one star, so its price
    // is added to the pieces for the stars still missing.
    const int toFirst = CheckCat(catId) ? 0 : GetNeedPiecesCount(catId), star = CheckCat(catId) ? GetCatTempData(catId).catStar : 1;
    return GetPiecesCount(catId) >= toFirst + (MaxStar - star) * Pieces_StarUpReq;
}
// The rewards are taken by value, so the caller's own list stays as it is. A whole cat that is in
// cats gets the number of pieces one star costs.
std::vector<RewardItem> PlayerCatsData::AsTheyCome(std::vector<RewardItem> rewards, const std::vector<int>& cats) {
    for (RewardItem& reward : rewards)
        if (reward.IsWholeCat() && std::ranges::find(cats, reward.GetCatId()) != cats.end()) reward.rewardItemNum = Pieces_StarUpReq;
    return rewards;
}
// For a cat that isn't here this counts only the pieces to get it, not those for its stars, unlike
// IsCatCanFullStar. A surplus gives 0.
int PlayerCatsData::GetMissingPieces(int catId) const {
    const int all = CheckCat(catId) ? (MaxStar - GetCatTempData(catId).catStar) * Pieces_StarUpReq : GetNeedPiecesCount(catId);
    return std::max(0, all - GetPiecesCount(catId));
}
bool PlayerCatsData::IsClosest(int catId) const { return GetCatTempData(catId).closenessLv >= Table<CatsExcelLoader>().GetCatMaxLevel(catId); }
// Luck helps only those who have few of its pieces.
bool PlayerCatsData::IsGetWholeCat(int catId, float getCatRate) const {
    const int need = GetNeedPiecesCount(catId);
    // The draw happens only below half the price: at a price of 30, 14 pieces still have a chance
    // and 15 don't. A price of 0 never gets one.
    return GetPiecesCount(catId) * 2 < need && CommonUtils::IsSuccessWithPercent(getCatRate / 100);
}

// The count replaces the old one; it isn't added.
void PlayerCatsData::SetPieces(int catId, int count) {
    CatsPieces[catId] = count;
    CheckRD_CatNoteBook();
}
bool PlayerCatsData::CheckRD_CatNoteBook() const {
    const bool canStarUp = std::any_of(AllCatsData.begin(), AllCatsData.end(), [this](const auto& cat) { return IsCatCanStarUp(cat.first); });
    MessageManager::GetInstance().Set(RD_19(), canStarUp);
    return canStarUp;
}
void PlayerCatsData::CheckCanInviteCat(int catId) const {
    for (const auto& [known, count] : CatsPieces) {
        // -1 stands for all cats with pieces. Those already here and those with too few are passed
        // over.
        if ((catId != -1 && catId != known) || CheckCat(known) || !IsCatPiecesEnough(known)) continue;
        MessageManager::GetInstance().AddMessageKey(CL_3(known).GetMessageKey(), 0);
        MessageManager::GetInstance().AddRedDotMessageKey(RD_2(std::to_string(known)), 0);
    }
}

// --- rooms ---

std::string PlayerCatsData::GetARoomToLiveIn() const {
    for (int i = 0; i < Data<RoomsData>().GetRoomTotalCount(); ++i)
        if (const std::string room = RoomsData::GetRoomIdBySortedIdx(i); Data<RoomsData>().GetCatCountInRoom(room) < RoomSize) return room;
    return NoRoom;
}
void PlayerCatsData::SetCatToRoom(int catId, const std::string& roomId) {
    if (const auto former = GetRoomIdByCat.find(catId); former != GetRoomIdByCat.end()) {
        // Staying in the same room must end here, before the cat is taken out and added again at
        // another position.
        if (former->second == roomId) return;
        // RoomsData is told before the entry is erased, because the room's id is read from that
        // entry. Both sides have to change together.
        Data<RoomsData>().RemoveCatFromRoom(former->second, catId);
        GetRoomIdByCat.erase(former);
    }
    // With NoRoom the cat has only moved out, and it is then in neither map nor room.
    if (catId == 0 || roomId == NoRoom) return;
    GetRoomIdByCat[catId] = roomId;
    Data<RoomsData>().AddCatToRoom(roomId, catId);
}
void PlayerCatsData::InitAllCatsRoom(int buildId) {
    for (const auto& [catId, roomId] : GetRoomIdByCat) Data<RoomsData>().AddCatToRoom(roomId, catId);
    InitAllCatsSeatsInBuilding(buildId == -1 ? RoomsData::GetBuildingIdByRoom(IndoorManager::CurrentRoom()) : buildId);
    CheckCanInviteCat();
}
void PlayerCatsData::InitAllCatsSeatsInBuilding(int buildId) {
    const Building* building = Data<RoomsData>().GetBuilding(buildId);
    if (!building) return;
    // Seats are kept for one building at a time. An unknown building returns above and leaves the
    // former seats in place.
    GetSeatIdByCat.clear();
    // A seat is the cat's position in its room's list, from 0. Cats beyond RoomSize get none.
    for (const auto& [id, room] : building->UnlockedRoom)
        for (std::size_t seat = 0; seat < std::min<std::size_t>(room.RoomCats.size(), RoomSize); ++seat) GetSeatIdByCat[room.RoomCats[seat]] = static_cast<int>(seat);
}

// --- relations ---

bool PlayerCatsData::IsLocked(const CatInfo_Relationship& relationship) const {
    const auto* cat = Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(relationship.cat1);
    if (!cat) return false;
    for (const std::string& key : cat->catRelationship) {
        const CatInfo_Relationship* known = Table<CatsInfoLoader>().GetRelationship(key);
        // The stored relationship may name the two cats in either order, but its type has to
        // match, since a pair can be related in more than one way.
        if (known && known->ContainCat(relationship.cat1) && known->ContainCat(relationship.cat2) &&
            known->relationTypeKey == relationship.relationTypeKey)
            return std::find(AllUnlockedRelationship.begin(), AllUnlockedRelationship.end(), key) == AllUnlockedRelationship.end();
    }
    return false;
}

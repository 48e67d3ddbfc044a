// The houses of one player's cats, and what all of them share. State alone: the module CatHousePlayerData derives from it, keeps it on
// the server, and overrides the two requests. Found by FindData<CatHouses>() too.
#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/cathouse/CatHouseData.h"
#include "lib/OrderedMap.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class CatHouses {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::CatHouse;
    struct CatInfo {                                // what the player has found out
        int catId = 0;
        bool favorWater_unlock = false, favorFood_unlock = false;
    };
    virtual ~CatHouses() = default;

    std::vector<std::unique_ptr<CatHouseData>> catHouses;  // by slot; null: not built
    int nowCatHouseIndex = 0;                       // the one that the screens show
    int catMgr_foodInv = 0, catMgr_waterInv = 0;    // portions that the manager cat hands out to all houses
    std::set<int> catSecretDic;                     // secrets that the player knows
    std::set<int> catNoteAnsweredDic;               // answers given in diaries, by NoteAnswerKey
    OrderedMap<int, CatInfo> id2CatInfo;            // one for each cat of the table
    std::map<CatHouseLoader::SpEventRwd::ReqType, int> spEventFinishedVal;

    CatHouseData* NowCatHouseData() const;          // null: not built
    CatHouseData* GetHouseDataByCatId(int catId) const;  // null: it has none
    bool IsUnlockedSecret(int id) const { return catSecretDic.contains(id); }
    static int NoteAnswerKey(int thinkId, int commentId) { return thinkId * 10000 + commentId; }
    bool CheckUnlockedAnswer(int thinkId, int commentId) const { return catNoteAnsweredDic.contains(NoteAnswerKey(thinkId, commentId)); }

    int FinishedVal(CatHouseLoader::SpEventRwd::ReqType type) const;  // the highest one that was paid

    // Kept on this device.
    static bool AwaitsFirstVisit(int index);        // that house's cat has words for it
    static void SetAwaitsFirstVisit(int index, bool awaits);
    static std::string GetDailyEventKey(CHstoryTriggerType keyType, int index);
    static void SetDailyEventKey(CHstoryTriggerType keyType, int index);  // that house's story of the day was told
    static bool WasToldToday(CHstoryTriggerType keyType, int index);
    static bool GetFavorEventInfo(CHactionType favorType, int catId, std::string& info);  // "1": a favourite was eaten, its story waits
    static void SetFavorEventInfo(CHactionType favorType, int catId, const std::string& info);

    // What the player does in the house on show, and what its cat does there. Each changes the house, tells whoever shows it, and saves.
    void Interact_TurnOffLight();
    void Interact_Medicine();
    void Interact_FeedCat(CHactionType actionType, bool isStorage, int foodId, bool isCounted = false);  // fills the bowl, else the cat has a portion
    static void CountFilled(CHactionType bowl);
    virtual void Req_UpdateCatHouseInfo(bool /*isdebug*/ = false, bool /*isOnEnter*/ = false, bool /*forceSaveBuff*/ = false) {}
    virtual void Req_SaveCatInfo(CatHouseData& /*houseData*/, ReplyCall /*successCall*/, ReplyCall /*failCall*/) {}

    // Notes for the house on show.
    void AddTempDiary(int thinkId, bool force);
    void AddRandomDiary();
    void AddAllSecretDiary();

    // For whoever shows a house. None of them comes from a house that is not on show.
    Signal<int, bool> MoodGained;                   // so much; true: high above the cat
    Signal<> MoodBandRisen;
    Signal<CHbubbleType> Say;                       // even asleep
    Signal<CHactionType, float> BowlFilled;         // by the player; before, it was so full of that food
    Signal<> FavourEaten;
    Signal<const RewardItem&> TripReward;           // lies on the ground
    Signal<CatHouseData&, bool> HouseChanged;       // after a tick; true: it was on entering
    Signal<CatHouseData&, bool> CatLeaves;          // neglected; true: its days on trial are over. Raised anew each tick, until it is sent out
    Signal<> TripPaid;                              // an hour of it is over: what still lies on the ground is the player's
    Signal<TripPlace> TripChanged;                  // it has begun there; none: it is over, perhaps by itself
};

// The tables of the cat house: what its stocks, states and bonds are like, and all about its residents (the base). Lists and maps keep
// the order of the tables. The rules that choose among the rows are in CatHouseChoices.cpp.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "engine/Geometry.h"
#include "game/cathouse/CatHouseResidents.h"
#include "game/items/RewardItem.h"


class CatHouseData;

class CatHouseLoader : public CommonLoader, public CatHouseResidents {
public:
    static constexpr LoaderType kind = LoaderType::CatHouse;
    // Durations and times of day are seconds.
    struct Schedule {                                // of a trip
        int id = 0;
        std::int64_t costTime = 0;
    };
    struct StateValueInfo {                          // how fast a stock is used up
        CHactionType actionType{};
        std::vector<int> InvMax;                     // portions that the bowl holds, by its level
        int UsePerHour = 0;
        double UsePerSec = 0;
        int AutoTriSecs = 0;                         // from one meal to the next
    };
    struct BuffInfo {
        int id = 0;                                  // of CHbuff
        std::int64_t duration = 0;                   // 0: no end by itself
        bool showable = false;
        double moodPerHour = 0, moodPerSec = 0;
        std::string name, info, infoComment, infoEnd, ani;
        int iconId = 0;
        Color iconBgColor;
    };
    struct KizunaLvInfo {                            // what a bond level asks for
        int lv = 0, loveLvReq = 0;
        float moodReq = 0;
        std::string name;
        std::vector<RewardItem> exList;
        int eatReq = 0, drinkReq = 0, shitReq = 0, ansReq = 0, tripReq = 0, playReq = 0, brushReq = 0, secretReq = 0;
    };
    struct BuildInfo {                               // of the n-th house
        int lv = 0;
        std::int64_t costTime = 0;
        std::vector<RewardItem> matReq, accReq;      // for building; for having it at once
    };
    struct MoodInfo {
        std::string name;
        Vec2 range;                                  // from x, below y
        int bgId = 0, iconId = 0;
        std::vector<std::string> ani_idle;
        std::string ani_walk;
        std::string RandomIdleAni() const;
    };
    struct FoodInfo {
        std::string id;                              // "1_0": food 0 for the bowl of kind 1
        CHactionType interactType{};
        int foodId = 0, resId = 0;
        std::string name, desc;
        CHtaste type{};
        CurrencyKind costType{};
        int cost = 0;
        int moodFeed = 0, moodFeedEx_rate = 0, moodFeedEx_mood = 0, moodFeed_taste = 0;
        int amountAdd = 0;                           // portions that one serving brings
        int MoodFeed() const;                        // with the extra, when the dice say so: each call draws
        int MoodFeed_Taste() const { return MoodFeed() + moodFeed_taste + 1; }  // for who likes this taste best
    };
    struct SleepInfo {
        SleepStates state{};
        std::string desc;
        std::int64_t start = 0, end = 0;             // of the day; the end may be the next morning
        double totalSec() const { return static_cast<double>(end < start ? end + 86400 - start : end - start); }
        bool IsInState(std::int64_t timeOfDay) const;
        bool IsInStateAt(std::int64_t unix) const;
    };
    struct SpEventRwd {                              // an achievement
        enum class ReqType { 好感度 = 1, 吃饭, 喝水, 铲屎, 日记本, 陪伴散心, 逗猫棒, 梳毛, 解锁秘密, 收集装扮, 羁绊等级 };
        std::string id;                              // "12_2_30": 30 meals of cat 12
        int catId = 0;
        ReqType reqType{};
        int reqValue = 0;
        std::int64_t startTime = 0;
        std::vector<RewardItem> rwd;
        int rank = 0;
        std::string infoStr;                         // the progress takes the place of "@"
        int NowValue() const;
        static int ValueIn(const CatHouseData& house, ReqType type);  // of what is counted there
        bool CanGetRwd() const;
        std::string GetInfoStr(int now) const;
        std::string GetFinishStr() const;
    };

    void LoadGameObjectData(const Json& data) override;
    void LoadKizunaInfo(const Json& data);           // the second table, right after the first
    void Check(const ContentCheck& check) const override;

    std::vector<Schedule> scheduleList;
    std::vector<TripPlace> placeList{TripPlace::none, TripPlace::beach, TripPlace::forest, TripPlace::coffee};
    OrderedMap<CHactionType, StateValueInfo> StateValueInfoDic;
    OrderedMap<CHbuff, BuffInfo> BuffInfoDic;
    std::map<int, KizunaLvInfo> KizunaInfoDic;
    int kizunaLvMax = 0;
    std::map<int, BuildInfo> BuildInfoDic;           // by the number of the house, from 1
    int buildMax = 0;
    OrderedMap<std::string, MoodInfo> MoodInfoDic;
    std::string minMood, maxMood;                    // the lowest and the highest band
    OrderedMap<std::string, FoodInfo> id2FoodInfoDic;
    std::map<int, std::vector<RewardItem>> id2StoryReqDic;
    std::vector<SleepInfo> SleepInfoList;
    std::vector<SpEventRwd> spEventRwdList;

    static constexpr int SetDefaultNameLv = 2;       // bond level that lets the cat ask for a name
    static constexpr int SetSpecialNameLv = 3, SetNickNameHouseNumReq = 3;  // for a name of its own: bond level, houses lived in
    static constexpr int TripAddMoodAmount = 2, TripAddMood = 1;  // so many of a trip's 60 minutes bring mood, each so much
    static constexpr int MedicineAddMood = 2, TurnOffLightAddMood = 2;

    static int CatInviteNoteId(int catId) { return -catId - 10000; }
    static bool IsInviteId(int thinkId) { return thinkId < -10000; }

    const MoodInfo* GetMoodInfo(double mood) const;
    const SleepInfo* GetSleepInfo(SleepStates state) const;        // null: the table has none at all
    SleepStates GetSleepState(std::int64_t unix) const;
    const StateValueInfo& GetStateInfo(CHactionType type) const { return StateValueInfoDic.At(type); }
    const FoodInfo* GetFood(CHactionType type, int foodId) const;  // null: there is none
    const std::vector<const FoodInfo*>& GetFeedList(CHactionType type) const;  // what that bowl takes, by foodId

    const CatStoryInfo* GetStory(int id) const { return id2StoryDic.Find(id); }

    // --- choosing; null: there is none ---
    // What happens on entering a house. `force`: also when the day's story was told.
    const CatStoryInfo* GetCatStoryWithAutoTrigger(CatHouseData& house, CHstoryTriggerType trigger, bool force = false) const;
    const CatStoryInfo* GetCatFavorStory(int catId, CHactionType type) const;  // its favourite was found
    const CatStoryInfo* GetCatDressStory(int) const { return GetStory(DefaultDressStory); }
    const TripEvent* GetRandomTripEvent(int catId, TripPlace place) const;
    bool IsTripStory(const std::string& hotelEvent) const;  // a trip tells it
    int GetRandomEventId(int catId, const std::vector<int>& excluded = {}) const;  // 0: none is left

private:
    void ReadMoods(const Json& data);
    void ReadFood(const Json& data);
    void ReadBubbles(const Json& data);
    void ReadDiary(const Json& data);
    void ReadCats(const Json& data);
    void ReadStories(const Json& data);
    void ReadTrips(const Json& data);
    std::vector<int> Greetings(std::int64_t lastVisit) const;
    void CheckHouse(const ContentCheck& check) const;
    void CheckFood(const ContentCheck& check) const;
    void CheckDiary() const;
    void CheckCats(const ContentCheck& check) const;
    void CheckStories() const;
    void CheckTrips(const ContentCheck& check) const;
    std::map<CHactionType, std::vector<const FoodInfo*>> feedLists;
};

namespace CatHouseDataConfig {
inline bool IsMoodBuff(CHbuff buff) { return buff != CHbuff::治疗中; }  // that one counts for the health
inline bool HasFoodType(CHactionType type) { return type <= CHactionType::饭碗; }
inline bool IsGreeting(CHstoryType type) { return type >= CHstoryType::首次进入猫宿舍 && type <= CHstoryType::打招呼超48小时; }
}  // namespace CatHouseDataConfig

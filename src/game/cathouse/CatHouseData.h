// One house of the cat dormitory and its resident: what it needs, how it feels, what its diary says.
//
// Time passes in Update, however much of it: a cat that was left alone for a year has the state that one long step gives. Moments are
// Unix seconds by the game clock.
//
// CatHouseData.cpp is the state, CatHouseDiary.cpp notes and stories, CatHouseCare.cpp what the player does for the cat.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "game/cathouse/CatHouseLoader.h"
#include "game/garden/GardenPlaceData.h"
#include "lib/Life.h"

class CatHouses;

// A gift, a quest or a decision leaves a mark in its house, kept by the server: when the next may come, the story, the one before, and whether it is over.
namespace StoryMarks {
std::string Key(CHstoryType begun, int house);
std::string Text(std::int64_t from, const std::string& story, const std::string& before, bool isDone);
CHstoryType BegunBefore(CHstoryType ending);         // 普通: it ends none of them
std::string Closed(const std::string& mark, CHstoryType ending, std::int64_t since, bool isDone);  // empty: there was none
}  // namespace StoryMarks

enum class TypingState { none = 0, seen = 1, typing_0 = 2, typing_1 = 3, typing_2 = 4, typing_3 = 5 };

struct NoteEvent {                                   // a moment of the cat's day
    std::int64_t time = 0;
    int dailyId = 0;                                 // the row that brought it; 0: none did
    int placeId = 0;
    int eventId = 0;                                 // 0 and -1: no event of the table
    int thinkId = 0;
    int comment = -1;                                // the answer chosen; -1: none yet
    TypingState catTyping = TypingState::none;       // on the screen
};

class CatHouseData : public Living {
public:
    static constexpr int CatValueMax = 100, MoodBase = 50, MoodAfterLvUp = 60, MoodAfterLvDown = 50, MoodMinInGraduate = 80;
    static constexpr int KizunaLvBase = 1, Hpmax = 40, DiaryAmount = 3;
    static constexpr int 更新时间ID = 999, 生命值ID = 800, 次数记录ID = 900;  // of the state records

    struct StateValue {                              // a need, and the bowl that stills it
        CHactionType type{};
        int invId = 0;                               // the bowl's level
        int foodId = 0;                              // 0 is the plain food of the manager cat
        double value_Cat = 0;                        // 100: just had some; below 0: starving
        int value_Inv = 0;                           // portions left; of litter: clean uses
        int Value_invMax() const;
        double InvRate() const { return static_cast<double>(value_Inv) / Value_invMax(); }
        double InvRate_AfterFeed() const { return (value_Inv - 1.0) / Value_invMax(); }
        bool IsFullInv() const { return value_Inv == Value_invMax(); }
        void SetFull();
    };
    struct Buff {
        CHbuff buffType{};
        std::int64_t startTime = 0;                  // may lie ahead
        friend bool operator==(const Buff&, const Buff&) = default;
    };
    struct Diary {
        std::int64_t date = 0;                       // its midnight
        std::vector<NoteEvent> eventList;
    };

    CatHouseData(CatHouses& houses, int index);
    const int index;                                 // its slot

    PlaceDataList serverBuildList, serverConstBuildList;  // what stands there, as last read or saved
    int wallId = 9, groundId = 8;
    int catId = 0;                                   // nobody lives here unless it is above 0
    std::string myNickName;                          // what this cat calls the player; empty: what all do
    double mood = 0;                                 // without the running effect of its states: see CuledMood, SetMood
    int kizunaLv = 0;
    bool isTryPlay = false;
    StateValue stateValues[3]{{CHactionType::水碗}, {CHactionType::饭碗}, {CHactionType::猫砂}};
    std::vector<Buff> buffs;                         // each kind once
    std::int64_t lastValueUpdateTime = 0, enterableTime = 0, startBuildTime = 0, startLiveTime = 0;
    std::int64_t lastVisitTime = 0;                  // when the player was here; after a login, when the house was saved
    std::int64_t lastTripTime = 0;                   // 0: it is on no trip
    double health = Hpmax;
    int eatAmount = 0, drinkAmount = 0, shitAmount = 0, ansAmount = 0, tripUpdateAmount = 0, playAmount = 0, brushAmount = 0;
    bool firstEnter = false;                         // the player hasn't been here since the cat moved in

    // --- needs, mood, health ---
    // Lets the time since the last step pass. True: it took portions of the shared stock, so stock, house and states must be saved.
    bool Update();
    const StateValue& GetStateValue(CHactionType kind) const { return const_cast<CatHouseData*>(this)->Stock(kind); }
    void AddValue(CHactionType kind, int amount) { Stock(kind).value_Cat += amount; }
    // The player fills the bowl, or the cat has a portion of it. False: there was none to have, and nothing has changed.
    bool Feed(CHactionType kind, bool storageOnly, int foodId = 0);
    std::vector<std::string> RecordsWhenFilled(CHactionType kind, int foodId);  // as GetStateRecords, were that food in its bowl
    void SetMood(double value);
    double CuledMood() const;                        // with what its states have done by now
    double CuledHealth() const;
    bool Sleeping() const;
    bool IsLightOff() const { return FindBuff(CHbuff::已关灯); }
    bool ShouldLightOff() const;
    bool CanLightOn() const { return false; }
    bool IsSick() const { return FindBuff(CHbuff::生病); }
    bool CanMedicine() const { return FindBuff(CHbuff::可喂药); }
    int CanTrip() const { return Sleeping() ? -1 : IsSick() ? -2 : 1; }
    bool IsEmergency() const;
    int SecretsFound() const;                        // of its resident's
    bool KizunaLvUpable() const;                     // all that the next bond level asks for is there

    // --- states ---
    bool AddBuff(CHbuff kind, std::int64_t start);   // true: it had that one, which begins anew
    void CancelBuff(CHbuff kind);
    const Buff* FindBuff(CHbuff kind) const;         // null: it has none
    void ClearAllDebuff();

    // --- as the server keeps it ---
    std::vector<std::string> GetStateRecords() const;
    void ReadStateRecords(const Json& records);
    std::vector<std::string> GetBuffRecords() const;
    void ReadBuffRecords(const Json& records);
    std::string savedFeelings;                       // its mood and states, as the server was last told

    // --- what the player does for the cat: the house changes, and whoever shows it is told ---
    void TurnOffLight();
    void GiveMedicine();
    bool FeedCat(CHactionType kind, bool isStorage, int foodId);  // as Feed

    // --- diary. Today is the first of its days ---
    std::vector<Diary> diary;
    bool haveNewDiary = false;
    void BuildAsNew();                               // for the cat that has just moved in
    std::vector<int> CopyAndFillDiary(const Json& saved);  // at login; the days that must be saved
    std::vector<int> UpdateDiary();                  // with what has happened by now; the days that have changed
    std::string GetDiaryRecord(int day) const;       // "12_5#7_2_205_14_1"
    std::vector<NoteEvent> GetDailyEvent(std::int64_t date) const;

    // --- stories ---
    std::string giftInfo, questInfo, chooseInfo;     // "start#story#the one before#done"; empty: none yet
    std::string* StoryMark(CHstoryType kind);        // one of these; null: others leave none
    std::vector<int> storyList;                      // that wait for being told
    const CatHouseLoader::CatStoryInfo* NowTriggeredEvent() const;  // null: none waits. So are the others
    void AddStory(const CatHouseLoader::CatStoryInfo* story);
    void RemoveStory(int storyId);
    void RemoveNowStory();
    bool ContainStory(CHstoryType kind) const;
    bool CanGetSpEvent(CHstoryType kind) const;      // a gift, a quest or a decision may come
    const CatHouseLoader::CatStoryInfo* NowGiftEvent() const;
    const CatHouseLoader::CatStoryInfo* NowQuestEvent() const;
    const CatHouseLoader::CatStoryInfo* NowChooseEvent() const;
    const CatHouseLoader::CatStoryInfo* GetNewQuestStory() const;
    const CatHouseLoader::CatStoryInfo* GetNewGiftStory() const;

private:
    using FoodInfo = CatHouseLoader::FoodInfo;
    StateValue& Stock(CHactionType kind);            // people's bowls are the same two
    const FoodInfo* FoodOf(CHactionType kind, int foodId) const;  // people have food of their own
    bool IsFavourite(const FoodInfo& food, CHactionType kind) const;
    double FoodGain(const StateValue& stock) const;
    bool UseUp(StateValue& stock, std::int64_t seconds);
    bool CatchUp(StateValue& stock);
    bool TopUp(StateValue& stock);
    bool Refill(StateValue& stock, int portions);
    int Allowance(CHactionType kind) const;
    void TakeShared(CHactionType kind, int portions);
    bool FillBowl(StateValue& stock, int foodId);
    bool Eat(StateValue& stock);
    void Filled(CHactionType kind);
    void HasEaten(CHactionType kind, int foodId);

    bool IsOnShow() const;
    void ShowMoodGain(int amount, bool high);
    double AtLeastGraduate(double value) const;
    double EffectOf(const Buff& buff) const;
    bool CheckGetBuff(CHbuff kind) const;
    bool CancelAble(const Buff& buff, std::int64_t now) const;
    void CheckCancelBuff(std::int64_t now);
    void CheckHealth(std::int64_t now);
    void CheckNeeds(std::int64_t now);
    void Cure(std::int64_t now);
    void UpdateSleepTime(std::int64_t now);
    void ReadStock(StateValue& stock, const std::vector<std::string>& fields);
    void ReadCounters(const std::vector<std::string>& fields);

    std::vector<int> FillDiary(bool addInvite);
    bool FillDiaryEventList(std::vector<NoteEvent>& old, const std::vector<NoteEvent>& fresh, bool addInvite);
    CatHouses& houses_;
};

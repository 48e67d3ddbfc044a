// The cats' houses of the player who is logged in: how they come from the server, and all that is asked of it. What they are is in
// CatHouses; what happens there by itself is raised as its signals.
//
// A request changes this module first, whoever still watches; then `success` or `fail` hears the reply. Why something is refused the
// player is told here.
//
//   CatHousePlayerData.cpp  reading at login, texts kept by key, names
//   CatHouseRequests.cpp    houses, residents, bonds, the tick
//   CatHouseTrips.cpp       trips
//   CatHouseStories.cpp     what the player's answers lead to
//   CatHouseFinds.cpp       secrets, tastes, photos, stories, achievements
#pragma once
#include <initializer_list>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "core/Const.h"
#include "game/cathouse/CatHouses.h"
#include "net/ModuleRequest.h"
#include "net/PlayerDataManager.h"

class CatHousePlayerData : public PlayerData, public CatHouses {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::CatHouse;
    enum class InviteMode { invite = 1, getout = 2, tryPlay = 3, beFormal = 4 };
    struct PhotoInfo {
        std::string ani;                             // empty: without a pose
        float aniTime = 0;
        bool faceRight = false;
        std::vector<int> deco;                       // what the cat wore
        static PhotoInfo Read(const std::string& text);  // "Eat_1#0.5#1@301#305"
        std::string Text() const;
    };
    struct TripSaveInfo {
        int amount = 0;                              // days with a trip there
        std::int64_t lastTravel = 0;
    };

    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_CatHouse; }
    void InitData() override {}
    void ReconnectionRead(const Json&) override {}   // all of it stays
    void InitOver() override;
    void ResetDayilyData() override;

    // --- the houses ---
    int LivingNum() const;                           // with a resident
    bool IsEmpty() const { return LivingNum() == 0; }
    bool ShowSwitchBtn() const { return LivingNum() > 1; }
    bool HasEmergencyCatHouse() const;               // as far as time has passed there
    void LetTimePass();                              // in all houses, also where the player hasn't been for days
    bool ContainCat(int catId) const { return GetHouseDataByCatId(catId) != nullptr; }
    int SetNextCathouseData(bool next);              // shows the next one with a resident, and says which
    const CatHouseLoader::CatStoryInfo* nowStoryInfo = nullptr;  // that is being told there

    void Req_AddCatHouse(int cathouseId, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void Req_CatHouseBuildAcc(int cathouseId, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    // A cat that isn't the player's moves in on trial. Refused, nothing has changed: `fail`.
    void Req_InviteCat(InviteMode mode, int cathouseId, int catId, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void Req_SaveDiary(int day, const CatHouseData& house);
    void Req_KizunaLvUp(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);

    // Lets time pass in the house on show, or on the trip of its cat, and saves it; never shows the waiting screen.
    void Req_UpdateCatHouseInfo(bool isdebug = false, bool isOnEnter = false, bool forceSaveBuff = false) override;
    void Req_SaveCatInfo(CatHouseData& houseData, ReplyCall successCall, ReplyCall failCall) override;  // its needs
    MergetMessageData* Req_SaveBuffInfo(CatHouseData& houseData);  // mood and states
    void CountLove(int catId, bool brush, int times);  // the player has played with this cat, or brushed it: its house counts it
    std::vector<MergetMessageData*> SaveLove(int catId);  // in the batch of this frame; none: it has no house
    void Req_BuyFood(CHactionType bowl, const CatHouseLoader::FoodInfo& food, const Owner& owner, std::function<void()> filled);  // for the house on show

    // --- the manager cat's stock, for holders of the monthly card ---
    static constexpr int CatMgr_InvPerCat = 15;
    int catMgr_foodId = 0, catMgr_waterId = 0;
    int CatMgr_InvMax() const { return LivingNum() * CatMgr_InvPerCat; }
    bool CatMgr_Empty() const { return catMgr_foodInv < 1 || catMgr_waterInv < 1; }
    void CatMgrSetFull();                            // and all bowls
    void SaveCatMgr() const;

    // --- trips of the cat on show. While one lasts each tick is a minute of it ---
    bool OnTrip() const { return trip_.has_value(); }
    TripPlace NowTripPlace() const { return trip_ ? trip_->place : TripPlace::none; }
    void Req_GoTrip(TripPlace place, int schedule, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void Req_TripFinish(const Owner& owner, std::function<void()> onEnd = nullptr);  // called when its rewards were seen
    std::map<TripPlace, TripSaveInfo> tripPlaceGoCountDic;

    // --- names ---
    static std::string GetLocalNickNameKey(int cathouseIndex);  // on this device
    std::string defaultNickName;                     // what the cats call the player; empty: nothing yet
    void Req_SaveDefaultNickName(const std::string& nickname, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void ReqLocal_SaveSpNickName(const std::string& nickname);  // for the cat on show alone
    bool CanSetSpecialNickNameEvent() const;
    std::string SayWithNickName(std::string line) const;        // as the cat on show says it; "@name" in it; rich text
    std::string GetSayText(CHbubbleType sayType) const;         // of the cat on show

    // --- secrets and tastes ---
    void Req_UnlockCatSecret(int sid, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void Req_SaveFavourites(int catId, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);  // as id2CatInfo has them
    void UnlockAnswer(int thinkId, int commentId, bool save);

    // --- photos and what is taken along ---
    std::map<int, PhotoInfo> id2photoDic;
    bool IsUnlockedPhoto(int pid) const { return id2photoDic.contains(pid); }
    bool IsNewPhoto(int pid) const { return photoRdList.contains(pid); }
    bool HasNewPhoto() const { return !photoRdList.empty(); }
    void RemovePhotoRD(int pid);                     // the player has seen it
    static bool HideUnlockedCamFrame();
    static void SetHideUnlockedCamFrame(bool hide);
    void Req_UnlockPhoto(int pId, const std::string& aniName, float aniTime, bool faceRight, int catId, const Owner& owner,
                         ReplyCall success = nullptr, ReplyCall fail = nullptr);
    std::set<int> id2tripItemDic;                    // the player's
    std::map<TripEquipType, int> tripItems;          // that the cat takes along next time
    void Req_UnlockTripItem(const std::vector<int>& itemId, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);

    // --- litter under the furniture, stories, achievements. What they bring is in the reply: "rwdList", "rwd" ---
    int nowGarbage = 0;
    void Req_TakeGarbage(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void SetStoryInfo(CHstoryType storyType, int index, const std::string& info);  // the house's mark of a gift, a quest or a decision
    void FinishStory(const CatHouseLoader::CatStoryInfo& story, const CatHouseLoader::CatStoryInfo::Choice& answer);  // with all that follows
    void Req_FinishStory(int id, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void Req_UnlockEventAchieve(const std::string& id, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);

private:
    struct Trip {
        Ref<CatHouseData> house;
        TripPlace place{};
        int minute = 0;
        std::vector<int> addMoodAtTimes;             // minutes that bring mood instead of a find
    };
    using Reasons = std::initializer_list<std::pair<int, const char*>>;
    static void Explain(const Json& reply, Reasons reasons, const char* otherwise = "发生未知错误，错误码：{0}");  // nothing for a success
    static void ShowRewards(const Json& reply, const Owner& owner, std::function<void()> onEnd);

    static std::string TripKey(TripPlace place);
    void LoadTexts();
    void LoadCatMgr(const std::string& text);
    void LoadNoteAnswers(const std::string& text);
    void LoadTripTimes(TripPlace place, const std::string& text);
    std::string NoteAnswersText(const std::string& block) const;
    void SaveNoteAnswers(const std::string& block);
    void SavePhotoRD() const;

    CatHouseData* House(int cathouseId) const;       // null: not built
    void Req_ReadHouseData(int cathouseId);
    void ReadHouse(int cathouseId, const Json& reply);
    void ReadStoryMarks(CatHouseData& house);
    void Req_ReadNormalInfo();
    void ReadProfile(const Json& reply);
    void Req_ReadEventAchieve(int catId);

    void SaveAll(CatHouseData& house);
    void LetTimePass(CatHouseData& house);
    void MoveIn(CatHouseData& house, int catId, const Json& reply, bool isTrial);
    void SaveNickName(CatHouseData& house, const std::string& nickname);
    void RaiseBond(CatHouseData& house, const Owner& owner, ReplyCall success, ReplyCall fail);
    void Req_KizunaSetLv(CatHouseData& house, int toLv);
    void Tick(CatHouseData& house, bool isdebug, bool isOnEnter, bool forceSaveBuff);
    bool StaysAfterNeglect(CatHouseData& house);
    bool StaysAfterTrial(CatHouseData& house);

    void LearnTaste(int catId, bool isWater);
    void Req_UpdateTrip();
    void BeginTrip(CatHouseData& house, TripPlace place);
    void NextMinute();
    void TravelOn();
    void EndTrip();

    std::optional<Trip> trip_;
    std::set<int> photoRdList;                       // nobody has looked at them
};

// The player in the cat lottery: which themes are open, how many draws ago somebody rare came, and who has come so far.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/Const.h"
#include "lib/Lock.h"
#include "lib/OwnedCall.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"

struct CatLotteryHistoryNodeRef {                  // "0#12#0#1700000000": the cat, and when it came
    int _catId = 1;
    std::int64_t _dtLot = 946656000;
    explicit CatLotteryHistoryNodeRef(const std::string& text);  // a damaged one keeps these, with a warning
};

class CatsLotteryPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::CatsLottery;
    static constexpr int pageSize_LotHistory = 10;

    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Lottery; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    Signal<> OnActivityRefresh;                    // other themes are open, or announced

    // --- themes ---
    std::vector<std::string> GetOnShownCatsLotActivities() const;  // the open ones, then those to come
    bool IsActivityUnlock(const std::string& activityId) const;
    int GetLotCount(const std::string& activityId, int pityKey) const { return CountOf(dic_LotCount, activityId, pityKey); }
    int GetLotCount_PreLot(const std::string& activityId, int pityKey) const { return CountOf(dic_LotCount_PreLot, activityId, pityKey); }
    int GetUnRepeatGuaranteedDataCount(const std::string& activityId) const;

    // --- draws. The player is told why one fails ---
    using Heard = OwnedCall<const Json&>;
    void ReqCatLottery(const std::string& activityId, int times, Heard success, Heard fail);
    void ReqCatExchange(const std::string& activityId, int catId, Heard success, Heard fail);

    // Of several cats one rare one is seen as a low one first, never the one that was sure to come.
    struct Demoted {
        int index = -1, lowCat = 0;                // -1: none
    };
    Demoted DemoteLotResult(const std::string& activityId, const std::vector<int>& catIds) const;

    // What a double turns into needs to be explained only as long as the player wants it.
    bool ShowCatCollectedInfoNoMore = false;
    void SetShowCatCollectedInfoNoMore();

    // --- history, by the kind of theme. `loaded` hears whether something new has come; a failed page stays to be asked again ---
    void LoadFirstPage_History(int historyType, OwnedCall<bool> loaded);
    void LoadPage_History(int historyType, int page, OwnedCall<bool> loaded);
    std::vector<CatLotteryHistoryNodeRef> GetLotHistory_Page(int page) const;  // from 1
    int HistoryTotalCount() const { return _historyTotalCount; }

private:
    using Counts = std::map<int, std::map<int, int>>;  // by kind of theme, then by what is sure
    int CountOf(const Counts& counts, const std::string& activityId, int pityKey) const;
    void SetLotCount(const Json& message);
    void SetUnRepeatGuaranteedData(const Json& message);
    void SetOnShownCatsLotActivities(const Json& message);

    std::vector<std::string> OnShownCatsLotActivities, OnShownLockedCatsLotActivities;
    Counts dic_LotCount, dic_LotCount_PreLot;      // now, and before the last draw
    std::map<int, int> dic_UnRepeatGuaranteedData;
    std::vector<CatLotteryHistoryNodeRef> ls_LotHistoryData;
    int _historyTotalCount = 0;
};

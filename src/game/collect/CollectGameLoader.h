// The chapters and levels of the collect game: their prices, what lies in them, and what opens them.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/collect/LevelRules.h"

enum class CollectChallengeType { Easy = 1, Normal = 2, Hard = 3 };

struct CollectGameBaseDropItem {     // what a level drops
    RewardItem rewardItem;
    int maxDropNum = 3, baseDropNum = 0;
    static CollectGameBaseDropItem Read(const Json& row);
    static CollectGameBaseDropItem Read(const std::string& text);  // as GetDataStr writes it
    std::string GetDataStr() const;
};
struct poolItem {                    // a cat that a level can give
    std::string itemId;
    int rarity = 0, dropNum = 0;
};

struct BaseCollectLevelData {
    CollectGameLevel collectGameLevel;
    int resourceId = 0, levelID = 0, pageID = 0, difficulty = 0, catchCatRate = 0, selectItemPoolNum = 2, maxDropNum = 0, maxPlayCount = 0;
    std::string priceItemID, mapName;
    int priceItemNum = 0;
    bool checkPreLevel = false;
    std::vector<poolItem> catsPool;
    std::vector<CollectGameBaseDropItem> baseDropItemPool;
    std::vector<RewardItem> chestRewardPool, firstPassReward;
    std::vector<std::unique_ptr<BaseLevelDataUnlock>> unlockReqList;

    int TryGetUnlockDay() const;     // Sunday is 7; 0: on any day
    std::vector<RewardItem> GetBaseDropItemRewardList() const;
    const CollectGameBaseDropItem* TryGetBaseDropData(const std::string& itemID) const;
    int GetDropCatID() const { return catsPool.empty() ? -1 : std::atoi(catsPool.front().itemId.c_str()); }
    std::string getRefId() const { return std::to_string(pageID) + "_" + std::to_string(levelID); }
};

struct BaseCollectSetting {          // a page
    CollectType collectType{};
    std::string name;
    int pageID = 0, resID = 0;
    std::string bgResID = "0", rwdLineResID = "0", iconResID = "0";  // of a page of daily levels
    std::vector<std::unique_ptr<BaseLevelSettingUnlock>> unlockDic;
    std::vector<RewardItem> passRwd;
    std::map<int, BaseCollectLevelData> levelBaseDataDic;            // by number

    int GetCollectLevelNum() const { return static_cast<int>(levelBaseDataDic.size()); }
    int GetUnlockPageMoney() const;
    bool CheckPageUnlock() const;    // by its own rules
    const std::string* GetActivityId() const;
};

class CollectGameLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::CollectGame;
    using Pages = std::map<int, BaseCollectSetting>;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    const Pages& GetCollectSettingDic(CollectType type) const;
    const BaseCollectSetting* GetCollectSetting(CollectType type, int page) const;  // these three: null when there is none
    const BaseCollectSetting* GetCollectSetting(const CollectGameLevel& level) const { return GetCollectSetting(level.collectType, level.collectPage); }
    const BaseCollectLevelData* GetCollectLevelData(const CollectGameLevel& level) const;
    int GetPageLength(CollectType type) const { return static_cast<int>(GetCollectSettingDic(type).size()); }
    int GetLevelLength(CollectType type, int page) const;
    int GetAllLevelLength(CollectType type) const;
    std::vector<int> GetMinLevelIdList(CollectType type, int page) const;
    CollectGameLevel GetNextLevel(const CollectGameLevel& level) const;             // main levels go on in the next page; others past the last one
    bool IsOverMaxLevelLength(const CollectGameLevel& level) const { return level.collectLevel > GetLevelLength(level.collectType, level.collectPage); }

    // How much of it the player has.
    static bool CheckLevelPass(const CollectGameLevel& level);
    bool CheckLevelComplete(const CollectGameLevel& level) const { return CheckLevelPass(level) && GetCurrentPercentage(level) == 100; }
    float GetCurrentPercentage(const CollectGameLevel& level) const;                // of the pieces of its cats
    int CheckGetCat(const CollectGameLevel& level) const;                           // 1: all cats are there; -1: it has none
    float GetLevelItemPercent(const CollectGameLevel& level) const;                 // of its finds, ever

    std::string GetLevelTitle(const CollectGameLevel& level) const;                 // 第二章
    std::string GetLevelTitleDescribe(const CollectGameLevel& level) const;         // 第二章  ·  name

    // The daily levels: those of the last special page that is open, else of the first page. The hotel arranges them as one comes home.
    const BaseCollectSetting* GetCurActivityCollectSettingData() const;
    std::string GetActivityCollectSettingActivityID() const;                        // of the first special page that is open; empty: none
    void SetWeekLevelDataDic();
    const std::map<int, const BaseCollectLevelData*>& GetWeekLevelDataDic() const { return weekLevelDataDic; }
    const BaseCollectLevelData* GetCurrentWeekLevelData() const;                    // null on a day without one
    bool IsOver(const CollectGameLevel& level) const;                                // a daily one that began before midnight
    bool CheckActivityOpen() const { return LevelRules::IsWithin(activityOpenTime, activityCloseTime); }

    static CollectType ChallengeTypeToCollectType(CollectChallengeType type);
    static CollectChallengeType CollectTypeToChallengeType(CollectType type);

private:
    struct Pieces {
        int have = 0, need = 0;
    };
    static Pieces CountPieces(const BaseCollectLevelData& level);
    std::map<CollectType, Pages> mapSettingDic;
    std::map<int, const BaseCollectLevelData*> weekLevelDataDic;                    // by weekday, Sunday is 7
    std::int64_t activityOpenTime = 0, activityCloseTime = 0;
};

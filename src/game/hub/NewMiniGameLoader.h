// The hall's games: what they cost, what a score earns, and what the tokens from there buy.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"
#include "game/store/ShopRefresh.h"

struct MiniGameScoreToReward {
    int score = 0;                                       // from here on
    std::vector<RewardItem> reward;
};
struct NewMiniGameCommonData {
    std::string miniGameID, gameName, iconIndex, directions;
    int showIndex = 0;
    RewardItem enterCost, unlockCost;
    std::vector<MiniGameScoreToReward> scoreToRewardList;  // the best last
};
struct NewMiniGameRewardData {                           // an offer of the exchange
    std::string index;
    RewardItem cost;
    std::vector<RewardItem> rewardList;
    int limit = 0, showIndex = 0;                        // -1: as often as one likes
    ShopGift_RefreshType refreshType{};
    std::int64_t NextRefresh(std::int64_t now) const { return ::NextRefresh(refreshType, now, Sunday); }
};

struct WoodenManSleepTypeData {
    float minTime = 0, maxTime = 0, weight = 0;
};
struct NewMiniGameType_1 {                               // the gift that is pulled past a sleeper. Times in seconds
    std::vector<WoodenManSleepTypeData> allTypeData;
    float awakeTime = 0, catnapMinTime = 0, catnapMaxTime = 0, jumpTimeScale = 1, moveTime = 1, gameMaxTime = 1;
    int sleepPercent = 0, eachGiftScore = 0, allGiftScore = 0;
};
struct NewMiniGameType_2 {                               // whose cat is this?
    float eachQuestionTime = 0;
    int questionNum = 0;                                 // of cats, one a question
};

class NewMiniGameLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::NewMiniGame;
    static constexpr const char *WoodenMenMiniGameID = "1", *GuessCatMiniGameID = "2", *MemoryMiniGameID = "3";
    static const NewMiniGameLoader& Get();

    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    int eventCount = 0;                                  // plays a day, of all games together
    std::vector<NewMiniGameCommonData> games;            // both as they are shown
    std::vector<NewMiniGameRewardData> offers;
    NewMiniGameType_1 woodenMen;
    NewMiniGameType_2 guessCat;
    const NewMiniGameCommonData* GetGame(const std::string& miniGameID) const;
    const NewMiniGameRewardData* GetOffer(const std::string& id) const;
    const std::vector<RewardItem>& GetReward(const std::string& miniGameID, int score) const;
};

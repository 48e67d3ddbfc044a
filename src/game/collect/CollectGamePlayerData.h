// How far the player has come in the collect game: which pages and levels are open, which rewards are taken. It is the one place to ask.
//
// All of it comes from the server. The one thing kept on this device is which level is being played: its tickets come back when the
// game ends in the middle of it.
#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "game/collect/CollectGameLoader.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class CollectGamePlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::CollectGame;
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json& snapshot) override { ToRead(snapshot); }
    void InitOver() override;
    void ResetDayilyData() override { leftActivityCount = activityCountADay; }

    // --- the level that the player has chosen to play ---
    static inline CollectGameLevel chooseCollectGameLevel;
    static inline bool isTutorialCollectGrid = false;        // in place of a level: the small board on which the story explains the game
    static void SaveLevelData();              // it begins
    static void SaveLastEnterLevel();
    static void RemoveLevelData();            // it is over, and its tickets are spent
    static void SaveContinuePrice(int crystals);  // paid for more steps, and none of them taken yet. 0: one is
    static int ContinuePrice();
    static void OweLesson(bool isOwed);            // from the act that leads to that board until it is won
    static bool OwesLesson();
    static std::optional<CollectGameLevel> InterruptedLevel();     // the game ended while it was played
    static std::optional<CollectGameLevel> TryGetLastEnterLevel();

    // --- requests ---
    void ReqPassMainLv(int page, int level, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false);
    void ReqPassActiveLv(int page, int level, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void ReqPassChallengeLv(const CollectGameLevel& level, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false);
    void ReqUnlockPage(int page, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void ReqPassRwdLv(int page, CollectChallengeType challengeType, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void ReqAddCombo(int addCombo, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void ReqEnterActivity(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false);

    int totalMaxCombo = 0;
    int leftActivityCount = activityCountADay;  // daily levels that can be won today

    // --- levels ---
    bool CheckCollectLevelUnlock(const CollectGameLevel& level) const;  // the player has got there
    bool CheckLevelUnlock(const CollectGameLevel& level) const;         // and may play it
    std::string GetLockDescribe(const CollectGameLevel& level) const;   // empty: it is open
    const BaseLevelDataUnlock* GetLockRule(const CollectGameLevel& level) const;  // the first one that isn't met; null: none
    bool CheckPassLevel(const CollectGameLevel& level) const;           // those of the week always count as passed

    // --- pages ---
    bool CheckPassPage(CollectType type, int page) const;
    bool CheckPageUnlock(CollectType type, int page) const;             // bought, or opened
    bool CheckGetPageReward(CollectType type, int page) const;
    bool CheckChallengeIsOpen(CollectType type) const;
    int GetPageUnlockMoney(CollectType type, int page) const;
    bool CheckCanUnlockPage(CollectType type, int page) const;          // now, with the player's gold, and could be played
    bool CheckNewPageCanUnlock(CollectType type) const;
    int GetLevelLength(CollectType type, int page) const { return Tables().GetLevelLength(type, page); }
    int GetLevelMaxStar(CollectType type, int page) const { return GetLevelLength(type, page); }
    int GetLevelCollectStar(CollectType type, int page) const;
    int GetCompleteLevelLength(CollectType type, int page) const;
    int CheckPageRDWithCollectType(CollectType type, int page) const;   // of the page's reward: 1 taken, 0 it waits, -1 not yet
    bool CheckPageRDWithPageID(int page) const;

    // --- the newest ones. 0, or nothing: there is none ---
    int GetLatestUnlockLevelId(CollectType type, int page) const;
    int GetLatestUnlockPageId(CollectType type) const;
    std::optional<CollectGameLevel> GetLatestUnlockLevel(CollectType type) const;

    void CheckCollectGamePageRD() const;      // tells the player that the next page can be bought

    // The cats on the map, 0 for an empty seat. Who changes them saves them.
    std::vector<int> levelCatConfigList;
    void ReqSaveLevelCatConfig(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);

private:
    static constexpr int activityCountADay = 3;
    static const CollectGameLoader& Tables();
    static void Req(const Json& request, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage = false);
    void ReadPage(const std::string& record);
    void OpenLevels(CollectType type, int page, int upTo);              // 0: all of them
    void PassMain(const Json& reply);
    void ReqGetLevelCatConfig();
    std::map<CollectType, std::map<int, std::set<int>>> allUnlockCollectLevelDic;  // level numbers, by page
    std::map<CollectType, std::set<int>> allUnlockedCollectPage, allGetRewardPages;
    std::set<int> allPassAllChallengePages;
    CollectGameLevel next_;                                             // the main one that the player has come to
};

// One task of the pass: the server deals it, counts it and pays for it. Materials and goods count as long as the player has them.
#pragma once
#include <string>

struct BattlePassTask {
    enum Type { FeedCat = 1, PromotionEarn, CatMiniGame, CommitMateria, CommitProduct, PopBalloon, CollectGameHardWin, CatMiniGameWins, WinBoss };
    static constexpr int V_Imposable = 999999;     // a goal that can't be read

    int taskId = 0, taskType = 0;                  // the slot, from 1
    int process = 0, maxProcess = 0;               // as the server counts
    int target = 0;                                // gold of one promotion; the lead over a boss
    int chapter = 0;                               // of the boss, at least
    std::string itemId;                            // to hand in
    bool isEmpty = true;

    BattlePassTask() = default;
    explicit BattlePassTask(const std::string& record);  // "3%2%5000%0": slot, type, content, progress; throws for numbers that are none
    bool NeedCommit() const { return taskType == CommitMateria || taskType == CommitProduct; }
    int GetProcess() const;
    bool CanCommit() const { return !isEmpty && GetProcess() >= maxProcess; }
    int ProcessAdd(int first, int second = 0) const;     // what an event of its type is worth
    std::string GetLanguage() const;               // what it asks for
    int GetScore() const;
    void DoJump() const;                           // to where it is done
};

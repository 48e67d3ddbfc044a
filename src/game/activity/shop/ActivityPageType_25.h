// A concert: the cat plays a tune, the player repeats it, each turn a longer one. Who gets through all of them wins something of the shop.
#pragma once
#include "engine/Routine.h"
#include "game/activity/centre/BaseActivityPageType.h"

class TuneBoard;

class ActivityPageType_25 : public BaseActivityPageType {
public:
    static constexpr int memoryCountList[] = {3, 4, 5, 6};
    const std::vector<int>& Tune() const { return memoryList; }

private:
    void _InitData() override;
    void _DoShow() override;
    void _UpdateInfo() override;
    void _DoHide() override;
    Routine Play();
    Routine ShowTitle();
    void ShowTurn(int turn) const;
    void ShowRules() const;
    void CatSays(const char* text) const;        // "": nothing any more
    void CatPlays(const char* animation) const;
    std::vector<int> memoryList;
    bool isPaid_ = false;
};

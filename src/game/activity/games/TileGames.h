// Games of tiles that are opened for items: doll cards, and fields to scratch. What a tile holds is the player's as soon as it is open; the
// rest is show.
#pragma once
#include <string>
#include <vector>

#include "engine/Routine.h"
#include "game/activity/MiniGameActivityData.h"
#include "game/activity/centre/ActivityHostPages.h"
#include "lib/Lock.h"

class ActivityTileGame : public BaseActivityMiniGame {
protected:
    int GameID() const { return Content<ActivityType_16>().miniGameActivityID; }
    const BaseMiniGameActivityData& Game() const;
    bool IsOpen(int tile) const;
    void _InitData() override;
    void _UpdateText() override;
    GameObject& Card(int tile) const { return Need("GiftNode/GiftList/Gift_" + std::to_string(tile)); }
    virtual Routine Open(int tile) = 0;          // from the tap to the last reward
    // Asks the server. False: refused, and the player knows why.
    Task<bool> Pay(int tile, bool onlyClosed);
    Routine Reward(std::vector<RewardItem> rewards) const;  // until the player has seen them
    void Point(const GameObject& card, const char* animation) const;
    bool IsBusy() const { return busy_.Busy(); }
    std::vector<RewardItem> paid_;               // what the last tile has brought

private:
    Routine Run(int tile);
    Lock busy_;                                  // one tile at a time
    bool isAnswered_ = false, isOpened_ = false;
};

// Cards face down, in four groups: the last of a group brings a gift and a story.
class ActivityMiniGameType_2 : public ActivityTileGame {
    static constexpr int groups = 4, figures = 3;
    void _InitData() override;
    void _DoInitInfo() override;
    void _UpdateInfo() override;
    Routine Open(int tile) override;
    void ShowCard(int tile) const;
    void ShowGroup(int group) const;
    void ShowFigures() const;
    void Follow();                               // a group that is whole has a story; a board that is whole has a word to say
    void PlayStory(int group);
    void Convert();
    void AskHowMany();
    std::string ItemName() const;
};

class ActivityMiniGameType_3 : public ActivityTileGame {
    void _UpdateInfo() override;
    Routine Open(int tile) override;
};

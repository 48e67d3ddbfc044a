// What a level has brought. Its finds, its chests and the level itself travel in one batch as soon as the last board is won, and its prize when
// it is caught: whoever closes the game after that has won. The screens that follow only show it.
#pragma once
#include <vector>

#include "game/items/RewardItem.h"
#include "lib/Lock.h"

class NewUICollectGrid;
struct BaseCollectLevelData;
struct MapAimAward;

class LevelResult {
public:
    void Clear();                                     // a level begins
    void Submit(NewUICollectGrid& grid, bool isWin);  // once a level
    void Catch(NewUICollectGrid& grid, const MapAimAward& prize);  // with the level, where that has waited for it
    bool IsSubmitted() const { return isSubmitted_; }
    bool IsAnswered() const { return !asking_.Busy(); }
    bool HasPrize() const { return hasPrize_; }       // the server has given it
    bool isFirstPass = false;
    std::vector<RewardItem> forFirstPass;
    std::vector<RewardItem> broughtAlong;             // by the cats on the map
    int ticketsBack = 0;                              // after a loss, until the player has heard of them
    std::vector<RewardItem> secrets;                  // what the chests from the way held, one each

private:
    using Heard = std::function<void(const Json&)>;
    void AskForSecrets(NewUICollectGrid& grid, const Heard& heard);
    void AskForFinds(NewUICollectGrid& grid, const Heard& heard);
    void AskForLevel(const Heard& heard) const;
    void AskForTickets(const BaseCollectLevelData& level, const Heard& heard);
    bool isSubmitted_ = false, hasPrize_ = false;
    Lock asking_;
    Life level_;                                      // a late answer about another one changes nothing here
};

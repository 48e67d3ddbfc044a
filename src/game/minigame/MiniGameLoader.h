// The small things that happen around the hall's cats: which of them a ball over a cat brings, how often a day, and what they give.
#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"
#include "lib/OrderedMap.h"

enum class MiniGameType : int { Default = 0, RPSGame = 1, Cloness = 2, Item = 3, Memory = 4 };

struct MiniGameBaseData {
    int eventCount = 0, preWinCount = 0;           // games a day; the first wins of a day give more
    float eventMinTime = 0, eventMaxTime = 0;      // seconds between two balls over a single cat
    std::vector<std::string> preWinRwdList, winRwdList, loseRwdList, DrawRwdList;
};
struct BaseMiniEvent {
    int baseWeight = 0, iconIndex = 0;
    int eventCount = 0;                            // a day; games share theirs
    int rwdNum = 0;                                // closeness: how much
    int memoryCount = 0;                           // the memory game: how many to remember
    int rate = 1;                                  // presents: so many times as much after an advert
    std::vector<RewardItem> rwdList;               // one of them, by weight
};
struct RichCatEventRef {
    int maxCount = 0;
    std::int64_t cd = 0;                           // seconds between two adverts
    std::vector<RewardItem> leftRwd, rightRwd;
};

class MiniGameLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::MiniGame;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    const MiniGameBaseData& miniGameBaseData() const { return base_; }
    const RichCatEventRef& richCatEventRef() const { return richCat_; }
    const BaseMiniEvent* GetMiniEvent(MiniGameType type) const { return events_.Find(type); }
    MiniGameType GetRandomMiniGame() const;        // of those that are left today; or Default
    int GetRandomItemEventIndex() const;           // -1: there is no present

private:
    MiniGameBaseData base_;
    OrderedMap<MiniGameType, BaseMiniEvent> events_;
    RichCatEventRef richCat_;
};

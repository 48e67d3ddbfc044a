// How many small games, presents and visits of the rich cat are left today. The server counts, and pays.
#pragma once
#include <cstdint>

#include "game/minigame/MiniGameLoader.h"
#include "net/ModuleRequest.h"
#include "net/PlayerDataManager.h"

class MiniGamePlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::MiniGame;
    enum Result { CatWon = 0, PlayerWon = 1, NobodyWon = 2 };
    void InitData() override {}
    void ToRead(const Json& snapshot) override;
    void ResetDayilyData() override;
    void OnClear() override { lastAdvert_.reset(); }

    int leftGameCount = 0, leftPreWinCount = 0, clonessEventCount = 0, itemEventCount = 0, richCatEventCount = 0;
    bool IsLeft(MiniGameType type) const;

    // `fail` hears it, too, when nothing is left and nothing is sent.
    void ReqMiniGameResult(Result result, int catID, const Owner& owner, ReplyCall success, ReplyCall fail = nullptr);  // "rwdList": "2#5" is closeness
    void ReqClonessEvent(int catID, const Owner& owner, ReplyCall success, ReplyCall fail = nullptr);                   // "rwdNum"
    void ReqItemEvent(bool isWatchADS, int itemIndex, const Owner& owner, ReplyCall success, ReplyCall fail = nullptr);  // "rwdList"
    // `exTimes` times at once. Shows the rewards, or why there are none. `isSkip`: without an advert, which doesn't begin the next wait.
    void ReqRichCatEvent(int choose, int exTimes, bool isSkip, const Owner& owner, ReplyCall success, ReplyCall fail = nullptr);
    bool RichCatLeftTimes() const { return richCatEventCount > 0; }
    std::int64_t GetLeftCD_RichCat();                  // seconds until the next advert

private:
    void SaveAdvert(std::int64_t moment);
    std::optional<std::int64_t> lastAdvert_;           // of the rich cat, in Unix seconds; kept for the player
};

// Stone, scissors, paper against a garden cat that talks: what it hints at before a turn is true, and what it promises is kept.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/garden/panels/GardenGamePanel.h"

// How the cat chooses, and what it says of it.
class RpsCat {
public:
    enum class SelectType { scissors = 0, paper = 1, rock = 2, count = 3 };
    enum class MessageType {
        mayPush_Now = 0, mustNotPush_Now, mustNotPushEver, mustNotPushEver_IfYouWinNow, mustPushNext_IfPushNow, mustNotPushNext_IfPushNow,
        mustPushNext_IfNotPushNow, mustNotPushNext_IfNotPushNow, count
    };
    static constexpr int turns = 3;
    static GardenMiniGame::WinState Judge(SelectType player, SelectType cat);
    std::string CatSay();                          // the next turn: it has chosen
    void TurnEnds(GardenMiniGame::WinState forPlayer);
    bool IsOver() const { return nowTurn >= turns || nowScore > 1 || nowScore < -1; }

    SelectType catSelect{};
    int nowTurn = 0, nowScore = 0;                 // wins of the player less those of the cat
    std::map<GardenMiniGame::WinState, int> ended;  // turns, by how they went for the player
    std::vector<SelectType> useableList{SelectType::scissors, SelectType::paper, SelectType::rock};
    MessageType nowMessage = MessageType::count;
    SelectType message_now{}, message_next{};      // that it speaks of

private:
    struct Promise {
        SelectType select;
        bool plays;                                // or doesn't
    };
    std::vector<MessageType> Messages() const;
    void Choose();
    std::string MaySay();
    std::optional<Promise> promise_;               // for the next turn
};

class GardenMiniGameRps : public GardenMiniGame {
public:
    Routine Play() override;

private:
    Routine Turn(RpsCat& cat);
    Routine Boast(std::string words, float least);  // so many seconds, or as long as one reads it
    void ShowHands(const char* mine, const char* cats) const;
    GameObject& Button_(int select) const;
    std::optional<RpsCat::SelectType> playerSelect;
};

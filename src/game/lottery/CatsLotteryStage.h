// The stage of a theme: up to five of its cats in a row, and a box for all others. A tap tells more about one; after a draw a light runs
// along them and stops on the one who has come.
#pragma once
#include <string>
#include <vector>

#include "engine/Graphic.h"
#include "lib/OwnedCall.h"

class CatSlotBlock;
class SlotMachine;

class CatsLotteryStage : public Component {
public:
    static constexpr Color DarkColor = Color::Hex(0x434343);
    static constexpr float doColorDuration = 0.6f;      // the stage grows dark so slowly
    void LoadCatsPool(const std::string& activityId);
    void RefreshAllButtonState() const;                 // prices, and who is complete
    void RollToCat(int catId, OwnedCall<bool> end);     // true: it came out of the box
    void DoBoxEndAnim() const;

private:
    CatSlotBlock& Place(std::size_t index) const;       // the box comes after the cats
    SlotMachine& Machine() const;
    void LoadCatPosGo(std::size_t index, bool facesRight) const;
    void LoadBoxPosGo() const;
    void SetExchangeBtn(std::size_t index) const;
    void Choose(std::size_t index, bool byPlayer);
    void DOSceneDark(bool dark, float seconds) const;
    std::string activityId;
    std::vector<int> cats;
    bool isCollectors = false;                          // ranks are always seen, and nobody is for sale
};

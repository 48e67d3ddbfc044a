// The card of a guest: who it is, what it says, which goods it likes. The hall shows the card alone; in the collection the player turns
// the pages to the others.
#pragma once
#include <string>
#include <vector>

#include "ui/menus/UIBase.h"

struct CustomData;

class NewCustomMenu : public UIBase {
public:
    enum EnterType { UIIndoor = 0, Collect = 1 };
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the EnterType, and which guest
    void DoAfterEntering() override;

private:
    void Browse(const char* arrow, int step);
    void ShowLeft();
    void ShowRight();
    void Speak();
    void PlayTapSound();
    const CustomData& Guest() const;
    std::vector<int> guests_;                      // that can be browsed
    std::size_t CurIndex = 0;
    std::string lastSpeak;
    bool firstSoundLast_ = true;                   // of the two, in turn
};

// The two goods that a guest likes most, on cards with "Icon", "Word" and "Level".
void ShowLikedGoods(const CustomData& guest, GameObject& first, GameObject& second, const Owner& owner);

class UnlockNewGuestMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override;  // which guest
};

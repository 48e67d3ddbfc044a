// Cleaning the litter box: a pointer runs up and down, and each shake of the shovel counts by where it stood. Ten points in five turns.
#pragma once
#include "engine/Routine.h"
#include "game/cathouse/screen/CatHouseMenu.h"

class LitterPanel : public CatHousePanel {
public:
    struct BarValue {                                    // a zone of the bar
        float from = 0, to = 0;
        int score = 0;
        const char* say = "";                            // an animation, and what the cat says
    };
    static const BarValue& ZoneAt(float power);
    void Open(const Args& args) override;
    bool LeavesByBackdrop() override;                    // asks first

private:
    Routine Play();
    Routine Shake(const BarValue& zone);
    void Say(const std::string& line);
    void ShowWord(int score);
    void ShowScore(float score);
    void ShowResult();
    bool isHit_ = false, isOver_ = false;
    int nowScore = 0, nowTurns = 0;
};

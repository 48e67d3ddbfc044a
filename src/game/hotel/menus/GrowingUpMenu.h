// A cat's meal, after it was paid with all that it brings: the cat hesitates before a row of cards, as many of them good as its chances
// are, and picks one. A new level of closeness is announced once the player has seen it all, however the menu closes.
#pragma once
#include <string>

#include "engine/Routine.h"
#include "ui/menus/UIBase.h"

class SkeletonGraphic;
struct CatInfo_BaseInfo;
struct FoodProductItem;

// How a meal goes, decided before it is shown.
struct MealOutcome {
    bool isfavoriteFlavorType = false, isSuccess = false;
    float successPercent = 0;                      // 0 to 1
    int addLoveNum = 0, superAddLoveNum = 0;       // the second: now and then, for what it likes best
    int Gain() const { return addLoveNum + superAddLoveNum; }
    static MealOutcome Draw(const FoodProductItem& food, const CatInfo_BaseInfo& cat);
};

class GrowingUpMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // a MealOutcome, and the hold of the boards that wait for its end
    void DoExit() override;
    void DoOnExiting() override;

private:
    Routine PlayMeal();
    float DealCards();                             // seconds until the picked one has ended
    Routine Eat();
    Routine DoLoveRollAni(int count, float interval, int gain);
    void SetEndState();
    void Say(const std::string& text);
    void Quit();
    void SaveCatImprovement();
    void ShowFatNote();
    SkeletonGraphic& Cat() const;

    MealOutcome meal_;
    Lock::Hold levels_;
    int cat_ = 0;                                  // 0: nobody waits for what this meal brings
    int nowLoveAddNum = 0;                         // shown so far
    bool _becameFat = false;                       // and the player doesn't know yet
};

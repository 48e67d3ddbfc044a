// The other scenes of a story: a choice, an ending with its rewards, and a failure.
#pragma once
#include <vector>

#include "engine/Tween.h"
#include "game/hotelevents/HotelEventMenu.h"

class HotelEventScene_Select : public HotelEventScene_Base {
public:
    SpritePtr sprite_OpBG1, sprite_OpBG2;                  // of a plain option, and of one with an item or a cat
    void Fields(FieldVisitor& field) override;
    void OnUpdateScene(const HotelEventProcessRef& process, bool isEnter) override;
    void OnClickNext() override {}

private:
    void SetOption(GameObject& button, const HotelEventProcessOption& option, const std::string& text, int number);
    bool isAnim = false;
};

class HotelEventScene_End : public HotelEventScene_Base {
public:
    float posy_Title_WithRwd = 0, posy_Title = 0;
    void Fields(FieldVisitor& field) override;
    void OnUpdateScene(const HotelEventProcessRef& process, bool isEnter) override;
    void OnClickNext() override;
    void OnDisable() override { ClearRewards(); }

private:
    void TryShowRwd(const std::vector<RewardItem>& rewards);
    void LoadRewards(const std::vector<RewardItem>& rewards);
    void OnComplete();                                     // all has come: says how to go on
    void ClearRewards();
    bool isAsking_ = false;                                // the server
    Sequence title_, flips_;                               // the player may go when both are over, whatever ended them
    std::vector<Ref<GameObject>> rwdCards;
};

class HotelEventScene_Fail : public HotelEventScene_Base {
public:
    void OnUpdateScene(const HotelEventProcessRef& process, bool isEnter) override;
    void OnClickNext() override;

private:
    bool isAnim = false;
};

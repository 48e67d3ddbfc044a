// A gain of money: a bar with the balance slides in, coins fly into it from where they were earned, and it counts up as they land.
//
//     tip.SetRewardInfo("1_250", button.WorldPosition(), false);
//     tip.DoAni(this, [this] { Refresh(); });
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/Sprite.h"
#include "engine/Tween.h"
#include "game/items/menus/IndoorFishObj.h"
#include "ui/animation/ShowAnswers.h"

class CommonMoneyAnitip;

class CommonMoneyAniObj : public IndoorFishObj {
public:
    void InitData(CommonMoneyAnitip& tip);
    void SetIcon(const SpritePtr& icon, std::int64_t count);

protected:
    void OnFinish() override;

private:
    Ref<CommonMoneyAnitip> commonMoneyAnitip;
    std::int64_t eachCoin = 0;                   // what the bar grows by when it lands
};

class CommonMoneyAnitip : public Component {
public:
    std::vector<SpritePtr> spriteList;           // of each kind of money
    void Fields(FieldVisitor& field) override { field("spriteList", spriteList); }
    void InitData();
    // `rewardItem`: the kind of money and the amount. isSubNum: the player's balance holds it already.
    void SetRewardInfo(const std::string& rewardItem, Vec2 worldPos, bool isSubNum);
    void DoAni(const Owner& owner, std::function<void()> call);
    void DoShowAni();                            // the bar alone; whoever has played a gain hides it again
    void DoHideAni();
    void Onfinish(std::int64_t count);           // a coin has landed
    void OnDisable() override;

private:
    Sequence MoveBar(Vec2 to);
    void ShowBalance() const;
    void Finish();
    Ref<GameObject> moneyObj;
    std::vector<Ref<CommonMoneyAniObj>> aniObjList;
    Vec2 moneyShowPos, moneyHidePos, startPos;
    std::int64_t itemStartNum = 0, endNum = 0;   // the balance shown, and the one when all have landed
    std::size_t getNum = 0;                      // coins that have landed
    bool hasGain = false, playing = false;
    ShowAnswers completeCall;
};

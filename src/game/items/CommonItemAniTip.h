// A gain of items: a bag slides in, the items hop out of the place where they were earned and fly into it.
//
//     tip.SetRewardInfoAndDoAnim(rewards, button.WorldPosition());
#pragma once
#include <functional>
#include <vector>

#include "engine/Sprite.h"
#include "engine/Tween.h"
#include "game/items/RewardItem.h"
#include "game/items/menus/IndoorFishObj.h"
#include "ui/animation/ShowAnswers.h"

class CommonItemAniTip;

class CommonItemAniObj : public IndoorFishObj {
public:
    void DoAni(CommonItemAniTip& tip, bool needDoJumpAni);  // two hops first

protected:
    void OnFinish() override;

private:
    void Fly();
    Ref<CommonItemAniTip> commonItemAniTip;
};

class CommonItemAniTip : public Component {
public:
    Ref<GameObject> aniObject;                   // what flies, as the template draws it
    bool NoNeedCommonTipShowOrHideAnim = false;  // the bag has a fixed place in the screen
    bool AlwaysShow = false;                     // and is seen when nothing flies
    void Fields(FieldVisitor& field) override;
    void InitData();
    void SetRewardInfoAndDoAnim(const std::vector<RewardItem>& rewards, Vec2 worldPos);
    void SetRewardInfoAndDoAnim(const std::vector<RewardItem>& rewards, Vec2 worldPos, const Owner& owner, std::function<void()> call);  // once the bag is there
    void SetRewardInfoAndDoAnim(const SpritePtr& spr, Vec2 worldPos);  // flies at once, without a hop
    Vec2 BagPlace() const;                       // in the world
    void Onfinish();                             // an item has landed
    void OnDisable() override;

private:
    CommonItemAniObj& AddIcon(const SpritePtr& spr, Vec2 worldPos);
    void ShowBag();
    void DoHideAni();
    float Slide() const { return NoNeedCommonTipShowOrHideAnim ? 0.0f : 0.4f; }
    Ref<GameObject> bag;
    Vec2 bagShowPos, bagHidePos;
    std::vector<Ref<CommonItemAniObj>> aniObjectList;  // wait for the bag
    int flying = 0;                              // all that has not landed, of every call
    ShowAnswers bagIsThere;
};

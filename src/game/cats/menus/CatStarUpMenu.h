// A cat has gained a star: it steps out of the dark, and tells what the star brings. The same stage is for a bond that has grown, and
// for clothes that came with the star: it puts them on.
//
//     PushUIPanel("CatPage/CatStarUpMenu", {catId, reply, OwnedCall<>(this, …)});   // of the star-up
//     PushUIPanel("CatPage/CatStarUpMenu", {catId, reply, OwnedCall<>(), before});  // of several stars: it had so many
//     PushUIPanel("CatPage/CatStarUpMenu", {catId, Json(), …});                     // a bond
#pragma once
#include <string>
#include <vector>

#include "engine/Tween.h"
#include "game/items/RewardItem.h"
#include "ui/menus/UIBase.h"

struct CatInfo_BaseInfo;

// What is said of a skill that has changed since the star `before`. Each kind of panel derives its own.
class BaseCatStarUpTip2 : public Component {
public:
    virtual void SetDes(const CatInfo_BaseInfo& cat, int before, int catStar, const std::string& skillID) = 0;
};
class CatStarUpTip2_0 : public BaseCatStarUpTip2 {
public:
    void SetDes(const CatInfo_BaseInfo& cat, int before, int catStar, const std::string& skillID) override;
};

class CatStarUpMenu : public UIBase {
public:
    enum class EnterType { normal = 0, catHouse = 1 };
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoEnteringAnimation(std::function<void()> onComplete) override { onComplete(); }  // its own takes longer

private:
    void SetTexts(const CatInfo_BaseInfo& cat);
    void PlayEntrance(EnterType enterType);
    void PlayEffect(const std::string& node, const std::string& skin = "default");
    void DoTipAni();                           // the next one; after the last, the menu closes
    Sequence Pop(const std::string& tip);
    void Dress();

    int cat_ = 0, star_ = 0, before_ = 0;
    RewardItem catDesItem;                     // the clothes; no item: none
    std::vector<std::string> skills_;          // that change, one panel each
    std::vector<std::string> tips_;            // still to come, by node
    std::size_t showSkillIndex = 0;
};

// A reward of a cat's new level of closeness: a new animation, which the cat shows when it is chosen, or an item.
#pragma once
#include <string>

#include "engine/GameObject.h"

class CommonCatLevelUpMenu;
struct CatInfo_RwdItem;

class CatLevelUpAniRewardItem : public Component {
public:
    void InitData(CommonCatLevelUpMenu& menu);
    void DoShow(const CatInfo_RwdItem& reward);
    void DoSelect();
    void DoHide();

private:
    Ref<CommonCatLevelUpMenu> commonCatLevelUpMenu;
    std::string aniName;  // empty: an item
};

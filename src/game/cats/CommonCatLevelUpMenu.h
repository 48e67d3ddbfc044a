// A cat likes the player better now: the cat itself, its values, and what the new level brings. Several come one after the other.
#pragma once
#include <deque>
#include <string>
#include <vector>

#include "engine/Tween.h"
#include "lib/Lock.h"
#include "ui/menus/CommonMenu.h"

class CatLevelUpAniRewardItem;

struct NeedShowLevelCatListData {
    int catID = 0, oldLevel = 0, nowLevel = 0;
};

class CommonCatLevelUpMenu : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/CommonCatLevelUp/CommonCatLevelUp"};
    void InitData() override;
    void DoShow(int catID, int oldLevel, int nowLevel, bool checkState = true);  // checkState: the first of a row, which pauses the menu below
    void DoHide();
    Lock::Hold Wait() { return scene_.Take(); }           // for whoever still plays how the gain came about: no board before its end
    void ChangeCatSpineAni(const std::string& aniName);

private:
    GameObject& Board() const { return Need("Board"); }
    void SetCat(int catID, int nowLevel);
    void LoadReward(int catID, int oldLevel, int nowLevel);
    CatLevelUpAniRewardItem& Cell(std::size_t index);
    void OnclickSkipBtn();
    void AfterHide();
    void ShowNext(bool checkState);
    std::vector<Ref<CatLevelUpAniRewardItem>> catLevelUpAniRewardItemList;
    std::deque<NeedShowLevelCatListData> needShowLevelCatList;
    Lock scene_;
    bool playing = false;                 // one is on the screen
    Sequence pop, closing;
};

// The player's card in the hub, and beside it the achievements: an overview of the four kinds, and the pages of the one that was touched.
#pragma once
#include "game/deeds/AchievementLoader.h"
#include "ui/menus/BaseTagMenu.h"

class UIScrollPageComponent;

class IdentityMenu : public BaseBoard {
public:
    void InitData() override;
    void DoOnShow() override;
    void DoOnHide() override {}
    void ResetPage();                                    // a reward was taken

private:
    void ShowCard();
    void ShowHead();
    void ShowNickName();
    void RenameHotel();
    void RenamePlayer();
    void RefreshPage();                                  // the overview
    void EnterPage(AchievementType type);
    void ReturnMainPage();
    void onMoveScrollPageEnd();
    UIScrollPageComponent& Pages() const;
    AchievementType nowSelectPageIndex{};
};

// The pages of one kind, nine lines on each: what can be taken first, what is finished last.
class AchievementInfoPageManager : public Component {
public:
    void InitPage(IdentityMenu& card, AchievementType type);
    int GetPageNum() const { return showPageNum; }

private:
    void ShowInfo(GameObject& row, int line);
    void ClickGetRwd(int line);
    Ref<IdentityMenu> identityMenu;
    AchievementType achievementType{};
    int showPageNum = 0;
};

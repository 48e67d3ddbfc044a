// A guild's card. Of the player's own: its members, who would like to be one, and what may be changed. Of another: its members, and the way in.
#pragma once
#include "ui/menus/BaseTagMenu.h"
#include "ui/menus/UIBase.h"

// Opened with {1} for the guild that GuildPlayerData::ShowOther was told of, or with {0, tab} for the own one.
class GuildInfoMenu : public UIBase {
public:
    enum Tab { Members = 0, Applications = 1, Settings = 2 };
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnExiting() override;

private:
    void SetView_Info();
    void ShowOther();
    void OnClickApply();
};

class GuildInfoBoard_Member : public BaseBoard {
public:
    void DoOnShow() override;
    void DoOnHide() override {}

private:
    void ShowRows();
};

class GuildInfoBoard_Application : public BaseBoard {
public:
    void DoOnShow() override;
    void DoOnHide() override {}

private:
    void ShowRows();
};

class GuildInfoBoard_Setting : public BaseBoard {
public:
    void InitData() override;
    void DoOnShow() override;
    void DoOnHide() override {}

private:
    void ShowValues();                             // the guild's
    void ShowChosen();                             // of its door and icon: also when others were refused. What the player types stays
    void ShowRights();
    void Save(bool isName);
    void SetSelectIcon(int icon);
    void OnClickExit();
    void OnClickResign();
};

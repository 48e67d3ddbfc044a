// The cats' own houses: one panel at a time, each in a template and a class of its own.
//
//     PushUIPanel("CatHouse/CatHouseMenu", {CatHouseMenu::Panel::feedSelect, CHactionType::饭碗});      what follows the panel is its own
#pragma once
#include "core/GameManager.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "ui/menus/UIBase.h"

class CatHouseMenu;

class CatHousePanel : public Component {
public:
    virtual void Open(const Args& args) = 0;             // args[0] is the panel
    virtual bool LeavesByBackdrop() { return true; }     // false: it stays, or has gone back by itself
    virtual void Resume() {}                             // the menu above it has closed, or what the player has was read anew
    CatHouseMenu& Menu() const { return *menu_; }
    void SetMenu(CatHouseMenu& menu) { menu_ = &menu; }

protected:
    void Ask(const char* title, const std::string& text, std::function<void()> yes) const;  // before something is paid, or ends
    static CatHousePlayerData& Houses() { return Data<CatHousePlayerData>(); }

private:
    CatHouseMenu* menu_ = nullptr;
};

class CatHouseMenu : public UIBase {
public:
    enum class Panel {
        expand = 0, trip, miniGame_shit, buffHint, note, tripVolumn, feedSelect, invite, story, setNickName, kizuna, dressRoom, secret, exitConfirm,
        takePhoto, album, trip_equip, trip_equipStorage, catMgr,
    };
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnResuming() override;
    void DoOnNewData() override;
    void DoOnExiting() override;                         // the panels go: each opening builds them anew

    CatHousePanel* SetPanel(const Args& args);           // in place of the one on show; null: there is none of that kind
    void Close();                                        // with its animation
    void GoCatHouse();                                   // into the house that is chosen

private:
    void TapBackdrop();
    void FadeBackdrop(float alpha) const;
    CatHousePanel *panel_ = nullptr, *diary_ = nullptr;  // the diary waits below what is opened from it
};

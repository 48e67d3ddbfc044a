// The buttons of the hotel's main screen that do more than open a menu, and the two notices at its top.
#pragma once
#include <string>

#include "engine/Tween.h"
#include "ui/menus/UIBase.h"

// One of the two most important messages: a tap leads there.
class ImportantObj : public Component {
public:
    int index = 1;
    void Fields(FieldVisitor& field) override { field("index", index); }
    void OnCreate() override;
    void ActiveMsg() { canClick_ = true; }       // again, after a tap

private:
    void Show(const std::string& key);           // "": nothing any more
    void Fill();
    void Click();
    std::string msgKey_;
    Sequence change_;                            // meanwhile it takes neither taps nor messages
    bool canClick_ = true;
};

class HotelButtonAndMsg {
public:
    explicit HotelButtonAndMsg(UIBase& screen);
    void ShowFestivals() const;
    void CheckRefreshMsg() const;                // the player is back
    void SetMailBoxBtnSkin(int skin);
    void RefreshMailBtnState() const;              // letters look out of it while one is unread
    void SetCatDormBtnSkin(int skin) const;
    void RefreshCatDormBtnState() const;           // it calls while nobody lives there, or somebody needs help
    void ShowOffers();                           // after the buttons that the story opens
    static void GoIndoor();                      // into the hall

private:
    void Opens(const std::string& button, const std::string& menu, const Args& args) const;  // not there while a later version brings the menu
    void OpensWithAnim(const std::string& button, const std::string& menu, const Args& args);  // it moves first, and again when the player is back
    UIBase& screen_;
    Sequence offer_;
    int mailBox_ = 0;                              // its look
};

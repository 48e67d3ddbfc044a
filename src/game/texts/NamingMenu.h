// The player gives something a name: types it, or takes a proposal. A cat sits beside it and is glad.
#pragma once
#include "ui/menus/UIBase.h"

class NamingMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void OnFrame() override;                       // who taps into a proposed name types another one

protected:
    virtual std::string Current() const = 0;
    virtual std::string Proposal() const = 0;      // another one each time, more or less
    virtual const char* WhyNot() const { return nullptr; }  // a new name can't be had
    virtual const char* Unfit() const = 0;
    virtual void Rename(const std::string& name) = 0;       // ends in Rejoice, unless the server minds
    void Propose();
    void Rejoice();                                // and leaves

private:
    void ClickDoneBtn();
    std::string proposal_;
    bool isTyping_ = false;
};

// The bond with a cat: what the next level asks for, and how far one is.
#pragma once
#include "game/cathouse/screen/CatHouseMenu.h"

class KizunaPanel : public CatHousePanel {
public:
    void Open(const Args& args) override;                // true: over the diary, and back to it
    bool LeavesByBackdrop() override;

private:
    struct Requirement {
        std::string title, icon, progress;
        bool isMet = false;
        const char* advice = "";
    };
    std::vector<Requirement> Requirements(const CatHouseData& house) const;
    void ShowAdvice(const Requirement& wish) const;
    void OnClickLvUpBtn();
    static void AskForName();
    bool isOverDiary_ = false;
};

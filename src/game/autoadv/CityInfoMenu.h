// A city: who goes there and how well they would do, how long they are still away, and what they have brought.
#pragma once
#include <string>
#include <vector>

#include "game/autoadv/AutoAdvPlayerData.h"
#include "ui/menus/UIBase.h"

class CityInfoMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;        // the city
    void DoOnResuming() override;
    void DoOnNewData() override;

private:
    void RefreshContent();
    void RefreshPrep();
    void RefreshCatSkg(const char* animation);
    void RefreshPreRwd(const char* list);
    void RefreshTime();
    void GoChooseCat();
    void GoAdv();
    void StopAdv();
    void ReqEndAdv();
    void ShowRewards(const Json& reply);
    std::string cityId;
    std::vector<int> cats;
    std::vector<RewardItem> rewards_;                    // that the team has brought
    bool isSelectCat = false;                            // the chooser is open
    Lock ending_;                                        // the team is asked for once
};

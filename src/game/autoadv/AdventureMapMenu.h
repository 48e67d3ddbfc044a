// The world: ten cities to which cats can go, and what they have brought can be exchanged.
#pragma once
#include <string>

#include "ui/menus/UIBase.h"

class AdventureMapMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;
    void DoOnResuming() override;
    void DoExit() override;
    void RefreShCityPoint();                             // each city's mark: free, away, back

private:
    void SelectCity(const std::string& city);
};

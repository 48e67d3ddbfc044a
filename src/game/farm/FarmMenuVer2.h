// The farm: the camp and four areas on one picture, and the panels that open over it. Each area and each panel is a class of its own.
#pragma once
#include <functional>

#include "game/farm/FarmLoader.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIBase.h"

class FarmAcceleratePanel;
class FarmAreaItem;
class FarmCampPanel;
class FarmLvUpPanel;
class FarmOrderPanel;
class FarmRatePanel;
class FarmResultPanel;
class FarmSelectCatPanel;

class FarmMenuVer2 : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnResuming() override;
    void DoOnNewData() override;

    void OpenArea(FarmAreaType area);
    void RefreshFarmArea();
    void ShowGrowth(FarmAreaType area);           // it has reached a level; with the camp perhaps others, too

    FarmAreaType nowOrderType{};                  // the one that panels are about

    template <class Panel>
    Panel& Get() const {
        for (GameObject* panel : Need("Panels").Children())
            if (Panel* found = panel->Get<Panel>()) return *found;
        throw std::runtime_error("the farm lacks a panel");
    }

private:
    FarmAreaItem& Area(FarmAreaType area) const;
    void ShowLight();
    void Follow();
    void FinishAll();
    std::size_t finished = 0;                     // orders, when the areas were shown last
};

// A board "Content" on a dark "Mask" that closes it. Opened first, then filled: a list that never woke up has no rows. While one comes
// or goes the farm takes no touches.
class FarmPanel : public Component {
public:
    virtual void Init() {}
    void Open(CommonAnimation::Done shown = nullptr);
    void Close(CommonAnimation::Done hidden = nullptr);
    bool IsOpen() const { return Object().ActiveSelf(); }

protected:
    FarmMenuVer2& Menu() const { return *Object().GetInParents<FarmMenuVer2>(); }
    void OnTap(std::string_view button, std::function<void()> action);
    void PlaySound(const std::string& path) const;
    // A row that scrolls sideways; the template holds one of its cells.
    void FillRow(const char* row, std::size_t count, const std::function<void(GameObject& cell, std::size_t i)>& fill) const;
};

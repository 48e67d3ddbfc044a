// How the hotel looks, and what its levels bring: houses, streets, mailboxes, houses of the cats and skies are worn and bought here, and
// each level says what it takes.
#pragma once
#include <optional>
#include <vector>

#include "game/building/HotelLevelPlayerData.h"
#include "ui/menus/UIBase.h"

class HotelDiyMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnResuming() override;

private:
    enum class PopPanel { building = 0, outSide };
    struct Tab;
    static const std::vector<Tab>& Tabs(PopPanel panel);
    void ShowHotel();

    // The list of skins.
    void PopSkins(PopPanel panel);               // on the tab that it showed last
    void ChooseTab(std::size_t tab);
    void RefreshSkins();
    void ShowCount();
    void ShowSkin(GameObject& cell, std::size_t index);
    void Wear(const HotelItemData& skin);
    void Buy(const HotelItemData& skin);
    const Tab& NowTab() const;

    // The preview of a level; the one after the last stands for all that is still to come.
    void SetLvInfo(int level);
    void ShowUnlocks(int level);
    void ShowRequirement(int level);
    void PopLevels(bool open);

    PopPanel panel_ = PopPanel::building;
    std::size_t tab_[2] = {0, 0};
    int currentInfoLv_ = 0;
};

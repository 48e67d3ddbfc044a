// Ten draws at once: each cat is greeted, then all of them stand on one stage. Over the menu that has drawn.
#pragma once
#include <vector>

#include "engine/Figure.h"
#include "game/lottery/CatsLotteryPlayerData.h"
#include "ui/menus/UIBase.h"

class CatsLotteryResult : public Component {
public:
    void Init();
    void DoShow(const std::vector<int>& cats, std::vector<bool> areNew, CatsLotteryPlayerData::Demoted demoted, OwnedCall<> finished);

private:
    UIBase& Menu() const;
    void Greet(std::vector<std::size_t> places);  // one after another; who skips still sees the rare ones
    void ShowDisco();
    void LoadCatGO(GameObject& place, int catId, std::size_t index);
    void DoBoom();                                // they all do the same
    void SetSeq();                                // the burst of light
    std::vector<int> catIds;
    std::vector<bool> areNew_;
    CatsLotteryPlayerData::Demoted demoted_;
    OwnedCall<> FinishCall;
    bool isOnShow = false, skipped = false;
};

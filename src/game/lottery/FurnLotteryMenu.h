// The furniture lottery: a machine full of capsules, one or ten at a time. Beside it stands the suit that the store offers just now.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/Tween.h"
#include "ui/menus/UIBase.h"

class FurnLotteryMenu : public UIBase {
public:
    enum class PanelMode { Lottery = 0, Store = 1 };
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // which board comes first
    void DoOnResuming() override;
    void DoOnNewData() override { Refresh(); }     // the day's first draw is cheaper, and the suit may be another
    void OnResize() override { PlacePages(); }

private:
    void Refresh();
    void PlacePages();                             // the other one beside the screen
    void SwitchPanel();                            // between the machine and the suit
    void SetCurrencyOrPriceInfo() const;
    void RefreshInsure() const;
    void ReqLottery(int amount);
    void ShowReceivedFurnPanel(const std::vector<std::string>& pieces) const;
    PanelMode currentPanel = PanelMode::Lottery;
    Sequence switching_;
};

// What the machine has given: one piece on a large card, or a board of cards to turn over.
class LotteryResultBox : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // item ids by place, empty ones too; one alone may be "6_12#3". true: pieces of a cat, "12#5"

private:
    void ShowPageOne(const std::string& entry, bool IsCatPieces);
    void ShowPageTen();
    void LoadCard(GameObject& card, const std::string& itemId);
    void openCard(std::size_t place);
    void Skip();
    std::vector<std::string> rewardList;
    std::vector<bool> turned_;                     // by place
};

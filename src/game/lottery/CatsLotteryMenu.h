// The cat lottery: a page for each theme. After a draw it leads through the show: the cats, the coins that doubles turn into, what else
// came; then the page is fresh.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "game/items/RewardItem.h"
#include "ui/menus/UIBase.h"

class LotActivityBoard;

class CatsLotteryMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the theme to begin with, its id; without one the first
    void DoEnteringAnimation(std::function<void()> onComplete) override;
    void DoOnResuming() override;
    void OnResize() override;

    void ReqLottery(const std::string& activityId, int times);
    void ClickExchangCat(int catId, const std::string& activityId);
    void OnClickTipBtn(const std::string& activityId) const;

private:
    using Next = std::function<void()>;
    void LoadAll(const std::string& activityId);
    void FitPages() const;
    void OnClickTagBtn(int page) const;
    void SetShowTag(int page) const;
    LotActivityBoard& OpenBoard() const;

    // The show, step by step. Each keeps the menu busy until the next one does, but for what the player has to tap in it.
    void ShowDraw(const std::string& activityId, const Json& reply);
    void RollToCat(int catId, bool isNew, int coins, Next next);
    void ShowResultPanel(int catId, bool isNew, int coins, Next next);
    void TryShowCatCoinPanel(int coins, Next next);
    void ShowCatCoinPanel(Next next);
    void DropOut(Next next);
    void DoAfterLottery(const Json& reply, int coins);
    void ShowExtra(const std::vector<RewardItem>& extra, Next next);
    void RefreshAllInfo();

    std::vector<std::string> actList;              // by page
    Next afterNotice_;
    bool onShowingResultAnim = false;
};

// Asks whether a draw is worth its price: the parts of it, and what yes does.
class LotteryConfirmMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;

private:
    OwnedCall<> doneCall;
};

// The star card: what it pays each day, the feast when it was bought, and what new players get on top for a while.
#pragma once
#include "engine/Figure.h"
#include "ui/menus/UIBase.h"
#include "ui/widgets/TimeRemain.h"

// Today's reward.
class SubscribeRwdMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;
    void DoOnNewData() override { RefreshRewardItem(); }

private:
    void RefreshRewardItem();
    void Sign();
};

// Opened with the product's id and the rewards.
class SubscribeUnlockMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override;
    void DoOnExiting() override;
};

// On the node that holds the store's two cards, "M" and "Y".
class SubscribeRewardUpdater : public Component {
public:
    void Refresh();

private:
    void SetView(bool isTimeOver);
};

// A button that leads to the shop for holders of a card.
class SubscribeRedeemShopJumper : public Component {
public:
    void OnCreate() override;
};

// What a card is good for, in a word: "Func_1", "Func_2", or an item ("Item_1_7").
class FunctionItemGO : public Component {
public:
    std::string FuncId;
    void Fields(FieldVisitor& field) override { field("FuncId", FuncId); }
    void OnCreate() override;

private:
    void OnClick() const;
};

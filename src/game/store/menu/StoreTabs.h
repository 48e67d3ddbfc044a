// The tabs that are no lists of goods: ways to the lotteries, the two cards, a set of furniture as a board, clothes for cats.
#pragma once
#include "engine/Figure.h"
#include "engine/Tween.h"
#include "game/cats/CatDressLoader.h"
#include "game/store/menu/StoreTab.h"

class Store_Tab_0 : public BaseStoreTab {
public:
    int GetId() const override { return 0; }
    void InitData() override;
};

class Store_Tab_1 : public BaseStoreTab {
public:
    int GetId() const override { return 1; }
    void InitData() override;
    void DoShowTab() override;
    void DoRefreshTab() override;
    std::vector<std::string> MoreRules() const override;

private:
    struct Card {
        const char* panel;
        std::size_t place;                             // among the cards on sale
        int previewKind, mostDays;                     // already owned, and it can still be bought
    };
    static constexpr Card cards[] = {{"View/M", 2, 1, 420}, {"View/Y", 3, 2, 90}};
    void Buy(const Card& card);
    void DoScrollToNext();
    int onshowCard = 0;
    Sequence slide_;
    Lock buying_;
};

// Nine pieces and a title. For money comes one that is missing, for crystals all of them.
class Store_Tab_4 : public BaseStoreTab {
public:
    int GetId() const override { return 4; }
    bool IsOpen() const override;
    void InitData() override;
    void DoShowTab() override;
    void DoRefreshTab() override { RefreshTabInfo(); }

private:
    std::shared_ptr<const FurnShopItemDataRef> OnShow() const;
    void Turn(int by);
    void RefreshTabInfo();
    void OnClickOnce();
    void OnClickAll();
    void BuyRest(const std::string& id);
    void DoOnStoreBuySuccess_Furn(int event, const Json& delivery);
    void DoShowReward_Once(const std::vector<RewardItem>& rewards, std::function<void()> done);
    void Light(const std::vector<int>& places, int lit);  // that one alone
    int idx_OnShowShopItem = 0;
    std::vector<int> idxs_BingoItems_NotOwned;         // places on the board
    int price_All = 0;
    Lock reqing;
};

class Store_Tab_9 : public BaseStoreTab {
public:
    int GetId() const override { return 9; }
    void DoShowTab() override;
    void DoRefreshTab() override;

private:
    void InitItem(GameObject& card, const CatDressLoader::CatDecoSetInfo& set);
    void OnClick(int setId);
};

// Whatever costs real money is bought here: the player chooses how to pay, and hears how it ended. The goods come from the server, and
// StorePlayerData shows them.
//
//     PopUp<CommonSelectPayTypeMenu>().DoShow("NewStoreMenu", gift, {Showing(), [this](const Json&) { Refresh(); }}, {Showing(), [](int) {}});
//
// One of the two calls follows, with the pop-up gone: the second with 0 when nothing was paid, else with the PayState. 3: it is paid,
// and the goods are on their way.
#pragma once
#include "game/store/StoreLoader.h"
#include "lib/Lock.h"
#include "lib/OwnedCall.h"
#include "sdk/SDKManager.h"
#include "ui/menus/CommonMenu.h"

class CommonSelectPayTypeMenu : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/CommonSelectPayTypeMenu"};
    using SuccessCall = OwnedCall<const Json&>;
    using FailCall = OwnedCall<int>;
    void InitData() override;
    void DoShow(const std::string& source, const ShopItemPtr& item, SuccessCall success, FailCall fail = nullptr);
    void DoShow(const std::string& source, const TimeGift& gift, SuccessCall success, FailCall fail = nullptr);

private:
    struct Purchase {
        std::string source, payId;
        std::shared_ptr<const BaseShopItemInfo> item;
        bool isFirstBuy = false;
        SuccessCall success;
        FailCall fail;
        Lock::Hold hold;
    };
    void Start(Purchase purchase);
    bool PayByChannel();                                 // some have a way of their own
    void ShowBoard();
    void Pay(PayType way);
    void OnPayComplateCall(PayType way, const Json& answer);
    void Fail(int state);
    void DoHide();
    Purchase purchase_;
    Lock buying_, reqing_;                               // from the first question to the end; while an answer is awaited
};

// A cat that walks up and down while the platform takes the money.
class IOSPayingMenu : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/IOSPayingMenu", false, Layer::Waiting};
    void InitData() override { SetActive(false); }
    void DoShowMenu();
    void DoHideMenu() { SetActive(false); }
};

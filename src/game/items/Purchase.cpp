#include "game/items/Purchase.h"

#include "core/GameManager.h"
#include "game/items/CurrencyPlayerData.h"

void Purchase(const CurrencyUnit& price, const Owner& owner, const std::function<ItemPlayerData::Entries()>& buy) {
    auto& purse = Data<CurrencyPlayerData>();
    MergetMessageData* payment = purse.ReduceCurrency(price.type, price.amount, owner, nullptr, nullptr, true);
    const auto goods = buy();
    const MergetMessageData* refund = payment ? purse.AddCurrency(price.type, price.amount, owner, nullptr, nullptr, true) : nullptr;
    GameKbeManager::BindMessageData(payment, refund, PreMessageTypeEnum::SuccessCall);
    for (MergetMessageData* entry : goods) {
        GameKbeManager::BindMessageData(payment, entry, PreMessageTypeEnum::SuccessCall);
        GameKbeManager::BindMessageData(entry, refund, PreMessageTypeEnum::FailCall);
    }
}
void Purchase(const CurrencyUnit& price, const ItemPlayerData::Counts& items, ItemUsage src, const Owner& owner, ReplyCall success, ReplyCall fail) {
    Purchase(price, owner, [&] {
        return Data<ItemPlayerData>().AddItem(items, src, owner, std::move(success), std::move(fail), true);
    });
}

/*
 * Queues a payment, the goods and a possible refund as entries, and ties each to the outcome of
 * another. The payment is made first, then buy() runs once and yields the goods, then the refund
 * is prepared, and Bind links them. The overload for item counts only wraps AddItem as such a
 * buy().
 */
#include "game/items/Purchase.h"

#include "core/GameManager.h"
#include "game/items/CurrencyPlayerData.h"
#include "net/GameKbeManager.h"

namespace {
// The goods come when it is paid; the money comes back when it was paid and they don't.
void Bind(MergetMessageData* payment, const ItemPlayerData::Entries& goods, const MergetMessageData* refund) {
    GameKbeManager::BindMessageData(payment, refund, PreMessageTypeEnum::SuccessCall);
    for (MergetMessageData* entry : goods) {
        GameKbeManager::BindMessageData(payment, entry, PreMessageTypeEnum::SuccessCall);
        GameKbeManager::BindMessageData(entry, refund, PreMessageTypeEnum::FailCall);
    }
}
}  // namespace

void Purchase(const CurrencyUnit& price, const Owner& owner, const std::function<ItemPlayerData::Entries()>& buy) {
    auto& purse = Data<CurrencyPlayerData>();
    MergetMessageData* payment = purse.ReduceCurrency(price.type, price.amount, owner, nullptr, nullptr, true);
    const auto goods = buy();
    // A refund is prepared only where there is a payment to undo and an entry that can fail;
    // otherwise Bind gets null for it.
    Bind(payment, goods, payment && !goods.empty() ? purse.AddCurrency(price.type, price.amount, owner, nullptr, nullptr, true) : nullptr);
}
void Purchase(const std::string& itemID, int count, ItemUsage src, const Owner& owner, const std::function<ItemPlayerData::Entries()>& buy) {
    auto& bag = Data<ItemPlayerData>();
    // front() needs at least one entry in what UseItem returns, though that entry may be null.
    MergetMessageData* payment = bag.UseItem(itemID, count, src, owner, nullptr, nullptr, true).front();
    const auto goods = buy();
    Bind(payment, goods, payment && !goods.empty() ? bag.AddItem(itemID, count, src, owner, nullptr, nullptr, true).front() : nullptr);
}
void Purchase(const CurrencyUnit& price, const ItemPlayerData::Counts& items, ItemUsage src, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // buy() runs before the inner call returns, so the references stay valid; it may move the
    // callbacks out because it runs only once.
    Purchase(price, owner, [&] {
        return Data<ItemPlayerData>().AddItem(items, src, owner, std::move(success), std::move(fail), true);
    });
}

// Things of the catalogue for money, where it is the client that pays: the player gets both ends of the trade or neither, also when the
// server refuses one of them, or the game is closed meanwhile.
#pragma once
#include <functional>
#include <string>

#include "core/CurrencyUnit.h"
#include "game/items/ItemPlayerData.h"

void Purchase(const CurrencyUnit& price, const ItemPlayerData::Counts& items, ItemUsage src, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
// The same for whatever else the server gives: `buy` puts it into the batch.
void Purchase(const CurrencyUnit& price, const Owner& owner, const std::function<ItemPlayerData::Entries()>& buy);
// The same for a price that is paid in items, or in any money.
void Purchase(const std::string& itemID, int count, ItemUsage src, const Owner& owner, const std::function<ItemPlayerData::Entries()>& buy);

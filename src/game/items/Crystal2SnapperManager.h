// Paying in snapper: what is missing may be paid in crystal, one for one. Who lacks that too is told where to get some.
#pragma once
#include <functional>

#include "lib/OwnedCall.h"

namespace Crystal2SnapperManager {
// True: there is enough, and onEnough has run. Else the player is asked, and one of the others answers: onExchangeSuccess is told how much was
// changed, and then there is enough.
bool CheckUseSnapper(int price, const Owner& owner, std::function<void()> onEnough, std::function<void(int)> onExchangeSuccess, std::function<void()> onFail = nullptr);
void TryTuna2Snapper(int needed, OwnedCall<bool> afterExchange);
void TryPushTunaNotEnough(int missing);               // crystal
}  // namespace Crystal2SnapperManager

/*
 * Keeps the player's guarantees and discounts and makes the draw request. Snapshots and successful
 * replies both go through Read. PriceOf serves the buttons as well as DoLottery, so what is shown
 * and what is checked before a request follow one rule.
 */
#include "game/lottery/FurnLotteryPlayerData.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "game/items/ItemPlayerData.h"
#include "game/lottery/FurnLotteryLoader.h"
#include "net/ModuleRequest.h"

namespace {
// Used for refusals made here and matched against the state of a reply, so both give the same
// words.
constexpr int allOwned = -3, tooPoor = -2;

const char* WhyNot(int state) {
    switch (state) {
        case allOwned: return "抽奖池已经被您抽干净啦！感谢您的支持~";
        case tooPoor: return "没有足够的鱼饼干或者抽奖券哟！快去挣钱吧～";
        default: return "抽奖失败";
    }
}
}  // namespace

void FurnLotteryPlayerData::ToRead(const Json& snapshot) { Read(snapshot["furnLotteryPlayerData"]); }
void FurnLotteryPlayerData::Read(const Json& message) {
    const auto pair = [&message](const char* record) { return message[record].str().empty() ? std::vector<int>() : MyStringUtil::SplitString2Int(message[record].str(), '#'); };
    // Anything but exactly two numbers leaves the old values alone. "7#42" sets SR to 7 and SSR to
    // 42; a discount of "1#0" makes only the single draw cheaper.
    if (const std::vector<int> insure = pair("insure"); insure.size() == 2) {
        SRInsure = insure[0];
        SSRInsure = insure[1];
    }
    if (const std::vector<int> discount = pair("discount"); discount.size() == 2) {
        one_Discount = discount[0] == 1;
        ten_Discount = discount[1] == 1;
    }
}

int FurnLotteryPlayerData::PiecesLeft() {
    return static_cast<int>(std::ranges::count_if(Table<FurnLotteryLoader>().GetPool(), [](const std::string& piece) { return !Data<ItemPlayerData>().IsHaveItem(piece); }));
}
int FurnLotteryPlayerData::DrawsOf(int amount) const {
    const int left = PiecesLeft();
    // With three pieces left ten draws become three. With none left the amount stays, since at
    // zero draws every price would count as payable.
    return left > 0 ? std::min(amount, left) : amount;
}
LotteryPrice FurnLotteryPlayerData::PriceOf(int amount) const {
    // The discount follows the button, not the capped number: "ten" with one piece left still uses
    // ten_Discount.
    return Table<FurnLotteryLoader>().PriceOf(DrawsOf(amount), amount > 1 ? ten_Discount : one_Discount, [](const std::string& item) { return Data<ItemPlayerData>().GetItemAmount(item); });
}

void FurnLotteryPlayerData::DoLottery(int amount, OwnedCall<const Json&> success, OwnedCall<const Json&> fail) {
    const LotteryPrice price = PriceOf(amount);
    const bool isEmpty = PiecesLeft() == 0;
    if (isEmpty || Data<ItemPlayerData>().GetItemAmount(price.type) < price.count * DrawsOf(amount)) {
        SceneManager::ShowCommonLineTip(WhyNot(isEmpty ? allOwned : tooPoor));
        // The caller hears of a refusal made here as well, with an empty object in place of a
        // reply.
        return fail(Json::object());
    }
    const auto change = [this](const Json& reply, int state) {
        if (state != 1) return SceneManager::ShowCommonLineTip(WhyNot(state));
        Read(reply);
    };
    ReqForModule(this, Json::object({{"type", 2301}, {"amount", amount}}), change, std::move(success), std::move(fail));
}

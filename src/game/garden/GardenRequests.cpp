// What the garden asks of the server besides its layout: the shop's goods, litter, wishes. The player hears why something is refused.
#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "game/garden/GardenLoader.h"
#include "game/garden/GardenPlayerData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "net/GameKbeManager.h"

namespace {
bool CanPay(CurrencyKind kind, int price) { return Data<CurrencyPlayerData>().GetCurrency(kind) >= price; }
bool CanPay(const RewardItem& price) { return Data<ItemPlayerData>().GetItemAmount(price.rewardItemID) >= price.rewardItemNum; }
void ShowBought(const Json& reply) { PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply["rwd"])); }
}  // namespace

// Sends one request and turns a refusal into a tip. The first reason whose state matches is shown,
// and 0 matches anything, so it has to stand last: with -2 and 0 listed, state -7 shows the text
// of 0. When nothing matches there is no tip, but fail is still called.
void GardenPlayerData::Ask(const Json& request, Reasons reasons, Heard success, Heard fail) {
    // The reply comes when the caller's braces are long gone, and an initializer_list doesn't own
    // its elements, so they are copied into a vector.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, this, [success](const Json& reply) { success(reply); }, [reasons = std::vector(reasons), fail](const Json& reply) {
        const int state = reply["state"].i32();
        const auto why = std::find_if(reasons.begin(), reasons.end(), [state](const auto& reason) { return reason.first == state || reason.first == 0; });
        if (why != reasons.end()) SceneManager::ShowCommonLineTip(why->second);
        fail(reply);
    });
}

// The checks up front spare a request that would be refused; the server may still refuse for the
// same reasons, which its states tell. After a refusal bought isn't called.
void GardenPlayerData::Req_BuyItem(int id, Heard bought) {
    const GardenDecoItem* deco = Table<GardenLoader>().FindDeco(id);
    if (!deco) return SceneManager::ShowCommonLineTip("商品不存在喵！");
    if (Data<ItemPlayerData>().GetItemAmount(deco->itemID) >= deco->buyMax) return SceneManager::ShowCommonLineTip("该商品已售罄喵！");
    if (!CanPay(deco->priceType, deco->price)) return SceneManager::ShowCommonLineTip("购买商品时发现钱不够喵！");
    const Lock::Hold hold = shopping_.TryTake();
    if (!hold) return;
    // Both callbacks carry a copy of hold, even the failing one that does nothing else, so the
    // lock stays taken while the reply is awaited.
    Ask(Json::object({{"type", 4911}, {"id", id}}), {{-4, "该商品已售罄！"}, {-3, "商品不存在！"}, {-2, "购买商品时发现钱不够！"}, {-1, "购买失败！"}}, {this, [hold, bought](const Json& reply) {
        ShowBought(reply);
        bought(reply);
    }}, {this, [hold](const Json&) {}});
}

void GardenPlayerData::Req_BuyDecoSet(int id, Heard bought) {
    const auto set = std::find_if(Table<GardenLoader>().decoSetInfo.begin(), Table<GardenLoader>().decoSetInfo.end(), [id](const auto& one) { return one.id == id; });
    if (set == Table<GardenLoader>().decoSetInfo.end()) return SceneManager::ShowCommonLineTip("商品不存在喵！");
    // One member at its limit refuses the whole set, and the tip names it. The price checked below
    // is the set's own, not the sum of its members.
    for (const int member : set->items) {
        const GardenDecoItem* deco = Table<GardenLoader>().FindDeco(member);
        if (!deco) return SceneManager::ShowCommonLineTip("商品不存在喵！");
        if (Data<ItemPlayerData>().GetItemAmount(deco->itemID) >= deco->buyMax) return SceneManager::ShowCommonLineTip("商品" + deco->name + "已达到持有上限喵！");
    }
    if (!CanPay(set->costType, set->cost)) return SceneManager::ShowCommonLineTip("购买时发现钱不够喵！");
    const Lock::Hold hold = shopping_.TryTake();
    if (!hold) return;
    Ask(Json::object({{"type", 4913}, {"id", id}}),
        {{-5, "非出售时间！"}, {-4, "部分商品已达到持有上限喵！"}, {-3, "部分商品不存在！"}, {-2, "购买商品时发现钱不够！"}, {-1, "购买失败！"}}, {this, [hold, bought](const Json& reply) {
        ShowBought(reply);
        bought(reply);
    }}, {this, [hold](const Json&) {}});
}

// A ticket pays first.
void GardenPlayerData::Req_RefreshTodayShop(Heard success, Heard fail) {
    // Ticket or money is settled before the request, and mode tells the server which: 1 for the
    // ticket, 2 for money. A refusal before the request calls fail with an empty object, so the
    // caller isn't left waiting.
    const bool hasTicket = CanPay(Table<GardenLoader>().shopRefresh_ticket);
    const Lock::Hold hold = shopping_.TryTake();
    if (!hold) return fail(Json::object());
    if (!hasTicket && !CanPay(Table<GardenLoader>().shopRefresh_money)) {
        SceneManager::ShowCommonLineTip("刷新所需道具不足！");
        return fail(Json::object());
    }
    Ask(Json::object({{"type", 4914}, {"mode", hasTicket ? 1 : 2}}), {{-2, "刷新所需道具不足！"}, {0, "刷新失败！"}}, {this, [this, hold, success](const Json& reply) {
        // NewOffer isn't raised here: whoever asked redraws in success, which finds the new list
        // already in place.
        TodaysShop = MyJsonUtils::ReadIntList(reply, "todaysShop");
        success(reply);
    }}, {this, [hold, fail](const Json& reply) { fail(reply); }});
}

void GardenPlayerData::Req_TakeGarbage(Heard success, Heard fail) {
    // The count left is taken from the reply, not counted down here, and is stored before success
    // can read it.
    Ask(Json::object({{"type", 4931}}), {{-2, "清理垃圾奖励次数不足！"}, {0, "清理垃圾时发生错误！"}}, {this, [this, success](const Json& reply) {
        GarbageChance = reply["garbageChance"].i32();
        success(reply);
    }}, std::move(fail));
}
void GardenPlayerData::Req_WishPoolGift(const std::string& itemId, Heard success, Heard fail) {
    Ask(Json::object({{"type", 4932}, {"itemId", itemId}}), {{-2, "今天的许愿次数已用完！"}, {0, "进行许愿时发生错误！"}}, {this, [this, success](const Json& reply) {
        WishPoolChance = reply["wishPoolChance"].i32();
        success(reply);
    }}, std::move(fail));
}

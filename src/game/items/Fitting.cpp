/*
 * Works out how much of a reward its holder can still use, and turns the rest into crystals.
 * RoomFor() gives the room for one item from its limit and what is owned; Fitting() draws on that
 * room reward by reward and gathers what is left over as worth. The shop's side, RoomFor() and
 * WhyNoUse() for goods, asks the same limits for the player here, but counts in whole purchases.
 */
#include "game/items/Fitting.h"

#include <algorithm>
#include <limits>
#include <map>

#include "core/Const.h"
#include "core/GameManager.h"
#include "game/building/DecoSuitLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"

namespace {
constexpr std::int64_t unlimited = std::numeric_limits<int>::max();

// Cat pieces are limited only once the cat is complete. Other kinds of reward, and ids that the
// table doesn't know, count as unlimited.
std::int64_t RoomForReward(const RewardItem& reward, const Holder& holder) {
    if (reward.rewardType == RewardType::CatPiece) return holder.cat(reward.GetCatId()) == Holder::Cat::Complete ? 0 : unlimited;
    const bool isOwned = reward.rewardType == RewardType::Item || reward.rewardType == RewardType::PerDeco;
    const Item* item = isOwned ? Table<AdvBonusLoader>().Find(reward.rewardItemID) : nullptr;
    return item ? RoomFor(*item, holder) : unlimited;
}
}  // namespace

Holder Holder::Player() {
    // The holder takes a copy of playerIsDoneWith as it is now; a function set later counts only
    // for holders made after that.
    return {[](const std::string& itemID) { return std::int64_t{Data<ItemPlayerData>().GetItemAmount(itemID)}; }, [](int catId) {
        const auto& cats = Data<PlayerCatsData>();
        return !cats.CheckCat(catId) ? Cat::Away : cats.GetMissingPieces(catId) > 0 ? Cat::Here : Cat::Complete;
    }, playerIsDoneWith};
}

std::int64_t RoomFor(const Item& item, const Holder& holder) {
    if (item.itemID == Const::FurnLotTicketId) {
        // An empty list also gives 0, since all_of is true for it.
        const std::vector<std::string> drawn = Table<DecoSuitLoader>().GetDrawn();
        if (std::ranges::all_of(drawn, [&holder](const std::string& piece) { return holder.owned(piece) > 0; })) return 0;
    }
    return holder.isDoneWith(item.itemID) ? 0 : std::max<std::int64_t>(0, item.maxCount - holder.owned(item.itemID));
}

int RoomFor(const RewardItem& goods) {
    // Pieces round up, as the last pack may bring more than is missing: 25 missing in packs of 10
    // make 3. Items round down, as a pack has to fit whole: room for 6 in packs of 4 makes 1.
    const int each = std::max(1, goods.rewardItemNum);
    if (goods.rewardType == RewardType::CatPiece) return (Data<PlayerCatsData>().GetMissingPieces(goods.GetCatId()) + each - 1) / each;
    const Item* item = goods.GetRwdItem();
    return item ? static_cast<int>(RoomFor(*item, Holder::Player())) / each : std::numeric_limits<int>::max();
}

const char* WhyNoUse(const RewardItem& goods) {
    const Item* item = goods.rewardType == RewardType::CatPiece ? nullptr : goods.GetRwdItem();
    if (item && item->maxCount == 1) return "已拥有";
    // With 8 of at most 10, a pack of 3 would make 11 and doesn't fit, though single ones still
    // would.
    const bool isFull = item && item->itemType != ItemType::GardenDeco && Data<ItemPlayerData>().GetItemAmount(item->itemID) + std::max(1, goods.rewardItemNum) > item->maxCount;
    return isFull ? "放不下啦" : "已集齐";              // all that it could bring
}

std::vector<RewardItem> Fitting(const std::vector<RewardItem>& rewards, const Holder& holder, int worth) {
    std::vector<RewardItem> goods;
    const auto add = [&goods](const RewardItem& more) {
        const bool isCounted = (more.rewardType == RewardType::Item || more.rewardType == RewardType::CatPiece) && more.rewardItemNum > 0;
        const auto same = std::ranges::find_if(goods, [&more](const RewardItem& known) {
            return known.rewardType == more.rewardType && known.rewardItemID == more.rewardItemID && known.rewardItemNum > 0;
        });
        if (isCounted && same != goods.end()) same->rewardItemNum += more.rewardItemNum;
        else goods.push_back(more);
    };
    std::map<std::pair<RewardType, std::string>, std::int64_t> rooms;
    int crystals = 0;
    for (RewardItem reward : rewards) {
        // The room is shared by equal rewards, and try_emplace keeps what earlier ones left. With
        // room for 2, the first pair of two fits and the second finds 0.
        std::int64_t& room = rooms.try_emplace({reward.rewardType, reward.rewardItemID}, RoomForReward(reward, holder)).first->second;
        const std::int64_t count = std::max(1, reward.rewardItemNum), fitting = std::min(count, room);
        room -= fitting;
        if (fitting < count) {
            const bool isTicket = reward.rewardItemID == Const::FurnLotTicketId;
            // Tickets are paid one by one, so 3 too many make 60. Anything else brings `worth`
            // once per reward, however many of it don't fit.
            crystals += isTicket ? worthOfTicket * static_cast<int>(count - fitting) : worth;
            reward.rewardItemNum = static_cast<int>(fitting);
        }
        if (reward.IsWholeCat() && holder.cat(reward.GetCatId()) == Holder::Cat::Here) reward.rewardItemNum = PlayerCatsData::Pieces_StarUpReq;
        if (fitting > 0) add(reward);
    }
    if (crystals > 0) add({RewardType::Item, Const::CrystalId, crystals});  // last: a card shows the first
    return goods;
}

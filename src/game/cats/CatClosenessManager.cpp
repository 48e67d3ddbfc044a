/*
 * Works out levels and points of closeness from the tables and sends the requests that raise them.
 * The previews and the parts of a level only read; CatClosenessGrow and ReqUseItemToAddCloness go
 * on to PlayerCatsData, which makes the request. Feeding joins two things, the items used and the
 * points gained, so that the second depends on the first.
 */
#include "game/cats/CatClosenessManager.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPlayerData.h"
#include "net/GameKbeManager.h"

// The last level is the number of rows: with 10 rows, 12 becomes 10 and -1 becomes 0. For
// GetClosenessLvUpValue to find no row at the last level, the rows have to run from 0 without
// gaps.
int CatClosenessManager::PossibleLevel(int told) { return std::clamp(told, 0, static_cast<int>(Table<CatsExcelLoader>().ClosenessUpLvReq.Size())); }
int CatClosenessManager::GetClosenessLvUpValue(int closenessLv) {
    const int* points = Table<CatsExcelLoader>().ClosenessUpLvReq.Find(closenessLv);
    return points ? *points : -1;
}
float CatClosenessManager::GetClosenessPart(float closeness, int closenessLv) {
    const int whole = GetClosenessLvUpValue(closenessLv);
    // 50 of 200 points give 0.25. At the last level whole is -1, so the part is 1; the test also
    // keeps a row of 0 points from being divided by.
    return whole > 0 ? std::clamp(closeness / static_cast<float>(whole), 0.0f, 1.0f) : 1;
}
int CatClosenessManager::GetAtkVal(int catID, int index, int level) {
    // The fraction is cut off, not rounded: 12.9 gives 12.
    return static_cast<int>(Table<CatsInfoLoader>().GetAtkVal(catID, index, level));
}
int CatClosenessManager::GetEngVal(int catID, int level) { return GetAtkVal(catID, 4, level); }

GrowResult CatClosenessManager::TryCatClosenessGrow(int cat, int val) {
    const ACatTempData& now = Data<PlayerCatsData>().GetCatTempData(cat);
    return Table<CatsExcelLoader>().Grow(cat, now.closenessLv, now.closeness, val);
}
GrowResult CatClosenessManager::CatClosenessGrow(int cat, int val, CatClosenessSrc src) {
    // Reckoned before the update is asked for, from the level and points that the cat has now. The
    // caller gets this forecast, not the server's answer.
    const GrowResult result = TryCatClosenessGrow(cat, val);
    Data<PlayerCatsData>().CatClosenessUpdate(cat, val, src, &Data<PlayerCatsData>());
    return result;
}

// One batch: the cat comes closer only when all items are gone. A refusal of either is one of the gain.
void CatClosenessManager::ReqUseItemToAddCloness(int catId, const std::string& itemId, int itemNum, const Owner& owner, ReplyCall success,
                                                 ReplyCall fail) {
    const auto* gift = Table<AdvBonusLoader>().GetItem<GiftItem>(itemId);
    if (!gift || !Data<PlayerCatsData>().CheckCat(catId)) {
        SceneManager::ShowCommonLineTip("该角色未解锁，无法喂养。");
        // Nothing has been sent at this point, so fail gets an empty object in place of a reply.
        // The same line is shown for an item that is not a gift.
        if (fail) fail(Json::object());
        return;
    }
    // Checked before UseItem, so that no gift is spent on a cat that cannot come closer.
    if (Data<PlayerCatsData>().IsClosest(catId)) {
        SceneManager::ShowCommonLineTip("已经是最亲密的朋友啦，礼物先留着吧~");
        if (fail) fail(Json::object());
        return;
    }
    auto& bag = Data<ItemPlayerData>();
    const auto used = bag.UseItem(itemId, itemNum, ItemUsage::Feed, owner, nullptr, nullptr, true);
    // Three gifts of 20 points each ask for 60. Only this message carries the caller's success and
    // fail; UseItem gets none, so the caller hears one result for the whole batch.
    auto* gain = Data<PlayerCatsData>().CatClosenessUpdate(catId, itemNum * gift->addNum, CatClosenessSrc::Feed, owner, std::move(success), std::move(fail), true);
    // UseItem may return several messages, and each has to be bound: the gain would not wait for
    // one left out.
    for (MergetMessageData* use : used) GameKbeManager::BindMessageData(use, gain, PreMessageTypeEnum::SuccessCall);
    GameKbeManager::GetInstance().With(gain, [&] {
        // Listeners get the number of gifts, not the points: 3 for three gifts of 20.
        Data<PlayerCatsData>().onGift.Raise(catId, itemNum);
        Data<PlayerCatsData>().ReqUpdateCatSecret(catId, CatInfo_SecretDataType::Interact);
    });
}

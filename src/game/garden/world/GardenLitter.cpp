// Litter in the garden and in a cat's room. Whoever picks it up finds something, a few times a day.
#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Random.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenMenu.h"
#include "game/garden/GardenPlayerData.h"
#include "game/garden/panels/GardenViewPanel.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/RewardItem.h"
#include "game/services/OthersPlayerData.h"
#include "game/tables/NewCommonLoader.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/ObjectPool.h"

// Where nothing stands, as long as there is such a place.
void Garden::LayGarbage(int amount) {
    constexpr int fromLeft = 5, fromRight = 3;
    // The last two values are width and height. With columns 0 to 20, the end outside, litter
    // starts at column 5 and the width is 20 - 5 - 3 = 12.
    const GardenArea area{grid.firstColumn + fromLeft, grid.firstRow, grid.endColumn - grid.firstColumn - fromLeft - fromRight, grid.endRow - grid.firstRow};
    // The 1000 tries are shared by all pieces, and a try on an occupied cell uses one up. In a
    // crowded world fewer pieces than `amount` are laid, but the loop ends.
    for (int tries = 0; amount > 0 && tries < 1000; ++tries) {
        const GardenCell cell = IsCatHouseMode() ? GetRandomCatPos(true) : GetRandomCatPos(area);
        if (grid.ConstAt(cell) || grid.IsBuilt(cell)) continue;
        GameObject& piece = ObjectPool::Instance().SpawnUnder(Need("CharaRoot"), "/Garden", "Garbage");
        piece.SetLocalPosition(cell.Point());
        piece.Need<SpriteRenderer>().sprite = gardenData->RandomGarbageImg(IsCatHouseMode());
        piece.Need<SpriteRenderer>().color = decoColor;
        garbageList.push_back({cell, &piece});
        --amount;
    }
}

bool Garden::CheckSelectGarbage(GardenCell cell) {
    // A tap may miss by one cell in each direction: a piece at (4, 7) answers from (3, 6) to (5,
    // 8). Where two pieces are that close, the earlier one in the list is taken.
    const auto near = [cell](const Garbage& piece) { return GardenArea{piece.pos.x - 1, piece.pos.y - 1, 3, 3}.Contains(cell); };
    const auto found = std::find_if(garbageList.begin(), garbageList.end(), near);
    if (found == garbageList.end()) return false;
    const auto index = static_cast<std::size_t>(found - garbageList.begin());
    // In a cat house the room deals with the piece. In the garden, with no chance left, it is
    // removed without a request or a reward.
    if (IsCatHouseMode()) Room().TakeGarbage(index);
    else if (Data<GardenPlayerData>().GarbageChance < 1) RemoveGarbage(index);
    else TakeGarbage(index);
    return true;
}

void Garden::TakeGarbage(std::size_t index) {
    GoOtherPlaceMode(true, false);
    // The piece stays in the list until the finds have been shown, so `index` has to name the same
    // piece through all the replies. If this request fails, the piece stays and only the mode is
    // set back.
    Data<GardenPlayerData>().Req_TakeGarbage({gardenMenu->Showing(), [this, index](const Json& reply) {
        gardenMenu->Get<GardenViewPanel>().RefreshGarbageHint();
        const std::vector<RewardItem> finds = MyJsonUtils::ReadRewardItemList(reply["rwdList"]);
        const bool findsMore = Table<NewCommonLoader>().CheckIsDropOutItem("2_1");
        if (!findsMore) return ShowFinds(finds, index);
        Data<OthersPlayerData>().ReqGetDailyDropOut("2", 1, gardenMenu->Showing(), [this, index, finds](const Json& more) {
            std::vector<RewardItem> all = finds;
            for (const RewardItem& reward : MyJsonUtils::ReadRewardItemList(more["rewardList"])) all.push_back(reward);
            // The extra finds are added to a copy of the first ones. When the second request
            // fails, the first finds are still shown, as they have been granted already.
            ShowFinds(all, index);
        }, [this, index, finds](const Json&) { ShowFinds(finds, index); });
    }}, {gardenMenu->Showing(), [this](const Json&) { GoOtherPlaceMode(false, true); }});
}
void Garden::ShowFinds(const std::vector<RewardItem>& finds, std::size_t index) {
    PopUp<CommonShowRewardMenu>().DoShowAni(finds, gardenMenu->Showing(), [this, index] {
        // This is the counterpart of the call at the start of TakeGarbage; each way out of the
        // taking has to make it once.
        GoOtherPlaceMode(false, true);
        RemoveGarbage(index);
        // The removal comes first, so an empty list here means that this was the last piece.
        SceneManager::ShowCommonLineTip(garbageList.empty() ? "已清理所有垃圾！" : "成功清理垃圾！");
    });
}
void Garden::RemoveGarbage(std::size_t index) {
    if (index >= garbageList.size()) return;
    const Garbage piece = garbageList[index];
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), FmodSoundPathConst::fmodEvent_sfx_cd_getItem);
    // Half a cell is added on both axes: a piece at (4, 7) puffs at (4.5, 7.5). Erasing moves the
    // later pieces down by one index.
    PlaySmoke(piece.pos.Point() + Vec2{0.5f, 0.5f}, false);
    ObjectPool::Instance().Unspawn(piece.transform.Get());
    garbageList.erase(garbageList.begin() + static_cast<std::ptrdiff_t>(index));
}

void Garden::PlaySmoke(Vec2 place, bool withSound) {
    if (withSound) GOExtentionUtil::PlayOneShotOnGameObject(Object(), "event:/Indoor/DailyEvent/dailyEventStart");
    GameObject& puff = ObjectPool::Instance().SpawnUnder(CharaRoot(), "/Garden", "SmokeEffct");
    puff.SetLocalPosition(place);
    auto& figure = puff.Need<SkeletonRenderer>("Figure");
    figure.Play(0, "animation", false);
    // The puff goes back to the pool by itself when its animation completes, so callers have
    // nothing to clean up.
    figure.complete.Add(UseOf(puff), [&puff] { ObjectPool::Instance().Unspawn(&puff); });
}

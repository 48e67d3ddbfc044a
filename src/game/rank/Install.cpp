/*
 * Registers the ranking's data, menus and templates, and adds the month's reward as a step of
 * EntryQueue. SettleMonth works over two passes: the first asks the server, a later one opens the
 * reward menu if something is waiting.
 */
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/messages/EntryQueue.h"
#include "game/rank/RankLoader.h"
#include "game/rank/RankMenu.h"
#include "game/rank/RankPlayerData.h"
#include "game/rank/RankRewardMenu.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"

namespace {
// It is shown when the queue comes round again: the player may have gone elsewhere while the server answered.
bool SettleMonth(const EntryQueue::Next& next) {
    auto& ranks = Data<RankPlayerData>();
    if (!ranks.NeedReqReceiveRwd() || storyHooks.isLocked(UIConstant::UI_Menu_Rank)) return false;
    // False if no panel could be opened, so the step does not count as started.
    if (ranks.HasRwd()) return SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_RankReward) != nullptr;
    // The queue's next is handed over as the callback and runs when the answer is in.
    ranks.Req_ReceiveRwd({&ranks, next});
    return true;
}
}  // namespace

void InstallRank() {
    GameDataManager::Install<RankLoader>();
    PlayerDataManager::Install<RankPlayerData>();
    Templates::Register<RankMenu>("RankMenu");
    Templates::Register<RankBlock>("RankBlock");
    Templates::Register<RankRewardMenu>("RankRewardMenu");
    EntryQueue::Set(EntryQueue::Step::RankReward, SettleMonth);
    Steps::Sample("RankRewardMenu", [] {
        // The sample adds a made-up reward only when none is waiting, so a real one is not
        // replaced.
        if (!Data<RankPlayerData>().HasRwd()) Data<RankPlayerData>().Expect({RankType(RankMenuShowType::T111), RankRwdData::Place, 7, {RewardItem("1#2_2#120"), RewardItem("1#1_6#3"), RewardItem("4#8#5")}});
        return Args{};
    });
}

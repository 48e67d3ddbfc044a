/*
 * Shows the ranking of one vote, a side at a time. Entering stores which vote is meant, names the
 * tabs after the cats and opens a side; a tap on a tab runs DoChangePage again, which reads the
 * vote data afresh and hands the list a callback that fills its rows through ShowRow. Without vote
 * data the page shows zero votes and an empty list.
 */
#include "game/activity/pages/VoteRankMenu.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/activity/ActivityLoader.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/activity/pages/GuidePages.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/social/PlayerHead.h"
#include "lib/Log.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIConstant.h"

void ActivityRankMenu::InitData() {
    for (const VoteSide side : {VoteSide::Left, VoteSide::Right})
        Need<Button>("Board/Tags/" + std::to_string(static_cast<int>(side))).OnClick(this, [this, side] { DoChangePage(side); });
}
void ActivityRankMenu::DoOnEntering(const Args& args) {
    UIBase::DoOnEntering(args);
    // Set before the two calls below, which both look the vote up by it.
    voteActivityID = Arg<int>(args, 1).value_or(0);
    ShowNames();
    // A missing side, or a number other than Right's, opens the left one.
    DoChangePage(Arg<int>(args, 0) == static_cast<int>(VoteSide::Right) ? VoteSide::Right : VoteSide::Left);
}

void ActivityRankMenu::ShowNames() const {
    const auto& votes = Table<ActivityLoader>().allVoteActicityDataDic;
    const auto vote = votes.find(voteActivityID);
    for (const VoteSide side : {VoteSide::Left, VoteSide::Right}) {
        const int cat = vote == votes.end() ? 0 : vote->second.GetCatID(side);
        // With no vote found, or no cat for the side, the tab keeps the text it had.
        if (cat == 0) continue;
        for (const char* look : {"/On/Text", "/Off/Text"}) Need<Text>("Board/Tags/" + std::to_string(static_cast<int>(side)) + look).SetText(Table<CatsInfoLoader>().GetBaseInfo(cat)->name);
    }
}
void ActivityRankMenu::DoChangePage(VoteSide side) {
    ShowChosen(Need("Board/Tags"), static_cast<int>(side) - 1);
    const ActivityVoteServerData* vote = Data<ActivityPlayerData>().GetVoteServerData(voteActivityID);
    const VoteRankData* ranking = vote && vote->allRankDataDic.contains(side) ? &vote->allRankDataDic.at(side) : nullptr;
    if (!ranking) Log::Warning("there is no ranking of vote " + std::to_string(voteActivityID));
    constexpr int ranked = 100;
    const int mine = ranking ? ranking->playerRank : 0;
    Need<Text>("Board/MyVoteCount").SetText(std::to_string(vote ? vote->allCharacterDic.at(side).playerCount : 0));
    // Rank 0 means unranked; 100 is shown as it is, 101 and beyond as "100+".
    Need<Text>("Board/MyRank").SetText(mine == 0 ? "暂无" : mine > ranked ? "100+" : std::to_string(mine));
    const auto players = ranking ? ranking->allPlayerDataDic : std::vector<VoteRankPlayerData>();
    Need("Board/Empty").SetActive(players.empty());
    // The callback owns a copy of the players, so it can fill rows after this method has returned.
    Need<LoopScroll>("Board/List").Show(static_cast<int>(players.size()), this, [this, players](const GameObject& row, int place) { ShowRow(row, players[place]); });
}

void ActivityRankMenu::ShowRow(const GameObject& row, const VoteRankPlayerData& player) {
    const auto open = [id = player.playerID] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_UserDetail, {static_cast<int>(id)}); };
    constexpr int medals = 3;
    // Each medal is set on or off, so that a row object that showed somebody else before keeps
    // none of theirs. Rank 2 shows Medal_2 and no number; rank 4 shows no medal and the text 4.
    for (int place = 1; place <= medals; ++place) row.Need("Medal_" + std::to_string(place)).SetActive(player.rank == place);
    row.Need<Text>("Rank").SetText(player.rank <= medals ? "" : std::to_string(player.rank));
    row.Need<Text>("UserName").SetText(player.playerName.empty() ? "无名店长" : player.playerName);
    row.Need<Text>("HotelName").SetText(player.hotelName + " 旅馆");
    row.Need<Text>("HotelLevel").SetText("旅馆等级" + std::to_string(player.hotelLevel) + "级");
    row.Need<Text>("FuncCount").SetText(std::to_string(player.voteCount));
    row.Need<PlayerHead>("Head").InitView(player.avatarIndex, player.frameIndex, open);
    row.Need<Button>("Detail").OnClick(this, open);
    ShowPlayerTitle(row.Need("Title"), player.titleIndex);
}

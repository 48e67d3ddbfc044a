/*
 * Shows the month's ranking and the player's own place. RankMenu starts the requests and gives the
 * list its length; each RankBlock then draws one entry by its index from the shared ranking in
 * RankPlayerData. Entries that have not arrived yet leave their card hidden, and onFilled redraws
 * the cells when more data is there. A like is written into the shared entry too, and the cells
 * are drawn again from it.
 */
#include "game/rank/RankMenu.h"

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "game/rank/RankLoader.h"
#include "game/rank/RankPlayerData.h"
#include "game/social/PlayerHead.h"
#include "game/social/SocialPlayerData.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

void RankMenu::InitData() {
    Need("Board/Tags/Content/Friends").SetActive(false);      // there is no ranking of friends
    // The only tab left loads the same board again.
    Need<Button>("Board/Tags/Content/Country").OnClick(this, [this] { LoadCurrBoard(); });
    Need<Button>("Board/Help").OnClick(this, [] {
        if (const CommonTip* rules = Table<RankLoader>().GetRulesDescription(RankType(RankMenuShowType::T111)))
            SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CommonTip, {*rules});
    });
}

void RankMenu::DoOnEntering(const Args&) {
    Need<LoopScroll>("Board/List").RefillCells();
    LoadCurrBoard();
}
void RankMenu::LoadCurrBoard() {
    auto& mine = Data<RankPlayerData>();
    auto& list = Need<LoopScroll>("Board/List");
    Need("Board/Help").SetActive(Table<RankLoader>().GetRulesDescription(RankType(RankMenuShowType::T111)) != nullptr);
    // The sign for waiting appears only if no entry is held from before; otherwise the old ones
    // stay on view while new ones load.
    Need("Board/Wait").SetActive(mine.ranking.DataCount() == 0);
    // More data only redraws the cells in place; the length of the list is set once the first page
    // is there.
    mine.ranking.onFilled.Set(Showing(), [&list] { list.RefreshCells(); });
    mine.ReqMyRankData({Showing(), [this](const RankRef& own) {
        // A rank of 0 or less means no known place and shows a question mark.
        Need<Text>("Board/MyRank").SetText(own.rank > 0 ? std::to_string(own.rank) : "？");
        Need<Text>("Board/MyGrade").SetText(MyStringUtil::MoneyToText(own.grade));
    }});
    mine.ranking.LoadFirstPage(Showing(), [this, &mine, &list] {
        Need("Board/Wait").SetActive(false);
        list.Refresh(mine.ranking.DataCount());
    });
}

void RankBlock::LoadPrefabWithIdx(int idx) {
    auto& ranking = Data<RankPlayerData>().ranking;
    // Tells the ranking how far the player has scrolled before the entry is read; it may still be
    // null.
    ranking.Reach(idx);
    const auto entry = ranking.GetDataAt(idx);
    GameObject& card = Need("Content");
    card.SetActive(entry != nullptr);
    if (!entry) return;
    // Keeps the id and not the entry, as the button is pressed later.
    const auto open = [id = entry->userId] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_UserDetail, {id}); };
    constexpr int medals = 3;
    // idx counts from 0 and places from 1: idx 2 shows Medal_3 and no number, idx 3 shows no medal
    // and "4".
    for (int place = 1; place <= medals; ++place) card.Need("Medal_" + std::to_string(place)).SetActive(idx + 1 == place);
    card.Need<Text>("Rank").SetText(idx < medals ? "" : std::to_string(idx + 1));
    card.Need<Text>("HotelLevel").SetText("旅馆等级" + std::to_string(entry->hotelLevel) + "级");
    card.Need<Text>("HotelName").SetText(entry->hotelName + " 旅馆");
    card.Need<Text>("UserName").SetText(entry->userName.empty() ? "无名店长" : entry->userName);
    card.Need<Text>("UserId").SetText("ID " + std::to_string(entry->userId));
    card.Need<Text>("Grade").SetText(MyStringUtil::MoneyToText(entry->grade));
    card.Need<PlayerHead>("Head").InitView(entry->avatar, entry->avatarFrame, open);
    card.Need<Button>("Detail").OnClick(this, open);
    ShowPlayerTitle(card.Need("Title"), entry->userTitle);
    SetLikeBtn(*entry);
}

void RankBlock::SetLikeBtn(const RankRef& entry) {
    Need("Content/Like").SetActive(!entry.isSendLike);
    Need("Content/Liked").SetActive(entry.isSendLike);
    for (const char* count : {"Content/Like/Count", "Content/Liked/Count"}) Need<Text>(count).SetText(std::to_string(entry.likeCount));
    // The answer may come when this cell already shows somebody else. So the entry is looked up
    // again by id, and the list is checked before it is redrawn.
    const auto liked = [list = Ref<LoopScroll>(&List()), id = entry.userId](int more) {
        const auto player = Data<RankPlayerData>().ranking.GetData_ById(id);
        if (!player) return;
        player->isSendLike = true;
        player->likeCount += more;
        if (list) list->RefreshCells();
    };
    Need<Button>("Content/Like").OnClick(this, [liked, id = entry.userId] {
        const auto* ranks = &Data<RankPlayerData>();
        // Both callbacks belong to the player data and not to this cell, so the entry is marked
        // even if the cell has gone. The first adds one to the count; the second only marks the
        // like as sent.
        Data<SocialPlayerData>().Req_SendLike(id, {ranks, [liked] { liked(1); }}, {ranks, [liked] { liked(0); }});
    });
}

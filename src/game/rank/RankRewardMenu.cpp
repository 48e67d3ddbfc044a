/*
 * Shows one settled reward of the ranking. On entering it takes the first reward that
 * RankPlayerData still holds, keeps its ranking in shown_ and fills the board by the kind of
 * reward. Either button then hands shown_ back to RankPlayerData and closes the menu. With no
 * reward held, the menu closes at once.
 */
#include "game/rank/RankRewardMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "engine/Controls.h"
#include "engine/Layout.h"
#include "game/items/menus/RewardItemGO.h"
#include "game/rank/RankPlayerData.h"
#include "ui/widgets/UITools.h"

void RankRewardMenu::InitData() {
    for (const char* button : {"Content1/Receive", "Content1/OK"})
        OnTap(button, [this] {
            Data<RankPlayerData>().AfterOpenRankRwdMenu(shown_);
            DoExit();
        });
}

void RankRewardMenu::DoOnEntering(const Args&) {
    const RankRwdData* reward = Data<RankPlayerData>().TryGetRankRwdData_UnChecked();
    if (!reward) return DoExit();
    shown_ = reward->rankType;
    constexpr const char* tips[] = {"月度“营业额”每月15日结算", "月度“营业额”已达标", "在月度“营业额”排行榜中获得"};
    const bool isNotice = reward->rwdType == RankRwdData::Notice;
    GameObject& board = Need("Content/Board");
    for (int kind = 0; kind < 3; ++kind) board.Need(std::to_string(kind)).SetActive(kind == reward->rwdType);
    // The range is tested because rwdType is a plain int: for another number the loop above leaves
    // all three parts off, and the title tip stays as it was.
    if (reward->rwdType >= 0 && reward->rwdType < 3) board.Need<Text>("TitleTip").SetText(tips[reward->rwdType]);
    board.Need<Text>("2/RankNum").SetText(std::to_string(reward->position));
    Image& title = board.Need<Image>("Title");
    CommonUtils::SetSprite(title, ResType::Lang_2, isNotice ? "RR_Congrats_2" : "RR_Congrats");
    title.SetNativeSize();
    Need("Content1").SetActive(true);
    Need("Content1/Receive").SetActive(!isNotice);
    Need("Content1/OK").SetActive(isNotice);
    GameObject& list = board.Need("RwdList");
    list.SetActive(!isNotice);
    const std::vector<GameObject*> slots = list.Children();
    for (std::size_t i = 0; i < slots.size(); ++i) {
        slots[i]->SetActive(i < reward->rwdList.size());
        if (i < reward->rwdList.size()) slots[i]->Need<RewardItemGO>().InitData(reward->rwdList[i]);
    }
    // Shrinks the row to fit but doesn't enlarge it: content that wants 800 in a list 600 wide is
    // scaled to 0.75, content that wants 400 stays at 1.
    list.SetLocalScale(std::min(1.0f, list.Size().x / Layouts::PreferredSize(list).x));  // of several months
}

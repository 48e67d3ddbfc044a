#include "game/collect/screen/GroupTipUI.h"

#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/collect/screen/NewUICollectGrid.h"
#include "ui/animation/CommonAnimation.h"

void GroupTipUI::InitData(NewUICollectGrid& grid) {
    grid_ = &grid;
    Need<Button>("Btn_Close").OnClick(this, [this] {
        GameObject& list = Need("InfoList");
        if (list.ActiveSelf()) CommonAnimation::HidePanel(list, nullptr, "DoHideScaleY");
        else CommonAnimation::ShowPanel(list, nullptr, "DoShowScaleY");
    });
}
void GroupTipUI::ResetData() {
    Object().SetActive(grid_->BoardMap().IsGroupLevel());
    oldVal = 0;
}

void GroupTipUI::UpdateData() {
    if (!Object().ActiveSelf()) return;
    const BaseCollectPlayManager& board = grid_->Board();
    const bool isBoss = grid_->BoardMap().IsBossLevel();
    const int won = board.Area(OccupationType::Player);
    const std::string goal = "/" + std::to_string(isBoss ? grid_->BoardMap().TileCount() : grid_->BoardMap().occupationNum);
    Text& number = Need<Text>("TargetTip/Num");
    if (won - oldVal > 1)                   // a whole group: it rolls
        Sequence(this).Append(Tween::Value(this, static_cast<float>(oldVal), static_cast<float>(won), 0.8f, [&number, goal](float now) { number.SetText(std::to_string(static_cast<int>(now)) + goal); }));
    else number.SetText(std::to_string(won) + goal);
    oldVal = won;
    const auto rows = Need("InfoList").Children();
    for (std::size_t group = 0; group < rows.size(); ++group) {
        const auto left = board.Tiles([group](const BaseNewTile& tile) { return tile.groupID == static_cast<int>(group) && tile.Hides(TileResultEnum::CatFoot); }).size();
        rows[group]->SetActive(left > 0);
        rows[group]->Need<Text>("Num").SetText(std::to_string(left));
        const int mine = board.Area(OccupationType::Player, static_cast<int>(group)), his = board.Area(OccupationType::BOSS, static_cast<int>(group));
        rows[group]->Need<Text>("Area").SetText(isBoss && mine + his ? std::to_string(mine) + ":" + std::to_string(his) : "");
    }
}

/*
 * Shows the number of tiles won and a row for each group. ResetData has to run for each new board:
 * it decides whether the display is on at all and sets the count back. UpdateData then reads the
 * grid's counts after changes, and against a boss leaves the rows to ShowSides.
 */
#include "game/collect/screen/GroupTipUI.h"

#include <algorithm>
#include <numeric>

#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/collect/screen/NewUICollectGrid.h"
#include "ui/animation/CommonAnimation.h"

namespace {
constexpr std::size_t most = 6;
std::string RowOf(std::size_t group) { return "InfoList/Group_" + std::to_string(group + 1); }
// Moving each row to the end makes the order of the calls the order on the screen, so callers go
// through the groups in the order they want to see.
void ShowRow(GameObject& row, bool isShown, int number) {
    row.SetAsLastSibling();
    row.SetActive(isShown);
    row.Need<Text>("Num").SetText(std::to_string(number));
}
}  // namespace

void GroupTipUI::InitData(NewUICollectGrid& grid) {
    grid_ = &grid;
    Need<Button>("Btn_Close").OnClick(this, [this] {
        GameObject& list = Need("InfoList");
        if (list.ActiveSelf()) CommonAnimation::HidePanel(list, nullptr, "DoHideScaleY");
        else CommonAnimation::ShowPanel(list, nullptr, "DoShowScaleY");
    });
}
void GroupTipUI::ResetData() {
    const bool isOn = grid_->BoardMap().IsGroupLevel();
    Object().SetActive(isOn);
    // The opponent's rows belong to the grid, not to this object, so they have to be switched
    // separately.
    grid_->Need("Stage/Rules/BossTip/Groups").SetActive(isOn && grid_->BoardMap().IsBossLevel());
    oldVal = 0;
}

void GroupTipUI::UpdateData() {
    if (!Object().ActiveSelf()) return;
    const BoardCounts& counts = grid_->Counts();
    const bool isBoss = grid_->BoardMap().IsBossLevel();
    const int won = counts.mine;
    const std::string goal = isBoss ? "" : "/" + std::to_string(grid_->BoardMap().occupationNum);  // against an opponent only the other's number counts
    Text& number = Need<Text>("TargetTip/Num");
    // From 4 to 9 the number rolls for 0.8 seconds; from 4 to 5 it changes at once.
    if (won - oldVal > 1)                   // a whole group: it rolls
        Sequence(this).Append(Tween::Value(this, static_cast<float>(oldVal), static_cast<float>(won), 0.8f, [&number, goal](float now) { number.SetText(std::to_string(static_cast<int>(now)) + goal); }));
    else number.SetText(std::to_string(won) + goal);
    // Stored right away, not when the roll ends, so the next update compares with the real count.
    oldVal = won;
    if (isBoss) return ShowSides();
    for (std::size_t group = 0; group < most; ++group) {
        const int hidden = group < counts.groups.size() ? counts.groups[group].hidden : 0;
        ShowRow(Need(RowOf(group)), hidden > 0, hidden);
    }
}

// The larger ones first. While nobody holds a tile of a group, it stands on neither side.
void GroupTipUI::ShowSides() const {
    const auto& groups = grid_->Counts().groups;
    std::vector<std::size_t> order(groups.size());
    std::iota(order.begin(), order.end(), 0);
    // Equal groups keep their board order. With mine and boss at 2:0, 1:5 and 3:3 the order
    // becomes second, third, first.
    std::ranges::sort(order, [&](std::size_t a, std::size_t b) {
        const int ofA = std::max(groups[a].mine, groups[a].boss), ofB = std::max(groups[b].mine, groups[b].boss);
        return ofA != ofB ? ofA > ofB : a < b;
    });
    // Places without a group are added too, so that rows left from a board with more groups get
    // hidden.
    for (std::size_t group = groups.size(); group < most; ++group) order.push_back(group);
    for (const std::size_t group : order) {
        const auto [hidden, mine, boss] = group < groups.size() ? groups[group] : BoardCounts::Group();
        // A tie such as 3:3 goes to the player's side. The opponent's row needs a real lead, so a
        // group never shows on both.
        ShowRow(Need(RowOf(group)), mine > 0 && mine >= boss, mine);
        ShowRow(grid_->Need("Stage/Rules/BossTip/Groups/" + RowOf(group)), boss > mine, boss);
    }
}

/*
 * Runs a board game in which closed tiles are opened, at one power each, until every cat foot is
 * found. NewGame takes its settings from the sliders, sizes the map and calls NewLevel, which
 * draws the board and hides the feet. ClickTile opens tiles, and when no foot is left DoWinAni
 * plays and leads to the next NewLevel. Power and totals go on from level to level and start over
 * in NewGame. The animations belong to game_, so that a new game can drop them.
 */
#include "game/minigame/SingleGameMenu.h"

#include <algorithm>
#include <numeric>
#include <set>

#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Layout.h"
#include "engine/Random.h"
#include "engine/Tween.h"

namespace {
constexpr const char* captions[] = {"地图行数：", "地图列数：", "地图线索数：", "移除格子最小数：", "移除格子最大数：", "初始体力："};
constexpr float side = 60, edge = 12;

// Tells whether each tile can be reached from the first by steps to the side, up or down. The
// board must not be empty, as front() is read.
bool IsWhole(const std::vector<int>& board, int columns) {
    std::set<int> unseen(board.begin(), board.end());
    std::vector<int> next{board.front()};
    unseen.erase(board.front());
    while (!next.empty()) {
        const int tile = next.back(), x = tile % columns;
        next.pop_back();
        // The side steps check the border, because numbers run on across rows: with 3 columns, 2
        // and 3 follow each other but don't touch. Up and down need no check, as numbers outside
        // the board aren't in `unseen`.
        for (const int neighbour : {x > 0 ? tile - 1 : -1, x < columns - 1 ? tile + 1 : -1, tile - columns, tile + columns})
            if (unseen.erase(neighbour)) next.push_back(neighbour);
    }
    return unseen.empty();
}
}  // namespace

// Tiles are numbered row by row from 0. Takes out up to `holes` of them at random while the rest
// stays in one piece; when no tile can go any more, or two are left, there are fewer holes than
// asked for.
std::vector<int> SingleGameMenu::Board(int rows, int columns, int holes) {
    constexpr std::size_t fewest = 2;
    std::vector<int> board(static_cast<std::size_t>(rows * columns));
    std::iota(board.begin(), board.end(), 0);
    for (std::vector<int> candidates = board; holes > 0 && !candidates.empty() && board.size() > fewest;) {
        const auto drawn = candidates.begin() + Random::Range(0, static_cast<int>(candidates.size()));
        std::vector<int> without = board;
        std::erase(without, *drawn);
        candidates.erase(drawn);
        // The refused tile is already out of the candidates, so it isn't drawn again and the loop
        // must end. In a row of 0, 1, 2, taking 1 would part the others and is refused, while
        // taking 0 leaves 1 and 2.
        if (!IsWhole(without, columns)) continue;
        // After a success all remaining tiles may be tried again, those refused earlier too.
        board = candidates = without;
        --holes;
    }
    return board;
}

void SingleGameMenu::InitData() {
    for (std::size_t i = 0; i < std::size(captions); ++i) Need<Slider>("Demo/DemoVal/Slider_" + std::to_string(i)).onChange.Set(this, [this](float) { UpdateDemoTipInfo(); });
    Need<Button>("NewGameBtn").OnClick(this, [this] { NewGame(); });
    Need<Button>("AddPhysicalBtn").OnClick(this, [this] {
        curPhysicalPower += 10;
        UpdateTipInfo();
    });
    const auto tiles = Need("Map/TileList").Children();
    for (std::size_t i = 0; i < tiles.size(); ++i) tiles[i]->Need<Button>("BackBG").OnClick(this, [this, i] { ClickTile(static_cast<int>(i)); });
}
void SingleGameMenu::DoOnEntering(const Args&) { NewGame(); }

void SingleGameMenu::UpdateDemoTipInfo() {
    // The order has to follow the captions and the slider numbers, as one index serves all three.
    int* settings[] = {&mapRow, &mapCol, &curLevelCatFootNum, &minRandomRemoveTileCount, &maxRandomRemoveTileCount, &maxPhysicalPower};
    for (std::size_t i = 0; i < std::size(captions); ++i) {
        const int value = static_cast<int>(Need<Slider>("Demo/DemoVal/Slider_" + std::to_string(i)).Value());
        Need<Text>("Demo/DemoVal/Tip_" + std::to_string(i)).SetText(captions[i] + std::to_string(value));
        *settings[i] = value;
    }
}
void SingleGameMenu::NewGame() {
    // Otherwise the win animation of the old game could still end in a NewLevel here.
    game_.Renew();
    UpdateDemoTipInfo();
    curPhysicalPower = maxPhysicalPower;
    // Copies, because the sliders change mapRow and mapCol at any time while tiles_ and the board
    // on show keep their size.
    rows_ = mapRow;
    columns_ = mapCol;
    tiles_.assign(static_cast<std::size_t>(rows_ * columns_), {});
    GameObject& list = Need("Map/TileList");
    for (int i = 0; i < list.ChildCount(); ++i) list.Child(i).SetActive(i < rows_ * columns_);
    const Vec2 size{static_cast<float>(columns_) * side, static_cast<float>(rows_) * side};
    // Four rows of five tiles make a list of 300 by 240 and a map of 324 by 264, with the edge on
    // both sides.
    Need("Map").SetSizeDelta(size + Vec2{edge, edge} * 2);
    list.SetSizeDelta(size);
    curLevelNum = collectCatFootNum = 0;
    NewLevel();
}

void SingleGameMenu::NewLevel() {
    curLevelUseStep = 0;
    isOnAnim_Win = false;
    // The upper end is left out, hence + 1: 3 and 5 give 3, 4 or 5 holes. A maximum below the
    // minimum is raised to it, so 6 and 4 give 6.
    std::vector<int> board = Board(rows_, columns_, Random::Range(minRandomRemoveTileCount, std::max(minRandomRemoveTileCount, maxRandomRemoveTileCount) + 1));
    // Holes keep this fresh state; tiles on the board are marked closed below.
    std::ranges::fill(tiles_, Tile());
    for (std::size_t i = 0; i < tiles_.size(); ++i)
        for (const char* part : {"Bottom", "Result", "BackBG"}) Node(static_cast<int>(i)).Need(part).SetActive(false);
    for (const int tile : board) {
        tiles_[tile].isOpen = false;
        Node(tile).Need("Bottom").SetActive(true);
        Node(tile).Need("BackBG").SetActive(true);
        // DoOpenAni has shrunk the covers of opened tiles to no width.
        Node(tile).Need("BackBG").SetLocalScale(1);
        Node(tile).Need<Image>("BackBG").SetSprite(Pictures::Find("minigame/tile_" + std::to_string(Random::Range(0, 3))));
    }
    // No more feet than tiles, and each drawn tile leaves the list, so no tile gets two.
    for (int clues = std::min(curLevelCatFootNum, static_cast<int>(board.size())); clues > 0; --clues) {
        const auto drawn = board.begin() + Random::Range(0, static_cast<int>(board.size()));
        tiles_[*drawn].result = SingleGameTileResultEnum::CatFoot;
        board.erase(drawn);
    }
    Need("WinNode").SetActive(false);
    UpdateTipInfo();
}

int SingleGameMenu::GetLeftCatFootNum() const {
    return static_cast<int>(std::ranges::count_if(tiles_, [](const Tile& tile) { return !tile.isOpen && tile.result == SingleGameTileResultEnum::CatFoot; }));
}
void SingleGameMenu::ClickTile(int tile) {
    Tile& clicked = tiles_.at(tile);
    if (isOnAnim_Win || clicked.isOpen || curPhysicalPower <= 0) return;
    clicked.isOpen = true;
    --curPhysicalPower;
    ++curLevelUseStep;
    UpdateTipInfo();
    DoOpenAni(tile);
    // Checked after the power is spent, so the last point can still win. With no feet set, the
    // first tap wins.
    if (GetLeftCatFootNum() == 0) DoWinAni();
}
void SingleGameMenu::DoOpenAni(int tile) {
    GameObject& result = Node(tile).Need("Result");
    Sequence turn(game_);
    turn.Append(Tween::ScaleX(Node(tile).Need("BackBG"), 0, 0.3f));
    if (tiles_[tile].result == SingleGameTileResultEnum::None) return;
    // The picture starts with no width and opens in 0.2 seconds, once the cover has closed in 0.3,
    // so the tile seems to turn over. An empty tile just loses its cover.
    result.SetLocalScale(Vec2{0, 1});
    turn.AppendCall([&result] { result.SetActive(true); }).Append(Tween::ScaleX(result, 1, 0.2f));
}
void SingleGameMenu::DoWinAni() {
    // Holds off further taps until NewLevel clears it, so a level can't be won twice.
    isOnAnim_Win = true;
    Need("WinNode").SetActive(true);
    auto& cat = Need<SkeletonGraphic>("WinNode/Ani");
    cat.Play(0, "Success", false);
    Sequence(game_).Wait(cat.Length("Success")).AppendCall([this] {
        collectCatFootNum += curLevelCatFootNum;
        ++curLevelNum;
        NewLevel();
    });
}

void SingleGameMenu::UpdateTipInfo() {
    const auto line = [](const char* name, int value) { return name + std::to_string(value) + "\n"; };
    Need<Text>("Demo/Tip/Text").SetText(line("当前关卡:", curLevelNum) + "体力:" + std::to_string(curPhysicalPower) + "/" + std::to_string(maxPhysicalPower) + "\n" +
                                        line("当前关卡已用步数:", curLevelUseStep) + line("剩余目标点数:", GetLeftCatFootNum()) + line("已收集目标点数:", collectCatFootNum));
}

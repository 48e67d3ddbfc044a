/*
 * Edits the boards of one map as text and lets the automatic player try them. Load keeps the
 * parsed JSON in map_ and makes an EditorMapItem of each board; the tools change the shown item or
 * a test setting and call Show, which draws everything anew. Edits live in mapItemList until Test
 * or SaveFile writes them into a copy of map_, so map_ stays as it was read. shown_ tells which
 * board is drawn, edited and tested, and a Load must have succeeded before the tools are used.
 */
#include "game/collect/map/EditorMapManager.h"

#include <algorithm>
#include <cctype>

#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Template.h"
#include "game/collect/board/BaseCollectPlayManager.h"
#include "game/collect/board/CollectAiTestInitSetting.h"
#include "game/collect/board/PlayerAI.h"
#include "game/collect/map/ItemImgGizmos.h"
#include "lib/Log.h"

EditorMapItem::EditorMapItem(const Json& board) : rows(MyJsonUtils::ReadStringList(board, "map")), trainUpdateStep(MyJsonUtils::readInt(board["train"], "every", 3)) {
    std::size_t width = 0;
    for (const std::string& row : rows) width = std::max(width, row.size());
    // Show and At index every row by the same width, so short rows are filled up with blanks: ".."
    // beside "..." becomes ".. ".
    for (std::string& row : rows) row.resize(width, ' ');
}
// The letters run from a without gaps, so their count is also the offset of the next one to lay.
// ToggleTrain keeps it that way.
int EditorMapItem::TrainLength() const {
    int length = 0;
    for (const std::string& row : rows) length += static_cast<int>(std::ranges::count_if(row, [](char cell) { return std::isalpha(cell) != 0; }));
    return length;
}
void EditorMapItem::ToggleTile(int column, int row) {
    // A cell of the track first gives up its letter, which closes the gap behind it and leaves a
    // dot; the next line then makes that dot a blank. One tap so takes away both track and tile.
    if (std::isalpha(At(column, row))) ToggleTrain(column, row);
    At(column, row) = At(column, row) == ' ' ? '.' : ' ';
}
void EditorMapItem::ToggleTrain(int column, int row) {
    char& cell = At(column, row);
    const char old = cell;
    // With a, b and c laid, the length is 3 and the new cell becomes d. A blank cell is taken too
    // and so becomes a tile with track on it.
    if (!std::isalpha(old)) return void(cell = static_cast<char>('a' + TrainLength()));
    cell = '.';
    // Later letters move up by one: taking b out of a, b, c, d turns c into b and d into c.
    for (std::string& line : rows)
        for (char& other : line)
            if (std::isalpha(other) && other > old) --other;
}
void EditorMapItem::DoReset() {
    // Blanks become tiles too and the track goes, while the board's size and trainUpdateStep stay.
    for (std::string& row : rows) std::ranges::fill(row, '.');
}
void EditorMapItem::DoSave(Json& board) const {
    Json text = Json::array();
    // Only the map and the train are written, so the board's other fields keep what the file had.
    // A board without track loses its train entry altogether.
    for (const std::string& row : rows) text.push(row);
    board.set("map", text);
    if (TrainLength() > 0) board.set("train", Json::object({{"every", trainUpdateStep}}));
    else board.erase("train");
}

void EditorMapManager::InitData() {
    OnTap("Tools/Next", [this] {
        // The remainder leads from the last board back to the first; it can't divide by 0, since
        // Load refuses a map without boards.
        shown_ = (shown_ + 1) % mapItemList.size();
        Show();
    });
    OnTap("Tools/Train", [this] {
        isTrain_ = !isTrain_;
        Show();
    });
    OnTap("Tools/Reset", [this] {
        mapItemList[shown_].DoReset();
        Show();
    });
    OnTap("Tools/Template", [this] { UseTemplate(); });
    OnTap("Tools/Save", [this] { SaveFile(); });
    Need<InputField>("Map").onSubmit.Add(this, [this](const std::string& name) {
        // Submitting the name that is already open loads nothing, so the edits survive. After a
        // failed Load the Show below puts the old name back into the field.
        if (name != name_ && !Load(name)) SceneManager::ShowCommonLineTip("没有这张地图：" + name);
        Show();
    });
    Need<InputField>("Steps").onSubmit.Add(this, [this](const std::string& steps) {
        // Text that is no number gives 0, which is raised to 1.
        mapItemList[shown_].trainUpdateStep = std::max(1, std::atoi(steps.c_str()));
        Show();
    });
    OnTap("Test/AI", [this] {
        CollectAiTestInitSetting& setting = CollectAiTestInitSetting::Instance();
        // Runs 1, 2, 3, 4 and back to 1, as 4 % 4 + 1 = 1. The ghost's level below also has a 0: 4
        // is followed by (4 + 1) % 5 = 0.
        setting.AILevel = setting.AILevel % 4 + 1;
        setting.SaveData();
        Show();
    });
    OnTap("Test/Ghost", [this] {
        CollectAiTestInitSetting& setting = CollectAiTestInitSetting::Instance();
        setting.GhostAILevel = (setting.GhostAILevel + 1) % 5;
        setting.SaveData();
        Show();
    });
    OnTap("Test/Play", [this] { Test(); });
}
void EditorMapManager::DoOnEntering(const Args& args) {
    // Show needs a board to draw, so the menu closes when the map can't be loaded.
    if (!Load(Arg<std::string>(args, 0).value_or("Main/1_13"))) return DoExit();
    Show();
}
bool EditorMapManager::Load(const std::string& name) {
    const Json map = Json::parse(Files::ReadContent("levels/" + name + ".json").value_or("{}"));
    // A file that isn't there is read as {} and ends here too. No field has been changed yet, so
    // the map that was open stays whole.
    if (map["boards"].size() == 0) return false;
    name_ = name;
    map_ = map;
    mapItemList.clear();
    for (const Json& board : map_["boards"]) mapItemList.emplace_back(board);
    shown_ = 0;
    return true;
}

void EditorMapManager::Show() {
    Need<InputField>("Map").SetSilently(name_);
    Need<InputField>("Steps").SetSilently(std::to_string(mapItemList[shown_].trainUpdateStep));
    Need<Text>("Title").SetText(std::to_string(shown_ + 1) + "/" + std::to_string(mapItemList.size()));
    Need("Tools/Train/On").SetActive(isTrain_);
    Need<Text>("Test/AI/Text").SetText(CollectAiTestInitSetting::Instance().GetAIDes());
    Need<Text>("Test/Ghost/Text").SetText(CollectAiTestInitSetting::Instance().GetGhostAIDes());
    // A result counts for the board as it was tested, so any redraw clears it.
    Need<Text>("Test/Result").SetText("");
    EditorMapItem& board = mapItemList[shown_];
    GameObject& list = Need("ItemList");
    for (GameObject* old : list.Children()) old->DestroyNow();
    constexpr float size = 74;
    const int height = static_cast<int>(board.rows.size()), width = static_cast<int>(board.rows.front().size());
    constexpr float rowsThatFit = 5;
    // Five rows fit at full size; eight shrink the list to 5 / 8 = 0.625. Smaller boards aren't
    // enlarged.
    list.SetLocalScale(std::min(1.0f, rowsThatFit / static_cast<float>(height)));
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column) {
            const char cell = board.rows[row][column];
            GameObject& tile = *Templates::Instantiate("Mines/EditorTile", &list);
            // Centres the board on the list: of 5 columns the first lies at 74 * (0 - 2) = -148
            // and the last at 148. The rows count downwards while y grows upwards, hence the
            // turned sign.
            tile.SetAnchoredPosition({size * (static_cast<float>(column) - static_cast<float>(width - 1) / 2), size * (static_cast<float>(height - 1) / 2 - static_cast<float>(row))});
            tile.Need("Tile").SetActive(cell != ' ');
            // Letter a is drawn as 0, b as 1; -1 leaves the cell without a number.
            tile.Add<ItemImgGizmos>().DrawCount(std::isalpha(cell) ? cell - 'a' : -1);
            // The tap keeps a reference into mapItemList. Whoever refills that list must call Show
            // before the next tap, as the name field does, so that these tiles are gone.
            tile.Need<Button>().OnClick(this, [this, &board, column, row] {
                if (isTrain_) board.ToggleTrain(column, row);
                else board.ToggleTile(column, row);
                Show();
            });
        }
}

void EditorMapManager::UseTemplate() {
    const Json templates = Json::parse(Files::ReadContent("levels/Templates.json").value_or("{}"));
    const auto& boards = templates["boards"].items();
    if (boards.empty()) return;
    // Takes only the rows; the board's own trainUpdateStep stays. The remainder goes round: with 3
    // templates the fourth tap brings the first again.
    mapItemList[shown_].rows = EditorMapItem(boards[nextTemplate_++ % boards.size()]).rows;
    Show();
}

void EditorMapManager::Test() {
    const CollectAiTestInitSetting& setting = CollectAiTestInitSetting::Instance();
    Json map = map_;
    // The board takes the same way through JSON as a saved one, so unsaved edits are tested as
    // they would be read.
    mapItemList[shown_].DoSave(map.at("boards").items()[shown_]);
    const CollectMapOnceLevelData board = CollectMapData::Read(map).mapDataList.at(shown_);
    int wins = 0;
    for (int game = 0; game < setting.testCount; ++game) {
        // Each game gets a fresh run and an emptied recording, so that none begins with what the
        // one before left.
        CollectLevelRun run;
        CGRecodingManager::Instance().ReInit();
        const auto play = BaseCollectPlayManager::Create(board, run);
        play->InitData();
        // Even games pass false and odd ones true, so an even number of games is split in halves.
        play->Begin(game % 2 == 1);
        wins += PlayerAI::Play(*play, setting.AILevel, setting.GhostAILevel);
    }
    Need<Text>("Test/Result").SetText(std::to_string(setting.testCount) + " 局赢了 " + std::to_string(wins) + " 局");
}

void EditorMapManager::SaveFile() {
    Json map = map_;
    for (std::size_t i = 0; i < mapItemList.size(); ++i) mapItemList[i].DoSave(map.at("boards").items()[i]);
    try {
        // A trial read of the whole map: if it throws, its message is shown and nothing is
        // written.
        CollectMapData::Read(map);
    } catch (const std::exception& error) {              // nobody could play that
        return SceneManager::ShowCommonLineTip(error.what());
    }
    std::string file = name_;
    // A slash would mean a folder, so "Main/1_13" is saved as level_Main_1_13.json.
    std::ranges::replace(file, '/', '_');
    Files::Write(Files::Persistent() + "level_" + file + ".json", map.dump());
    SceneManager::ShowCommonLineTip("已保存 level_" + file + ".json");
}

/*
 * Fills one panel with two sides, a book of rule pages and a list of goals. InitData has to come
 * first, since the rest works through grid_. DoShow picks from the fixed table the pages that hold
 * on some board of the level, chooses the one to open, rebuilds the goals and shows the panel;
 * Turn draws whichever page currentIndex points at. ShowUnread compares the current board with the
 * saved marks, saves the new ones and opens the panel locked. The lock is doTiping, which
 * WaitToRead lifts after its countdown.
 */
#include "game/collect/screen/CollectGameTipMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/collect/screen/NewUICollectGrid.h"
#include "game/items/ItemPictures.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/animation/CommonAnimation.h"

namespace {
constexpr const char* readTips = "SaveLocalReadTipKey";
struct Page {
    LevelRule rule;
    int number;                             // its picture; one less is its mark in what the player has read
    const char *title, *text;
    bool isContest = false;                 // of a board on which an opponent wants the groups, too: in place of the pages on either
};
// In the order of the book.
constexpr Page pages[] = {
    {LevelRule::Train, 12, "小火车", "每隔几步，小火车就沿着轨道往前开一格。格子和底下藏的东西，都跟着一起走。"},
    {LevelRule::Group, 11, "地盘", "找到一块地盘里的最后一个目标，整块地盘就归你。占够格子，就赢了。"},
    {LevelRule::Seesaw, 10, "跷跷板", "泡在水里的一半点不动。干的那边走满步数，跷跷板就会翻过来。"},
    {LevelRule::Mummy, 9, "木乃伊", "它沿着箭头一直走，撞墙才回头。走过的空格子，会重新盖上。"},
    {LevelRule::Boss, 8, "抢地盘", "你一步，它一步。找到一块地盘里的最后一个目标，整块地盘就归谁。谁占的格子多，谁就赢。", true},
    {LevelRule::Boss, 8, "对手猫", "你一步，它一步。谁找到的目标多，谁就赢；一样多，算它赢。"},
    {LevelRule::Ghost, 7, "幽灵", "有幽灵记号的格子，可能真的藏着幽灵。点到一只，就少一颗心。"},
    {LevelRule::Swap, 6, "换位", "每隔几步，盖着的格子会两两交换位置。看好你盯上的那一块！"},
    {LevelRule::Mouse, 5, "老鼠", "这次要找的是老鼠。每隔几步，它们会跑到旁边盖着的格子里去。"},
    {LevelRule::Wind, 4, "大风", "每隔几步刮一阵风，最早翻开的空格子又被盖上，提示也会吹走。"},
    {LevelRule::Monster, 3, "小怪兽", "它蹲着的格子点不开。角上的箭头，画的是它会往哪边跳。"},
    {LevelRule::Ball, 2, "气球", "先点破气球，再点开格子。厚一点的气球要多点几下。"},
    {LevelRule::Count, 1, "找脚印", "点开格子，找到所有脚印。箭头数字告诉你：这条线上还藏着几个。"}};

// Picks between the pages that exclude each other. On a board with both Group and Boss, only the
// Boss page marked isContest passes: the plain Boss page and the Group page carry false where true
// is wanted. On a board with Boss alone it is the other way round. Other rules, such as Seesaw,
// compare false with false and depend on Has alone.
bool IsOn(const CollectMapOnceLevelData& board, const Page& page) {
    // Holds on every board, so the book has at least one page as long as the level has a board.
    // Turn relies on that.
    if (page.rule == LevelRule::Count) return true;
    const bool isContest = CollectMapData::Has(board, LevelRule::Group) && CollectMapData::Has(board, LevelRule::Boss);
    const bool isOfContest = page.rule == LevelRule::Group || page.rule == LevelRule::Boss;
    return CollectMapData::Has(board, page.rule) && page.isContest == (isContest && isOfContest);
}

// Nothing stored yet gives an empty list, so each rule counts as unread.
std::vector<int> Read() {
    const auto stored = PlayerPrefabsUtil::GetPlayerDataJsonObject(readTips);
    return stored ? MyJsonUtils::ReadIntList(*stored, "valList") : std::vector<int>();
}
}  // namespace

void CollectGameTipMenu::InitData(NewUICollectGrid& grid) {
    grid_ = &grid;
    Need<Button>("BlackBG").OnClick(this, [this] {
        // Taps beside the panel do nothing while the countdown runs.
        if (!doTiping) CommonAnimation::HidePanel(Object(), nullptr, "DoHideFade");
    });
    Need<Button>("Content/Btn_0").OnClick(this, [this] { ShowRules(true); });
    Need<Button>("Content/Btn_1").OnClick(this, [this] { ShowRules(false); });
    Need<Button>("Content/TipContent/LeftBtn").OnClick(this, [this] { Turn(-1); });
    Need<Button>("Content/TipContent/RightBtn").OnClick(this, [this] { Turn(1); });
    Object().SetActive(false);
}

void CollectGameTipMenu::DoShow(int rule) {
    showImgList.clear();
    currentIndex = 0;
    for (int i = 0; i < static_cast<int>(std::size(pages)); ++i) {
        // Looks at all boards of the level, so the book also tells of rules that come on a later
        // one.
        if (std::ranges::none_of(grid_->Map().mapDataList, [&](const auto& board) { return IsOn(board, pages[i]); })) continue;
        // The size before the push is the place this page is about to get. With Train, Wind and
        // Count in the level the list becomes 0, 9, 12, and asking for Wind opens place 1. The
        // current board is checked too because two pages share the Boss rule, and a level may list
        // both. If nothing matches, the first page opens.
        if (static_cast<int>(pages[i].rule) == rule && IsOn(grid_->BoardMap(), pages[i])) currentIndex = static_cast<int>(showImgList.size());
        showImgList.push_back(i);
    }
    SetGoals();
    ShowRules(rule >= 0);
    Need("Tip_1").SetActive(doTiping);
    Need("Tip_2").SetActive(!doTiping);
    CommonAnimation::ShowPanel(Object(), nullptr, "DoShowFade");
}

// Marks all unread pages of the board at once, though the panel opens at the first of them in book
// order. The lesson and the first main level never open it.
bool CollectGameTipMenu::ShowUnread() {
    const CollectGameLevel first(CollectType::Main, 1, 1);
    if (grid_->Run().isTutorial || CollectGamePlayerData::chooseCollectGameLevel == first) return false;
    std::vector<int> read = Read();
    int unread = -1;
    for (const Page& page : pages) {
        // Marks go by picture, not by rule: both Boss pages have number 8, hence mark 7, so having
        // read one counts for the other. The Count page is never treated as news.
        if (page.rule == LevelRule::Count || !IsOn(grid_->BoardMap(), page) || std::ranges::find(read, page.number - 1) != read.end()) continue;
        if (unread < 0) unread = static_cast<int>(page.rule);
        read.push_back(page.number - 1);
    }
    if (unread < 0) return false;
    Json list = Json::array();
    for (const int tip : read) list.push(tip);
    // The list still holds the old marks, so writing it whole loses none. It is saved before the
    // panel opens, so leaving during the countdown doesn't bring the pages back.
    PlayerPrefabsUtil::SavePlayerData(readTips, Json::object({{"valList", list}}).dump());
    // Must be set before DoShow, which chooses between the two tips by it.
    doTiping = true;
    DoShow(unread);
    Routines::Start(grid_->Showing(), WaitToRead());
    return true;
}
// Shows 3, 2 and 1 for a second each, then unlocks the panel and swaps the countdown for the other
// tip.
Routine CollectGameTipMenu::WaitToRead() {
    for (int left = 3; left > 0; --left) {
        Need<Text>("Tip_1").SetText("请阅读玩法说明，" + std::to_string(left) + "秒后可关闭");
        co_await Seconds(1);
    }
    doTiping = false;
    Need("Tip_1").SetActive(false);
    Need("Tip_2").SetActive(true);
}

void CollectGameTipMenu::ShowRules(bool shown) {
    // Switching to the goals is refused during the countdown; otherwise the player could get round
    // the reading.
    if (doTiping && !shown) return;
    Need("Content/TipContent").SetActive(shown);
    Need("Content/GoalContent").SetActive(!shown);
    Need("Content/Btn_0/On").SetActive(shown);
    Need("Content/Btn_1/On").SetActive(!shown);
    // A step of zero redraws the page and its arrows without moving.
    Turn(0);
}
void CollectGameTipMenu::Turn(int by) {
    // Stops at both ends instead of wrapping round. The list must not be empty, or the upper bound
    // would fall below the lower one.
    currentIndex = std::clamp(currentIndex + by, 0, static_cast<int>(showImgList.size()) - 1);
    // Two steps: currentIndex is a place in showImgList, and the entry there is a place in pages.
    const Page& page = pages[showImgList[currentIndex]];
    GameObject& book = Need("Content/TipContent");
    book.Need<Image>("Picture").SetSprite(Pictures::Find("BMTS/" + std::to_string(page.number)));
    book.Need<Text>("Title").SetText(page.title);
    // The page's own text speaks of the earliest opened tiles. It is replaced only if no board of
    // the level has openOneFilp set; a single such board keeps it.
    const bool blowsAll = page.rule == LevelRule::Wind && std::ranges::none_of(grid_->Map().mapDataList, [](const auto& board) { return board.filp && board.filp->openOneFilp; });
    book.Need<Text>("Text").SetText(blowsAll ? "每隔几步刮一阵风，翻开的空格子和提示全都又被盖上。" : page.text);
    book.Need("LeftBtn").SetActive(currentIndex > 0);
    book.Need("RightBtn").SetActive(currentIndex + 1 < static_cast<int>(showImgList.size()));
    book.Need<Text>("Page").SetText(std::to_string(currentIndex + 1) + "/" + std::to_string(showImgList.size()));
}

void CollectGameTipMenu::SetGoals() {
    const CollectGameLevel& level = CollectGamePlayerData::chooseCollectGameLevel;
    const auto& tables = Table<CollectGameLoader>();
    GameObject& goals = Need("Content/GoalContent");
    goals.Need<Text>("Goal_0/Text").SetText(grid_->Map().Has(LevelRule::Boss) ? "赢过对手猫" : "通过本关");
    const bool isActivity = grid_->Run().menuType == CollectGameMenuType::LevelActivity;  // it goes on and on
    goals.Need("Goal_0/Star").SetActive(!isActivity && CollectGameLoader::CheckLevelPass(level));
    // An activity gets -1, which hides the second goal. Otherwise 0 shows it without a star and 1
    // with one.
    const int cat = isActivity ? -1 : tables.CheckGetCat(level);
    goals.Need("Goal_1").SetActive(cat >= 0);
    goals.Need("Goal_1/Star").SetActive(cat == 1);
    GameObject& list = goals.Need("ItemList");
    // The list is built anew each time the panel opens, so the cells of the last time have to go
    // first.
    for (GameObject* old : list.Children()) old->DestroyNow();
    // What has not been found yet still gets a cell, but a faint one without a number.
    const auto add = [&](SpritePtr icon, int found) -> GameObject& {
        GameObject& cell = *Templates::Instantiate("Collect/GoalReward", &list);
        cell.Need<Image>("Icon").SetSprite(std::move(icon));
        cell.Need<Image>("Icon").color = found ? Color{1, 1, 1, 1} : Color{1, 1, 1, 0.45f};
        cell.Need<Text>("Num").SetText(found ? std::to_string(found) : "");
        return cell;
    };
    CollectLevelRun& run = grid_->Run();
    for (const auto& [itemID, most] : run.AllRewardList()) {
        const int* found = run.CumulateCollectMaterial.Find(itemID);
        // Gold is counted with the money, not with the materials. An item without an entry there
        // counts as 0.
        const int count = itemID == Const::GoldId ? run.CumulateCollectMoney.GetAmountOfType(CurrencyKind::Gold) : found ? *found : 0;
        // The capture makes a copy of the ID, because the loop's reference is gone by the time the
        // player taps.
        add(ItemPictures::GetAdvBonusSpriteById(itemID), count).Need<Button>().OnClick(this, [itemID = itemID] { RewardItem(RewardType::Item, itemID, 1).OnClick(); });
    }
    const auto hasChest = [](const BaseNewTile& tile) { return tile.Result() == TileResultEnum::Chest; };
    // A chest gets a cell once one has been found or while one lies on the current board; with
    // none found yet the cell is faint.
    if (run.FoundSecretInMap || !grid_->Board().Tiles(hasChest).empty()) add(Pictures::Find("MiniGameBasic/icon_1"), run.FoundSecretInMap);
}

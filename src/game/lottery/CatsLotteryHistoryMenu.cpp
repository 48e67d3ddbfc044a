/*
 * Lists the past draws of one kind of theme, page by page, from the history that
 * CatsLotteryPlayerData holds. Entering clears the old rows and asks for the first page; the two
 * buttons ask for the neighbour of currPage. Each request ends in ShowPage, which reads the page
 * and the total back from the player data and fills the rows already standing in the list.
 */
#include "game/lottery/CatsLotteryHistoryMenu.h"

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/ItemPictures.h"
#include "game/lottery/CatsLotteryPlayerData.h"
#include "ui/widgets/UITools.h"

namespace {

std::string TimeOf(std::int64_t time) {            // 5月9日 下午 2点5分
    const GameDate date = DateUtils::UnixToDataTime(time);
    // Twelve-hour clock: hour 0 gives 12 with 上午, 12 gives 12 with 下午, and 14 gives 2 with 下午.
    const int hour = date.hour % 12 == 0 ? 12 : date.hour % 12;
    return std::to_string(date.month) + "月" + std::to_string(date.day) + "日 " + (date.hour < 12 ? "上午" : "下午") + " " + std::to_string(hour) + "点" + std::to_string(date.minute) + "分";
}
void ShowDrawn(const GameObject& row, const CatLotteryHistoryNodeRef& drawn) {
    // A cat the table doesn't know still gets its row: no face, a general name, and neither rank
    // nor rarity.
    const auto* cat = Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(drawn._catId);
    row.Need<Image>("Head").SetSprite(cat ? ItemPictures::GetCatFaceByCatId(std::to_string(drawn._catId)) : nullptr);
    row.Need<Text>("Name").SetText(cat ? cat->name : "新朋友");
    row.Need("Rank").SetActive(cat != nullptr);
    if (cat) CommonUtils::SetSprite(row.Need<Image>("Rank"), ResType::Level_Left, static_cast<int>(cat->level));
    row.Need("Rare").SetActive(cat && cat->level >= CommonLevel::R);
    row.Need<Text>("Time").SetText(TimeOf(drawn._dtLot));
}
}  // namespace

void CatsLotteryHistoryMenu::InitData() {
    Need<Button>("Content/Older").OnClick(this, [this] { Load(currPage + 1); });
    Need<Button>("Content/Newer").OnClick(this, [this] { Load(currPage - 1); });
}

void CatsLotteryHistoryMenu::DoOnEntering(const Args& args) {
    currHisType = args.empty() ? 1 : Arg<int>(args, 0).value_or(1);
    // Zero means that no page has come yet; the buttons are hidden until ShowPage has a real
    // number.
    currPage = 0;
    for (GameObject* row : Need("Content/List").Children()) row->SetActive(false);
    for (const char* part : {"Content/Older", "Content/Newer", "Content/Empty"}) Need(part).SetActive(false);
    Need<Text>("Content/Page").SetText("");
    Data<CatsLotteryPlayerData>().LoadFirstPage_History(currHisType, {Showing(), [this, work = Work()](bool loaded) {
        if (!loaded) return;  // who came isn't known then, and "nobody" would be wrong
        currPage = 1;
        ShowPage();
    }});
}

// A page that doesn't come leaves the player where he was.
void CatsLotteryHistoryMenu::Load(int page) {
    Data<CatsLotteryPlayerData>().LoadPage_History(currHisType, page, {Showing(), [this, page, work = Work()](bool) {
        // The flag is ignored; what counts is whether the page holds anything. currPage moves only
        // then, so buttons and number keep matching the rows.
        if (Data<CatsLotteryPlayerData>().GetLotHistory_Page(page).empty()) return;
        currPage = page;
        ShowPage();
    }});
}

void CatsLotteryHistoryMenu::ShowPage() {
    constexpr int size = CatsLotteryPlayerData::pageSize_LotHistory;
    const int total = Data<CatsLotteryPlayerData>().HistoryTotalCount();
    const auto drawn = Data<CatsLotteryPlayerData>().GetLotHistory_Page(currPage);
    Need("Content/Newer").SetActive(currPage > 1);
    Need("Content/Older").SetActive(currPage * size < total);
    Need("Content/Empty").SetActive(total == 0);
    // The division rounds up: with 10 to a page, 21 draws would give (21 + 9) / 10 = 3 pages.
    Need<Text>("Content/Page").SetText(total == 0 ? "" : std::to_string(currPage) + "/" + std::to_string((total + size - 1) / size));
    const GameObject& list = Need("Content/List");
    for (int i = 0; i < list.ChildCount(); ++i) {
        list.Child(i).SetActive(i < static_cast<int>(drawn.size()));
        if (i < static_cast<int>(drawn.size())) ShowDrawn(list.Child(i), drawn[i]);
    }
}

/*
 * Lists the cats that a lottery or an egg can give, in pages of small cards. The two bags differ
 * in the table they ask, through CatsOf; the menu does the rest. Entering fetches the list once,
 * and the pages then read their part of it whenever the scroll asks for them.
 */
#include "game/lottery/CatPoolMenu.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/cats/CatCards.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/eggs/EggCatPoolLoader.h"
#include "game/items/ItemPictures.h"
#include "game/lottery/CatsLotteryLoader.h"
#include "ui/lists/PoolPage.h"
#include "ui/lists/SnapScroll.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/UITools.h"

std::vector<int> LotPoolBag::CatsOf(const std::string& activityId) const { return Table<CatsLotteryLoader>().GetCats(activityId); }
std::vector<int> EggSpawnResultBag::CatsOf(const std::string& eggId) const { return Table<EggCatPoolLoader>().GetEggSpawnResult(eggId); }

void CatPoolMenu::DoOnEntering(const Args& args) {
    // Without an argument no table is asked and the board shows as empty.
    allPossableCat = args.empty() ? std::vector<int>() : CatsOf(Arg<std::string>(args, 0).value_or(""));
    // Rounds up, so a last page may be partly filled: with 9 to a page, 20 cats make 3 pages, and
    // no cats make none.
    const int count = (static_cast<int>(allPossableCat.size()) + PoolPage::most - 1) / PoolPage::most;
    const GameObject& board = Need("Content");
    board.Need("Empty").SetActive(count == 0);
    for (const char* part : {"ScrollView/Viewport", "PageTips"}) board.Need(part).SetActive(count > 0);
    auto& scroll = board.Need<ScrollPagesUtil>("ScrollView");
    scroll.Show(count, Showing(), [this](GameObject& page, int index) { LoadBoardInPage(page, index); }, &board.Need<Text>("PageTips"));
    scroll.InitSwitchPageButton(false, board.Need<Button>("Left"), board.Need<Button>("Right"));
}

void CatPoolMenu::LoadBoardInPage(GameObject& page, int index) {
    page.Need<PoolPage>().FitAll(static_cast<int>(allPossableCat.size()));
    for (int i = 0; i < page.ChildCount(); ++i) {
        GameObject& cell = page.Child(i);
        // Cell 2 of page 1 would be cat 11 with 9 to a page, both counted from 0.
        const auto place = static_cast<std::size_t>(index * PoolPage::most + i);
        // Cells past the last cat are hidden, and shown again if the page is later filled for a
        // fuller index.
        cell.SetActive(place < allPossableCat.size());
        if (place >= allPossableCat.size()) continue;
        const int catId = allPossableCat[place];
        cell.Need<Text>("Name").SetText(CatCards::NameOf(catId));
        cell.Need<Image>("Item").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(catId)));
        // The flag serves as the picture's number: 1 for an SR cat, 0 for another.
        CommonUtils::SetSprite(cell.Need<Image>("Level"), ResType::Level_Left, static_cast<int>(Table<CatsInfoLoader>().IsCatSR(catId)));
        // The cat's id is copied for the tap, while the list is read from the menu then; the page
        // gets the whole list, not just this page's cats.
        cell.Need<Button>().OnClick(this, [this, catId] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatPage, {catId, true, false, false, allPossableCat, true}); });
    }
}

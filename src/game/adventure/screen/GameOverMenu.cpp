/*
 * Gathers what a run has brought into an AdvRunResult and shows it on the closing screen. The
 * result reaches the menu through its arguments, so the menu does not need the run itself;
 * UIAdvanture::BringHome uses the same constructor to list the finds. Replay and exit both go
 * through Adv_Manager, which loads another scene.
 */
#include "game/adventure/screen/GameOverMenu.h"

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/ItemType.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/adventure/screen/UIAdvanture.h"
#include "game/cats/CatSpine.h"
#include "game/cats/UIClosenessProgress.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/SpineUtils.h"

// The parameters share their names with members, and growth has been moved from by the time the
// body runs; there the plain name means the parameter.
AdvRunResult::AdvRunResult(const AdvGameManager& run, int closeness, std::map<int, GrowResult> growth)
    : isWin(run.IsGameWin()), closeness(closeness), growth(std::move(growth)), place(run.Adv().CurLevel().name + " · " + run.Adv().Setting().name), cats(AdvManager::TeamMembers) {
    // The order of the blocks matters, because ShowFinds fills a fixed number of cells: recipes,
    // pieces, money, gold, then the rest. With 10 cells and 12 finds the last two are not seen.
    for (const std::string& recipe : run.BagRecipe()) finds.emplace_back(recipe, 1);
    // The underscore keeps longer numbers out: if the type were 3, "3_12" would be a piece and
    // "31_2" would not.
    const auto isPiece = [](const std::string& id) { return id.starts_with(std::to_string(static_cast<int>(ItemType::Collection)) + "_"); };
    for (const auto& [id, count] : run.BagItemTotalAmount())
        if (isPiece(id)) finds.emplace_back(id, count);
    if (run.MoneyCount) finds.emplace_back(Const::GoldId, run.MoneyCount);
    if (run.GoldCount) finds.emplace_back(Const::CrystalId, run.GoldCount);
    for (const auto& [id, count] : run.BagItemTotalAmount())
        if (!isPiece(id)) finds.emplace_back(id, count);
}

void GameOverMenu::InitData() {
    OnTap("Content/Replay", [] { Adv_Manager::GoScene(AdvManager::ChoosenMapId, AdvManager::ChoosenPartId, AdvManager::TeamMembers); });
}
void GameOverMenu::DoExit() { Adv_Manager::GoHome(); }

void GameOverMenu::DoOnEntering(const Args& args) {
    // Without a result the defaults are shown: not won, no cats, no finds.
    const AdvRunResult result = Arg<AdvRunResult>(args, 0).value_or(AdvRunResult());
    Need<Text>("Content/Title/Text").SetText(result.isWin ? "平安到达" : "下次再来");
    Need<Text>("Content/Place").SetText(result.place);
    ShowCats(result);
    ShowFinds(result);
}

void GameOverMenu::ShowCats(const AdvRunResult& result) {
    const auto seats = Need("Content/Cats").Children();
    for (std::size_t seat = 0; seat < seats.size(); ++seat) {
        const int cat = result.cats[seat];
        seats[seat]->SetActive(cat != 0);
        if (!cat) continue;
        auto& figure = seats[seat]->Need<SkeletonGraphic>("Figure");
        CommonUtils::SetCatSpine(figure, cat, true);
        figure.Play(0, result.isWin ? "Success" : "emo_sad", true);
        seats[seat]->Need<Text>("Closeness/Text").SetText("+" + std::to_string(result.closeness));
        const auto growth = result.growth.find(cat);
        // With a top level of 5, lvFrom 4 shows the gain and 5 hides it. A cat without an entry in
        // growth shows it too.
        seats[seat]->Need("Closeness").SetActive(growth == result.growth.end() || growth->second.lvFrom < Table<CatsExcelLoader>().GetCatMaxLevel(cat));
        if (growth != result.growth.end()) seats[seat]->Need<UIClosenessProgress>("Progress").DoShow(growth->second);
    }
}
void GameOverMenu::ShowFinds(const AdvRunResult& result) {
    const auto cells = Need("Content/Finds").Children();
    for (std::size_t i = 0; i < cells.size(); ++i) {
        cells[i]->SetActive(i < result.finds.size());
        if (i >= result.finds.size()) continue;
        const AdvPoolItem item = AdvPoolItem::Find(result.finds[i].first);
        cells[i]->Need<Image>("Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(item.GetShownId()));
        // A recipe has the word in place of its count, which the constructor sets to 1.
        cells[i]->Need<Text>("Text").SetText(item.isItem ? std::to_string(result.finds[i].second) : "菜谱");
    }
    Need<Text>("Content/Tip").SetText(result.finds.empty() ? "这一路什么也没碰，光顾着看风景了。" : "路上找到的东西，猫咪们都带回了旅馆。");
}

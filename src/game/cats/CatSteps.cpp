/*
 * Registers three named steps that act on the player's cats: dressing one, receiving pieces and
 * showing the welcome pop-up. Each splits its argument at spaces into numbers, and a required
 * number that is missing makes at() throw.
 */
#include "game/cats/CatSteps.h"

#include <stdexcept>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/Steps.h"
#include "game/cats/CommonWelcomeCat.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/ItemPlayerData.h"
#include "net/GameKbeManager.h"

namespace {
PlayerCatsData& Cats() {
    // Checked on each access, so a step fails with a clear message before it touches the cats'
    // data.
    if (!GameKbeManager::GetInstance().IsConnected()) throw std::runtime_error("nobody is logged in");
    return Data<PlayerCatsData>();
}

void Dress(const std::string& argument) {
    // "12 3 4" dresses cat 12 in items "25_3" and "25_4".
    std::vector<int> items = MyStringUtil::SplitString2Int(argument, ' ');
    const int catId = items.at(0);
    items.erase(items.begin());
    auto& bag = Data<ItemPlayerData>();
    ItemPlayerData::Counts lacking;
    for (const int item : items)
        if (const std::string itemID = "25_" + std::to_string(item); !bag.IsHaveItem(itemID)) lacking.Set(itemID, 1);
    // Holds copies of the cat and items, since it may run after Dress has returned. Lacking items
    // are added first, and the clothes are saved in the callback.
    const auto wear = [catId, items](const Json&) { Cats().Req_SaveCatSkin(catId, items, &Cats()); };
    if (lacking.Empty()) wear(Json());
    else bag.AddItem(lacking, ItemUsage::Debug, &Cats(), wear);
}
void Pieces(const std::string& argument) {
    const std::vector<int> numbers = MyStringUtil::SplitString2Int(argument, ' ');
    Cats().ReceiveCatPieces(numbers.at(0), numbers.at(1), &Cats());
}
// "welcome 12" greets that cat, "welcome 12 3" lets cat 3 turn into it.
void Welcome(const std::string& argument) {
    const std::vector<int> cats = MyStringUtil::SplitString2Int(argument, ' ');
    // Without a second number, 0 is passed for the cat that turns.
    PopUp<CommonWelcomeCat>().DoLotteryWelcom(cats.at(0), true, &Cats(), nullptr, nullptr, cats.size() > 1 ? cats[1] : 0);
}
}  // namespace

void AddCatSteps() {
    Steps::Add("dress", Dress);
    Steps::Add("pieces", Pieces);
    Steps::Add("welcome", Welcome);
}

// Recipes: unlocked, raised, cooked. The gold for the first two has gone before, in a request of its own.
#include "core/GameManager.h"
#include "game/building/HotelLevelLoader.h"
#include "game/fame/FameLoader.h"
#include "game/items/AdvBonusLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
constexpr int refused = -1;

Json& Recipes(Json& pages) { return pages.at("1").at("kitchenPlayerData").at("itemData"); }
// Matches the id together with its "#", so "12" does not find "120#3". The pointer leads into the
// stored list, so writing through it changes the account.
Json* Find(Json& recipes, const std::string& itemID) {
    for (Json& recipe : recipes.items())
        if (recipe.str().starts_with(itemID + "#")) return &recipe;
    return nullptr;
}
// Null both for an id the table doesn't know and for an item that isn't food, so callers need one
// test.
const FoodProductItem* Dish(const std::string& itemID) {
    return dynamic_cast<const FoodProductItem*>(Table<AdvBonusLoader>().Find(itemID));
}

// Serves the request and the cookbook reward alike. A recipe that is already there is refused
// rather than added again, and a new one begins at level 1.
int Unlock(Json& pages, const std::string& itemID, Json& reply) {
    if (!Dish(itemID) || Find(Recipes(pages), itemID)) return refused;
    reply.set("itemData", Recipes(pages).push(itemID + "#1"));
    return 1;
}
int LevelUp(Json& pages, const std::string& itemID, Json& reply) {
    const int hotel = pages["3"]["hotelPlayerData"]["hotelLv"].i32();
    Json* recipe = Find(Recipes(pages), itemID);
    // Skips the id and its "#": for "f7#3" it reads 3.
    const int level = recipe ? std::atoi(recipe->str().c_str() + itemID.size() + 1) : 0;
    // The level must lie below the hotel's limit: with a limit of 5, level 4 becomes 5, and level
    // 5 is refused.
    if (!recipe || level >= Table<HotelLevelLoader>().GetRule(hotel).maxCookLevel) return refused;
    *recipe = itemID + "#" + std::to_string(level + 1);
    reply.set("itemData", *recipe);
    return 1;
}
int Cook(GameServer& game, Json& pages, const Json& request, Json& reply) {
    const std::string& itemID = request["itemID"].str();
    const FoodProductItem* dish = Dish(itemID);
    const Json* recipe = Find(Recipes(pages), itemID);
    // atoi stops at the "#", so this gives 3. Text without a leading number gives 0 and is refused
    // below.
    const int count = std::atoi(request["data"][0].str().c_str());  // "3#0"
    // The count is held to maxCount before it is added to what is owned, which keeps the sum
    // small. With a maxCount of 99 and 97 owned, 2 pass and 3 are refused.
    if (!dish || !recipe || count < 1 || count > dish->maxCount || Owned(pages, itemID) + count > dish->maxCount) return refused;
    // Copied before the trade, which may change the pages that the pointer leads into.
    const std::string record = recipe->str();
    std::vector<RewardItem> needs;
    for (const CookItem& need : dish->itemList) needs.emplace_back(RewardType::Item, need.itemID, need.itemNum * count);
    if (!Trade(game, pages, needs, {itemID, count})) return refused;
    CountFame(game, pages, TaskFameType::Food, count);
    reply.set("itemData", record).set("rwdList", RewardTexts({itemID, count}));
    return 1;
}
}  // namespace

void InstallKitchenHandlers(GameServer& game) {
    OnReward(RewardType::CookBook, [&game](Json& pages, const RewardItem& recipe, bool given) {
        // Unlock fills in "itemData" here just as it would in a reply, so the pushed message looks
        // like the answer to a request.
        Json news = Json::object({{"type", 811}, {"key", 0}, {"state", 1}});
        if (!given || Unlock(pages, recipe.rewardItemID, news) != 1) return false;
        game.Push(game.Asking(), news);
        return true;
    });
    GameServer::On(811, [](Json& pages, const Json& request, Json& reply) { return Unlock(pages, request["itemID"].str(), reply); });
    GameServer::On(812, [](Json& pages, const Json& request, Json& reply) { return LevelUp(pages, request["itemID"].str(), reply); });
    GameServer::On(813, [&game](Json& pages, const Json& request, Json& reply) { return Cook(game, pages, request, reply); });
}

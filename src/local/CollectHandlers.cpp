// The collect game: levels that were won, pages that are bought, and what they pay.
#include "core/Const.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "game/collect/CollectGameLoader.h"
#include "game/collect/chest/ChestEventData.h"
#include "game/items/RewardItem.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
constexpr int refused = -1, tooPoor = -2, activityCountADay = 3;

// What the account holds of a page: "3#2_4#1_0_0".
struct Page {
    // stage is 1 while the page's own levels are played and rises by one with each part finished;
    // level is the next one to win in that stage. "3#2_4#1_0_0" is page 3, stage 2, level 4 still
    // to win, first reward taken.
    int id = 0, stage = 0, level = 0;
    // One flag for each reward mode, "1" once taken. Text reads all three without checking, so a
    // stored record must have three.
    std::vector<std::string> rewards{"0", "0", "0"};
    std::string Text() const {
        return std::to_string(id) + "#" + std::to_string(stage) + "_" + std::to_string(level) + "#" + rewards[0] + "_" + rewards[1] + "_" + rewards[2];
    }
};
Page Read(const Json& record) {
    const std::vector<std::string> parts = MyStringUtil::Split(record.str(), '#');
    const std::vector<int> state = MyStringUtil::SplitString2Int(parts.at(1), '_');
    return {std::atoi(parts[0].c_str()), state.at(0), state.at(1), MyStringUtil::Split(parts.at(2), '_')};
}

Json& Main(Json& pages) { return pages.at("2").at("collectGamePlayerData").at("main"); }
// Points into the account itself, so writing through it changes the stored record. Null means the
// page hasn't been bought.
Json* Find(Json& pages, int id) {
    for (Json& record : Main(pages).at("pageDataList").items())
        if (Read(record).id == id) return &record;
    return nullptr;
}

int PassMain(Json& pages, const Json& request, Json& reply) {
    // A reference, so the assignment further down moves the account on. Sending the same level
    // again is then refused, as it is no longer the newest.
    Json& current = Main(pages).at("currentLevel");
    const CollectGameLevel level(request["levelId"].str());
    Json* record = Find(pages, level.collectPage);
    if (!record || level != NewestLevel(pages) || !Table<CollectGameLoader>().GetCollectLevelData(level)) return refused;  // the newest one, in a page that is bought
    const CollectGameLevel next = Table<CollectGameLoader>().GetNextLevel(level);
    // A next level on another page means this page's own levels are done, which moves the page to
    // stage 2 and opens its first challenge.
    const bool isPageOver = next.collectPage != level.collectPage;
    Page page = Read(*record);
    page.stage = isPageOver ? 2 : 1;
    page.level = next.collectLevel;
    *record = page.Text();
    // This may name a page that isn't bought yet; PassMain then refuses until BuyPage has added
    // its record.
    current = std::to_string(next.collectPage) + "_" + std::to_string(next.collectLevel);
    reply.set("currentLevel", current).set("page", level.collectPage).set("isUnlockMode", isPageOver ? 1 : 0);
    return 1;
}

int BuyPage(GameServer& game, Json& pages, int id, Json& reply) {
    const BaseCollectSetting* setting = Table<CollectGameLoader>().GetCollectSetting(CollectType::Main, id);
    // The page must exist, not be owned yet and have been reached by the main levels. All this is
    // settled before any gold is taken.
    if (!setting || Find(pages, id) || NewestLevel(pages).collectPage < id) return refused;
    if (!Trade(game, pages, {Const::GoldId, setting->GetUnlockPageMoney()}, {})) return tooPoor;
    reply.set("pageData", Main(pages).at("pageDataList").push(Page{id, 1, 1}.Text()));
    return 1;
}

// mode 1: of the page's own levels; 2 and 3: of its challenges.
int TakeReward(GameServer& game, Json& pages, int id, int mode, Json& reply) {
    Json* record = Find(pages, id);
    if (!record || mode < 1 || mode > 3) return refused;
    Page page = Read(*record);
    // A reference into page, so that setting it below also changes what Text writes.
    std::string& taken = page.rewards.at(mode - 1);
    // The stage must have gone past the part that is to be paid: at stage 2 mode 1 pays, but mode
    // 2 does not yet.
    if (page.stage <= mode || taken == "1") return refused;
    taken = "1";
    *record = page.Text();
    // The mode number doubles as the challenge type and picks the setting whose reward is paid.
    const auto type = CollectGameLoader::ChallengeTypeToCollectType(static_cast<CollectChallengeType>(mode));
    reply.set("pageData", *record);
    return Award(game, pages, Table<CollectGameLoader>().GetCollectSetting(type, id)->passRwd, reply.at("rwdList")) ? 1 : refused;
}

int PassChallenge(Json& pages, const Json& request, Json& reply) {
    const std::vector<int> id = MyStringUtil::SplitString2Int(request["refId"].str(), '_');  // page, kind, level
    // An id that doesn't have exactly three parts ends as a null record and is refused.
    Json* record = id.size() == 3 ? Find(pages, id[0]) : nullptr;
    if (!record) return refused;
    Page page = Read(*record);
    const auto type = CollectGameLoader::ChallengeTypeToCollectType(static_cast<CollectChallengeType>(id[1]));
    // Open are all levels of earlier challenges and those of the present one up to the next to
    // win. With a page at stage 2, level 4, "3_2_3" and "3_2_4" pass for page 3, while "3_2_5" and
    // "3_3_1" are refused.
    if (type == CollectType::Main || id[2] < 1 || page.stage < id[1] || (page.stage == id[1] && id[2] > page.level)) return refused;
    // Only the level that is next moves the page on; an older one played again succeeds and leaves
    // the record unchanged.
    if (page.stage == id[1] && id[2] == page.level) {
        // After the last level the next challenge starts at 1: in one of 5 levels, winning the
        // fifth makes 6, so stage 2 turns into stage 3, level 1.
        if (++page.level > Table<CollectGameLoader>().GetLevelLength(type, page.id)) {
            ++page.stage;
            page.level = 1;
        }
        *record = page.Text();
    }
    reply.set("pageData", *record);
    return 1;
}

int PlayActivity(Json& pages, Json& reply) {
    Json& left = pages.at("2").at("collectGamePlayerData").at("leftActivityCount");
    if (left.i32() < 1) return refused;
    left = left.i32() - 1;
    reply.set("leftActivityCount", left);
    return 1;
}

// Adds up the combos that are reported rather than keeping the highest. Numbers below 1 are
// refused, so a request can't lower the sum.
int AddCombo(Json& pages, int number, Json& reply) {
    if (number < 1) return refused;
    Json& total = Main(pages).at("totalMaxCombo");
    total = total.i32() + number;
    reply.set("totalMaxCombo", total);
    return 1;
}
}  // namespace

CollectGameLevel NewestLevel(const Json& pages) {
    // Stays a default level unless the read below assigns one.
    CollectGameLevel newest;
    MyJsonUtils::ReadOne("level", [&] { newest = CollectGameLevel(pages["2"]["collectGamePlayerData"]["main"]["currentLevel"].str()); });
    return newest;
}
bool HasPassedLevel(const Json& pages, const std::string& level) {
    // The newest level is the one still to be won, hence strictly greater: at "2_5", level "2_4"
    // has been passed and "2_5" has not.
    return NewestLevel(pages) > CollectGameLevel(level);
}

void InstallCollectHandlers(GameServer& game) {
    // Sets the count instead of adding to it, so plays left over from the day before are lost.
    game.onceADay.push_back([](Json& pages, const NewDay&) { pages.at("2").at("collectGamePlayerData").set("leftActivityCount", activityCountADay); });
    GameServer::On(2201, [](Json& pages, const Json& request, Json& reply) { return PassMain(pages, request, reply); });
    GameServer::On(2203, [&game](Json& pages, const Json& request, Json& reply) { return BuyPage(game, pages, request["pageID"].i32(), reply); });
    GameServer::On(2204, [&game](Json& pages, const Json& request, Json& reply) {
        return TakeReward(game, pages, request["pageID"].i32(), request["mode"].i32(), reply);
    });
    GameServer::On(2205, [](Json& pages, const Json& request, Json& reply) { return AddCombo(pages, request["num"].i32(), reply); });
    GameServer::On(2206, [](Json& pages, const Json&, Json& reply) { return PlayActivity(pages, reply); });
    GameServer::On(3001, [](Json& pages, const Json& request, Json& reply) {  // a chest's story has been seen
        Json& last = pages.at("3").at("chestEventPlayerData").at("chestEventId");
        const int next = request["chestEventId"].i32();
        // Stories go strictly in order: after 4 only 5 is accepted, so one seen already or skipped
        // ahead to is refused, as is one the table doesn't have.
        if (next != last.i32() + 1 || !Table<ChestEventLoader>().GetChestEventData(next)) return refused;
        // The inner assignment stores the progress in the account, and the same value goes into
        // the reply.
        reply.set("chestEventId", last = next);
        return 1;
    });
    GameServer::On(2207, [](Json& pages, const Json& request, Json& reply) { return PassChallenge(pages, request, reply); });
}

// The story's acts, the functions that they unlock, the tutorial, and the tales of the cats.
#include <algorithm>
#include <cstdlib>

#include "core/GameManager.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CollectGameLevel.h"
#include "game/story/CatStories.h"
#include "game/story/NewStoryLoader.h"
#include "game/tutorial/StoryLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"
#include "ui/menus/UIManager.h"

namespace {
constexpr int unknown = -1;
Json& StoryOf(Json& pages) { return pages.at("3").at("storyPlayerData"); }
// Compares whole texts, so "1" isn't found in "12".
bool Holds(const Json& list, const std::string& text) { return std::ranges::any_of(list, [&](const Json& one) { return one.str() == text; }); }

// Clients repeat what they aren't sure of.
int AddOnce(Json& list, const std::string& text) {
    // An act that is already there is a success too, and leaves the list unchanged.
    if (!Holds(list, text)) list.push(text);
    return 1;
}

// The tutorial's acts follow each other as the table has them.
Json& Taught(Json& pages) { return pages.at("1").at("tutorialPlayerData"); }
const auto& Lessons() { return Table<StoryLoader>().GetAllStory(); }
int EndLesson(Json& taught, const std::string& act) {
    // An act that isn't in the table changes nothing, not even the current lesson.
    if (!Lessons().Contains(act)) return unknown;
    AddOnce(taught.at("tutorialStep"), act);
    // Cleared first, so that it stays empty when the loop finds no lesson left.
    taught.set("currentTutorial", "");
    // The first lesson not yet done becomes the current one, wherever the ended one stood. If 1
    // and 3 of three are done, it is 2.
    for (const auto& [id, lesson] : Lessons())
        if (!Holds(taught["tutorialStep"], id)) return taught.set("currentTutorial", id), 1;
    return 1;
}

Json& Tales(Json& pages) { return pages.at("catTales"); }                                          // of the cats: "endings", and how many were "entered" today
void FillTales(const Json& pages, Json& reply) {
    // Before the first ending there may be no list yet, and the client still gets an empty one.
    reply.set("storyList", pages["catTales"]["endings"].isArray() ? pages["catTales"]["endings"] : Json::array());
    reply.set("leftEnterCount", Table<CatStoryLoader>().maxEnterCount - pages["catTales"]["entered"].i32());
}

// What a tale waits for: a level, or an act of the story.
bool IsTold(const Json& pages, const std::string& unlockReq) {
    // "level#12" gives "12". Without a # find returns npos, and adding 1 makes that 0, so the
    // whole text is the act.
    const std::string id = unlockReq.substr(unlockReq.find('#') + 1);
    // The level has to lie behind the player: "level#12" is met when the newest is 13, not while
    // it is 12.
    if (unlockReq.starts_with("level#")) return CollectGameLevel(id) < NewestLevel(pages);
    const Json& story = pages["3"]["storyPlayerData"];
    // Any storyVersion but 0 counts the acts as told. Levels are decided above and don't profit
    // from it.
    return unlockReq.empty() || story["storyVersion"].i32() != 0 || Holds(story["storyStep"], id);
}

int EnterTale(GameServer& game, Json& pages, int cat, Json& reply) {
    constexpr int usedUp = -2, tooPoor = -3;
    const NewStory* tale = Table<CatStoryLoader>().GetStory("cat_" + std::to_string(cat));
    // The tale must exist, its cat must belong to the player, and what it waits for must be done.
    // All this and the day's limit are asked before the cost is taken.
    if (!tale || !FindCat(pages, cat) || !IsTold(pages, tale->unlockReq)) return unknown;
    const int entered = Tales(pages)["entered"].i32();
    if (entered >= Table<CatStoryLoader>().maxEnterCount) return usedUp;
    if (!Trade(game, pages, tale->cost, {})) return tooPoor;
    Tales(pages).set("entered", entered + 1);
    // Notes that this cat's tale was paid for. EndTale redeems the note, so a tale can't end
    // without having been entered.
    Remember(Tales(pages).at("listening"), cat);
    // Here entered is still the number before this visit: with 3 a day and none used, 2 are left.
    reply.set("leftEnterCount", Table<CatStoryLoader>().maxEnterCount - entered - 1);
    return 1;
}

// One ending for each tale that was paid for.
int EndTale(GameServer& game, Json& pages, const std::string& endKey, Json& reply) {
    const CatStoryEndData* end = Table<CatStoryLoader>().GetEnd(endKey);
    // The key begins with the cat's number, and atoi stops at the first other character, so "7_2"
    // redeems cat 7. The ending is looked up first, so that an unknown key doesn't use up the paid
    // tale.
    if (!end || !Redeem(Tales(pages).at("listening"), std::atoi(endKey.c_str()))) return unknown;
    Json& endings = Tales(pages).at("endings");
    // Has to be asked before the ending is added, since it decides between the first reward and
    // the repeated one.
    const bool isNew = !Holds(endings, endKey);
    if (isNew) endings.push(endKey);
    // Names just the ending that was reached, while FillTales sends the whole list under the same
    // key.
    reply.set("storyList", endKey);
    return Trade(game, pages, {}, isNew ? end->firstPassRwd : end->othersPassRwd) ? 1 : unknown;
}
}  // namespace

bool IsFunctionOpen(const Json& pages, const std::string& key) {
    // The key may be a menu's name or the function's own id. The reference avoids a second copy
    // and stays valid, as both texts outlive it.
    const std::string named = NewStoryLoader::GetFuncIDWithKey(key), &id = named.empty() ? key : named;
    const NewStoryUnlockFuncData* function = Table<NewStoryLoader>().GetUnlockFuncData(id);
    const bool isMenu = key.find('/') != std::string::npos || key.ends_with("Menu");
    // An empty key asks for nothing and is open. A menu that UIManager doesn't have is closed,
    // whatever the story says.
    if (key.empty() || (isMenu && !UIManager::HasMenu(key))) return key.empty();
    const Json& story = pages["3"]["storyPlayerData"];
    // What the table doesn't list needs no unlocking, and any storyVersion but 0 opens the rest.
    if (!function || story["storyVersion"].i32() != 0) return true;
    // An empty showType waits for the client's own unlocking by request 1703. "1" is open from the
    // beginning, and any other text is the act that must be done.
    if (function->showType.empty()) return Holds(story["unlockFuncs"], id);
    return function->showType == "1" || Holds(story["storyStep"], function->showType);
}

void InstallStoryHandlers(GameServer& game) {
    GameServer::On(301, [](Json& pages, const Json& request, Json& reply) {
        const int state = EndLesson(Taught(pages), request["tutorialStepUpdate"].str());
        // The list is sent after a refusal too, so that the client can match its own to it.
        reply.set("tutorialStep", Taught(pages)["tutorialStep"]);
        return state;
    });
    GameServer::On(302, [](Json& pages, const Json&, Json& reply) {
        reply.set("currentTutorial", Taught(pages)["currentTutorial"]);
        return 1;
    });
    for (const int placedReward : {1101, 1102})    // nothing is ever placed
        GameServer::On(placedReward, [](Json&, const Json&, Json& reply) {
            reply.set("lastUpdateTime", 0);
            return 1;
        });
    GameServer::On(1701, [](Json& pages, const Json& request, Json& reply) {
        const std::string& act = request["storyStepUpdate"].str();
        Json& done = StoryOf(pages).at("storyStep");
        const int state = Table<NewStoryLoader>().GetStory(act) ? AddOnce(done, act) : unknown;
        reply.set("storyStep", done);
        return state;
    });
    GameServer::On(1702, [](Json& pages, const Json& request, Json&) {
        const std::string& act = request["storyStepUpdate"].str();
        return Table<NewStoryLoader>().GetAllBranchStory().Contains(act) ? AddOnce(StoryOf(pages).at("branchStep"), act) : unknown;
    });
    GameServer::On(1703, [](Json& pages, const Json& request, Json& reply) {
        const std::string& key = request["unlockFunc"].str();
        Json& story = StoryOf(pages);
        // A player may unlock what an act already done lists among its functions. A tester may
        // unlock any function that the table knows.
        const bool allowed = IsTester() ? Table<NewStoryLoader>().GetUnlockFuncData(key) != nullptr : std::ranges::any_of(story["storyStep"], [&key](const Json& act) { return std::ranges::count(Table<NewStoryLoader>().GetFuncKeysInStory(act.str()), key) > 0; });
        const int state = allowed ? AddOnce(story.at("unlockFuncs"), key) : unknown;
        reply.set("unlockFuncs", story["unlockFuncs"]);
        return state;
    });
    GameServer::On(1704, [](Json& pages, const Json&, Json& reply) {
        reply.set("storyPlayerData", StoryOf(pages));
        return 1;
    });
    GameServer::On(4201, [](Json& pages, const Json&, Json& reply) {
        FillTales(pages, reply);
        return 1;
    });
    GameServer::On(4202, [&game](Json& pages, const Json& request, Json& reply) { return EndTale(game, pages, request["storyRefID"].str(), reply); });
    GameServer::On(4203, [&game](Json& pages, const Json& request, Json& reply) { return EnterTale(game, pages, request["catId"].i32(), reply); });
    // The day's visits begin anew. Tales that were paid for but not ended stay in "listening", and
    // can still be ended on a later day.
    game.onceADay.push_back([](Json& pages, const NewDay&) { Tales(pages).set("entered", 0); });
}

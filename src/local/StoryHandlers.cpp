// The story's acts, and the functions that they unlock.
#include <algorithm>

#include "core/GameManager.h"
#include "game/story/NewStoryLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"

namespace {
constexpr int unknown = -1;
const NewStoryLoader& Table() { return *GameManager::GetLoader<NewStoryLoader>(LoaderType::NewStory); }
Json& Story(Json& pages) { return pages.at("3").at("storyPlayerData"); }
bool Holds(const Json& list, const std::string& text) { return std::ranges::any_of(list, [&](const Json& one) { return one.str() == text; }); }

// Clients repeat what they aren't sure of.
int AddOnce(Json& list, const std::string& text) {
    if (!Holds(list, text)) list.push(text);
    return 1;
}
}  // namespace

void InstallStoryHandlers() {
    GameServer::On(1701, [](Json& pages, const Json& request, Json& reply) {
        const std::string& act = request["storyStepUpdate"].str();
        Json& done = Story(pages).at("storyStep");
        const int state = Table().GetStory(act) ? AddOnce(done, act) : unknown;
        reply.set("storyStep", done);
        return state;
    });
    GameServer::On(1703, [](Json& pages, const Json& request, Json& reply) {
        const std::string& key = request["unlockFunc"].str();
        Json& story = Story(pages);
        const bool allowed = std::ranges::any_of(story["storyStep"], [&key](const Json& act) { return std::ranges::count(Table().GetFuncKeysInStory(act.str()), key) > 0; });
        const int state = allowed ? AddOnce(story.at("unlockFuncs"), key) : unknown;
        reply.set("unlockFuncs", story["unlockFuncs"]);
        return state;
    });
    GameServer::On(1704, [](Json& pages, const Json&, Json& reply) {
        reply.set("storyPlayerData", Story(pages));
        return 1;
    });
}

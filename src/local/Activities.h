// What the handlers of activities share: which of them run now, and the player's part of each.
#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "core/GameManager.h"
#include "game/activity/ActivityLoader.h"
#include "lib/Json.h"

class GameServer;

namespace Activities {
constexpr int refused = -1;
inline const ActivityLoader& All() { return Table<ActivityLoader>(); }

// The contents of all that run now and have this kind of content.
template <class Content>
std::vector<const Content*> Running() {
    std::vector<const Content*> running;
    for (const auto& [group, rows] : All().AllRows())
        for (const auto& row : rows)
            if (const auto* content = row->template Content<Content>(); content && ActivityLoader::IsActivityOnTime(*row)) running.push_back(content);
    return running;
}
// The one that shows this record; null when it doesn't run.
template <class Content, class Id>
const Content* Find(Id Content::* field, const Id& id) {
    const std::vector<const Content*> running = Running<Content>();
    const auto found = std::ranges::find_if(running, [&](const Content* content) { return content->*field == id; });
    return found == running.end() ? nullptr : *found;
}

// The player's record of one: made with the first question.
inline Json& Of(Json& pages, const char* kind, const std::string& id) { return pages.at("activities").at(kind).at(id); }
inline Json& Of(Json& pages, const char* kind, int id) { return Of(pages, kind, std::to_string(id)); }

// How often each was exchanged: "3#1".
int Taken(const Json& list, int index);
std::string Take(Json& list, int index);         // once more; the new entry
template <class T>
const T* Known(const std::map<int, T>& rows, int id) {
    const auto row = rows.find(id);
    return row == rows.end() ? nullptr : &row->second;
}

// Votes, wheels and tiles: ActivityGameHandlers.cpp.
void InstallGames(GameServer& game);
void TellGames(GameServer& game, Json& pages, Json& reply);  // how they stand
}  // namespace Activities

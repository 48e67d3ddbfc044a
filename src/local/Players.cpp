#include "local/Players.h"

#include "engine/Files.h"

const Json& Players::All() {
    static const Json players = Json::parse(Files::Read(Files::Content() + "local/players.json").value_or("[]"));
    return players;
}
const Json& Players::Find(std::int64_t id) {
    static const Json nobody;
    for (const Json& player : All())
        if (player["id"].i64() == id) return player;
    return nobody;
}

// What the players are told these days. A list of one's own among the player's files, announcements.json, takes the place of the one that ships.
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Files.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/WebServer.h"
#include "sdk/ServiceHost.h"

void InstallAnnouncementService(GameServer& game) {
    WebServer::On("/bulletin/announcement/", [](const WebServer::Request&) {
        const auto own = Files::Read(Files::Persistent() + "announcements.json");
        std::string list = own ? *own : Files::ReadShipped("local/announcements.json").value_or("{}");
        MyStringUtil::ReplaceAll(list, "[services]", serviceHost);
        Json all = MyJsonUtils::stringToJson(list);
        std::erase_if(all.at("announcementList").items(), [now = GameServer::Now()](const Json& one) { return one["startTime"].i64() > now || one["endTime"].i64(now + 1) <= now; });
        return WebServer::Reply{200, all.dump()};
    });
    game.newDay.push_back([&game](Json&, const NewDay&) { game.Push(game.Asking(), Json::object({{"type", 1631}, {"key", 0}, {"state", 1}})); });  // there may be others
}

// The poster of the day: one for each, in turn.
#include "core/DateUtils.h"
#include "engine/Files.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/WebServer.h"

void InstallPictureService() {
    WebServer::On("/Image/ActPic", [](const WebServer::Request& request) {
        constexpr int posters = 3;
        const std::int64_t day = GameServer::Now() / DateUtils::Day;
        // The posters take turns by day number: day 7 gives 1 + 7 % 3 = 2. The date is a mark such
        // as "day 7", not a calendar date.
        const std::string number = std::to_string(1 + day % posters), date = "day " + std::to_string(day);
        const auto known = request.headers.find("if-modified-since");
        // Compared as plain text, so a client has to send back exactly the mark it got with the
        // picture.
        if (known != request.headers.end() && known->second == date) return WebServer::Reply{304, ""};
        const auto poster = Files::ReadShipped("art/activity/poster_" + number + ".svg");
        return poster ? WebServer::Reply{200, *poster, "image/svg+xml", date} : WebServer::Reply{404, ""};
    });
}

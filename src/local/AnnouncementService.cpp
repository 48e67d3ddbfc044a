// What the players are told. A list of one's own among the player's files, announcements.json, takes the place of the one that ships.
#include "core/MyStringUtil.h"
#include "engine/Files.h"
#include "local/Handlers.h"
#include "local/WebServer.h"
#include "sdk/ServiceHost.h"

void InstallAnnouncementService() {
    WebServer::On("/bulletin/announcement/", [](const WebServer::Request&) {
        const auto own = Files::Read(Files::Persistent() + "announcements.json");
        std::string list = own ? *own : Files::ReadShipped("local/announcements.json").value_or("{}");
        MyStringUtil::ReplaceAll(list, "[services]", serviceHost);
        return WebServer::Reply{200, list};
    });
}

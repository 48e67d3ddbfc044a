// Takes crash logs. They lie in `uploads` among the player's files from then on.
#include "engine/Files.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "local/Handlers.h"
#include "local/WebServer.h"

void InstallUploadService() {
    WebServer::On("/upload", [](const WebServer::Request& request) {
        const auto begin = request.body.find("\r\n\r\n"), end = request.body.rfind("\r\n--");  // of the one file in the form
        if (begin == std::string::npos || end == std::string::npos || end < begin + 4) return WebServer::Reply{400, ""};
        const std::string name = std::to_string(static_cast<std::int64_t>(Time::DeviceMilliseconds())) + "_" + std::to_string(Random::Range(1000, 10000)) + ".log";
        const bool kept = Files::WritePrivate(Files::Persistent() + "uploads/" + name, request.body.substr(begin + 4, end - begin - 4));
        return WebServer::Reply{kept ? 200 : 500, ""};
    });
}

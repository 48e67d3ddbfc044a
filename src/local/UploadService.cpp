// Takes crash logs, which get a name here, and reports of the running game, which have one: the support finds them by it. They lie in
// `uploads` and `reports` among the player's files from then on.
#include "engine/Files.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "local/Handlers.h"
#include "local/WebServer.h"

namespace {
constexpr std::size_t largestFile = 64 << 20;              // and as much of each kind is kept, the latest

// The one file in the form.
WebServer::Reply Keep(const WebServer::Request& request, const std::string& folder, const std::string& name) {
    const auto begin = request.body.find("\r\n\r\n"), end = request.body.rfind("\r\n--");
    if (begin == std::string::npos || end == std::string::npos || end < begin + 4 || end - begin > largestFile || !Files::PlainName(name)) return {400, ""};
    const bool kept = Files::WritePrivate(Files::Persistent() + folder + "/" + name, request.body.substr(begin + 4, end - begin - 4));
    Files::Trim(Files::Persistent() + folder, largestFile);
    return {kept ? 200 : 500, ""};
}
}  // namespace

void InstallUploadService() {
    WebServer::On("/upload", [](const WebServer::Request& request) {
        return Keep(request, "uploads", std::to_string(static_cast<std::int64_t>(Time::DeviceMilliseconds())) + "_" + std::to_string(Random::Range(1000, 10000)) + ".log");
    });
    WebServer::On("/reports", [](const WebServer::Request& request) {
        const std::string mark = "filename=\"";
        const auto begin = request.body.find(mark), end = request.body.find('"', begin + mark.size());
        return Keep(request, "reports", begin == std::string::npos || end == std::string::npos ? "" : request.body.substr(begin + mark.size(), end - begin - mark.size()));
    });
}

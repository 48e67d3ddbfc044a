// The reminders' service. The desktop's own timers show them, so that they come when the game is closed.
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Random.h"
#include "lib/Json.h"
#include "lib/Log.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/WebServer.h"

namespace {
// Turns requests for reminders into systemd timers, where there is a desktop. A request gets a
// number: under it the file keeps the due moment in milliseconds, and the timer bears it in its
// name. The status is worked out from the file alone; a drop removes the entry, then stops the
// timer. The process number is written at the start because the timers' check reads it.
std::string File() { return Files::Persistent() + "reminders.json"; }
// What can't be read reminds of nothing.
Json Reminders() {
    try {
        // A missing file counts as an empty object; JSON of another kind ends at the empty object
        // below.
        Json reminders = Json::parse(Files::Read(File()).value_or("{}"));
        if (reminders.isObject()) return reminders;
    } catch (const Json::ParseError& error) {
        Log::Warning("reminders.json is damaged: " + std::string(error.what()));
    }
    return Json::object();
}

// The desktop may take its time: nobody waits for it.
void Run(std::vector<std::string> words) {
    std::thread([words = std::move(words)]() mutable {
        std::vector<char*> arguments;
        for (std::string& word : words) arguments.push_back(word.data());
        arguments.push_back(nullptr);
        pid_t process = 0;
        // Waiting reaps the child; otherwise each finished command would stay a zombie while the
        // game runs.
        if (posix_spawnp(&process, arguments[0], nullptr, nullptr, arguments.data(), environ) == 0) waitpid(process, nullptr, 0);
    }).detach();
}

// While somebody plays, this file holds the number of the game's process.
std::string Playing() { return Files::Persistent() + "playing"; }

void Schedule(const std::string& id, std::int64_t seconds, const std::string& title, const std::string& content, bool skipOnline) {
    Log::Info("reminder in " + std::to_string(seconds) + " s: " + title + " " + content);
    if (!Device::browser) return;  // there is no desktop
    // This runs when the timer fires, not now. "kill -0" sends no signal and succeeds if the
    // process exists, and then || skips the message. Path, title and content arrive as $0, $1 and
    // $2, so their text never becomes part of the script.
    const std::string check = skipOnline ? "kill -0 \"$(cat \"$0\")\" 2>/dev/null || " : "";
    Run({"systemd-run", "--user", "--quiet", "--on-active=" + std::to_string(seconds), "--unit=cathotel-" + id, "sh", "-c", check + "notify-send -- \"$1\" \"$2\"",
         Playing(), title, content});
}

WebServer::Reply Res(const Json& res) { return {200, Json::object({{"status", 200}, {"res", res}}).dump()}; }
WebServer::Reply Unknown() { return {404, R"({"status":404,"error":"没有这个推送"})"}; }
}  // namespace

void InstallPushService() {
    Files::Write(Playing(), std::to_string(getpid()));
    WebServer::On("/v3/push/createPush", [](const WebServer::Request& request) {
        const Json asked = Json::parse(request.body);
        const Json& notify = asked["pushNotify"];
        const auto now = GameServer::Now() * 1000, due = notify["taskTime"].i64(now);
        // Requests within one second share the first part, as Now() counts seconds; the random end
        // tells them apart.
        const std::string id = std::to_string(now) + std::to_string(Random::Range(1000, 10000));
        Files::WritePrivate(File(), Reminders().set(id, due).dump());
        // 90500 ms ahead gives 90 s; a moment that is past or missing gives 1.
        Schedule(id, std::max<std::int64_t>((due - now) / 1000, 1), notify["title"].str(), notify["content"].str(),
                 notify["skipOnline"].i32() == 1);
        return Res(Json::object({{"batchId", id}}));
    });
    WebServer::On("/v3/push/getWorkStatus", [](const WebServer::Request& request) {
        const Json reminders = Reminders(), *due = reminders.find(Json::parse(request.body)["workId"].str());
        // An entry stays after its reminder has shown, so one whose time is past counts as sent.
        return due ? Res(due->i64() > GameServer::Now() * 1000 ? "等待发送" : "发送完成") : Unknown();
    });
    WebServer::On("/push/drop", [](const WebServer::Request& request) {
        Json reminders = Reminders();
        const std::string id = Json::parse(request.body)["batchId"].str();
        if (!reminders.erase(id)) return Unknown();
        Files::WritePrivate(File(), reminders.dump());
        if (Device::browser) Run({"systemctl", "--user", "stop", "cathotel-" + id + ".timer"});
        return Res(Json::object({{"code", 1}}));
    });
}

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <optional>
#include <string>

#include "core/GameManager.h"
#include "core/Steps.h"
#include "engine/App.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Time.h"
#include "game/Game.h"
#include "game/messages/EntryQueue.h"
#include "game/tables/ContentCheck.h"
#include "lib/Workers.h"
#include "local/Accounts.h"
#include "local/Handlers.h"
#include "local/LocalWorld.h"
#include "net/KbeConfigConst.h"
#include "sdk/ServiceHost.h"

// cathotel [--headless] [--size 1024x576] [--data FOLDER] [--account first|new|hour|week|month] [--server HOST:PORT] [--do "login; open NAME; tap PATH; drop; wait 2; shot FILE.png"] [LINK]
// cathotel --check reads all content and follows every id in it; the exit code is 1 when there is a fault.
// Without --server the game brings a world of its own along. Its accounts begin on their first morning, with --do an hour old, or as --account says.
int main(int argc, char** argv) {
    App::Options options;
    std::string steps, server, kind;
    bool check = false;
    for (int i = 1; i < argc; ++i) {
        const char* next = i + 1 < argc ? argv[i + 1] : nullptr;
        if (std::strcmp(argv[i], "--headless") == 0) {
            options.headless = true;
        } else if (std::strcmp(argv[i], "--check") == 0) {
            check = options.headless = true;
        } else if (std::strcmp(argv[i], "--data") == 0 && next) {
            options.dataFolder = std::string(argv[++i]) + "/";
        } else if (std::strcmp(argv[i], "--do") == 0 && next) {
            steps = argv[++i];
        } else if (std::strcmp(argv[i], "--account") == 0 && next && Accounts::IsKind(next)) {
            kind = argv[++i];
        } else if (std::strcmp(argv[i], "--server") == 0 && next && std::strrchr(next, ':')) {
            server = argv[++i];
        } else if (std::strcmp(argv[i], "--size") == 0 && next && std::sscanf(next, "%dx%d", &options.width, &options.height) == 2) {
            ++i;
        } else if (std::strstr(argv[i], "://")) {
            Device::startLink = argv[i];
        } else {
            std::fprintf(stderr, "cathotel [--check] [--headless] [--size WxH] [--data FOLDER] [--account first|new|hour|week|month] [--server HOST:PORT] [--do \"login; open NAME; tap PATH; drop; wait 2; shot FILE.png\"] [LINK]\n");
            return 2;
        }
    }
    App::Start(options);
    if (!options.headless && !App::HasScreen()) {
        std::fprintf(stderr, "there is no screen here: use --headless --do \"login; shot hotel.png\"\n");
        App::Stop();
        return 1;
    }
    Files::OnUnreadable([] { return App::HasScreen() && App::Ask("Common/UnreadableSave"); });
    if (!Files::LockPersistent()) {  // two would write over each other's accounts
        std::fprintf(stderr, "猫咪旅馆已经打开了 (the game is already open on these files)\n");
        App::Stop();
        return 1;
    }
    std::optional<LocalWorld> world;
    if (server.empty()) {
        KbeConfigConst::Server_Current = {"", "127.0.0.1", world.emplace().game.Port()};
        Steps::Add("drop", [&world](const std::string&) { world->game.Drop(); });
        Steps::Add("notch", [&world](const std::string& pixels) { std::sscanf(pixels.c_str(), "%f %f", &world->platform.notch.x, &world->platform.notch.y); });
        world->game.accountKind = !kind.empty() ? kind : steps.empty() ? "first" : "hour";
        AnnounceAchievements(world->game);
        LiveAmongOthers(world->game);
        LiveInGuilds(world->game);
        SendDailyLetters(world->game);
    } else {
        serviceHost = Setting("CATHOTEL_SERVICES");  // of that machine, if they stand there too
        const auto colon = server.rfind(':');
        KbeConfigConst::SetAssignServer(server.substr(0, colon), std::atoi(server.c_str() + colon + 1));
        KbeConfigConst::Server_Current = KbeConfigConst::GetServerConfig(GameManager::ForceServerConfigType = KbeServerType::Assign);
        GameManager::flag_ForceServerConection = true;
    }
    Game::Start();
    EntryQueue::opensActivities = steps.empty();
    if (!steps.empty()) Time::UseManualClock(Time::DeviceMilliseconds());  // its frames are faster than the clock, and two taps would be a double one
    const bool done = check ? ContentCheck::Run() == 0 : steps.empty() ? (App::Run(), true) : Steps::Run(steps);
    App::Stop();
    Workers::End();
    return done ? 0 : 1;
}

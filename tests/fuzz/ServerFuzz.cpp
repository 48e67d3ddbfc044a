// Whatever the game server may send to a client that is logged in, and reports that somebody opens. The first byte chooses the way, the
// rest is what comes on it.
#include <cstdint>

#include "core/GameManager.h"
#include "diag/StatusReport.h"
#include "engine/App.h"
#include "game/Game.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/clientApp.h"

namespace {
void Receive(KbeFrameKind kind, const std::string& payload) {
    Guard("server", [&] { clientApp::GetInstance().link.Handle({kind, payload}); });
}
void Renew() {
    GameKbeManager::GetInstance().OnClear();
    Receive(KbeFrameKind::Entity, ByteWriter().Number(std::uint16_t{1}).Int(1).bytes);
}
}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    Log::SetQuiet(true);
    App::Options options;
    options.headless = true;
    options.dataFolder = "fuzz-data/";
    App::Start(options);
    Game::Start();
    clientApp::GetInstance().Refresh();
    App::Frame(0.1);
    return 0;
}
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }  // the graphics driver has its own

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (size == 0) return 0;
    const std::string rest(reinterpret_cast<const char*>(data) + 1, size - 1);
    if (data[0] & 8) {
        try {
            StatusReport::Unpack(rest);
            SerdeBuffer entry{std::make_shared<std::vector<std::uint8_t>>(rest.begin(), rest.end())};
            LogData log;
            BinarySerdeSupport().De(log, entry);
        } catch (const std::exception&) {
        }
        return 0;
    }
    const Account* account = GameKbeManager::GetInstance().getAccount();
    const std::uint16_t method = data[0] & 3;  // the alias of one of the four
    if (!account || method == 3) Renew();
    if (data[0] & 4) Receive(KbeFrameKind::Properties, rest);
    else Receive(KbeFrameKind::Call, ByteWriter().Int(1).Number(method).Text(rest).bytes);
    static int count = 0;
    if (++count % 200 == 0) App::Frame(0.02);  // what has ended is freed
    return 0;
}

/*
 * Builds the local services around one game server and keeps them running from the application's
 * frame hook. The handlers and services are installed first; the web server's address and the hook
 * are published after them, and the destructor takes both back.
 */
#include "local/LocalWorld.h"

#include "core/SceneManager.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "local/Handlers.h"
#include "sdk/ServiceHost.h"

#define HANDLERS(name) void Install##name##Handlers(GameServer& game);
#include "local/Handlers.inc"
#undef HANDLERS

LocalWorld::LocalWorld() : game(Files::Persistent() + "accounts.json"), platform(game) {
    InstallBasicHandlers(game);
// The same list as above, expanded a second time: there it declared the functions, here it calls
// them.
#define HANDLERS(name) Install##name##Handlers(game);
#include "local/Handlers.inc"
#undef HANDLERS
    InstallServerConfigService(game);
    InstallSmsService(game, [this](const std::string& text) { platform.ShowMessage(text); });
    InstallOrderService(game);
    InstallPushService();
    InstallCustomerService();
    InstallAnnouncementService(game);
    InstallPictureService();
    InstallUploadService();
    InstallUpdateServices();
    game.onCantSave = [] { SceneManager::ShowCommonLineTip("手机没有空间了，这一步没能保存，清理一下再试吧"); };
    serviceHost = web.Address();
    BuildSettings()["CATHOTEL_CONSOLE_CODE"] = "2580";  // a build that has its own keeps them
    BuildSettings()["CATHOTEL_CHEAT_CODE"] = "233";
    App::beside = [this] { Poll(); };
}
LocalWorld::~LocalWorld() {
    // The hook holds this object's pointer, so it must not outlast it.
    App::beside = nullptr;
    serviceHost.clear();
}

void LocalWorld::Poll() {
    game.Poll();
    web.Poll();
    platform.Poll();
}

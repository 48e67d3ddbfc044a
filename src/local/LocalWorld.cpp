#include "local/LocalWorld.h"

#include "engine/App.h"
#include "engine/Files.h"
#include "local/Handlers.h"
#include "sdk/ServiceHost.h"

LocalWorld::LocalWorld() : game(Files::Persistent() + "accounts.json"), platform(game) {
    InstallBasicHandlers();
    InstallItemHandlers(game);
    InstallRoomHandlers(game);
    InstallHotelHandlers(game);
    InstallKitchenHandlers(game);
    InstallFarmHandlers(game);
    InstallGardenHandlers(game);
    InstallCollectHandlers(game);
    InstallMopUpHandlers(game);
    InstallAutoAdvHandlers(game);
    InstallMiniGameHandlers(game);
    InstallCatGameHandlers(game);
    InstallHotelEventHandlers(game);
    InstallGuestHandlers(game);
    InstallCatHandlers(game);
    InstallCatHouseHandlers(game);
    InstallAchievementHandlers(game);
    InstallStoryHandlers(game);
    InstallTaskHandlers(game);
    InstallNewGuideHandlers(game);
    InstallServerConfigService(game);
    InstallAccountHandlers(game);
    InstallSmsService(game, [this](const std::string& text) { platform.ShowMessage(text); });
    InstallOrderService(game);
    InstallPushService();
    InstallCustomerService();
    InstallAnnouncementService();
    InstallUploadService();
    InstallUpdateServices();
    serviceHost = web.Address();
    App::beside = [this] { Poll(); };
}
LocalWorld::~LocalWorld() { App::beside = nullptr; }

void LocalWorld::Poll() {
    game.Poll();
    web.Poll();
    platform.Poll();
}

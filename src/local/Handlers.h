// What stands behind the game on this machine, a file a feature.
#pragma once
#include <functional>
#include <optional>
#include <string>

class GameServer;
class Json;
struct ACatTempData;
enum class TaskFameType;

void InstallBasicHandlers();
void InstallItemHandlers(GameServer& game);
void InstallRoomHandlers(GameServer& game);
bool IsRoomBuilt(const Json& pages, const std::string& room);
void InstallHotelHandlers(GameServer& game);                       // level, skins, fame
bool HasSuit(const Json& pages, int suit);                          // all of its furniture
void CountFame(GameServer& game, Json& pages, TaskFameType type, int number);  // so much has been done for it
void CountCatFame(GameServer& game, Json& pages);                  // there is another cat, or one trusts the player more
void InstallKitchenHandlers(GameServer& game);
void InstallFarmHandlers(GameServer& game);
void InstallGardenHandlers(GameServer& game);
int EditPlaces(Json& pages, Json& place, const Json& request);     // what stands in the garden, or in a house of "catHouses"; its state
void InstallCollectHandlers(GameServer& game);
bool HasPassedLevel(const Json& pages, const std::string& level);  // of the main line: "1_3"
void InstallMopUpHandlers(GameServer& game);
void InstallAutoAdvHandlers(GameServer& game);
void InstallMiniGameHandlers(GameServer& game);                    // the hall of games
void InstallCatGameHandlers(GameServer& game);                     // with the hotel's cats
void InstallHotelEventHandlers(GameServer& game);
void InstallGuestHandlers(GameServer& game);
void InstallCatHandlers(GameServer& game);
std::optional<ACatTempData> FindCat(const Json& pages, int catId); // nothing: the player has none
int PiecesOf(const Json& pages, int catId);
bool ComeCloser(GameServer& game, Json& pages, int catId, int points);  // false: it can't; else the client learns of it
void InstallCatHouseHandlers(GameServer& game);
void InstallStoryHandlers(GameServer& game);
void InstallTaskHandlers(GameServer& game);                        // of new players
void InstallNewGuideHandlers(GameServer& game);                    // the event of their first days
void InstallAccountHandlers(GameServer& game);

bool HasBannedWord(const std::string& text);                       // nobody else may be shown it

void InstallAchievementHandlers(GameServer& game);
void AnnounceAchievements(GameServer& game);                       // from now on the server speaks up by itself, soon after each login
void InstallServerConfigService(const GameServer& game);           // where to play

using ShowMessage = std::function<void(const std::string& text)>;  // on the player's phone
void InstallSmsService(GameServer& game, ShowMessage show);        // codes for logins by phone, and the phone of an account
void InstallPushService();                                         // reminders
void InstallCustomerService();
void InstallAnnouncementService();
void InstallUploadService();
void InstallUpdateServices();                                      // tables and bundles, from the folder `updates` among the player's files

// Orders: made by the payment service, paid on the phone, delivered by the game server. What was paid is delivered once, at once or
// at the next login.
void InstallOrderService(GameServer& game);
void PayOrder(GameServer& game, const std::string& player, const std::string& orderId);
void DeliverOrders(GameServer& game, const std::string& player);

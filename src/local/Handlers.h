// What stands behind the game on this machine, a file a feature.
#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

class GameServer;
class Json;
struct RewardItem;
struct ACatTempData;
struct CollectGameLevel;
enum class TaskFameType;
enum class AchievementType : int;
enum class SrcType_BattlePassScore;

void InstallBasicHandlers(GameServer& game);

// What one feature's handlers ask of another's.
bool IsRoomBuilt(const Json& pages, const std::string& room);
Json DecorationOf(const Json& pages, const std::string& room);      // its furniture: "0#6_11"
bool HasSuit(const Json& pages, int suit);                          // all of its furniture
void CountFame(GameServer& game, Json& pages, TaskFameType type, int number);  // so much has been done for it
void CountAchievement(GameServer& game, Json& pages, AchievementType type, int line, int number);  // what only the server knows beforehand
void CountCatFame(GameServer& game, Json& pages);                  // there is another cat, or one trusts the player more
int EditPlaces(Json& pages, Json& place, const Json& request);     // what stands in the garden, or in a house of "catHouses"; its state
bool IsFunctionOpen(const Json& pages, const std::string& key);    // to the player: see NewStoryLoader
void AddPassScore(GameServer& game, Json& pages, SrcType_BattlePassScore source);  // the season's pass gets points for it, up to the source's limits
void CountPassTask(GameServer& game, Json& pages, int taskType, int number);      // for the tasks of the pass; 0: a run of luck ended
int CanSellForMoney(const Json& pages, const std::string& product); // 1, or why the store refuses
void HandOverPaid(GameServer& game, Json& pages, const std::string& product, int yuan, std::int64_t ordered, Json& reply);  // always: else the price comes back
// What has been paid and goes on: one for each payment.
void Remember(Json& paid, const Json& one);
bool Redeem(Json& paid, const Json& one);                          // false: nobody has paid for it
CollectGameLevel NewestLevel(const Json& pages);                    // of the main line: the one to be passed next. An unreadable one is none
int SweepsLeft(const Json& pages);                                  // today
int TeamsLeft(const Json& pages);                                   // that can go on an adventure today
bool HasPassedLevel(const Json& pages, const std::string& level);  // of the main line: "1_3"
std::optional<ACatTempData> FindCat(const Json& pages, int catId); // nothing: the player has none
void LeaveHall(Json& pages, int catId);                            // if it works there
int PiecesOf(const Json& pages, int catId);
bool HasPiecesOfWholeCat(const Json& pages, int catId);
bool IsOfUse(const Json& pages, const std::vector<RewardItem>& goods);  // no shop sells more than one may own, nor pieces that the cat no longer takes
bool IsSoldOut(const Json& pages, const std::vector<RewardItem>& goods, int limit, int taken);  // -1: no limit. Of pieces the cat says how many
bool ComeCloser(GameServer& game, Json& pages, int catId, int points);  // false: it can't; else the client learns of it

void SendLetter(GameServer& game, const std::string& player, Json letter);  // "title", "content", "rewardList", "vaildTime" in seconds
void SendRest(GameServer& game, const Json& pages, const std::string& what, const std::vector<RewardItem>& rewards);  // what it has brought and nobody took, when it ends
bool IsInLetter(const Json& pages, const std::string& itemID);     // it has come, and waits there
int CollectInvitation(Json& pages, std::vector<RewardItem>& rewards);  // what an invited player gets for the first days' points, once: 1, or why not
void CountTurnover(Json& pages, std::int64_t gold);                 // earned by the hotel

bool IsTester();                                                   // who plays here may ask for what nobody else gets

bool IsGoodText(const std::string& text, std::size_t longest);     // it may be shown to others: more than blanks, no banned word

void LiveAmongOthers(GameServer& game);                            // from now on the people of this world answer, ask and come by
void AnnounceAchievements(GameServer& game);                       // from now on the server speaks up by itself, soon after each login
void LiveInGuilds(GameServer& game);                               // and the members of guilds talk and offer things
void SendDailyLetters(GameServer& game);
void InstallServerConfigService(const GameServer& game);           // where to play

using ShowMessage = std::function<void(const std::string& text)>;  // on the player's phone
void InstallSmsService(GameServer& game, ShowMessage show);        // codes for logins by phone, and the phone of an account
void InstallPushService();                                         // reminders
void InstallCustomerService();
void InstallAnnouncementService(GameServer& game);
void InstallPictureService();
void InstallUploadService();
void InstallUpdateServices();                                      // tables and bundles, from the folder `updates` among the player's files

// Orders: made by the payment service, paid on the phone, delivered by the game server. What was paid is delivered once, at once or
// at the next login.
void InstallOrderService(GameServer& game);
bool PayOrder(GameServer& game, const std::string& player, const std::string& orderId);  // false: it isn't paid, since that couldn't be saved
void DeliverOrders(GameServer& game, const std::string& player);

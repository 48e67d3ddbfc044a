// Activities that are played: votes for one of two cats, wheels of rewards, and tiles that are opened for items.
#include <functional>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "game/items/RewardItem.h"
#include "local/Activities.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Players.h"
#include "local/Trade.h"

using Activities::Find;
using Activities::Known;
using Activities::Of;
using Activities::refused;
using Activities::Running;

namespace {
// Costs and rewards go through one `Trade`, whose success decides the answer. The list of rewards
// is written into the reply before that, so a caller has to change `gives` beforehand if the
// player is to see it.
int Give(GameServer& game, Json& pages, const Goods& takes, const std::vector<RewardItem>& gives, Json& reply) {
    reply.set("rwdList", RewardTexts(gives));
    return Trade(game, pages, takes, gives) ? 1 : refused;
}

// --- tiles ---

bool IsOpen(const Json& open, int tile) { return std::ranges::count(MyStringUtil::Split(open.str(), '_'), std::to_string(tile)) > 0; }

// Opens one tile, with reasons of its own for a refusal, so that the client can tell them apart.
// The open tiles are one text, "3_7_12", which is compared number by number.
int OpenTile(GameServer& game, Json& pages, const Json& request, Json& reply) {
    constexpr int isOpen = -1, noGame = -2, notItsTime = -3, noTile = -4, tooPoor = -5, inPlaceOfAPiece = 30;
    const int id = request["miniGameID"].i32(), index = request["tileIndex"].i32();
    const auto* data = Known(Activities::All().allActivityMiniGameDic, id);
    if (!data) return noGame;
    // The table above knows games whether or not they run; this looks among the running
    // activities.
    const auto* content = Find(&ActivityType_16::miniGameActivityID, id);
    if (!content) return notItsTime;
    const ActivityMiniGameTileData* tile = data->allTileDataDic.Find(index);
    if (!tile) return noTile;
    Json& open = Of(pages, "tiles", id);
    const auto isDone = [&open](const std::vector<int>& tiles) { return std::ranges::all_of(tiles, [&](int one) { return IsOpen(open, one); }); };
    // Asked before the tile is added below, since afterwards it would be open in any case.
    // `hasAll` likewise means the state before this request.
    const bool again = IsOpen(open, index);
    // Doll cards go on bringing their own rewards when the player has them all.
    const bool hasAll = std::ranges::all_of(data->allGroupDataDic, [&](const auto& group) { return isDone(group.second.allTileIndexData); });
    if (again && (!hasAll || content->activityMiniGameEnum != ActivityMiniGameEnum::Doll)) return isOpen;
    // Must come before the groups are looked at, because this tile has to count as open there.
    // With "3_7" open, tile 12 completes the group of 3, 7 and 12, and its reward is added. A
    // group without this tile gives nothing, and a tile opened again completes none.
    if (!again) open = open.str() + (open.str().empty() ? "" : "_") + std::to_string(index);
    std::vector<RewardItem> rewards = tile->rewardList;
    for (const auto& [groupID, group] : data->allGroupDataDic)
        if (!again && std::ranges::count(group.allTileIndexData, index) && isDone(group.allTileIndexData))
            rewards.insert(rewards.end(), group.rewardList.begin(), group.rewardList.end());
    // Each reward is judged by itself: one without room is exchanged, the others stay as they are.
    for (RewardItem& reward : rewards)
        if (!HasRoom(pages, {reward})) reward = {RewardType::Item, Const::SnapperId, inPlaceOfAPiece};
    reply.set("miniGameActivityID", id).set("openTileDatas", open);
    // `Give` knows one kind of failure, and here it is told as `tooPoor`.
    return Give(game, pages, {tile->costItemID, tile->costItemNum}, rewards, reply) == 1 ? 1 : tooPoor;
}

// --- votes ---

const VoteActivityData* Vote(int id) { return Find(&ActivityType_17::voteActivityID, id) ? Known(Activities::All().allVoteActicityDataDic, id) : nullptr; }

// The others go on voting until the end, some sides faster than others.
std::int64_t VotesOfOthers(const VoteActivityData& vote, int side) {
    constexpr std::int64_t first = 1577808000;   // the new year of 2020
    // Seconds for one vote, from 240 to 360. Vote 1 has 360 for side 1 and 306 for side 2, so an
    // hour brings about 10 and 11 votes. Nothing is stored: the number follows from vote, side and
    // clock, and stands still after the end because the time is capped there.
    const std::int64_t pace = 240 + (vote.voteActivityID * 17 + side * 23) % 41 * 3, now = std::min(GameServer::Now(), vote.voteEndTime);
    return std::max<std::int64_t>(0, now - first) / pace;
}
int Own(const Json& state, int side) { return state["own"][std::to_string(side)].i32(); }
// An entry is the side, all its votes and the player's own among them: with 5000 from others and
// 20 of the player, "1#5020#20".
Json Standing(const VoteActivityData& vote, const Json& state) {
    Json list = Json::array();
    for (const int side : {1, 2})
        list.push(std::to_string(side) + "#" + std::to_string(VotesOfOthers(vote, side) + Own(state, side)) + "#" + std::to_string(Own(state, side)));
    return list;
}

int CastVote(GameServer& game, Json& pages, const Json& request, Json& reply) {
    const int id = request["voteActivityID"].i32();
    const VoteActivityData* vote = Vote(id);
    if (!vote) return refused;
    Json& state = Of(pages, "votes", id);
    std::vector<RewardItem> costs, rewards;
    // One bad entry refuses the whole request. An empty list passes through with no costs and no
    // rewards, and still gets the standing.
    for (const Json& entry : request["dataList"]) {
        // The added sign is for an entry without a count, as `fields[1]` is read without a check.
        const std::vector<std::string> fields = MyStringUtil::Split(entry.str() + "#", '#');
        const VoteCharacter* option = vote->allCharacterDic.Find(fields[0]);
        const int count = std::atoi(fields[1].c_str());
        if (!option || count < 1 || count > 1'000'000 || !vote->CheckVoteOpen()) return refused;
        costs.emplace_back(RewardType::Item, option->costItemID, count);
        // Works on a copy, for the option belongs to the shared table. Rewards of the same item
        // are added up: two of it per vote and three votes make one entry of six.
        for (RewardItem reward : option->rwdList) {
            reward.rewardItemNum *= count;
            const auto same = std::ranges::find(rewards, reward.rewardItemID, &RewardItem::rewardItemID);
            if (same == rewards.end()) rewards.push_back(reward);
            else same->rewardItemNum += reward.rewardItemNum;
        }
        // Stored in points of popularity, not in votes cast: three votes for an option worth 10
        // add 30.
        state.at("own").set(std::to_string(option->index), Own(state, option->index) + count * option->addPopularityValue);
    }
    state.set("who", request["playerData"]);       // also of who only looks at the votes
    reply.set("voteActivityID", id).set("characterList", Standing(*vote, state));
    return Give(game, pages, costs, rewards, reply);
}
int BuyFromVote(GameServer& game, Json& pages, const Json& request, Json& reply) {
    const int id = request["voteActivityID"].i32();
    const VoteActivityData* vote = Vote(id);
    // No running vote also means no offer, so the one check below covers both.
    const VoteConversion* offer = vote ? vote->allConversionDic.Find(std::atoi(request["activityRwdIDs"].str().c_str())) : nullptr;
    if (!offer) return refused;
    Json& taken = Of(pages, "votes", id).at("taken");
    // Compares what was taken so far, hence before `Take` raises the number for this purchase.
    if (IsSoldOut(pages, offer->rewardList, offer->limit, Activities::Taken(taken, offer->conversionID))) return refused;
    Activities::Take(taken, offer->conversionID);
    reply.set("voteActivityID", id).set("rwdState", taken);
    return Give(game, pages, std::vector{offer->Cost()}, offer->rewardList, reply);
}

struct Voter {
    std::string who;                             // "20001#栗子家#5#栗子#19_3#18_1#20_1"
    int votes = 0;
    bool isPlayer = false;
};
std::vector<Voter> Voters(int vote, int side, const Json& state) {
    std::vector<Voter> voters;
    for (const Json& player : Players::All()) {
        const int id = player["id"].i32();
        // Puts each neighbour on one side for the length of a vote: 20001 stands on side 1 in vote
        // 1 and on side 2 in vote 2.
        if ((id + vote) % 2 + 1 != side) continue;
        std::string who = std::to_string(id);
        for (const char* field : {"hotel", "level", "name", "avatar", "frame", "title"}) who += "#" + MyJsonUtils::readString(player, field);
        // Follows from score and id, so it is the same at each request: a score of 4000 and the id
        // 20001 give 20 + 7 + 1 = 28 votes.
        voters.push_back({who, player["score"].i32() / 200 + id * 31 % 97 + 1});
    }
    // Without votes of their own the player isn't in the list. The text for the row is the one
    // that `CastVote` stored last.
    if (const int own = Own(state, side)) voters.push_back({state["who"].str(), own, true});
    std::ranges::sort(voters, std::greater(), &Voter::votes);
    return voters;
}
// Both sides are ranked anew at each request. The list stops after 100 rows, but the player's
// place is looked for in all: at place 140 there is no row, yet `playerRank` says 140. 0 means
// that the player isn't among them.
int Ranks(Json& pages, int id, Json& reply) {
    constexpr std::size_t shown = 100;
    if (!Vote(id)) return refused;
    Json sides = Json::array();
    for (const int side : {1, 2}) {
        const std::vector<Voter> voters = Voters(id, side, Of(pages, "votes", id));
        Json list = Json::array();
        int own = 0;
        for (std::size_t i = 0; i < voters.size(); ++i) {
            if (voters[i].isPlayer) own = static_cast<int>(i) + 1;
            if (i < shown) list.push(std::to_string(i + 1) + "#" + voters[i].who + "#" + std::to_string(voters[i].votes));
        }
        sides.push(Json::object({{"index", side}, {"rankDataList", list}, {"playerRank", own}}));
    }
    reply.set("voteActivityID", id).set("characterDataList", sides);
    return 1;
}
// "daily" is 0 or absent while the gift can be had, 1 once it was taken, until `BeginDay` sets it
// back.
int VoteGift(GameServer& game, Json& pages, int id, Json& reply) {
    const VoteActivityData* vote = Vote(id);
    Json& taken = Of(pages, "votes", id).at("daily");
    if (!vote || vote->dailyRwdItemList.empty() || taken.i32() != 0) return refused;
    taken = 1;
    reply.set("voteActivityID", id).set("getDailyRwd", 1);
    return Give(game, pages, {}, vote->dailyRwdItemList, reply);
}

// --- wheels ---

constexpr int tiles = 10, rollsUntilNew = 8;

// The first item stands for the whole reward, so a reward must have at least one.
bool Has(const Json& pages, const TurntableRwdData& reward) { return Owned(pages, reward.rewardItems.front().rewardItemID) > 0; }
int Collected(const Json& pages, const TurntableActivityData& wheel) {
    return static_cast<int>(std::ranges::count_if(wheel.Collectables(), [&](const TurntableRwdData* reward) { return Has(pages, *reward); }));
}

// `from` may not be empty, as the result is used without a check. Weights below 1 are raised to 1,
// so that whatever stands in the list can be drawn.
const TurntableRwdData& Draw(const std::vector<const TurntableRwdData*>& from) {
    OrderedMap<const TurntableRwdData*, float> weights;
    for (const TurntableRwdData* reward : from) weights.Set(reward, std::max(1.0f, reward->weight));
    return **CommonUtils::GetRandomDataFromWeightList(weights);
}
// What is collected stays on the wheel; anything else as long as it can be used.
bool IsOffered(const Json& pages, const TurntableRwdData& reward) { return reward.collectType != 0 || HasRoom(pages, reward.rewardItems); }
// `certain`: the player gets something new now, wherever the wheel stops.
std::string Tile(const Json& pages, const TurntableActivityData& wheel, TurntableTileType size, bool certain) {
    std::vector<const TurntableRwdData*> all, missing;
    for (const auto& [index, reward] : wheel.allTurntableRwdDataDic.at(size)) {
        if (IsOffered(pages, reward)) all.push_back(&reward);
        if (reward.collectType != 0 && !Has(pages, reward)) missing.push_back(&reward);
    }
    // If nothing of this size is missing, the tile comes from all that are offered even when
    // `certain` is set; `Roll` keeps the promise in that case. The text is the reward's index
    // followed by "#0".
    return std::to_string(Draw(certain && !missing.empty() ? missing : all).index) + "#0";
}
// One tile for each size, in the same order. `Refresh` and `Roll` rely on it: they take the size
// from the list by the tile's place.
Json Lay(const Json& pages, const TurntableActivityData& wheel, const std::vector<TurntableTileType>& sizes, bool certain) {
    Json laid = Json::array();
    for (const TurntableTileType size : sizes) laid.push(Tile(pages, wheel, size, certain));
    return laid;
}
// Fills in what is missing and leaves the rest, so that the tiles lie as they were between two
// requests. Both kinds of roll share the one counter "left".
Json& Wheel(Json& pages, const TurntableActivityData& wheel) {
    Json& state = Of(pages, "wheels", wheel.turntableActivityID);
    if (!state.has("left")) state.set("left", rollsUntilNew);
    if (state["tiles"].empty()) state.set("tiles", Lay(pages, wheel, wheel.tableTypeList, false));
    if (state["special"].empty()) state.set("special", Lay(pages, wheel, wheel.specialTableTypeList, false));
    return state;
}
// Something else takes the place of what has become useless since; the rest lies as the player has seen it.
void Refresh(const Json& pages, const TurntableActivityData& wheel, Json& state) {
    for (const auto& [field, sizes] : {std::pair("tiles", &wheel.tableTypeList), {"special", &wheel.specialTableTypeList}})
        for (std::size_t place = 0; place < sizes->size(); ++place) {
            const TurntableTileType size = sizes->at(place);
            const TurntableRwdData* reward = wheel.Reward(size, TableTileData(state[field][place].str()).index);
            // Also when the table no longer has the reward. With one roll left the new tile must
            // again be something the player lacks, where its size allows that.
            if (!reward || !IsOffered(pages, *reward)) state.at(field).at(place) = Tile(pages, wheel, size, state["left"].i32() == 1);
        }
}

// What a roll costs is paid as it begins: `wheelTicket` says so until its reward is asked for.
bool Pay(GameServer& game, Json& pages, const RewardItem& cost) {
    // A copy, because the page is emptied next, so that one payment serves one roll. If it names
    // exactly this cost, as in "4_1#1", nothing more is taken; otherwise the roll is paid here.
    const Json paid = pages["wheelTicket"];
    if (!paid.empty()) pages.set("wheelTicket", Json::array());
    return (paid.size() == 1 && paid[0].str() == cost.rewardItemID + "#" + std::to_string(cost.rewardItemNum)) || Trade(game, pages, std::vector{cost}, {});
}
void GiveBack(GameServer& game, Json& pages) {
    const Json paid = pages["wheelTicket"];
    if (paid.empty()) return;
    pages.set("wheelTicket", Json::array());
    // The entries are stored without the type of the reward, so "4_1#1" becomes "1#4_1#1".
    for (const Json& item : paid) Trade(game, pages, {}, Json("1#" + item.str()));
}

int Roll(GameServer& game, Json& pages, const Json& request, bool isSpecial, Json& reply) {
    const int id = request["turntableActivityID"].i32(), place = request["selectIndex"].i32();
    const auto* wheel = Known(Activities::All().allTurntableActivityDataDic, id);
    // Has to be worked out before `Pay`, which empties the page.
    const bool isOn = Find(&ActivityType_18::turntableActivityID, id) || !pages["wheelTicket"].empty();  // it may end while one turns
    // `Pay` stands last, so that a request refused for another reason costs nothing.
    if (!wheel || !isOn || place < 0 || place >= tiles || !Pay(game, pages, isSpecial ? wheel->specialCostItem : wheel->costItem)) return refused;
    Json& state = Wheel(pages, *wheel);
    const char* field = isSpecial ? "special" : "tiles";
    const std::vector<TurntableTileType>& sizes = isSpecial ? wheel->specialTableTypeList : wheel->tableTypeList;
    const TurntableTileType size = sizes.at(place);
    // The tile that has been lying there, not a new draw, so the player gets what the wheel has
    // shown.
    const TurntableRwdData* tile = wheel->Reward(size, TableTileData(state[field][place].str()).index);
    if (!tile) return refused;
    const auto isMissing = [&pages](const TurntableRwdData* reward) { return reward->collectType != 0 && !Has(pages, *reward); };
    // This also covers the other kind of roll: its tiles were laid earlier, when the shared
    // counter didn't yet promise anything.
    if (state["left"].i32() == 1 && !isMissing(tile)) {  // of this size nothing is missing, but the player was promised something new
        std::vector<const TurntableRwdData*> missing = wheel->Collectables();
        std::erase_if(missing, std::not_fn(isMissing));
        if (!missing.empty()) tile = &Draw(missing);
    }
    // Must be known before the rewards are traded, for afterwards the player has the item and it
    // would no longer count as new.
    const bool isNew = isMissing(tile);
    std::vector<RewardItem> rewards = tile->rewardItems;
    // Without room for the rewards the size of the place decides on 30, 10 or 5 of another item,
    // even if the reward was drawn from a different size.
    if (!HasRoom(pages, rewards)) rewards = {RewardItem("1#2_3#" + std::to_string(size == TurntableTileType::Big ? 30 : size == TurntableTileType::Mid ? 10 : 5))};
    if (!Trade(game, pages, {}, rewards)) return refused;
    const Goods forAll = Fitting(pages, wheel->allCollectRwd);
    // Comes after the trade above, so that a last missing piece already counts. "all" lets the
    // player have this once.
    if (!state["all"].i32() && Collected(pages, *wheel) == static_cast<int>(wheel->Collectables().size()) && Trade(game, pages, {}, forAll)) {
        state.set("all", 1);
        rewards.insert(rewards.end(), forAll.begin(), forAll.end());
    }
    // Counts 8, 7 and so on down to 1. After seven rolls without anything new it is 1, the next
    // tiles are laid with `certain`, and the eighth roll brings something new if anything is
    // missing. With nothing missing it stays at 1.
    state.set("left", isNew ? rollsUntilNew : std::max(1, state["left"].i32() - 1));
    // Needs the new counter from the line above. Just the tiles of this kind are laid again; those
    // of the other stay.
    state.set(field, Lay(pages, *wheel, sizes, state["left"].i32() == 1));
    reply.set("turntableActivityID", id).set(isSpecial ? "specialTableDatas" : "tableDatas", state[field]).set("getAllCollectRwd", state["all"].i32());
    reply.set("rewardLeftCount", state["left"]).set("rwdList", RewardTexts(rewards));
    return 1;
}
int DailyRow(GameServer& game, Json& pages, const Json& request, Json& reply) {
    const int id = request["turntableActivityID"].i32(), index = request["rwdIndex"].i32();
    const auto* wheel = Find(&ActivityType_18::turntableActivityID, id) ? Known(Activities::All().allTurntableActivityDataDic, id) : nullptr;
    if (!wheel) return refused;
    Json& taken = Wheel(pages, *wheel).at("daily");
    const auto row = std::ranges::find(wheel->allDailyRwdDic, index, &TurntableDailyRwd::index);
    // The row has to be found before its number is compared. `taken` holds the indices claimed
    // since the day began, so each row can be had once a day as long as enough is collected.
    if (row == wheel->allDailyRwdDic.end() || Collected(pages, *wheel) < row->needNum || std::ranges::count(taken.items(), Json(index))) return refused;
    taken.push(index);
    reply.set("turntableActivityID", id).set("dailyRwdState", taken);
    return Give(game, pages, {}, Fitting(pages, row->rwds), reply);
}
int BuyTickets(GameServer& game, Json& pages, const Json& request, Json& reply) {
    constexpr int most = 99;
    const int id = request["turntableActivityID"].i32(), offer = request["exchangeTypeIndex"].i32(), count = request["count"].i32();
    const auto* wheel = Find(&ActivityType_18::turntableActivityID, id) ? Known(Activities::All().allTurntableActivityDataDic, id) : nullptr;
    if (!wheel || offer < 0 || offer >= static_cast<int>(wheel->allTurntableExchangeDataList.size()) || count < 1 || count > most) return refused;
    // A copy, since cost and rewards are multiplied in place and the table must keep the price of
    // one. Both take the same factor: a cost of 10 becomes 50 for a count of 5.
    TurntableExchangeData sums = wheel->allTurntableExchangeDataList[offer];
    sums.exchangeCostItem.rewardItemNum *= count;
    for (RewardItem& reward : sums.exchangeRwd) reward.rewardItemNum *= count;
    reply.set("turntableActivityID", id);
    return Give(game, pages, std::vector{sums.exchangeCostItem}, sums.exchangeRwd, reply);
}

void BeginDay(Json& pages) {
    Json& all = pages.at("activities");
    // Copies, because the loops write into the same pages that they would otherwise walk through.
    // Just records that exist are touched, and in them just what is daily: votes, purchases, tiles
    // and the counter stay.
    const Json votes = all["votes"], wheels = all["wheels"];
    for (const auto& [id, state] : votes.members()) all.at("votes").at(id).set("daily", 0);
    for (const auto& [id, state] : wheels.members()) all.at("wheels").at(id).set("daily", Json::array());
}
}  // namespace

void Activities::TellGames(GameServer& game, Json& pages, Json& reply) {
    // Done first, so that a payment left over from a roll without an answer is back before
    // `Refresh` judges what the player has room for.
    GiveBack(game, pages);
    Json games = Json::array(), votes = Json::array(), wheels = Json::array();
    for (const auto* content : Running<ActivityType_16>())
        games.push(Json::object({{"miniGameActivityID", content->miniGameActivityID}, {"openTileDatas", Of(pages, "tiles", content->miniGameActivityID).str()}}));
    for (const auto* content : Running<ActivityType_17>())
        if (const auto* vote = Known(All().allVoteActicityDataDic, content->voteActivityID)) {
            const Json& state = Of(pages, "votes", vote->voteActivityID);
            // -1 where there is no gift or the vote isn't open, 0 while it can be had, 1 when it
            // was taken.
            const int daily = vote->dailyRwdItemList.empty() || !vote->CheckVoteOpen() ? -1 : state["daily"].i32();
            votes.push(Json::object({{"voteActivityID", vote->voteActivityID}, {"characterList", Standing(*vote, state)},
                                     {"rwdState", state["taken"].isArray() ? state["taken"] : Json::array()}, {"getDailyRwd", daily}}));
        }
    for (const auto* content : Running<ActivityType_18>())
        if (const auto* data = Known(All().allTurntableActivityDataDic, content->turntableActivityID)) {
            // In this order: `Wheel` makes sure that tiles lie there, `Refresh` exchanges those
            // that are no longer of use, and the entry below reads the result through the same
            // reference.
            Json& state = Wheel(pages, *data);
            Refresh(pages, *data, state);
            wheels.push(Json::object({{"turntableActivityID", data->turntableActivityID}, {"dailyRwdState", state["daily"].isArray() ? state["daily"] : Json::array()},
                                      {"getAllCollectRwd", state["all"].i32()}, {"tableDatas", state["tiles"]}, {"specialTableDatas", state["special"]}, {"rewardLeftCount", state["left"]}}));
        }
    reply.set("activityMiniGameData", games).set("voteActivityData", votes).set("turntableActivityData", wheels);
}

void Activities::InstallGames(GameServer& game) {
    game.onceADay.push_back([](Json& pages, const NewDay&) { BeginDay(pages); });
    GameServer::On(4351, [&game](Json& pages, const Json& request, Json& reply) { return OpenTile(game, pages, request, reply); });
    GameServer::On(4361, [&game](Json& pages, const Json& request, Json& reply) { return CastVote(game, pages, request, reply); });
    GameServer::On(4362, [&game](Json& pages, const Json& request, Json& reply) { return BuyFromVote(game, pages, request, reply); });
    GameServer::On(4363, [](Json& pages, const Json& request, Json& reply) { return Ranks(pages, request["voteActivityID"].i32(), reply); }, false);
    GameServer::On(4364, [&game](Json& pages, const Json& request, Json& reply) { return VoteGift(game, pages, request["voteActivityID"].i32(), reply); });
    // 4371 and 4372 are the same roll; the flag chooses cost, sizes and tiles.
    GameServer::On(4371, [&game](Json& pages, const Json& request, Json& reply) { return Roll(game, pages, request, false, reply); });
    GameServer::On(4372, [&game](Json& pages, const Json& request, Json& reply) { return Roll(game, pages, request, true, reply); });
    GameServer::On(4373, [&game](Json& pages, const Json& request, Json& reply) { return DailyRow(game, pages, request, reply); });
    GameServer::On(4374, [&game](Json& pages, const Json& request, Json& reply) { return BuyTickets(game, pages, request, reply); });
}

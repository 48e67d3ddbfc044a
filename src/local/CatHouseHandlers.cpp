// The houses of the player's cats. They lie in "catHouses", by number, with the fields of the message that reads one; what all of them
// share lies in "catProfile".
//
// A cat's needs are the client's affair: the server keeps what it is told, after reading it as the client will.
#include <algorithm>
#include <cstdio>
#include <cstring>
#include <set>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "game/cathouse/CatHouses.h"
#include "game/cats/CatDressLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/RewardItem.h"
#include "lib/Utf8.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
// Runs the cats' houses as Json objects, found by number or, through HomeOf, by who lives there. A
// house has to be ready before anybody moves in, and SetResident wipes what belonged to the last
// resident. Costs and conditions come from the CatHouseLoader table, and goods move through Trade.
// As Trade is handed all pages, a house that is changed after paying is looked up again. Reports
// from the client are parsed, filtered or bounded before they are stored, and each handler has its
// own negative codes.
constexpr int refused = -1;
constexpr std::int64_t tolerance = 2;          // seconds by which the player's clock may be ahead
constexpr int litterADay = 3;
// Diary and photo are measured in bytes, the name in decoded characters.
constexpr std::size_t longestDiary = 16384, longestPhoto = 400, longestName = 12;

Json& Houses(Json& pages) { return pages.at("catHouses"); }
Json& Profile(Json& pages) { return pages.at("catProfile"); }
// Text that is no number becomes 0, which HomeOf takes for no cat.
int Id(const Json& text) { return std::atoi(text.str().c_str()); }
bool Has(const Json& list, const Json& value) { return std::find(list.begin(), list.end(), value) != list.end(); }

Json* HomeOf(Json& pages, int catId) {         // null: it has none
    // An empty house has catId 0, so without the test for > 0 a request without a cat would find
    // the first empty house. The result is fetched anew with `at`, because the caller wants to
    // write to it.
    for (const auto& [number, house] : Houses(pages).members())
        if (catId > 0 && house["catId"].i32() == catId) return &Houses(pages).at(number);
    return nullptr;
}
Json* HomeOf(Json& pages, const Json& request) { return HomeOf(pages, Id(request["catId"])); }
// With readyTime 100 the house is ready from 98 on.
bool IsReady(const Json& house) { return GameServer::Now() + tolerance >= house["readyTime"].i64(); }

// --- building ---

void SetResident(Json& house, int catId, bool isTrial) {  // nothing is left of the one before
    // Also empties a house, with catId 0, and then startLiveTime is 0 as well. Furniture,
    // wallpaper and the times of building belong to the house and stay.
    house.set("catId", catId).set("isTryPlay", isTrial ? 1 : 0).set("startLiveTime", catId > 0 ? GameServer::Now() : 0).set("kizunaLv", 0);
    house.set("mood", CatHouseData::MoodBase).set("stateDatas", Json::array()).set("buffDatas", Json::array()).set("diary", Json::array());
    // A null here means that nobody is away; the trip handlers test it with isObject.
    house.set("trip", Json());
}

int Read(Json& pages, const std::string& number, Json& reply) {
    constexpr int notBuilt = -2;
    const Json* house = Houses(pages).find(number);
    if (!house) return notBuilt;
    for (const char* field : {"placeDatas", "constDatas", "wallGround", "mood", "stateDatas", "buffDatas", "kizunaLv", "startBuildTime", "diary",
                              "startLiveTime", "isTryPlay"})
        reply.set(field, (*house)[field]);
    const Json& trip = (*house)["trip"];
    // Sent as text, and left out when nobody lives there.
    if (const int catId = (*house)["catId"].i32(); catId > 0) reply.set("catId", std::to_string(catId));
    // The later of departure and last find: a trip begun at 100 without finds gives 100, after a
    // find at 160 it gives 160. Without a trip both are 0.
    reply.set("lastTripTime", std::max(trip["start"].i64(), trip["last"].i64()));
    // The time still to wait, not a moment; for a finished house it is 0 instead of a negative
    // number.
    reply.set("lastBuildTime", std::max<std::int64_t>(0, (*house)["readyTime"].i64() - GameServer::Now()));
    return 1;
}

// One after the other: the next one, once the last is ready.
int Build(GameServer& game, Json& pages, const std::string& number, Json& reply) {
    constexpr int tooPoor = -2, exists = -3, tooMany = -4;
    const auto& houses = Houses(pages).members();
    const int built = static_cast<int>(houses.size());
    // Houses are numbered from 0 but the table's rows from 1: the first house is "0" and costs
    // what row 1 says.
    const auto price = Table<CatHouseLoader>().BuildInfoDic.find(built + 1);
    if (Houses(pages).has(number)) return exists;
    if (built >= Table<CatHouseLoader>().buildMax || price == Table<CatHouseLoader>().BuildInfoDic.end()) return tooMany;
    const bool isIdle = std::all_of(houses.begin(), houses.end(), [](const auto& house) { return IsReady(house.value); });
    // With two houses built only "2" is accepted, and only when both are ready. Numbers therefore
    // stay without gaps, which the count in `built` relies on.
    if (number != std::to_string(built) || !isIdle) return refused;
    // Paid last, after every other reason to refuse.
    if (!Trade(game, pages, price->second.matReq, {})) return tooPoor;
    Json house = Json::object({{"wallGround", ""}, {"startBuildTime", GameServer::Now()}, {"readyTime", GameServer::Now() + price->second.costTime}});
    // Fills in the fields of an empty house, so that readers find them before anyone moves in.
    SetResident(house, 0, false);
    Houses(pages).set(number, house);
    reply.set("startBuildTime", GameServer::Now()).set("lastBuildTime", price->second.costTime);
    return 1;
}
int SpeedUp(GameServer& game, Json& pages, const std::string& number) {
    constexpr int notBuilt = -2, tooPoor = -3;
    Json* house = Houses(pages).find(number);
    if (!house) return notBuilt;
    // A finished house costs nothing more.
    if (IsReady(*house)) return 1;
    // The row is one above the number, as in Build: house "2" pays by row 3.
    if (!Trade(game, pages, Table<CatHouseLoader>().BuildInfoDic.at(std::atoi(number.c_str()) + 1).accReq, {})) return tooPoor;
    // Looked up again instead of going through `house`, which was fetched before Trade had the
    // pages.
    Houses(pages).at(number).set("readyTime", GameServer::Now());
    return 1;
}

// What stands there, or its paper and its floor: "2#0".
int Decorate(Json& pages, const Json& request) {
    constexpr int wallAndFloor = 4;
    const std::string number = request["catHouseId"].str();
    if (!Houses(pages).has(number)) return refused;
    Json& house = Houses(pages).at(number);
    if (request["editType"].i32() != wallAndFloor) return EditPlaces(pages, house, request);
    int wall = -1, ground = -1;
    // Suit 0 is free. Otherwise the item's number is the suit times ten plus the part: suit 3
    // needs "6_39" for the wall and "6_38" for the floor.
    const auto isOwned = [&](int suit, int part) { return suit == 0 || Owned(pages, "6_" + std::to_string(suit * 10 + part)) > 0; };
    if (std::sscanf(request["wallGround"].str().c_str(), "%d#%d", &wall, &ground) != 2 || !isOwned(wall, 9) || !isOwned(ground, 8)) return refused;
    // Written from the two numbers and not from the client's text, so nothing that followed them
    // is kept.
    house.set("wallGround", std::to_string(wall) + "#" + std::to_string(ground));
    return 1;
}

// --- residents ---

int Invite(Json& pages, const Json& request, Json& reply) {
    constexpr int no = -2;
    enum Mode { moveIn = 1, moveOut = 2, tryOut = 3, stay = 4 };
    const int mode = request["mode"].i32(), catId = Id(request["catId"]);
    Json* house = Houses(pages).find(request["catHouseId"].str());
    const auto* cat = Table<CatHouseLoader>().id2CatDic.Find(catId);
    if (!house || !cat || !IsReady(*house)) return no;
    const int resident = (*house)["catId"].i32();
    const bool isOwned = FindCat(pages, catId).has_value();
    if (mode == moveIn || mode == tryOut) {
        // The house must be empty and the cat without another home, so a cat lives in one house at
        // most. Moving in takes a cat of the player's own, a trial one that the table allows.
        if (resident > 0 || HomeOf(pages, catId) || !(mode == moveIn ? isOwned : cat->TryPlayble())) return no;
        SetResident(*house, catId, mode == tryOut);
        reply.set("kizunaLv", 0).set("startLiveTime", GameServer::Now());
        return 1;
    }
    // Leaving and staying are for the cat that lives here. Staying also needs the player to have
    // it by now, and an unknown mode ends here too.
    if (resident != catId || (mode != moveOut && (mode != stay || !isOwned))) return no;
    // A stay only drops the mark of the trial: bond, mood and diary go on. Moving out clears them
    // all.
    if (mode == moveOut) SetResident(*house, 0, false);
    else house->set("isTryPlay", 0);
    return 1;
}

int SaveState(Json& pages, const Json& request) {
    constexpr int notBuilt = -2, nobody = -3, building = -4;
    Json* house = Houses(pages).find(request["catHouseId"].str());
    if (!house) return notBuilt;
    if (!IsReady(*house)) return building;
    if ((*house)["catId"].i32() < 1) return nobody;
    CatHouses reading;
    CatHouseData state(reading, 0);
    // The stored records are read first and the client's after them, into one state. What is kept
    // is what this state gives back, not the text that was sent.
    state.ReadStateRecords((*house)["stateDatas"]);
    state.ReadStateRecords(request["stateDatas"]);
    Json records = Json::array();
    for (const std::string& record : state.GetStateRecords()) records.push(record);
    house->set("stateDatas", records);
    return 1;
}

int SaveFeelings(Json& pages, const Json& request) {
    Json* house = HomeOf(pages, request);
    if (!house) return refused;
    std::set<int> kinds;
    Json states = Json::array();
    for (const Json& record : request["buffDatas"]) {
        int kind = -1;
        long long start = 0;
        // A record that can't be read, or whose kind is 无聊 or above it, is passed over without
        // refusing the rest.
        if (std::sscanf(record.str().c_str(), "%d#%lld", &kind, &start) != 2 || kind >= static_cast<int>(CHbuff::无聊)) continue;
        // The table is asked first, so only known kinds enter the set. Of two records of one kind
        // the first is kept.
        const bool isNew = Table<CatHouseLoader>().BuffInfoDic.Find(static_cast<CHbuff>(kind)) && kinds.insert(kind).second;
        if (isNew) states.push(std::to_string(kind) + "#" + std::to_string(start));
    }
    // A mood of 130 is stored as 100, and one below zero as 0.
    house->set("buffDatas", states).set("mood", std::clamp(request["mood"].f64(), 0.0, 100.0));
    return 1;
}

// A page is known by its date, the first part of its text: the client's numbers of days change their meaning at midnight.
int SaveDiary(Json& pages, const Json& request) {
    constexpr int noHouse = -2;
    Json* house = HomeOf(pages, request);
    const std::string& text = request["diary"].str();
    if (!house) return noHouse;
    if (text.size() > longestDiary || text.find_first_not_of("0123456789_#-") != std::string::npos) return refused;
    // "5_12#…" gives "5_12"; a text without '#' is its own date.
    const auto dateOf = [](const Json& page) { return page.str().substr(0, page.str().find('#')); };
    std::set<std::string> kept;
    for (int day = 0; day < CatHouseData::DiaryAmount; ++day) {
        // Counts back from today over DiaryAmount days. The tolerance lets a page through from a
        // player whose clock has just passed midnight while the server's hasn't.
        const GameDate date = DateUtils::UnixToDataTime(GameServer::Now() + tolerance - day * DateUtils::Day);
        kept.insert(std::to_string(date.month) + "_" + std::to_string(date.day));
    }
    Json& diary = house->at("diary");
    // Drops the page of the same date, which the new one replaces, and those whose day has fallen
    // out of the range. The diary so holds one page a day and can't grow without end.
    std::erase_if(diary.items(), [&](const Json& page) { return dateOf(page) == dateOf(text) || !kept.contains(dateOf(page)); });
    if (!kept.contains(dateOf(text))) return refused;
    diary.push(text);
    return 1;
}

// --- bonds. The first level is a greeting: whoever has moved in gets it for nothing ---

int RaiseBond(GameServer& game, Json& pages, const Json& request, Json& reply) {
    constexpr int noHouse = -2, lacking = -3, tooDistant = -4;
    Json* house = HomeOf(pages, request);
    if (!house) return noHouse;
    const int next = (*house)["kizunaLv"].i32() + 1;
    const auto needs = Table<CatHouseLoader>().KizunaInfoDic.find(next);
    if (needs == Table<CatHouseLoader>().KizunaInfoDic.end()) return refused;
    const auto cat = FindCat(pages, Id(request["catId"]));
    if (next > CatHouseData::KizunaLvBase) {
        // A cat that is only on trial has no record and counts with closeness 0.
        if ((cat ? cat->closenessLv : 0) < needs->second.loveLvReq) return tooDistant;
        if (!Trade(game, pages, needs->second.exList, {})) return lacking;
    }
    // Found again, because `house` dates from before Trade.
    HomeOf(pages, request)->set("kizunaLv", next).set("mood", CatHouseData::MoodAfterLvUp);
    reply.set("kizunaLv", next);
    return 1;
}
int LowerBond(Json& pages, const Json& request, Json& reply) {
    Json* house = HomeOf(pages, request);
    const int to = request["toLv"].i32();
    // One step at a time: from 4 only 3 is accepted, and never below KizunaLvBase. Nothing is paid
    // back.
    if (!house || to < CatHouseData::KizunaLvBase || to != (*house)["kizunaLv"].i32() - 1) return refused;
    house->set("kizunaLv", to);
    reply.set("kizunaLv", to);
    return 1;
}

// --- finds: small things, by where they lie ---

const std::vector<const char*>& FindsAt(TripPlace place) {
    static const std::map<TripPlace, std::vector<const char*>> finds{
        {TripPlace::none, {"1#2_1#40", "1#2_1#60", "1#5_2#1", "1#5_12#1", "1#16_5#1"}},  // under a cat's bed
        {TripPlace::beach, {"1#2_1#50", "1#14_3#1", "1#14_4#1", "1#14_5#2", "1#14_1#2", "1#15_5#1", "1#14_6#1"}},
        {TripPlace::forest, {"1#2_1#60", "1#13_1#2", "1#13_5#1", "1#5_1#2", "1#16_6#1", "1#15_4#1", "1#5_3#1"}},
        {TripPlace::coffee, {"1#2_1#80", "1#4_2#2", "1#4_13#1", "1#4_10#1", "1#5_12#2", "1#17_6#1", "1#2_2#1"}}};
    // `at` throws for a place that isn't listed, so each place in the table of trips needs its row
    // here. `none` serves the litter and isn't on a trip.
    return finds.at(place);
}
std::string Find(TripPlace place) { return CommonUtils::GetRandomOf(FindsAt(place)); }

int GoTrip(Json& pages, const Json& request) {
    constexpr int noPlace = -2, noSchedule = -3, isAway = -4;
    Json* house = HomeOf(pages, request);
    const auto place = Table<CatHouseLoader>().tripPlaceInfoDic.find(static_cast<TripPlace>(request["place"].i32()));
    if (!house) return refused;
    // How far the cat will go depends on its bond: the level must reach the place's reqLv.
    if (place == Table<CatHouseLoader>().tripPlaceInfoDic.end() || (*house)["kizunaLv"].i32() < place->second.reqLv) return noPlace;
    const auto& schedules = Table<CatHouseLoader>().scheduleList;
    if (std::none_of(schedules.begin(), schedules.end(), [&](const auto& one) { return one.id == Id(request["schedule"]); })) return noSchedule;
    if ((*house)["trip"].isObject()) return isAway;
    // `last` at 0 means that nothing has been looked for yet; TravelOn knows the first minute by
    // it.
    house->set("trip", Json::object({{"place", request["place"]}, {"start", GameServer::Now()}, {"last", 0}, {"finds", Json::array()}}));
    return 1;
}
// Something turns up in two of five minutes, and always in the first. What lies there is the player's when the trip ends.
int TravelOn(Json& pages, const Json& request, Json& reply) {
    constexpr int noTrip = -2;
    constexpr std::int64_t aMinute = 55;         // as the client's frames count it
    Json* house = HomeOf(pages, request);
    if (!house || !(*house)["trip"].isObject()) return noTrip;
    Json& trip = house->at("trip");
    // Read before `last` is overwritten below.
    const bool isFirst = trip["last"].i64() == 0;
    // Too early is no error: the answer is 1 without a find. On the first call `last` is 0, so the
    // difference is far above 55 and the call goes through.
    if (GameServer::Now() - trip["last"].i64() < aMinute) return 1;
    // Set whether or not something turns up, so an unlucky minute can't be tried again at once.
    trip.set("last", GameServer::Now());
    // One find goes into both lists: the trip keeps it for ComeHome, and the reply shows it now.
    // Nothing is paid out yet.
    if (isFirst || Random::Range(0, 5) < 2) reply.at("rwd").push(trip.at("finds").push(Find(static_cast<TripPlace>(trip["place"].i32()))));
    return 1;
}
int ComeHome(GameServer& game, Json& pages, const Json& request, Json& reply) {
    constexpr int noTrip = -2;
    Json* house = HomeOf(pages, request);
    if (!house || !(*house)["trip"].isObject()) return noTrip;
    MyJsonUtils::ItemCounts finds;
    // Equal items are added up: "1#2_1#50" found twice becomes one entry of 100.
    for (const RewardItem& find : Goods((*house)["trip"]["finds"])) finds[find.rewardItemID] += find.rewardItemNum;
    // The trip ends before the goods are given, and its finds are already summed up. A second
    // request then meets noTrip.
    house->set("trip", Json());
    reply.set("rwd", RewardTexts(Goods(finds)));
    return Trade(game, pages, {}, Goods(finds)) ? 1 : refused;
}
int TakeLitter(GameServer& game, Json& pages, Json& reply) {
    constexpr int noneLeft = -2;
    const int left = Profile(pages)["garbage"].i32();
    // Set ahead of the test, so that a refusal tells the count as well; after a find it is
    // overwritten with one less.
    reply.set("garbageChance", left);
    if (left < 1) return noneLeft;
    // Drawn once and kept, so that the reply names the very thing that Trade gives.
    const Json found = Json::array({Find(TripPlace::none)});
    Profile(pages).set("garbage", left - 1);
    reply.set("garbageChance", left - 1).set("rwdList", found);
    return Trade(game, pages, {}, found) ? 1 : refused;
}

// --- what the player finds out, and keeps ---

int ReadProfile(Json& pages, Json& reply) {
    const Json& profile = Profile(pages);
    reply.set("defaultNickName", profile["nickName"].str()).set("garbageChance", profile["garbage"]);
    reply.set("secrets", profile["secrets"]).set("tripItems", profile["tripItems"]);
    // The ids are keys in the account but part of the text in the reply: cat 12 with "0#1" is sent
    // as "12#0#1".
    for (const auto& [catId, tastes] : profile["tastes"].members()) reply.at("infos").push(catId + "#" + tastes.str());
    for (const auto& [id, photo] : profile["photos"].members()) reply.at("photos").push(id + "#" + photo.str());
    return 1;
}
int SetNickName(Json& pages, const std::string& name) {
    // Trimmed for the test only: a name of nothing but blanks is refused, any other is stored as
    // typed. Twelve characters count, however many bytes they take.
    if (Utf8::Trim(name).empty() || Utf8::Decode(name).size() > longestName) return refused;
    Profile(pages).set("nickName", name);
    return 1;
}
int LearnSecret(Json& pages, int id) {
    constexpr int unknown = -2, isKnown = -3;
    if (!Table<CatHouseLoader>().id2SecretDic.contains(id)) return unknown;
    Json& secrets = Profile(pages).at("secrets");
    // Learned once; a second time gives its own code and leaves the list alone.
    if (Has(secrets, id)) return isKnown;
    secrets.push(id);
    return 1;
}
int LearnTastes(Json& pages, const Json& request) {
    const std::string& tastes = request["info"].str();
    // Three characters such as "0#1", with the '#' in the middle.
    const bool isSound = tastes.size() == 3 && tastes[1] == '#' && tastes.find_first_not_of("01#") == std::string::npos;
    if (!isSound || !Table<CatHouseLoader>().id2CatDic.Find(Id(request["catId"]))) return refused;
    // The key is made from the number, so "012" and "12" are the same cat.
    Profile(pages).at("tastes").set(std::to_string(Id(request["catId"])), tastes);
    return 1;
}
int KeepPhoto(Json& pages, const Json& request) {
    constexpr int unknown = -2;
    const int id = request["photoId"].i32();
    const std::string& photo = request["photoInfo"].str();
    // Takes an unsigned char, because isalnum isn't defined for negative values, which the bytes
    // of other scripts can be.
    const auto isPlain = [](unsigned char letter) { return std::isalnum(letter) || std::strchr("_#@.-", letter); };
    if (!Table<CatHouseLoader>().id2catPhotoDic.contains(id)) return unknown;
    if (photo.size() > longestPhoto || !std::all_of(photo.begin(), photo.end(), isPlain)) return refused;
    Profile(pages).at("photos").set(std::to_string(id), photo);
    return 1;
}
int BuyTripItems(GameServer& game, Json& pages, const Json& request, Json& reply) {
    Json& owned = Profile(pages).at("tripItems");
    Goods price;
    for (const Json& id : request["tripItems"]) {
        const auto item = Table<CatHouseLoader>().id2tripItemDic.find(id.i32());
        // An item that costs less than 1 isn't for sale. As each id joins `owned` right away, the
        // same one twice in a request is refused as well.
        if (item == Table<CatHouseLoader>().id2tripItemDic.end() || item->second.cost < 1 || Has(owned, id)) return refused;
        price.emplace_back(RewardType::Item, CurrencyKindConfig::GetItemId(item->second.costType), item->second.cost);
        owned.push(id);
        // One 1 for each item, in the order of the request.
        reply.at("stateList").push(1);
    }
    // An empty request has no price and is refused.
    return !price.empty() && Trade(game, pages, price, {}) ? 1 : refused;
}

// --- stories and achievements ---

const std::vector<const char*>& ThanksFor(CHstoryType kind) {
    static const std::vector<const char*> gift{"1#2_1#300", "1#5_12#3", "1#17_4#1", "1#5_2#3", "1#17_9#1"},
        errand{"1#2_1#800", "1#2_2#12", "1#17_2#1", "1#17_10#1"}, advice{"1#2_1#250", "1#5_3#3", "1#17_1#1", "1#13_5#3"};
    // Whatever is neither of the two named kinds is thanked from `gift`.
    return kind == CHstoryType::任务后续 ? errand : kind == CHstoryType::决定后续 ? advice : gift;
}
// One kind a day from each cat.
int FinishStory(GameServer& game, Json& pages, const Json& request, Json& reply) {
    constexpr int notAgain = -2, lacking = -3;
    const auto* story = Table<CatHouseLoader>().GetStory(request["id"].i32());
    const std::string number = std::to_string(request["catHouseId"].i32());
    const Json* house = Houses(pages).find(number);
    if (!story || !house || (*house)["catId"].i32() < 1) return refused;
    const auto pays = [](const auto& choice) { return choice.choiceRwd.starts_with("2_"); };
    // Only a story with at least one choice whose reward begins with "2_" can be finished here.
    if (std::none_of(story->choices.begin(), story->choices.end(), pays)) return refused;
    // The day is kept by the number of the house and the kind of story: kind 3 in house 1 has the
    // key "1_3". Two kinds may therefore be finished in one house on one day.
    Json& last = Profile(pages).at("stories").at(number + "_" + std::to_string(static_cast<int>(story->storyType)));
    if (DateUtils::isSameDay(last.i64(), GameServer::Now())) return notAgain;
    last = Json(GameServer::Now());
    const auto price = Table<CatHouseLoader>().id2StoryReqDic.find(story->storyGiftId);
    const Json thanks = Json::array({CommonUtils::GetRandomOf(ThanksFor(story->storyType))});
    // A story without a row of demands costs nothing. What is asked for and the thanks change
    // hands in one trade.
    if (!Trade(game, pages, price == Table<CatHouseLoader>().id2StoryReqDic.end() ? Goods() : Goods(price->second), thanks)) return lacking;
    const std::string mark = StoryMarks::Key(StoryMarks::BegunBefore(story->storyType), request["catHouseId"].i32());
    const std::string closed = StoryMarks::Closed(pages["texts"][mark].str(), story->storyType, GameServer::Now(), true);
    // An empty result leaves the mark as it stands.
    if (!closed.empty()) pages.at("texts").set(mark, closed);  // with the thanks: nobody is asked twice
    reply.set("rwd", thanks);
    return 1;
}

using Achievement = CatHouseLoader::SpEventRwd;
int Reached(Json& pages, const Achievement& row) {
    if (row.reqType == Achievement::ReqType::好感度) {
        const auto cat = FindCat(pages, row.catId);
        return cat ? cat->closenessLv : 0;
    }
    if (row.reqType == Achievement::ReqType::收集装扮) {
        const auto* clothes = Table<CatDressLoader>().catId2DecoItemDic.Find(row.catId);
        const auto isOwned = [&](const auto* item) { return Owned(pages, item->itemID) > 0; };
        // How many of this cat's clothes the player has; 0 if the table lists none for it.
        return clothes ? static_cast<int>(std::count_if(clothes->begin(), clothes->end(), isOwned)) : 0;
    }
    // Used without a test: Claim has to make sure of a home first, and does so for these kinds.
    const Json& house = *HomeOf(pages, row.catId);
    // A throwaway player and house, filled with just what the conditions look at, so that ValueIn
    // can be asked on the server too.
    CatHouses player;
    for (const Json& id : Profile(pages)["secrets"]) player.catSecretDic.insert(id.i32());
    CatHouseData state(player, 0);
    state.catId = row.catId;
    state.kizunaLv = house["kizunaLv"].i32();
    state.ReadStateRecords(house["stateDatas"]);
    return Achievement::ValueIn(state, row.reqType);
}
// Cat 12 and kind 3 make "12_3", the key under which Claim remembers what was taken.
std::string KindOf(const Achievement& row) { return std::to_string(row.catId) + "_" + std::to_string(static_cast<int>(row.reqType)); }
int Claim(GameServer& game, Json& pages, const std::string& id, Json& reply) {
    constexpr int isClaimed = -2, noHouse = -3;
    const auto& rows = Table<CatHouseLoader>().spEventRwdList;
    const auto row = std::find_if(rows.begin(), rows.end(), [&](const Achievement& one) { return one.id == id; });
    if (row == rows.end()) return refused;
    // Closeness and clothes can be counted for a cat without a house; for the other kinds it must
    // live in one.
    const bool isCountedAtHome = row->reqType != Achievement::ReqType::好感度 && row->reqType != Achievement::ReqType::收集装扮;
    if (isCountedAtHome && !HomeOf(pages, row->catId)) return noHouse;
    Json& highest = Profile(pages).at("claimed").at(KindOf(*row));
    // Only the highest value claimed is kept for each kind. After the reward for 5, those for 5
    // and for 3 both count as claimed, so the steps have to be taken from below.
    if (highest.i32() >= row->reqValue) return isClaimed;
    if (GameServer::Now() < row->startTime || Reached(pages, *row) < row->reqValue) return refused;
    // `highest` points into the pages, so it is written before Trade is handed them.
    highest = Json(row->reqValue);
    reply.set("rwd", RewardTexts(row->rwd));
    return Trade(game, pages, {}, row->rwd) ? 1 : refused;
}

void InstallHouses(GameServer& game) {
    GameServer::On(5101, [](Json& pages, const Json& request, Json& reply) { return Read(pages, request["catHouseId"].str(), reply); }, false);
    GameServer::On(5102, [&game](Json& pages, const Json& request, Json& reply) { return Build(game, pages, request["catHouseId"].str(), reply); });
    GameServer::On(5103, [](Json& pages, const Json& request, Json& reply) { return Invite(pages, request, reply); });
    GameServer::On(5104, [](Json& pages, const Json& request, Json&) { return Decorate(pages, request); });
    GameServer::On(5105, [](Json& pages, const Json& request, Json&) { return SaveState(pages, request); });
    GameServer::On(5106, [](Json& pages, const Json& request, Json&) { return SaveFeelings(pages, request); });
    GameServer::On(5107, [&game](Json& pages, const Json& request, Json&) { return SpeedUp(game, pages, request["catHouseId"].str()); });
    GameServer::On(5108, [](Json& pages, const Json& request, Json&) { return SaveDiary(pages, request); });
    GameServer::On(5112, [](Json& pages, const Json& request, Json&) { return GoTrip(pages, request); });
    GameServer::On(5113, [](Json& pages, const Json& request, Json& reply) { return TravelOn(pages, request, reply); });
    GameServer::On(5114, [&game](Json& pages, const Json& request, Json& reply) { return ComeHome(game, pages, request, reply); });
    GameServer::On(5120, [&game](Json& pages, const Json& request, Json& reply) { return RaiseBond(game, pages, request, reply); });
    GameServer::On(5121, [](Json& pages, const Json& request, Json& reply) { return LowerBond(pages, request, reply); });
}
}  // namespace

void InstallCatHouseHandlers(GameServer& game) {
    InstallHouses(game);
    GameServer::On(5130, [](Json& pages, const Json&, Json& reply) { return ReadProfile(pages, reply); }, false);
    GameServer::On(5131, [](Json& pages, const Json& request, Json&) { return SetNickName(pages, request["defaultNickName"].str()); });
    GameServer::On(5132, [&game](Json& pages, const Json&, Json& reply) { return TakeLitter(game, pages, reply); });
    GameServer::On(5133, [](Json& pages, const Json& request, Json&) { return LearnSecret(pages, request["secretId"].i32()); });
    GameServer::On(5134, [](Json& pages, const Json& request, Json&) { return LearnTastes(pages, request); });
    GameServer::On(5135, [](Json& pages, const Json& request, Json&) { return KeepPhoto(pages, request); });
    GameServer::On(5136, [&game](Json& pages, const Json& request, Json& reply) { return BuyTripItems(game, pages, request, reply); });
    GameServer::On(5140, [&game](Json& pages, const Json& request, Json& reply) { return FinishStory(game, pages, request, reply); });
    GameServer::On(5150, [](Json& pages, const Json&, Json& reply) {
        // One text for each kind, with the highest value at its end: "12_3" and 5 give "12_3_5".
        for (const auto& [kind, value] : Profile(pages)["claimed"].members()) reply.at("idList").push(kind + "_" + std::to_string(value.i32()));
        return 1;
    }, false);
    GameServer::On(5151, [&game](Json& pages, const Json& request, Json& reply) { return Claim(game, pages, request["id"].str(), reply); });
    // Set to 3, not raised by it: litter that wasn't taken doesn't pile up.
    game.onceADay.push_back([](Json& pages, const NewDay&) { Profile(pages).set("garbage", litterADay); });
}

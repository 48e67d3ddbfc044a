// The player's cats on the server. Their records stand in the account as the snapshot sends them; what they wear in "dress", when they
// moved in and what has happened to them in "catStories".
#include <algorithm>
#include <limits>
#include <optional>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/cathouse/CatHouseLoader.h"
#include "game/cats/CatDressLoader.h"
#include "game/cats/CatInteractionLoader.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
// Keeps each cat as one text in the account: FindCat reads it into a copy, the handler changes the
// copy, and Keep writes it back. Pieces stand in a list of their own, by PiecesOf and SetPieces.
// Closeness passes through ComeCloser, which stores the new level before it gives the gifts of
// that level. A copy doesn't follow the account, so after another call has changed a cat it must
// be read again. Handlers return 1 or a negative code, and -2 means something else from one
// request to the next.
constexpr int refused = -1, tooFewPieces = -3, alreadyHere = -2, atTheTop = -2, tooPoor = -2;
// Limits for what the client may report in requests 408 and 403: up to 200 pieces and 999 * 80 =
// 79920 points.
constexpr int mostPieces = 200, mostCloseness = 999 * 80;    // in one request; a bag full of the dearest gift
constexpr int careCloseness = 10;                            // for toy and brush
constexpr std::size_t roomForPassing = 10, showPlaces = 5;


// --- records: "12#…" for a cat, "12_5" for its pieces ---

template <class List>  // constant or not
auto* EntryOf(List& list, int catId, char mark) {
    // The mark belongs to what is searched for: "1#" doesn't match the record "12#…", which a bare
    // "1" would.
    const std::string start = std::to_string(catId) + mark;
    for (auto& entry : list.items())
        if (entry.str().starts_with(start)) return &entry;
    // The cast gives both returns one type, Json* or const Json* depending on the list, as `auto*`
    // demands.
    return static_cast<decltype(&list.items()[0])>(nullptr);
}
// Replaces the cat's entry or appends one, so that a list written through here has one entry for a
// cat.
void Write(Json& list, int catId, char mark, const std::string& text) {
    Json* known = EntryOf(list, catId, mark);
    (known ? *known : list.push("")) = text;
}

// The order of the nine fields has to be the one that ACatTempData::Read expects. Closeness loses
// its fraction here, so 12.7 is stored as 12. The flags bring their own '#': level 3 with isLike
// set becomes "3#1".
std::string Text(const ACatTempData& cat) {
    const auto flag = [](bool on) { return on ? "#1" : "#0"; };
    return std::to_string(cat.catId) + "#" + cat.catName + "#" + cat.roomData + "#" + std::to_string(static_cast<int>(cat.closeness)) + "#" +
           std::to_string(cat.closenessLv) + flag(cat.isLike) + "#" + std::to_string(cat.catUnlockDesIndex) + flag(cat.isUnlockFlavor) + "#" +
           std::to_string(cat.catStar);
}
// Writes the whole record: a copy read before some other change would put the old values back.
void Keep(Json& pages, const ACatTempData& cat) { Write(pages.at("2").at("catPlayerData"), cat.catId, '#', Text(cat)); }
// Copies, so a caller can go through them while it rewrites the records.
std::vector<ACatTempData> AllCats(const Json& pages) {
    std::vector<ACatTempData> cats;
    for (const Json& record : pages["2"]["catPlayerData"]) cats.push_back(ACatTempData::Read(record.str()));
    return cats;
}

// `count` is the new total, not a difference. A cat without pieces keeps its entry, as "12_0".
void SetPieces(Json& pages, int catId, int count) {
    Write(pages.at("2").at("currentMeetCatData"), catId, '_', std::to_string(catId) + "_" + std::to_string(count));
}

// The rank that IsCatSR returns is the key to the price. Without a row the price is the largest
// int, which no ordinary number of pieces reaches, so such a cat can't be had for pieces.
int PriceInPieces(int catId) {
    const PiecesRef* pieces = Table<CatsExcelLoader>().allPieceRef.Find(Table<CatsInfoLoader>().IsCatSR(catId));
    return pieces ? pieces->exchangeCatCost : std::numeric_limits<int>::max();
}

Json Message(int type, int catId) { return Json::object({{"type", type}, {"key", 0}, {"state", 1}, {"id", catId}}); }

// --- what happens to a cat ---

int Unlock(GameServer& game, Json& pages, int catId, bool forPieces, Json& reply) {
    if (!Table<CatsInfoLoader>().CheckCatBaseInfo(catId)) return refused;
    if (FindCat(pages, catId)) return alreadyHere;
    if (forPieces && !HasPiecesOfWholeCat(pages, catId)) return tooFewPieces;
    // 50 pieces at a price of 30 leave 20; a cat that isn't paid for in pieces leaves all 50. The
    // test above makes sure that a price is covered before it is taken off.
    const int left = PiecesOf(pages, catId) - (forPieces ? PriceInPieces(catId) : 0);
    SetPieces(pages, catId, left);
    if (left > 0) game.Then([&game, catId](const std::string& player) { game.Push(player, Message(408, catId)); });  // the client knows none of a cat that has just come
    const ACatTempData cat{.catId = catId, .catStar = 1};
    Keep(pages, cat);
    // Place 0 holds when the cat moved in; 1 and 2 are the counters that CountEvent raises, with
    // the kind of event as the index.
    pages.at("catStories").set(std::to_string(catId), Json::array({GameServer::Now(), 0, 0}));
    reply.set("catData", Text(cat));
    // After Keep, because the pages have to hold the new cat by then.
    CountCatFame(game, pages);
    return 1;
}

// What a cat gives for each level that it has just reached.
Goods LevelGifts(int catId, const GrowResult& growth) {
    Goods gifts;
    // Starts one above the old level: from 3 to 5 brings the gifts of 4 and 5. Without growth the
    // loop doesn't run. Gains that aren't items are passed over.
    for (int level = growth.lvFrom + 1; level <= growth.lvTo; ++level)
        if (const CatInfo_DevelopInfo* gains = Table<CatsInfoLoader>().GetDevelopInfo(catId, level))
            for (const CatInfo_RwdItem& gain : gains->rwdItemList)
                if (gain.rwdItemType == CatInfo_RwdItemType::Item) gifts.emplace_back(RewardType::Item, gain.itemID, gain.itemNum);
    return gifts;
}
// False: it can't come closer.
bool ComeCloser(GameServer& game, Json& pages, ACatTempData cat, int points) {
    // `cat` came by value: the caller's copy still has the old level afterwards, whatever is
    // returned here.
    if (cat.closenessLv >= Table<CatsExcelLoader>().GetCatMaxLevel(cat.catId)) return false;
    const GrowResult result = Table<CatsExcelLoader>().Grow(cat.catId, cat.closenessLv, cat.closeness, points);
    cat.closeness = static_cast<float>(result.newCloseness);
    cat.closenessLv = result.lvTo;
    // Stored before the next two calls, since they are handed the pages and not this copy.
    Keep(pages, cat);
    // More points within the same level are a success too, but bring neither fame nor gifts.
    if (result.lvTo == result.lvFrom) return true;
    CountCatFame(game, pages);
    return Trade(game, pages, {}, LevelGifts(cat.catId, result));
}

// As many stars as are asked for, or as its pieces give. The rewards of each star are named in `rewards`.
bool RaiseStars(GameServer& game, Json& pages, int catId, int most, Json& rewards) {
    auto cat = FindCat(pages, catId);
    // The smallest of three bounds: what is asked for, what is missing to MaxStar, and what the
    // pieces pay. Were MaxStar 5, a cat at star 3 with pieces for four stars would get min(5, 2,
    // 4) = 2. The division rounds down, so pieces for half a star count for nothing. Without a cat
    // it is 0.
    const int stars = cat ? std::min({most, PlayerCatsData::MaxStar - cat->catStar, PiecesOf(pages, catId) / PlayerCatsData::Pieces_StarUpReq}) : 0;
    if (stars < 1) return false;
    const auto* info = Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(catId);
    Goods gifts;
    // The star is raised inside the condition, so it rises even where the table has no reward for
    // it. A cat at star 2 that gets two stars looks up 3 and then 4.
    for (int i = 0; i < stars; ++i)
        if (const auto found = info->allStarUpRewardItemDic.find(++cat->catStar); found != info->allStarUpRewardItemDic.end())
            gifts.insert(gifts.end(), found->second.begin(), found->second.end());
    // Only the stars really gained are paid for; the rest of the pieces stays.
    SetPieces(pages, catId, PiecesOf(pages, catId) - stars * PlayerCatsData::Pieces_StarUpReq);
    Keep(pages, *cat);
    return Award(game, pages, gifts, rewards);
}
// Gives "12#3#5" for cat 12 with 3 stars and 5 pieces left. The cat has to exist, as FindCat's
// result is used unchecked; callers come here after RaiseStars has succeeded.
std::string StarText(const Json& pages, int catId) {
    return std::to_string(catId) + "#" + std::to_string(FindCat(pages, catId)->catStar) + "#" + std::to_string(PiecesOf(pages, catId));
}

// What an adventure brings a cat is the table's: for a good end, or for having tried.
bool IsGainOfRun(int points) {
    // The client names the points itself, so those of an adventure must equal one of the two
    // values in the table.
    return points == Table<CatsExcelLoader>().GetAddClosenessValue(CatClosenessSource::AdvWin) || points == Table<CatsExcelLoader>().GetAddClosenessValue(CatClosenessSource::AdvFail);
}

// Touching and brushing: each cat once a day.
int Care(GameServer& game, Json& pages, const Json& request, Json& reply, bool isTouch) {
    const int catId = request["catID"].i32(), limit = isTouch ? Table<CatInteractionLoader>().touchLimit : Table<CatInteractionLoader>().hairLimit;
    Json& today = pages.at("2").at(isTouch ? "currentTouchCatData" : "currentHairCatData");
    const auto cat = FindCat(pages, catId);
    const std::vector<Json>& done = today.items();
    // The list holds the cats already cared for today, and its length is what the limit bounds.
    // With a limit of 3 and [4, 7], cat 9 may come but 7 may not.
    if (!cat || static_cast<int>(done.size()) >= limit || std::find(done.begin(), done.end(), Json(catId)) != done.end()) return refused;
    today.push(catId);
    const Json gifts = Json::array({isTouch ? "1#2_1#30" : "1#5_12#1"});
    // Passing the id picks the overload that also pushes message 403. A cat at its highest level
    // is still cared for and brings its gift; for a brushing the reply then names 0 as addLove.
    const bool closer = ComeCloser(game, pages, catId, careCloseness);
    reply.set("catID", catId).set("itemList", gifts);
    if (!isTouch) reply.set("addLove", closer ? careCloseness : 0);
    return Trade(game, pages, {}, gifts) ? 1 : refused;
}

int Bathe(GameServer& game, Json& pages, Json& reply) {
    const int used = pages["2"]["bathUseCount"].i32();
    if (used >= Table<CatInteractionLoader>().GetBathLimit()) return refused;
    const BathSetting& bath = Table<CatInteractionLoader>().allBathSettingList.front();
    pages.at("2").set("bathUseCount", used + 1);
    Json changed = Json::array();
    for (const ACatTempData& cat : AllCats(pages)) {
        // This overload pushes no message for each cat; the reply's list tells of the changes
        // instead. Cats that can't come closer are left out of it.
        if (!ComeCloser(game, pages, cat, bath.closeness)) continue;
        // Read again, because `cat` still holds the values from before the bath.
        const auto now = FindCat(pages, cat.catId);
        changed.push(std::to_string(cat.catId) + "#" + std::to_string(static_cast<int>(now->closeness)) + "#" + std::to_string(now->closenessLv));
    }
    reply.set("bathUseCount", used + 1).set("catDataList", changed);
    // If no cat came closer, Trade isn't called and the bath costs nothing.
    return changed.empty() || Trade(game, pages, std::vector{bath.cost}, {}) ? 1 : tooPoor;
}

int Move(Json& pages, const Json& request, Json& reply) {
    auto cat = FindCat(pages, request["id"].i32());
    const std::string& room = request["position"].str();
    const std::vector<ACatTempData> cats = AllCats(pages);
    const auto there = std::count_if(cats.begin(), cats.end(), [&](const ACatTempData& other) { return other.roomData == room; });
    // Leaving for NoRoom is open to each cat the player has. Another room must be built and hold
    // fewer than 10 cats, and the count includes this one if it is there already.
    if (!cat || (room != PlayerCatsData::NoRoom && (!IsRoomBuilt(pages, room) || there >= static_cast<std::ptrdiff_t>(roomForPassing)))) return refused;
    cat->roomData = room;
    Keep(pages, *cat);
    reply.set("id", cat->catId).set("position", room);
    return 1;
}

// A cat, whole or in pieces. Whoever has it already gets the pieces of a star for a whole one.
bool ExchangeCat(GameServer& game, Json& pages, const RewardItem& reward, bool given) {
    const int catId = reward.GetCatId();
    if (reward.IsWholeCat() && given && !FindCat(pages, catId)) {
        Json news = Message(402, catId);
        news.erase("id");
        // `false`: the cat comes as a reward, so the player's pieces of it aren't spent. Unlock
        // puts its record into `news` as "catData", which is why the bare id was erased.
        if (Unlock(game, pages, catId, false, news) != 1) return false;
        game.Push(game.Asking(), news);
        return true;
    }
    // With 5 pieces, giving 3 makes 8, taking 3 makes 2, and taking 6 makes -1, which the next
    // test refuses. That test also refuses a negative count, which would turn giving into taking.
    const int count = reward.IsWholeCat() ? PlayerCatsData::Pieces_StarUpReq : reward.rewardItemNum,
              total = PiecesOf(pages, catId) + (given ? count : -count);
    if (count < 0 || total < 0 || !Table<CatsInfoLoader>().CheckCatBaseInfo(catId)) return false;
    SetPieces(pages, catId, total);
    game.Push(game.Asking(), Message(408, catId));
    return true;
}

// --- clothes ---

bool IsOwnItem(const Json& pages, const std::string& item, int catId) {
    const std::string itemID = "25_" + item;
    // Clothes are goods of type 25. Having one isn't enough: its row in AdvBonus must name the cat
    // that is to wear it.
    return Owned(pages, itemID) > 0 && GameServer::Table("AdvBonus")[itemID]["catId"].i32() == catId;
}
int SaveDress(Json& pages, const Json& request) {
    const int catId = request["catId"].i32();
    // ["101", "102"] is kept as "101_102", and an empty list as "", which undresses the cat. One
    // item that doesn't fit refuses the whole outfit.
    std::string items;
    for (const Json& item : request["skinData"]) {
        if (!IsOwnItem(pages, item.str(), catId)) return refused;
        items += (items.empty() ? "" : "_") + item.str();
    }
    // A cat that the player doesn't have may be dressed as well, if the table lets it be tried.
    const auto* guest = Table<CatHouseLoader>().id2CatDic.Find(catId);
    if (!FindCat(pages, catId) && !(guest && guest->TryPlayble())) return refused;
    pages.at("dress").set(std::to_string(catId), items);
    return 1;
}
// Only what the player lacks is paid for.
int BuySet(GameServer& game, Json& pages, int id, Json& reply) {
    const auto* set = Table<CatDressLoader>().id2DecoSetDic.Find(id);
    // price[i] pays for rwd[i], so a set whose two lists differ in length can't be sold in parts.
    if (!set || set->isOverTime() || set->price.size() != set->rwd.size()) return refused;
    Goods price, items;
    for (std::size_t i = 0; i < set->rwd.size(); ++i) {
        if (Owned(pages, set->rwd[i].rewardItemID) > 0) continue;
        price.push_back(set->price[i]);
        items.push_back(set->rwd[i]);
    }
    reply.set("rwd", RewardTexts(items));
    // Whoever has the whole set already gets the same code as whoever can't pay.
    return !items.empty() && Trade(game, pages, price, items) ? 1 : tooPoor;
}
int ShowCats(Json& pages, const Json& cats) {
    // A 0 stands for an empty place and needs no cat, though it counts towards the five places.
    const bool own = std::all_of(cats.begin(), cats.end(), [&](const Json& cat) { return cat.i32() == 0 || FindCat(pages, cat.i32()); });
    if (!own || cats.size() > showPlaces) return refused;
    pages.set("showingCats", cats);
    return 1;
}

// Whoever lives together gets to know what the two were before.
int UnlockWeb(Json& pages, const std::string& key, Json& reply) {
    const CatInfo_Relationship* relation = Table<CatsInfoLoader>().GetRelationship(key);
    const auto one = relation ? FindCat(pages, relation->cat1) : std::nullopt, other = relation ? FindCat(pages, relation->cat2) : std::nullopt;
    // Two cats without a room have equal roomData as well; the last test keeps them from counting
    // as living together.
    if (!one || !other || one->roomData != other->roomData || one->roomData == PlayerCatsData::NoRoom) return refused;
    const std::string& known = pages["2"]["unlockedCatWeb"].str();
    // Keys are strung together with "_", and the first one stands alone, without a leading mark.
    pages.at("2").set("unlockedCatWeb", known.empty() ? key : known + "_" + key);
    reply.set("catWeb", key);
    return 1;
}

void InstallDress(GameServer& game) {
    GameServer::On(422, [](Json& pages, const Json& request, Json& reply) { return UnlockWeb(pages, request["catWeb"].str(), reply); });
    GameServer::On(5401, [](Json& pages, const Json&, Json& reply) {
        for (const auto& [cat, items] : pages["dress"].members()) reply.at("skinData").push(std::string(cat) + "#" + items.str());
        return 1;
    }, false);
    GameServer::On(5402, [](Json& pages, const Json& request, Json&) { return SaveDress(pages, request); });
    GameServer::On(5404, [&game](Json& pages, const Json& request, Json& reply) { return BuySet(game, pages, request["id"].i32(), reply); });
    GameServer::On(5410, [](Json& pages, const Json& request, Json&) { return ShowCats(pages, request["showingCatList"]); });
}

void InstallStars(GameServer& game) {
    GameServer::On(414, [&game](Json& pages, const Json& request, Json& reply) {
        const int catId = request["catID"].i32();
        if (!RaiseStars(game, pages, catId, 1, reply.at("rwdList"))) return refused;
        reply.set("catID", catId).set("catStar", FindCat(pages, catId)->catStar).set("piece", PiecesOf(pages, catId));
        return 1;
    });
    GameServer::On(432, [&game](Json& pages, const Json& request, Json& reply) {
        const int catId = request["catId"].i32();
        // MaxStar as the wish sets no bound of its own: RaiseStars stops at the stars that are
        // missing or at the pieces.
        if (!RaiseStars(game, pages, catId, PlayerCatsData::MaxStar, reply.at("rwdList"))) return refused;
        reply.set("catData", StarText(pages, catId));
        return 1;
    });
    GameServer::On(431, [&game](Json& pages, const Json&, Json& reply) {
        Json rewards;
        // The rank is tested first, so cats above B are passed over before any of their pieces are
        // spent.
        for (const ACatTempData& cat : AllCats(pages))
            if (Table<CatsInfoLoader>().IsCatSR(cat.catId) <= CommonLevel::B && RaiseStars(game, pages, cat.catId, PlayerCatsData::MaxStar, rewards))
                reply.at("catDataList").push(StarText(pages, cat.catId));
        return reply["catDataList"].empty() ? refused : 1;
    });
}

// What its secret file counts, since when.
void CountEvent(Json& pages, int catId, CatInfo_SecretDataType kind) {
    Json& story = pages.at("catStories").at(std::to_string(catId));
    // A cat without a record gets one here, and its time then starts with this event.
    if (story.isNull()) story = Json::array({GameServer::Now(), 0, 0});
    // The kind is the index itself. It has to be 1 or 2, since place 0 holds the time.
    Json& count = story.at(static_cast<std::size_t>(kind));
    count = count.i32() + 1;
}

// What the player learns of a cat.
void InstallStories() {
    GameServer::On(412, [](Json& pages, const Json& request, Json& reply) {
        auto cat = FindCat(pages, request["catID"].i32());
        // The index only rises: after 2, 3 is taken and 2 is refused.
        if (!cat || request["index"].i32() <= cat->catUnlockDesIndex) return refused;
        cat->catUnlockDesIndex = request["index"].i32();
        Keep(pages, *cat);
        reply.set("catID", cat->catId).set("index", cat->catUnlockDesIndex);
        return 1;
    });
    GameServer::On(413, [](Json& pages, const Json& request, Json& reply) {
        auto cat = FindCat(pages, request["catID"].i32());
        if (!cat || cat->isUnlockFlavor) return refused;
        cat->isUnlockFlavor = true;
        Keep(pages, *cat);
        reply.set("catID", cat->catId);
        return 1;
    });
    GameServer::On(421, [](Json& pages, const Json& request, Json& reply) {
        const int catId = request["catID"].i32();
        if (!FindCat(pages, catId)) return refused;
        const Json& story = pages["catStories"][std::to_string(catId)];
        // A cat without a record is answered with the present time and two zeros, and nothing is
        // stored for it.
        reply.set("catInfo", std::to_string(story[0].i64(GameServer::Now())) + "#" + std::to_string(story[1].i32()) + "#" +
                                 std::to_string(story[2].i32()));
        return 1;
    }, false);
    GameServer::On(423, [](Json& pages, const Json& request, Json&) {
        for (const Json& event : request["info"]) {
            const std::vector<int> fields = MyStringUtil::SplitString2Int(event.str(), '#');
            // "12#1" is event 1 of cat 12. Kind 0 would count up the time of moving in, and 3
            // would lie past the two counters.
            if (!FindCat(pages, fields.at(0)) || fields.at(1) < 1 || fields.at(1) > 2) return refused;
            CountEvent(pages, fields[0], static_cast<CatInfo_SecretDataType>(fields[1]));
        }
        return 1;
    });
}
}  // namespace

int PiecesOf(const Json& pages, int catId) {
    const Json* entry = EntryOf(pages["2"]["currentMeetCatData"], catId, '_');
    // "12_5" gives 5, and a cat without an entry 0.
    return entry ? MyStringUtil::SplitString2Int(entry->str(), '_').at(1) : 0;
}

bool HasPiecesOfWholeCat(const Json& pages, int catId) { return PiecesOf(pages, catId) >= PriceInPieces(catId); }
bool IsOfUse(const Json& pages, const std::vector<RewardItem>& goods) {
    return HasRoom(pages, goods) && std::ranges::all_of(goods, [&pages](const RewardItem& good) {
        if (good.rewardType != RewardType::CatPiece) return true;
        const int catId = good.GetCatId();
        const auto cat = FindCat(pages, catId);
        // Pieces are of use while the stars a cat has, plus those its pieces would pay, stay below
        // MaxStar. Were that 5 and a star 10 pieces, star 3 with 15 pieces makes 4 and passes,
        // while 25 pieces make 5 and don't. For a cat still missing, pieces count until they cover
        // its price.
        return cat ? cat->catStar + PiecesOf(pages, catId) / PlayerCatsData::Pieces_StarUpReq < PlayerCatsData::MaxStar : !HasPiecesOfWholeCat(pages, catId);
    });
}
bool IsSoldOut(const Json& pages, const std::vector<RewardItem>& goods, int limit, int taken) {
    const bool inPieces = !goods.empty() && goods.front().rewardType == RewardType::CatPiece;
    // A negative limit means none. Pieces ignore the limit, and for them only their use decides.
    // The first of the goods tells whether it is an offer of pieces.
    return (!inPieces && limit >= 0 && taken >= limit) || !IsOfUse(pages, goods);
}

std::optional<ACatTempData> FindCat(const Json& pages, int catId) {
    const Json* record = EntryOf(pages["2"]["catPlayerData"], catId, '#');
    return record ? std::optional(ACatTempData::Read(record->str())) : std::nullopt;
}

void LeaveHall(Json& pages, int catId) {
    auto cat = FindCat(pages, catId);
    // Only a cat in "1_1" is sent out; one in another room stays where it is.
    if (!cat || cat->roomData != "1_1") return;
    cat->roomData = PlayerCatsData::NoRoom;
    Keep(pages, *cat);
}

// For callers that know only the id: finds the cat, lets the other overload do the work, and
// pushes message 403 if that succeeded.
bool ComeCloser(GameServer& game, Json& pages, int catId, int points) {
    const auto cat = FindCat(pages, catId);
    if (!cat || !ComeCloser(game, pages, *cat, points)) return false;
    game.Push(game.Asking(), Message(403, catId));
    return true;
}

void InstallCatHandlers(GameServer& game) {
    // Empties what Care and Bathe test against, so that their limits hold for a day.
    game.onceADay.push_back([](Json& pages, const NewDay&) {
        pages.at("2").set("currentTouchCatData", Json::array()).set("currentHairCatData", Json::array()).set("bathUseCount", 0);
    });
    GameServer::Totals(403, [](const Json& pages, Json& reply) {
        // Message(403, …) carries an id but no values; they are read here from the account. An
        // unknown cat adds nothing.
        const auto cat = FindCat(pages, reply["id"].i32());
        if (cat) reply.set("closeness", static_cast<int>(cat->closeness)).set("closenessLevel", cat->closenessLv);
    });
    GameServer::Totals(408, [](const Json& pages, Json& reply) { reply.set("piece", PiecesOf(pages, reply["id"].i32())); });
    // Pieces and whole cats among the goods go both ways through ExchangeCat: `given` tells
    // whether they come or are taken.
    OnReward(RewardType::CatPiece, [&game](Json& pages, const RewardItem& reward, bool given) { return ExchangeCat(game, pages, reward, given); });

    GameServer::On(
        402, [&game](Json& pages, const Json& request, Json& reply) { return Unlock(game, pages, request["id"].i32(), request["source"].i32() == 1, reply); });
    GameServer::On(403, [&game](Json& pages, const Json& request, Json& reply) {
        const auto cat = FindCat(pages, request["id"].i32());
        const int points = request["number"].i32();
        // Set before the tests, so that a refusal names its cat too.
        reply.set("id", request["id"]);
        if (!cat || points < 1 || points > mostCloseness) return refused;
        const bool isRun = request["src"].i32() == static_cast<int>(CatClosenessSrc::Adventure);
        if (isRun && !IsGainOfRun(points)) return refused;
        // The overload that takes the cat itself: it pushes no 403, as this reply already has that
        // number.
        if (!ComeCloser(game, pages, *cat, points)) return atTheTop;
        // Only after the cat has come closer, so a refused run isn't counted in its file.
        if (isRun) CountEvent(pages, cat->catId, CatInfo_SecretDataType::Adv);
        return 1;
    });
    GameServer::On(406, [](Json& pages, const Json& request, Json& reply) { return Move(pages, request, reply); });
    GameServer::On(408, [](Json& pages, const Json& request, Json& reply) {
        const int catId = request["id"].i32(), count = request["piece"].i32();
        reply.set("id", catId);
        if (!Table<CatsInfoLoader>().CheckCatBaseInfo(catId) || count < 1 || count > mostPieces) return refused;
        SetPieces(pages, catId, PiecesOf(pages, catId) + count);
        return 1;
    });
    GameServer::On(410, [&game](Json& pages, const Json& request, Json& reply) { return Care(game, pages, request, reply, true); });
    GameServer::On(411, [&game](Json& pages, const Json& request, Json& reply) { return Care(game, pages, request, reply, false); });
    GameServer::On(415, [&game](Json& pages, const Json&, Json& reply) { return Bathe(game, pages, reply); });
    InstallStars(game);
    InstallStories();
    InstallDress(game);
}

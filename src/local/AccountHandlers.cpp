// The services of an account: who the player is, help, codes to redeem, small rewards, deletion. What they give stands in
// `content/local/services.json`, what codes give in the table of gifts.
#include <cstdlib>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "game/activity/ActivityLoader.h"
#include "game/items/RewardItem.h"
#include "game/store/GiftLoader.h"
#include "game/texts/VertifyUtils.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"
#include "sdk/AES.h"

namespace {
// The same number means different things to different requests: -2 and -3 are `codeUsed` and
// `notNow` for a code to redeem, but `tooFewPoints` and `invitationUsed` for an invitation.
constexpr int refused = -1, codeUsed = -2, notNow = -3, invitationUsed = -3, tooFewPoints = -2;
constexpr int advertsADay = 5, largestDrop = 10;

// Without the file an empty object is read, so that asking for an offer then finds no entry
// instead of failing on the text.
Json Offer(const char* name) { return Json::parse(Files::ReadShipped("local/services.json").value_or("{}"))[name]; }
// Made when there is none, so that a handler can set its flags on an account that has no such page
// yet.
Json& State(Json& pages) { return pages.at("4").at("othersPlayerData"); }

// To the player, and into the reply's list.
int Reward(GameServer& game, Json& pages, const Json& rewards, Json& reply, const char* list) {
    return Award(game, pages, rewards, reply.at(list)) ? 1 : refused;
}

// Players of this machine are taken as known, so that nobody has to type a real number here; an account with "identity": {"state": 0}
// among its pages is asked.
void InstallIdentity() {
    // Both the name and the number have to pass, else nothing is stored and the reply carries the
    // error. Success is 0 here, where the other handlers answer 1.
    GameServer::On(4001, [](Json& pages, const Json& request, Json& reply) {
        if (!VertifyUtils::IsName(request["name"].str()) || !VertifyUtils::Verification(request["idNum"].str())) {
            reply.set("errCode", 2001);
            return refused;
        }
        const std::string record = Json::object({{"name", request["name"]}, {"idNum", request["idNum"]}}).dump();
        // 4002 decrypts the record with the same `Device::Id()`, so both places must go on using
        // the same one.
        pages.set("identity", Json::object({{"state", 1}, {"record", AES::AESEncrypt(record, Device::Id())}}));
        return 0;
    });
    GameServer::On(4002, [](Json& pages, const Json&, Json& reply) {
        const Json& identity = pages["identity"];
        if (const std::string& record = identity["record"].str(); !record.empty()) {
            const Json known = Json::parse(AES::AESDecrypt(record, Device::Id()));
            reply.set("name", known["name"]).set("idNum", known["idNum"]);
        }
        // Without a state the answer is 1, which is how an account without an "identity" page
        // counts as known.
        return identity["state"].i32(1);
    }, false);
}

void InstallRewards(GameServer& game) {
    game.onceADay.push_back([](Json& pages, const NewDay&) { State(pages).set("leftWatchADSToGetTicketCount", advertsADay).set("dailyDropOutItemData", Json::array()); });
    GameServer::On(1601, [&game](Json& pages, const Json&, Json& reply) {
        if (State(pages)["isGetReviewRwd"].i32()) return refused;
        State(pages).set("isGetReviewRwd", 1);
        return Reward(game, pages, Offer("review"), reply, "rewardList");
    });
    GameServer::On(1611, [&game](Json& pages, const Json& request, Json& reply) {
        const std::string& code = request["redeemCode"].str();
        const GiftLoader::RedeemInfo* gift = Table<GiftLoader>().Find(code);
        if (!gift) return refused;
        // This comes before the code is marked as used: a gift that is still locked leaves the
        // code free for a later try.
        if (!gift->IsUnlock()) return notNow;
        Json& used = pages.at("redeemed");
        if (used.has(code)) return codeUsed;
        used.set(code, 1);
        return Reward(game, pages, RewardTexts(gift->rwd), reply.set("redeemCode", code), "rewardList");
    });
    GameServer::On(1613, [&game](Json& pages, const Json&, Json& reply) {
        // The count after this advert. With 1 left it becomes 0 and the reward is still given;
        // with 0 left it would be -1, and the request is refused before anything is written.
        const int left = State(pages)["leftWatchADSToGetTicketCount"].i32() - 1;
        if (left < 0) return refused;
        State(pages).set("leftWatchADSToGetTicketCount", left);
        return Reward(game, pages, Offer("advert"), reply.set("leftWatchADSToGetTicketCount", left), "rewardList");
    });
    // "3#1": one from the cat house. The reply has the day's total in its place.
    GameServer::On(1641, [&game](Json& pages, const Json& request, Json& reply) {
        const std::string& asked = request["sourceData"].str();
        // "3#1" is split into "3#" and the count 1. The sign stays with the source, so that the
        // search below can't take "3#" for the beginning of another number. A text without the
        // sign gives an empty source, which the check of the size refuses.
        const std::string source = asked.substr(0, asked.find('#') + 1);
        const int count = std::atoi(asked.c_str() + source.size());
        const Json gift = Offer("drop")[source.substr(0, 1)];
        if (source.size() != 2 || count < 1 || count > largestDrop || !gift.isArray()) return refused;
        Json& drops = State(pages).at("dailyDropOutItemData");
        Json* known = nullptr;
        for (Json& drop : drops.items())
            if (drop.str().starts_with(source)) known = &drop;
        // A new source starts as "3#0", so the next line can add to it as to a known one: "3#4"
        // and a count of 2 make "3#6".
        if (!known) known = &drops.push(source + "0");
        *known = source + std::to_string(std::atoi(known->str().c_str() + source.size()) + count);
        reply.set("sourceData", *known);
        return Reward(game, pages, gift, reply, "rewardList");
    });
    GameServer::On(1642, [&game](Json& pages, const Json&, Json& reply) {
        std::vector<RewardItem> gift;
        // 1 says that `gift` has been filled, and then it still has to be handed over. Any other
        // state goes to the client as it is.
        const int state = CollectInvitation(pages, gift);
        return state == 1 && !Award(game, pages, gift, reply.at("rwdList")) ? refused : state;
    });
}

// Between two requests somebody plays, unless they lie far apart.
void CountPlayTime(Json& account) {
    constexpr std::int64_t pause = 10 * DateUtils::Minute;
    // An account without "seen" gives a huge difference, which counts as a pause. "seen" is
    // written in any case: after the clock was set back nothing is added, but counting goes on
    // from the new time. A gap of nine minutes counts in full, one of ten not at all.
    const std::int64_t now = GameServer::Now(), passed = now - account["seen"].i64();
    account.set("seen", now);
    Json& played = account.at("pages").at("playTime");
    if (passed > 0 && passed < pause) played = played.i64() + passed;
}
}  // namespace

// Decides and marks, but hands nothing over: the gift is appended to `rewards`, and the caller has
// to give it. The flag is set after all checks, so a player who is refused for want of an inviter
// or of progress can ask again.
int CollectInvitation(Json& pages, std::vector<RewardItem>& rewards) {
    if (State(pages)["isSubmitInviteTask"].i32()) return invitationUsed;
    if (!pages["social"]["inviter"].i64()) return refused;
    if (std::atoi(pages["4"]["newGuidePD"]["processData"].str().c_str()) < ActivityLoader::Act23_source) return tooFewPoints;
    State(pages).set("isSubmitInviteTask", 1);
    const Goods gift = Offer("invitation");
    rewards.insert(rewards.end(), gift.begin(), gift.end());
    return 1;
}

void InstallAccountHandlers(GameServer& game) {
    InstallIdentity();
    InstallRewards(game);
    // What this adds up is what 1403 answers. It works on the whole account, because "seen" lies
    // beside the pages and not in them.
    game.changed.push_back(CountPlayTime);
    GameServer::On(1403, [](Json& pages, const Json&, Json& reply) {
        reply.set("playTime", pages["playTime"].i64());
        return 1;
    }, false);
    GameServer::On(1612, [](Json&, const Json&, Json& reply) {
        reply.set("content", Offer("help"));
        return 1;
    });
    // The client's confirmation comes while it leaves, and may get lost.
    GameServer::On(1621, [&game](Json&, const Json&, Json&) {
        // Handed to `Then` instead of being done here, because the handler still works with the
        // pages of this very account.
        game.Then([&game](const std::string& player) { game.Erase(player); });
        return 1;
    });
    // Nothing is left to do, since 1621 has already arranged the deletion.
    GameServer::On(1622, [](Json&, const Json&, Json&) { return 1; });
}

// Letters. They lie in "letters", as the client reads them. Their gifts are given once.
#include <algorithm>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/TimeUtils.h"
#include "engine/Files.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
constexpr int unread = 0, read = 1, claimed = 2;
constexpr int refused = -1, over = -2;
constexpr int timeToArrive = 25;                  // after a login, or midnight

Json& Letters(Json& pages) { return pages.at("letters"); }
// "since" moves the end back: a letter from 1000 that is valid for 500 is over at 1500, but with a
// "since" of 200 only at 1700.
bool IsOver(const Json& letter, std::int64_t since = 0) { return GameServer::Now() >= letter["startTime"].i64() + letter["vaildTime"].i64() + since; }
// Claiming leaves the reward list in the letter, so the state has to be tested as well.
bool HasGifts(const Json& letter) { return letter["state"].i32() != claimed && !letter["rewardList"].empty(); }
// An expired letter counts as not found, even while it still lies in the list.
Json* Find(Json& pages, const std::string& id) {
    for (Json& letter : Letters(pages).items())
        if (letter["mailID"].str() == id && !IsOver(letter)) return &letter;
    return nullptr;
}

int List(Json& pages, Json& reply) {
    for (const Json& letter : Letters(pages).items())
        if (!IsOver(letter)) reply.at("mailList").push(letter["mailID"].str() + "#" + std::to_string(letter["state"].i32()));
    return 1;
}
int Records(Json& pages, const Json& ids, Json& reply) {
    for (const Json& id : ids)
        if (const Json* letter = Find(pages, id.str())) reply.at("mailList").push(*letter);
    return 1;
}

// All of them, or none.
int Claim(GameServer& game, Json& pages, const std::vector<std::string>& ids, Json& reply) {
    Json rewards = Json::array();
    for (const std::string& id : ids) {
        Json* letter = Find(pages, id);
        if (!letter) return over;
        if (!HasGifts(*letter)) return refused;
        for (const Json& reward : (*letter)["rewardList"]) rewards.push(reward);
        // Marked within the loop, so an id that is named twice meets a claimed letter the second
        // time and the whole request is refused.
        letter->set("state", claimed);
        reply.at("mailID").push(id);
    }
    // The rewards of all the letters are awarded together, after the last one has been checked. An
    // empty list of ids is refused.
    return !ids.empty() && Award(game, pages, rewards, reply.at("rwdList")) ? 1 : refused;
}
std::vector<std::string> WithGifts(Json& pages) {
    std::vector<std::string> ids;
    for (const Json& letter : Letters(pages).items())
        if (!IsOver(letter) && HasGifts(letter)) ids.push_back(letter["mailID"].str());
    return ids;
}

// What it names is gone, also what was gone before: else the client would ask again.
int Remove(Json& pages, const Json& ids, Json& reply) {
    for (const Json& id : ids) {
        // Only a letter that is still valid and has unclaimed gifts is kept. Find gives null for
        // expired and unknown ids, so these go on to be removed and reported.
        if (const Json* letter = Find(pages, id.str()); letter && HasGifts(*letter)) continue;
        std::erase_if(Letters(pages).items(), [&id](const Json& letter) { return letter["mailID"] == id; });
        reply.at("mailID").push(id);
    }
    // Refused only if nothing at all was removed; ids that were kept are simply missing from the
    // reply.
    return reply["mailID"].empty() ? refused : 1;
}
int Read(Json& pages, const Json& ids, Json& reply) {
    for (const Json& id : ids) {
        Json* letter = Find(pages, id.str());
        if (!letter) return over;
        // Only an unread letter changes. Setting a claimed one to "read" would make HasGifts true
        // again and its gifts could be taken twice.
        if ((*letter)["state"].i32() == unread) letter->set("state", read);
        reply.at("mailID").push(id);
    }
    return 1;
}
}  // namespace

void InstallMailHandlers(GameServer& game) {
    GameServer::AnsweredAs(3804, 3802);
    GameServer::On(3801, [](Json& pages, const Json&, Json& reply) { return List(pages, reply); }, false);
    GameServer::On(3802, [&game](Json& pages, const Json& request, Json& reply) { return Claim(game, pages, MyJsonUtils::ReadStringList(request, "mailID"), reply); });
    GameServer::On(3803, [](Json& pages, const Json& request, Json& reply) { return Remove(pages, request["mailID"], reply); });
    GameServer::On(3804, [&game](Json& pages, const Json&, Json& reply) {  // answered as if each had been asked for
        return Claim(game, pages, WithGifts(pages), reply);
    });
    GameServer::On(3807, [](Json& pages, const Json& request, Json& reply) { return Read(pages, request["mailID"], reply); });
    GameServer::On(3808, [](Json& pages, const Json& request, Json& reply) { return Records(pages, request["mailID"], reply); }, false);
}

void SendLetter(GameServer& game, const std::string& player, Json letter) {
    constexpr int firstNumber = 1000;             // those below are the accounts' own
    constexpr std::size_t most = 300;
    constexpr std::int64_t keptAfterwards = 30 * DateUtils::Day;
    game.For(player, [&](Json& account) {
        Json& pages = account.at("pages");
        // Without a stored number, counting starts from firstNumber, so the first letter sent gets
        // 1001. The number is stored and never taken from the list, so removing letters doesn't
        // free an id.
        const int number = pages["lastLetter"].i32(firstNumber) + 1;
        pages.set("lastLetter", number);
        // Id, state and start are set here whatever the caller passed, so a letter's time runs
        // from its sending.
        letter.set("mailID", std::to_string(number)).set("state", unread).set("startTime", GameServer::Now());
        auto& letters = Letters(pages).items();
        const auto isOld = [](const Json& old) { return IsOver(old, keptAfterwards); };
        // Expired letters stay for a further 30 days. After that, those without gifts go at once.
        std::erase_if(letters, [&](const Json& old) { return isOld(old) && !HasGifts(old); });
        // Letters are appended, so the first match is the one that was sent earliest. At 300
        // letters or more it makes room for the new one; if none is old enough, the list grows
        // beyond that.
        const auto oldest = std::ranges::find_if(letters, isOld);  // its gifts wait as long as there is room: the date may be wrong
        if (letters.size() >= most && oldest != letters.end()) letters.erase(oldest);
        Letters(pages).push(letter);
        game.Push(player, Json::object({{"type", 3806}, {"key", 0}, {"state", 1}, {"mailList", Json::array({letter})}}));
    });
}

// Looks only at gifts that can still be claimed: neither expired letters nor claimed ones count.
bool IsInLetter(const Json& pages, const std::string& itemID) {
    return std::ranges::any_of(pages["letters"], [&itemID](const Json& letter) {
        return !IsOver(letter) && HasGifts(letter) && std::ranges::any_of(letter["rewardList"], [&itemID](const Json& reward) { return RewardItem(reward.str()).rewardItemID == itemID; });
    });
}

void SendRest(GameServer& game, const Json& pages, const std::string& what, const std::vector<RewardItem>& rewards) {
    // Only what Fitting leaves of the rewards is sent, and if that is nothing, no letter goes out.
    const Goods rest = Fitting(pages, rewards);
    if (rest.empty()) return;
    SendLetter(game, game.Asking(), Json::object({{"title", what + "的奖励"}, {"vaildTime", 30 * DateUtils::Day}, {"rewardList", RewardTexts(rest)},
                                                  {"content", Json::array({"1#" + what + "结束了，还有些奖励没来得及领。", "1#都在信里，一件不少。接下来的日子，也玩得开心！[n][n]　　　　　　　　　　——邮差 布丁"})}}));
}

// One a day, in turn; also while the game stays open. A date that is put right brings no second one.
void SendDailyLetters(GameServer& game) {
    // A login and the change of day can both start a wait for the same player. Whichever ends
    // first erases "letterIsDue", and the other then finds nothing to do.
    const auto send = [&game](const std::string& player) {
        TimeUtils::GetInstance().AddOnceInterval(&game, [&game, player] {
            const Json letters = Json::parse(Files::ReadShipped("local/letters.json").value_or("[]"));
            // Looked up again after the wait, since the account may have changed or gone by then.
            const Json* known = game.Account(player);
            if (!known || letters.empty() || !(*known)["pages"]["letterIsDue"].boolean()) return;
            game.For(player, [&](Json& account) {
                account.at("pages").erase("letterIsDue");
                // The day's number picks the letter: with 7 letters, day 20000 gives index 1 and
                // day 20001 index 2. After the last one it begins again.
                SendLetter(game, player, letters[static_cast<std::size_t>(DateUtils::GetDayStart(GameServer::Now()) / DateUtils::Day) % letters.size()]);
            });
        }, timeToArrive);
    };
    game.onLogin.push_back(send);
    game.onceADay.push_back([&game, send](Json& pages, const NewDay&) {
        // The flag is kept in the account, so a letter whose wait didn't end is sent after a later
        // login.
        pages.set("letterIsDue", true);
        send(game.Asking());
    });
}

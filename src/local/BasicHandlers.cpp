// The requests that every session makes: the time, and the texts by key.
#include <algorithm>

#include "core/DateUtils.h"
#include "game/texts/TextCheckApi.h"
#include "lib/Utf8.h"
#include "local/GameServer.h"
#include "local/Handlers.h"

// Blanks alone are no text. The length is that of the decoded text, not of its bytes: two Chinese
// characters count as 2, though they take six bytes in UTF-8.
bool IsGoodText(const std::string& text, std::size_t longest) {
    if (Utf8::Trim(text).empty() || Utf8::Decode(text).size() > longest) return false;
    BannedTextLoader table;
    table.LoadGameObjectData(GameServer::Table("BannedText"));
    return table.FindIn(text) == nullptr;
}

// An older account holds a single one.
static Json::Array& ListOf(Json& paid) {
    // The single value is copied into a list of one before it is overwritten; a null isn't
    // wrapped, or the list would begin with an empty entry.
    if (!paid.isArray() && !paid.isNull()) paid = Json::array({Json(paid)});
    return paid.items();
}
void Remember(Json& paid, const Json& one) { ListOf(paid).push_back(one); }  // each counts: two devices may both have begun a play
// Takes out one entry only: of A, A, B a redeemed A leaves A, B. Where there is none, the answer
// is false and the entries stay.
bool Redeem(Json& paid, const Json& one) {
    Json::Array& all = ListOf(paid);
    const auto found = std::ranges::find(all, one);
    if (found == all.end()) return false;
    all.erase(found);
    return true;
}

void InstallBasicHandlers(GameServer& game) {
    game.onceADay.push_back([](Json& pages, const NewDay&) {  // on which the player came
        Json& days = pages.at("1").at("timePlayerData");
        days.set("totalDays", days["totalDays"].i32() + 1);
    });
    GameServer::On(1401, [](Json&, const Json&, Json& reply) {
        reply.set("nowTime", GameServer::Now());
        return 1;
    });
    GameServer::On(1404, [](Json& pages, const Json&, Json& reply) {
        reply.set("totalDays", pages["1"]["timePlayerData"]["totalDays"]);
        return 1;
    });
    GameServer::On(5501, [](Json& pages, const Json& request, Json& reply) {
        Json values = Json::array(), states = Json::array();
        for (const Json& key : request["funcKeys"]) {
            // Values and states keep the order of the keys, and a key without a text still has its
            // place, so the two lists match.
            values.push(pages["texts"][key.str()].str());
            states.push(1);
        }
        reply.set("funcValues", values).set("funcStates", states);
        return 1;
    });
    GameServer::On(5502, [](Json& pages, const Json& request, Json&) {
        // The limit is in bytes, and a value of exactly 65536 still passes.
        if (request["funcKey"].str().empty() || request["funcValue"].str().size() > 65536) return -1;
        pages.at("texts").set(request["funcKey"].str(), request["funcValue"]);
        return 1;
    });
    GameServer::On(5503, [](Json& pages, const Json& request, Json& reply) {
        reply.set("funcValue", pages["texts"][request["funcKey"].str()].str());
        return 1;
    });
}

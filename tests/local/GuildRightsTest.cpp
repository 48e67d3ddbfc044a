// Who may do what in a guild: asked of the server itself, as a client without its buttons would.
#include "core/GameManager.h"
#include "game/guild/GuildRecords.h"
#include "local/Guilds.h"
#include "support/ServerGame.h"

// Founds a new guild for each case, seats the logged-in player in it with one position, or with
// none, sends one raw request and compares the state that comes back. The requests go through the
// session directly, so no client screen can hold one back before the server judges it.
class GuildRightsTest : public ServerGame {
protected:
    void SetUp() override {
        ServerGame::SetUp();
        Login();
    }
    int Me() const { return std::atoi(KbeConfigConst::playerID.c_str()); }
    // The same callback hears success and refusal, so a refusal such as -3 comes back like a 1.
    // The result stays 0 if nothing was heard by the end of the Advance, and 0 is expected nowhere
    // in the table.
    int Ask(Json request) {
        int state = 0;
        const auto hear = [&](const Json& reply) { state = reply["state"].i32(); };
        Session().ReqCommonMsgWithKey(request, &listener, hear, hear);
        Advance(0.1);
        return state;
    }
};

TEST_F(GuildRightsTest, AreCheckedWhereTheyCount) {
    using namespace GuildPosition;
    // The test makes `other` a plain member of the guild and puts `applicant` on its waiting list.
    // It adds `elsewhere` to neither, nor the ids 7 and 20040 used further down.
    constexpr int other = 20012, applicant = 20014, elsewhere = 20029;
    const auto to = [](int type, int player) { return Json::object({{"type", type}, {"memberId", player}}); };
    // One row holds a request and the states expected for the four positions. Refusals differ by
    // reason: removing 20012, 20029 or 7 gives a president 1, -5 or -4, while a plain member gets
    // -3 for the three of them and a stranger -2.
    struct {
        const char* deed;
        Json request;
        int asPresident, asVice, asMember, asStranger;
    } const rights[] = {
        {"rename it", Json::object({{"type", 5311}, {"name", "新名字"}, {"icon", -1}, {"isPublic", -1}}), 1, -4, -4, -3},
        {"open its door", Json::object({{"type", 5311}, {"icon", -1}, {"isPublic", 1}}), 1, -4, -4, -3},
        {"make a vice president", to(5314, other).set("position", Vice), 1, -3, -3, -2},
        {"take the office away", to(5314, other).set("position", Member), 1, -3, -3, -2},
        {"make a second president", to(5314, other).set("position", President), -6, -3, -3, -2},
        {"remove a member", to(5315, other), 1, 1, -3, -2},
        {"remove somebody of another guild", to(5315, elsewhere), -5, -5, -3, -2},
        {"remove nobody", to(5315, 7), -4, -4, -3, -2},
        {"see who waits at the door", Json::object({{"type", 5316}}), 1, 1, -2, -2},
        {"let somebody in", to(5318, applicant).set("agree", 1), 1, 1, -3, -2},
        {"let in who never asked", to(5318, 20040).set("agree", 1), -5, -5, -3, -2},
        {"resign without a vice president", Json::object({{"type", 5308}}), -4, -3, -3, -2},
        {"leave", Json::object({{"type", 5307}}), -3, 1, 1, -2},
        {"talk", Json::object({{"type", 5331}, {"msg", "喵"}}), 1, 1, 1, -2},
        {"say nothing", Json::object({{"type", 5331}, {"msg", ""}}), -3, -3, -3, -2},
        {"read", Json::object({{"type", 5333}, {"pageSize", 6}}), 1, 1, 1, -2},
        {"offer something", Json::object({{"type", 5323}, {"itemId", "5_1"}}), 1, 1, 1, -2},
        {"offer what the guild doesn't take", Json::object({{"type", 5323}, {"itemId", "1_1"}}), -1, -1, -1, -2},
        {"see the ranking", Json::object({{"type", 5321}}), 1, 1, 1, 1},
        {"join another", Json::object({{"type", 5304}, {"guildId", 1004}}), -3, -3, -3, 1},
    };
    // Kept to undo what a granted request changes: after "leave" or "remove a member" the next
    // case needs the members back.
    const Json before = server->Shared();
    // The names are bound by place, so they must stand in the order of the struct's fields; two
    // swapped int columns would still compile.
    for (const auto& [deed, request, asPresident, asVice, asMember, asStranger] : rights)
        for (const auto& [position, expected] : {std::pair(President, asPresident), {Vice, asVice}, {Member, asMember}, {-1, asStranger}}) {
            server->Shared() = before;
            Guilds guilds(*server);
            const int id = guilds.Found(Json::object({{"name", "测试"}, {"introduction", "喵"}, {"icon", 1}, {"exp", 0}, {"isPublic", 0}, {"members", Json::array()}}));
            // The id comes from the guild founded just above, so the members and the applicant are
            // put into that one and not into one left from an earlier round.
            guilds.Change(id, [&](Json& guild) {
                guild.at("members").push(Json::object({{"id", other}, {"position", Member}, {"points", 0}}));
                // Skipped for -1, which leaves the player outside the guild.
                if (position >= 0) guild.at("members").push(Json::object({{"id", Me()}, {"position", position}, {"points", 0}}));
                guild.at("applicants").push(applicant);
            });
            EXPECT_EQ(Ask(request), expected) << deed << " as " << position;
        }
}

// The guilds of this world, and who may do what in them. Those that nobody here has changed stand in `content/local/guilds.json`; the others
// lie in `GameServer::Shared`.
//
// A guild has "id", "name", "introduction", "icon", "exp", "isPublic", "members" ({"id", "position", "points"}), "applicants" (ids), "talk"
// (a ring of messages) with its "tail", the "week" in which the points were earned, and the "day" up to which.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "lib/Json.h"

class GameServer;

class Guilds {
public:
    explicit Guilds(GameServer& game) : game_(game) {}
    std::vector<int> Ids() const;                  // of all that there are
    Json Find(int id, bool withTalk = false) const;  // null: there is none
    int Of(int player) const;                      // their guild; 0: none
    // Changes one. It ends with its last member.
    void Change(int id, const std::function<void(Json& guild)>& change);
    int Found(const Json& guild);                  // its number

    static const Json* Member(const Json& guild, int player);  // null: not there
    static Json* Member(Json& guild, int player) { return const_cast<Json*>(Member(std::as_const(guild), player)); }
    static int Position(const Json& guild, int player);
    static int Points(const Json& guild);          // of this week
    static bool IsOfficer(const Json& guild, int player);
    static std::vector<int> MemberIds(const Json& guild);  // president and vice first, then by their points
    static bool Applies(const Json& guild, int player);
    static void Withdraw(Json& guild, int player);

    void Apply(int id, int player);
    void Join(int id, int player);                 // at once; applications to others end
    void Leave(int player);                        // a president's office goes to the next one
    void WithdrawAll(int player);                  // what they have applied for
    void Say(int id, int player, const std::string& text);  // the others hear it
    void Tell(int id, const Json& push, int butNotTo = 0) const;  // those who play here

private:
    std::string Sender(int player) const;          // as messages name who wrote them
    Json Begin(const Json& row, bool withTalk) const;
    GameServer& game_;
};

// The game server that stands on this machine in place of the real one: reached through the same socket and messages.
//
// An account is the very JSON that the login snapshot is cut from, kept in one file that is replaced whole.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "lib/Json.h"
#include "lib/Life.h"
#include "local/Listener.h"
#include "net/KbeLink.h"
#include "net/MyProtoBufDataUtils.h"

struct NewDay {
    std::int64_t now = 0;
    int passed = 0;                       // days since the last one; 0 at an account's very first login, which begins no new day for it
};

class GameServer : public Living {
public:
    static std::int64_t Now();            // the server's own clock, in Unix seconds. Handlers never ask the client's: it is late at midnight
    static bool KnowsDate();              // false: the phone's can't be true, and the clock has gone on from the last known time
    // Changes the account and fills the reply; returns its state: 1, or a negative refusal, which undoes whatever the handler changed
    // and pushed. The reply is named by its own "type".
    using Handler = std::function<int(Json& pages, const Json& request, Json& reply)>;
    // `kept`: a request that comes again gets the reply of the first time. Not for replies with something personal, which must not lie about.
    static void On(int type, Handler handler, bool kept = true);
    // Its reply comes as another request's, also when it is refused: it has no message of its own.
    static void AnsweredAs(int type, int other);
    // Replies of this type tell totals: they are filled in when the reply leaves, so that one which is sent again tells today's.
    static void Totals(int type, std::function<void(const Json& pages, Json& reply)> fill);
    static const Json& Table(const std::string& name);          // the rows of one of the client's own tables, "AdvBonus"

    // For handlers.
    const std::string& Asking() const { return asking_; }       // the player whose request it is
    void Push(const std::string& player, const Json& message);  // as the reply to a request that nobody made; arrives before the handler's reply
    bool Whole(Json& pages, const std::function<bool()>& change);  // undoes it all when it says no or fails
    Json& Shared() { return accounts_.at("shared_"); }          // records that belong to nobody alone, as a guild's
    void NextDay();                       // begins for the player who asks, whatever the clock says
    // What follows their reply, for the player who asked.
    void Then(std::function<void(const std::string& player)> next) { next_.emplace_back(asking_, std::move(next)); }

    explicit GameServer(std::string file);
    int Port() const { return listener_.Port(); }
    void Poll();                          // each frame
    void Drop();                          // closes every connection
    void Kick(int code);
    void SetLastKey(int key);             // of every account. 0: forgotten, as after a crash; higher: played elsewhere
    int CarriedOut() const { return carriedOut_; }  // requests that changed or read an account
    std::string accountKind = "hour";     // of the accounts that are made: see Accounts.h
    int loginCode = 0;                    // refuses every login with it
    std::function<int(const std::string& name, const Json& data, const Json& pages)> admit;  // the code to refuse one with, or 0
    std::function<bool(const Json& request)> refuses;  // some that it could carry out

    // An account's date has changed, perhaps back: before the first snapshot with it, or at midnight while it plays. Then the client has reset
    // its daily counts by itself, and must be told (`Push`) of whatever else is new. For what follows the date: which season runs, which days are over.
    std::vector<std::function<void(Json& pages, const NewDay& day)>> newDay;
    // Afterwards, and only on a day that hasn't begun before. For what the player can use up in a day.
    std::vector<std::function<void(Json& pages, const NewDay& day)>> onceADay;
    std::vector<std::function<void(Json& account)>> changed;    // each request, too, may have changed it: what follows from its records
    std::vector<std::function<void(const std::string& player)>> onLogin;  // once the snapshot is on its way
    std::vector<std::function<void(const std::string& player)>> onErase;  // before the account goes: they leave what is shared

    // For what happens without a request: a delivery, a deletion.
    Json* Account(const std::string& player);                   // by the player's number: "pages" and whatever else belongs to it
    bool IsOnline(const std::string& player) const { return Here(player) != nullptr; }
    // Changes an account as a handler does: saved first, then told. False: it couldn't be saved, and nothing has changed.
    bool For(const std::string& player, const std::function<void(Json& account)>& happening);
    std::string NameOf(const std::string& player) const;        // of the account: the phone's number, for who comes by phone. Empty when there is none
    bool Erase(const std::string& player);
    bool Rename(const std::string& player, const std::string& name);  // false: another has that name
    bool Save() const;                                          // false: the disk is full, or can't be written
    std::function<void()> onCantSave;                           // the player should hear why nothing works
    std::function<void(std::vector<std::string>& pages)> badNetwork;  // may spoil the snapshot's pages on their way

private:
    struct Client {
        KbeConnection connection;
        int entity = 0;
        std::string account;              // empty until logged in
        bool isNew = false;               // the account was made by this login
    };
    void ForgetFormerNames(const std::string& name);
    Client* Here(const std::string& player) const;
    void Handle(Client& client, const KbeConnection::Frame& frame);
    void Login(Client& client, const std::string& payload);
    void CreateAccount(const std::string& name, std::int64_t now);
    void TurnDay(const std::string& name);
    void SendPages(Client& client, const std::vector<int>& numbers);
    void Create(Client& client);
    void Call(Client& client, std::string_view method, std::string_view blob);
    void Batch(Client& client, std::string_view blob);
    static Json Refusal(const Json& reply);
    Json Answer(Json& account, const Json& request, bool carryOut = true);
    IMessage Outgoing(const Json& account, Json reply) const;

    std::string file_;
    Json accounts_;
    std::string asking_;                  // the player whose request is being answered
    std::int64_t midnight_ = 0;           // the next one
    int depth_ = 0;                       // of what is being changed just now
    std::vector<std::pair<std::string, Json>> news_;  // pushed meanwhile
    std::vector<std::pair<std::string, std::function<void(const std::string&)>>> next_;
    Listener listener_;
    int carriedOut_ = 0, lastEntity_ = 0;
    std::vector<std::unique_ptr<Client>> clients_;
};

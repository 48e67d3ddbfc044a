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
#include "net/KbeLink.h"
#include "net/MyProtoBufDataUtils.h"

class GameServer : public Living {
public:
    // Changes the account and fills the reply; returns its state: 1, or a negative refusal.
    using Handler = std::function<int(Json& pages, const Json& request, Json& reply)>;
    static void On(int type, Handler handler);

    explicit GameServer(std::string file);
    ~GameServer() override;
    int Port() const { return port_; }
    void Poll();                          // each frame
    void Drop();                          // closes every connection
    void Kick(int code);
    void SetLastKey(int key);             // of every account. 0: forgotten, as after a crash; higher: played elsewhere
    int CarriedOut() const { return carriedOut_; }  // requests that changed or read an account
    int loginCode = 0;                    // refuses every login with it
    std::function<int(const std::string& name, const Json& data)> admit;  // the code to refuse one with, or 0

    std::vector<std::function<void(const std::string& player)>> onLogin;  // once the snapshot is on its way

    // For what happens without a request: a delivery, a deletion.
    Json* Account(const std::string& player);                   // by the player's number: "pages" and whatever else belongs to it
    bool IsOnline(const std::string& player) const { return Here(player) != nullptr; }
    void Push(const std::string& player, const Json& message);  // as the reply to a request that nobody made
    bool Erase(const std::string& player);
    void Save() const;
    std::function<void(std::vector<std::string>& pages)> badNetwork;  // may spoil the snapshot's pages on their way

private:
    struct Client {
        KbeConnection connection;
        int entity = 0;
        std::string account;              // empty until logged in
        bool isNew = false;               // the account was made by this login
    };
    Client* Here(const std::string& player) const;
    void Handle(Client& client, const KbeConnection::Frame& frame);
    void Login(Client& client, const std::string& payload);
    void SendPages(Client& client, const std::vector<int>& numbers);
    void Create(Client& client);
    void Call(Client& client, std::string_view method, std::string_view blob);
    void Batch(Client& client, std::string_view blob);
    IMessage Answer(Json& account, const IMessage& request, bool carryOut = true);

    std::string file_;
    Json accounts_;
    int listener_ = -1, port_ = 0, carriedOut_ = 0, lastEntity_ = 0;
    std::vector<std::unique_ptr<Client>> clients_;
};

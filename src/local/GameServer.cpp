/*
 * Plays the game's server within the program: it takes connections, logs players in, answers their
 * requests and keeps all accounts in one JSON file. Poll drives it, handing each frame to Handle;
 * a request then passes through For, Answer and Whole to the handler registered for its type.
 * Whole undoes a change that failed, and For saves the accounts, or takes the change back if that
 * fails. Messages pushed meanwhile wait until the outcome is on the disk. TurnDay runs the daily
 * work at login, at midnight and when the pages are asked for.
 */
#include "local/GameServer.h"

#include <algorithm>
#include <set>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/Time.h"
#include "lib/Bytes.h"
#include "lib/Crc32.h"
#include "lib/Log.h"
#include "local/Accounts.h"
#include "net/KbeConfigConst.h"

namespace {
constexpr int pageCount = 4;
constexpr std::size_t keptReplies = 200;
constexpr int wrongPassword = 6, unknownAccount = 23;
constexpr std::uint16_t loggedInElsewhere = 9;

// Kept says whether the reply is stored, so that a repeated request gets it again instead of being
// carried out twice.
struct Known {
    GameServer::Handler handler;
    bool kept;
};
// Built at the first call, so handlers can be registered from another file's static
// initialisation, whatever the order.
std::map<int, Known>& Handlers() {
    static std::map<int, Known> handlers;
    return handlers;
}
// The entity definitions must be loaded, with an Account among them, before the first call.
const EntityModule& Definition() { return EntityDef::Instance().moduledefs.find("Account")->second; }
using Fill = std::function<void(const Json& pages, Json& reply)>;
std::map<int, Fill>& Fills() {
    static std::map<int, Fill> fills;
    return fills;
}
// Request types whose reply carries another type; a type without an entry is answered under its
// own.
std::map<int, int>& Others() {
    static std::map<int, int> others;
    return others;
}
}  // namespace

void GameServer::On(int type, Handler handler, bool kept) { Handlers()[type] = {std::move(handler), kept}; }
void GameServer::AnsweredAs(int type, int other) { Others()[type] = other; }
void GameServer::Totals(int type, Fill fill) { Fills()[type] = std::move(fill); }
// Each table is read once and then kept. The references stay valid, as a std::map doesn't move its
// entries when others are added. A file that isn't there is read as an empty object and not looked
// for again.
const Json& GameServer::Table(const std::string& name) {
    static std::map<std::string, Json> tables;
    const auto [place, isNew] = tables.try_emplace("tables/" + name + ".json");
    if (isNew) place->second = Json::parse(Files::ReadShipped(place->first).value_or("{}"))["data"];
    return place->second;
}

// A phone with an empty battery starts in 1970 or 2015. Until it knows the date, the clock goes on from when somebody last played.
namespace {
// The last time that was known, and the reading of the running clock at that moment.
struct {
    std::int64_t time = Accounts::FirstDay - 365 * DateUtils::Day;
    double at = 0;                        // since the start
} known;
}  // namespace
bool GameServer::KnowsDate() { return Time::DeviceMilliseconds() / 1000 >= Accounts::FirstDay; }
std::int64_t GameServer::Now() {
    // Known time 1000 noted at 5.0 seconds gives 1060 at 65.7 seconds. The lower bound of 0 keeps
    // the time from falling behind the known one.
    if (!KnowsDate()) return known.time + static_cast<std::int64_t>(std::max(Time::SinceStart() - known.at, 0.0));
    // Each call with a good date renews both values, so if the device loses its date, the time
    // goes on from the last good one.
    known = {Time::DeviceMilliseconds() / 1000, Time::SinceStart()};
    return known.time;
}

GameServer::GameServer(std::string file) : file_(std::move(file)), accounts_(Json::object()) {
    const auto text = Files::ReadOwn(file_);
    // A file that exists but can't be read counts as damaged too: value() throws on the missing
    // text. Only when there is no file at all does it start empty without setting anything aside.
    if ((text || Files::Exists(file_)) && (!Guard("accounts", [&] { accounts_ = Json::parse(text.value()); }) || !accounts_.isObject())) {  // kept aside: it was somebody's hotel
        std::rename(file_.c_str(), (file_ + ".damaged").c_str());
        accounts_ = Json::object();
    }
    accounts_.at("shared_");
    known = {};
    // Without a valid date the clock starts from the latest time at which any account was seen.
    for (const auto& [name, account] : accounts_.members()) known.time = std::max(known.time, account["seen"].i64());
}

// What a killed game has still sent waits here while the next one loads the tables: handlers read them.
void GameServer::Poll() {
    const auto* tables = GameManager::Current() ? FindManager<GameDataManager>() : nullptr;
    if (!tables || !tables->GetLoader<CommonLoader>(LoaderType::AdvBonus)) return;
    for (int handle = listener_.Accept(); handle >= 0; handle = listener_.Accept())
        clients_.push_back(std::make_unique<Client>(Client{KbeConnection(handle), 0, ""}));
    // Each frame is guarded on its own, so one that throws doesn't keep the following ones from
    // being handled.
    for (std::size_t i = 0; i < clients_.size(); ++i)
        while (const auto frame = clients_[i]->connection.Receive()) Guard("GameServer", [&] { Handle(*clients_[i], *frame); });
    std::erase_if(clients_, [](const auto& client) { return !client->connection.Open(); });
    // The comparison is strict and in whole seconds, so the day turns one second after midnight at
    // the earliest. An extra round does no harm, as TurnDay compares the day stored in the
    // account.
    if (Now() > midnight_) {                          // what begins at midnight has begun then
        midnight_ = DateUtils::GetDayStart(Now()) + DateUtils::Day;
        for (const auto& client : clients_)
            if (!client->account.empty()) TurnDay(client->account);
    }
    // The list is emptied before the calls, so what one of them queues waits for the next Poll
    // instead of changing the list being walked.
    for (const auto& [player, next] : std::exchange(next_, {})) Guard("GameServer", [&] { next(player); });
}
void GameServer::Drop() { clients_.clear(); }
void GameServer::Kick(int code) {
    for (const auto& client : clients_) client->connection.Send(KbeFrameKind::Kick, ByteWriter().Number(static_cast<std::uint16_t>(code)).bytes);
}
void GameServer::SetLastKey(int key) {
    for (const auto& [name, account] : accounts_.members()) accounts_.at(name).set("key", key);
}

// Names ending in "_" are no players: "shared_" holds common data, and Erase leaves entries such
// as "10001_". An unknown number gives an empty name.
std::string GameServer::NameOf(const std::string& player) const {
    for (const auto& [name, account] : accounts_.members())
        if (!name.ends_with('_') && std::to_string(account["player"].i32()) == player) return name;
    return "";
}
// Null for an unknown player. Don't keep the pointer while accounts are added or removed, as that
// can move the entries.
Json* GameServer::Account(const std::string& player) {
    const std::string name = NameOf(player);
    return name.empty() ? nullptr : &accounts_.at(name);
}
GameServer::Client* GameServer::Here(const std::string& player) const {
    for (const auto& client : clients_)
        if (!client->account.empty() && std::to_string(accounts_[client->account]["player"].i32()) == player) return client.get();
    return nullptr;
}
// Within For the message only waits, as the change it tells of may still be taken back. Otherwise
// it goes out at once, or is dropped if the player isn't logged in.
void GameServer::Push(const std::string& player, const Json& message) {
    if (depth_) return void(news_.emplace_back(player, message));
    if (Client* client = Here(player))
        Call(*client, "onCommonEvent_Protobuf", MyProtoBufDataUtils::IMessageSerializeToSend(Outgoing(accounts_[client->account], message)));
}
// All or nothing: if the change returns false or throws, the pages, the shared data and the
// messages queued since the start go back to what they were.
bool GameServer::Whole(Json& pages, const std::function<bool()>& change) {
    Json before = pages, shared = Shared();
    const std::size_t told = news_.size();
    bool done = false;
    Guard("GameServer", [&] { done = change(); });
    if (done) return true;
    pages = std::move(before);
    Shared() = std::move(shared);
    news_.resize(told);
    return false;
}
// What can't be saved has not happened. A request that only reads is answered all the same: on a full disk the hotel still opens.
namespace {
// Compares what a failed save would lose. Replies, the key and the day are left out, so a request
// that only reads doesn't count as a change merely because its reply was stored.
bool IsAsBefore(const Json& account, Json former) {
    former.at("pages").set("playTime", account["pages"]["playTime"]);  // goes on all the time
    return account["pages"] == former["pages"] && account["orders"] == former["orders"];
}
}  // namespace
// Calls may nest. Only the outermost one keeps copies, saves and sends the messages; an inner one
// returns true and leaves the outcome to it. False means that the change couldn't be saved and was
// taken back.
bool GameServer::For(const std::string& player, const std::function<void(Json& account)>& happening) {
    const std::string before = asking_, name = depth_ ? "" : NameOf(player);
    asking_ = player;                             // perhaps itself
    Json former = name.empty() ? Json() : accounts_[name], shared = name.empty() ? Json() : Shared();
    ++depth_;
    Guard("GameServer", [&] {
        Json* account = Account(player);
        if (!account) return;
        happening(*account);
        // These followers run once, at the end of the outermost call, so that they see the result
        // of all nested ones and are saved with it.
        for (const auto& follow : changed)
            if (depth_ == 1) follow(*account);
    });
    --depth_;
    asking_ = before;
    if (depth_) return true;
    // A failed save is overlooked only if the player is known, nothing is queued for the next
    // Poll, and pages, orders and shared data are unchanged.
    if (!Save() && (!next_.empty() || name.empty() || !IsAsBefore(accounts_[name], former) || Shared() != shared)) {
        news_.clear();
        next_.clear();
        if (!name.empty()) {
            // Assigned into the existing entry, not erased and added anew, because Handle and
            // Batch still hold a reference to it for their reply.
            accounts_.at(name) = std::move(former);
            Shared() = std::move(shared);
        }
        if (onCantSave) onCantSave();
        return false;
    }
    // The depth is back at 0 here, so Push sends now instead of queueing again.
    for (const auto& [told, message] : std::exchange(news_, {})) Guard("GameServer", [&] { Push(told, message); });
    return true;
}
// Its number stays taken: what a device still keeps under it must not reach another player.
bool GameServer::Erase(const std::string& player) {
    const std::string gone = NameOf(player);
    if (gone.empty()) return false;
    // All accounts are copied, not just this one, since the erase callbacks and the former names
    // can change other entries as well.
    Json before = accounts_;
    for (const auto& leave : onErase) leave(player);
    // For player 10001 this leaves an entry "10001_" with the number alone. NameOf passes over it,
    // while CreateAccount counts it and so gives out a higher number.
    accounts_.set(player + "_", Json::object({{"player", accounts_[gone]["player"]}}));
    accounts_.erase(gone);
    ForgetFormerNames(gone);
    if (!Save()) {  // it would be back at the next start
        accounts_ = std::move(before);
        return false;
    }
    std::erase_if(clients_, [&](const auto& client) { return client->account == gone; });
    return true;
}
// The name is known where it has to be, or nobody has it any more.
void GameServer::ForgetFormerNames(const std::string& name) {
    // A copy, because the loop erases from the original.
    const Json moved = Shared()["moved"];
    for (const auto& [former, now] : moved.members())
        if (now.str() == name) Shared().at("moved").erase(former);
}
// The present name again counts as success; an unknown player or a name already in use is refused.
bool GameServer::Rename(const std::string& player, const std::string& name) {
    const std::string former = NameOf(player);
    if (former == name) return true;
    if (former.empty() || accounts_.has(name)) return false;
    Shared().at("moved").set(former, name);       // a device that hasn't heard of it still comes by the former name
    // Has to come before the former entry is erased, as Here reads the player's number through the
    // client's account name.
    if (Client* client = Here(player)) client->account = name;
    // The account is copied before it is added, since adding an entry can move the one it is read
    // from.
    accounts_.set(name, Json(accounts_[former]));
    accounts_.erase(former);
    Save();
    return true;
}

bool GameServer::Save() const { return Files::WritePrivate(file_, accounts_.dump()); }

// Throwing is how a bad frame is refused: the guard in Poll catches it, and the client gets no
// answer.
void GameServer::Handle(Client& client, const KbeConnection::Frame& frame) {
    if (frame.kind == KbeFrameKind::Login) return Login(client, frame.payload);
    if (frame.kind != KbeFrameKind::Call || client.account.empty()) throw std::runtime_error("not logged in");
    ByteReader reader(frame.payload);
    // The number is given anew at each login by Create, so a call meant for an earlier entity
    // isn't carried out.
    if (reader.Int() != client.entity) throw std::runtime_error("not the player's entity");
    const EntityMethod* known = Definition().BaseMethod(reader.Number<std::uint16_t>());
    const std::string method = known ? known->name : "", blob(reader.Text());
    Json& account = accounts_.at(client.account);
    if (method == "reqCommonEvent_Protobuf") {
        const auto request = MyProtoBufDataUtils::IMessageDeserializeFromSend(blob);
        if (!request) throw std::runtime_error("no request");
        Json reply;
        // The reply is only filled in here and sent after For returns, so the client isn't told of
        // a success that couldn't be saved.
        if (!For(std::to_string(account["player"].i32()), [&](Json&) { reply = Answer(account, request->json); })) reply = Refusal(reply);
        Call(client, "onCommonEvent_Protobuf", MyProtoBufDataUtils::IMessageSerializeToSend(Outgoing(account, reply)));
    } else if (method == "reqCommonEvent_Protobuf_List") {
        Batch(client, blob);
    } else if (method == "reqLoadingEvent_Protobuf") {
        std::vector<int> missing;  // a bare number asks for all of them
        if (const auto request = MyProtoBufDataUtils::IMessageDeserializeFromSend(blob))
            for (const Json& page : request->json["resendMsgList"]) missing.push_back(page.i32());
        TurnDay(client.account);   // it may ask at midnight, before the next frame
        SendPages(client, missing);
    }
}

void GameServer::Login(Client& client, const std::string& payload) {
    ByteReader reader(payload);
    // A former name leads to the present one; a name that was never changed stands for itself.
    const std::string given(reader.Text()), name = Shared()["moved"][given].str(given), password(reader.Text());
    const std::string_view data = reader.Text();
    const auto refuse = [&](int code) { client.connection.Send(KbeFrameKind::LoginFailed, ByteWriter().Number(static_cast<std::uint16_t>(code)).bytes); };
    if (loginCode) return refuse(loginCode);
    if (password != KbeConfigConst::Password()) return refuse(wrongPassword);
    if (name.empty() || name.ends_with('_')) return refuse(unknownAccount);
    if (const int code = admit ? admit(given, data.empty() ? Json() : Json::parse(data), accounts_[name]["pages"]) : 0) return refuse(code);
    if (given == name) ForgetFormerNames(name);
    // Has to be worked out before the account is created. An account whose kind gives it an age
    // isn't announced as new.
    client.isNew = !accounts_.has(name) && Accounts::Age(accountKind) == 0;
    if (!accounts_.has(name)) CreateAccount(name, Now());
    Json& account = accounts_.at(name);
    for (const char* part : {"orders", "day", "seen"}) account.at(part);  // all of them now: a new one moves the others while a request holds them
    Accounts::Complete(account.at("pages"), Accounts::Pages(account["kind"].str("new"), account["since"].i64()));
    // One device at a time. The earlier client loses its account name, so further calls from it
    // are turned away in Handle. The new client gets the name only after the loop, so a fresh
    // connection doesn't throw itself out.
    for (const auto& other : clients_) {
        if (other->account != name) continue;
        other->account.clear();
        other->connection.Send(KbeFrameKind::Kick, ByteWriter().Number(loggedInElsewhere).bytes);
    }
    Accounts::BeginNow(account, Now());
    // The client has no account name yet, so messages pushed by the new day reach nobody. They
    // would come before the entity exists; the pages sent below already hold the day's changes.
    TurnDay(name);
    client.account = name;
    // Has to come before the pages, which are addressed to the entity number given out here.
    Create(client);
    Save();
    SendPages(client, {});
    for (const auto& told : onLogin) told(std::to_string(accounts_[name]["player"].i32()));
}

// Nobody gets a number that this device knows: after the loss of a damaged file it still keeps things under the former ones.
void GameServer::CreateAccount(const std::string& name, std::int64_t now) {
    // One above the highest number in the file, entries of erased players included. With 10001,
    // 10004 and an erased 10005 the next is 10006, or higher if the device still has preferences
    // under that one.
    int player = 10001;
    for (const auto& [other, account] : accounts_.members()) player = std::max(player, account["player"].i32() + 1);
    while (Preferences::Has(std::to_string(player) + "_" + Const::Player_Prefs_Key_Version)) ++player;
    accounts_.set(name, Json::object({{"player", player}, {"key", 1}, {"kind", accountKind},
                                      {"since", now - Accounts::Age(accountKind)}, {"pages", Accounts::Pages(accountKind, now)}, {"replies", Json::object()}}));
}

// The client hears the time first: it resets its daily counts, and then learns what is new.
void GameServer::TurnDay(const std::string& name) {
    const std::int64_t now = Now(), today = DateUtils::GetDayStart(now);
    if (accounts_[name]["day"].i64() == today) return;
    For(std::to_string(accounts_[name]["player"].i32()), [&](Json& account) {
        const std::int64_t last = account["day"].i64();
        // The days since the last visit: 0 for a new account, 3 if the last day was three days
        // ago, and 1 if the stored day can't be right.
        const NewDay day{now, !last ? 0 : Accounts::CanBe(last) ? static_cast<int>((today - last) / DateUtils::Day) : 1};
        account.set("day", today);
        Push(asking_, Json::object({{"type", 1401}, {"key", 0}, {"state", 1}, {"nowTime", now}}));
        Json& pages = account.at("pages");
        for (const auto& begin : newDay) Guard("new day", [&] { begin(pages, day); });
        // The dates that have already begun. A clock set back and forth runs the newDay work at
        // each change of date, but the onceADay work just once for each date remembered here.
        auto& begun = pages.at("dates").at("begun").items();
        if (std::ranges::count(begun, Json(today)) > 0) return;
        begun.push_back(today);
        // Keeps the list at 60 dates by dropping the one added first.
        if (constexpr std::size_t remembered = 60; begun.size() > remembered) begun.erase(begun.begin());
        for (const auto& begin : onceADay) Guard("new day", [&] { begin(pages, day); });
    });
}

// Sets the stored day back by one and forgets the begun dates, so TurnDay sees a change of one day
// and the onceADay work runs again. It needs a player being served, as it takes the number from
// asking_.
void GameServer::NextDay() {
    const std::string name = NameOf(asking_);
    accounts_.at(name).set("day", accounts_[name]["day"].i64() - DateUtils::Day).at("pages").erase("dates");  // of what comes once a day
    TurnDay(name);
}

// The client's account name must be set by now, as the properties are read through it. Each value
// is written in its property's own type behind a one-byte alias.
void GameServer::Create(Client& client) {
    ByteWriter entity;
    entity.Number(Definition().id).Int(client.entity = ++lastEntity_);
    const auto set = [&](std::string_view name, const Json& value) {
        const EntityProperty* property = Definition().Property(name);
        ByteWriter bytes;
        property->type->addToStreamEx(bytes, value);
        entity.Number(static_cast<std::uint8_t>(property->alias)).Text(bytes.bytes);
    };
    set("playerID", accounts_[client.account]["player"]);
    set("playerName", accounts_[client.account]["pages"]["1"]["playerName"]);
    client.connection.Send(KbeFrameKind::Entity, entity.bytes);
}

// Records of a newer program, or damaged ones: what the messages don't know stays on the disk alone.
namespace {
using Fits = std::function<bool(const Json& part)>;
// Tries the whole first and goes deeper only if that fails. Each level wraps a part in its own
// name or array, so fits sees a complete message with one branch. If x is unknown in {a: {b: 1, x:
// 2}}, {a: {b: 1}} passes and b stays, while {a: {x: 2}} fails and x is erased.
bool LeaveOutUnknown(Json& part, const Fits& fits) {
    if (fits(part)) return true;
    if (part.isArray()) std::erase_if(part.items(), [&fits](Json& item) { return !LeaveOutUnknown(item, [&fits](const Json& one) { return fits(Json::array({one})); }); });
    const auto members = part.members();
    for (const auto& [name, value] : members) {
        if (LeaveOutUnknown(part.at(name), [&fits, &name](const Json& one) { return fits(Json::object({{name, one}})); })) continue;
        Log::Warning("GameServer: no message holds " + name);
        part.erase(name);
    }
    // Tried once more as a whole: callers keep what fits built last, and until now that was a
    // message with a single branch.
    return fits(part);
}
}  // namespace

// An empty list stands for all pages.
void GameServer::SendPages(Client& client, const std::vector<int>& numbers) {
    Json& account = accounts_.at(client.account);
    std::vector<std::string> pages;
    for (int page = 1; page <= pageCount; ++page) {
        if (!numbers.empty() && std::find(numbers.begin(), numbers.end(), page) == numbers.end()) continue;
        // A copy, so that neither the values added for the client nor the parts left out below
        // reach the saved account.
        Json data = account["pages"][std::to_string(page)];
        if (page == 1) {
            data.set("key", account["key"].i32()).set("playerID", account["player"]).set("isNewPlayer", client.isNew ? 1 : 0).set("serverVersion", "1");
            data.at("timePlayerData").set("nowTime", Now()).set("registerTime", account["since"]);
        }
        // The page, the number of pages and a 0: the first page has "1#4#0".
        const std::string header = std::to_string(page) + "#" + std::to_string(pageCount) + "#0";
        std::string& packed = pages.emplace_back();     // what has fitted last is all that is left
        LeaveOutUnknown(data, [&](const Json& part) {
            try {
                packed = MyProtoBufDataUtils::IMessageSerializeToSend(IMessage{"ProtoBufData.ProtocolType_" + std::to_string(10000000 + page), Json::object({{"msgPD", header}, {"data", part}})});
                return true;
            } catch (const std::runtime_error&) {
                return false;
            }
        });
    }
    if (badNetwork) badNetwork(pages);
    for (const std::string& page : pages) Call(client, "onLoadingEvent_Protobuf", page);
}

void GameServer::Call(Client& client, std::string_view method, std::string_view blob) {
    const auto alias = static_cast<std::uint16_t>(Definition().ClientMethod(method)->alias);
    client.connection.Send(KbeFrameKind::Call, ByteWriter().Int(client.entity).Number(alias).Text(blob).bytes);
}

// A key that comes again gets its stored reply and is not carried out twice; unless another device has used it for something else meanwhile.
Json GameServer::Answer(Json& account, const Json& request, bool carryOut) {
    const int type = request["type"].i32(), key = request["key"].i32();
    // The request's checksum tells a true repeat from another request under the same key. A stored
    // reply without one counts as a match.
    const std::string keyText = std::to_string(key), mark = std::to_string(Crc32::GetCrc32(request.dump()));
    Json& replies = account.at("replies");
    if (const Json* stored = replies.find(keyText); stored && (*stored)["asked"].str(mark) == mark) {
        Json again = *stored;
        again.erase("asked");
        return again;
    }
    const auto other = Others().find(type);
    // The state is -1 from the start, so a request with no handler, one that is barred or one
    // whose handler throws is answered as refused.
    Json reply = Json::object({{"type", other == Others().end() ? type : other->second}, {"key", key}, {"state", -1}});
    const auto handler = Handlers().find(type);
    if (handler == Handlers().end()) Log::Error("GameServer: no handler for request " + std::to_string(type));
    else if (carryOut && !(refuses && refuses(request))) {
        Json& pages = account.at("pages");
        // The handler's result becomes the state, and a negative one undoes its changes to the
        // pages. A 0 keeps them, though Batch counts only 1 as done.
        Whole(pages, [&] {
            reply.set("state", handler->second.handler(pages, request, reply));
            return reply["state"].i32() >= 0;
        });
        ++carriedOut_;
    }
    // Refusals are stored as well, so a repeat gets the same answer. The checksum goes into the
    // stored copy alone, not into the reply that is sent.
    if (handler == Handlers().end() || handler->second.kept) replies.set(keyText, Json(reply).set("asked", mark));
    if (replies.size() > keptReplies) replies.erase(std::string(replies.members().front().key));
    // The highest key so far; an older request that comes late doesn't lower it.
    account.set("key", std::max(key, account["key"].i32()));
    return reply;
}

IMessage GameServer::Outgoing(const Json& account, Json reply) const {
    const int type = reply["type"].i32();
    // Totals are filled in when sending and aren't stored, so a repeated request gets its old
    // reply with the present totals.
    if (const auto fill = Fills().find(type); fill != Fills().end() && reply["state"].i32() == 1) fill->second(account["pages"], reply);
    // The message class follows from the type: 2301 looks up 23011.
    const std::string& name = ProtoBufDataManager::Instance().GetProtoBufClassName(type * 10 + 1);
    IMessage message;
    const auto fits = [&](const Json& part) {
        try {
            message = MyProtoBufDataUtils::JsonToIMessageWithName(part, name);
            return true;
        } catch (const std::runtime_error&) {
            return false;
        }
    };
    if (fits(reply)) return message;
    // Each field is cleaned on its own, so the reply's top level stays whole. If one of those
    // fields is unknown to the message, the last conversion throws.
    for (const auto& [field, value] : reply.members())  // the reply's own fields are the handler's, and must be known
        LeaveOutUnknown(reply.at(field), [&fits, field = std::string(field)](const Json& one) { return fits(Json::object({{field, one}})); });
    return MyProtoBufDataUtils::JsonToIMessageWithName(reply, name);
}

// Type and key stay, so the client can tell which request was refused; whatever the handler had
// added is dropped.
Json GameServer::Refusal(const Json& reply) { return Json::object({{"type", reply["type"]}, {"key", reply["key"]}, {"state", -1}}); }

// What hangs on another entry's outcome is carried out only when that has come; else it is refused.
void GameServer::Batch(Client& client, std::string_view blob) {
    ByteReader reader(blob);
    const int batch = reader.Int(), count = reader.Int();
    Json& account = accounts_.at(client.account);
    std::vector<Json> answers;
    // One For around all entries: they are saved together, and if that fails, every answer becomes
    // a refusal.
    const bool isSaved = For(std::to_string(account["player"].i32()), [&](Json&) {
        std::set<int> barred;
        for (int i = 0; i < count; ++i) {
            const IMessage links = MyProtoBufDataUtils::IMessageDeserialize(reader.Text(), "ProtoBufData.CommonMessagePreData");
            const std::string& name = ProtoBufDataManager::Instance().GetProtoBufClassName(reader.Int());
            const IMessage request = MyProtoBufDataUtils::IMessageDeserialize(reader.Text(), name);
            answers.push_back(Answer(account, request.json, !barred.contains(request.json["key"].i32())));
            const bool done = answers.back()["state"].i32() == 1;
            // If request 7 names 8 in its failMessageList and is done, 8 is barred and gets state
            // -1. If 7 fails, the keys in its successMessageList are barred instead. This affects
            // only entries that come later in the batch.
            for (const Json& key : links.json[done ? "failMessageList" : "successMessageList"]) barred.insert(key.i32());
        }
    });
    ByteWriter bytes;
    // Counts the answers and not the entries announced, as an entry that can't be read ends the
    // loop early.
    bytes.Int(batch).Int(static_cast<int>(answers.size()));
    for (Json& answer : answers) {
        if (!isSaved) answer = Refusal(answer);
        const IMessage reply = Outgoing(account, answer);
        bytes.Int(ProtoBufDataManager::Instance().GetProtoBufClassID(reply.className)).Text(MyProtoBufDataUtils::IMessageSerialize(reply));
    }
    Call(client, "onCommonEvent_Protobuf_List", bytes.bytes);
}

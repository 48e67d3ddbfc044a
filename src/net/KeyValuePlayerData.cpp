/*
 * Keeps a player's key-value texts in a map and turns to the server for what the map lacks.
 * GetValue looks in the map first, while the Req methods make a request in any case. All requests
 * pass through Req, which stores a reply before the caller's callback runs. Only a successful
 * reply changes the map.
 */
#include "net/KeyValuePlayerData.h"

#include "core/JsonReaders.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"

// The module keeps the answer, whoever asked; it goes to who asked, if still there. What failed is asked for again the next time.
void KeyValuePlayerData::Req(const Json& request, const Owner& owner, ReplyCall keep, ReplyCall done, ReplyCall fail, bool isMergetMessage) {
    // Drops a reply whose owner has gone, or for which no callback was given. keep is not wrapped
    // this way: it runs on every success, so it must not be empty.
    const auto tell = [owner](ReplyCall call) {
        return [owner, call = std::move(call)](const Json& reply) {
            if (owner.Alive() && call) call(reply);
        };
    };
    GameKbeManager::GetInstance().ReqMsg(
        request, isMergetMessage, this,
        [keep = std::move(keep), done = tell(std::move(done))](const Json& reply) {
            // Storing comes first, so that a done which calls GetValue for the same key finds the
            // new value.
            keep(reply);
            done(reply);
        },
        tell(std::move(fail)));
}

void KeyValuePlayerData::GetValue(const std::string& key, const Owner& owner, std::function<void(const std::string&)> done, ReplyCall fail) {
    if (!done) done = [](const std::string&) {};
    // A stored empty text counts as known too. Here done runs before GetValue returns, on a copy
    // that stays valid if the callback changes the entry.
    if (const auto known = keyValuePairs.find(key); known != keyValuePairs.end()) return done(std::string(known->second));
    ReqGetValue(key, owner, [done = std::move(done)](const Json& reply) { done(MyJsonUtils::readString(reply, "funcValue")); }, std::move(fail));
}

void KeyValuePlayerData::ReqGetValue(const std::string& funcKey, const Owner& owner, ReplyCall done, ReplyCall fail) {
    Req(Json::object({{"type", 5503}, {"funcKey", funcKey}}), owner, [=, this](const Json& reply) { keyValuePairs[funcKey] = MyJsonUtils::readString(reply, "funcValue"); },
        std::move(done), std::move(fail));
}

void KeyValuePlayerData::ReqGetValueList(const std::vector<std::string>& keys, const Owner& owner,
                                         std::function<void(const std::vector<std::string>&)> done, ReplyCall fail) {
    Json list = Json::array();
    for (const std::string& key : keys) list.push(key);
    // Holds its own copy of keys for when the reply comes. Values and states are matched to keys
    // by position: with keys a, b and states 1, 0, a is stored and b keeps what the map had. If
    // the lengths differ nothing is stored, yet done still gets the values received.
    const auto keep = [=, this](const Json& reply) {
        const std::vector<std::string> values = MyJsonUtils::ReadStringList(reply, "funcValues");
        const std::vector<int> states = MyJsonUtils::ReadIntList(reply, "funcStates");
        if (values.size() != keys.size() || states.size() != keys.size())
            return Log::Error("KeyValuePlayerData:: ReqGetValues:: result length doesn't match request!");
        for (std::size_t i = 0; i < keys.size(); ++i) {
            if (states[i] >= 1) keyValuePairs[keys[i]] = values[i];
            else Log::Warning("KeyValuePlayerData:: ReqGetValues:: state faile! idx:" + std::to_string(i) + " key:" + keys[i] + " state:" + std::to_string(states[i]));
        }
    };
    Req(Json::object({{"type", 5501}, {"funcKeys", list}}), owner, keep,
        [done = std::move(done)](const Json& reply) {
            if (done) done(MyJsonUtils::ReadStringList(reply, "funcValues"));
        },
        std::move(fail));
}

void KeyValuePlayerData::ReqSetValue(const std::string& key, const std::string& value, const Owner& owner, ReplyCall done, ReplyCall fail,
                                     bool isMergetMessage) {
    Req(Json::object({{"type", 5502}, {"funcKey", key}, {"funcValue", value}}), owner, [=, this](const Json&) { keyValuePairs[key] = value; }, std::move(done),
        std::move(fail), isMergetMessage);
}

#include "net/KeyValuePlayerData.h"

#include "core/JsonReaders.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"

// The cache is kept by the module, whoever asked; the answer goes to who asked, if still there.
void KeyValuePlayerData::GetValue(const std::string& key, const Owner& owner, std::function<void(const std::string&)> done, ReplyCall fail) {
    if (const auto known = keyValuePairs.find(key); known != keyValuePairs.end()) return done(std::string(known->second));
    ReqGetValueList({key}, owner, [done = std::move(done)](const std::vector<std::string>& values) { done(values.empty() ? "" : values[0]); }, std::move(fail));
}

void KeyValuePlayerData::ReqGetValueList(const std::vector<std::string>& keys, const Owner& owner,
                                         std::function<void(const std::vector<std::string>&)> done, ReplyCall fail) {
    Json list = Json::array();
    for (const std::string& key : keys) list.push(key);
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(
        Json::object({{"type", 5501}, {"funcKeys", list}}), this,
        [=, this](const Json& reply) {
            const std::vector<std::string> values = MyJsonUtils::ReadStringList(reply, "funcValues");
            if (values.size() != keys.size()) Log::Error("KeyValuePlayerData:: ReqGetValues:: result length doesn't match request!");
            for (std::size_t i = 0; values.size() == keys.size() && i < keys.size(); ++i) keyValuePairs[keys[i]] = values[i];
            if (owner.Alive() && done) done(values);
        },
        [=](const Json& reply) {
            if (owner.Alive() && fail) fail(reply);
        });
}

void KeyValuePlayerData::ReqSetValue(const std::string& key, const std::string& value, const Owner& owner, ReplyCall done, ReplyCall fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(
        Json::object({{"type", 5502}, {"funcKey", key}, {"funcValue", value}}), this,
        [=, this](const Json& reply) {
            keyValuePairs[key] = value;
            if (owner.Alive() && done) done(reply);
        },
        [=](const Json& reply) {
            if (owner.Alive() && fail) fail(reply);
        });
}

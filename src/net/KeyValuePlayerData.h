// Small texts that the server keeps for a player, by key. Each is asked for once in a session.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class KeyValuePlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::KeyValue;
    void InitData() override {}
    void GetValue(const std::string& key, const Owner& owner, std::function<void(const std::string&)> done, ReplyCall fail = nullptr);
    void ReqGetValue(const std::string& funcKey, const Owner& owner, ReplyCall done = nullptr, ReplyCall fail = nullptr);
    void ReqGetValueList(const std::vector<std::string>& keys, const Owner& owner, std::function<void(const std::vector<std::string>&)> done,
                         ReplyCall fail = nullptr);
    void ReqSetValue(const std::string& key, const std::string& value, const Owner& owner, ReplyCall done = nullptr, ReplyCall fail = nullptr,
                     bool isMergetMessage = false);

private:
    void Req(const Json& request, const Owner& owner, ReplyCall keep, ReplyCall done, ReplyCall fail, bool isMergetMessage = false);
    std::map<std::string, std::string> keyValuePairs;  // seen or written in this session
};

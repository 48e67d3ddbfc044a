// What the server tells of guilds, their members and their talk. Records are fields joined by "#"; in names and introductions of guilds it
// is written "℅".
#pragma once
#include <cstdint>
#include <string>

#include "core/Const.h"
#include "lib/Json.h"

namespace GuildPosition {
constexpr int President = 0, Vice = 1, Member = 99;
}

// The player's own.
struct GuildState {
    int guildId = 0;
    std::string guildName, introduction;
    int icon = 1, exp = 0, memberCount = 0, weekContribution = 0, onlineCount = 0;
    bool isPublic = false;                         // anybody may come in
    int position = GuildPosition::Member;
    int userContribution = 0, todayContribution = 0;   // the player's

    bool IsJoin() const { return guildId > 0; }
    bool IsPresident() const { return IsJoin() && position == GuildPosition::President; }
    bool IsOfficer() const { return IsJoin() && (position == GuildPosition::President || position == GuildPosition::Vice); }
    void FillData(const Json& state);
};

struct GuildMemberData {                           // or somebody who would like to be one
    int userId = 0;
    std::string avatar, frame, title, hotelName;
    int pos = GuildPosition::Member, weekContribution = 0;

    GuildMemberData() = default;
    explicit GuildMemberData(int id) : userId(id) {}
    explicit GuildMemberData(const std::string& record);  // throws, like all of these, when it is none
    int Id() const { return userId; }
    void UpdataData(const GuildMemberData& news) { *this = news; }
    std::string HotelName() const { return hotelName + "旅馆"; }
};

struct GuildRankBarDataRef {                       // as ranked, and on its card
    int guildId = 0;
    std::string guildName, introduction;
    int icon = 4, lv = 0, memberCount = 0, weekContribution = 0;

    GuildRankBarDataRef() = default;
    explicit GuildRankBarDataRef(int id) : guildId(id) {}
    explicit GuildRankBarDataRef(const std::string& record);
    int Id() const { return guildId; }
    void UpdataData(const GuildRankBarDataRef& news) { *this = news; }
};

struct GuildInfoBarDataRef {                       // as found by who looks for one
    int id = 0;
    std::string guildName;
    int icon = 4, lv = 0, memberCount = 0;
    bool isPublic = false;

    GuildInfoBarDataRef() = default;
    explicit GuildInfoBarDataRef(const std::string& record);
    GuildRankBarDataRef ToGuildRankBarDataRef() const;
};

struct GuildMsgRef {
    int msgId = -1;                                // its place in the ring
    int msgUser = -1;                              // -1: not known yet
    std::string msg = "-_-";
    std::int64_t msgTime = 0;
    std::string avatar = Const::ItemId_DefaultAvater, frame = Const::ItemId_DefaultAvaterFrame, title = Const::ItemId_DefaultTitle, name = "未知";

    GuildMsgRef() = default;
    explicit GuildMsgRef(int id) : msgId(id) {}
    explicit GuildMsgRef(const Json& message);
    bool IsEmpty() const { return msgUser < 0; }
    std::string Name() const { return name + "旅馆"; }
};

std::string MyEncode(std::string text);
std::string MyDecode(std::string text);
std::string OneParagraph(std::string text);               // of an introduction, whoever wrote it: there is room for three lines

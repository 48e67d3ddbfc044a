/*
 * Turns the server's replies and "#"-joined records into the guild structs. Joined records go
 * through Fields, which splits them and throws when there are too few parts, so the constructors
 * can index without further checks. Names and introductions of guilds are decoded only after the
 * split; done earlier, a "#" inside a name would be taken for a separator. The player's own guild
 * and chat messages come as JSON instead, and only the sender inside a message is a joined record.
 */
#include "game/guild/GuildRecords.h"

#include <algorithm>
#include <stdexcept>

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"

using MyJsonUtils::ParseInt;
using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
constexpr const char *mark = "#", *sent = "℅";

// Extra fields are accepted; only a shortage throws. The minimum must cover the highest index that
// the caller reads without asking again.
std::vector<std::string> Fields(const std::string& record, std::size_t atLeast) {
    std::vector<std::string> fields = MyStringUtil::Split(record, '#');
    if (fields.size() < atLeast) throw std::invalid_argument("a record of guilds lacks fields: " + record);
    return fields;
}
}  // namespace

// Makes a name fit to stand in a record: "A#1" becomes "A℅1", and MyDecode turns it back.
std::string MyEncode(std::string text) {
    MyStringUtil::ReplaceAll(text, mark, sent);
    return text;
}
std::string MyDecode(std::string text) {
    MyStringUtil::ReplaceAll(text, sent, mark);
    return text;
}
// Each break becomes one space, so the length stays the same and "\r\n" leaves two spaces.
std::string OneParagraph(std::string text) {
    std::ranges::replace_if(text, [](char one) { return one == '\n' || one == '\r'; }, ' ');
    return text;
}

// Overwrites everything but guildId, which the caller has to set; IsJoin and the checks for
// officers depend on it.
void GuildState::FillData(const Json& state) {
    guildName = MyDecode(readString(state, "name"));
    introduction = OneParagraph(MyDecode(readString(state, "introduction")));
    icon = readInt(state, "icon");
    exp = readInt(state, "exp");
    memberCount = readInt(state, "memberCount");
    isPublic = readInt(state, "isPublic") == 1;
    weekContribution = readInt(state, "guildContribution");
    userContribution = readInt(state, "userContribution");
    position = readInt(state, "position");
    todayContribution = readInt(state, "todayContribution");
    onlineCount = readInt(state, "onlineCount");
}

GuildMemberData::GuildMemberData(const std::string& record) {
    const std::vector<std::string> fields = Fields(record, 5);
    userId = ParseInt(fields[0]);
    avatar = fields[1];
    frame = fields[2];
    title = fields[3];
    hotelName = fields[4];
    // Five fields are enough for somebody who isn't a member. With five or six, the position stays
    // Member and the week's contribution 0; from seven on, both are read.
    if (fields.size() < 7) return;
    pos = ParseInt(fields[5]);
    weekContribution = ParseInt(fields[6]);
}

GuildRankBarDataRef::GuildRankBarDataRef(const std::string& record) {
    const std::vector<std::string> fields = Fields(record, 7);
    guildId = ParseInt(fields[0]);
    guildName = MyDecode(fields[1]);
    icon = ParseInt(fields[2]);
    lv = ParseInt(fields[3]);
    memberCount = ParseInt(fields[4]);
    weekContribution = ParseInt(fields[5]);
    introduction = OneParagraph(MyDecode(fields[6]));
}

GuildInfoBarDataRef::GuildInfoBarDataRef(const std::string& record) {
    const std::vector<std::string> fields = Fields(record, 6);
    id = ParseInt(fields[0]);
    guildName = MyDecode(fields[1]);
    icon = ParseInt(fields[2]);
    lv = ParseInt(fields[3]);
    memberCount = ParseInt(fields[4]);
    isPublic = fields[5] == "1";
}
// What a search doesn't tell stays at its default: the introduction is empty and the week's
// contribution 0. Whether the guild is public has no place in the target and is dropped.
GuildRankBarDataRef GuildInfoBarDataRef::ToGuildRankBarDataRef() const {
    GuildRankBarDataRef guild(id);
    guild.guildName = guildName;
    guild.icon = icon;
    guild.lv = lv;
    guild.memberCount = memberCount;
    return guild;
}

GuildMsgRef::GuildMsgRef(const Json& message)
    : msgId(readInt(message, "msgId")), msgUser(readInt(message, "msgUser")), msg(readString(message, "msg")), msgTime(MyJsonUtils::readLong(message, "msgTime")) {
    std::vector<std::string> sender = MyStringUtil::Split(readString(message, "userInfo"), '#');
    // Unlike the records above, a short sender doesn't throw. Missing parts become empty strings,
    // which also replace the default face, frame, title and name.
    sender.resize(4);
    avatar = sender[0];
    frame = sender[1];
    title = sender[2];
    name = sender[3];
}

/*
 * Parses the server's records of players into plain structs. The basic data and the flags are
 * texts joined with '#', read by position, and a missing field throws. The card's lists are
 * lenient instead: they start from defaults, and what the server sends is laid over them. Cats are
 * kept partly as text, which CatAt and DressAt take apart when asked.
 */
#include "game/social/PlayerRecords.h"

#include <algorithm>
#include <charconv>

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"

namespace {
// "1#0#1": as many flags as are asked for.
template <std::size_t N>
void ReadFlags(const Json& text, const std::array<bool*, N>& flags) {
    const std::vector<std::string> fields = MyStringUtil::Split(text.str(), '#');
    // Anything but "1" is false. Too few fields throw from at(), and surplus ones are ignored.
    for (std::size_t i = 0; i < N; ++i) *flags[i] = fields.at(i) == "1";
}
int NumberOf(const std::string& text) {            // up to the first mark
    int number = 0;
    // "8#80001_80004" gives 8. Empty text, or text that doesn't start with a number, leaves 0,
    // which callers take as none.
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}
}  // namespace

PlayerDataRef::PlayerDataRef(const Json& record) : userId(MyJsonUtils::ParseInt(MyJsonUtils::TextOf(record["userId"]))) {
    const std::vector<std::string> fields = MyStringUtil::Split(record["info"].str(), '#');
    userName = fields.at(0);
    hotelName = fields.at(1);
    userTitle = fields.at(2);
    likeCount = MyJsonUtils::ParseInt(fields.at(3));
    avatar = fields.at(4);
    avatarFrame = fields.at(5);
    hotelLevel = MyJsonUtils::ParseInt(fields.at(6));
    lastLoginTime = std::stoll(fields.at(7));
}

void PlayerDetailInfo::SetData(const Json& data) {
    dayCount = MyJsonUtils::readInt(data, "dayCount");
    mainCollectGame = MyJsonUtils::readString(data, "mainCollectGame");
    grade = MyJsonUtils::readInt(data, "grade");
    monthCardState = MyJsonUtils::readInt(data, "monthCardState");
    showingCatList = MyJsonUtils::ReadStringList(data, "showingCatList");
    // All lists are reset first, as the constructor passes an empty record and a card can be
    // filled again. Unsent parts keep "0_1" to "0_9".
    for (std::size_t i = 0; i < decoPart.size(); ++i) decoPart[i] = "0_" + std::to_string(i + 1);
    for (std::size_t i = 0; i < std::min(decoPart.size(), data["decoPart"].size()); ++i) decoPart[i] = data["decoPart"][i].str();
    catInRoom.fill(0);
    catStarLvInRoom.fill(1);
    for (std::size_t i = 0; i < std::min(catInRoom.size(), data["catInRoom"].size()); ++i) {
        const std::string cat = MyJsonUtils::TextOf(data["catInRoom"][i]);
        catInRoom[i] = NumberOf(cat);
        // "12_3" is cat 12 with star level 3; a plain "12" keeps level 1.
        if (const std::size_t star = cat.find('_'); star != std::string::npos) catStarLvInRoom[i] = NumberOf(cat.substr(star + 1));
    }
    count.fill(0);
    for (std::size_t i = 0; i < std::min(count.size(), data["count"].size()); ++i) count[i] = data["count"][i].i32();
}

int PlayerDetailInfo::CatAt(std::size_t place) const {
    // A chosen list goes first, even where its entry is 0; places beyond its end fall back to the
    // room, and beyond that to 0.
    return place < showingCatList.size() ? NumberOf(showingCatList[place]) : place < catInRoom.size() ? catInRoom[place] : 0;
}
std::vector<int> PlayerDetailInfo::DressAt(std::size_t place) const {
    std::vector<int> dress;
    // Clothes are known for chosen cats only. "8#80001_80004" gives 80001 and 80004; without '#'
    // the result is empty.
    if (place >= showingCatList.size() || showingCatList[place].find('#') == std::string::npos) return dress;
    for (const std::string& item : MyStringUtil::Split(showingCatList[place].substr(showingCatList[place].find('#') + 1), '_'))
        if (const int number = NumberOf(item)) dress.push_back(number);
    return dress;
}

FriendDataRef::FriendDataRef(const Json& record, FriendFlags told) : PlayerDataRef(record) {
    // The order of the pointers is the order of the fields in the text.
    if (told != FriendFlags::None) ReadFlags<5>(record["friendState"], {&isFrd, &isStar, &isSendFriendReq, &isReceiveFriendReq, &isSendLike});
    if (told == FriendFlags::All) ReadFlags<5>(record["giftState"], {&isReceiveTicketReq, &isReceiveTicket, &isAcceptTicket, &isSendTicketReq, &isSendTicket});
    playerDetailInfo.SetData(record.has("detailInfo") ? record["detailInfo"] : Json());  // the lists leave it out
}
void FriendDataRef::UpdataData(const FriendDataRef& news) {
    // Set aside because the assignment overwrites the whole object, and news from a list has a
    // blank card.
    PlayerDetailInfo card = std::move(playerDetailInfo);
    *this = news;
    playerDetailInfo = std::move(card);
}

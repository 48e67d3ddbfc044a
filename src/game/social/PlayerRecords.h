// Other players as the server tells of them: in lists, with what is between them and the player, and whole on their card.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "lib/Json.h"

struct PlayerDataRef {
    int userId = 0;
    std::string userName = "加载中", hotelName;
    std::string userTitle, avatar, avatarFrame;    // item ids; no title: empty
    int likeCount = 0, hotelLevel = 0;
    std::int64_t lastLoginTime = 0;                // 0: unknown

    PlayerDataRef() = default;
    explicit PlayerDataRef(int id) : userId(id) {}
    explicit PlayerDataRef(const Json& record);    // {"userId", "info"}; throws
    int Id() const { return userId; }
};

struct PlayerDetailInfo {
    std::array<std::string, 9> decoPart;           // "1_23": the furniture in the player's room
    std::array<int, 5> catInRoom{}, catStarLvInRoom{};     // by place; 0: an empty one
    std::vector<std::string> showingCatList;       // chosen to be shown in their place: "8#80001_80004", a cat and its clothes
    int dayCount = 0;
    std::string mainCollectGame;
    std::array<int, 6> count{};                    // furniture, cats, chest events, avatars, frames, titles
    int grade = 0, monthCardState = 0;             // 1: has a month card, 2: one for the year

    PlayerDetailInfo() { SetData({}); }
    void SetData(const Json& data);
    int CatAt(std::size_t place) const;
    std::vector<int> DressAt(std::size_t place) const;
};

// Says what the server's record of a player tells besides: lists of strangers say nothing of friendship.
enum class FriendFlags { None, Friendship, All };

struct FriendDataRef : PlayerDataRef {
    bool isFrd = false, isStar = false;
    bool isSendFriendReq = false, isReceiveFriendReq = false, isSendLike = false;  // "send": the player did
    bool isReceiveTicketReq = false, isReceiveTicket = false, isAcceptTicket = false, isSendTicketReq = false, isSendTicket = false;  // today
    PlayerDetailInfo playerDetailInfo;             // only of one who was looked up

    FriendDataRef() = default;
    explicit FriendDataRef(int id) : PlayerDataRef(id) {}
    FriendDataRef(const Json& record, FriendFlags told);
    void UpdataData(const FriendDataRef& news);    // all but the card

    bool CanSendTicket() const { return !isSendTicket; }
    bool CanAskTicket() const { return !isReceiveTicket && !isSendTicketReq && !isAcceptTicket; }
    bool CanAcceptTicket() const { return isReceiveTicket && !isAcceptTicket; }
    bool CanAdd() const { return !isFrd && !isSendFriendReq; }
};

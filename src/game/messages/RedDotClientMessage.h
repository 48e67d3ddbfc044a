// The kinds of red dots. A feature raises one with MessageManager::AddRedDotMessageKey when something waits behind its button.
//
// Only the kinds with a SetMessageData get their data back from a key; the others are known by the key itself.
#pragma once
#include "game/messages/BaseClientMessage.h"

enum class CollectType : int;

class RedDotClientMessage : public BaseClientMessage {
public:
    virtual bool IsSingleRdMsg() const { return false; }                      // a new one takes the place of all others of its type
};
template <MessageName type, MessageName funcKey = "">
using RedDot = ClientMessage<RedDotClientMessage, type, funcKey>;

struct RD_1 : RedDot<"RD_1"> {                                                // a task's reward; "daily_3" and "week_3" are those of the day and week
    std::string taskID;
    explicit RD_1(std::string taskID = "") : taskID(std::move(taskID)) {}
    std::string GetMessageData() const override { return taskID; }
    void SetMessageData(const std::string& data) override { taskID = data; }
};
struct RD_2 : RedDot<"RD_2"> {                                                // a cat can be invited
    int catID = 0;
    RD_2() = default;
    explicit RD_2(const std::string& data) { SetMessageData(data); }
    std::string GetMessageData() const override { return std::to_string(catID); }
    void SetMessageData(const std::string& data) override;
};
struct RD_3 : RedDot<"RD_3"> {};                                              // the kitchen
struct RD_4 : RedDot<"RD_4"> {};
struct RD_5 : RedDot<"RD_5"> {};                                              // a room is built
struct RD_6 : RedDot<"RD_6", "EggSpawnMenu"> {};                              // an egg wants to be touched
struct RD_7 : RedDot<"RD_7"> {};                                              // an achievement's reward
struct RD_8 : RedDot<"RD_8"> {};                                              // new furniture in the store
struct RD_9 : RedDot<"RD_9"> {                                                // a page of levels can be bought
    CollectType collectType{};
    int pageId = 0;
    RD_9() = default;
    RD_9(CollectType collectType, int pageId) : collectType(collectType), pageId(pageId) {}
    std::string GetMessageData() const override { return std::to_string(static_cast<int>(collectType)) + "_" + std::to_string(pageId); }
    void SetMessageData(const std::string& data) override;
};
struct RD_10 : RedDot<"RD_10", "FarmVer2/FarmMenuVer2"> {};                   // a finished order on the farm
struct RD_11 : RedDot<"RD_11"> {};                                            // mail
struct RD_12 : RedDot<"RD_12"> {                                              // friends: "frd", their requests: "msg"
    std::string type;
    explicit RD_12(std::string type = "") : type(std::move(type)) {}
    std::string GetMessageData() const override { return type; }
    void SetMessageData(const std::string& data) override { type = data; }
};
struct RD_13 : RedDot<"RD_13"> {};                                            // the customer service has answered
struct RD_14 : RedDot<"RD_14"> {};                                            // a free gift in the store
struct RD_15 : RedDot<"RD_15"> {};                                            // activities
struct RD_16 : RedDot<"RD_16"> {};                                            // a new avatar, frame, title or tap effect
struct RD_17 : RedDot<"RD_17"> {};                                            // the battle pass has a reward
struct RD_18 : RedDot<"RD_18"> {};                                            // a guest's order can be handed in
struct RD_19 : RedDot<"RD_19", "CatsNoteBookMenu"> {};                        // a cat can gain a star
struct RD_20 : RedDot<"RD_20", "AutoAdv/AdventureMapMenu"> {};                // a team is back, or may go
struct RD_21 : RedDot<"RD_21"> {};                                            // a new player's sign-in
struct RD_22 : RedDot<"RD_22"> {                                              // a new player's tasks of one day
    int day = 0;
    explicit RD_22(int day = 0) : day(day) {}
    std::string GetMessageData() const override { return std::to_string(day); }
};
struct RD_23 : RedDot<"RD_23"> {};                                            // a new player's progress has a reward
struct RD_24 : RedDot<"RD_24"> {                                              // an activity that was not looked at
    std::string activityId;
    explicit RD_24(std::string activityId = "") : activityId(std::move(activityId)) {}
    std::string GetMessageData() const override { return activityId; }
};
struct RD_25 : RedDot<"RD_25", "Garden/GardenMenu"> {                         // something happens at that entrance of the hotel
    std::string enter;
    explicit RD_25(std::string enter = "") : enter(std::move(enter)) {}
    std::string GetMessageData() const override { return enter; }
};
struct RD_26 : RedDot<"RD_26"> {};                                            // a task of the battle pass
struct RD_27 : RedDot<"RD_27", "Garden/GardenMenu"> {};
struct RD_28 : RedDot<"RD_28", "Guild/GuildMenu"> {                           // the guild: "0" never visited, "1" contribution, "2" an answer
    std::string rdType;
    explicit RD_28(std::string rdType = "") : rdType(std::move(rdType)) {}
    std::string GetMessageData() const override { return rdType; }
};
struct RD_29 : RedDot<"RD_29"> {};                                            // an announcement not yet read
struct RD_30 : RedDot<"RD_30", "Guild/GuildMenu"> {                           // the guild's chat: its newest message
    int msgCount = 0;
    RD_30() = default;
    explicit RD_30(const std::string& data);
    std::string GetMessageData() const override { return std::to_string(msgCount); }
    bool IsSingleRdMsg() const override { return true; }
};
struct RD_31 : RedDot<"RD_31", "Guild/GuildMenu"> {                           // a free gift of an activity's store
    std::string storeGoodId;
    explicit RD_31(std::string storeGoodId = "") : storeGoodId(std::move(storeGoodId)) {}
    std::string GetMessageData() const override { return storeGoodId; }
    void SetMessageData(const std::string& data) override { storeGoodId = data; }
    bool IsSingleRdMsg() const override { return true; }
};
struct RD_32 : RedDot<"RD_32"> {                                              // a main task
    std::string taskKind, taskId;
    RD_32() = default;
    explicit RD_32(const std::string& data) { SetMessageData(data); }
    RD_32(std::string taskKind, std::string taskId) : taskKind(std::move(taskKind)), taskId(std::move(taskId)) {}
    std::string GetMessageData() const override { return taskKind + "#" + taskId; }
    void SetMessageData(const std::string& data) override;
};
struct RD_33 : RedDot<"RD_33"> {                                              // a task of a suit of cats
    int suitId = 0, taskIdx = 0;
    RD_33() = default;
    explicit RD_33(const std::string& data) { SetMessageData(data); }
    RD_33(int suitId, int taskIdx) : suitId(suitId), taskIdx(taskIdx) {}
    std::string GetMessageData() const override { return std::to_string(suitId) + "#" + std::to_string(taskIdx); }
    void SetMessageData(const std::string& data) override;
};
struct RD_34 : RedDot<"RD_34"> {};                                            // no phone is bound
struct RD_35 : RedDot<"RD_35"> {};                                            // the second group of activities

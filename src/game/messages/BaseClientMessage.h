// In-game messages: what tells the screens that something wants the player's attention. Each is kept as a text, its key: the type, "#"
// and the data of its kind, such as "CL_3#12". What stands before the "_" of the type says how it is shown: "RD" as a red dot on a
// button, "H" in the bar that slides in, "CL" as a notice on an important button, "AW" as an award.
#pragma once
#include <algorithm>
#include <string>

enum class AchievementType : int;

class BaseClientMessage {
public:
    virtual ~BaseClientMessage() = default;
    virtual std::string MessageType() const = 0;
    virtual std::string GetMessageData() const { return ""; }
    virtual void SetMessageData(const std::string&) {}                        // from its key
    virtual int CompareTo(const BaseClientMessage&) const { return 0; }       // among those of one type; below 0: this one comes first
    virtual std::string FuncKey() const { return ""; }                        // the feature that must be unlocked first
    std::string GetMessageKey() const { return MessageType() + "#" + GetMessageData(); }
};

template <std::size_t length>
struct MessageName {
    char text[length];
    constexpr MessageName(const char (&name)[length]) { std::copy_n(name, length, text); }
};
template <class Family, MessageName type, MessageName funcKey = "">
class ClientMessage : public Family {
public:
    std::string MessageType() const override { return type.text; }
    std::string FuncKey() const override { return funcKey.text; }
};

class EmptyClientMessage : public ClientMessage<BaseClientMessage, "Empty"> {};  // stands for a key without "#"

// --- notices ---

class ClosedLoopMessageData : public BaseClientMessage {};

struct CL_1 : ClientMessage<ClosedLoopMessageData, "CL_1"> {};
struct CL_2 : ClientMessage<ClosedLoopMessageData, "CL_2"> {};
struct CL_3 : ClientMessage<ClosedLoopMessageData, "CL_3"> {                     // a cat can be invited
    int catID = 0;
    explicit CL_3(int catID = 0) : catID(catID) {}
    std::string GetMessageData() const override { return std::to_string(catID); }
    void SetMessageData(const std::string& data) override;
    int CompareTo(const BaseClientMessage& other) const override;
};
struct CL_4 : ClientMessage<ClosedLoopMessageData, "CL_4"> {
    std::string taskID;
    std::string GetMessageData() const override { return taskID; }
    void SetMessageData(const std::string& data) override { taskID = data; }
};
struct CL_5 : ClientMessage<ClosedLoopMessageData, "CL_5"> {};
struct CL_6 : ClientMessage<ClosedLoopMessageData, "CL_6"> {};                   // a room is built
struct CL_7 : ClientMessage<ClosedLoopMessageData, "CL_7"> {};
struct CL_8 : ClientMessage<ClosedLoopMessageData, "CL_8"> {};

// --- the bar that slides in ---

enum class HorBarMode { StarMode = 0, TextMode = 1, HintMode = 2 };

struct HorMsgCommonRef {
    HorBarMode horBarMode = HorBarMode::StarMode;
    std::string describe;
    int ownNum = 0, totalNum = 0;                                             // lit stars and all of them, or the count "2/5"
    std::string GetString() const;
    bool operator==(const HorMsgCommonRef&) const = default;
};

class HorizontalMessageData : public BaseClientMessage {
public:
    HorMsgCommonRef horMsgCommonRef;
    std::string GetMessageData() const override { return horMsgCommonRef.GetString(); }
    void SetMessageData(const std::string& data) override;
};

template <MessageName type>
struct StarMessage : ClientMessage<HorizontalMessageData, type> {
    StarMessage() = default;
    StarMessage(std::string describe, int ownNum, int totalNum) { this->horMsgCommonRef = {HorBarMode::StarMode, std::move(describe), ownNum, totalNum}; }
    void SetMessageData(const std::string&) override {}
};
struct H_1 : StarMessage<"H_1"> { using StarMessage::StarMessage; };
struct H_2 : StarMessage<"H_2"> { using StarMessage::StarMessage; };           // tasks of fame
struct H_3 : ClientMessage<HorizontalMessageData, "H_3"> {};
struct H_4 : ClientMessage<HorizontalMessageData, "H_4"> {};
struct H_5 : ClientMessage<HorizontalMessageData, "H_5"> {};
struct H_6 : ClientMessage<HorizontalMessageData, "H_6"> {                       // a stage of an achievement is reached
    AchievementType achievementType{};
    int typeIndex = 0;
    explicit H_6(AchievementType achievementType = {}, int typeIndex = 0) : achievementType(achievementType), typeIndex(typeIndex) {
        horMsgCommonRef.horBarMode = HorBarMode::HintMode;
    }
    std::string GetMessageData() const override { return std::to_string(static_cast<int>(achievementType)) + "|" + std::to_string(typeIndex); }
    void SetMessageData(const std::string& data) override;
};

// --- awards ---

class AwardMessageData : public BaseClientMessage {};

struct AW_1 : ClientMessage<AwardMessageData, "AW_1"> {
    std::string lvPart;
    std::string GetMessageData() const override { return lvPart; }
    void SetMessageData(const std::string& data) override { lvPart = data; }
};
struct AW_2 : ClientMessage<AwardMessageData, "AW_2"> {};

// The guild's talk. The server keeps the last fifty messages in a ring: a message's number is its place there. Rows count from the oldest.
#pragma once
#include <vector>

#include "game/guild/GuildRecords.h"
#include "lib/Answers.h"
#include "lib/Signal.h"

class GuildMsgScrollPageManager : public Living {
public:
    static constexpr int ListSize = 50, pageSize = 6;
    Signal<> onFilled;                             // older ones have come
    Signal<int> onRefused;                         // the answer's state

    void LoadFirstPage(const Owner& owner, std::function<void()> ready);  // once; when the server refuses, the next time again
    void Reach(int idx);                           // a row shows this one: asks for what is missing there and above
    bool IsListed() const { return isListed_; }
    int DataCount() const { return static_cast<int>(ring_.size()); }
    GuildMsgRef GetDataAt(int idx) const;          // an empty one, when it is still missing
    const GuildMsgRef* Newest() const { return ring_.empty() ? nullptr : &ring_[tail_].message; }
    void Add(const GuildMsgRef& message);          // sent, or heard
    void Clear();                                  // nothing is known any more

private:
    struct Slot {
        GuildMsgRef message;
        bool isAsked = false;
    };
    int SlotOf(int idx) const { return (idx + tail_ + 1) % DataCount(); }
    Slot& At(int slot) { return ring_[slot]; }
    void SetDataList(int count, int tail);
    void FillData(const Json& messages);
    void Ask(const Json& request, std::function<void(const Json&)> success, std::function<void()> fail);
    std::vector<Slot> ring_;
    int tail_ = 0;                                 // where the newest is
    bool isListed_ = false, asking_ = false;
    Answers<> waiting_;
    Life life_;                                    // of what is known: answers to older questions are dropped
};

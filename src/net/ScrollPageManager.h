// A list that lives on the game server and can be long: friends, the members of a guild, a ranking. One answer brings every id in its order
// and the first records; the others are asked for by id, a page at a time, half a page before a row shows them.
//
//     members.LoadFirstPage(Showing(), [this] { list.Refresh(members.DataCount()); });  // the screen opens
//     members.Reach(idx);                                                               // a row shows this entry
//     ShowMember(*members.GetDataAt(idx));
//     members.onFilled.Add(Showing(), …);                                               // and again: records have come
//
// A record has an Id(), can be made of an id alone, and takes over what another one knows with UpdataData.
#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "lib/Answers.h"
#include "net/GameKbeManager.h"

template <class T>
class ScrollPageManager {
public:
    using Entry = std::shared_ptr<T>;              // one object as long as its id is in the list: whoever keeps it sees its news
    struct Protocol {
        Json all;                                  // the request for the list,
        std::string ids, first;                    // and where its answer has the ids and the first records
        Json some;                                 // the request for single records,
        std::string wanted, records;               // the field for their ids, and where its answer has them
        std::function<T(const Json& record)> read; // one that throws is left out
    };
    explicit ScrollPageManager(Protocol of, int size = 6, std::int64_t age = 600) : protocol(std::move(of)), pageSize(size), refreshTime(age) {}

    Protocol protocol;
    const int pageSize;
    const std::int64_t refreshTime;                // seconds: an older list is asked for anew when a screen opens it
    Signal<> onFilled;
    Signal<int, bool> onRefused;                   // the answer's state; true: to the whole list, false: to single records

    // `ready` runs once, at once for a list that is known. When the server doesn't answer, the list is what it was.
    void LoadFirstPage(const Owner& owner, std::function<void()> ready) {
        waiting_.Add(owner, std::move(ready));
        if (IsListed() && std::abs(DateUtils::GetNowTimeUnix() - askedAt_) <= refreshTime) return waiting_.Give();
        if (asking_) return;
        asking_ = true;
        Ask(protocol.all, true, [this](const Json& reply) {
            askedAt_ = DateUtils::GetNowTimeUnix();
            isListed_ = true;
            SetDataList(reply[protocol.ids]);
            FillData(reply[protocol.first]);
        }, [this] {
            asking_ = false;
            waiting_.Give();
        });
    }
    void CheckUpdateData() { askedAt_ = 0; }       // the next screen asks anew, and shows what is known until the answer comes
    bool IsListed() const { return isListed_; }    // the server has told it: an empty one is empty
    void Clear() {                                 // it is another list now: answers that are still to come belong to the old one
        slots_.clear();
        isListed_ = asking_ = false;
        askedAt_ = 0;
        life_.Renew();
    }

    void Reach(int idx) {
        for (const int reached : {idx, idx + pageSize / 2}) LoadPage(reached / pageSize);
    }

    int DataCount() const { return static_cast<int>(slots_.size()); }
    Entry GetDataAt(int idx) const { return idx >= 0 && idx < DataCount() ? slots_[idx].data : nullptr; }
    int GetIdx_ById(int id) const {                // -1: it isn't there
        const auto found = std::find_if(slots_.begin(), slots_.end(), [id](const Slot& slot) { return slot.data->Id() == id; });
        return found == slots_.end() ? -1 : static_cast<int>(found - slots_.begin());
    }
    Entry GetData_ById(int id) const { return GetDataAt(GetIdx_ById(id)); }
    std::vector<Entry> GetAll() const {
        std::vector<Entry> all;
        for (const Slot& slot : slots_) all.push_back(slot.data);
        return all;
    }

    // What happens on the server meanwhile. An id that is there keeps its place. `isWhole`: else the rest of the record is asked for.
    void Add(int idx, const T& data, bool isWhole) {
        if (const int known = GetIdx_ById(data.Id()); known >= 0) idx = known;
        else slots_.insert(slots_.begin() + std::clamp(idx, 0, DataCount()), {std::make_shared<T>(data.Id())});
        Slot& slot = slots_[std::clamp(idx, 0, DataCount() - 1)];
        slot.data->UpdataData(data);
        slot.isKnown = isWhole;
        slot.isAsked = false;
    }
    void Move(int id, int to) {
        const int from = GetIdx_ById(id);
        if (from < 0) return;
        const Slot slot = slots_[from];
        slots_.erase(slots_.begin() + from);
        slots_.insert(slots_.begin() + std::clamp(to, 0, DataCount()), slot);
    }
    bool Remove(int id) {
        return std::erase_if(slots_, [id](const Slot& slot) { return slot.data->Id() == id; }) > 0;
    }

private:
    struct Slot {
        Entry data;
        bool isKnown = false, isAsked = false;
    };
    void SetDataList(const Json& ids) {
        std::vector<Slot> now;
        MyJsonUtils::EachRecord(ids, [&](const Json& record) {
            const int id = MyJsonUtils::ParseInt(MyJsonUtils::TextOf(record));
            if (std::any_of(now.begin(), now.end(), [id](const Slot& slot) { return slot.data->Id() == id; })) return;
            const Entry known = GetData_ById(id);
            now.push_back({known ? known : std::make_shared<T>(id)});
        });
        slots_ = std::move(now);
    }
    void FillData(const Json& records) {
        MyJsonUtils::EachRecord(records, [this](const Json& record) {
            const T data = protocol.read(record);
            if (const int idx = GetIdx_ById(data.Id()); idx >= 0) {
                slots_[idx].data->UpdataData(data);
                slots_[idx].isKnown = true;
            }
        });
    }
    void LoadPage(int page) {
        Json ids = Json::array();
        for (int i = page * pageSize; i < std::min((page + 1) * pageSize, DataCount()); ++i) {
            Slot& slot = slots_[i];
            if (slot.isKnown || std::exchange(slot.isAsked, true)) continue;
            ids.push(slot.data->Id());
        }
        if (ids.empty()) return;
        const auto answered = std::make_shared<bool>(false);
        Ask(Json(protocol.some).set(protocol.wanted, ids), false, [this, answered](const Json& reply) {
            *answered = true;
            FillData(reply[protocol.records]);
            onFilled.Raise();
        }, [this, ids, answered] {                 // one that the server doesn't know stays as it is; after a failure the next row asks again
            for (const Json& id : ids)
                if (const int idx = GetIdx_ById(id.i32()); idx >= 0) slots_[idx].isAsked = *answered;
        });
    }
    // Quietly: a list goes on scrolling.
    void Ask(const Json& request, bool isList, std::function<void(const Json&)> success, std::function<void()> done) {
        GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, life_, [success, done](const Json& reply) {
            Guard("ScrollPageManager", [&] { success(reply); });
            done();
        }, [this, isList, done](const Json& reply) {
            onRefused.Raise(reply["state"].i32(), isList);
            done();
        }, false);
    }

    std::vector<Slot> slots_;
    Answers<> waiting_;
    bool asking_ = false, isListed_ = false;
    std::int64_t askedAt_ = 0;
    Life life_;
};

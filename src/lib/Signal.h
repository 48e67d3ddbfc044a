// A list of callbacks with owners. Callbacks may add, remove, destroy owners or the signal itself while it is raised. One that fails
// is logged, and the others are called.
#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

#include "lib/Life.h"
#include "lib/Log.h"

template <class... Args>
class Signal {
public:
    using Callback = std::function<void(Args...)>;

    // An empty callback counts as none, here and below.
    void Add(const Owner& owner, Callback callback) { Keep({owner, std::move(callback)}); }
    // Called the next time only.
    void Once(const Owner& owner, Callback callback) { Keep({owner, std::move(callback), false, true}); }
    // Replaces all that code has added before.
    void Set(const Owner& owner, Callback callback) {
        Clear();
        Add(owner, std::move(callback));
    }
    void Remove(const Owner& owner) {
        Drop([&](Slot& slot) { return slot.removed = slot.removed || slot.owner.Identity() == owner.Identity(); });
    }
    void Clear() {
        if (slots_)
            for (auto& slot : *slots_) slot->removed = true;
        slots_.reset();
    }
    bool Empty() const { return !slots_ || slots_->empty(); }

    // A callback added while this runs waits for the next time; one removed is not called any more.
    void Raise(Args... args) {
        const Slots ended = Drop([](const Slot& slot) { return !slot.owner.Alive(); });
        if (Empty()) return;
        const auto current = slots_;
        Drop([](const Slot& slot) { return slot.once; });
        for (const auto& slot : *current)
            if (!slot->removed && slot->owner.Alive()) Guard([] { return "Signal"; }, [&] { slot->callback(args...); });
    }

private:
    struct Slot {
        Owner owner;
        Callback callback;
        bool removed = false;
        bool once = false;
    };
    using Slots = std::vector<std::shared_ptr<Slot>>;
    void Keep(Slot slot) {
        if (slot.callback) Own().push_back(std::make_shared<Slot>(std::move(slot)));
    }
    // Whoever raises holds the list as it was: it is copied only when it changes meanwhile, and raising allocates nothing.
    Slots& Own() {
        if (!slots_) slots_ = std::make_shared<Slots>();
        else if (slots_.use_count() > 1) slots_ = std::make_shared<Slots>(*slots_);
        return *slots_;
    }
    // Gives them to the caller: what a callback holds may come back here when it is let go, so the list is in order by then.
    template <class Test>
    Slots Drop(Test test) {
        Slots ended;
        const auto gone = [&](const auto& slot) { return test(*slot); };
        if (!slots_ || std::none_of(slots_->begin(), slots_->end(), gone)) return ended;
        std::copy_if(slots_->begin(), slots_->end(), std::back_inserter(ended), gone);
        std::erase_if(Own(), gone);
        return ended;
    }
    std::shared_ptr<Slots> slots_;
};

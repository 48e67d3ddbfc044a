// A list of callbacks with owners. Callbacks may add, remove, destroy owners or the signal itself while it is raised.
#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "lib/Life.h"

template <class... Args>
class Signal {
public:
    using Callback = std::function<void(Args...)>;

    void Add(const Owner& owner, Callback callback) { slots_.push_back(std::make_shared<Slot>(Slot{owner, std::move(callback)})); }
    // Called the next time only.
    void Once(const Owner& owner, Callback callback) { slots_.push_back(std::make_shared<Slot>(Slot{owner, std::move(callback), false, true})); }
    // Replaces all that code has added before.
    void Set(const Owner& owner, Callback callback) {
        Clear();
        Add(owner, std::move(callback));
    }
    void Remove(const Owner& owner) {
        for (auto& slot : slots_)
            if (slot->owner.Identity() == owner.Identity()) slot->removed = true;
        std::erase_if(slots_, [](const auto& slot) { return slot->removed; });
    }
    void Clear() {
        for (auto& slot : slots_) slot->removed = true;
        slots_.clear();
    }
    bool Empty() const { return slots_.empty(); }

    // A callback added while this runs waits for the next time; one removed is not called any more.
    void Raise(Args... args) {
        std::erase_if(slots_, [](const auto& slot) { return !slot->owner.Alive(); });
        const auto current = slots_;
        std::erase_if(slots_, [](const auto& slot) { return slot->once; });
        for (const auto& slot : current)
            if (!slot->removed && slot->owner.Alive()) slot->callback(args...);
    }

private:
    struct Slot {
        Owner owner;
        Callback callback;
        bool removed = false;
        bool once = false;
    };
    std::vector<std::shared_ptr<Slot>> slots_;
};

// Says that somebody works: from Take until the last copy of the hold is gone. A callback that keeps the hold gives it back by
// running, by failing and by being dropped, so nothing stays busy for ever:
//
//     if (const Lock::Hold hold = buying_.TryTake()) Request(Showing(), [this, hold] { … });
#pragma once
#include <functional>
#include <memory>
#include <utility>

#include "lib/Log.h"

class Lock {
public:
    using Hold = std::shared_ptr<const void>;
    // `onFree` runs whenever a last holder has ended, also one that no longer counts: it asks whether the lock is Busy again.
    explicit Lock(std::function<void()> onFree = nullptr) : onFree_(std::move(onFree)) {}

    bool Busy() const { return !holder_.expired(); }
    // Several may work at once: it is free when the last one has ended.
    Hold Take() {
        Hold hold = holder_.lock();
        if (!hold) holder_ = hold = Hold(this, [onFree = onFree_](const void*) {
            if (onFree) Guard("Lock", onFree);
        });
        return hold;
    }
    Hold TryTake() { return Busy() ? nullptr : Take(); }  // null while somebody works
    void Renew() { holder_.reset(); }                     // free again: whoever still holds it no longer counts

private:
    std::weak_ptr<const void> holder_;
    std::function<void()> onFree_;
};

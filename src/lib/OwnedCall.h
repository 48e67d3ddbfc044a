// A callback and whose it is: it does nothing once the owner has ended. `{this, [this] { … }}` makes one; an empty one may be called, too.
#pragma once
#include <functional>
#include <optional>
#include <utility>

#include "lib/Life.h"

template <class... Values>
class OwnedCall {
public:
    OwnedCall() = default;
    OwnedCall(std::nullptr_t) {}
    OwnedCall(const Owner& owner, std::function<void(Values...)> callback) : owner_(owner), callback_(std::move(callback)) {}
    explicit operator bool() const { return callback_ != nullptr; }
    void operator()(Values... values) const {
        if (callback_ && owner_->Alive()) callback_(values...);
    }

private:
    std::optional<Owner> owner_;
    std::function<void(Values...)> callback_;
};

// How a screen fills the rows of its list. Each filling begins a use of its own (see UseOf): what the screen listened to in the row
// before is replaced.
#pragma once
#include <functional>
#include <optional>

#include "engine/GameObject.h"

class RowFill {
public:
    using Call = std::function<void(GameObject& row, int index)>;
    void Set(const Owner& owner, Call call);
    explicit operator bool() const { return call_ != nullptr; }
    void operator()(GameObject& row, int index) const;  // a row that fails leaves the others

private:
    std::optional<Owner> owner_;
    Call call_;
};

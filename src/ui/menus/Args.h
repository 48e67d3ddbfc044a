// What a menu is opened with: any values, read by place and type.
//
//     PushUIPanel("CommonCostConfirmMenu", {cost, "重新装修大堂", OwnedCall<>(this, [this] { Pay(); })});
//
// Every text is a std::string, and a callback without an owner does not compile. Tables give numbers as text: they are read as such.
#pragma once
#include <any>
#include <cstddef>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "lib/OwnedCall.h"

class ArgValue {
public:
    template <class T>
        requires(!std::is_same_v<std::decay_t<T>, ArgValue>)
    ArgValue(T&& value) {
        using Kind = std::decay_t<T>;
        if constexpr (std::is_convertible_v<T, std::string>) {
            static_assert(!std::is_null_pointer_v<Kind>, "leave it out");
            value_ = std::string(std::forward<T>(value));
        } else {
            static_assert(!requires { &Kind::operator(); } || isOwned<Kind>, "a callback needs its owner: OwnedCall<>(this, …)");
            value_ = std::forward<T>(value);
        }
    }
    template <class T>
    std::optional<T> Read(std::size_t index) const {
        if (const T* value = std::any_cast<T>(&value_)) return *value;
        if constexpr (std::is_same_v<T, int>) return AsInt(index);
        else if constexpr (std::is_same_v<T, std::string>) return AsText(index);
        Unread(index, typeid(T));
        return std::nullopt;
    }

private:
    template <class T>
    static constexpr bool isOwned = false;
    template <class... Values>
    static constexpr bool isOwned<OwnedCall<Values...>> = true;
    std::optional<int> AsInt(std::size_t index) const;
    std::optional<std::string> AsText(std::size_t index) const;
    void Unread(std::size_t index, const std::type_info& wanted) const;  // a warning
    std::any value_;
};

using Args = std::vector<ArgValue>;

template <class T>
std::optional<T> Arg(const Args& args, std::size_t index) {
    return index < args.size() ? args[index].Read<T>(index) : std::nullopt;
}

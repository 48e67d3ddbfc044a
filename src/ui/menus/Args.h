// What a menu is opened with: any values, read by place and type.
#pragma once
#include <any>
#include <cstddef>
#include <optional>
#include <vector>

using Args = std::vector<std::any>;

template <class T>
std::optional<T> Arg(const Args& args, std::size_t index) {
    const T* value = index < args.size() ? std::any_cast<T>(&args[index]) : nullptr;
    return value ? std::optional<T>(*value) : std::nullopt;
}

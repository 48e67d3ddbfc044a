/*
 * Reads a menu argument as a number or a text when it is stored as the other; Read comes here only
 * after the exact type didn't match.
 */
#include "ui/menus/Args.h"

#include <charconv>

#include "lib/ClassName.h"
#include "lib/Log.h"

std::optional<int> ArgValue::AsInt(std::size_t index) const {
    int number = 0;
    if (const auto* text = std::any_cast<std::string>(&value_)) {
        const char* end = text->data() + text->size();
        // The whole text must be a number that fits: "12" gives 12, while "12a" and an empty text
        // fail.
        if (const auto read = std::from_chars(text->data(), end, number); read.ec == std::errc() && read.ptr == end) return number;
    }
    Unread(index, typeid(int));
    return std::nullopt;
}

std::optional<std::string> ArgValue::AsText(std::size_t index) const {
    if (const int* number = std::any_cast<int>(&value_)) return std::to_string(*number);
    Unread(index, typeid(std::string));
    return std::nullopt;
}

void ArgValue::Unread(std::size_t index, const std::type_info& wanted) const {
    Log::Warning("menu argument " + std::to_string(index) + " is a " + ClassName(value_.type()) + ", not a " + ClassName(wanted));
}

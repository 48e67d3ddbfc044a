/*
 * Holds the one bus of the program and counts who still listens on it.
 */
#include "core/QEventSystem.h"

#include <algorithm>

QEventSystem& QEventSystem::GetInstance() {
    static QEventSystem bus;
    return bus;
}

std::size_t QEventSystem::ListenerCount() const {
    std::size_t count = 0;
    const auto add = [&](const auto& map) {
        // Ended entries can stay in a list until a sweep, so the list sizes alone could count too
        // many.
        for (const auto& [key, list] : map)
            count += static_cast<std::size_t>(std::count_if(list.begin(), list.end(), [](const auto& one) { return !one->removed && one->owner.Alive(); }));
    };
    add(numbers_);
    add(names_);
    return count;
}

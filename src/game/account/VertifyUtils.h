// Checks of what players type about themselves.
#pragma once
#include <algorithm>
#include <string>

namespace VertifyUtils {
// A mobile number of the mainland.
inline bool IsValidPhoneNumber_CN(const std::string& phoneNumber) {
    return phoneNumber.size() == 11 && phoneNumber[0] == '1' && phoneNumber[1] >= '3' &&
           std::all_of(phoneNumber.begin(), phoneNumber.end(), [](char digit) { return digit >= '0' && digit <= '9'; });
}
}  // namespace VertifyUtils

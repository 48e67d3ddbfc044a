// Checks of what players type about themselves.
#pragma once
#include <string>

namespace VertifyUtils {
bool Verification(const std::string& ID);                        // a resident identity number: 18 characters, the last checks the others
bool IsAdult(const std::string& idNum);                          // today; a number of another kind tells no age
bool IsName(const std::string& name);                            // of a person: no more than 32 characters, and none that no name has
bool IsValidPhoneNumber_CN(const std::string& phoneNumber);      // a mobile number of the mainland
}  // namespace VertifyUtils

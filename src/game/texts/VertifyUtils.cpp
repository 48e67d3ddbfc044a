/*
 * Checks identity numbers, ages, personal names and mobile numbers by their form alone. The
 * functions share no state and can be called in any order; each tests the length before it reads
 * single characters.
 */
#include "game/texts/VertifyUtils.h"

#include <algorithm>
#include <cctype>
#include <string_view>

#include "core/DateUtils.h"
#include "lib/Utf8.h"

namespace {
// Unlike std::isdigit it is also defined for negative chars, which the bytes of UTF-8 text can be.
bool IsDigit(char character) { return character >= '0' && character <= '9'; }
}  // namespace

// GB 11643: the weighted sum of the digits, modulo 11, names the last character.
bool VertifyUtils::Verification(const std::string& ID) {
    constexpr int weights[] = {7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2};
    constexpr std::string_view last = "10X98765432";
    if (ID.size() != 18 || !std::all_of(ID.begin(), ID.end() - 1, IsDigit)) return false;
    int sum = 0;
    for (std::size_t i = 0; i < std::size(weights); ++i) sum += (ID[i] - '0') * weights[i];
    // The remainder is an index into last: a sum of 167 leaves 2, which asks for X. A small x is
    // taken, too.
    return std::toupper(static_cast<unsigned char>(ID.back())) == last[sum % 11];
}

// By law a birthday still belongs to the year before.
bool VertifyUtils::IsAdult(const std::string& idNum) {
    if (idNum.size() != 18) return true;
    const GameDate today = DateUtils::GetNowTimeDateTime();
    // Dates are compared as numbers of the form yyyymmdd. Born on 20060315, a person gives 180000
    // on 20240315, which isn't enough, and 180001 a day later.
    return today.year * 10000 + today.month * 100 + today.day - std::atoi(idNum.substr(6, 8).c_str()) > 18 * 10000;
}

bool VertifyUtils::IsName(const std::string& name) {
    constexpr std::size_t longest = 32;
    constexpr std::u32string_view special = U"0123456789 []^-_*×―()$%~!＠@＃#…&￥—+=<>《》！?？:：`、。，；,.;/'\"{}（）‘’“”";
    // Decoded first, so that the limit counts characters and not bytes: a Chinese one takes three
    // bytes or more in UTF-8.
    const std::u32string characters = Utf8::Decode(name);
    return !characters.empty() && characters.size() <= longest && characters.find_first_of(special) == std::u32string::npos;
}

bool VertifyUtils::IsValidPhoneNumber_CN(const std::string& phoneNumber) {
    // The second digit is 3 to 9: the upper end comes from the digit test, which also keeps
    // letters out.
    return phoneNumber.size() == 11 && phoneNumber[0] == '1' && phoneNumber[1] >= '3' && std::all_of(phoneNumber.begin(), phoneNumber.end(), IsDigit);
}

/*
 * Turns amounts, durations and numbers into short texts, and takes texts apart into pieces,
 * numbers, dates and ids. The money texts share NumToText, and the readers of codes build on Split
 * and ParseInt. TryInt turns a failed parse into false where a bad text is a valid question;
 * elsewhere the exception reaches the caller. No state is kept between calls.
 */
#include "core/MyStringUtil.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "engine/Clipboard.h"
#include "lib/Digest.h"
#include "lib/Log.h"
#include "lib/Utf8.h"

namespace {
std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

// Cut after so many decimals, in whole numbers: nothing is rounded on the way.
std::string NumToText(std::int64_t money, int decimals) {
    if (money < 10000) return std::to_string(money);
    const bool millions = money >= 1000000;
    const std::int64_t unit = millions ? 1000000 : 1000;
    std::string text = std::to_string(money / unit);
    if (decimals > 0) {
        // Adding the unit puts a 1 in front, which is then cut off: 12045 gives 1045, "045" and,
        // with two decimals, 12.04k.
        const std::string fraction = std::to_string(unit + money % unit).substr(1);  // with its leading zeros
        text += "." + fraction.substr(0, static_cast<std::size_t>(decimals));
    }
    return text + (millions ? "m" : "k");
}

// A failed parse leaves number as it was.
bool TryInt(const std::string& text, int& number) {
    try {
        number = MyJsonUtils::ParseInt(text);
        return true;
    } catch (const std::runtime_error&) {
        return false;
    }
}
}  // namespace

std::string MyStringUtil::MoneyToText(std::int64_t money) { return NumToText(money, 2); }
std::string MyStringUtil::MoneyToText_Min(std::int64_t money) { return NumToText(money, 1); }
std::string MyStringUtil::ShortenNumber(std::int64_t money) { return NumToText(money, 0); }
int MyStringUtil::TextToMoney(std::string text) {
    std::string digits;
    // Each letter becomes the zeros that two decimals leave over, so the text must have two, as
    // MoneyToText writes them: 12.34k becomes 12340 and 1.23m becomes 1230000.
    for (const char letter : text) digits += letter == 'k' ? "0" : letter == 'm' ? "0000" : letter == '.' ? "" : std::string(1, letter);
    int money = 0;
    return TryInt(digits, money) ? money : 0;
}

std::string MyStringUtil::GetTimeStringBySec(int sec, bool tillMin) {
    if (sec == 0) return "";
    std::string text;
    // 3725 gives 1 hour and leaves 125, from which come 2 minutes and 5 seconds.
    if (sec > 3600) {
        text = std::to_string(sec / 3600) + "时";
        sec %= 3600;
    }
    const int minutes = sec > 60 ? sec / 60 : 0;
    text += std::to_string(minutes) + "分";
    return tillMin ? text : text + std::to_string(sec - minutes * 60) + "秒";
}
std::string MyStringUtil::GetTimeNumberBySec(int sec, bool tillMin) {
    if (sec == 0) return "00:00";
    std::string text = "00:";
    if (sec > 3600) {
        text = TwoDigits(sec / 3600) + ":";
        sec %= 3600;
    }
    // GetTimeMinNumberBySec gives 00:00 for zero even with tillMin, so after whole hours only its
    // first two characters are taken: 7200 gives 02:00.
    return text + GetTimeMinNumberBySec(sec, tillMin).substr(0, sec == 0 && tillMin ? 2 : std::string::npos);
}
std::string MyStringUtil::GetTimeMinNumberBySec(int sec, bool tillMin) {
    if (sec == 0) return "00:00";
    return TwoDigits(sec / 60) + (tillMin ? "" : ":" + TwoDigits(sec % 60));
}
std::string MyStringUtil::GetShortenTimeBySec(int sec, bool tillMin) {
    if (sec > 3600) return std::to_string(sec / 3600) + "_H";
    if (sec > 60) return std::to_string(sec / 60) + "_M";
    // With tillMin, 45 seconds give an empty text, but zero still gives 0_S.
    return tillMin && sec != 0 ? "" : std::to_string(sec) + "_S";
}

std::vector<std::string> MyStringUtil::Split(const std::string& text, char separator) {
    std::vector<std::string> pieces;
    // The bound includes the size, so an empty text gives one empty piece and "1_" ends in one.
    // There is thus at least one piece, on which GetLastStringBySplit relies.
    for (std::size_t at = 0; at <= text.size();) {
        const std::size_t end = std::min(text.find(separator, at), text.size());
        pieces.push_back(text.substr(at, end - at));
        at = end + 1;
    }
    return pieces;
}
std::vector<int> MyStringUtil::SplitString2Int(const std::string& text, char separator) {
    std::vector<int> numbers;
    for (const std::string& piece : Split(text, separator)) numbers.push_back(MyJsonUtils::ParseInt(piece));
    return numbers;
}
std::string MyStringUtil::GetLastStringBySplit(const std::string& text, char separator) { return Split(text, separator).back(); }
std::vector<std::string> MyStringUtil::SplitByFirst(const std::string& text, const std::string& separators) {
    const std::size_t at = text.find_first_of(separators);
    if (at == std::string::npos) return {text};
    return {text.substr(0, at), text.substr(at + 1)};
}
bool MyStringUtil::TryGetSlipStrAt(const std::string& text, int index, std::string& result, const std::string& separators) {
    std::size_t from = 0;
    // Each round steps past one separator: in 2_1#5 with "_#", index 1 starts at position 2 and
    // reads 1. A negative index skips the loop and fails the test for 0 below.
    for (; index > 0 && from != std::string::npos; --index) {
        from = text.find_first_of(separators, from);
        if (from != std::string::npos) ++from;
    }
    const bool found = index == 0 && from != std::string::npos;
    result = found ? SplitByFirst(text.substr(from), separators)[0] : "";
    return found;
}
std::int64_t MyStringUtil::SplitString2DateTime(const std::string& text, char separator) {
    const std::vector<std::string> parts = Split(text, separator);
    // Too few parts are logged and then throw in at; surplus ones are logged and ignored.
    if (parts.size() != 6) Log::Error("读取时间有误，现时间参数个数为： " + std::to_string(parts.size()));
    const auto part = [&](std::size_t i) { return MyJsonUtils::ParseInt(parts.at(i)); };
    return DateUtils::DateTimeToUnix({part(0), part(1), part(2), part(3), part(4), part(5)});
}
std::string MyStringUtil::LocalTaskIdFormatToServerFormat(const std::string& taskId) {
    const std::vector<std::string> parts = Split(taskId, '_');
    return parts.at(0) + "_" + parts.at(1) + "#" + parts.at(2);
}
bool MyStringUtil::IsStrPositiveInteger(const std::string& text) {
    int number = 0;
    return TryInt(text, number) && number > 0;
}
bool MyStringUtil::IsStrItemId(const std::string& text) {
    const auto pieces = Split(text, '_');
    return pieces.size() == 2 && IsStrPositiveInteger(pieces[0]) && IsStrPositiveInteger(pieces[1]);
}

void MyStringUtil::ReplaceAll(std::string& text, const std::string& mark, const std::string& by) {
    // The search goes on behind the inserted text, so a replacement that contains the mark is not
    // replaced again. The mark must not be empty: it would be found at every position and the loop
    // would not end.
    for (std::size_t at = 0; (at = text.find(mark, at)) != std::string::npos; at += by.size()) text.replace(at, mark.size(), by);
}
std::string MyStringUtil::AutoWrap(const std::string& text, int wrapInChar) {
    std::string wrapped;
    int count = 0;
    for (const char32_t character : Utf8::Decode(text)) {
        // Counts characters, not bytes, and breaks before the next one, so none is added at the
        // end: abcde by 2 gives ab, cd and e. Zero or less turns wrapping off.
        if (wrapInChar > 0 && count > 0 && count % wrapInChar == 0) wrapped += '\n';
        wrapped += Utf8::Encode(character);
        ++count;
    }
    return wrapped;
}
std::string MyStringUtil::FilterEmoji(const std::string& text) {
    std::string plain;
    for (const char32_t character : Utf8::Decode(text)) {
        // Everything from 0x10000 up goes, and these two ranges below it; other symbols, such as
        // 0x2600, stay.
        const bool privateUse = character >= 0xE000 && character <= 0xF8FF, dingbat = character >= 0x2702 && character <= 0x27B0;
        if (character < 0x10000 && !privateUse && !dingbat) plain += Utf8::Encode(character);
    }
    return plain;
}

std::string CommonUtils::GetNumString(int num) {
    // Widened first, so that the smallest int has a magnitude too.
    const std::int64_t magnitude = std::llabs(num);
    const std::string sign = num < 0 ? "-" : "";
    if (magnitude < 10000) return sign + std::to_string(magnitude);
    // Here k stands for ten thousands and m for hundred millions, unlike in NumToText: 250000000
    // gives 2.50m.
    const bool large = magnitude >= 100000000;
    char text[32];
    std::snprintf(text, sizeof text, "%.2f", static_cast<double>(magnitude) / (large ? 100000000 : 10000));
    return sign + text + (large ? "m" : "k");
}

std::string CommonUtils::TurnNum(int num) {
    if (num < 0 || num > 99999) throw std::runtime_error(std::to_string(num) + " has no numeral");
    constexpr const char* digits[] = {"零", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
    constexpr const char* units[] = {"", "十", "百", "千", "万"};
    if (num < 10) return digits[num];
    const std::string text = std::to_string(num);
    std::string numeral;
    bool gap = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const int digit = text[i] - '0';
        if (digit == 0) {
            gap = true;
            continue;
        }
        // A run of zeros gives one 零, and only when another digit follows: 10010 has one before
        // 一十, and its last zero writes nothing.
        if (gap) numeral += digits[0];
        gap = false;
        if (!(num < 20 && i == 0)) numeral += digits[digit];  // ten is not "one ten"
        numeral += units[text.size() - 1 - i];
    }
    return numeral;
}

// An empty text stays empty and gets no digest.
std::string CommonUtils::MD5String(const std::string& text) { return text.empty() ? "" : Digest::Md5(text); }

void CommonUtils::Copy(const std::string& text) { Clipboard::Set(text); }

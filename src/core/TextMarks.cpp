/*
 * Prepares texts for display: TurnContent swaps short marks in square brackets for rich-text tags,
 * and GetTaskDescribe fills a name and a number into a template.
 */
#include "core/TextMarks.h"

#include <stdexcept>
#include <utility>

#include "core/MyStringUtil.h"

// Type 1 picks the stronger red and blue, and type 3 breaks lines without the two-space indent.
// Other values get the softer colours and the indent.
std::string CommonUtils::TurnContent(std::string content, int typeIndex) {
    const bool strong = typeIndex == 1;
    const std::pair<const char*, std::string> marks[] = {
        {"[n]", typeIndex == 3 ? "\n" : "\n  "},
        {"[b]", "<b>"},
        {"[/b]", "</b>"},
        {"[i]", "<i>"},
        {"[/i]", "</i>"},
        {"[cr]", strong ? "<color=#c72f00>" : "<color=#ea6b61>"},
        {"[/cr]", "</color>"},
        {"[cb]", strong ? "<color=#2e93d4>" : "<color=#617CEA>"},
        {"[/cb]", "</color>"},
        {"[s1]", "<size=20>"},
        {"[/s1]", "</size> "},
    };
    for (const auto& [mark, by] : marks) MyStringUtil::ReplaceAll(content, mark, by);
    return content;
}



// "Sell # @" with 3 and "Milk" becomes "Sell 3 Milk". A null name leaves each @ in place.
std::string CommonUtils::GetTaskDescribe(std::string baseStr, int num, const std::string* name) {
    if (name) MyStringUtil::ReplaceAll(baseStr, "@", *name);
    MyStringUtil::ReplaceAll(baseStr, "#", std::to_string(num));
    return baseStr;
}

/*
 * Turns the data part of a message key back into fields, kind by kind, and writes that text for
 * the bar messages. MessageManager makes an empty object of the type and passes on what follows
 * the key's first '#', so each reader has to keep to the order and separator with which the key
 * was written.
 */
#include <cstdlib>

#include "core/MyStringUtil.h"
#include "game/messages/RedDotClientMessage.h"

namespace {
// Gives 0 for an empty text or one that doesn't begin with a number, so a missing part becomes 0.
int Number(const std::string& text) { return std::atoi(text.c_str()); }

// Empty where there is none: a damaged key must not keep the others from being shown.
std::string Part(const std::string& data, int index, const char* separator) {
    std::string part;
    MyStringUtil::TryGetSlipStrAt(data, index, part, separator);
    return part;
}
}  // namespace

void CL_3::SetMessageData(const std::string& data) { catID = Number(data); }
// Lower catID first: 3 against 7 gives -4. Another kind counts as equal.
int CL_3::CompareTo(const BaseClientMessage& other) const {
    const auto* cat = dynamic_cast<const CL_3*>(&other);
    return cat ? catID - cat->catID : 0;
}

std::string HorMsgCommonRef::GetString() const {
    return std::to_string(static_cast<int>(horBarMode)) + "|" + describe + "|" + std::to_string(ownNum) + "|" + std::to_string(totalNum);
}
void HorizontalMessageData::SetMessageData(const std::string& data) {
    horMsgCommonRef = {static_cast<HorBarMode>(Number(Part(data, 0, "|"))), Part(data, 1, "|"), Number(Part(data, 2, "|")), Number(Part(data, 3, "|"))};
}
void H_6::SetMessageData(const std::string& data) {
    achievementType = static_cast<AchievementType>(Number(Part(data, 0, "|")));
    typeIndex = Number(Part(data, 1, "|"));
}

void RD_2::SetMessageData(const std::string& data) { catID = Number(data); }
void RD_9::SetMessageData(const std::string& data) {
    collectType = static_cast<CollectType>(Number(Part(data, 0, "_")));
    pageId = Number(Part(data, 1, "_"));
}
RD_30::RD_30(const std::string& data) : msgCount(Number(data)) {}
void RD_32::SetMessageData(const std::string& data) {
    // The separator is also the one behind the type. That works because GetMessage cuts at the
    // first '#' only: of T#a#7 the data is a#7, which gives the kind a and the id 7.
    taskKind = Part(data, 0, "#");
    taskId = Part(data, 1, "#");
}
void RD_33::SetMessageData(const std::string& data) {
    suitId = Number(Part(data, 0, "#"));
    taskIdx = Number(Part(data, 1, "#"));
}

/*
 * Draws, stores and words the entries of the cats' diaries. LoadGameObjectData reads two pools of
 * lines, sorted by type. The GetRandom methods pick a type and a place in its list, and the refs
 * keep just these numbers, as text if needed. GetADescirbe looks the lines up again, so a stored
 * entry follows the table as it is now.
 */
#include "game/cats/DiaryLoader.h"

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"
#include "lib/Log.h"

namespace {
// The JSON keys are the type numbers as text: "3" becomes DiaryEventType::Me.
template <class Type>
std::map<Type, std::vector<std::string>> ReadPool(const Json& rows) {
    std::map<Type, std::vector<std::string>> pool;
    for (const auto& [type, row] : rows.members()) pool[static_cast<Type>(MyJsonUtils::ParseInt(type))] = MyJsonUtils::ReadStringList(row, "lang1");
    return pool;
}
// Null for an unknown type or a place outside its list. The pointer leads into the pool and holds
// only until that is loaded anew.
template <class Type>
const std::string* LineOf(const std::map<Type, std::vector<std::string>>& pool, Type type, int index) {
    const auto lines = pool.find(type);
    return lines != pool.end() && index >= 0 && index < static_cast<int>(lines->second.size()) ? &lines->second[index] : nullptr;
}
// A missing type gives 0, for which LineOf then finds no line, so the entry comes out empty.
template <class Type>
int DrawLine(const std::map<Type, std::vector<std::string>>& pool, Type type) {
    const auto lines = pool.find(type);
    return lines == pool.end() ? 0 : Random::Range(0, static_cast<int>(lines->second.size()));
}
std::string Numbers(int type, int index) { return std::to_string(type) + "#" + std::to_string(index); }
}  // namespace

std::string DiaryEventRef::Text() const { return Numbers(static_cast<int>(diaryEventType), index) + "#" + param; }
DiaryEventRef DiaryEventRef::Read(const std::string& text) {
    const std::vector<std::string> parts = MyStringUtil::Split(text, '#');
    // The third part must be there even when it is empty, as in "3#5#"; at() throws if a part is
    // missing.
    return {static_cast<DiaryEventType>(MyJsonUtils::ParseInt(parts.at(0))), MyJsonUtils::ParseInt(parts.at(1)), parts.at(2)};
}
std::string DiaryAttitudeRef::Text() const { return Numbers(static_cast<int>(diaryAttitudeType), index); }
DiaryAttitudeRef DiaryAttitudeRef::Read(const std::string& text) {
    const std::vector<int> parts = MyStringUtil::SplitString2Int(text, '#');
    return {static_cast<DiaryAttitudeType>(parts.at(0)), parts.at(1)};
}

void DiaryLoader::LoadGameObjectData(const Json& data) {
    eventDes = ReadPool<DiaryEventType>(Rows(data, "eventPool"));
    attitudeDes = ReadPool<DiaryAttitudeType>(Rows(data, "attitudePool"));
}
void DiaryLoader::Check(const ContentCheck&) const {
    for (int type = 1; type <= 4; ++type)
        if (!LineOf(eventDes, static_cast<DiaryEventType>(type), 0)) Log::Error("DiaryPool: nothing happens of type " + std::to_string(type));
    for (int type = 1; type <= 2; ++type)
        if (!LineOf(attitudeDes, static_cast<DiaryAttitudeType>(type), 0)) Log::Error("DiaryPool: there is no mood " + std::to_string(type));
    // With types 1 to 4 and 1 to 2 looked for above, a larger pool must hold some other type.
    if (eventDes.size() > 4 || attitudeDes.size() > 2) Log::Error("DiaryPool: no cat writes of another type");
}

DiaryEventRef DiaryLoader::GetRandomEvent(const std::string& roomMate) const {
    // Relies on types numbered from 1 without gaps: with four of them, a draw of 0 gives WithCat
    // and 3 gives Interact.
    auto type = static_cast<DiaryEventType>(Random::Range(0, static_cast<int>(eventDes.size())) + 1);
    // Such a line needs a name to put in, so a cat alone writes about itself.
    if (type == DiaryEventType::WithCat && roomMate.empty()) type = DiaryEventType::Me;
    return {type, DrawLine(eventDes, type), type == DiaryEventType::WithCat ? roomMate : ""};
}
DiaryAttitudeRef DiaryLoader::GetRandomAttitude(int negativeRate) const {
    // Despite its name, a higher rate makes Positive likelier: at 70, a draw of 70 is still
    // Positive and 71 is Negative.
    const auto type = Random::Range(0, 100) > negativeRate ? DiaryAttitudeType::Negative : DiaryAttitudeType::Positive;
    return {type, DrawLine(attitudeDes, type)};
}
std::string DiaryLoader::GetADescirbe(const DiaryEventRef& event, const DiaryAttitudeRef& attitude) const {
    const std::string *happened = LineOf(eventDes, event.diaryEventType, event.index), *felt = LineOf(attitudeDes, attitude.diaryAttitudeType, attitude.index);
    if (!happened || !felt) return "";
    std::string text = *happened;
    // Every "#" in the line becomes the coloured name: "1#0#雪球" takes the first WithCat line and
    // puts 雪球 into it.
    if (event.diaryEventType == DiaryEventType::WithCat) MyStringUtil::ReplaceAll(text, "#", "<color=#3E74A0>" + event.param + "</color>");
    return text + "，" + *felt;
}

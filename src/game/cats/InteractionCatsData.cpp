/*
 * Saves the closeness notes as a JSON array, one object for each cat, and reads them back into the
 * map. Nothing is saved when a note changes; whoever changes one has to call ToWrite.
 */
#include "game/cats/InteractionCatsData.h"

#include <cstdio>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
// The parts are padded with zeros and joined by commas, as in "2021,03,01,09,05,00". ToWrite
// stores both times in this form, and readDateTime has to understand it.
std::string DateText(std::int64_t unix) {
    const GameDate date = DateUtils::UnixToDataTime(unix);
    char text[40];
    std::snprintf(text, sizeof text, "%04d,%02d,%02d,%02d,%02d,%02d", date.year, date.month, date.day, date.hour, date.minute, date.second);
    return text;
}
}  // namespace

void InteractionCatsData::ToWrite() {
    Json all = Json::array();
    for (const auto& [catId, note] : notes)
        all.push(Json::object({{"CatId", catId}, {"isFirstMax", note.isFirstMax ? 1 : 0}, {"beginDecrease", note.beginDecrease ? 1 : 0},
                               {"keepUntil", DateText(note.keepUntil)}, {"oldTime", DateText(note.oldTime)}}));
    PlayerPrefabsUtil::SavePlayerData(GetPlayerDataKey(), all.dump());
}
void InteractionCatsData::read() {
    // What is in memory is dropped first, so changes that weren't written are lost.
    notes.clear();
    const Json all = Json::parse(PlayerPrefabsUtil::GetPlayerData(GetPlayerDataKey()));
    for (const Json& note : all)
        notes[MyJsonUtils::readInt(note, "CatId")] = {MyJsonUtils::readBool(note, "isFirstMax"), MyJsonUtils::readBool(note, "beginDecrease"),
                                                      MyJsonUtils::readDateTime(note, "keepUntil"), MyJsonUtils::readDateTime(note, "oldTime")};
}

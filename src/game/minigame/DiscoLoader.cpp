/*
 * Turns the dance table into one DiscoMusic for each refId, with its steps sorted by time so that
 * the show can walk them with a single index. Check goes through the loaded pieces and only logs
 * what can't be danced. GetDiscoMusic hands out a pointer into discoDic, which the next load
 * invalidates by clearing the map.
 */
#include "game/minigame/DiscoLoader.h"

#include <algorithm>
#include <numeric>

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Figure.h"
#include "lib/Log.h"

using namespace MyJsonUtils;

namespace {
// "x" is all of them.
std::vector<int> Places(const std::string& text, std::size_t all) {
    // With five in all, "x" gives 0 to 4; "1_3" gives 1 and 3; an empty text gives none.
    if (text != "x") return text.empty() ? std::vector<int>() : MyStringUtil::SplitString2Int(text, '_');
    std::vector<int> every(all);
    std::iota(every.begin(), every.end(), 0);
    return every;
}
}  // namespace

void DiscoLoader::LoadGameObjectData(const Json& data) {
    discoDic.clear();
    for (const auto& [key, piece] : data.members()) {
        DiscoMusic music{readString(piece, "musicName"), ReadStringList(piece, "aniPool"), {}};
        for (const auto& [number, row] : piece["configData"].members()) {
            // A row becomes one step for each seat, with lights paired by position: catSeat
            // "0_2_4" and lightColor "1_3" light seat 0 with 1 and seat 2 with 3, while seat 4
            // gets -1.
            const auto lights = MyStringUtil::Split(readString(row, "lightColor"), '_');
            const std::vector<int> cats = Places(readString(row, "catSeat"), seats);
            for (std::size_t k = 0; k < cats.size(); ++k)
                music.steps.push_back({readFloat(row, "musicTime"), cats[k], k < lights.size() && !lights[k].empty() ? ParseInt(lights[k]) : -1, Places(readString(row, "aniIndex"), music.aniPool.size())});
        }
        // DiscoMenu::OnFrame looks only at the next step, so a late one standing before an early
        // one would hold it back.
        std::ranges::sort(music.steps, {}, &DiscoTimeData::musicTime);
        discoDic[readString(piece, "refId")] = std::move(music);
    }
}
void DiscoLoader::Check(const ContentCheck&) const {
    const FigurePtr cat = Figures::Find("CatSpine/1");
    for (const auto& [id, music] : discoDic) {
        for (const std::string& dance : music.aniPool)
            if (!Figures::Has(*cat, dance)) Log::Error("Disco, " + id + ": no cat dances " + dance);
        for (const DiscoTimeData& step : music.steps) {
            // An empty list of dances passes, since all_of is true for it.
            const bool known = std::ranges::all_of(step.aniIndexList, [&](int dance) { return dance >= 0 && dance < static_cast<int>(music.aniPool.size()); });
            if (!known || step.catSeat < 0 || step.catSeat >= seats) Log::Error("Disco, " + id + ": a step at " + std::to_string(step.musicTime) + " can't be danced");
        }
    }
}
const DiscoMusic* DiscoLoader::GetDiscoMusic(int number) const {
    const auto found = discoDic.find("music_" + std::to_string(number));
    return found == discoDic.end() ? nullptr : &found->second;
}

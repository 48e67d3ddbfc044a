/*
 * Keeps one of three fixed headlines and turns its type into a shade for the "CatSpine" figures;
 * SetTodaysEvent only chooses, and the shade changes when LoadEvent runs.
 */
#include "game/dailyevent/DailyEventManager.h"

#include "engine/FigureData.h"

namespace {
constexpr int green = 2;
const DailyEvent events[DailyEventManager::EventCount] = {
    {0, "城市遭遇怪兽入侵", "头条新闻：城市里有只小橘猫吃了奇怪的东西，变成了一只巨大的怪兽，将城市的商业街摧毁了，请远离事故地区", 1},
    {1, "老王来了！", "头条新闻：传言称一只叫“老王”的猫来到了我们的城市，让所有的猫都变绿了？！专家称猫咪变绿并无大碍，市民不必过于担心", green},
    {2, "猫咪们聚众狂欢", "头条新闻：警方于今日凌晨逮捕了一名公然兜售“猫草”的商人，据说这种食物已经在城市里蔓延开，猫咪吸食后会导致持续兴奋状态（所有猫咪的体力+100）", 3}};
void ShadeCats(Color shade) { Figures::SetShade("CatSpine", shade); }
}  // namespace

void DailyEventManager::SetTodaysEvent(int eventId) {
    // An index outside 0 to 2 leaves the earlier headline standing.
    if (eventId >= 0 && eventId < EventCount) CurrentEvent = events[eventId];
}
void DailyEventManager::LoadEvent() { ShadeCats(CurrentEvent.eventType == green ? Color::Hex(0x89e233) : Color()); }
void DailyEventManager::ClearEvents() { ShadeCats(Color()); }

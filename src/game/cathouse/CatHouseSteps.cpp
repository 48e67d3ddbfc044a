/*
 * Registers two text commands with Steps, "wardrobe" and "house", that drive the cat house without
 * its screens being clicked. "house" splits its argument into a word and a number, looks the word
 * up in a table of actions and hands it the number. The actions send requests through
 * CatHousePlayerData, open panels, move the clock or print the state. Those that need a standing
 * house get it from Now(), which throws when there is none.
 */
#include "game/cathouse/CatHouseSteps.h"

#include <cstdio>
#include <map>
#include <stdexcept>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Time.h"
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/store/StorePlayerData.h"
#include "net/GameKbeManager.h"
#include "ui/menus/UIConstant.h"

namespace {
// Gives a reference in place of a pointer that may be null, so the actions can use the house
// without a check of their own. It is looked up anew at each call, since "show" and "next" change
// which house is meant.
CatHouseData& Now() {
    if (CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData()) return *house;
    throw std::runtime_error("no house stands there");
}

// The number is ignored; the parameter is there so that the function fits the table of actions.
void Print(int) {
    const CatHouseData& house = Now();
    // The stored mood comes first, the one from CuledMood in brackets. Any lastTripTime other than
    // 0 counts as being on a trip.
    std::printf("house %d: cat %d, bond %d, mood %.1f (%.1f), health %.1f%s%s\n", house.index, house.catId, house.kizunaLv, house.mood,
                house.CuledMood(), house.CuledHealth(), house.Sleeping() ? ", asleep" : "", house.lastTripTime ? ", on a trip" : "");
    for (const auto& [kind, level, food, need, portions] : house.stateValues)
        std::printf("  stock %d: %.1f, %d portions of %d\n", static_cast<int>(kind), need, portions, food);
    for (const auto& [kind, start] : house.buffs)
        std::printf("  state %d since %s\n", static_cast<int>(kind), DateUtils::getFormatTime(start).c_str());
    for (const auto& day : house.diary) std::printf("  %s: %zu notes\n", DateUtils::getFormatTime(day.date).c_str(), day.eventList.size());
    // Without the flush the text could wait in the buffer when the output goes to a file or a
    // pipe.
    std::fflush(stdout);
}
// From now on time passes with the frames alone.
void Later(int hours) {
    // The clock is set in milliseconds, hence the 1000. With no number given hours is 0, and the
    // clock turns manual without a jump. The update is requested last, after the time has moved
    // and the server's time is dropped.
    Time::UseManualClock((DateUtils::GetNowTimeUnix() + hours * DateUtils::Hour) * 1000);
    GameTimeManager::ForgetServerTime();
    Data<CatHousePlayerData>().Req_UpdateCatHouseInfo();
}
}  // namespace

// For the house on show, which is the first one until "next": "house build", "house invite 5", "house later 8".
void AddCatHouseSteps() {
    using enum CatHousePlayerData::InviteMode;
    // Has to be static: the "house" step below uses the table without capturing it and runs after
    // this function has returned. The actions fetch their data when they run, not when the table
    // is built.
    static const std::map<std::string, std::function<void(int)>> actions{
        {"print", Print},
        {"later", Later},
        {"show", [](int index) { Data<CatHousePlayerData>().nowCatHouseIndex = index; }},
        {"quiet", [](int) {                        // the day's story was told
             // Three marks are set together: the flag on the house itself, the one for its first
             // visit and the key of the daily event, the last two by the index of the house.
             Now().firstEnter = false;
             CatHouses::SetAwaitsFirstVisit(Now().index, false);
             CatHouses::SetDailyEventKey(CHstoryTriggerType::每次进入宿舍, Now().index);
         }},
        {"tell", [](int story) { Now().AddStory(Table<CatHouseLoader>().GetStory(story)); }},
        {"enter", [](int) { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_Garden, {2}); }},
        {"next", [](int) { Data<CatHousePlayerData>().SetNextCathouseData(true); }},
        {"build", [](int) { Data<CatHousePlayerData>().Req_AddCatHouse(Data<CatHousePlayerData>().nowCatHouseIndex, &Data<CatHousePlayerData>()); }},
        {"hurry", [](int) { Data<CatHousePlayerData>().Req_CatHouseBuildAcc(Data<CatHousePlayerData>().nowCatHouseIndex, &Data<CatHousePlayerData>()); }},
        {"invite", [](int catId) { Data<CatHousePlayerData>().Req_InviteCat(invite, Now().index, catId, &Data<CatHousePlayerData>()); }},
        {"out", [](int) { Data<CatHousePlayerData>().Req_InviteCat(getout, Now().index, Now().catId, &Data<CatHousePlayerData>()); }},
        {"fill", [](int stock) { Data<CatHousePlayerData>().Interact_FeedCat(static_cast<CHactionType>(stock), true, 0); }},
        {"feed", [](int stock) { Data<CatHousePlayerData>().Interact_FeedCat(static_cast<CHactionType>(stock), false, Now().stateValues[stock].foodId); }},
        {"light", [](int) { Data<CatHousePlayerData>().Interact_TurnOffLight(); }},
        {"medicine", [](int) { Data<CatHousePlayerData>().Interact_Medicine(); }},
        {"bond", [](int) { Data<CatHousePlayerData>().Req_KizunaLvUp(&Data<CatHousePlayerData>()); }},
        {"trip", [](int place) { Data<CatHousePlayerData>().Req_GoTrip(static_cast<TripPlace>(place), 1, &Data<CatHousePlayerData>()); }},
        {"tick", [](int) { Data<CatHousePlayerData>().Req_UpdateCatHouseInfo(); }},
        {"home", [](int) { Data<CatHousePlayerData>().Req_TripFinish(&Data<CatHousePlayerData>()); }},
        {"see", [](int panel) { SceneManager::GetInstance().PushUIPanel("CatHouse/CatHouseMenu", {static_cast<CatHouseMenu::Panel>(panel)}); }},
        {"photo", [](int id) { SceneManager::GetInstance().PushUIPanel("CatHouse/CatHouseMenu", {CatHouseMenu::Panel::takePhoto, id, Now().catId, std::string("Happy"), 0.4f, true}); }},
        {"stock", [](int) { Data<CatHousePlayerData>().CatMgrSetFull(); }}};
    // The whole argument is the cat's id; std::stoi throws if it does not begin with a number.
    Steps::Add("wardrobe", [](const std::string& cat) {
        SceneManager::GetInstance().PushUIPanel("CatHouse/CatHouseMenu", {CatHouseMenu::Panel::dressRoom, std::stoi(cat)});
    });
    // The login is checked before the words are read, so without a connection even "print" throws.
    Steps::Add("house", [](const std::string& argument) {
        if (!GameKbeManager::GetInstance().IsConnected()) throw std::runtime_error("nobody is logged in");
        const std::vector<std::string> words = MyStringUtil::Split(argument, ' ');
        const auto action = actions.find(words[0]);
        if (action == actions.end()) throw std::runtime_error("a house knows no such thing");
        // "invite 5" calls the action with 5. A missing number, or one that atoi cannot read,
        // becomes 0, and further words are ignored.
        action->second(words.size() > 1 ? std::atoi(words[1].c_str()) : 0);
    });
}

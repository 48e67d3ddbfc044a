/*
 * Holds one check for each step of the entry queue and runs them in the order of the enum until
 * one says that the player is busy. No position is kept: each Run starts again at the first step,
 * so a check has to answer false once its own matter is settled, or the steps behind it get no
 * turn. Install fills four steps; the others are passed over until Set fills them.
 */
#include "game/messages/EntryQueue.h"

#include <algorithm>
#include <array>
#include <string>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "game/services/OthersPlayerData.h"
#include "lib/Log.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/GameSDKManager.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"

namespace {
std::array<EntryQueue::Check, static_cast<std::size_t>(EntryQueue::Step::Count)> checks;

bool Open(const char* menu, const Args& args = {}) { return SceneManager::HasMenu(menu) && SceneManager::GetInstance().PushUIPanel(menu, args); }

bool OpenActivities() {
    constexpr const char* opened = "CheckActivityTime";
    if (!EntryQueue::opensActivities || storyHooks.isLocked(UIConstant::UI_Menu_Activity)) return false;
    // The day is noted below only after the panel has opened, so a push that fails is tried again
    // on the next run. An empty saved text reads as 0, a day in 1970, and doesn't count as today.
    if (DateUtils::IsToday(std::atoll(PlayerPrefabsUtil::GetPlayerData(opened).c_str())) || !Open(UIConstant::UI_Menu_Activity)) return false;
    PlayerPrefabsUtil::SavePlayerData(opened, std::to_string(DateUtils::GetNowTimeUnix()));
    return true;
}

// A level of the collect game that was left unfinished: its tickets come back.
bool OpenTicketBack() {
    constexpr const char *key = "Player_Prefs_Key_CollectGameLevel", *none = "0_0_0";
    const std::string level = PlayerPrefabsUtil::GetPlayerData(key);
    if (level.empty()) return false;
    if (level != none) return Open(UIConstant::UI_Menu_CommonTicketBack);
    PlayerPrefabsUtil::DeletePlayerDataKey(key);
    return false;
}
}  // namespace

void EntryQueue::Set(Step step, Check check) { checks.at(static_cast<std::size_t>(step)) = std::move(check); }

void EntryQueue::Run(const Next& next) {
    for (const Check& check : checks) {
        bool busy = false;
        if (check) Guard("the hotel's entry", [&] { busy = check(next); });
        if (busy) return;
    }
}

void EntryQueue::Install() {
    Set(Step::Activity, [](const Next&) { return OpenActivities(); });
    Set(Step::TicketBack, [](const Next&) { return OpenTicketBack(); });
    Set(Step::Tip, [](const Next&) {
        return OthersPlayerData::CheckNeedShowTipMenu(0) && Open(UIConstant::UI_Menu_UITip, {0});
    });
    Set(Step::LostOrder, [](const Next&) {
        GameSDKManager::GetInstance().ReqCheckLostOrder();
        return false;
    });
}

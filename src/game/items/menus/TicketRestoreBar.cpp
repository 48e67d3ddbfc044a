/*
 * Refreshes tickets and timer each frame from AutoRestoreManager; until that is ready the bar
 * stays as it was, and the timer shows only in the Normal state.
 */
#include "game/items/menus/TicketRestoreBar.h"

#include "core/GameManager.h"
#include "engine/Text.h"
#include "game/items/AutoRestoreManager.h"

void TicketRestoreBar::OnFrame() {
    const auto* refill = FindManager<AutoRestoreManager>();
    if (!refill || !refill->IsInit()) return;
    const bool running = refill->GetTicketStateEnum() == TicketAutoRestoreEnum::Normal;
    Need<Text>("Text").SetText(refill->GetTicketItemNumStr());
    Need("Timer").SetActive(running);
    if (running) Need<Text>("Timer").SetText(refill->GetTicketLeftTimeDescribe());
}

/*
 * Draws events for the hotel's pools at intervals and shows an entry on screen while one waits.
 * The manager keeps one checker for each pool with events and asks them about once a second
 * whether their interval is over. A hit is stored in the player's data, sets a red dot and
 * refreshes the visible entries, which look up their checker by the place's name. A press opens
 * the event's panel; OnEventComplate clears the hit and starts the next interval. InitChackers
 * needs the loaded table and the player's data.
 */
#include "game/hotelevents/HotelEventManager.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Time.h"
#include "game/hotelevents/HotelEventPlayerData.h"
#include "game/messages/MessageManager.h"
#include "lib/Log.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/ObjectPool.h"

// --- one pool ---

HotelEventChecker::HotelEventChecker(std::string poolId) : poolId_(std::move(poolId)), _lastUpdateTime(Data<HotelEventPlayerData>().GetLastUpdateTime(poolId_)) {
    // An event that was drawn but not finished goes on waiting after a restart. Its red dot is set
    // again because InitChackers has just removed them all.
    if (const auto hit = Data<HotelEventPlayerData>().dic_PoolEventHit.find(poolId_); hit != Data<HotelEventPlayerData>().dic_PoolEventHit.end()) eventId_Hit = hit->second;
    if (!eventId_Hit.empty()) MessageManager::GetInstance().AddRedDotMessageKey(RD_25(Pool().enter), 0);
}
const HotelEventPoolRef& HotelEventChecker::Pool() const { return *Table<HotelEventLoader>().GetEventPoolData(poolId_); }

bool HotelEventChecker::IsPause() const {
    // No draw while an event waits, when the player's count for this pool is used up, or while its
    // place isn't on screen, unless backCheck allows that.
    return !eventId_Hit.empty() || !Data<HotelEventPlayerData>().IsEventLeftCount(poolId_) || !(Pool().backCheck || HotelEventManager::GetInstance().IsShown(Pool().enter));
}

void HotelEventChecker::OffLineCheck() {
    const std::int64_t now = DateUtils::GetNowTimeUnix(), space = Pool().space * DateUtils::Minute;
    if (!Pool().isTimer || IsPause() || !Pool().IsUnlock() || _lastUpdateTime == 0 || _lastUpdateTime >= now || space < 1) return;
    // Only time since midnight counts. With a space of 30 minutes and 100 minutes away there are 3
    // periods, and the remaining 10 minutes count towards the next one. The early return above
    // also keeps a space of 0 out of this division.
    const std::int64_t away = std::min(now - _lastUpdateTime, DateUtils::GetTodayPassSecond()), periods = away / space;
    const std::int64_t begun = now - away % space;  // goes on
    if (begun == _lastUpdateTime) return;
    _lastUpdateTime = begun;
    // Stops at the first try that returns true, so at most one event comes out of the whole
    // absence.
    for (std::int64_t tries = std::min<std::int64_t>(periods, Pool().offLineCheckCount); tries > 0 && !TryHit(); --tries) {}
    Data<HotelEventPlayerData>().SetLastUpdateTime(poolId_, _lastUpdateTime);
}

void HotelEventChecker::TryUpdateData(std::int64_t now) {
    // The interval starts again whether the draw hits, misses or is paused, so a pause saves up no
    // draws.
    if (!Pool().isTimer || now - _lastUpdateTime < Pool().space * DateUtils::Minute) return;
    _lastUpdateTime = now;
    TryHit();
    Data<HotelEventPlayerData>().Req_UpdatePoolLastUpdateTime(poolId_, now);
}

// True means that further tries are pointless: paused, locked, hit, or no event open. Only a
// failed roll gives false, which lets OffLineCheck try again.
bool HotelEventChecker::TryHit() {
    if (IsPause() || !Pool().IsUnlock()) return true;
    if (!CommonUtils::IsSuccessWithPercent(Pool().hitRarity)) return false;
    eventId_Hit = Draw();
    if (eventId_Hit.empty()) return true;
    Data<HotelEventPlayerData>().AddPoolHitEvent(poolId_, eventId_Hit);
    MessageManager::GetInstance().AddRedDotMessageKey(RD_25(Pool().enter), 0);
    // Comes after eventId_Hit is set, because the entries read it to decide whether to appear.
    HotelEventManager::GetInstance().RefreshEnters();
    return true;
}
std::string HotelEventChecker::Draw() const {
    OrderedMap<std::string, int> open;
    // Locked events are left out before the draw, so their weight doesn't lower the chances of the
    // open ones.
    for (const HotelEventPoolDataRef& entry : Pool().poolData)
        if (const HotelEventData* event = Table<HotelEventLoader>().GetEventData(entry.eventId); event && event->IsUnlock()) open.Set(entry.eventId, entry.weight);
    return CommonUtils::GetRandomDataFromWeightList(open).value_or("");
}

void HotelEventChecker::OnEventComplate() {
    MessageManager::GetInstance().RemoveRedDotMessageKey(RD_25(Pool().enter));
    _lastUpdateTime = DateUtils::GetNowTimeUnix();  // the next one comes a whole interval later
    eventId_Hit.clear();
    Data<HotelEventPlayerData>().RemovePoolHitEvent(poolId_);
    HotelEventManager::GetInstance().RefreshEnters();
}

// --- all of them ---

HotelEventManager& HotelEventManager::GetInstance() { return Manager<HotelEventManager>(); }

void HotelEventManager::InitChackers() {
    checkers_.clear();
    MessageManager::GetInstance().RemoveRedDot_MessageType("RD_25");
    for (const HotelEventPoolRef& pool : Table<HotelEventLoader>().GetList_EventPoolData())
        if (pool.hasEvents) checkers_.push_back(std::make_unique<HotelEventChecker>(pool.refId));
    // A separate loop after all checkers exist, since a hit refreshes the entries, and these
    // search the whole list.
    for (const auto& checker : checkers_) checker->OffLineCheck();
    RefreshEnters();
}
void HotelEventManager::_UpdateData() {
    sinceCheck_ += Time::Delta();
    if (sinceCheck_ < 1) return;
    sinceCheck_ = 0;
    for (const auto& checker : checkers_) checker->TryUpdateData(DateUtils::GetNowTimeUnix());
}

HotelEventChecker* HotelEventManager::GetChecker(const std::string& enterType) {
    const auto found = std::ranges::find_if(checkers_, [&](const auto& checker) { return checker->Pool().enter == enterType; });
    return found == checkers_.end() ? nullptr : found->get();
}
HotelEventChecker* HotelEventManager::GetCheckerOfPool(const std::string& poolId) {
    const auto found = std::ranges::find_if(checkers_, [&](const auto& checker) { return checker->Pool().refId == poolId; });
    return found == checkers_.end() ? nullptr : found->get();
}
void HotelEventManager::PlayEvent(const HotelEventChecker& checker) const {
    Log::Info("HotelEventManager::PlayEvent " + checker.EventId_Hit());
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_HotelEvent, {checker.Pool().refId});
}

void HotelEventManager::BindHotelEventHandler(HotelEventHandler_EventBar& handler) {
    // Removes handlers that are gone and this one's earlier registration, so switching an entry on
    // again doesn't list it twice.
    std::erase_if(handlers_, [&handler](const auto& known) { return !known || known == &handler; });
    handlers_.emplace_back(&handler);
}
bool HotelEventManager::IsShown(const std::string& enterType) const {
    return std::ranges::any_of(handlers_, [&](const auto& handler) { return handler && handler->m_EnterType == enterType && handler->Object().ActiveInHierarchy(); });
}
void HotelEventManager::RefreshEnters() const {
    // Hidden entries are passed over; they catch up in OnEnable.
    for (const auto& handler : handlers_)
        if (handler && handler->Object().ActiveInHierarchy()) handler->Refresh();
}

// --- the entry on a screen ---

void HotelEventHandler_EventBar::Fields(FieldVisitor& field) {
    field("m_EnterType", m_EnterType);
    field("m_EnterSkinType", m_EnterSkinType);
}
void HotelEventHandler_EventBar::OnEnable() {
    HotelEventManager::GetInstance().BindHotelEventHandler(*this);
    Refresh();
}
void HotelEventHandler_EventBar::Refresh() {
    const HotelEventChecker* checker = HotelEventManager::GetInstance().GetChecker(m_EnterType);
    const bool waits = checker && !checker->EventId_Hit().empty();
    if (waits && !_go_OnShowEnter) CreateEnter();
    if (!waits) HideEnter();
}
void HotelEventHandler_EventBar::CreateEnter() {
    GameObject& enter = ObjectPool::Instance().SpawnUnder(Object(), "/HotelEvent", "EventEnter");
    auto& figure = enter.Need<SkeletonGraphic>("Skg");
    // The skin has to be set before Rebuild, and the animation is started on the rebuilt figure.
    figure.startSkin = "Icon_" + std::to_string(m_EnterSkinType);
    figure.Rebuild();
    figure.Play(0, "Idle", true);
    enter.Need<Button>().OnClick(this, [this] {
        auto& events = HotelEventManager::GetInstance();
        // Looked up at the press and not captured, because InitChackers destroys the old checkers.
        if (const HotelEventChecker* checker = events.GetChecker(m_EnterType)) events.PlayEvent(*checker);
    });
    _go_OnShowEnter = &enter;
}
void HotelEventHandler_EventBar::HideEnter() {
    if (_go_OnShowEnter) ObjectPool::Instance().Unspawn(_go_OnShowEnter.Get());
    _go_OnShowEnter = nullptr;
}

// Decides when an event happens, and shows the entry that leads to it.
//
// Each pool has a checker: now and then it draws one of the pool's events, which then waits until the player has played it. A screen shows
// the entry with a HotelEventHandler_EventBar in its template.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/BaseManager.h"
#include "game/hotelevents/HotelEventLoader.h"

class HotelEventHandler_EventBar;

class HotelEventChecker {
public:
    explicit HotelEventChecker(std::string poolId);
    const HotelEventPoolRef& Pool() const;
    const std::string& EventId_Hit() const { return eventId_Hit; }  // empty: nothing waits
    void OffLineCheck();                         // for the time that the player was away, today
    void TryUpdateData(std::int64_t now);        // each second
    bool TryHit();                               // false: no event this time, but the next time perhaps
    void OnEventComplate();

private:
    bool IsPause() const;
    std::string Draw() const;
    std::string poolId_, eventId_Hit;
    std::int64_t _lastUpdateTime = 0;            // Unix seconds
};

class HotelEventManager final : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::HotelEvent;
    static HotelEventManager& GetInstance();
    void InitData() override {}
    void _UpdateData() override;
    void OnClear() override { checkers_.clear(); }
    void InitChackers();                         // anew, for the player's state that has just come

    HotelEventChecker* GetChecker(const std::string& enterType);     // by the place of its entry; null: no pool uses it
    HotelEventChecker* GetCheckerOfPool(const std::string& poolId);
    void PlayEvent(const HotelEventChecker& checker) const;

    void BindHotelEventHandler(HotelEventHandler_EventBar& handler); // it is shown; until it ends or is hidden
    bool IsShown(const std::string& enterType) const;
    void RefreshEnters() const;

private:
    std::vector<std::unique_ptr<HotelEventChecker>> checkers_;       // in the table's order
    std::vector<Ref<HotelEventHandler_EventBar>> handlers_;
    double sinceCheck_ = 1;
};

class HotelEventHandler_EventBar : public Component {
public:
    std::string m_EnterType = "Hotel_1";
    int m_EnterSkinType = 1;                     // 2: at the spring
    void Fields(FieldVisitor& field) override;
    void OnEnable() override;
    void OnDisable() override { HideEnter(); }
    void Refresh();                              // there is an entry as long as an event waits

private:
    void CreateEnter();
    void HideEnter();
    Ref<GameObject> _go_OnShowEnter;
};

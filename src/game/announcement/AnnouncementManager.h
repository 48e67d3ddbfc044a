// What the game's operators tell the players.
#pragma once
#include <functional>
#include <string>
#include <utility>

#include "core/GameManager.h"
#include "lib/OrderedMap.h"

struct AnnouncementRef {
    std::string announcementID;
};

class AnnouncementManager final : public BaseManager {
public:
    static AnnouncementManager& GetInstance() { return *GameManager::GetInstance().GetBaseManager<AnnouncementManager>(BaseManagerKind::Announcement); }
    void InitData() override {}
    // The present list, or why there is none. Nothing is announced yet.
    void ReqGetNewAnnouncement(const Owner&, const std::function<void()>& successCall, const std::function<void(const std::string& error)>&) { successCall(); }
    OrderedMap<std::string, AnnouncementRef> allAnnouncementDic;
};

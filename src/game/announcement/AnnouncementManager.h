// What the game's operators tell the players: the present list, and what of it this player has read.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "core/GameManager.h"
#include "game/announcement/AnnouncementContent.h"
#include "lib/OrderedMap.h"

enum class AnnouncementTagType { Activity = 1, CloseServer = 2, FixBug = 3, OfficialAnnouncement = 4 };

struct AnnouncementRef {
    AnnouncementRef() = default;
    explicit AnnouncementRef(const Json& source);
    std::string announcementID, title, pageTitle;
    std::vector<BaseAnnouncementContentTypeData> allContentDic;
    std::string contentImgID;                     // empty: no picture
    AnnouncementTagType tagType{};
    bool isShow = false;                          // opens by itself, once
    std::int64_t announcementStartTime = 0, announcementEndTime = 0;
};

class AnnouncementManager final : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::Announcement;
    static AnnouncementManager& GetInstance() { return Manager<AnnouncementManager>(); }
    void InitData() override;
    // The present list; the last good one when none comes. `failCall` when there is neither.
    void ReqGetNewAnnouncement(const Owner& owner, std::function<void()> successCall, std::function<void(const std::string& error)> failCall);
    bool CheckNeedShow() const;
    void SaveAllShowAnnouncement();               // those that open by themselves have done so
    bool CheckHasRead(const std::string& id) const;
    void AddHasReadAnnouncement(const std::string& id);

    OrderedMap<std::string, AnnouncementRef> allAnnouncementDic;  // as shown: unread ones first, then the newest

private:
    void LoadLocalData();
    void SaveLocalData() const;
    void CheckRD() const;                         // the red dot: something is unread
    bool Read(const std::string& reply);          // false, and nothing changes, when it holds no list

    std::vector<std::string> hasReadAnnouncementList, hasShowAnnongcementList;
    std::string serverData;                       // the last good reply
    std::string player;                           // whose marks these are
};

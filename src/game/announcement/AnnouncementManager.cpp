/*
 * Fetches the announcements over HTTP and keeps them together with the player's marks of what was
 * read and what was shown. A reply becomes the list only through Read, and its raw text is then
 * kept, so that the same parser can rebuild the list when a later request fails. The marks belong
 * to one player ID and are loaded again when the loading event finds another. The red dot is
 * worked out anew after a new list and after a save.
 */
#include "game/announcement/AnnouncementManager.h"

#include <algorithm>
#include <utility>

#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "game/messages/MessageManager.h"
#include "game/messages/PlayerMessageData.h"
#include "lib/Log.h"
#include "net/HttpUtil.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/ChannelConfig.h"

namespace {
constexpr const char* SaveLocalKey = "Save_Local_AnnouncementList";

bool Holds(const std::vector<std::string>& list, const std::string& id) { return std::find(list.begin(), list.end(), id) != list.end(); }
Json ToArray(const std::vector<std::string>& list) {
    Json array = Json::array();
    for (const std::string& id : list) array.push(id);
    return array;
}
}  // namespace

// Some empty lines end each text.
AnnouncementRef::AnnouncementRef(const Json& source)
    : announcementID(MyJsonUtils::readString(source, "announcementID")),
      title(MyJsonUtils::readString(source, "title")),
      pageTitle(MyJsonUtils::readString(source, "pageTitle")),
      contentImgID(MyJsonUtils::readString(source, "contentImgID")),
      tagType(MyJsonUtils::ReadEnum<AnnouncementTagType>(source, "tagType")),
      isShow(MyJsonUtils::readInt(source, "isShow") != 0),
      announcementStartTime(MyJsonUtils::readLong(source, "startTime")),
      announcementEndTime(MyJsonUtils::readLong(source, "endTime")) {
    const std::vector<std::string> blocks = MyJsonUtils::ReadStringList(source, "content");
    for (const std::string& block : blocks) MyJsonUtils::ReadOne("announcement", [&] { allContentDic.emplace_back(block); });
    // The test is on the source blocks, so an announcement that came without text gets no padding
    // and its block list stays empty.
    if (!blocks.empty()) allContentDic.emplace_back("1#\n\n\n\n\n");
}

// Another player may have logged in since, and a login begins without red dots.
void AnnouncementManager::InitData() {
    LoadLocalData();
    QEventSystem::GetInstance().Register(KbeMessageKind::OnLoadingSuccess, this, [this](int, const Json&) {
        if (player != KbeConfigConst::playerID) LoadLocalData();
        CheckRD();
    });
    constexpr int thereAreOthers = 3631;
    QEventSystem::GetInstance().Register(thereAreOthers, this, [this](int, const Json& message) {
        if (message["state"].i32() != 1) return;
        const auto told = [this] {
            if (allAnnouncementDic.Size() == 0) Log::Warning("公告内容为空！");
        };
        ReqGetNewAnnouncement(this, told, [](const std::string& error) { Log::Warning("获取公告内容失败！ err:" + error); });
    });
}

// The two mark lists are replaced by those of the present player, but a reply already held in
// memory wins over the saved one.
void AnnouncementManager::LoadLocalData() {
    player = KbeConfigConst::playerID;
    const Json saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(SaveLocalKey).value_or(Json());
    hasReadAnnouncementList = MyJsonUtils::ReadStringList(saved, "ReadList");
    hasShowAnnongcementList = MyJsonUtils::ReadStringList(saved, "ShowList");
    if (serverData.empty()) serverData = MyJsonUtils::readString(saved, "serverData");
    // Read sorts by the read marks, so a list that is already there must be rebuilt once they have
    // changed, and only after they are loaded. With no list yet, the saved reply just waits for a
    // request to fail.
    if (!allAnnouncementDic.Empty()) Read(serverData);
}

void AnnouncementManager::SaveLocalData() const {
    // With no mark of either sort nothing is written, so the reply gets into storage only in
    // company with at least one mark.
    if (hasReadAnnouncementList.empty() && hasShowAnnongcementList.empty()) return;
    const Json record = Json::object({{"ReadList", ToArray(hasReadAnnouncementList)}, {"ShowList", ToArray(hasShowAnnongcementList)}, {"serverData", serverData}});
    PlayerPrefabsUtil::SavePlayerData(SaveLocalKey, record.dump());
    CheckRD();
}

// --- the list ---

void AnnouncementManager::ReqGetNewAnnouncement(const Owner& owner, std::function<void()> successCall, std::function<void(const std::string&)> failCall) {
    Web::Request request;
    request.url = GameSDKConstant::GetChannelConfig().GetAnnouncementURL();
    request.timeout = 5;
    // Also used by `arrived`, with an empty error, when a reply holds no list. The saved reply is
    // read before the owner is looked at, so the manager's list is refreshed even if the asker has
    // gone; only the two callbacks depend on the asker.
    const auto fallBack = [=, this](const std::string& error) {
        const bool known = !serverData.empty() && Read(serverData);
        if (known) Log::Info("采用本地数据初始化公告！");
        if (!owner.Alive()) return;
        if (known) successCall();
        else failCall(error);
    };
    const auto arrived = [=, this](const std::string& reply) {
        if (!Read(reply)) return fallBack("");
        // Kept only after Read has accepted it, so a broken reply cannot push out the last good
        // one.
        serverData = reply;
        SaveLocalData();
        if (owner.Alive()) successCall();
    };
    HttpUtil::StartHttpReq(this, request, arrived, fallBack, 1);
}

bool AnnouncementManager::Read(const std::string& reply) {
    const Json sources = MyJsonUtils::stringToJson(reply)["announcementList"];
    // Must come before anything is cleared: the caller counts on the old list when the answer is
    // false.
    if (!sources.isArray()) return false;
    std::vector<AnnouncementRef> list;
    for (const Json& source : sources) MyJsonUtils::ReadOne("announcement", [&] { list.emplace_back(source); });
    // Where the read marks differ, the unread one goes first; otherwise the later start does. A
    // read one from 300 and unread ones from 100 and 200 end up as 200, 100, 300.
    std::sort(list.begin(), list.end(), [this](const AnnouncementRef& a, const AnnouncementRef& b) {
        const bool readA = CheckHasRead(a.announcementID), readB = CheckHasRead(b.announcementID);
        return readA != readB ? readB : a.announcementStartTime > b.announcementStartTime;
    });
    allAnnouncementDic.Clear();
    for (const AnnouncementRef& announcement : list) allAnnouncementDic.Set(announcement.announcementID, announcement);
    CheckRD();
    return true;
}

// --- what the player has seen ---

void AnnouncementManager::CheckRD() const {
    if (!FindData<PlayerMessageData>()) return;  // nobody has logged in
    const bool unread = std::any_of(allAnnouncementDic.begin(), allAnnouncementDic.end(), [this](const auto& entry) { return !CheckHasRead(entry.first); });
    MessageManager::GetInstance().Set(RD_29(), unread);
}

// Shown and read are separate marks: an announcement that the menu has listed no longer opens by
// itself, though its page may still be unread and keep the red dot lit.
bool AnnouncementManager::CheckNeedShow() const {
    return std::any_of(allAnnouncementDic.begin(), allAnnouncementDic.end(),
                       [this](const auto& entry) { return entry.second.isShow && !Holds(hasShowAnnongcementList, entry.first); });
}

// Adds only the ids that are missing, so calling it each time the menu fills does not make the
// list grow.
void AnnouncementManager::SaveAllShowAnnouncement() {
    for (const auto& [id, announcement] : allAnnouncementDic)
        if (announcement.isShow && !Holds(hasShowAnnongcementList, id)) hasShowAnnongcementList.push_back(id);
    SaveLocalData();
}

bool AnnouncementManager::CheckHasRead(const std::string& id) const { return Holds(hasReadAnnouncementList, id); }

// An id that is not in the present list, or is already read, is logged and changes nothing. The
// list is not sorted again here, so an announcement keeps its place until the next Read.
void AnnouncementManager::AddHasReadAnnouncement(const std::string& id) {
    if (!allAnnouncementDic.Contains(id)) return Log::Error("该公告ID不存在！无法修改阅读状态！announcementID:" + id);
    if (CheckHasRead(id)) return Log::Warning("该公告ID已经阅读！无法继续修改阅读状态！announcementID:" + id);
    hasReadAnnouncementList.push_back(id);
    SaveLocalData();
}

/*
 * Holds the player's letters in mailDic and keeps them in step with the server. Requests go out
 * through Ask; successful replies come back as events, which InitData ties to the OnGet, OnRemove
 * and OnRead methods. These change mailDic and then call CheckMailRD, which sorts, saves and sets
 * the red dot, and only afterwards raise OnSortSuccess if letters may have come or gone. The full
 * list brings just ids and states, so letters not known here are asked for separately and arrive
 * in OnGetMailMsg.
 */
#include "game/mail/MailPlayerData.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/RewardItem.h"
#include "game/messages/MessageManager.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr const char* SaveLocalMailDataKey = "SaveLocalMailDataKey";
// The reply state that OnRefused explains as an expired letter.
constexpr int over = -2;

Json ToArray(const std::vector<std::string>& texts) {
    Json array = Json::array();
    for (const std::string& text : texts) array.push(text);
    return array;
}
}  // namespace

MailRef::MailRef(const Json& record)
    : mailID(MyJsonUtils::readString(record, "mailID")), title(MyJsonUtils::readString(record, "title")), mailState(MyJsonUtils::readInt(record, "state")),
      startTime(MyJsonUtils::readLong(record, "startTime")), vaildTime(MyJsonUtils::readInt(record, "vaildTime")), record_(record) {
    MyJsonUtils::EachRecord(record["rewardList"], [this](const Json& reward) { rewardList.emplace_back(reward.str()); });
    const Json& content = record["content"];
    // Content is one text or a list of blocks, each with its type before "#"; a block without one
    // gets type 1. A single text gets "1#" in any case, so "a#b" becomes "1#a#b" and its own "#"
    // isn't taken for the end of a type.
    MyJsonUtils::EachRecord(content.isString() ? Json::array({"1#" + content.str()}) : content,
                            [this](const Json& block) { allContentDic.emplace_back((block.str().find('#') == std::string::npos ? "1#" : "") + block.str()); });
}
// The last second is already out: with a start of 1000 and 60 seconds, the letter is over from
// 1060 on.
bool MailRef::IsOver() const { return DateUtils::GetNowTimeUnix() >= startTime + vaildTime; }
Json MailRef::GetSaveData() const {
    // Starts from the whole record, so rewards, content and times come back when the constructor
    // reads the saved text.
    Json record = record_;
    return record.set("mailID", mailID).set("state", mailState);
}

void MailPlayerData::InitData() {
    const auto hear = [this](int event, void (MailPlayerData::*take)(const Json&)) {
        QEventSystem::GetInstance().Register(event, this, [this, take](int, const Json& reply) {
            // Replies with another state change nothing here.
            if (reply["state"].i32() == 1) (this->*take)(reply);
        });
    };
    hear(5801, &MailPlayerData::OnGetAllMailMsg);
    hear(5802, &MailPlayerData::OnGetMailReward);
    hear(5803, &MailPlayerData::OnRemoveMail);
    hear(5806, &MailPlayerData::OnGetMailMsg);
    hear(5807, &MailPlayerData::OnReadMail);
    hear(5808, &MailPlayerData::OnGetMailMsg);
}

void MailPlayerData::ToRead(const Json&) {
    mailDic.Clear();
    const Json saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(SaveLocalMailDataKey).value_or(Json());
    // Each value is itself JSON kept as text and carries its mailID, so the values alone are
    // enough to fill the map.
    MyJsonUtils::EachRecord(saved["valList"], [this](const Json& text) {
        const MailRef mail(Json::parse(text.str()));
        mailDic.Set(mail.mailID, mail);
    });
}
void MailPlayerData::SaveLocalMailData() const {
    Json keys = Json::array(), values = Json::array();
    for (const auto& [id, mail] : mailDic) {
        keys.push(id);
        values.push(mail.GetSaveData().dump());
    }
    PlayerPrefabsUtil::SavePlayerData(SaveLocalMailDataKey, Json::object({{"keyList", keys}, {"valList", values}}).dump());
}

// --- what the player asks for ---

void MailPlayerData::Ask(int type, const std::vector<std::string>& ids, Heard success, Heard fail, bool isDeed) {
    Json request = Json::object({{"type", type}});
    // Without ids the field is left out entirely, as in the requests for the whole list and for
    // claiming everything.
    if (!ids.empty()) request.set("mailID", ToArray(ids));
    const auto refused = [this, fail, isDeed](const Json& reply) {
        // Only what the player did on purpose earns a tip and a fresh list; quiet requests just
        // pass the refusal on to fail.
        if (isDeed) OnRefused(reply);
        fail(reply);
    };
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, this, [success](const Json& reply) { success(reply); }, refused, isDeed);
}
void MailPlayerData::ReqGetAllMailMsg(Heard success, Heard fail) { Ask(3801, {}, success, fail, false); }
void MailPlayerData::ReqGetMailReward(const std::string& id, Heard success, Heard fail) { Ask(3802, {id}, success, fail, true); }
void MailPlayerData::ReqAllMailReward(Heard success, Heard fail) { Ask(3804, {}, success, fail, true); }
void MailPlayerData::ReqReadMail(const std::string& id, Heard success, Heard fail) { Ask(3807, {id}, success, fail, false); }
void MailPlayerData::ReqRemoveMail(const std::vector<std::string>& ids, Heard success, Heard fail) {
    // An empty list would go out as a removal without mailID, so nothing is sent and neither
    // callback runs.
    if (!ids.empty()) Ask(3803, ids, success, fail, true);
}
void MailPlayerData::RemoveOver() {
    std::vector<std::string> ids;
    for (const auto& [id, mail] : mailDic)
        if (mail.IsOver()) ids.push_back(id);
    // mailDic stays as it is until OnRemoveMail hears which letters went. As this isn't a deed of
    // the player, a refusal shows no tip.
    if (!ids.empty()) Ask(3803, ids, nullptr, nullptr, false);
}

// A letter may end while it is read, or another device has been faster: the server's list says what is left.
void MailPlayerData::OnRefused(const Json& reply) {
    SceneManager::ShowCommonLineTip(reply["state"].i32() == over ? "这封信已经过期，附件领不到了喵~" : "邮差没能办好，再试一次吧！");
    // This request is no deed, so its own refusal doesn't lead back here and start a loop.
    ReqGetAllMailMsg();
}

// --- what the server tells ---

void MailPlayerData::OnGetAllMailMsg(const Json& reply) {
    // Entries read "id#state". With a and b known and "a#1", "c#0" listed, a becomes read, b is
    // erased and c is requested in full.
    std::set<std::string> listed;
    std::vector<std::string> unknown, gone;
    for (const std::string& entry : MyJsonUtils::ReadStringList(reply, "mailList")) {
        const std::vector<std::string> fields = MyStringUtil::Split(entry, '#');
        if (fields.size() < 2) continue;
        listed.insert(fields[0]);
        if (MailRef* mail = mailDic.Find(fields[0])) mail->mailState = MyJsonUtils::ParseInt(fields[1]);
        else unknown.push_back(fields[0]);
    }
    // The ids are gathered first, so that mailDic isn't changed while it is being walked.
    for (const auto& [id, mail] : mailDic)
        if (!listed.contains(id)) gone.push_back(id);
    for (const std::string& id : gone) mailDic.Erase(id);
    CheckMailRD();
    // Mere changes of state don't raise it; unknown letters do so later, when they arrive in
    // OnGetMailMsg.
    if (!gone.empty()) OnSortSuccess.Raise();
    if (!unknown.empty()) Ask(3808, unknown, nullptr, nullptr, false);
}

// In full: those that were asked for, and new ones.
void MailPlayerData::OnGetMailMsg(const Json& reply) {
    MyJsonUtils::EachRecord(reply["mailList"], [this](const Json& record) {
        const MailRef mail(record);
        // A letter that is already here keeps its entry, and with it the state it has reached.
        if (!mailDic.Contains(mail.mailID)) mailDic.Set(mail.mailID, mail);
    });
    CheckMailRD();
    OnSortSuccess.Raise();
}

void MailPlayerData::OnGetMailReward(const Json& reply) {
    // The ids come from the reply, so claiming one letter and claiming all of them end in the same
    // place.
    for (const std::string& id : MyJsonUtils::ReadStringList(reply, "mailID"))
        if (MailRef* mail = mailDic.Find(id)) mail->mailState = MailRef::Claimed;
    CheckMailRD();
    if (const auto rewards = MyJsonUtils::ReadRewardItemList(reply, "rwdList"); !rewards.empty()) PopUp<CommonShowRewardMenu>().DoShowAni(rewards);
}

void MailPlayerData::OnRemoveMail(const Json& reply) {
    for (const std::string& id : MyJsonUtils::ReadStringList(reply, "mailID")) mailDic.Erase(id);
    CheckMailRD();
    OnSortSuccess.Raise();
}

// It may come after the claim.
void MailPlayerData::OnReadMail(const Json& reply) {
    for (const std::string& id : MyJsonUtils::ReadStringList(reply, "mailID"))
        if (MailRef* mail = mailDic.Find(id); mail && mail->mailState == MailRef::Unread) mail->mailState = MailRef::Read;
    CheckMailRD();
}

bool MailPlayerData::CheckMailRDState() const {
    return std::any_of(mailDic.begin(), mailDic.end(), [](const auto& entry) { return entry.second.mailState == MailRef::Unread; });
}

void MailPlayerData::CheckMailRD() {
    // Copies, because mailDic is emptied below and refilled in the new order. Pointers into it,
    // such as those from Find, must not be kept across this call.
    std::vector<MailRef> mails;
    for (const auto& [id, mail] : mailDic) mails.push_back(mail);
    // By state, then newest first, then by id so that ties keep a fixed order: unread letters from
    // 100 and 200 and a read one from 300 come out as 200, 100, 300.
    std::ranges::sort(mails, std::less(), [](const MailRef& mail) { return std::tuple(mail.mailState, -mail.startTime, mail.mailID); });
    mailDic.Clear();
    for (const MailRef& mail : mails) mailDic.Set(mail.mailID, mail);
    SaveLocalMailData();
    MessageManager::GetInstance().Set(RD_11(), CheckMailRDState());
}

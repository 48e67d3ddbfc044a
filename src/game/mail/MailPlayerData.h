// The player's letters, unread ones first. The server keeps them; what this device remembers of them shows before it has answered.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "game/announcement/AnnouncementContent.h"
#include "game/items/RewardItem.h"
#include "lib/OrderedMap.h"
#include "lib/OwnedCall.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"

struct MailRef {
    enum State { Unread = 0, Read = 1, Claimed = 2 };

    MailRef() = default;
    explicit MailRef(const Json& record);
    bool IsClaimable() const { return mailState != Claimed && !rewardList.empty(); }
    bool IsOver() const;                           // its time has ended
    Json GetSaveData() const;                      // the server's record, with today's state

    std::string mailID, title;
    int mailState = Unread;
    std::vector<RewardItem> rewardList;
    std::vector<BaseAnnouncementContentTypeData> allContentDic;
    std::int64_t startTime = 0;
    int vaildTime = 0;                             // seconds from there

private:
    Json record_;
};

class MailPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Mail;
    std::string GetPlayerDataKey() const override { return "Player_Prefs_Key_Mail"; }
    void InitData() override;
    void ToRead(const Json&) override;             // what the device remembers
    void InitOver() override { ReqGetAllMailMsg(); }
    void ReconnectionRead(const Json&) override { ReqGetAllMailMsg(); }

    const OrderedMap<std::string, MailRef>& MailDic() const { return mailDic; }
    bool CheckMailRDState() const;                 // there are unread ones
    Signal<> OnSortSuccess;                        // other letters are there than before

    using Heard = OwnedCall<const Json&>;
    void ReqGetAllMailMsg(Heard success = nullptr, Heard fail = nullptr);
    void ReqGetMailReward(const std::string& id, Heard success = nullptr, Heard fail = nullptr);
    void ReqAllMailReward(Heard success = nullptr, Heard fail = nullptr);
    void ReqRemoveMail(const std::vector<std::string>& ids, Heard success = nullptr, Heard fail = nullptr);
    void ReqReadMail(const std::string& id, Heard success = nullptr, Heard fail = nullptr);
    void RemoveOver();                             // those whose time has ended

private:
    void Ask(int type, const std::vector<std::string>& ids, Heard success, Heard fail, bool isDeed);
    void OnGetAllMailMsg(const Json& reply);
    void OnGetMailMsg(const Json& reply);
    void OnGetMailReward(const Json& reply);
    void OnRemoveMail(const Json& reply);
    void OnReadMail(const Json& reply);
    void OnRefused(const Json& reply);
    void CheckMailRD();                            // keeps them, lights the red dot, sorts
    void SaveLocalMailData() const;
    OrderedMap<std::string, MailRef> mailDic;
};

// Sweeps: what lies in a chapter that is passed, again, without playing it. Each entry adds to the number a day; the first are free.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/collect/CollectGameLevel.h"
#include "game/items/RewardItem.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"
#include "ui/popups/CommonTipMenu.h"

struct MopUpRef {
    std::string refID, costItemID;
    int costItemNum = 0, offerMaxCount = 0, extraPercent = 0;
    std::vector<RewardItem> baseRewardList, extraRewardList;
    std::vector<CollectGameLevel> allUnlockType;         // levels to pass; none: a rule that nobody knows, which never holds
    bool CheckCanUnlock() const;
    int GetUnlockPageID() const { return allUnlockType.empty() ? 0 : allUnlockType.front().collectPage; }
    std::string GetTitleIndex() const;                   // 十二
};

class MopUpLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::MopUp;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const MopUpRef* GetMopUpRef(const std::string& refID) const;
    std::vector<std::string> GetRefIDWithItemID(const std::string& itemID) const;
    void CheckAndUnlockRefID() const;                    // the hotel asks for what has been passed

    int freeCount = 0;
    std::map<int, MopUpRef> mopUpRefDic;
    std::vector<std::string> sortItemList;               // what one can look for
    CommonTip commonTip;
};

class MopUpPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::MopUp;
    void InitData() override;
    void ToRead(const Json& snapshot) override { SetPlayerData(snapshot["mopUpPlayerData"]); }
    void ReconnectionRead(const Json& snapshot) override { ToRead(snapshot); }

    bool CheckIsUnlock(const std::string& refID) const;
    int GetMaxCount() const;                             // a day
    bool CheckNeedRefresh() const;                       // the count is of another day
    void ReqUnlock(const std::string& refID, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr) const;
    void ReqEnter(const std::string& refID, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr) const;
    void ReqRefreshTime(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr) const;

    int curCount = 0;                                    // today
    std::vector<std::string> unlockIDs;

private:
    void SetPlayerData(const Json& data);
    std::int64_t lastRefreshTime = 0;
};

/*
 * Holds the daily rewards by day and whether today's is still open. A snapshot replaces the whole
 * state; between snapshots TakeOffer and an accepted ReqSignToday change just the two flags, so
 * DoneDays stays as it was sent.
 */
#include "game/dailyrwd/DailyRwdPlayerData.h"

#include <algorithm>
#include <utility>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/cats/PlayerCatsData.h"
#include "net/GameKbeManager.h"
#include "ui/popups/UINewsBox.h"

// "4#1#9_1#1" becomes day 4, type Item, item "9_1", one of it. A record with fewer than four
// fields throws at at().
DailyRwd DailyRwd::Read(const std::string& record) {
    const std::vector<std::string> fields = MyStringUtil::Split(record, '#');
    DailyRwd day{MyJsonUtils::ParseInt(fields.at(0)), static_cast<DailyRwdType>(MyJsonUtils::ParseInt(fields.at(1))), fields.at(2), MyJsonUtils::ParseInt(fields.at(3))};
    // The item decides over the type that was sent.
    if (day.itemID == Const::GoldId || day.itemID == Const::SnapperId) day.type = DailyRwdType::Coin;
    return day;
}
RewardItem DailyRwd::Reward() const {
    if (type != DailyRwdType::Cat) return {RewardType::Item, itemID, std::max(1, itemNum)};
    return {RewardType::CatPiece, itemID, itemNum > 0 ? itemNum : Data<PlayerCatsData>().GetNeedPiecesCount(std::atoi(itemID.c_str()))};
}

void DailyRwdPlayerData::ToRead(const Json& snapshot) {
    const Json& data = snapshot["dailyRwdPlayerData"];
    DoneDays = data["days"].i32();
    rwdsItems.clear();
    MyJsonUtils::EachRecord(data["rwdList"], [this](const Json& record) {
        const DailyRwd day = DailyRwd::Read(record.str());
        rwdsItems[day.day] = day;
    });
    // Needs the map filled above: a day without a record can't be taken.
    canGetToday_ = data["isGetReward"].i32() == 1 && rwdsItems.contains(DoneDays);
    offered_ = false;
}
void DailyRwdPlayerData::ReconnectionRead(const Json& snapshot) {
    ToRead(snapshot);
    onChange.Raise();
}
// The flag is set only while a reward waits, so asking at other times doesn't use up the offer.
bool DailyRwdPlayerData::TakeOffer() { return canGetToday_ && !std::exchange(offered_, true); }

void DailyRwdPlayerData::ReqSignToday(OwnedCall<> success, OwnedCall<> fail) {
    const auto refused = [fail](const Json&) {
        PopUp<UINewsBox>().DoShowNews("今天的已经领取过啦~欢迎明天再来~");
        fail();
    };
    if (!canGetToday_) return refused(Json());
    const auto signed_ = [this, success](const Json&) {
        // Cleared before the callback, which then sees today as taken: with DoneDays 4,
        // GetSignInDays goes from 4 to 5.
        canGetToday_ = false;
        success();
    };
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 1501}}), this, signed_, refused);
}

#include "game/store/StorePlayerData.h"

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "net/GameKbeManager.h"
#include "sdk/SDKManager.h"

namespace {
constexpr int delivered = 4, doneOrder = 1253;

const char* Why(int state) {
    switch (state) {
        case -5: return "下发奖励发生错误:商品未生效";
        case -4: return "下发奖励发生错误:购买次数已达上限";
        case -3: return "下发奖励发生错误:商品Id不存在";
        case -2: return "下发奖励发生错误:货币不足";
        default: return "下发奖励发生错误";
    }
}
}  // namespace

void StorePlayerData::InitData() {
    for (const int event : {BuyGiftKey, BuySubscribeKey, BuyTimeGift})
        QEventSystem::GetInstance().Register(event, this, [this](int, const Json& reply) { SendSDKCallFromServer(reply); });
}

void StorePlayerData::ToRead(const Json& snapshot) {
    constexpr int monthly = 1;
    leftSubscribeDay = 0;
    MyJsonUtils::EachRecord(snapshot["storePlayerData"]["subscribeData"], [this](const Json& record) {  // "1#30": the card, its days
        const std::vector<int> fields = MyStringUtil::SplitString2Int(record.str(), '#');
        if (fields.at(0) == monthly) leftSubscribeDay = fields.at(1);
    });
}

void StorePlayerData::SendSDKCallFromServer(const Json& reply) {
    QEventSystem& events = QEventSystem::GetInstance();
    if (const int state = reply["state"].i32(); state < 0) {
        events.Send(SDKEventConstant::PaySever, Json::object({{"result", state - 10}, {"errmsg", Why(state)}}));
        return;
    }
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", doneOrder}, {"itemID", reply["itemID"]}, {"createTime", reply["createTime"]}}), this, nullptr, nullptr, false);
    events.Send(SDKEventConstant::PaySever, Json::object({{"result", delivered}, {"productId", reply["itemID"]}, {"orderId", reply["orderId"]}}));
}

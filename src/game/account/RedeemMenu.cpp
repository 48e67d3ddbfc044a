/*
 * Turns away a code that the local table knows as not open, asks the server about all others, and
 * shows the rewards or the reason for a refusal.
 */
#include "game/account/RedeemMenu.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/store/GiftLoader.h"
#include "net/GameKbeManager.h"
#include "game/items/CommonShowRewardMenu.h"

void RedeemMenu::InitData() {
    OnTap("Content/Confirm", [this] { Req_Redeem(Need<InputField>("Content/InputField").GetText()); });
}
void RedeemMenu::DoOnEntering(const Args&) { Need<InputField>("Content/InputField").SetText(""); }

void RedeemMenu::Req_Redeem(const std::string& code) {
    constexpr const char* notNow = "不在兑换期内。";
    const GiftLoader::RedeemInfo* known = Table<GiftLoader>().Find(code);
    // A code that the table doesn't know isn't refused here, since the server may still accept it.
    if (known && !known->IsUnlock()) return SceneManager::ShowCommonLineTip(notNow);
    const auto done = [this, work = Work(), known](const Json& reply) {
        Need<InputField>("Content/InputField").SetText("");  // for the next one
        const auto rewards = RewardItemConfig::GetRwdList(reply["rewardList"]);
        // The server's list comes first; the table's rewards step in only when that is empty and
        // the code is known.
        PopUp<CommonShowRewardMenu>().DoShowAni(rewards.empty() && known ? known->rwd : rewards);
    };
    const auto refused = [work = Work()](const Json& reply) {
        const int state = reply["state"].i32();
        // -3 gets the same words as the local check.
        SceneManager::ShowCommonLineTip(state == -3 ? notNow : state == -2 ? "已兑换。" : "兑换码不存在。");
    };
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 1611}, {"redeemCode", code}}), Showing(), done, refused);
}

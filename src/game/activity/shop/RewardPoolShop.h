// On a page with a game: what can be won in it, the cat that plays, and the way into the game. Each win costs a ticket and brings one of the
// goods; a game that is lost costs nothing.
#pragma once
#include <string>

#include "core/GameManager.h"
#include "engine/GameObject.h"
#include "game/activity/shop/CommonRewardPoolPlayerData.h"
#include "game/items/RewardItem.h"
#include "lib/OwnedCall.h"
#include "lib/Signal.h"

class BaseActivityPageType;

class RewardPoolShop : public Component {
public:
    std::string startReqItem;                    // the ticket
    std::string changeCatTip;                    // before a game with another cat and the old goods
    void Fields(FieldVisitor& field) override;
    void InitData(BaseActivityPageType& page);   // once
    void Open(int rewardPoolID);                 // asks what there is
    void UpdateText() const;                     // tickets
    int CatId() const { return nowCatId; }       // 0: nothing is known yet

    Signal<> onStart;                            // the player has a ticket, and wants to play
    void Hide(const OwnedCall<>& done) const;    // for a game
    void Show() const;
    void TakeReward(const OwnedCall<>& done);    // the game is won: pays, and shows what it brings. Then, also when it is refused

private:
    const CommonRewardPoolServerData* State() const { return Data<CommonRewardPoolPlayerData>().Find(rewardPoolID); }
    const RewardItem* Prize(const CommonRewardPoolServerRwdData& slot) const;
    void UpdateShopInfo();
    void ShowRanks() const;                      // which one the shop has, and what each holds
    void SetCat(int cat);
    void OnClickRefresh();
    void Refresh();
    void ChangeCat();
    void OnClickStart();
    Ref<BaseActivityPageType> page_;
    int rewardPoolID = 0, nowCatId = 0;
    bool needChangeCatTip = false;
};

// A cat's own page: how it looks and lives, how close it is to the player, what each level and star brings, and its secret file.
//
//     PushUIPanel("CatPage/CatPageMenu", {catId, true, false, false, others, closeBtnGift});   // the player may turn to the others
#pragma once
#include <vector>

#include "engine/Tween.h"
#include "ui/menus/UIBase.h"

class CatPageSecretPage;
struct CatInfo_BaseInfo;

class CatPageMenu : public UIBase {
public:
    inline static bool enterFromGarden = false;    // opened without arguments: for this cat, which gets its gifts there
    inline static int gardenCatId = -1;

    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnResuming() override;
    void DoChangeCatSpineAni(const std::string& aniName);
    void GoContentPanel();                         // back from the secret file

private:
    void ReloadCatInfo(int catId);
    void SetLeft();
    void SetRandomAnimation();
    void SetUnLockType();
    void SetRight();
    void SetClonessSlider();
    void SetCatStar();
    bool CanGive() const;
    void UpdateBtnState();
    void TurnTo(int index);
    void TalkNowAndThen();
    void AskSecrets();
    void OnClickStarUpBtn();
    void ClickUnlockCatInfo();
    CatPageSecretPage& Secrets() const;

    std::vector<int> catList;
    int nowSelectCatIndex = 0;
    int nowselectCatID = -1;
    const CatInfo_BaseInfo* catBaseInfo = nullptr;
    bool closeBtnGift = false;                     // only to look at: no gifts, no clothes
    bool fromGarden_ = false;
    Life catShown_;                                // what moves and talks by itself ends when another cat comes
    Sequence doing_;                               // it answers a tap
    Sequence pulse_;                               // of the star-up button
};

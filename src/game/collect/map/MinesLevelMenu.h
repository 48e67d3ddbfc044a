// Where a level is chosen: the chapters, the road through one of them, what its levels hold and cost, and the daily levels.
//
//     PushUIPanel("MinesLevelMenu", {"1@3_5"});     main level 3-5. "11@": the daily levels; nothing: the newest main level
#pragma once
#include <map>
#include <string>

#include "engine/Tween.h"
#include "game/collect/CollectGamePlayerData.h"
#include "lib/Lock.h"
#include "lib/OwnedCall.h"
#include "ui/menus/UIBase.h"

class MinesActivityContent;
class MinesLevelInfo;
class MinesLevelRollMenu;
class MinesPageInfoItem;

class MinesLevelMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnResuming() override;
    void DoOnNewData() override;                                  // another day has other daily levels

    // --- what is chosen ---
    CollectGameLevel nowSelectCollectGameLevel;
    const BaseCollectSetting* PageSetting() const { return Tables().GetCollectSetting(nowSelectCollectGameLevel); }
    const BaseCollectLevelData* LevelData() const { return Tables().GetCollectLevelData(nowSelectCollectGameLevel); }
    void DoSelectLevel(int levelID, bool isJump);
    void ChangePage(int pageID, int levelID = newest);            // to a main page
    void ChangeChallenge(CollectType collectType, int levelID = newest);  // other levels of the same page
    void ShowUnlocked(int pageID);                                // it has just been bought

    void Go(GameObject& button);                                  // pays for the chosen level and starts it
    void DoCantGoTipAni() { Warn("CantGoTip"); }
    void DoTicketJumpAni(const std::string& ticketID);
    static void ChooseCats(OwnedCall<> done);                     // who goes along into levels
    void OpenUnlockMenu(int pageID);
    void UpdateTopInfo();

    static CollectGamePlayerData& Progress();
    static const CollectGameLoader& Tables();

private:
    static constexpr int newest = -1;
    enum class Mode { Main, Activity };
    CollectGameLevel CheckArgs(const Args& args) const;
    void ChangeMode(Mode mode);
    void SwitchMode(Mode mode);
    void UpdateMainModeInfo();
    void Choose(CollectType type, int page, int levelID);
    void UpdateSwitchBtnInfo();
    void UpdateTicket();
    void TapTicket();
    void UpdateLeftInfo();
    void ScrollToPage();
    void UpdateBottomInfo();
    void UpdateChallengeBtn(const char* button, CollectType type);
    void TapChallenge(CollectType type);
    void TakePageReward();
    void OpenMopUp();
    void ShowDrops();                                             // what the cats would bring along
    void WatchAdvert();
    void Warn(const char* sign);                                  // it pops up for a second
    Mode mode_ = Mode::Main;
    bool checkMainPage = false;                                   // once an opening: is there a new chapter to buy?
    std::map<int, Ref<MinesPageInfoItem>> pageInfoDic;
    Sequence rewardWaits_;
    Lock going_;
};

// A chapter in the list.
class MinesPageInfoItem : public Component {
public:
    void InitData(MinesLevelMenu& menu, int pageID);
    void RefreshInfo();
    void DoSelectAni(bool isSelected);
    void CheckRD();
    void UpdateStarList();

private:
    MinesLevelMenu* menu_ = nullptr;
    int pageID_ = 0;
};

// Asks whether the next chapter is to be bought, or says what is missing.
class MinesUnLockMenu : public Component {
public:
    void InitData(MinesLevelMenu& menu);
    void DoShowView(int pageID);

private:
    void Unlock();
    MinesLevelMenu* menu_ = nullptr;
    int pageID_ = 0;
    Lock asking_;
};

// The one screen of the adventure scene: three cats on their road, and all that happens to them. The run (AdvGameManager) decides; this
// shows it, and hands it the player's touches.
//
//   UIAdvanture.cpp   the scene, cats, road, end
//   AdvObstacle.cpp   who stands in the way, and the blows
//   AdvDrops          what falls down and is picked up
//   AdvBag            the bag and the board that presents a find
//   EventPage         fate cards
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Routine.h"
#include "engine/Tween.h"
#include "game/adventure/AdvGameManager.h"
#include "game/cardbattle/CardGameManager.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/items/ItemPlayerData.h"
#include "ui/menus/UIBase.h"
#include "ui/menus/UIManager.h"

class AdvDrops;
class InteractableItem;
class SkeletonGraphic;

// The scene of a run.
class Adv_Manager : public UIManager {
public:
    static void GoScene(int map, int part, const AdvManager::Team& team);  // the way in
    static void GoHome();

protected:
    void SetUI() override { PushUIPanel("UIAdvanture", {}); }
};

class UIAdvanture : public UIBase, public AdvView {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoAfterEntering() override;
    void DoOnPausing(UIBase* pausedBy) override;
    void DoOnResuming() override;
    void DoExit() override { OpenPause(); }             // the device's way back
    void OnFrame() override;
    void OnLateFrame() override;

    AdvGameManager& Run() const { return *run; }
    AdvDrops& Drops() const;
    GameObject& CatNode(int seat) const;

    // --- what the run tells ---
    void Hurt(const std::string& text) override;
    void CatsGetHurtReact() override;
    void CatsStartle() override { PlayOnce("Shock"); }
    void ShowBossWarning() override;
    void GameOver(bool win) override;
    bool Boom(const std::vector<std::string>& itemIds) override;
    void ObsArrives() override;
    void SetObsAnim(const std::string& animation, bool loop) override;
    void ObsLeaves(int index, bool win) override;
    void ObsHurt(int value) override;
    void CatsPlay(const std::string& animation) override;
    bool ShowEventPage(EventBehave& event) override;
    void AttackEffect(AttackPlanType plan, const std::array<int, 3>& damage) override;
    void CatAttack(int seat) override;
    void EnmAttackEffect() override;
    void ShowFight(bool isOn) override;
    void CatDoSkill(int seat) override;
    void OnSkillFail(int seat) override;

private:
    struct Cat {
        SkeletonGraphic* figure;                        // a part of this screen
        int id;
        Vec2 home;
    };
    void ShowTeam();
    void ShowIntro();
    void ShowMarks();
    void RefreshHud();
    void PlayOnce(const std::string& animation);        // then on as before
    void Tap(InteractableItem& item);
    void OnClickSuccess();                              // the cats love it
    bool IsCovered() const;                             // by another menu, a story, or while the server is away
    bool CanTouchRoad() const;
    void OpenPause();
    void Float(const char* place, const std::string& text);
    void Strike(const char* place);                    // a burst that waits there
    void Shake();
    void BringHome();                                   // what was found since the last time
    Routine End(bool win, int gain, std::map<int, GrowResult> growth);
    void PlaceObs();
    void FoldCardSettingBar();

    AdvManager data;
    AdvGameManager* run = nullptr;                      // a component beside this one
    CardGameManager battle;
    std::vector<Cat> cats;                              // those that go
    std::string catsDo = "Walk", obsFigure;
    bool areTired = false, isUnderMenu = false;
    int shownEnergy = 0;
    ItemPlayerData::Counts broughtHome;
    Lock::Hold pausedByPlayer, pausedByMenu;
};

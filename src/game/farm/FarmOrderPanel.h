// The orders of one area: those that run come first, each with its cats at work; then those that may be started, the best first.
#pragma once
#include <vector>

#include "game/farm/FarmMenuVer2.h"
#include "game/farm/FarmPlayerData.h"

class FarmOrderPanel : public FarmPanel {
public:
    void Init() override;
    void Show(FarmAreaType area);
    void RefreshOrderItems();                     // after a change: every order keeps its place
    void SwitchOrderStateAni(const FarmLoader::OrderData& order);  // its card turns over to what it is now
    void JumpAfterSpeedUp(const FarmLoader::OrderData& order);       // what the player may press next
    static void SayWhyNoFinish(const Json& reply);  // of all that are done

    // What the buttons of a card do.
    void Accelerate(const FarmLoader::OrderData& order);
    void Cancel(const FarmLoader::OrderData& order);
    void Finish(const FarmLoader::OrderData& order, bool stops = false);

private:
    GameObject* CardOf(const FarmLoader::OrderData& order) const;  // null: out of sight
    void Fill();
    void ShowCounts();
    void Page(int step);
    void ReqOrderCancel(const FarmLoader::OrderData& order, const Json& ripe, int progress);
    std::vector<const FarmLoader::OrderData*> tempOrderList;
};

class FarmOrderCard : public Component {
public:
    void SetInfo(FarmOrderPanel& panel, FarmMenuVer2& menu, const FarmLoader::OrderData& order);
    void OnFrame() override;
    static int GetAniProgress(int progress);      // how much is left of the heap: 6 is all of it, 1 the last bit

private:
    void ShowReady();
    void ShowProgress(const FarmPlayerData::ProgressOrderData& running);
    void ShowRemain(const FarmPlayerData::ProgressOrderData& running);
    void ShowHeap(int progress, const char* animation);
    void Turn(FarmPlayerData::ProgressOrderData::Walk& walk, GameObject& cat);
    FarmPlayerData::ProgressOrderData* Running() const;
    const FarmLoader::OrderData* order = nullptr;
    bool complete = false;
};

// Sweeps: three cats walk out, the player picks where they go, and they bring back what lies there.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "game/collect/mopup/MopUpPlayerData.h"
#include "ui/menus/UIBase.h"

class SkeletonGraphic;

class MopUpMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;
    void DoOnNewData() override;                     // another day

private:
    // --- the cats ---
    void InitCatSpine();                                 // others than last time, as far as there are others
    std::vector<SkeletonGraphic*> ShownCats();
    void DoCatEnterAni(std::function<void()> halfWay);
    void DoCatMoveAni(std::function<void()> done);       // they cheer
    void DoBGRollAni(bool isPlay);

    // --- the list ---
    void ShowList();
    void UpdateCounts();
    void FillEntry(GameObject& entry, const MopUpRef& row);
    void ShowState(GameObject& entry, const MopUpRef& row);
    void Sweep(const std::string& refID);
    void ShowResult(const Json& reply);

    // --- looking for something ---
    std::vector<std::string> GetNeedShowRefIDs() const;
    void OpenFilter();
    void Choose(const std::string& itemID);
    void ShowFilter();
    std::vector<std::string> selectItemIDs;
    std::map<std::string, Ref<GameObject>> allMopUpItemDic;
};

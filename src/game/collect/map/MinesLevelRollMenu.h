// The road through a chapter: its levels, a far ground that moves less, and the player's three cats, who walk while it moves.
#pragma once
#include <map>
#include <string>
#include <utility>

#include "engine/GameObject.h"
#include "game/collect/CollectGameLoader.h"

class MinesLevelMenu;
class ScrollView;

class MinesPageLevelItem : public Component {            // a level on the road
public:
    void InitData(MinesLevelMenu& menu, const BaseCollectSetting& setting, const BaseCollectLevelData& level, int index);
    void SetSelected(bool isSelected);

private:
    void SetStarNode();
    void DrawLine(const BaseCollectSetting& setting, int index);
    void SetRwdCatSpine(int cat);
    void ClickBtn();
    MinesLevelMenu* menu_ = nullptr;
    const BaseCollectLevelData* level_ = nullptr;
    std::optional<bool> shownAsMine_;                    // its cat
};

class MinesLevelRollMenu : public Component {
public:
    void InitData(MinesLevelMenu& menu, std::function<void()> onTap);
    void DoRefreshPage(bool isJump);
    void UpdateCatSpine();
    void DoCatSuccessAni();
    void OnFrame() override;
    void OnResize() override;

private:
    using PageKey = std::pair<CollectType, int>;
    GameObject& MakePage(const BaseCollectSetting& setting);
    void DoJumpLevel(int levelID);
    void ChangeCatFace(int state);
    void UpdateCatSpineAni(const std::string& animation);
    ScrollView& Road() const;
    MinesLevelMenu* menu_ = nullptr;
    std::map<PageKey, Ref<GameObject>> pages_;           // made once
    PageKey shown_{};
    Ref<GameObject> scene_;                              // behind the road
    float oldH = 0, rest_ = 0;                           // where it was a frame ago; seconds since it moved
    bool moveing = false, isGoing = false;
};

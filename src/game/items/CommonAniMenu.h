// Items that fly from one place on the screen to another, one after the other: tickets to their counter.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/Sprite.h"
#include "game/items/menus/IndoorFishObj.h"
#include "ui/menus/CommonMenu.h"

class CommonAniMenuObj : public IndoorFishObj {
public:
    void DoAni(const FlightRange& range, Vec2 from, Vec2 to, std::function<void()> call);

protected:
    void OnFinish() override;

private:
    std::function<void()> completeCall;
};

class CommonAniMenu : public CommonMenu {
public:
    static constexpr PopUpKind kind{"UI/CommonAniMenu", false};
    Ref<GameObject> flyAniObject;       // what is copied
    void Fields(FieldVisitor& field) override { field("flyAniObject", flyAniObject); }
    void InitData() override;
    void OnDisable() override;
    // Several swarms may be under way. None, for a number below 1: `call` comes at once.
    void DoFlyItemAni(GameObject& startPosTra, GameObject& endPosTra, const std::string& itemID, int itemNum, const Owner& owner, std::function<void()> call);

private:
    struct Swarm;
    void FlyOne(const std::shared_ptr<Swarm>& swarm);
    void Land(Swarm& swarm);
    void DoHideMenu();
    std::vector<std::shared_ptr<Swarm>> swarms;
};

// Shows a board, and plays what has happened on it beat by beat. The board itself has gone on by then: all that is drawn comes from the
// events, and from a look at the board when it is laid.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Routine.h"
#include "game/collect/board/BaseCollectPlayManager.h"
#include "lib/Signal.h"

class SkeletonGraphic;

class BoardScreen : public Component {
public:
    Signal<BaseNewTile&> onTap;
    Signal<const BoardEvent&> onEvent;                  // as it is shown
    void Lay(BaseCollectPlayManager& manager);          // slides in; the old one is gone
    Routine Play();                                     // all that has happened since
    Routine Play(std::vector<BoardEvent> events);       // what was taken from the board before
    void Hurry(bool isHurried) { pace_ = isHurried ? 0.15f : 1.0f; }  // the player has seen enough
    GameObject& TileNode(int id) const { return *tiles_.at(id); }
    void FlashArrow(const BaseNewTile& hint);           // shows again where it points

private:
    float Show(const BoardEvent& event);                // seconds until the next beat may begin
    void FillTile(GameObject& node, const BaseNewTile& tile);
    void AddCreature(const BaseNewTile& tile, const TileTypeData& type);
    void Turn(GameObject& tile, std::function<void()> halfWay);  // over
    float Uncover(const BoardEvent& event);
    void ShowResult(GameObject& tile, const BoardEvent& event);
    void ShowHint(GameObject& tile, const BoardEvent& event);
    void FlyArrow(int tile, int way, int to);
    float MoveTile(const BoardEvent& event);
    float MoveCreature(const BoardEvent& event);
    void ShowWonGroup(const BoardEvent& event);
    void Stamp(int tile, SpritePtr picture, float size);  // stands over it for a moment
    float PopBalloon(const BoardEvent& event);
    void ShowWater(int half, bool forGood);
    void DrawLinks();
    void ShowMark(const BaseNewTile& tile);             // what an X-ray sees
    void RefreshMarks();
    Vec2 PlaceOf(Cell cell) const;
    static void Pop(GameObject& node, float size = 1);

    BaseCollectPlayManager* board_ = nullptr;           // of the screen, which lays a new one before this one goes
    std::vector<Ref<GameObject>> tiles_;                // by their ids
    struct Creature {
        Ref<GameObject> node;
        int tile = 0;                                   // on which it is shown
        int steps = 0;                                  // that a mummy walks
    };
    std::map<int, Creature> creatures_;
    std::map<int, Ref<GameObject>> marks_;              // by tile
    std::vector<Cell> places_;                          // where each tile is shown
    float tileSize_ = 80, pace_ = 1;
};

// The cats beside the board: the player's on the left, the others, or the boss, on the right. They feel with what happens, and the
// player's carry off what is found.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "game/collect/board/BoardEvent.h"

class SkeletonGraphic;
struct CollectMapData;

class CollectCats : public Component {
public:
    void Show(const CollectMapData& level, const CollectMapOnceLevelData& board);
    void React(const BoardEvent& event, int stepsLeft);
    void PlayAll(const std::string& mine, const std::string& theirs);  // until something else happens
    void Say(const std::string& text);                                 // the boss
    // False: nobody is idle, it must fly by itself. `icon` is gone when they come back.
    bool Carry(GameObject& icon, std::function<void()> onArrival);

private:
    struct Cat {
        Ref<SkeletonGraphic> figure;
        int id = 0;
        bool isBusy = false;
        Vec2 home;
    };
    void Place(std::vector<Cat>& cats, GameObject& row, const std::vector<int>& ids, bool isDressed);
    static void Play(const std::vector<Cat>& cats, const std::string& animation, int times);
    void SpeakOf(const BoardEvent& opened);
    std::vector<Cat> mine_, theirs_;
    struct Home {
        Vec2 place, scale;
    };
    std::map<const GameObject*, Home> homes_;          // as the template says
    int oldSpeakIndex = -1;                            // how sure the boss was of its last choice
};

// Shows what lives on the road: small animals, what lies about, and friends that have come along. One figure for each, as long as the run
// knows it.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Figure.h"

class AdvGameManager;
struct AnimalFriend;
struct MiniEnemy;

class RoadLife : public Component {
public:
    void Show(AdvGameManager& run);
    void Refresh();                             // once a frame
    GameObject& Lane(int lane) const { return *lanes.at(lane); }

private:
    struct Shown {
        Ref<SkeletonGraphic> figure;
        std::string animation;
        int lane = -1, life = 0;
        bool isSeen = false;                    // in this frame
    };
    using Figures = std::map<int, Shown>;       // by key
    Shown& Get(Figures& all, int key, const std::string& body, int lane);
    static void Play(Shown& shown, const std::string& animation, bool loop);
    void ShowEnemy(const MiniEnemy& enemy);
    void ShowFriend(const AnimalFriend& animal);
    static void Forget(Figures& all);
    Ref<AdvGameManager> run;
    std::vector<Ref<GameObject>> lanes;         // from the far side to the near one
    Figures enemies, friends;
};

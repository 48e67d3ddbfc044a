// The rewards of a score, side by side on a track that fills up to where the player is. One that can be taken is claimed with a tap, and any
// other tells more about itself.
#pragma once
#include <functional>

#include "engine/GameObject.h"
#include "game/activity/ScoreLines.h"

class ScoreLineList : public Component {
public:
    // `taken`: so many have been claimed. A claim brings the first of the others, whichever is tapped.
    void Show(const ScoreLine& line, int score, int taken, std::function<void()> claim);
    void OnFrame() override;                     // the marks that there is more on that side

private:
    enum class State { Taken, Open, Locked };
    void ShowCard(GameObject& card, const LevelLineRwdData& step, int number, State state) const;
    bool isPlaced_ = false;                      // the first reward that waits has been scrolled into view
};

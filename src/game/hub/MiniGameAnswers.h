// Four answers and a clock, as the quizzes of the hall ask.
#pragma once
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "engine/Routine.h"

class MiniGameMenuUI;

class MiniGameAnswers : public Component {
public:
    static constexpr int amount = 4, none = -1;
    void InitData(MiniGameMenuUI& game);
    Task<int> Ask(const std::vector<std::string>& answers, float seconds);  // the one that is chosen; none: the time is over
    void Reveal(int right, int chosen);

private:
    GameObject& At(int index);
    Ref<MiniGameMenuUI> game_;
    int chosen_ = none;
};

// A street for a few seconds: who is there, and what is asked about it afterwards.
#pragma once
#include <string>
#include <vector>

#include "engine/Geometry.h"

enum class AniState { walk = 0, rest = 1, lie = 2 };
enum class QuestionType { customAmount_withType = 0, catAmount = 1, catAmount_aniOnly = 2, itemAmount_withType = 3, catAmount_fly = 4 };

struct StageObj {
    enum class Kind { Cat, Custom, Item };
    Kind kind{};
    std::string id;                                      // of the cat, the kind of guest, the good
    bool face2Right = true;
    AniState aniState{};                                 // of a cat
    Vec2 place{};
};

struct MemoryRound {
    static constexpr int charaAmount = 10, selectAnswerAmount = 4;
    std::vector<StageObj> stageObj;                      // from the back to the front
    std::vector<int> flyCatList;
    QuestionType stageQuestion = QuestionType::catAmount;
    StageObj asked;                                      // one of those that count; of the cats in general, none
    int correctAmount = 0;
    std::vector<int> answers;

    static MemoryRound Draw();
    std::string GetQuestionText() const;

private:
    void SetStageCatList(int catAmount);
    void SetStageCustomList(int customAmount);
    void SetStageItemList(int itemAmount);
    void InitPosList();
    void SetQuestion();
    int GetCurrectAmount() const;
};

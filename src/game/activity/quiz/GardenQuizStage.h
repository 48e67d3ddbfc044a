// The garden that the quiz asks about: wider than the screen, it slides to and fro. Each spot has its cats, and each question is about one
// of the spots. Who sits where in the crowd is dealt anew for every question.
#pragma once
#include <string>
#include <vector>

#include "engine/GameObject.h"

class SkeletonGraphic;
struct ActivityType_30;

class GardenQuizStage : public Component {
public:
    struct Question {
        std::string text;
        std::vector<std::string> choices;
        std::size_t right = 0;                   // the place of the true one
    };
    static constexpr int firstKind = 7, lastKind = 15;
    float showTime = 16;                         // seconds from one end to the other
    void Fields(FieldVisitor& field) override { field("showTime", showTime); }
    void OnCreate() override;
    void OnFrame() override;
    Question Build(const ActivityType_30& pools, std::size_t choices);  // another question, and another cast
    static Question Ask(const ActivityType_30& pools, int kind, std::size_t choices);

private:
    void Deal(const ActivityType_30& pools) const;
    void Pan(float passed);
    void Fly(float passed);
    void Startle(float passed);
    GameObject& Garden() const { return Need("StageBg/bg_garden"); }
    GameObject& Spot(const std::string& name) const { return Garden().Need("ConstDeco_pool/" + name); }
    struct Runner {                              // from the egg, and back
        Ref<SkeletonGraphic> cat;
        Vec2 home, away;
    };
    std::vector<Runner> runners_;
    float bgTime = 0, countingFly = -1, countingShock = 0;
    bool forward_ = true;
};

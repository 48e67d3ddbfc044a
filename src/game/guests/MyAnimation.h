#pragma once
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "ui/animation/CommonAnimation.h"

// One picture of a figure: the time at which it ends, from the start of its row, and its number. In a template: "0.2 3".
struct MyAniTimeUtils {
    float aniTime = 0;
    int aniIndex = 0;
};
template <>
struct FieldKind<MyAniTimeUtils> {
    static void Read(MyAniTimeUtils& value, const std::string& text, FieldContext&);
    static void Copy(MyAniTimeUtils& to, const MyAniTimeUtils& from, FieldContext&) { to = from; }
};

enum class MyAniTypeEnum { Idle = 0, ShortIdle = 1, Happy = 2, Walk = 3 };

// A customer's figure, picture by picture.
class MyAnimation : public Component {
public:
    std::vector<MyAniTimeUtils> shortIdleAniList, idleAniList, happyAniList, walkAniList;
    void Fields(FieldVisitor& field) override;
    void OnFrame() override;
    void InitData(MyAniTypeEnum aniTypeEnum, int customTypeEnum);
    // After so many rounds it idles, and calls back; -1: endless. Without a callback the earlier one stays.
    void SetAnimation(MyAniTypeEnum aniTypeEnum, int loopTime = -1, CommonAnimation::Done callBack = nullptr);
    void Clear();
    std::string GetSpriteName() const;                // C12_Happy_3

private:
    const std::vector<MyAniTimeUtils>& List() const;
    void Show();
    MyAniTypeEnum aniTypeEnum = MyAniTypeEnum::Idle;
    int resID = 0;                                    // of the customer's pictures; 0: none yet
    float nowAniTime = 0;
    std::size_t nowAniIndex = 0;
    int loopCounter = -1;
    CommonAnimation::Done callBack;
};

// A cat has come: the whole screen greets it. A star sign has its own sky, a rare one a prelude, and one cat may turn into another.
//
//     PopUp<CommonWelcomeCat>().DoLotteryWelcom(12, true, Showing(), [this] { Refresh(); });
//
// The scene has one as a pop-up; a screen may carry its own, by `<Template name="CommonWelcomeCat" use="Common/CommonEventBoard/CommonWelcomeCat"/>`
// and InitData. Greetings that come together wait for each other, and each caller is answered once: at the end of its own, or when the
// screen is left.
#pragma once
#include <deque>
#include <string>

#include "engine/Tween.h"
#include "lib/Lock.h"
#include "ui/animation/ShowAnswers.h"
#include "ui/menus/CommonMenu.h"

class SkeletonGraphic;

class CommonWelcomeCat : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/CommonEventBoard/CommonWelcomeCat"};
    void InitData() override;
    // `isNew`: no double. With `OnClickSkipAll` there is a button that ends the greeting and answers there in place of successCall. `oldCat` is seen
    // first, and turns into the other.
    void DoLotteryWelcom(int aimId, bool isNew, const Owner& owner, std::function<void()> successCall, std::function<void()> OnClickSkipAll = nullptr, int oldCat = 0);
    void DoShowAni(const Owner& owner, std::function<void()> completeCall);  // somebody knocks at the door
    void OnDisable() override;

private:
    struct Greeting {
        int aimId = 0, oldCat = 0;                // no cat: the knock at the door
        bool isNew = false;
        ShowAnswers successCall;
        Answers<> OnClickSkipAll;
    };
    enum class Step { Moving, Still, Telling, Told };  // of a greeting that goes on with taps: then its words come, then it ends

    void Begin();
    void HideParts();
    void DoHide();
    void Quiet();

    void DoKnock();
    void DoSuccessEffect(int cat);
    void AnimDoneShowAll(int cat);
    void CloseSuccessEffect(bool skipAll);
    void DoSpacialCatAnim(int cat, const char* prelude);
    void DoConstellationAnim(int cat);
    void ShowSigns();
    void DoSwitchCatAnim(int oldCat, int newCat);
    void Reveal(int newCat);

    void ShowRank(int cat, float scale);
    void ShowWords(int cat, float y);
    void TapStage(int cat, bool tellsFriend);     // where a tap anywhere goes on
    void StandStill();
    void Share(GameObject& layer);
    void Skip();
    void PlayBgm(const char* path);
    void PlayOnce(const char* path);
    std::deque<Greeting> waiting;                 // the first is on the screen
    Step step = Step::Moving;
    Sequence rwdSeq, closing;
    bool playing = false, isHideAning = false, skipped = false, skipping = false;
    Lock::Hold highlight_;
    std::string musicBefore;                      // which the switch has stopped
};

// A treasure chest opens and shows what was in it: an item or a cat, on a card, with a line of text and a button to go on.
#pragma once
#include <functional>
#include <string>

#include "engine/Tween.h"
#include "lib/Lock.h"
#include "ui/animation/ShowAnswers.h"
#include "ui/menus/CommonMenu.h"

struct ChestEventData;

class CommonOpenChest : public CommonMenu {
public:
    void InitData() override;
    // `aimId` is that of an item, or of a cat. Both actions run once: when the card has settled, and when the player has gone on.
    void DoSuccessEffect(const std::string& aimId, bool isItem, const std::string& words, const ChestEventData* chestEventData, const Owner& owner,
                         std::function<void()> onShowAnimDone, std::function<void()> onSuccessBtn);
    void OnSkipAnim();
    void CloseSuccessEffect();
    void OnDisable() override;

private:
    void ShowWhatIsInside(const std::string& aimId, bool isItem);
    void PlayChest();
    void AnimDoneShowAll();
    void Quiet();
    Ref<GameObject> SuccessEffect;
    std::string showWords;
    Sequence rwdSeq, cardSeq;                    // the chest; then the card, and the way out
    bool isHideAning = false;
    Lock::Hold highlight_;
    ShowAnswers ShowAnimDoneCall, SuccessBtnCall;
};

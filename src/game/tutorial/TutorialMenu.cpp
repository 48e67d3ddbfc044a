/*
 * Moves the curtain around the pages of a tutorial act: a page is drawn by the callback of the
 * curtain's movement, and the act closes only after the curtain's callback and the server's answer
 * about the next act.
 */
#include "game/tutorial/TutorialMenu.h"

#include "core/GameManager.h"
#include "game/story/NewStoryManager.h"
#include "game/tutorial/CommonDialogAnim.h"
#include "game/tutorial/TutorialManager.h"

CommonDialogAnim& TutorialMenu::Curtain() { return Need<CommonDialogAnim>("Curtain"); }

void TutorialMenu::InitAct() {
    isSkip_ = false;
    Curtain().Reset();
}

void TutorialMenu::GoOn(bool skip) {
    // A skip sticks: later calls without it go on skipping until InitAct resets the flag.
    isSkip_ |= skip;
    NewStoryMenu::GoOn(isSkip_);
}

void TutorialMenu::UpdatePageInfo() {
    using enum ProgressType;
    const ProgressType kind = Manager<NewStoryManager>().currentProgress().type;
    const bool isFree = kind == Pause || kind == Tutorial || kind == NewTutorial;
    const auto show = [this] { NewStoryMenu::UpdatePageInfo(); };
    // Equal values mean that the curtain has to change its state, so the old pages go before it
    // moves.
    if (Curtain().IsRaised() == isFree) ClearAllPage();
    isFree ? Curtain().LowerCurtain(show) : Curtain().RiseCurtain(show);
}

void TutorialMenu::EndStory() {
    Fade(false, Curtain().curtainSpeed, nullptr);
    Curtain().LowerCurtain([this] {
        auto* tutorial = FindManager<TutorialManager>();
        tutorial->WhenNextIsKnown(Showing(), [this] { NewStoryMenu::EndStory(); });
    });
}

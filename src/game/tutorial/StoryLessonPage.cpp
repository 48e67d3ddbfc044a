/*
 * Runs a lesson inside a story step: the page instantiates the template that the step names, hands
 * it to the subclass through Begin, and lets the story go on when the lesson reports its end or
 * couldn't start.
 */
#include "game/tutorial/StoryLessonPage.h"

#include "engine/Template.h"
#include "game/story/NewStoryManager.h"
#include "lib/Log.h"

void StoryLessonPage::Show(const ProgressData& step) {
    step_ = step;
    Menu().SetCanClick(true);
    Menu().Fade(false, 0.2f, nullptr);
    if (lesson_) lesson_->Destroy();
    lesson_ = Templates::Instantiate(folder_ + step.tutorialType, &Object());
    if (lesson_ && Begin(*lesson_)) return;
    Log::Warning("StoryLessonPage: there is no lesson " + step.tutorialType);
    BackFromTutorial();
}
void StoryLessonPage::End() {
    if (lesson_) lesson_->Destroy();
    Menu().SetCanClick(false);
    Menu().DoHideSpeakObj();
}
// The next step may be a lesson, too: this one has gone by then.
void StoryLessonPage::BackFromTutorial() {
    End();
    // Cleared before GoNext, which may show this page again and fill lesson_ with the new lesson.
    lesson_ = nullptr;
    Stories().GoNext();
}
void StoryLessonPage::Speak(int line, const GameObject& target) {
    const auto& lines = step_.speakTipList;
    // A step with fewer texts than its lesson asks for hides the bubble instead of reading past
    // the list.
    if (line < static_cast<int>(lines.size())) Menu().DoShowSpeakObj(lines[line], target, step_.GetEmoSprite(line));
    else Menu().DoHideSpeakObj();
}

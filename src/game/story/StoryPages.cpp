/*
 * Fills the templates of the story's small pages from a step and decides when the act may go on.
 * Show() puts the step's data into the nodes; after that a page either calls Complete(), at once
 * or when its animation is over, or moves the act itself through Stories(), as the choice and the
 * pause do. A page can be shown for several steps, so what it keeps between them, such as the last
 * picture or the answers' targets, is compared or refilled in Show(). Timers and tweens hang on
 * Showing(), and End() puts back what a page has changed outside itself.
 */
#include "game/story/StoryPages.h"

#include "core/ClientMessageConst.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/ResType.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "game/story/CatStories.h"
#include "game/story/CommonNewStoryAni.h"
#include "game/story/NewStoryManager.h"
#include "game/story/StoryRole.h"
#include "ui/animation/CommonAwdAnim.h"
#include "ui/fitting/ScreenFit.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

using namespace CommonNewStoryAni;

// --- a choice ---

void StorySelectPage::InitPage() {
    // The handlers are hung up once and read next_ and locks_ at the time of the tap, so Show()
    // just has to refill these for a new question.
    for (const int answer : {0, 1})
        Need<Button>("Content/But" + std::to_string(answer + 1)).OnClick(this, [this, answer] {
            // A locked answer can still be tapped: it tells the reason and the act stays where it
            // is.
            locks_[answer].empty() ? Stories().GoIndex(next_[answer]) : SceneManager::ShowCommonLineTip(locks_[answer]);
        });
}
void StorySelectPage::Show(const ProgressData& step) {
    static const std::map<std::string, const char*> icons = {{"emo_star", "star"},       {"emo_confident", "confident"}, {"emo_happy", "happy"},
                                                             {"emo_nervous", "sad"}, {"emo_angry", "angry"},         {"emo_shock", "shock"}};
    Menu().SetDark(true);
    GameObject& picture = Need("Content/Image");
    // "0" means no picture, just like an empty id. The exchange keeps the id for the next step:
    // "3" after "3" stays still, but "3" after "0" is animated again.
    const std::string image = step.imageID == "0" ? "" : step.imageID, before = std::exchange(oldImageID, image);
    picture.SetActive(!image.empty());
    if (!image.empty() && image != before) {
        CommonUtils::SetSprite(picture.Need("Image"), ResType::Story, "Story_" + image);
        DoImageAnim(picture);
    }
    const StoryRole who(step.role, "");
    auto& cat = Need<SkeletonGraphic>("Content/cat");
    // A step without a cat leaves the figure as it was; the node is hidden just as long as it has
    // no skeleton.
    cat.SetActive(who.cat != 0 || cat.skeleton);     // who listens stays
    if (who.cat != 0) {
        cat.skeleton = Figures::Find("CatSpine/" + std::to_string(who.cat));
        cat.Rebuild();
        cat.Play(0, step.ani.empty() ? "Idle_1" : step.ani, true);
    }
    GameObject& box = Need("Content/Box");
    box.Need<Text>("NameBoard/Name").SetText(who.name);
    box.Need<Text>("Text").SetText(Spoken(step.content));
    for (const int answer : {0, 1}) {
        // With a single answer the second button is hidden, and its next_ and locks_ keep their
        // former values, which nobody can tap. Answers after the second are not shown.
        const bool is = answer < static_cast<int>(step.contentList.size());
        GameObject& button = Need("Content/But" + std::to_string(answer + 1));
        button.SetActive(is);
        if (!is) continue;
        const SelectItem& item = step.contentList[answer];
        next_[answer] = item.nextStep;
        locks_[answer] = GetTaleLock(item.unlockReq);
        button.Need<Text>("Text").SetText(locks_[answer].empty() ? item.content : "？？？");
        button.Need("Lock").SetActive(!locks_[answer].empty());
    }
    const auto icon = icons.find(step.emo);
    // A mood that is not among the icons hides the bubble, so an unknown name does no harm to the
    // step.
    Need("Content/Mood").SetActive(icon != icons.end());
    if (icon != icons.end()) CommonUtils::SetSprite(Need("Content/Mood/Image"), Pictures::Find(std::string("story/mood_") + icon->second));
    DoNone(box);
}

// --- pictures ---

void StoryNewPicPage::Show(const ProgressData& step) {
    Menu().SetDark(true);
    GameObject& frame = Need("Pic");
    frame.SetActive(!step.imageID.empty());
    if (!step.imageID.empty()) CommonUtils::SetSprite(frame.Need("Image"), ResType::Story, "Story_" + step.imageID);
    Need("Words").SetActive(!step.content.empty());
    Need<Text>("Words/Text").SetText(Spoken(step.content));
    DoImageAnim(frame);
    // The step is complete at once; it doesn't wait for the picture's animation.
    Complete();
}

void StoryPicPage::Show(const ProgressData& step) {
    Menu().SetDark(false);
    // operator[] makes an empty Ref for a new id, and the template is built into it. Later steps
    // with the same id find it there and just switch it on again.
    Ref<GameObject>& picture = pictures_[step.imageID];
    if (!picture) picture = Templates::Instantiate("Story/Pics/" + step.imageID, &Object());
    // Pictures from earlier steps stay loaded under the page, so the others must be hidden or they
    // would lie on top of each other.
    for (const auto& [id, one] : pictures_)
        if (one) one->SetActive(id == step.imageID);
    Complete();
}

void StoryHintPage::InitPage() { GOExtentionUtil::AddMusicOnGO(Object(), {"event:/Indoor/tipBarAppear"}); }
void StoryHintPage::Show(const ProgressData& step) {
    Menu().SetDark(true);
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), "event:/Indoor/tipBarAppear");
    Need("Content/Tip/Image").SetActive(!step.imageID.empty());
    if (!step.imageID.empty()) CommonUtils::SetSprite(Need("Content/Tip/Image"), Pictures::Find(step.imageID));
    Need<Text>("Content/Tip/Text").SetText(Spoken(step.content));
    // Here completion is handed to the animation, unlike on the picture pages, which complete at
    // once.
    DoHint(Need("Content"), [this] { Complete(); });
}

// --- a cut-scene ---

void StoryAniPage::InitPage() {
    Object().Need<Button>().OnClick(this, [this] {
        // Once the text is there, a tap has nothing left to cut short.
        if (!isPlaying_) return;
        auto& scene = Need<SkeletonGraphic>("AniObj");
        if (FigureTrack* track = scene.Playing(0)) track->start = scene.Length(aniName_);
        Finish();
    });
}
void StoryAniPage::Show(const ProgressData& step) {
    // ActiveFitCanvas() here and CloseFitCanvcas() in End() belong together: without the latter
    // the border would outlast the cut-scene.
    if (FitCanvas* border = FitCanvas::Instance()) border->ActiveFitCanvas();
    Menu().SetDark(false);
    auto& scene = Need<SkeletonGraphic>("AniObj");
    if (!step.aniData.empty()) scene.skeleton = Figures::Find(step.aniData);  // else the one before plays on
    scene.Rebuild();
    aniName_ = step.aniName;
    scene.Play(0, aniName_, false);
    Text& words = Need<Text>("Text");
    words.SetText(Spoken(step.content));
    const bool isLight = step.textColor == "white";
    words.color = Color::Hex(isLight ? 0xfff8e8 : 0x5b3a29);
    words.outline = isLight ? Color::Hex(0x7a3f22) : Color(0, 0, 0, 0);
    // The text is set now but stays hidden until Finish() fades it in.
    words.SetActive(false);
    isPlaying_ = true;
    // preTime lets the text come before the figure has ended: with a length of 5 and a preTime of
    // 1, Finish() runs after 4 seconds.
    TimeUtils::GetInstance().AddOnceInterval(Showing(), [this] { Finish(); }, scene.Length(aniName_) - step.preTime);
}
void StoryAniPage::Finish() {
    // The tap and the timer both end up here. The exchange lets the first one through, so a timer
    // that fires after a tap can't fade the text in and complete the step a second time.
    if (!std::exchange(isPlaying_, false)) return;
    Text& words = Need<Text>("Text");
    words.SetActive(true);
    words.SetAlpha(0);
    Sequence(Showing()).Append(Tween::Alpha(words, 1, 1)).RealTime();
    Complete();
}
void StoryAniPage::End() {
    if (FitCanvas* border = FitCanvas::Instance()) border->CloseFitCanvcas();
}

// --- rewards and pauses ---

void StoryAwdPage::Show(const ProgressData& step) {
    Menu().SetDark(true);
    GameObject& card = Need("Award/Content");
    // The step needs at least one reward, since at(0) throws on an empty list.
    const RewardItem& reward = step.rewardList.at(0);  // the others come along unseen
    reward.SetRwdItemSprite(card.Need<Image>("Icon"), false);
    card.Need<Text>("Name").SetText(reward.GetRwdItemName());
    card.Need<Text>("Describe").SetText(reward.GetRwdItemDesc());
    card.Need<Text>("Count").SetText("×" + reward.GetRwdItemNumStr());
    Need<CommonAwdAnim>("Award").ShowPage(Showing(), [this] { Complete(); });
}
void StoryAwdPage::End() { Need<CommonAwdAnim>("Award").ResetAllAnimOrSound(); }

void StoryPausePage::Show(const ProgressData& step) {
    Menu().SetDark(false);
    // Two kinds of pause: a pauseTime of 3 goes on by itself after 3 seconds with clicks off; 0 or
    // less turns clicks on and waits for GoNextTutorial.
    Menu().SetCanClick(step.pauseTime <= 0);
    if (step.pauseTime > 0) TimeUtils::GetInstance().AddOnceInterval(Showing(), [this] { GoOn(); }, step.pauseTime);
    else QEventSystem::GetInstance().Register(ClientMessageConst::GoNextTutorial, Showing(), [this](int, const Json&) { GoOn(); });
}
void StoryPausePage::GoOn() {
    // The dark ground that Show() took away is put back before the next step is started.
    Menu().SetDark(true);
    Stories().GoNext();
}
// Clicks are turned off again whichever way the pause has ended.
void StoryPausePage::End() { Menu().SetCanClick(false); }

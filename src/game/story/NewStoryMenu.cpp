/*
 * Plays the steps of the current act on screen, while NewStoryManager holds the acts and the place
 * reached in them. UpdatePageInfo() asks the manager for the current step, starts its sounds and
 * bars and shows the page of its kind. The page calls Complete() when it is through, which brings
 * up the buttons, and these hand the player's wish back to the manager. Pages are kept by kind and
 * used again, with inView_ naming the one shown. The scene's music is remembered when the story's
 * takes its place, for DoOnExiting() to put back.
 */
#include "game/story/NewStoryMenu.h"

#include <algorithm>
#include <cmath>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "game/story/NewStoryManager.h"
#include "game/story/StoryRole.h"
#include "ui/menus/UIConstant.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char* hotelDialog = "event:/Tutorial/hotelDialog";
// Indexed by the number of a ProgressType, so the order here has to follow that enum.
constexpr const char* templates[] = {"Ani",  "Text", "Talk",        "Select",     "Hint",  "Pic",      "Awd",         "Pause", "Tutorial",
                                     "Jump", "Msg",  "NewTutorial", "UnlockFunc", "NewPic", "OpenTask", "CompleteTask"};
constexpr float betweenPages = 0.2f, dimmed = 0.5f;

bool IsMusic(const std::string& bgm) { return !bgm.empty() && bgm != "0"; }

// Just outside the screen, or inside.
float BarPlace(const GameObject& bar, bool shown) { return bar.Size().y / 2 * (shown == (bar.name == "BlackDown") ? 1.0f : -1.0f); }

// Steps that change something are not passed over.
bool CanBeSkipped(ProgressType kind) {
    using enum ProgressType;
    return kind == Text || kind == Talk || kind == Select || kind == Hint || kind == NewPic;
}
}  // namespace

// --- a page ---

NewStoryManager& BaseStoryPage::Stories() { return Manager<NewStoryManager>(); }

void BaseStoryPage::Open(NewStoryMenu& menu) {
    menu_ = &menu;
    InitPage();
    SetActive(false);
}
void BaseStoryPage::ShowPage(const ProgressData& step) {
    SetActive(true);
    Show(step);
}
// Steps of the same kind in a row share one showing: ShowPage() is called again without this in
// between, so Show() has to cope with what the last step left.
void BaseStoryPage::EndPage() {
    End();
    showing_.Renew();
    SetActive(false);
}
void BaseStoryPage::Complete() {
    if (menu_) menu_->OnComplete();
}

// --- what lies below ---

void HiddenByStory::OnFrame() {
    constexpr float seconds = 0.15f;
    const SceneManager& scene = SceneManager::GetInstance();
    const auto hides = [&](const char* name) {
        const auto* story = dynamic_cast<const NewStoryMenu*>(scene.GetUIBaseWithoutCreate(name));
        return story && story->HidesButtons();
    };
    // A full fade takes 0.15 s of unscaled time, so a change of the game's time scale doesn't
    // touch it: a frame of 0.03 s moves shown_ by 0.2.
    const float step = Time::UnscaledDelta() / seconds;
    shown_ = std::clamp(shown_ + (hides(UIConstant::UI_Menu_NewStory) || hides(UIConstant::UI_Menu_Tutorial) ? -step : step), 0.0f, 1.0f);
}
bool NewStoryMenu::HidesButtons() const {
    using enum ProgressType;
    constexpr ProgressType scenes[] = {Ani, Text, Talk, Select, Hint, Pic, NewPic};
    return Object().ActiveInHierarchy() && std::ranges::find(scenes, static_cast<ProgressType>(inView_)) != std::end(scenes);
}

// --- the menu ---

void NewStoryMenu::InitData() {
    Need<Button>("Next").OnClick(this, [this] { GoOn(false); });
    Need<Button>("SkipButton").OnClick(this, [this] { GoOn(true); });
}

// The first step's music: "0" leaves the scene's, none means that of a talk in the hotel.
void NewStoryMenu::DoOnEntering(const Args&) {
    if (Manager<NewStoryManager>().Steps().empty()) return DoExit();
    ClearAllPage();
    SetCanClick(false);
    // PlaySounds() passes over an empty BGM, so this music has to be started here.
    if (Manager<NewStoryManager>().Steps().begin()->second.BGM.empty()) PlayMusic(hotelDialog);
    Manager<NewStoryManager>().BindNewStoryMenu(*this);
}
void NewStoryMenu::DoOnExiting() {
    ClearAllPage();
    // The scene's music comes back only while the story's still plays; if something else has
    // changed it since, that stays.
    if (FmodSoundManager& music = FmodSoundManager::GetInstance(); !music_.empty() && music.PlayingBgm() == music_) music.ChangeBgmEvent(sceneMusic_);
    music_.clear();
    sceneMusic_.clear();
}
void NewStoryMenu::GoOn(bool skip) { skip ? Manager<NewStoryManager>().SkipStory() : Manager<NewStoryManager>().GoNext(); }
void NewStoryMenu::EndStory() {
    if (SceneManager* scene = SceneManager::Current()) scene->GetCurrentSceneManager()->PopTutorial();
}

void NewStoryMenu::InitAct() {
    // 0 stands for no step, so the first step that names a bar moves it.
    lastTopBarIndex = lastDownBarIndex = 0;
    for (const char* bar : {"BlackAni/BlackUp", "BlackAni/BlackDown"}) {
        Tweens::Kill(Need(bar));
        Need(bar).SetAnchoredPosition({0, BarPlace(Need(bar), false)});
    }
}

void NewStoryMenu::ClearAllPage() {
    // Comes first to drop a page that still waits for its turn, or it would appear after the
    // clearing.
    waiting_.Renew();
    for (const auto& [kind, page] : pages_)
        if (page && page->Object().ActiveSelf()) page->EndPage();
    inView_ = -1;
    for (const char* control : {"Next", "SkipButton"}) Need(control).SetActive(false);
    DoHideSpeakObj();
}

BaseStoryPage* NewStoryMenu::PageInView() const {
    const auto page = pages_.find(inView_);
    return page == pages_.end() ? nullptr : page->second.Get();
}

// Null, and a warning, for a kind that a later version brings.
BaseStoryPage* NewStoryMenu::PageOf(ProgressType kind) {
    Ref<BaseStoryPage>& page = pages_[static_cast<int>(kind)];
    const std::string name = std::string("Story/") + templates[static_cast<int>(kind)];
    if (page || !Templates::Exists(name)) return page.Get();
    GameObject* object = Templates::Instantiate(name, &Need("PageParent"));
    if (!object) return nullptr;
    page = &object->Need<BaseStoryPage>();
    page->Open(*this);
    return page.Get();
}

void NewStoryMenu::UpdatePageInfo() {
    for (const char* control : {"Next", "SkipButton"}) Need(control).SetActive(false);
    const ProgressData& step = Manager<NewStoryManager>().currentProgress();
    BaseStoryPage* page = PageOf(step.type);
    if (!page) {
        Log::Warning("NewStoryMenu: no page for step " + step.refId);
        return Manager<NewStoryManager>().GoNext();
    }
    PlaySounds(step);
    MoveBars(step);
    waiting_.Renew();
    const int kind = static_cast<int>(step.type);
    // The step is read again when the page comes up, as that may be 0.2 s later.
    const auto show = [this, page, kind] {
        inView_ = kind;
        page->ShowPage(Manager<NewStoryManager>().currentProgress());
    };
    // inView_ changes in show() and not before, so in the gap between a Talk and a Select page
    // HidesButtons() stays true and the buttons don't flash up. A page of the same kind goes on
    // without a gap or an EndPage().
    if (inView_ == kind) return show();
    if (BaseStoryPage* former = PageInView()) former->EndPage();
    Sequence(waiting_).RealTime().Wait(betweenPages).AppendCall(show);
}

void NewStoryMenu::OnComplete() {
    Need("SkipButton").SetActive(CanBeSkipped(Manager<NewStoryManager>().currentProgress().type) && Manager<NewStoryManager>().CanBeSkipped());
    Need("Next").SetActive(true);
}

void NewStoryMenu::PlaySounds(const ProgressData& step) {
    if (IsMusic(step.BGM)) PlayMusic(step.BGM);
    if (!step.SFX.empty()) FMODSoundPlayer::JustPlayOneShot(step.SFX);
}
// In place of the scene's, which comes back when the story ends.
void NewStoryMenu::PlayMusic(const std::string& path) {
    FmodSoundManager& music = FmodSoundManager::GetInstance();
    // A second track of the story must not be taken for the scene's: with A in the scene and then
    // B and C from the story, PlayingBgm() is B at the second call, equal to music_, and A stays
    // remembered.
    if (music.PlayingBgm() != music_) sceneMusic_ = music.PlayingBgm();
    music_ = path;
    music.ChangeBgmEvent(path);
}

void NewStoryMenu::MoveBars(const ProgressData&) {
    MoveBar("BlackAni/BlackUp", &ProgressData::topBar, lastTopBarIndex);
    MoveBar("BlackAni/BlackDown", &ProgressData::downBar, lastDownBarIndex);
}
// As the latest step up to this one says.
void NewStoryMenu::MoveBar(const char* node, std::string ProgressData::* bar, int& last) {
    // Looking back over the steps, and not at the current one alone, catches up with bars named in
    // steps that were skipped. With "in" at step 2 and "out" at 5, step 3 finds 2 again, equal to
    // `last`, and nothing moves.
    const ProgressData* latest = nullptr;
    for (const auto& [number, step] : Manager<NewStoryManager>().Steps())
        if (number <= Manager<NewStoryManager>().currentProgress().step && !(step.*bar).empty()) latest = &step;
    if (const int index = latest ? latest->step : 0; index == 0 || std::exchange(last, index) == index) return;
    GameObject& object = Need(node);
    const bool comes = latest->*bar == "in";
    Tweens::Kill(object);
    // Starts from the opposite place, so the whole way is run: with a height of 100, BlackUp comes
    // from 50 to -50 and BlackDown from -50 to 50.
    object.SetAnchoredPosition({0, BarPlace(object, !comes)});
    Sequence(Showing()).Append(Tween::MoveY(object, BarPlace(object, comes), latest->aniTime)).RealTime();
}

// --- for the pages ---

void NewStoryMenu::LiftBars() {
    constexpr float seconds = 0.3f;
    for (const auto& [node, last] : {std::pair{"BlackAni/BlackUp", &lastTopBarIndex}, {"BlackAni/BlackDown", &lastDownBarIndex}}) {
        GameObject& bar = Need(node);
        // A bar within one unit of its hidden place is left alone. For the others `last` goes to
        // 0, which lets MoveBar() bring them in again at the next step.
        if (std::abs(bar.AnchoredPosition().y - BarPlace(bar, false)) < 1) continue;
        *last = 0;
        Tweens::Kill(bar);
        Sequence(Showing()).Append(Tween::MoveY(bar, BarPlace(bar, false), seconds)).RealTime();
    }
}

void NewStoryMenu::Fade(bool dark, float seconds, std::function<void()> done) {
    Image& layer = Need<Image>("BlackImage");
    fade_.Kill();
    fade_ = Sequence(Showing()).Append(Tween::Alpha(layer, dark ? dimmed : 0, seconds)).RealTime();
    if (done) fade_.OnComplete(std::move(done));
    if (seconds == 0) fade_.Complete();
}

void NewStoryMenu::SetCanClick(bool canClick) { Need<Image>("Ground").raycast = !canClick; }

void NewStoryMenu::DoShowSpeakObj(const std::string& text, const GameObject& target, const std::string& face) {
    GameObject& bubble = Need(speaker_);
    bubble.SetActive(!text.empty());
    if (text.empty()) return;
    speaksOf_ = &target;
    PlaceSpeaker();
    GameObject& speech = bubble.Need("SpeakBubble");
    auto& words = speech.Need<Text>("SpeakContent/Content");
    words.SetText(Spoken(text));
    // Words 100 wide give 152, words 20 wide give the least, 110. The bubble itself has to be at
    // least 110 wide, as std::clamp needs its bounds in order.
    const float wide = std::clamp(words.PreferredSize().x + 52, 110.0f, bubble.Size().x);  // no wider than a column: it must not cover the target
    speech.SetSize({wide, speech.Size().y});
    // Height comes second because the lines break according to the width just set.
    speech.SetSize({wide, std::clamp(words.PreferredHeight(words.Object().Size().x) + 30, 58.0f, 130.0f)});
    const std::vector<std::string> fields = MyStringUtil::Split(face, '#');
    // "5#Happy" becomes Cat_5_Happy; without a '#' it is Cat_1_Idle.
    CommonUtils::SetSprite(bubble.Need("Cat_1"), ResType::StoryFace, "Cat_" + (fields.size() > 1 ? fields[0] + "_" + fields[1] : "1_Idle"));
}
// In the column right of the target, or left of it where there is none.
void NewStoryMenu::PlaceSpeaker() {
    if (!speaksOf_) return;
    GameObject& bubble = Need(speaker_);
    constexpr int columns = 4;
    const float width = Object().Size().x, column = width / columns;
    const Rect area = speaksOf_->GetRect();
    const auto edge = [&](float x) { return Object().ToWorld().Inverse()(speaksOf_->ToWorld()({x, area.Center().y})).x + width / 2; };
    // With a width of 1200 a column has 300. A target from 350 to 550 gives right = 2, and the
    // bubble's middle goes to 2.5 * 300 - 600 = 150. One from 700 to 1000 gives right = 4, past
    // the last column, so it takes left - 1 = 1 and goes to -150.
    const int right = static_cast<int>(std::ceil(edge(area.Right()) / column)), left = static_cast<int>(edge(area.x) / column);
    const int place = right < columns ? right : std::max(left - 1, 0);
    const float farthest = (width - bubble.Size().x) / 2 - 12, leftmost = Object().PastNotch(false) - farthest, rightmost = Object().PastNotch(true) + farthest;
    bubble.SetAnchoredPosition({std::clamp(column * (static_cast<float>(place) + 0.5f) - width / 2, leftmost, rightmost), bubble.AnchoredPosition().y});
}

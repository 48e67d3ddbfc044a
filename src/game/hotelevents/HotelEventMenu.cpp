/*
 * Plays a single event from its first step to an ending. DoOnEntering finds the event by pool or
 * by id, and DoEnterAnim brings in title and background and then hands the first step to
 * SetOnShowScene, which picks the scene that fits the step's type. The scene reports back through
 * OnEndScene, which looks up the following step and calls SetOnShowScene again, until an ending or
 * a failure closes the menu. An event that cannot go on leaves through BreakOff. The speaker names
 * and figures that the scenes share are worked out at the end.
 */
#include "game/hotelevents/HotelEventMenu.h"

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/TextMarks.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/hotelevents/HotelEventManager.h"
#include "game/story/StoryRole.h"
#include "lib/Log.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/fitting/ScreenFit.h"
#include "ui/popups/UINewsBox.h"

namespace {
constexpr float frame = 1 / CommonAnimation::frameRate, titleStays = 19, titleAway = 80;
constexpr int mostJumps = 20;                              // then it goes in a circle

// Null stands for a type without a scene, such as Jump; SetOnShowScene then breaks off.
const char* SceneOf(HotelEventProcessType type) {
    switch (type) {
        case HotelEventProcessType::Talk: return "Scene/HotelEventScene_Talk";
        case HotelEventProcessType::Select: return "Scene/HotelEventScene_Select";
        case HotelEventProcessType::End: return "Scene/HotelEventScene_End";
        case HotelEventProcessType::Fail: return "Scene/HotelEventScene_Fail";
        default: return nullptr;
    }
}
}  // namespace

void HotelEventMenu::Fields(FieldVisitor& field) {
    UIBase::Fields(field);
    field("NightMask", NightMask);
    field("RawColor_Day", RawColor_Day);
    field("RawColor_Night", RawColor_Night);
}

void HotelEventMenu::InitData() {
    // The resting height is read from the layout once, before DoEnterAnim moves the title; read
    // later, it could be a height from the middle of the animation.
    _y_Title = Need("Stage/Title").AnchoredPosition().y;
    Need<Button>("Stage/Next").OnClick(this, [this] {
        if (_onShowScene) _onShowScene->OnClickNext();
    });
    OnTap("Stage/Skip", [this] { OnClickSkip(); });
}

// With one argument it is a pool, and the event is the one its checker has drawn; with two the
// second is the event's id and the pool stays empty.
void HotelEventMenu::DoOnEntering(const Args& args) {
    const auto& table = Table<HotelEventLoader>();
    // Without a current step, SetOnShowScene treats the first scene as newly entered, and taps on
    // Next or Skip do nothing until it is there.
    _onShpwProcess = nullptr;
    _onShowScene = nullptr;
    oldBGId = 0;
    const bool isFree = args.size() > 1;
    poolId = isFree ? "" : Arg<std::string>(args, 0).value_or("");
    const HotelEventChecker* checker = HotelEventManager::GetInstance().GetCheckerOfPool(poolId);
    _eventData = table.GetEventData(isFree ? Arg<std::string>(args, 1).value_or("") : checker ? checker->EventId_Hit() : "");
    Need("Stage/Skip").SetActive(false);
    for (GameObject* scene : Need("Stage/Scene").Children()) scene->SetActive(false);
    if (!_eventData) return BreakOff("无有效事件数据");
    const HotelEventProcessRef* first = _eventData->GetFirstProcess();
    if (!first) return BreakOff("无初始场景");
    Need<Text>("Stage/Title/Text").SetText("事件【" + _eventData->title + (table.IsGroupStart(*_eventData) ? "】开启" : "】后续开启"));
    // The picture has to be set before the animation, which fades it in.
    SetBGImage(*first);
    DoEnterAnim(*first);
}
void HotelEventMenu::DoOnExiting() {
    if (_onShowScene) _onShowScene->DoHide();
    _onShowScene = nullptr;
}

// The checker is told that the event is over although nothing was played to its end, and only then
// does the menu close.
void HotelEventMenu::BreakOff(const std::string& news) {
    Log::Warning("hotel event: " + news);
    PopUp<UINewsBox>().DoShowNews(news);
    OnReqComplate();
    DoExit();
}
void HotelEventMenu::OnReqComplate() const {
    if (HotelEventChecker* checker = HotelEventManager::GetInstance().GetCheckerOfPool(poolId)) checker->OnEventComplate();
}

// Counted in frames: the title waits 4, slides down in 4, stays 19 and leaves in 4, 31 in all. The
// background shrinks from 1.1 to 1 and fades in during 5, then waits 4, so the first scene starts
// at frame 9, while the title is still in view.
void HotelEventMenu::DoEnterAnim(const HotelEventProcessRef& first) {
    GameObject &title = Need("Stage/Title"), &ground = Need("Stage/Background");
    title.SetAnchoredPosition({0, _y_Title + titleAway});
    Sequence(Showing()).Wait(4 * frame).Append(Tween::MoveY(title, _y_Title, 4 * frame).With(Ease::OutCubic)).Wait(titleStays * frame)
        .Append(Tween::MoveY(title, _y_Title + titleAway, 4 * frame).With(Ease::OutCubic));
    ground.SetLocalScale(1.1f);
    ground.Need<CanvasGroup>().alpha = 0;
    Sequence(Showing()).Append(Tween::Scale(ground, 1, 5 * frame).With(Ease::InCubic)).Join(Tween::Alpha(ground.Need<CanvasGroup>(), 1, 5 * frame)).Wait(4 * frame)
        .OnComplete([this, &first] { SetOnShowScene(&first); });
}

// A step with background 0 keeps the one before it, and 1 is used if there was none yet. Steps
// with 3, 0, 5 show 3, 3, 5. This is why oldBGId is reset for each event.
void HotelEventMenu::SetBGImage(const HotelEventProcessRef& process) {
    if (process.data.backgroundID) oldBGId = process.data.backgroundID;
    if (!oldBGId) oldBGId = 1;
    auto& ground = Need<FitImage>("Stage/Background");
    ground.SetImage(ResManager::GetSprite(ResType::HotelEventBG, oldBGId));
    ground.GetImage()->color = process.data.night ? NightMask : Color();
    auto& shade = Need<Image>("Stage/Background/Raw");
    shade.color = process.data.night ? RawColor_Night : RawColor_Day;
    shade.Object().SetActive(process.type != HotelEventProcessType::End && process.type != HotelEventProcessType::Fail);
}

// Jumps are never shown: each is replaced by the target of its option 1 until another type turns
// up. Null is allowed and ends the event with a message.
void HotelEventMenu::SetOnShowScene(const HotelEventProcessRef* process) {
    const bool jumps = process && process->type == HotelEventProcessType::Jump;
    for (int i = 0; i < mostJumps && process && process->type == HotelEventProcessType::Jump; ++i) process = _eventData->GetSelectProcess(*process, 1);
    // No scene is found if the chain of steps ends here or if a jump is still left after 20 of
    // them. A choice without options is turned away too, since there would be no button to leave
    // it by.
    const char* scene = process ? SceneOf(process->type) : nullptr;
    if (!scene || (process->type == HotelEventProcessType::Select && process->data.optionList.empty())) return BreakOff("故事讲到这里就断了，改天再听吧~");
    // From Talk to Talk the scene goes on with its figures in place; from Talk through a Jump to
    // Talk it starts afresh, as does a change of type.
    const bool isEnter = jumps || !_onShpwProcess || _onShpwProcess->type != process->type;
    if (_onShowScene && isEnter) _onShowScene->DoHide();
    // Both are set before UpdateScene, because OnEndScene and OnClickSkip start from the current
    // step.
    _onShpwProcess = process;
    _onShowScene = &Need<HotelEventScene_Base>("Stage/" + std::string(scene));
    SetBGImage(*process);
    Need("Stage/Skip").SetActive(_eventData->CanSkip(*process));
    _onShowScene->UpdateScene(*process, isEnter);
}

// `select` counts only for a choice. If there is no following step, the null goes to
// SetOnShowScene, which breaks off.
void HotelEventMenu::OnEndScene(int select) {
    if (!_onShpwProcess) return;
    switch (_onShpwProcess->type) {
        case HotelEventProcessType::Talk: return SetOnShowScene(_eventData->GetNextProcess(*_onShpwProcess));
        case HotelEventProcessType::Select: return SetOnShowScene(_eventData->GetSelectProcess(*_onShpwProcess, select));
        default: DoExit();
    }
}
void HotelEventMenu::OnClickSkip() {
    // Goes straight to the next step that must not be skipped; without one the tap changes
    // nothing.
    const HotelEventProcessRef* target = _onShpwProcess ? _eventData->GetNextUnSkipProcess(*_onShpwProcess) : nullptr;
    if (target) SetOnShowScene(target);
}

// --- what the scenes share ---

HotelEventSpeaker::HotelEventSpeaker(const std::string& role) : name("!!!") {
    const std::vector<std::string> parts = MyStringUtil::Split(role, '_');
    const int id = parts.size() > 1 ? std::atoi(parts[1].c_str()) : 0;
    if (parts[0] == "aside") {
        name = "旁白";
    } else if (parts[0] == "NPC") {
        name = parts.size() > 2 ? parts[2] : "???";
        spineName = "NPC_" + std::to_string(id);
    } else if (parts[0] == "CatUn" || parts[0] == "Cat") {
        const auto& cats = Table<CatsInfoLoader>();
        // "CatUn_12" shows the same figure as "Cat_12" but hides its name. The table is asked
        // first whether it has the cat, as the name is read through the pointer.
        name = parts[0] == "CatUn" ? "？？？" : cats.CheckCatBaseInfo(id) ? cats.GetBaseInfo(id)->name : "前辈";
        spineName = "Cat_" + std::to_string(id);
    }
}

void HotelEventScene_Base::UpdateScene(const HotelEventProcessRef& process, bool isEnter) {
    SetActive(true);
    OnUpdateScene(process, isEnter);
}
std::string HotelEventScene_Base::TextOf(const HotelEventProcessRef& process) {
    return CommonUtils::TurnSayContent(CommonUtils::TurnContent(Table<HotelEventLoader>().GetLang(process.Key()), 0));
}

// `spineName` must not be empty; the callers check it. "Cat_12" loads the skeleton of cat 12,
// while "NPC_3" takes the skeleton that all NPCs share and differs by its skin "C3".
void HotelEventScene_Base::ShowRole(SkeletonGraphic& graphic, const std::string& spineName, bool mirrored, const std::string& loopAnim, const std::string& oneShotAnim) {
    const std::string id = spineName.substr(spineName.find('_') + 1);
    const bool isCat = spineName.starts_with("Cat");
    graphic.skeleton = isCat ? ResManager::GetSpines(SpineResType::CatSpine, std::atoi(id.c_str())) : ResManager::GetSpines(SpineResType::NPC, 0);
    graphic.startFlip = mirrored;
    if (isCat) SpineUtils::SetInitialSkinNameByFlip(graphic, std::atoi(id.c_str()));
    else graphic.startSkin = "C" + id;
    // Skeleton, flip and skin are set before the rebuild, the animations after it.
    graphic.Rebuild();
    graphic.color = Color();
    // The one-shot plays first with the loop queued behind it; without a one-shot the loop starts
    // at once.
    if (!oneShotAnim.empty()) graphic.Play(0, oneShotAnim, false);
    if (oneShotAnim.empty()) graphic.Play(0, loopAnim, true);
    else graphic.Queue(0, loopAnim, true);
}

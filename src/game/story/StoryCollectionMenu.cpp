/*
 * Lists the story's sections and the parts of the chosen one, and replays a part when its card is
 * tapped. The shared state is selected_: a tap on a section changes it, redraws the section cards
 * and rebuilds the part list through SetPlace. A tap on an open part hands its storyId to
 * NewStoryManager, and the backdrop then stays up until StoryEnd comes or the menu resumes.
 */
#include "game/story/StoryCollectionMenu.h"

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/ResType.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Text.h"
#include "game/story/NewStoryManager.h"
#include "game/story/PlayerStoryData.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *sections = "BG/Sections", *parts = "BG/Parts", *backdrop = "StoryBG";
}  // namespace

// selected_ must be a valid index, which is why DoOnEntering leaves on an empty table before this
// is called.
const SectionRef_StoryLines& StoryCollectionMenu::Section() const { return Table<StoryLinesLoader>().Sections().at(selected_); }

void StoryCollectionMenu::DoOnEntering(const Args&) {
    if (Table<StoryLinesLoader>().Sections().empty()) return DoExit();
    selected_ = 0;
    Need(backdrop).SetActive(false);
    Need<Text>("BG/Percent/Text").SetText("已收集 " + std::to_string(static_cast<int>(Table<StoryLinesLoader>().GetStoryCollectPercent())) + "%");
    Need<LoopScroll>(sections).Show(static_cast<int>(Table<StoryLinesLoader>().Sections().size()), Showing(), [this](GameObject& card, int i) { ShowSection(card, i); });
    SetPlace();
    QEventSystem::GetInstance().Register(ClientMessageConst::StoryEnd, Showing(), [this](int, const Json&) { Need(backdrop).SetActive(false); });
}
void StoryCollectionMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    Need(backdrop).SetActive(false);
}

void StoryCollectionMenu::ShowSection(GameObject& card, int index) {
    const SectionRef_StoryLines& section = Table<StoryLinesLoader>().Sections().at(index);
    card.Need("On").SetActive(index == selected_);
    card.Need<Text>("Title").SetText(section.title);
    CommonUtils::SetSprite(card.Need("Place"), ResType::Story, "Story_" + section.resId);
    card.Need<Button>().OnClick(UseOf(card), [this, index] {
        // selected_ changes first, because ShowSection compares with it to light the card and
        // SetPlace reads the section through it.
        selected_ = index;
        Need<LoopScroll>(sections).RefreshCells();
        SetPlace();
    });
}

void StoryCollectionMenu::SetPlace() {
    Need<Text>("BG/PartTitle").SetText(Section().title);
    for (const char* picture : {"BG/Place", backdrop}) CommonUtils::SetSprite(Need(picture), ResType::Story, "Story_" + Section().resId);
    // Finishes an opening still under way: its tweens hold cards that Show may hand out again, and
    // two sequences would then pull at one card.
    opening_.Complete();
    auto& list = Need<LoopScroll>(parts);
    list.Show(static_cast<int>(Section().part.size()), Showing(), [this](GameObject& card, int i) { ShowPart(card, Section().part.at(i)); });
    opening_ = Sequence(Showing());                // one card after the other
    for (int i = 0; i < list.ShownEnd(); ++i) {
        GameObject* card = list.CellAt(i);
        if (!card) continue;
        card->SetLocalScale({0, 1});
        // Card 0 starts at once, card 3 after 0.3 s. Each takes 0.2 s, so neighbours overlap.
        // OutBack swings a little past full width before it settles at 1.
        opening_.Insert(0.1f * static_cast<float>(i), Tween::ScaleX(*card, 1, 0.2f).With(Ease::OutBack));
    }
}

void StoryCollectionMenu::ShowPart(GameObject& card, const PartRef_StoryLines& part) {
    const bool isOpen = StoryLinesLoader::IsOpen(part);
    card.Need<Text>("Title").SetText(part.title);
    // Both states are written, since the card may have shown another part before. A locked one is
    // dimmed but still takes taps, which OnClickPart answers with a hint.
    card.GetOrAdd<CanvasGroup>().alpha = isOpen ? 1 : 0.5f;
    card.Need("Lock").SetActive(!isOpen);
    card.Need("New").SetActive(Data<PlayerStoryData>().IsItemNewGet(part.storyId));
    card.Need<Button>().OnClick(UseOf(card), [this, &card, &part] { OnClickPart(card, part); });
}

// A replay shows everything, and gives nothing.
void StoryCollectionMenu::OnClickPart(GameObject& card, const PartRef_StoryLines& part) {
    if (!StoryLinesLoader::IsOpen(part)) return SceneManager::ShowCommonLineTip("外出探险解锁更多剧情吧！");
    Data<PlayerStoryData>().ClearNewTag(part.storyId);
    card.Need("New").SetActive(false);
    // If the story doesn't start, the backdrop must stay down, as it waits for a StoryEnd to be
    // hidden again.
    if (!Manager<NewStoryManager>().InitStory(part.storyId, NewStoryManager::Kind::Main, true)) return;
    Need(backdrop).SetActive(true);
    SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
}

/*
 * Builds and drives the scrolling road of levels for the chosen page, with cats in three seats
 * that walk while it moves. DoRefreshPage asks the menu for the page, makes its road once, keeps
 * it for later visits and then lets each level cell refresh itself. A tap on an open cell goes
 * back to the menu through DoSelectLevel. OnFrame compares the scroll progress with oldH to shift
 * the scenery and pick the cats' animation. InitData has to come first, since a refresh reads
 * menu_, and isGoing keeps OnFrame away from the success animation until the next refresh.
 */
#include "game/collect/map/MinesLevelRollMenu.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/map/MinesLevelMenu.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "lib/Log.h"
#include "ui/animation/SpineUtils.h"

namespace {
// The heights repeat every four levels and wayWidth spans the same four cells, 760 units, so the
// two have to change together.
constexpr float heights[] = {0, 42, 8, -34}, cellWidth = 190, side = 250, groundWidth = 1024, wayWidth = 4 * cellWidth;  // the road goes up and down
constexpr int seats = 3;
const Color mainColour = Color::Hex(0x2682b5), challengeColour = Color::Hex(0xb75b0a);
Color ColourOf(CollectType type) { return type == CollectType::Main ? mainColour : challengeColour; }
}  // namespace

// --- a level ---

void MinesPageLevelItem::InitData(MinesLevelMenu& menu, const BaseCollectSetting& setting, const BaseCollectLevelData& level, int index) {
    // Both are kept as pointers, so the menu and the level tables have to outlive the cell.
    menu_ = &menu;
    level_ = &level;
    Need("Place").SetAnchoredPosition({0, heights[index % 4]});
    Need<Image>("Place/Scenery").SetSprite(ResManager::GetSprite(ResType::MiniGame_Level, level.resourceId));
    Need<Text>("Place/Level").SetText(std::to_string(level.pageID) + "-" + std::to_string(level.levelID));
    Need<Text>("Place/Level").color = ColourOf(setting.collectType);
    Need<Button>("Place/Btn").OnClick(this, [this] { ClickBtn(); });
    Need<Button>("Place/UnLockTip_1").OnClick(this, [this] {
        const BaseLevelDataUnlock* rule = MinesLevelMenu::Progress().GetLockRule(level_->collectGameLevel);
        // A Cat rule is told as a line of text in any case, a Fame rule only while no task is
        // current; otherwise the tap opens the task menu, if there is one.
        const bool hasTask = Data<NewPlayerTaskPlayerData>().GetCurrentExcelData() != nullptr;  // that could be shown
        if (rule && (rule->Kind() == BaseDataUnlockReqEnum::Cat || (rule->Kind() == BaseDataUnlockReqEnum::Fame && !hasTask))) return SceneManager::ShowCommonLineTip(rule->GetString());
        if (SceneManager::HasMenu("NewPlayerTaskDescribeMenu")) SceneManager::GetInstance().PushUIPanel("NewPlayerTaskDescribeMenu");
    });
    DrawLine(setting, index);
    SetSelected(false);
}

void MinesPageLevelItem::DrawLine(const BaseCollectSetting& setting, int index) {
    GameObject& line = Need("Place/Line");
    line.SetActive(index + 1 < setting.GetCollectLevelNum());
    const float rise = heights[(index + 1) % 4] - heights[index % 4];
    line.SetSizeDelta({std::hypot(cellWidth, rise), line.SizeDelta().y});
    line.SetRotation(std::atan2(rise, cellWidth) * 180 / 3.14159265f);
    const bool isPassed = CollectGameLoader::CheckLevelPass(level_->collectGameLevel);
    line.Need<Image>().SetSprite(ResManager::GetSprite(ResType::MinesLevel, isPassed ? "Line_2" : "Line_1"));
}

// A gate says what it waits for, instead of its star.
void MinesPageLevelItem::SetStarNode() {
    const CollectGamePlayerData& progress = MinesLevelMenu::Progress();
    const CollectGameLevel& level = level_->collectGameLevel;
    const bool isOpen = progress.CheckLevelUnlock(level);
    // A rule is shown only if CheckCollectLevelUnlock holds and the level is still closed. Other
    // closed levels keep their star node and show the lock on their point.
    const BaseLevelDataUnlock* rule = !isOpen && progress.CheckCollectLevelUnlock(level) ? progress.GetLockRule(level) : nullptr;
    Need("Place/Star").SetActive(!rule);
    Need("Place/Star/Star_2").SetActive(CollectGameLoader::CheckLevelPass(level));
    Need("Place/UnLockTip_1").SetActive(rule != nullptr);
    if (rule) Need<Text>("Place/UnLockTip_1/Word").SetText(rule->GetString());
}
// Refreshes the whole cell and not just the marker, so progress made since the last call shows up
// here too.
void MinesPageLevelItem::SetSelected(bool isSelected) {
    SetStarNode();
    SetRwdCatSpine(level_->GetDropCatID());
    GameObject& point = Need("Place/Point");
    // A pulse still running from ClickBtn would go on overwriting the scale set below.
    Tweens::Kill(point);
    point.SetLocalScale(isSelected ? 1.2f : 1);
    const bool isOpen = MinesLevelMenu::Progress().CheckLevelUnlock(level_->collectGameLevel);
    point.Need<Image>().SetSprite(ResManager::GetSprite(ResType::MinesLevel, isSelected ? "Line_PositionIcon" : isOpen ? "Line_PositionPoint" : "SectionBarIcon_Lock"));
}

void MinesPageLevelItem::ClickBtn() {
    if (!MinesLevelMenu::Progress().CheckLevelUnlock(level_->collectGameLevel)) return;
    // The choice goes before the pulse, because SetSelected kills the tweens of the point and
    // would cut it short.
    menu_->DoSelectLevel(level_->levelID, false);
    const auto pulse = [](GameObject& node, float first, float last) {
        Tweens::Kill(node);
        node.SetLocalScale(1);
        Sequence(&node).Append(Tween::Scale(node, first, 0.2f)).Append(Tween::Scale(node, 0.8f, 0.1f)).Append(Tween::Scale(node, 1.2f, 0.1f)).Append(Tween::Scale(node, 0.9f, 0.1f)).Append(Tween::Scale(node, last, 0.1f));
    };
    // Each pulse takes 0.6 seconds and has to end at the resting scale: 1.2 for a selected point,
    // as in SetSelected, and 1 for the star.
    pulse(Need("Place/Point"), 1.3f, 1.2f);
    pulse(Need("Place/Star"), 1.5f, 1);
}

// Whom one can meet there: a shadow that rests, until all its clues are found.
void MinesPageLevelItem::SetRwdCatSpine(int cat) {
    GameObject& node = Need("Place/RwdCatSpine");
    node.SetActive(cat > 0);
    if (cat <= 0) return;
    const bool isMine = MinesLevelMenu::Tables().CheckGetCat(level_->collectGameLevel) == 1;
    // The figure is set up again only when the cat changes between found and not found, so
    // repeated refreshes don't restart its animation.
    if (std::exchange(shownAsMine_, isMine) == isMine) return;
    auto& figure = node.Need<SkeletonGraphic>();
    CommonUtils::SetCatSpine(figure, cat, false);
    figure.Play(0, isMine ? "Idle_1" : "Rest_1", true);
    CommonUtils::SetUnknownCat(figure, Color::Hex(0xc4a78c), isMine ? 0 : 1);
    node.Need<Button>().interactable = !isMine;
    node.Need<Button>().OnClick(this, [level = level_] { SceneManager::ShowCommonLineTip("在" + std::to_string(level->pageID) + "-" + std::to_string(level->levelID) + "关中收集线索获得"); });
}

// --- the road ---

ScrollView& MinesLevelRollMenu::Road() const { return Need<ScrollView>("BG_2MoveView"); }

void MinesLevelRollMenu::InitData(MinesLevelMenu& menu, std::function<void()> onTap) {
    menu_ = &menu;
    Road().content->Need<Button>("Touch").OnClick(this, std::move(onTap));
}

void MinesLevelRollMenu::DoRefreshPage(bool isJump) {
    const BaseCollectSetting& setting = *menu_->PageSetting();
    const PageKey page{setting.collectType, setting.pageID};
    // Gives the cats back to OnFrame after DoCatSuccessAni.
    isGoing = false;
    if (page != shown_) {
        if (const auto old = pages_.find(shown_); old != pages_.end()) old->second->SetActive(false);
        shown_ = page;
        auto& node = pages_[page];
        if (!node) node = &MakePage(setting);
        node->SetActive(true);
        // A short road is widened to the view, so the content is never narrower than what is seen.
        Road().content->SetSizeDelta({std::max(node->SizeDelta().x, Object().Size().x), 0});
        if (scene_) scene_->Destroy();
        scene_ = Templates::Instantiate("Mines/Scene_" + std::to_string(setting.resID), &Need("Scene"));
    }
    // Has to follow the resizing above, as the jump is worked out from the content's width.
    if (isJump) DoJumpLevel(menu_->nowSelectCollectGameLevel.collectLevel);
    for (MinesPageLevelItem* level : pages_[page]->GetInChildren<MinesPageLevelItem>()) level->SetSelected(level->Object().name == std::to_string(menu_->nowSelectCollectGameLevel.collectLevel));
}

GameObject& MinesLevelRollMenu::MakePage(const BaseCollectSetting& setting) {
    GameObject& page = *Templates::Instantiate("Mines/Road", Road().content.Get());
    const float width = cellWidth * static_cast<float>(setting.GetCollectLevelNum()) + 2 * side - Object().PastNotch(true);  // the last one comes out from behind the card
    page.SetSizeDelta({width, 0});
    const auto lay = [&](const char* piece, const char* picture, float from, float step, float y) {
        for (float x = from; x < std::max(width, Object().Size().x); x += step) {
            GameObject& part = *Templates::Instantiate(piece, &page.Need("Grounds"));
            part.SetAnchoredPosition({x, y});
            part.Need<Image>().SetSprite(ResManager::GetSprite(ResType::MinesLevel, "map_" + std::to_string(setting.resID) + picture));
        }
    };
    lay("Mines/Ground", "_floor", 0, groundWidth, 0);
    // Starts at 250 + 95 - 760 = -415, so that the second piece begins at 345, the centre of the
    // first level, and the first one fills the space to its left.
    lay("Mines/Way", "_way", side + cellWidth / 2 - wayWidth, wayWidth, 240);
    int index = 0;
    for (const auto& [number, level] : setting.levelBaseDataDic) {
        GameObject& cell = *Templates::Instantiate("Mines/Level", &page.Need("LevelList"));
        // DoRefreshPage finds the selected cell by this name.
        cell.name = std::to_string(number);
        cell.SetAnchoredPosition({side + cellWidth * (static_cast<float>(index) + 0.5f), cell.AnchoredPosition().y});
        cell.Need<MinesPageLevelItem>().InitData(*menu_, setting, level, index++);
    }
    return page;
}

// Centres the level, counting on IDs that run from 1 without gaps. With a view of 1200 and a
// content of 2400, level 8 lies at 1675, so the progress is (1675 - 600) / 1200, about 0.9. Level
// 1 would be negative and is clamped to 0.
void MinesLevelRollMenu::DoJumpLevel(int levelID) {
    const float view = Object().Size().x, room = Road().content->Size().x - view, at = side + cellWidth * (static_cast<float>(levelID) - 0.5f) - view / 2;
    Road().SetProgress(room > 0 ? std::clamp(at / room, 0.0f, 1.0f) : 0);
    // Without this, OnFrame would take the jump for scrolling and make the cats walk.
    oldH = Road().Progress();
}

void MinesLevelRollMenu::OnResize() {
    if (scene_) DoJumpLevel(menu_->nowSelectCollectGameLevel.collectLevel);
}

void MinesLevelRollMenu::OnFrame() {
    if (isGoing || !scene_) return;
    constexpr float still = 0.0002f, untilFlourish = 5;
    const float at = Road().Progress();
    // A layer 1600 wide in a view of 1200 shifts by 400 at most, and one no wider than the view
    // stays put.
    for (GameObject* layer : scene_->Need("Layers").Children())  // the farther, the slower
        layer->SetAnchoredPosition({-at * std::max(0.0f, layer->Size().x - Object().Size().x), layer->AnchoredPosition().y});
    // Measured in progress per frame: with 1200 units of room, 0.0002 is a quarter of a unit.
    // Animations change only when this flips, so a walk isn't restarted on every frame.
    const bool moves = std::abs(at - oldH) > still;
    if (moves && !moveing) {
        ChangeCatFace(at < oldH ? -1 : 1);
        UpdateCatSpineAni("Walk");
    } else if (!moves && moveing) {
        UpdateCatSpineAni("Idle_1");
    }
    rest_ = moves ? 0 : rest_ + Time::Delta();
    if (rest_ > untilFlourish) {
        rest_ = 0;
        for (int i = 0; i < seats; ++i) {
            auto& cat = Need<SkeletonGraphic>("CatSpine_" + std::to_string(i));
            if (!cat.Object().ActiveSelf()) continue;
            cat.Play(0, "Idle_2", false);
            cat.Queue(0, "Idle_1", true);
        }
    }
    moveing = moves;
    oldH = at;
}

void MinesLevelRollMenu::UpdateCatSpine() {
    const auto& cats = MinesLevelMenu::Progress().levelCatConfigList;
    for (std::size_t i = 0; i < seats; ++i) {
        auto& figure = Need<SkeletonGraphic>("CatSpine_" + std::to_string(i));
        // A 0 in the list, like a list that is too short, leaves the seat empty and hidden.
        const int cat = i < cats.size() ? cats[i] : 0;
        figure.Object().SetActive(cat != 0);
        if (cat != 0) CommonUtils::SetCatSpine(figure, cat, true);
    }
    ChangeCatFace(1);
    UpdateCatSpineAni("Idle_1");
}
void MinesLevelRollMenu::ChangeCatFace(int state) {
    constexpr float baseCatSize = 0.7f;
    const auto& cats = MinesLevelMenu::Progress().levelCatConfigList;
    // The last one in the order is drawn on top: seat 1 when facing right, seat 2 when mirrored.
    const auto order = state > 0 ? std::array<std::size_t, seats>{2, 0, 1} : std::array<std::size_t, seats>{1, 0, 2};
    for (const std::size_t i : order) {              // each head covers the tail before it
        auto& figure = Need<SkeletonGraphic>("CatSpine_" + std::to_string(i));
        figure.Object().SetAsLastSibling();
        figure.Object().SetLocalScale({baseCatSize * static_cast<float>(state), baseCatSize});
        if (i >= cats.size() || !CatsInfoLoader::IsRedBean(cats[i])) continue;
        SpineUtils::SetInitialSkinNameByScale(figure, cats[i]);  // its other side has another face
        figure.Rebuild();
        Data<PlayerCatsData>().CatDress(figure, cats[i]);
    }
}
void MinesLevelRollMenu::UpdateCatSpineAni(const std::string& animation) {
    for (int i = 0; i < seats; ++i)
        if (GameObject& cat = Need("CatSpine_" + std::to_string(i)); cat.ActiveSelf()) cat.Need<SkeletonGraphic>().Play(0, animation, true);
}
void MinesLevelRollMenu::DoCatSuccessAni() {
    // Stops OnFrame from replacing the looping animation with a walk or a rest.
    isGoing = true;
    UpdateCatSpineAni("Success");
}

/*
 * Runs the farm's screen, along with the opening, closing and row filling that its panels share.
 * InitData wires buttons, areas and panels once; DoOnEntering brings everything into its starting
 * state before the bars slide in. What the areas show comes from FarmPlayerData by way of
 * RefreshFarmArea, which also notes the number of finished orders; Follow compares that number and
 * the levels on show with the data at an interval and refreshes when they differ. Callbacks of
 * panels and requests hold a value from Work() for as long as they exist themselves.
 */
#include "game/farm/FarmMenuVer2.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/building/DayNightCycleManager.h"
#include "game/farm/FarmAreaItem.h"
#include "game/farm/FarmCampPanel.h"
#include "game/farm/FarmOrderPanel.h"
#include "game/farm/FarmPlayerData.h"
#include "game/farm/FarmResultPanel.h"
#include "game/farm/FarmSelectCatPanel.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

using namespace FmodSoundPathConst;

namespace {
// The bars start 160 outside their places, one to the left and one above, and slide in together.
constexpr float barSeconds = 0.25f, hidden = 160;
}  // namespace

void FarmMenuVer2::InitData() {
    GOExtentionUtil::AddMusicOnGO(Object(), {fmodEvent_enterLevel3, fmodEvent_kitchen_button_getRewards, fmodEvent_smoke, fmodEvent_common_getRewards,
                                             fmodEvent_gp_putItem});
    OnTap("LeftBar/Buttons/Btn_QuickFinish", [this] { FinishAll(); });
    OnTap("Btn_GoKitchen", [] { SceneManager::GetInstance().PushUIPanel("KitchenMenu"); });
    QEventSystem::GetInstance().Register(ClientMessageConst::DayNightStateChanged, this, [this](int, const Json&) { ShowLight(); });
    for (const FarmAreaType area : farmAreas) Area(area).Init(*this);
    for (GameObject* panel : Need("Panels").Children()) panel->Need<FarmPanel>().Init();
}

void FarmMenuVer2::DoOnEntering(const Args&) {
    FmodSoundManager::GetInstance().ChangeBgmEvent(fmodEvent_miniGame);
    for (GameObject* panel : Need("Panels").Children()) panel->SetActive(false);
    Get<FarmSelectCatPanel>().Forget();
    Data<FarmPlayerData>().UnlockAreas();
    RefreshFarmArea();
    Need("LeftBar/Buttons").SetAnchoredPosition({-hidden, 0});
    Need("UpBar/States").SetAnchoredPosition({0, hidden});
    Sequence(Showing()).Append(Tween::MoveX(Need("LeftBar/Buttons"), 0, barSeconds)).Join(Tween::MoveY(Need("UpBar/States"), 0, barSeconds));
    TimeUtils::GetInstance().AddInterval(Showing(), [this](int) { Follow(); }, {.time = 1});
}
void FarmMenuVer2::DoOnResuming() {
    UIBase::DoOnResuming();
    FmodSoundManager::GetInstance().ChangeBgmEvent(fmodEvent_miniGame);
}

void FarmMenuVer2::DoOnNewData() {
    RefreshFarmArea();
    if (Get<FarmOrderPanel>().IsOpen()) Get<FarmOrderPanel>().RefreshOrderItems();
}

FarmAreaItem& FarmMenuVer2::Area(FarmAreaType area) const {  // what is further back comes first
    for (FarmAreaItem* item : Need("FarmArea").GetInChildren<FarmAreaItem>())
        if (item->area == area) return *item;
    throw std::runtime_error("the farm lacks an area");
}

void FarmMenuVer2::OpenArea(FarmAreaType area) {
    // Set before either panel shows: the camp's Show gets no area, and FarmLvUpPanel takes its
    // subject from here.
    nowOrderType = area;
    if (area == FarmAreaType::Camp) Get<FarmCampPanel>().Show();
    else Get<FarmOrderPanel>().Show(area);
}

void FarmMenuVer2::RefreshFarmArea() {
    finished = Data<FarmPlayerData>().GetFinishedOrders().size();
    for (const FarmAreaType area : farmAreas) Area(area).Refresh();
    // Comes after the areas' Refresh, as the lamps go by ShownLevel.
    ShowLight();
}
// After dark lamps and fires are seen. Each is named like its area, and burns from the level in its tag on.
void FarmMenuVer2::ShowLight() {
    const DayNight time = DayNightCycleManager::NowDayNightState();
    const bool night = time == DayNight::Night, dusk = time == DayNight::Twilight;
    for (Graphic* graphic : Need("Land").GetInChildren<Graphic>()) graphic->color = night ? Color::Hex(0x8a86cc) : dusk ? Color::Hex(0xffd4e0) : Color();
    for (const FarmAreaType area : farmAreas) Area(area).SetShade(night ? Color::Hex(0xaea6e0) : dusk ? Color::Hex(0xffe2e6) : Color());
    for (const char* sight : {"Night", "Lights"}) Need(sight).SetActive(night);
    // A light tagged 3 stays off at a shown level of 2 and burns from 3 on; a tag without a number
    // reads as 0. This is set by day too, when the parent hides them all.
    for (GameObject* light : Need("Lights").Children())
        light->SetActive(Need("FarmArea").Need<FarmAreaItem>(light->name).ShownLevel() >= std::atoi(light->tag.c_str()));
}
// Orders get done by themselves, and the server may have refused to open an area.
void FarmMenuVer2::Follow() {
    // Unequal rather than less, so a level shown ahead of the data is taken back as well.
    const auto changed = [this](FarmAreaType area) { return Area(area).ShownLevel() != Data<FarmPlayerData>().GetLevel(area); };
    if (Data<FarmPlayerData>().GetFinishedOrders().size() != finished || std::any_of(std::begin(farmAreas), std::end(farmAreas), changed)) RefreshFarmArea();
}
void FarmMenuVer2::ShowGrowth(FarmAreaType area) {
    // Gathered before the refresh, because afterwards the levels shown match the data and the
    // comparison would find nothing. The given area is in without a comparison, so it is animated
    // even if Follow has already refreshed it.
    std::vector<FarmAreaItem*> grown{&Area(area)};
    for (const FarmAreaType other : farmAreas)
        if (other != area && Area(other).ShownLevel() < Data<FarmPlayerData>().GetLevel(other)) grown.push_back(&Area(other));
    RefreshFarmArea();
    for (FarmAreaItem* item : grown) item->DoLvUpAnim();
}

void FarmMenuVer2::FinishAll() {
    if (!Data<FarmPlayerData>().ContainFinishedOrder()) return SceneManager::ShowCommonLineTip("目前没有已完成的订单哦");
    Data<FarmPlayerData>().ReqOrderFinishAll(Showing(), [this, work = Work()](const Json& reply) {
        Get<FarmSelectCatPanel>().Forget();
        // 100 is the progress, since whole orders are handed out here.
        Get<FarmResultPanel>().Show(reply, 100, {Showing(), [this] { RefreshFarmArea(); }});
    }, [work = Work()](const Json& reply) { FarmOrderPanel::SayWhyNoFinish(reply); });
}

// --- panels ---

void FarmPanel::Open(CommonAnimation::Done shown) {
    SetActive(true);
    Object().SetAsLastSibling();
    CommonAnimation::ShowPanel(Need("Content"), {Menu().Showing(), [work = Menu().Work(), shown = std::move(shown)] { shown(); }});
}
void FarmPanel::Close(CommonAnimation::Done hidden) {
    CommonAnimation::HidePanel(Need("Content"), {Menu().Showing(), [this, work = Menu().Work(), hidden = std::move(hidden)] {
        // Off before the callback runs: if that opens this panel again, the other order would
        // switch it off right away. Until then IsOpen stays true, also during the animation.
        SetActive(false);
        hidden();
    }});
}
void FarmPanel::OnTap(std::string_view button, std::function<void()> action) { Menu().OnTap(Need<Button>(button), std::move(action)); }
void FarmPanel::PlaySound(const std::string& path) const { GOExtentionUtil::PlayOneShotOnGameObject(Menu().Object(), path); }
void FarmPanel::FillRow(const char* path, std::size_t count, const std::function<void(GameObject&, std::size_t)>& fill) const {
    GameObject& content = Need(path).Need("Viewport/Content");
    const std::vector<GameObject*> cells = content.Children();
    // Cells are reused and not removed: with 3 there and a count of 5, two are cloned from the
    // first; with a count of 1, the other two are switched off. fill has to set all that differs
    // between entries, as a reused cell keeps its old content. The template needs at least one
    // cell to clone.
    for (std::size_t i = 0; i < std::max(cells.size(), count); ++i) {
        GameObject& cell = i < cells.size() ? *cells[i] : GameObject::Clone(*cells.front(), &content);
        cell.SetActive(i < count);
        if (i < count) fill(cell, i);
    }
    CommonUtils::SetScrollRow(Need<ScrollView>(path));
}

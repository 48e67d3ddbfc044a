/*
 * Shows the cat house panels one at a time over a shared backdrop. SetPanel builds the panel asked
 * for from its template, gives it this menu and then the arguments, and removes the one before; a
 * diary is parked in diary_ instead while a panel opened from it is on show. Taps beside a panel
 * reach TapBackdrop, which lets the panel decide whether the menu closes. Close fades and hides
 * before the exit, and DoOnExiting drops both pointers and the nodes behind them.
 */
#include "game/cathouse/screen/CatHouseMenu.h"

#include <map>

#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "game/cathouse/screen/NotePanel.h"
#include "lib/Log.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"

using enum CatHouseMenu::Panel;

namespace {
// A kind without an entry here, such as catMgr, makes SetPanel return null, and an opening with it
// exits at once.
const std::map<CatHouseMenu::Panel, const char*> templates = {{expand, "CatHouse/Expand"}, {buffHint, "CatHouse/BuffHint"}, {feedSelect, "CatHouse/FeedSelect"}, {invite, "CatHouse/Invite"}, {kizuna, "CatHouse/Kizuna"},
    {note, "CatHouse/Note"}, {story, "CatHouse/Story"}, {setNickName, "CatHouse/NickName"}, {secret, "CatHouse/Secret"},
    {miniGame_shit, "CatHouse/Litter"}, {trip, "CatHouse/Trip"},
    {trip_equip, "CatHouse/TripEquip"}, {trip_equipStorage, "CatHouse/TripStorage"}, {tripVolumn, "CatHouse/TripVolumn"}, {exitConfirm, "CatHouse/ExitConfirm"},
    {takePhoto, "CatHouse/TakePhoto"}, {album, "CatHouse/Album"}, {dressRoom, "CatHouse/DressRoom"}};
}  // namespace

void CatHousePanel::Ask(const char* title, const std::string& text, std::function<void()> yes) const {
    BaseCommonMSGType box(Menu().Showing(), std::move(yes));
    box.useCatHead = false;
    SceneManager::ShowCommonMSGBox(title, text, box);
}

void CatHouseMenu::InitData() {
    Need<Button>("BgMask").OnClick(this, [this] { TapBackdrop(); });
}
void CatHouseMenu::DoOnEntering(const Args& args) {
    if (!SetPanel(args)) DoExit();
}
void CatHouseMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    if (panel_) panel_->Resume();
}
void CatHouseMenu::DoOnNewData() {
    if (panel_) panel_->Resume();
}
void CatHouseMenu::DoOnExiting() {
    // The parked diary is a child of Content too, so the loop below takes it along with the panel
    // on show.
    panel_ = diary_ = nullptr;
    for (GameObject* panel : Need("Content").Children()) panel->Destroy();
}

CatHousePanel* CatHouseMenu::SetPanel(const Args& args) {
    const Panel kind = Arg<Panel>(args, 0).value_or(expand);
    // Going back to the diary wakes the parked one: it gets Resume and not Open, so what it held
    // is still there. The panel opened from it is destroyed.
    if (kind == note && diary_) {
        panel_->Object().Destroy();
        panel_ = std::exchange(diary_, nullptr);
        panel_->SetActive(true);
        panel_->Resume();
        return panel_;
    }
    // The new node is made before the old panel is touched, so on a failure the panel on show
    // stays as it was.
    const auto name = templates.find(kind);
    GameObject* node = name == templates.end() ? nullptr : Templates::Instantiate(name->second, &Need("Content"));
    if (!node) {
        Log::Warning("the cat house has no panel " + std::to_string(static_cast<int>(kind)));
        return nullptr;
    }
    const bool isFirst = !panel_, isClear = kind == miniGame_shit || kind == takePhoto, isWhite = isFirst && (kind == feedSelect || kind == kizuna);
    // The tint is set only for the first panel and kept by later ones. feedSelect opened first
    // gets white at 0.55; opened after another panel it gets the tint already there, at 0.7.
    if (isFirst) Need<Image>("BgMask").color = isWhite ? Color{1, 1, 1, 0} : Color{0.12f, 0.06f, 0.03f, 0};
    else if ((kind == kizuna || kind == secret) && dynamic_cast<NotePanel*>(panel_)) (diary_ = panel_)->SetActive(false);
    else panel_->Object().Destroy();
    panel_ = &node->Need<CatHousePanel>();
    // Has to come before Open: Menu() dereferences a pointer that is null until now.
    panel_->SetMenu(*this);
    panel_->Open(args);
    FadeBackdrop(isClear ? 0 : isWhite ? 0.55f : 0.7f);
    CommonAnimation::DoShowEx(*node);
    return panel_;
}
void CatHouseMenu::FadeBackdrop(float alpha) const {
    auto& mask = Need<Image>("BgMask");
    // A fade still running would go on pulling the alpha towards its own goal.
    Tweens::Kill(mask.Object());
    Sequence(&mask.Object()).Append(Tween::Alpha(mask, alpha, 0.15f));
}

void CatHouseMenu::TapBackdrop() {
    if (!panel_) return;
    // Kept for comparison only, since LeavesByBackdrop may put another panel in place and destroy
    // this one. Such a step back gets the exit sound too, though the menu stays.
    const CatHousePanel* tapped = panel_;
    const bool leaves = panel_->LeavesByBackdrop();
    if (leaves || panel_ != tapped) FMODSoundPlayer::JustPlayOneShot("event:/Common/tapExit");
    if (leaves) Close();
    else Pointer::Renewed(Need("BgMask"));               // the next tap beside it closes more
}
void CatHouseMenu::Close() {
    if (!panel_) return DoExit();
    FadeBackdrop(0);
    CommonAnimation::DoHideIn(panel_->Object(), {Showing(), [this, work = Work()] { DoExit(); }});
}
void CatHouseMenu::GoCatHouse() {
    enum { catHouse = 2 };                               // of the garden
    DoExit_WithAction([] {
        SceneManager::GetInstance().PopUntilPanel("Garden/GardenMenu", false);
        SceneManager::GetInstance().PushUIPanel("Garden/GardenMenu", {static_cast<int>(catHouse)});
    });
}

/*
 * Shows one page of a tabbed menu at a time and keeps its tab in step. InitData binds the tabs and
 * hides the pages; after that SwitchMode closes the open page before it opens the next, with
 * currentShowType as the record of which one is open.
 */
#include "ui/menus/BaseTagMenu.h"

#include <algorithm>
#include <utility>

#include "engine/Controls.h"
#include "engine/Figure.h"
#include "lib/Log.h"

void BaseBoard::ShowContents(bool show) {
    // With a list, only the listed objects are switched and the page's own object is left alone.
    if (_TfList_Content.empty()) SetActive(show);
    for (const auto& element : _TfList_Content)
        if (element) element->SetActive(show);
}
void BaseBoard::DoShow() {
    // Renewed before DoOnShow, so that what the page starts there belongs to this showing.
    showing_.Renew();
    ShowContents(true);
    DoOnShow();
}
void BaseBoard::DoHideWithoutOn() {
    showing_.End();
    ShowContents(false);
}
void BaseBoard::DoHide() {
    // Runs while the contents are still visible and Showing has not ended.
    DoOnHide();
    DoHideWithoutOn();
}

void BaseTagMenu::Fields(FieldVisitor& field) {
    field("_tagsContent", _tagsContent);
    field("_boardContent", _boardContent);
}

void BaseTagMenu::InitData() {
    const int tags = _tagsContent->ChildCount(), boards = _boardContent->ChildCount();
    for (int i = 0; i < tags; ++i) {
        SetTagOn(i, false, false);
        _tagsContent->Child(i).Need<Button>().OnClick(this, [this, i] { SwitchMode(i); });
    }
    if (tags != boards) Log::Error("Un Match Tags and Boards");
    for (int i = 0; i < std::min(tags, boards); ++i) {
        BaseBoard* board = _boardContent->Child(i).Get<BaseBoard>();
        if (!board) {
            Log::Error("Cant find Script [BaseBoard] on Board ,idx:" + std::to_string(i));
            continue;
        }
        board->InitData();
        // DoOnHide is left out, as the page hasn't been shown by this menu yet.
        board->DoHideWithoutOn();
    }
    currentShowType = -1;
}

void BaseTagMenu::DoOnEntering(int showType) {
    if (showType != -1) SwitchMode(showType);
}
void BaseTagMenu::DoOnExiting() {
    if (currentShowType < 0) return;
    // The index is already -1 when the page hides, so a second exit from there does nothing.
    OnModeHide(std::exchange(currentShowType, -1));
}
void BaseTagMenu::DoOnNewData() {
    if (currentShowType >= 0) OnShowBoard().DoOnNewData();
}
void BaseTagMenu::OnModeShow(int idx) {
    // Set first, so that OnShowBoard gives the new page during its DoOnShow.
    currentShowType = idx;
    SetTagOn(idx, true);
    SetBoardShow(idx);
}
void BaseTagMenu::OnModeHide(int idx) {
    SetTagOn(idx, false);
    SetBoardHide(idx);
}
void BaseTagMenu::SwitchMode(int idx) {
    if (idx == currentShowType) return;
    DoOnExiting();
    OnModeShow(idx);
}
void BaseTagMenu::SetTagActive(int idx, bool enable) {
    if (GameObject* tag = GetTag(idx)) tag->SetActive(enable);
}
void BaseTagMenu::SetTagOn(int idx, bool isOn, bool withAnim) {
    GameObject* tag = GetTag(idx);
    if (!tag) return;
    if (SkeletonGraphic* figure = tag->Get<SkeletonGraphic>()) {
        // Switching on with animation plays "Tap_Start", off without it "Switch_Idle".
        figure->Play(0, std::string(isOn ? "Tap" : "Switch") + (withAnim ? "_Start" : "_Idle"), false);
        return;
    }
    tag->Child(0).SetActive(isOn);
    tag->Child(1).SetActive(!isOn);
}

// Tabs: one page at a time, and a row of buttons above it. Tab i and page i stand at the same place of their parents.
#pragma once
#include <vector>

#include "engine/GameObject.h"

class BaseBoard : public Component {
public:
    void Fields(FieldVisitor& field) override { field("_TfList_Content", _TfList_Content); }
    void SetContents(std::vector<Ref<GameObject>> contents) { _TfList_Content = std::move(contents); }
    void DoShow();
    void DoHide();
    void DoHideWithoutOn();
    virtual void DoOnShow() = 0;
    virtual void DoOnHide() = 0;
    virtual void DoOnNewData() {}                        // as a menu's, while the page is shown
    virtual void ResetInfo() {}
    virtual bool CheckPageComplete() { return false; }  // it has something to collect
    virtual void InitData() {}
    const Life& Showing() const { return showing_; }     // from DoShow to DoHide: what the page asks for, times or listens to

private:
    void ShowContents(bool show);
    Life showing_;
    std::vector<Ref<GameObject>> _TfList_Content;       // empty: the page's own object
};

class BaseTagMenu : public Component {
public:
    void Fields(FieldVisitor& field) override;
    void InitData();
    void DoOnEntering(int showType);                    // -1: none
    void DoOnExiting();
    void DoOnNewData();
    void SwitchMode(int idx);
    void OnModeShow(int idx);                           // one tab and its page, whatever the others show
    void OnModeHide(int idx);
    BaseBoard& OnShowBoard() const { return GetBoard(currentShowType); }
    void SetBoardShow(int idx) { GetBoard(idx).DoShow(); }
    void SetBoardHide(int idx) { GetBoard(idx).DoHide(); }
    int CurrentShowType() const { return currentShowType; }
    BaseBoard& GetBoard(int idx) const { return _boardContent->Child(idx).Need<BaseBoard>(); }
    GameObject* GetTag(int idx) const { return idx >= 0 && idx < _tagsContent->ChildCount() ? &_tagsContent->Child(idx) : nullptr; }
    int TagCount() const { return _boardContent->ChildCount(); }
    void SetTagActive(int idx, bool enable);
    void SetTagOn(int idx, bool isOn, bool withAnim = true);  // child 0 is its look when on, child 1 when off; or it is an animated figure

private:
    Ref<GameObject> _tagsContent, _boardContent;
    int currentShowType = -1;
};

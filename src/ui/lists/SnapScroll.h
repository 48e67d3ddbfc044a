// Scroll views that come to rest on whole pages, with buttons and a label "2/5".
#pragma once
#include "engine/Controls.h"
#include "ui/lists/RowFill.h"

// What both kinds share.
class SnapScroll : public Component {
public:
    Signal<int> OnPageChanged, OnScrollEnd;       // the page, from 0
    float smoothing = 2, sensitivity = 0.5f;      // a slide lasts 1 / smoothing seconds; how far a drag counts on
    void Fields(FieldVisitor& field) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnFrame() override;
    void OnDisable() override;
    bool FollowsDrag(Vec2) const override { return pageCount > 1; }
    // Normal buttons slide by one page, fast ones go to the first and the last at once. Each pair may be given or not.
    void InitSwitchPageButton(bool isFastSwitchMode, Button& prevButton, Button& nextButton);
    int GetCurrentPage() const { return currentPageIndex; }
    bool StopMove() const { return stopMove; }    // no slide is running
    void CheckAllButton();                        // and the label

protected:
    void Begin(bool ishorizontal, int pages, Text* pageIndexText);
    bool Exists(int page) const;                  // warns when not
    virtual void SetPageIndex(int page);
    virtual void SlideTo(int slot);               // of posList
    void EndSlide();                              // wherever it is
    virtual void Jump(int page) = 0;              // at once
    virtual int PageAt(int slot) const = 0;
    virtual int Slot() const = 0;                 // where it rests
    virtual void Land(int slot) = 0;
    virtual float Seconds() const = 0;            // since the last frame
    Ref<ScrollView> rect;
    std::vector<float> posList;                   // where it may rest, from 0 to 1
    int pageCount = 0, currentPageIndex = -1;

private:
    struct PageButtons {
        Ref<Button> prev, next;
    };
    PageButtons normal, fast;
    Ref<Text> pageIndexShows;
    int target = 0;                               // the slot that it slides to
    float startTime = 0, startDrag = 0;
    bool isDrag = false, stopMove = true;
};

// Any number of pages on three page objects, the middle one in view. After each slide the one that came free is filled:
//
//     pages.Show(count, this, [this](GameObject& page, int i) { page.Need<Text>("Title").SetText(titles[i]); }, &label);
//     pages.InitSwitchPageButton(false, prev, next);
//
// Or step by step, where a screen places or empties them itself:
//
//     pages.OnLoadPage.Set(this, [this](int page, int object) { ... });  // page counts from 1; before the first and after the last: empty it
//     pages.Init(true, {&left, &middle, &right}, count, &label);
//     pages.InitSwitchPageButton(false, prev, next);
//     pages.GoAim(0);                            // fills all three
class ScrollPagesUtil : public SnapScroll {
public:
    static constexpr int PagePrefCount = 3;
    Signal<int, int> OnLoadPage;                  // fill page object 0, 1 or 2
    void Show(int pageTotal, const Owner& owner, RowFill::Call fill, Text* pageIndexText = nullptr);  // pages count from 0
    void Init(bool ishorizontal, const std::vector<GameObject*>& panel, int pageTotal, Text* pageIndexText = nullptr);
    void GoPage(int toPage);                      // one slide, however far it is
    void GoTo(int aim);                           // slides by -1, 0 or 1
    void GoAim(int aim) { if (StopMove()) jumpPageTo(aim); }
    void jumpPageTo(int page);
    GameObject& PageObject(int index) const { return *PagesPool.at(index); }

protected:
    void Jump(int page) override { GoAim(page); }
    int PageAt(int slot) const override { return currentPageIndex + slot - 1; }
    int Slot() const override { return 1; }
    void Land(int slot) override;
    float Seconds() const override;

private:
    void Load(int page, int object);
    std::vector<Ref<GameObject>> PagesPool;
    RowFill fill;
    bool incase = false;                          // filling them
};

// A content that holds every page as a child, with a row of dots.
class PagesScrollUtil : public SnapScroll {
public:
    bool middleCenter = false;                    // of three pages the middle one comes first, and the outer ones rest further in
    void Fields(FieldVisitor& field) override;
    void Init(bool ishorizontal, GameObject* pageTipsContent = nullptr, Text* pageIndexText = nullptr);
    void pageTo(int index);                       // at once
    void GoTo(int aim) { pageTo(currentPageIndex + aim); }
    void GoAim(int aim) { pageTo(aim); }
    void GoTo2(int aim);                          // slides

protected:
    void Jump(int page) override { pageTo(page); }
    int PageAt(int slot) const override { return slot; }
    int Slot() const override { return currentPageIndex; }
    void SlideTo(int slot) override;
    void Land(int) override {}
    float Seconds() const override;
    void SetPageIndex(int page) override;

private:
    void LoadPageTips(GameObject* container);
    std::vector<Ref<Toggle>> page2dot;
};

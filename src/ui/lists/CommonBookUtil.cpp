/*
 * Shows one page at a time by switching the children of "Content" on and off.
 */
#include "ui/lists/CommonBookUtil.h"

#include <algorithm>

void CommonBookUtil::InitBook() {
    curPage = 0;
    // From 0, one step on lands on page 1.
    SetPage(1);
    Need<Button>("Next").OnClick(this, [this] { SetPage(1); });
    Need<Button>("Prev").OnClick(this, [this] { SetPage(-1); });
    Need<Button>("Close").OnClick(this, [this] {
        SetActive(false);
        OnClose.Raise();
    });
    SetActive(true);
}
void CommonBookUtil::SetPage(int index) {
    const GameObject& content = Need("Content");
    const int pageCount = content.ChildCount();
    // Stays within the pages, and at 1 when there are none; both arrows are hidden then.
    curPage = std::clamp(curPage + index, 1, std::max(1, pageCount));
    // Pages are found by name, so their order in the tree is free.
    for (GameObject* page : content.Children()) page->SetActive(page->name == std::to_string(curPage));
    Need("Prev").SetActive(curPage > 1);
    Need("Next").SetActive(curPage < pageCount);
}

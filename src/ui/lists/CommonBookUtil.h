// A small book: its child "Content" holds the pages, named "1", "2", …; "Prev", "Next" and "Close" are buttons.
#pragma once
#include "engine/Controls.h"

class CommonBookUtil : public Component {
public:
    Signal<> OnClose;                             // it is hidden by then: a callback may open it again
    void InitBook();                              // opens it at its first page
    void SetPage(int index);                      // so many pages on, or back
    int CurPage() const { return curPage; }       // from 1

private:
    int curPage = 0;
};

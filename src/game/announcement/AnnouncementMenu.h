// The announcements: a button for each, and beside them the page of the one that is chosen. Whose page has been open is read.
#pragma once
#include <vector>

#include "game/announcement/AnnouncementManager.h"
#include "ui/menus/UIBase.h"

class AnnouncementMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override;

private:
    void ShowAll();
    void ShowRow(GameObject& row, std::size_t index);
    void DoSelectPage(std::size_t index);
    std::vector<AnnouncementRef> shown;  // a new list may come meanwhile
    std::size_t selected = 0;
};

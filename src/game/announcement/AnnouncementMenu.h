// The announcements: a button for each, and beside them the page of the one that is chosen. Whose page has been open is read.
#pragma once
#include <map>
#include <string>

#include "game/announcement/AnnouncementManager.h"
#include "ui/menus/UIBase.h"

class AnnouncementMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoSelectPage(const std::string& id);

private:
    void RefreshItem(const std::string& id);
    OrderedMap<std::string, AnnouncementRef> shown;  // a new list may come meanwhile
    std::map<std::string, Ref<GameObject>> allPageItemDic;
    std::string lastSelectAnnouncementID;
};

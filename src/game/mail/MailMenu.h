// The mailbox: the letters on the left, and beside them the one that is open, with its gifts.
#pragma once
#include <string>
#include <vector>

#include "ui/menus/UIBase.h"

struct MailRef;

class MailMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;
    void DoOnNewData() override { Refresh(); }

private:
    void RefrashBaseInfo(bool isChangeSelect);     // other letters; else the player stays at the open one
    void Refresh();                                // the same letters have changed
    void RefreshBtnState();
    void ShowRow(GameObject& row, const std::string& id);
    void OnChangeSelectItem(const std::string& id);
    void ShowLetter(const MailRef* mail);          // null: none
    std::vector<std::string> shown_;               // as they were sorted when the box was opened: rows don't jump while one reads
    std::string selectMailId, openMailId;          // an unread one is chosen before it opens
};

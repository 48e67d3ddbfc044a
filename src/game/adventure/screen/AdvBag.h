// The cats' bag on the way: what lies in it, what this part of the world can give, and a board that presents one find. The run waits
// while any of it is open.
#pragma once
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "lib/Lock.h"

class UIAdvanture;

class AdvBag : public Component {
public:
    void InitData(UIAdvanture& screen);
    void Open();
    void ShowItemInfo(const std::string& itemId, bool isNew, int count);

private:
    struct Entry {                            // of the collection
        std::string id;
        bool isFound = false;
    };
    std::vector<Entry> Collection() const;    // what is found comes first
    void ShowBoxes();
    void ShowPage(int page);
    void Close();
    static void FillIcon(GameObject& cell, const std::string& id);
    UIAdvanture* screen = nullptr;            // this is a part of it
    int page = 0;
    Lock::Hold open, board;
};

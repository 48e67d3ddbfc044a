// The notebook of cats: on one page those who live here, on the other all there are, with the pieces that the player has of them.
#pragma once
#include <string>
#include <vector>

#include "game/cats/CatStates.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIBase.h"
#include "ui/menus/UIFromPath.h"

class CatListBar;

class CatsNoteBookMenu : public UIBase {
public:
    enum class PageMode { CatsNote = 0, CatsManual = 1 };
    void InitData() override;
    // UIFromPath::Indoor and the key of a notice that a cat can come: it comes at once, and the notebook closes again.
    void DoOnEntering(const Args& args) override;

    int GetSortedCat(int idx) const;             // -1: none
    CatState GetCatStatus(int catId) const;
    int SortType() const;
    void GetCatButton(int catId);                // its pieces are whole: it moves in
    void StarUp(int catId);                      // as far as its pieces go

private:
    void SwitchMode(PageMode mode);
    void RefreshListView();                      // from the start
    void ShowCount();                            // of friends, above all cats
    std::vector<int> LoadCats_Node() const;
    std::vector<int> LoadCats_Manual() const;
    void Invite(const std::string& messageKey);
    void AfterUnlockSuccess(int catId);
    void OnClickQuickStarUp();
    LoopScroll& List() const;                    // of the page that is open

    PageMode curMode = PageMode::CatsNote;
    bool isOpenFromIndoor = false;
    CatStates dic_CatStatus;
    std::vector<int> SortedAllCats;
    CatListBar* sorting = nullptr;               // a part of this menu
};

// A card of each page.
class CatCard_Note : public BaseLoopScrollPrefab {
public:
    void LoadPrefabWithIdx(int idx) override;

private:
    void Open(int catId);
};
class CatCard_Manual : public BaseLoopScrollPrefab {
public:
    Color WithPieceCatHead, BrownCatHead;        // laid over the faces of those who aren't here yet: with some pieces, with none
    void Fields(FieldVisitor& field) override;
    void LoadPrefabWithIdx(int idx) override;
};

// How a list of cats is filtered and sorted, and the controls for it: a bar with the rarities, the kind of order and its direction, and
// the panel in which the player picks the kind. The menu has Cats/CatListBar where it likes, and Cats/CatSortPanel as its "SortPanel".
#pragma once
#include <functional>
#include <vector>

#include "engine/GameObject.h"
#include "lib/Signal.h"

// 0 to 4 are the values of CatsInfoLoader.
enum CatSortType { SortByNothing = -1, SortByStamina = 4, SortByRarity = 10, SortByCloseness = 11, SortByStar = 12, SortByInteract = 13 };

class CatListBar : public Component {
public:
    bool allowNone = false;             // a kind that is tapped again is off: the menu has an order of its own
    int RarityFilter_Setting_Default = 0;
    void Fields(FieldVisitor& field) override;
    // Once. `changed` comes whenever the player wants another list.
    void Init(const Owner& owner, std::function<void()> changed);
    void Start(int sortType);           // of an opening. Filter and direction stay as they were
    void ResetFilter();

    bool Passes(int catId) const;       // the filter
    void Sort(std::vector<int>& cats) const;  // by the chosen kind, the highest first; SortByNothing leaves them
    bool IsReverse() const { return isReverse; }  // the list is to be shown from its end
    int SortType() const { return curr_SortType; }

private:
    GameObject& Panel() const;
    void ShowSortPanel();
    void ConfirmSortConfig();
    void SetCustomSortType(int sortType);
    void ShowChoice() const;            // in the panel
    void ShowOrder();                   // on the bar
    Signal<> changed_;
    int curr_RarityFilter = 0, curr_SortType = SortByNothing, customSortType = SortByNothing;
    bool isReverse = false;
};

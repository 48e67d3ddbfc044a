// Everybody who can come: from a theme of the cat lottery, or out of an egg. A tap opens the cat's page, with all the others.
#pragma once
#include <string>
#include <vector>

#include "ui/menus/UIBase.h"

class CatPoolMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override;  // whose cats: an id

protected:
    virtual std::vector<int> CatsOf(const std::string& id) const = 0;

private:
    void LoadBoardInPage(GameObject& page, int index);
    std::vector<int> allPossableCat;
};

class LotPoolBag : public CatPoolMenu {           // of a theme
    std::vector<int> CatsOf(const std::string& activityId) const override;
};
class EggSpawnResultBag : public CatPoolMenu {    // of a kind of egg
    std::vector<int> CatsOf(const std::string& eggId) const override;
};

// What the kitchen has cooked, for a cat of the hall. Who eats was chosen before (IndoorManager::CatToInviteOrFeed); the meal itself is a
// screen of its own.
#pragma once
#include <string>
#include <vector>

#include "ui/menus/UIBase.h"

class FeedMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override;

private:
    void ShowFoods(bool byFlavour);
    void LoadFoodItem(const GameObject& page, std::size_t pageIdx);
    void ShowFood(GameObject& cell, const std::string& itemID);
    void EatIt(const std::string& itemID);
    void Serve(const std::string& itemID);
    void OnFeedFail(int state);
    std::vector<std::string> OwnedFoodList;
};

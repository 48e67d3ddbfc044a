// What the trade looks like in the hall: what is sold and what it brings rises over the counter, coins lie about until they fly to the
// purse, and a bar says how popular the hotel is.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/Tween.h"
#include "game/guests/DropManager.h"

class ShoppingManager;
class UIIndoor;

class IndoorEffects : public Component {
public:
    void Enter(UIIndoor& hall);
    void Exit();
    void OnFrame() override;                      // coins without a view get one

    // Step by step: "Like#8_3", "Cost#45", "BuyMore#8_3", "GetTip#0".
    void PlayBuyEffect(GameObject& parent, std::vector<std::string> script, std::size_t step = 0);
    void ShowNewDrop(const DropPtr& drop, Vec2 from, Vec2 waiter);
    void ShowGain(GameObject& parent, const std::string& gold, std::function<void()> next = nullptr);
    void RefreshInfoBar();
    void ShowTurnover();                           // of the month

private:
    void Pop(GameObject& parent, const std::string& name, float from, float to, const std::function<void(GameObject&)>& fill, std::function<void()> next = nullptr);
    void GetItemAnim(GameObject& parent, const std::string& itemID);
    void Put(const DropPtr& drop, GameObject& view);
    void Collect();
    float Fly(const DropPtr& drop);               // how long it will take
    void ShowVirtureCurrencyAdd(int value);       // it counts as soon as it has landed
    void PlayGoldChangeAnim(int sum);
    Ref<UIIndoor> uiIndoor;
    ShoppingManager* shoppingManager = nullptr;
    std::map<DropPtr, Ref<GameObject>> views_;
    std::int64_t virtureMoney = 0;
};

// The popularity in four levels: a face, a word, and three cells. A change goes step by step; the best one shimmers.
class PopularityAnimator : public Component {
public:
    void Show(int grade);                         // 1 to 10, at once
    void ChangeTo(int grade) { newGrade = GetIndex(grade); }
    void OnFrame() override;
    static int GetIndex(int grade) { return grade <= 2 ? 0 : grade <= 5 ? 1 : grade <= 8 ? 2 : 3; }

private:
    void ShowLevel(int level);
    int shown = 0, newGrade = 0;
    float wait_ = 0;
    int shimmer_ = 0;
};

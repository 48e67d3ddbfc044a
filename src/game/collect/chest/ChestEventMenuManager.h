// Plays the story of a chest: a picture, and its lines one by one.
#pragma once
#include <functional>

#include "engine/GameObject.h"
#include "lib/Lock.h"

struct ChestEventData;

class ChestEventMenuManager : public Component {
public:
    void OnCreate() override;
    void ShowMenu(const ChestEventData& event, std::function<void()> completeCall = nullptr);
    void OnDisable() override { Quiet(); }       // also when the screen goes in the middle of it

private:
    void GoNextConten();
    void HideMenu();
    void Quiet();
    void PopTalk(float after);
    const ChestEventData* chestEventData = nullptr;
    std::function<void()> completeCall;
    std::size_t nowContenIndex = 0;
    bool aning = false;
    Lock::Hold highlight_;
};

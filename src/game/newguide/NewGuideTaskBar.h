// The row of one task of a new player's event: what is to be done, how far it is, what it brings, and a button for what can be done now.
#pragma once
#include "engine/GameObject.h"
#include "game/newguide/NewGuideLoader.h"
#include "lib/Lock.h"

class ScrollView;

class NewGuideTaskBar : public Component {
public:
    void OnCreate() override;
    void Init(const NewGuideTaskId& id);
    // A row for each task of the day, from the top; what can be taken comes first, also after each that was.
    static void Fill(ScrollView& list, int day);

private:
    void SetView();
    void SetRwd(const NewGuideTask& task);
    void SetButton(const NewGuideTask& task);
    void Taken();
    void OnclickGetRwd();
    void OnclickBuy();
    NewGuideTaskId id_;
    Lock busy_;
};

// Its seat in the gallery.
class NewGuideSamples : public Component {
public:
    void OnStart() override;

private:
    void Show(int day);
    int day_ = 1;
};

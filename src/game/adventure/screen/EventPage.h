// A fate card's story: how it begins, three cards to choose from, and how it ends. The run waits until it is closed.
#pragma once
#include "engine/GameObject.h"
#include "engine/Routine.h"
#include "game/adventure/ObsBehave.h"

class UIAdvanture;

class EventPage : public Component {
public:
    void Show(UIAdvanture& screen, EventBehave& event);

private:
    Routine Tell(EventBehave& event);
    Routine ChooseCard();
    void ShowEnding(EventBehave& event);
    Until Tapped();                                    // anywhere
    bool isTapped = false;
    int chosen = -1;                                   // of the three cards
};

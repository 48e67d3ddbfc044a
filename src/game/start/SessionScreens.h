// What the player sees of the session, whichever scene there is: that it waits for an answer, that the connection is lost, why it has
// ended. It outlives the scenes, and asks the session in each new one.
#pragma once
#include <string>

#include "engine/GameObject.h"

class SessionScreens : public Component {
public:
    void OnCreate() override;

private:
    void Show();
    void OfferWayOut();
    std::string wayOutKey;
};

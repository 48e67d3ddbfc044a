// The component that runs the link to the game server, on the object "ClientApp".
#pragma once
#include <string>

#include "engine/GameObject.h"
#include "net/KbeLink.h"

class clientApp : public Component {
public:
    static clientApp& GetInstance();
    KbeLink link;
    std::string ip;                 // of the game server: for whoever shows it or links to it
    int port = 0;

    void OnCreate() override;
    void OnFrame() override;
    void Refresh();                 // takes on the server that is current now; the next login goes there

private:
    bool ready = false;             // a server has been chosen
};

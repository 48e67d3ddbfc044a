// What the game asks of the platform around it.
#pragma once

class GameSDKManager {
public:
    static void OpenCustomerSystem_Login();  // the customer service's page, for players who can't log in
};

// Who a player is by law.
#pragma once
#include <string>

struct RealIdentity {
    std::string name, idNum;
};

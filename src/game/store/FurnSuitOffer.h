// Beside the furniture lottery: the suit that is sold whole for some weeks. Pieces that the player has already cost nothing.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "game/store/StoreLoader.h"
#include "lib/Lock.h"

class FurnSuitOffer : public Component {
public:
    void InitData(std::function<void(const std::vector<std::string>&)> bought);  // is told the pieces
    bool Refresh();                                    // false: nothing is on offer

private:
    void DoBuy();
    const FurnStoreGood* OnShowStoreActivity() const;
    std::function<void(const std::vector<std::string>&)> bought_;
    Lock reqing_;
};

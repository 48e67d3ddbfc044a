// How many of a thing: ink digits on a cream pill, as wide as they need. It stands centred under the picture, never on it.
#pragma once
#include "engine/Text.h"

class CountBadge : public Text {
public:
    CountBadge();
    void Draw(Painter& painter) override;
};

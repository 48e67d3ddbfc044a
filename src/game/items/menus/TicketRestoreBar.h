// The tickets on a bar, and below them how long the next one takes: its children "Text" and "Timer".
#pragma once
#include "engine/GameObject.h"

class TicketRestoreBar : public Component {
public:
    void OnFrame() override;
};

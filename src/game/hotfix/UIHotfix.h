// A strip at the lower edge while patches are downloaded: which, how far, how fast.
#pragma once
#include "engine/GameObject.h"

class UIHotfix : public Component {
public:
    void InitData();
    void OnFrame() override;
    void Close() { Object().Destroy(); }

private:
    float m_SumTime = 0;
};

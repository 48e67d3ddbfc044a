// The hotel is closed for maintenance: until when, and a way in as soon as it is over.
#pragma once
#include <cstdint>

#include "engine/GameObject.h"

class UIStart;

class OfflineAnnouncementMenu : public Component {
public:
    void InitData(UIStart& uIStart);
    void DoShow(std::int64_t endTime, std::int64_t nowTime);  // Unix seconds, by the server's clock
    void OnFrame() override { Refresh(); }

private:
    std::int64_t Now() const;
    void Refresh();
    void OnClickBtn_2();
    Ref<UIStart> uIStart_;
    std::int64_t startTime_ = 0, endTime_ = 0;
    double enterTime = 0;
};

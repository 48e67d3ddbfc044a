// One cat at a time: what its friends can reach together with it, and the way to it. Each line is a row of steps, the first that isn't taken
// shows.
#pragma once
#include <vector>

#include "game/activity/centre/BaseActivityPageType.h"
#include "game/cathouse/CatHouseLoader.h"
#include "game/cats/CatsInfoLoader.h"

class ActivityPageType_27 : public BaseActivityPageType {
public:
    static bool ShowRd();                        // some step waits, of any cat

private:
    using Step = CatHouseLoader::SpEventRwd;
    using Line = std::vector<const Step*>;
    static constexpr int catId = CatsInfoLoader::RedBean;
    void _InitData() override;
    void _DoShow() override;
    void _UpdateInfo() override;
    static std::vector<Line> Lines();
    static const Step* Open(const Line& line);   // null: all are taken
    void ShowLine(GameObject& row, const Line& line);
    void Claim(const Step& step);
    void GoToCat() const;
};

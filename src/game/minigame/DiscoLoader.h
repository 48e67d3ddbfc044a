// Music that the hall's cats dance to: which of them does what, and in which light, at which second.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"

struct DiscoTimeData {
    float musicTime = 0;
    int catSeat = 0, lightColor = -1;              // -1: no light
    std::vector<int> aniIndexList;                 // one of these dances; none: goes on as it is
};
struct DiscoMusic {
    std::string musicName;
    std::vector<std::string> aniPool;              // the dances
    std::vector<DiscoTimeData> steps;              // in time
};

class DiscoLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Disco;
    static constexpr int seats = 5;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const DiscoMusic* GetDiscoMusic(int number) const;

private:
    std::map<std::string, DiscoMusic> discoDic;
};

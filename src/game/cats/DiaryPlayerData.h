// What the player's cats have written of the last ten days. It is made up on this device, when somebody looks.
#pragma once
#include <cstdint>
#include <map>
#include <vector>

#include "game/cats/DiaryLoader.h"
#include "net/PlayerDataManager.h"

struct DiaryData {
    int key = 0;                                   // days ago: 0 is yesterday
    DiaryEventRef eventRef;
    DiaryAttitudeRef attitudeRef;
};

class DiaryPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Diary;
    static constexpr int DiaryCountForACat = 10;
    std::string GetPlayerDataKey() const override;
    void InitData() override;
    void ToWrite() override;
    // Up to yesterday. The cat begins on the day on which it has moved in.
    void UpdateDiaryDataOfCat(int catId, std::int64_t catComeDate);
    std::map<int, std::string> GetDiaryContentListOfCat(int catId) const;  // by days ago

private:
    void ReadCat(int catId, const Json& days);
    std::map<int, std::vector<DiaryData>> AllCatsDiaryData;                // the newest first
    std::map<int, std::int64_t> UpdateDate;                                // the last day written, as a moment of it
};

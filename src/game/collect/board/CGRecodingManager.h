// Every draw that a level makes, and every move of the player and of the boss, in order. A won or lost level becomes a line of text, the
// last ten of which go along with a problem report; a line that is played back makes the same level happen again.
//
// Who draws asks here: the recorder draws and writes it down, or gives what was drawn then.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "lib/Life.h"

enum class CGRecodingTypeEnum {
    SelectTile = 1, MonsterMoveDirection, SelectRewardIndex, InitRewardPool, BossLevelRollAngle, RandomInt, Player, BOSS, RandomBool
};

struct CGRecord {
    CGRecodingTypeEnum type{};
    int step = 0;                            // among those of its type
    std::string source;                      // what was drawn
    // By type: column, row, index; x, y; index; -; angle, who starts; number; kind of move, column, row; column, row; yes or no.
    std::vector<float> values;
    std::vector<std::string> texts;          // the reward pool; the item that was used
    std::string Text() const;
    static CGRecord Read(const std::string& text);  // throws
};

class CGRecodingManager {
public:
    static CGRecodingManager& Instance();

    // --- draws; of nothing: -1 ---
    int DrawIndex(int count, const char* source, CGRecodingTypeEnum type, const std::function<std::pair<int, int>(int index)>& tileAt = nullptr);
    int DrawInt(int count, const char* source) { return DrawIndex(count, source, CGRecodingTypeEnum::RandomInt); }
    bool DrawChance(int percent, const char* source);
    // Something else that the caller has drawn: what was drawn then takes its place, else it is written down.
    std::vector<float> Keep(CGRecodingTypeEnum type, std::vector<float> drawn, const char* source);
    std::vector<std::string> KeepPool(std::vector<std::string> drawn);

    // --- moves ---
    void AddPlayer(int kind, int column, int row, const std::string& itemID);  // only while it records
    const CGRecord* PopTopCGRecodingData(CGRecodingTypeEnum type);             // null, and the replay is over, when there is no more

    bool IsPlayBacking() const { return isPlayBacking; }
    void ReInit();                           // a level begins
    void DoReplay(const std::string& records);
    void DoSave(const std::string& level);   // "主线1-3_0": it is over, or is being reported
    std::string GetSaveStr() const;          // the records so far

    // --- the file ---
    bool DoReplayFile(const std::string& level, int board);                    // of the recordings folder; false: there is none
    const std::vector<std::string>& ReportingData() const { return reportingDataList; }
    // `progress`: below 1 while it goes, then 1.
    void DoUploadFileToServer(const std::string& questionType, const std::string& question, const Owner& owner, std::function<void(float)> progress,
                              std::function<void()> done, std::function<void(const std::string& error)> fail);
    void InitData();                         // reads the lines of earlier runs
    static void DoClearFile();

private:
    static constexpr std::size_t maxFileCount = 10;
    static std::string Folder();
    std::string FileName() const;
    std::string AllLines() const;
    void Add(CGRecord record);
    struct Track {
        std::vector<CGRecord> records;
        std::size_t next = 0;                // of the replay
    };
    std::vector<std::pair<CGRecodingTypeEnum, Track>> tracks_;  // in the order of their first use
    Track& Of(CGRecodingTypeEnum type);
    bool isPlayBacking = false;
    std::vector<std::string> reportingDataList;                 // the oldest first
};

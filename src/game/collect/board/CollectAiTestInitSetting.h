// How the automatic player tries a map: so many games, how clever it is, and how much it shuns haunted tiles. The device remembers it.
#pragma once
#include <string>

class CollectAiTestInitSetting {
public:
    static CollectAiTestInitSetting& Instance();
    int testCount = 100, AILevel = 1, GhostAILevel = 0;
    void SaveData() const;
    std::string GetAIDes() const;                    // empty for a level that it doesn't know
    std::string GetGhostAIDes() const;

private:
    CollectAiTestInitSetting();
};

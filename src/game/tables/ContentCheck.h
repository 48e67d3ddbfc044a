// Reads all content with the game's own loaders and follows every id in it. Each fault is an error line that says where.
#pragma once
#include <string>

struct RewardItem;

class ContentCheck {
public:
    static int Run();  // how many faults

    // For the tables: what they mention must exist.
    void Item(const std::string& where, const std::string& itemID) const;
    void Cat(const std::string& where, int catID) const;
    void CatToMeet(const std::string& where, int catID) const;              // the player gets it there; each must be somewhere
    void Reward(const std::string& where, const RewardItem& reward) const;
    void Text(const std::string& where, const std::string& key) const;
    void Picture(const std::string& where, const std::string& name) const;  // drawn by hand

private:
    static void Tables();
    static void Screens();
    static void Figures();
    static void Pictures();
    static void Sounds();
    static void LocalWorld();
    static void Reach();
};

// What is of no more use comes as its worth, in crystals. The server gives by this rule, and a screen that names a reward before it comes asks it, too.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

struct Item;
struct RewardItem;

struct Holder {                                          // who gets it
    enum class Cat { Away, Here, Complete };             // one that is here needs pieces for its stars, until it has them all
    std::function<std::int64_t(const std::string& itemID)> owned;
    std::function<Cat(int catId)> cat;
    std::function<bool(const std::string& itemID)> isDoneWith;  // nothing takes it any more
    static Holder Player();                              // who plays here
    static inline std::function<bool(const std::string& itemID)> playerIsDoneWith = [](const std::string&) { return false; };  // the activities say it
};

// How many more: no more than one may own, none that nothing takes any more, and no ticket for the furniture machine when that is empty.
std::int64_t RoomFor(const Item& item, const Holder& holder);

// How often the player here can still use it: nobody pays for more, nor for pieces that the cat no longer takes.
int RoomFor(const RewardItem& goods);
inline bool IsOfUse(const RewardItem& goods) { return RoomFor(goods) > 0; }
const char* WhyNoUse(const RewardItem& goods);          // what a shop writes on it then

constexpr int worthOfOwned = 30, worthOfTicket = 20;    // of anything, and of each ticket for that machine
// Of each as many as can be used, and behind them `worth` for the rest; a cat that lives here already comes as pieces, as long as it takes any. The same thing twice is one reward.
std::vector<RewardItem> Fitting(const std::vector<RewardItem>& rewards, const Holder& holder, int worth = worthOfOwned);

// What cats ask of their houses in the garden, which fill it in.
#pragma once
#include <functional>
#include <vector>

struct MergetMessageData;

struct CatHouseHooks {
    std::function<void(int catId, bool isBrush, int times)> countLove = [](int, bool, int) {};  // the player has played with this cat, or brushed it
    std::function<std::vector<MergetMessageData*>(int catId)> saveLove = [](int) { return std::vector<MergetMessageData*>(); };  // in the batch of this frame
    std::function<bool(int catId)> isGuest = [](int) { return false; };  // on trial: it wears clothes, too
    std::function<void(int catId)> openDressRoom = [](int) {};
};
inline CatHouseHooks catHouseHooks;

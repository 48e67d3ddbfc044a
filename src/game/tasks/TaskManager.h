// The way between the tasks of the day and of the week and the rest of the game: features report here what the player has done, and the
// tasks lead to where it is done.
//
// Types of the day: 1 levels won, 2 those of the day, 3 challenges, 4 finds brought home, 5 tiles, 6 pieces of cats, 8 balls, 9 paws, 10 sweeps,
// 11 orders of the farm; in the cats' houses 12 dressed, 13 fed, 14 water, 15 garbage, 24 litter, 25 trips; 16 cats that came closer in a game,
// 17 tips of the hall, 18 touched, 19 brushed, 20 garbage of the garden, 21 guests invited, 22 promotions, 23 guests' orders, 26 adventures,
// 27 games, 28 baths, 29 offerings to the guild. Of the week: 1 litter and 2 water of the rooms, 3 levels won, 4 cats fed, 5 touched or brushed,
// 8 games.
#pragma once
#include <string>
#include <vector>

#include "game/tasks/TasksLoader.h"

struct MergetMessageData;

namespace TaskManager {
// One request for each open task of that type. With `isMergetMessage` they go into the batch: their entries, to be bound to the deed's own.
std::vector<MergetMessageData*> UpdateTaskProcess(TaskPeriod period, int taskType, int addNum, bool isMergetMessage = false);
inline void UpdateDailyTaskProcess(int taskType, int addNum = 1) { UpdateTaskProcess(TaskPeriod::Day, taskType, addNum); }
inline void UpdateWeekTaskProcess(int taskType, int addNum = 1) { UpdateTaskProcess(TaskPeriod::Week, taskType, addNum); }

// To where a task is done. "0" the kitchen, "1#part" an adventure, "2#level" the map of levels, "3" the hall, "4" the garden, "5" the cats'
// houses, "6" the guild, "7" the farm, "8" the hotel, "9#group#activity" the activities. Levels are written as MinesLevelMenu takes them.
void GoTask(const std::string& goTask);
bool LeadsSomewhere(const std::string& goTask);
}  // namespace TaskManager

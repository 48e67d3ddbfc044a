// The way between the tasks of the day and of the week and the rest of the game: what counts for them, and where it is done. Deeds that are a
// request of their own are listed in TaskPlayerData.cpp; others report themselves here.
#pragma once
#include <string>

#include "game/deeds/TasksLoader.h"

// What was done, as the table numbers it.
enum class DailyTaskType {
    MainLevel = 1, DayLevel, Challenge, FindsBroughtHome, Tiles, CatPieces, Balls = 8, Paws, MopUp, FarmOrder,
    HouseDress, HouseFood, HouseWater, HouseGarbage, GameCloseness, Tips, Touch, Brush, GardenGarbage, GuestInvited, Promotion, GuestOrder,
    HouseLitter, HouseTrip, Adventure, CatGame, Bath, GuildOffering
};
enum class WeekTaskType { RoomLitter = 1, RoomWater, Level, Fed, TouchOrBrush, CatGame = 8 };

namespace TaskManager {
void UpdateTaskProcess(TaskPeriod period, int taskType, int addNum);  // a request for each open task of that type
inline void UpdateDailyTaskProcess(DailyTaskType type, int addNum = 1) { UpdateTaskProcess(TaskPeriod::Day, static_cast<int>(type), addNum); }
inline void UpdateWeekTaskProcess(WeekTaskType type, int addNum = 1) { UpdateTaskProcess(TaskPeriod::Week, static_cast<int>(type), addNum); }

// To where a task is done. "0" the kitchen, "1#part" an adventure, "2#level" the map of levels, "3" the hall, "4" the garden, "5" the cats'
// houses, "6" the guild, "7" the farm, "8" the hotel, "9#group#activity" the activities. Levels are written as MinesLevelMenu takes them.
void GoTask(const std::string& goTask);
bool LeadsSomewhere(const std::string& goTask);
}  // namespace TaskManager

// What waits for the player who comes home to the hotel: one thing at a time, in this order, as long as no story plays.
//
// A feature brings its own in its Install:
//
//     EntryQueue::Set(EntryQueue::Step::DailyReward, [](const auto&) { return CanGetToday() && PushUIPanel("DailyRwdMenu"); });
//
// The queue goes on when the main screen is in front again. Who showed something else than a menu calls `next`.
#pragma once
#include <functional>

namespace EntryQueue {
enum class Step { DailyReward, SubscribeReward, RankReward, OfflineBenefits, Activity, TicketBack, Announcement, Tip, BoughtReward, LostOrder, Count };
using Next = std::function<void()>;
using Check = std::function<bool(const Next& next)>;  // true: the player is busy with it, or will be
void Set(Step step, Check check);
void Run(const Next& next);
void Install();                                       // those that belong to no feature
inline bool opensActivities = false;                  // by themselves, once a day; the program switches it on
}  // namespace EntryQueue

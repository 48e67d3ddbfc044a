/*
 * Runs a cat's trip minute by minute against the server, with its state in trip_. An accepted
 * Req_GoTrip leads to BeginTrip; from then on Req_UpdateTrip handles one minute per call, which
 * brings either mood or a request for finds. After the hour, TravelOn has it paid and asks for the
 * next one in the same place. EndTrip clears the state, whether the player, the server or a
 * vanished house ends the trip. Replies arrive later, so they check their house or trip_ again
 * before using it.
 */
#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/items/RewardItem.h"
#include "lib/Log.h"
#include "net/KeyValuePlayerData.h"

namespace {
// In replies to the update and finish requests, -2 says that no trip is running. In the reply to a
// start it means an unknown place instead, so noTrip isn't used there.
constexpr int minutes = 60, noTrip = -2;             // a trip begins anew after the first
Json Request(int type, const CatHouseData& house) { return Json::object({{"type", type}, {"catId", std::to_string(house.catId)}}); }
Json GoRequest(const CatHouseData& house, TripPlace place, int schedule) {
    return Request(5112, house).set("place", static_cast<int>(place)).set("schedule", std::to_string(schedule));
}
}  // namespace

void CatHousePlayerData::Req_GoTrip(TripPlace place, int schedule, const Owner& owner, ReplyCall success, ReplyCall fail) {
    CatHouseData* house = NowCatHouseData();
    if (!house) return;
    const auto apply = [this, home = Ref(house), place](const Json& reply, int state) {
        Explain(reply, {{-5, "旅行所需鱼饼干不足！"}, {-4, "这只猫已经在旅行了！"}, {-3, "不存在的时间表！"}, {-2, "不存在的地点！"}}, "开始猫旅行失败！");
        if (home && state == 1) BeginTrip(*home, place);
    };
    ReqForModule(this, GoRequest(*house, place, schedule), apply, owner, std::move(success), std::move(fail));
}
// Serves a fresh trip and each further hour alike. Whether it is fresh must be read before trip_
// is replaced, because TripChanged is raised for a fresh one alone.
void CatHousePlayerData::BeginTrip(CatHouseData& house, TripPlace place) {
    const bool isNew = !trip_;
    trip_ = {&house, place, 0, DoRandomUtils::GetRandomIdxList(minutes, CatHouseLoader::TripAddMoodAmount)};
    // Moves the drawn indices up by one, so index 0 becomes minute 1.
    for (int& minute : trip_->addMoodAtTimes) ++minute;
    if (isNew) TripChanged.Raise(place);
    TripSaveInfo& times = tripPlaceGoCountDic[place];
    // A place counts once a day, however many hours or trips follow. With amount 4 and the last
    // travel yesterday, it becomes 5 and is saved as "5#" and the time.
    if (DateUtils::IsToday(times.lastTravel)) return;
    times = {times.amount + 1, DateUtils::GetNowTimeUnix()};
    Data<KeyValuePlayerData>()
        .ReqSetValue(TripKey(place), std::to_string(times.amount) + "#" + std::to_string(times.lastTravel), this);
}

// Call it only while trip_ is set, as it is dereferenced unchecked.
void CatHousePlayerData::Req_UpdateTrip() {
    CatHouseData* house = trip_->house.Get();
    if (!house) return EndTrip();
    ++house->tripUpdateAmount;
    // A mood minute replaces the server's: nothing is asked for or found, and the count moves on
    // at once.
    if (std::find(trip_->addMoodAtTimes.begin(), trip_->addMoodAtTimes.end(), trip_->minute) != trip_->addMoodAtTimes.end()) {
        house->SetMood(house->mood + CatHouseLoader::TripAddMood);
        MoodGained.Raise(CatHouseLoader::TripAddMood, false);
        return NextMinute();
    }
    const auto apply = [this](const Json& reply, int state) {
        if (!trip_ || !trip_->house) return;
        if (state == noTrip) return EndTrip();
        // The minute stays as it is, so the next update tries the same one again.
        if (state != 1) return Log::Warning("旅行信息更新失败！ " + std::to_string(state));
        trip_->house->lastTripTime = DateUtils::GetNowTimeUnix();
        if (const auto finds = MyJsonUtils::ReadRewardItemList(reply["rwd"]); !finds.empty()) TripReward.Raise(finds.front());
        NextMinute();
    };
    ReqForModule(this, Request(5113, *house), apply, this, nullptr, nullptr, false);
    Req_SaveCatInfo(*house, nullptr, nullptr);
}
void CatHousePlayerData::NextMinute() {
    // Minute 60 still belongs to the hour; the step from 60 to 61 ends it.
    if (++trip_->minute > minutes) TravelOn();
}

// The hour is over: what was found is paid, and the next one begins in the same place.
void CatHousePlayerData::TravelOn() {
    CatHouseData& house = *trip_->house;
    const TripPlace place = trip_->place;
    // Reset before the request, so updates made while it is under way can't call TravelOn again at
    // once. If the payment fails, another hour is counted before the next attempt.
    trip_->minute = 0;
    const auto again = [this, home = Ref(&house), place](const Json&, int state) {
        if (state != 1) EndTrip();
        else if (home) BeginTrip(*home, place);
    };
    const auto paid = [this, home = Ref(&house), place, again](const Json& reply, int state) {
        if (!home || !trip_) return;
        if (state == noTrip) return EndTrip();
        if (state != 1) return SceneManager::ShowCommonLineTip("结束旅行失败！");
        home->lastTripTime = 0;
        TripPaid.Raise();
        ShowRewards(reply, this, nullptr);
        ReqForModule(this, GoRequest(*home, place, 1), again, this, nullptr, nullptr, false);
    };
    ReqForModule(this, Request(5114, house), paid, this, nullptr, nullptr, false);
}
void CatHousePlayerData::EndTrip() {
    // Makes a second call harmless: TripChanged isn't raised twice for one end.
    if (!trip_) return;
    if (trip_->house) trip_->house->lastTripTime = 0;
    trip_.reset();
    TripChanged.Raise(TripPlace::none);
}

void CatHousePlayerData::Req_TripFinish(const Owner& owner, std::function<void()> onEnd) {
    CatHouseData* house = trip_ ? trip_->house.Get() : NowCatHouseData();
    if (!house) return;
    const auto apply = [this, home = Ref(house), owner, onEnd = std::move(onEnd)](const Json& reply, int state) {
        if (state != 1) SceneManager::ShowCommonLineTip(state == noTrip ? "没有开始旅行！" : "结束旅行失败！");
        // noTrip clears the local state too, since the server knows of no trip. Other failures
        // keep the trip, and onEnd isn't passed on.
        if (state != 1 && state != noTrip) return;
        if (home) home->lastTripTime = 0;
        EndTrip();
        ShowRewards(reply, owner, onEnd);
    };
    ReqForModule(this, Request(5114, *house), apply, this, nullptr, nullptr);
}

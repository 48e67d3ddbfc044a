// The sign-in of each day: "rwdList" holds the days, "4#1#9_1#1". A day that nobody took waits; after the last one it begins anew.
// "dates" tells when the last one was taken, and which: a date that is put right brings it no second time.
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/battlepass/BattlePassLoader.h"
#include "game/dailyrwd/DailyRwdPlayerData.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
constexpr int refused = -1;
Json& SignIn(Json& pages) { return pages.at("2").at("dailyRwdPlayerData"); }
const Json* Find(const Json& list, int day) {
    for (const Json& record : list)
        if (std::atoi(record.str().c_str()) == day) return &record;
    return nullptr;
}

RewardItem RewardOf(const DailyRwd& day) {
    if (day.type != DailyRwdType::Cat) return {RewardType::Item, day.itemID, std::max(1, day.itemNum)};
    const auto* pieces = Table<CatsExcelLoader>().allPieceRef.Find(Table<CatsInfoLoader>().IsCatSR(std::atoi(day.itemID.c_str())));
    return {RewardType::CatPiece, day.itemID, day.itemNum > 0 ? day.itemNum : pieces ? pieces->exchangeCatCost : 1};  // as many as bring the cat
}

int Sign(GameServer& game, Json& pages) {
    Json& signIn = SignIn(pages);
    const Json* today = Find(signIn["rwdList"], signIn["days"].i32());
    if (!today || signIn["isGetReward"].i32() != 1) return refused;
    const RewardItem reward = RewardOf(DailyRwd::Read(today->str()));
    signIn.set("isGetReward", 0);
    pages.at("dates").set("signIn", Json::object({{"date", DateUtils::GetDayStart(GameServer::Now())}, {"days", signIn["days"]}}));
    AddPassScore(game, pages, SrcType_BattlePassScore::Sign);
    return Trade(game, pages, {}, Fitting(pages, std::vector{reward})) ? 1 : refused;
}
void BeginDay(Json& pages, const NewDay& day) {
    const Json last = pages["dates"]["signIn"];
    Json& signIn = SignIn(pages);
    if (last["date"].i64() == DateUtils::GetDayStart(day.now)) return void(signIn.set("days", last["days"]).set("isGetReward", 0));
    if (day.passed < 1 || signIn["isGetReward"].i32() == 1) return;
    const int next = signIn["days"].i32() + 1;
    signIn.set("days", Find(signIn["rwdList"], next) ? next : 1).set("isGetReward", 1);
}
}  // namespace

void InstallDailyRwdHandlers(GameServer& game) {
    game.newDay.push_back(BeginDay);
    GameServer::On(1501, [&game](Json& pages, const Json&, Json&) { return Sign(game, pages); });
}

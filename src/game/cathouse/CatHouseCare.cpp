/*
 * Carries out what the player does for a resident: light, medicine, food, water and litter. The
 * Interact methods find the present house, let its CatHouseData change mood, health, buffs and
 * stock, and then send the result to the server. Without a present house they do nothing.
 */
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundPathConst.h"
#include "game/cathouse/CatHouses.h"
#include "game/deeds/TaskManager.h"
#include "game/tables/NewCommonLoader.h"
#include "net/GameKbeManager.h"
#include "lib/Log.h"

using enum CHactionType;

void CatHouseData::TurnOffLight() {
    const bool isBedtime = ShouldLightOff();
    if (isBedtime) {
        SetMood(mood + CatHouseLoader::TurnOffLightAddMood);
        ShowMoodGain(CatHouseLoader::TurnOffLightAddMood, true);
        FMODSoundPlayer::JustPlayOneShot(FmodSoundPathConst::fmodEvent_cd_lightOff);
    }
    // Outside bedtime the light still goes out, but the bubble differs and no mood is gained.
    houses_.Say.Raise(isBedtime ? CHbubbleType::帮猫关灯 : CHbubbleType::提前关灯);
    AddBuff(CHbuff::已关灯, DateUtils::GetNowTimeUnix());
}

void CatHouseData::GiveMedicine() {
    SetMood(mood + CatHouseLoader::MedicineAddMood);
    ShowMoodGain(CatHouseLoader::MedicineAddMood, false);
    // Has to come before AddBuff, which enters the treatment anew with the present time.
    health = CuledHealth();                          // what the last one has done so far
    AddBuff(CHbuff::治疗中, DateUtils::GetNowTimeUnix());
}

bool CatHouseData::FeedCat(CHactionType kind, bool isStorage, int foodId) {
    // A refused feeding ends here, before a bubble, a mood gain or a drop.
    if (!Feed(kind, isStorage, foodId)) return false;
    if (isStorage) Filled(kind);
    else HasEaten(kind, foodId);
    return true;
}
void CatHouseData::Filled(CHactionType kind) {
    // Feed has run by now, so the stock asked here is the one after the filling.
    if (kind == 猫砂 && !Stock(kind).IsFullInv()) {
        SetMood(mood + 1);
        ShowMoodGain(1, true);
    }
    houses_.Say.Raise(kind == 水碗 ? CHbubbleType::给猫装水 : kind == 饭碗 ? CHbubbleType::给猫装猫粮 : CHbubbleType::铲屎);
}
void CatHouseData::HasEaten(CHactionType kind, int foodId) {
    const char* const source = kind == 水碗 ? "3_2" : kind == 饭碗 ? "3_1" : "3_3";
    // The drop is requested for any food; only what follows depends on the resident's taste.
    Table<NewCommonLoader>().CheckAndReqGetDropOutItem(source, 1, this);
    const auto* food = CatHouseDataConfig::HasFoodType(kind) ? FoodOf(kind, foodId) : nullptr;
    if (!food || !IsFavourite(*food, kind)) return;
    houses_.FavourEaten.Raise();
    const auto* known = houses_.id2CatInfo.Find(catId);
    // The favourite is reported once: not when the matching unlock flag is already set.
    if (known && !(kind == 水碗 ? known->favorWater_unlock : known->favorFood_unlock)) CatHouses::SetFavorEventInfo(kind, catId, "1");
}

void CatHouses::Interact_TurnOffLight() {
    if (CatHouseData* house = NowCatHouseData()) {
        house->TurnOffLight();
        Req_UpdateCatHouseInfo(false, false, true);
    }
}
void CatHouses::Interact_Medicine() {
    if (CatHouseData* house = NowCatHouseData()) {
        house->GiveMedicine();
        Req_UpdateCatHouseInfo(false, false, true);
    }
}
void CatHouses::CountFilled(CHactionType bowl) {
    TaskManager::UpdateDailyTaskProcess(bowl == CHactionType::饭碗 ? DailyTaskType::HouseFood : bowl == CHactionType::猫砂 ? DailyTaskType::HouseLitter : DailyTaskType::HouseWater);
}
void CatHouses::Interact_FeedCat(CHactionType actionType, bool isStorage, int foodId, bool isCounted) {
    CatHouseData* house = NowCatHouseData();
    if (!house) return;
    // A copy from before the feeding, since FeedCat changes the stock.
    const CatHouseData::StateValue before = house->GetStateValue(actionType);
    if (!house->FeedCat(actionType, isStorage, foodId)) return;
    const Lock::Hold together = GameKbeManager::GetInstance().Together();
    // Listeners get the level the bowl had before. If the food is another one, they get 0, as the
    // old filling doesn't count towards it.
    if (isStorage) BowlFilled.Raise(actionType, before.foodId == foodId ? static_cast<float>(before.InvRate()) : 0);
    // With isCounted set, the daily task is left alone.
    if (isStorage && !isCounted) CountFilled(actionType);
    const auto refused = [](const Json& reply) {
        if (reply["state"].i32() == -1) Log::Error("发生未知错误，操作失败！");
    };
    // The house update is requested from the reply to the save, so it can't overtake it.
    Req_SaveCatInfo(*house, [this](const Json&) { Req_UpdateCatHouseInfo(); }, refused);
}

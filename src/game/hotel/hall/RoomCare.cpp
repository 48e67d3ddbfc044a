/*
 * Shows whether the litter or the water of the current room needs care, and sends the request when
 * it is tapped. One class serves both, told apart by isWater. Tend doesn't change the picture
 * itself: Refresh does, from the room's state, when the matching state message arrives.
 */
#include "game/hotel/hall/RoomCare.h"

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "game/building/RoomsData.h"
#include "game/hotel/UIIndoor.h"
#include "game/hotel/hall/IndoorEffects.h"

void RoomCare::OnCreate() {
    if (!isWater) Need<Image>("Waits").material = Material("Custom/Smoke").Set("_Color", Color::Hex(0x6f7d34)).Set("_lineWidth", 0.07f).Set("_val", Vec4{6, 2, 0.1f, 0});
    Object().Need<Button>().OnClick(this, [this] { Tend(); });
    QEventSystem::GetInstance().Register(isWater ? ClientMessageConst::WaterStateChange : ClientMessageConst::ShitStateChange, this, [this](int, const Json&) { Refresh(); });
}
UIIndoor& RoomCare::Hall() const { return *Object().GetInParents<UIIndoor>(); }

void RoomCare::Refresh() {
    const RoomState* state = Data<RoomsData>().GetRoomState(IndoorManager::CurrentRoom());
    // The two states count in opposite ways: water waits unless its state is 1, litter waits
    // unless its state is 0. Without a state for the room nothing waits.
    const bool waits = state && (isWater ? state->waterState != 1 : state->shitState != 0);
    SetActive(!Hall().IsEmptyRoom());
    Object().Need<Image>().SetSprite(Pictures::Find(isWater ? (waits ? "cathouse/water_0" : "cathouse/water_2") : waits ? "cathouse/litterbox_0" : "cathouse/litterbox_1"));
    Need("Waits").SetActive(waits);
}

void RoomCare::Tend() {
    // Both callbacks hold a copy of busy, even the empty one for a refusal, so further taps do
    // nothing until the request has let go of them.
    const Lock::Hold busy = busy_.TryTake();
    if (!busy) return;
    const auto done = [this, busy](const Json& reply) {
        Hall().PlaySoundOnce(isWater ? FmodSoundPathConst::fmodEvent_fillWater : FmodSoundPathConst::fmodEvent_cleanShit);
        if (isWater) return;                     // only litter hides something
        for (const RewardItem& reward : MyJsonUtils::ReadRewardItemList(reply, "itemList")) Hall().Object().Need<IndoorEffects>().ShowGain(Object(), std::to_string(reward.rewardItemNum));
    };
    const auto refused = [busy](const Json&) {};
    RoomsData& rooms = Data<RoomsData>();
    isWater ? rooms.ReqDrinkWater(IndoorManager::CurrentRoom(), this, done, refused) : rooms.ReqPickShit(IndoorManager::CurrentRoom(), this, done, refused);
}

// The hotel's hall: one room with its furniture, the five cats that live there, and the guests.
//
// What lives in the room stands below "RoomContent/IndoorCatSpawns", cats and guests alike: who is farther down is nearer. All places
// are local to the middle of the room. What the hall's parts share of it is public.
#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "game/building/IndoorManager.h"
#include "game/building/RoomResLoader.h"
#include "game/hotel/hall/CatPatrolManager.h"
#include "game/hotel/hall/CatWordsManager.h"
#include "game/hotel/hall/IndoorButtonsAndMsg.h"
#include "game/hotel/hall/IndoorSpawn.h"
#include "game/hotel/hall/IndoorTouchManager.h"
#include "game/hotel/hall/MiniGameBallManager.h"
#include "ui/menus/UIBase.h"

class UIIndoor : public UIBase {
public:
    static constexpr Vec2 middleOfFloor{0, -200};

    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoAfterEntering() override;
    void DoOnPausing(UIBase* pausedBy) override;
    void DoOnResuming() override;
    void DoOnExiting() override;
    void DoOnNewData() override;
    void OnLateFrame() override;

    // --- the room ---
    void LoadRoom();                               // that of IndoorManager
    void JumpToRoom(const std::string& roomId);
    void RefreshCurrentRoomDeco();
    void DoRefreshRoomCats();                      // others may have moved in
    void RefreshINFO();
    bool IsEmptyRoom() const;                      // the hotel hasn't opened yet: a dusty room, and no guests
    void DoAnim_ClearEmptyRoom(std::function<void()> onComplate);

    // --- places ---
    IndoorSpawn& Seat(int seatId) const { return *indoorSpawnDic.at(seatId); }
    Vec2 GetCatPos(int catId) const;               // in the world; where guests wait for a cat that has no seat: defaltSpawnPos
    Vec2 GetPatrolPos(int dotId) const;            // of the guests' ways
    bool CheckPosInSafeArea(Vec2 place) const;     // the free floor
    Vec2 GetNearSafePos(Vec2 place) const;         // for a cat that is put down there

    void UpdateHandSprite(const IndoorSpawn& seat); // a hand over it, while it is held
    void CloseHandSprite();

    void PlaySound(const std::string& path);       // of those that the hall has registered
    void PlaySoundOnce(const std::string& path);
    void PlayCustomVoice();                        // a guest minds being touched
    void StopSound(const std::string& path);

    Ref<CatPatrolManager> catPatrolManager;
    Ref<RoomResLoader> roomResLoader;
    Ref<IndoorTouchManager> touchManager;
    Ref<CatWordsManager> catWordManager;
    Ref<MiniGameBallManager> miniGameBall;
    IndoorButtonsAndMsg indoorButtonsAndMsg{*this};
    std::array<Ref<IndoorSpawn>, 5> indoorSpawnDic;
    Ref<GameObject> RoomsContent, layoutParent;    // the room; who is in it
    static constexpr Vec2 defaltSpawnPos{0, -10};

    void CheckOtherPanel();                        // what may come up by itself

private:
    void RefreshCare();                            // what waits in the room today
    void InitSafeArea();
    void StoryReceveMsg(const std::string& message);
    bool isFirstVoice_ = true;                     // there are two, in turn
    bool hasTold = false;                          // since the player came in: the cats' advice waits for the next time
    std::vector<Vec2> checkPoiList;                // the corners of the free floor
    Vec2 checkMin, checkMax;
};

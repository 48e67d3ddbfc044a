// A trip of the cat on show: the place takes the room's place, finds lie on the ground, and photos can be taken. A component beside Garden.
#pragma once
#include "data/FModEvent.h"
#include "game/cathouse/CatHouseLoader.h"
#include "game/garden/Garden.h"
#include "game/garden/world/CathouseCat.h"
#include "game/items/RewardItem.h"
#include "lib/Signal.h"

// A sound of the place, as loud as the player likes it.
class CatHouseTripSound : public Component {
public:
    std::string name, path;                        // as the player reads it; of the sound
    float volumn = 0.5f;
    bool isTap = false;                            // only how loud things are that are tapped
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;                     // the place is gone, or another menu hides it
    void SetVolumn(float value);

private:
    std::string Key() const;
    AudioSourcePtr playing_;
};

// Something that stands there. The cat walks around it; tapped, it moves.
class CatHouseTripDeco : public Component {
public:
    Vec4 rect;                                     // from its place, in cells
    float tapTime = 1;                             // until it rests again
    bool isBlock = false;                          // it only stands there
    std::string tapSfx;
    void Fields(FieldVisitor& field) override;
    Rect RealRect() const;
    void Tap(float volume);
};

// The scene of a place.
class CatHouseTripInfo : public Component {
public:
    Color btnColor;
    std::vector<Vec2> spots;                       // where cats do something; from the middle
    void Fields(FieldVisitor& field) override;
    std::vector<CatHouseTripSound*> Sounds() const { return Object().GetInChildren<CatHouseTripSound>(); }
};

class CatHouseTrip : public Component {
public:
    void Init();                                   // once
    // Shows the place, or the room again. The trip itself is CatHousePlayerData's: it must have begun.
    CatHouseTripInfo* GoTrip(bool go, TripPlace place);
    TripPlace NowTripPlace() const { return place_; }
    bool OnTrip() const { return place_ != TripPlace::none; }
    CatHouseTripInfo* Info() const { return info_.Get(); }  // null: at home
    const CatHouseLoader::TripEvent* NowTripEvent() const { return event_; }  // who passes by, later or now; null: nobody
    Vec2 Spot(int index) const;
    bool IsBlocked(GardenCell cell) const;
    void Update(float seconds);

    bool Tapped(GardenCell cell, Vec2 world);      // finds, things, passers-by
    void CollectAllTripRwd();                      // into the bag

    // --- the camera ---
    void EnterTripCamMode(bool enter);
    void ViewTripCamera(Garden::TouchType touch);  // each frame of that mode
    struct Frame {
        int photoId = 0;
        Rect rect;                                 // in the world
        bool isOfCat = false;
    };
    std::vector<Frame> Frames() const;             // what can be taken now
    bool IsTakeblePhoto(int photoId) const;
    Signal<> FramesChanged;                        // something else can be taken
    void RefreshTripPhotoTime() { untilPhoto_ = 10; }

private:
    Garden& World() const { return Object().Need<Garden>(); }
    void MakeTripRwd(const RewardItem& reward);
    void ClearRewards();
    void ShowLuggage() const;
    void SendCat(bool away);
    void ShowTripNpc();
    void HideTripNpc();
    void StartTripAction();
    void DrawFrames();

    struct Find {
        GardenCell pos;
        Ref<GameObject> object;
        SpritePtr picture;
    };
    TripPlace place_{};
    Ref<CatHouseTripInfo> info_;
    std::vector<Find> finds_;
    const CatHouseLoader::TripEvent* event_ = nullptr;
    std::unique_ptr<CathouseCat> npc_;
    bool isLooking_ = false;                       // for photos
    float untilPhoto_ = 0, untilNpc_ = -1;
};

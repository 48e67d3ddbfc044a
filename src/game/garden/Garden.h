// The garden's world: a strip of land that the player looks at, builds on and shares with cats; the same world shows a cat's house.
//
// One component on the root of the scene "Garden/Garden", made by GardenMenu, which is the only way in. What it does depends on its mode:
// each has one handler, called every frame with what the finger does. Touches come from the menu's area behind its bars, so that one on a
// button never reaches the garden, and none does while the menu works or is covered.
//
//   Garden.cpp           modes, view, tests of taps, light
//   GardenCamera.cpp     dragging, gliding, focus
//   GardenBuilding       the building mode: a component beside this one
//   GardenCats.cpp       how a garden is filled, where its cats may be
//   GardenPickCat.cpp    a cat in the player's hand
//   GardenLitter.cpp     what may be picked up
//   GardenInvite         cats that are called: a component beside this one
//   GardenCatFocus       playing with one cat: on the menu, over the world
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/Routine.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "game/garden/GardenCat.h"
#include "game/garden/GardenData.h"
#include "game/garden/world/GardenGrid.h"
#include "lib/OwnedCall.h"

class CatHouseRoom;
class CatHouseTrip;
class GardenBuilding;
class GardenInvite;
class GardenMenu;
struct RewardItem;

class Garden : public Component {
public:
    enum class TouchType { none, touchDown, touching, touchUp };
    enum class State {
        viewGarden = 0, camFocus, catFocusing, camFocusBack, building, otherPlace, miniGame, invite, camGoing, catHouse, tripCameraMode
    };
    enum class CamFocusType { cat = 0, buildView = 1, catStory = 2, photo = 3 };
    using Done = OwnedCall<>;

    static Garden* Instance();                     // null: nobody was there yet in this scene
    void Fields(FieldVisitor& field) override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnFrame() override;

    void InitGarden(GardenMenu& menu);             // once
    GardenMenu& Menu() const { return *gardenMenu; }
    GardenBuilding& Building() const;
    GardenInvite& Invite() const;
    CatHouseRoom& Room() const;
    CatHouseTrip& Trip() const;
    bool IsCatHouseMode() const;
    const GardenData& Rules() const { return *gardenData; }
    GardenGrid grid;

    // --- modes ---
    State NowState = State::viewGarden;
    void GoAndInitMyGarden();
    void Req_ReadPlayerGardenInfo(const std::string& playerId, Done shown);  // another's
    void ResetGardenState();                       // an empty world, for whoever fills it next
    void Fill(Routine filling);                    // an object a frame, until the world is emptied again
    void GoOtherPlaceMode(bool go, bool dealCats); // something covers the garden: it takes no touches
    void GoMiniGameMode(bool go);
    void GoConstPlace(GardenPlace place);          // as a tap on it does
    void ShowCats(bool show, bool notControlUpdate);
    void OnNewScreen();                            // a phone was folded
    void BringIntoSight(GardenCat& cat) const;     // in its room
    bool CatUpdateble() const;                     // the cats go on with their lives

    // --- the finger ---
    void Touch(TouchType type);                    // from the menu's area: pressed or released
    void StayAtFinger();                           // it drags and slips from here on
    TouchType NowTouch() const { return touchType_; }
    float touchTime = 0;                           // seconds since the press
    float tapDeadZone = 0.4f;                      // a longer one takes a cat, or strokes it
    Vec2 FingerPoint() const;                      // in the world, within the screen
    Vec2 WorldPoint() const { return movedFar_ ? FingerPoint() : Cam().ToWorld(touchDownPos_); }  // what it means: a slip changes nothing
    Vec2 PlaceOnMenu(Vec2 world) const;            // where the menu shows that point
    bool MoveFar() const { return movedFar_; }     // since the press: it drags, and doesn't just slip
    bool IsTap() const;                            // at touchUp: it has stayed, and the menu has nothing to do

    // --- places ---
    GameObject* GetConstTransform(GardenPlace place) const;  // null: nothing stands for it
    std::vector<PlaceItemPtr> placeList, placeList_const;    // by slot; an empty one holds null
    struct Garbage {
        GardenCell pos;
        Ref<GameObject> transform;
    };
    std::vector<Garbage> garbageList;

    // --- light and background ---
    void SetBgColor(int nightState, bool fade);    // 1 night, 3 twilight, others day
    int curNightState = -1;
    bool IsNight() const { return curNightState == 1; }
    Color decoColor;                               // of decorations and litter in the present light
    void SetBgImg(int itemId);                     // a background item, on its part
    void SetBgImg(const std::vector<int>& itemIds);

    // --- the camera: GardenCamera.cpp ---
    Camera& Cam() const { return IsCatHouseMode() ? *catHouseCam : *gardenCam; }
    int CamNowSighPoint() const { return camNowSighPoint_; }  // the column in its middle
    int CamSightRange() const { return camSightRange_; }      // so many columns to each side
    int CamSightRange_Build() const { return camSightRange_Build_; }
    bool InCamSight(int x) const { return std::abs(x - camNowSighPoint_) <= camSightRange_; }
    bool InCamSight_Build(int x) const { return x >= camNowSighPoint_ - camSightRange_Build_ && x < camNowSighPoint_ + camSightRange_Build_; }
    const GardenArea& CatHouseGroundRect() const { return catHouseGroundRect_; }
    void SetCamPos(float x);
    void FollowDrag();                             // the ground follows the finger
    void CamMoveAuto();                            // and glides on when it is let go
    void SetCamGo(GardenPlace place, Done end);    // glides there; at once when it is near
    void StartCamFocus(bool isFocus, CamFocusType kind, Done end = nullptr);
    Rect BesideBars() const;                       // what is seen while something is built
    void WhenFocusEnds(Done end) { onCamGoEnd_ = std::move(end); }

    // --- cats: GardenCats.cpp ---
    std::vector<std::unique_ptr<GardenCat>> catList;  // in the order they came
    Ref<GardenCat> selectingCat;                   // picked up, dragged or in focus: it doesn't go on by itself
    GardenCat* FindCat(int catId) const;           // null: it isn't here
    GameObject& CharaRoot() const { return Need("CharaRoot"); }
    // Fills the world, an object a frame, behind the menu's door, which opens at its end.
    Routine CreatLotOfCat(PlaceDataList decorations, PlaceDataList consts, std::vector<int> cats, bool visiting, std::vector<int> bgIds);
    GardenCat& CreateCat(GardenCell cell, int catId);
    GardenArea CatArea(bool inSight) const;
    GardenCell GetRandomCatPos(bool inSight) const { return GetRandomCatPos(CatArea(inSight)); }
    GardenCell GetRandomCatPos(const GardenArea& area) const;
    bool CatReachablePos(bool ignoreDecorations, GardenCell cell) const;
    bool SomeCatInThere(GardenCell cell) const;
    bool CatContainPoint(const GardenCat& cat, GardenCell cell, Vec2 world) const;
    GardenCat* CatAt(GardenCell cell, Vec2 world) const;  // null: none, or something stands before it
    void PlayCatSound(int catId, bool pickedUp);
    void CatSayNewDeco(const std::vector<std::string>& lines);  // up to three say one of them
    void SetAllCatsWait(bool wait);          // the player is busy with one of them, or builds

    // --- a cat in the player's hand: GardenPickCat.cpp ---
    bool CheckDragCatStart(GardenCell cell, Vec2 world);  // pressed: takes the cat there as `selectingCat`
    bool CheckDragCatDuring();                     // held: true when the touch belongs to a cat
    bool CheckDragCatEnd();                        // released: true when a cat was carried
    void SetPickCatValue(float progress);

    // --- litter: GardenLitter.cpp ---
    void LayGarbage(int amount);
    bool CheckSelectGarbage(GardenCell cell);      // pressed on a piece: it is picked up
    void RemoveGarbage(std::size_t index);
    void PlaySmoke(Vec2 place, bool withSound);

    bool CheckSelectCat(GardenCell cell, Vec2 world);  // tapped: the camera goes there

private:
    const GameObject* ThingAt(GardenCell cell) const;
    void CheckMovedFar();
    void CatPatrol();
    void ViewGarden();
    void OnTapped();
    void ReleaseSelectingCat();
    void PickUpCat();
    void CarryCat();
    void PutDownCat(GardenCat& cat);
    bool PlayOnDeco(GardenCat& cat, PlaceItem& deco);
    void ShowWhereToPlay(bool show);
    void TakeGarbage(std::size_t index);
    void ShowFinds(const std::vector<RewardItem>& finds, std::size_t index);
    void TakeBackDecorations();
    bool CheckClickDeco(GardenCell cell);
    bool CheckClickDragDeco(GardenCell cell);
    bool CheckClickConstBuilding(GardenCell cell);
    void ApplyLight();

    void InitCam();
    void FitCams();
    void CamMove(float delta);
    void CamGoing();
    void UpdateCamFocus();
    void EndFocus();
    void EndFocusBack();
    float FocusSize() const;
    float BehindBar() const;
    Vec2 FocusPoint() const;                       // of the cat in focus
    Vec2 WithinRoom(Vec2 target) const;
    bool FocusMoves() const;                       // the others only change how much is seen
    Vec2 RoomBesideBars() const;                   // the place of the camera for the whole room
    void PlaceCam(float part);
    void FollowCat();
    void ResetCams();
    void CatsRest(bool rest);

    Ref<GardenMenu> gardenMenu;
    Ref<GardenData> gardenData;
    Ref<Camera> gardenCam, catHouseCam;
    Vec2 GridMapX, GridMapY;                       // first and end
    float focusCamSize = 4, focusCamSize_build = 9.5f, focusCamSize_photo = 7.6f, focusCamTime = 0.5f;
    int deDragSpeedMax = 1;
    Curve focusCamCurve;
    State lastTempState_ = State::viewGarden;
    TouchType touchType_ = TouchType::none;
    bool pressed_ = false, held_ = false, released_ = false, movedFar_ = false;
    Vec2 touchDownPos_;                            // pixels
    float dragFrom_ = 0;                           // so far the ground has followed
    bool catUpdateble_ = false;
    bool dragCatMode_ = false;                     // `selectingCat` is carried
    std::vector<SpriteRenderer*> gardenBgGroup_;
    Color bgColor_;
    Life filling_;                                 // of the routine that fills the world

    Vec2 camArea_;                                 // how far its middle may go
    float dragBgSpeed_ = 0;                        // cells a pixel
    int camSightRange_ = 8, camSightRange_Build_ = 8, camNowSighPoint_ = 0;
    GardenArea catHouseGroundRect_;
    float oriCamSize_ = 0, houseCamSize_ = 0, viewStartPos_ = 0, viewLastDelta_ = 0, toGoPos_ = 0, countingTime_ = 0;
    Vec2 oriCamPos_, camFocusToPos_;
    CamFocusType camFocusType_{};
    Done onCamGoEnd_;
};

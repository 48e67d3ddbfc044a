// Building: takes decorations from the bar, moves, mirrors and removes what stands there, undoes each step, and saves. The camera looks from
// further away meanwhile.
//
// What the server has is GardenPlayerData's (in a cat's house CatHouseData's) list. It becomes what the player sees when the server has
// agreed to all of a save; until then the steps can be undone, and the player can't leave.
#pragma once
#include <string>
#include <vector>

#include "game/garden/world/GardenPlaceItem.h"
#include "lib/OwnedCall.h"
#include "lib/Signal.h"

class Garden;
struct GardenDecoItem;

class GardenBuilding : public Component {
public:
    enum class BuildEdit { none = 0, add = 1, edit = 2 };
    struct BuildRecord {                           // a step that can be undone
        enum class RecordType { add = 0, rePos, remove, changeWall, changeGround, changeBg };
        RecordType type{};
        bool isConst = false;                      // a fixed place has moved
        int id = 0;
        bool flip = false;                         // as it was
        GardenCell pos, pos2;                      // where it was, and went to; of what is exchanged, pos.x is the old one
    };
    using Done = OwnedCall<>;

    void Init();                                   // once
    void Reset();                                  // a new world: nothing is in hand, nothing can be undone
    bool GoBuildMode(bool go);                     // false, and the player is told why: there is something left to do
    void Building();                               // every frame of that mode

    // --- for the build bar ---
    void AddDeco(int id);                          // a preview of it, in the middle of the view
    void ChangeBg(int itemId);
    void ChangeWallOrGround(bool isWall, int id);  // of the cat's house
    void BuildRecall();
    void BuildRecallAll();
    void BuildSave(bool placeNewDeco);             // the player is told when it fails
    bool HasChanges() const;                       // that can be undone or saved
    bool IsPlaceing() const { return editType != BuildEdit::none; }
    int PlacedAmount(int id) const;                // copies in the scene
    Signal<> Changed;                              // a step, an undone one, a preview, a save

    // --- for whoever fills the world ---
    PlaceItem* Place(const ServerPlaceData& data); // into its own slot; null when there is no such slot or decoration, or it is taken
    void PlaceConst(std::size_t slot, GardenCell pos, bool flip);
    void Save(Done saved, Done refused);           // whatever differs from what the server has
    void SetBgWallOrGround(bool isWall, int id);
    void SetBgWallOrGroundColor(Color color);

private:
    struct Changes {
        PlaceDataList added, removed, changed;
        bool Empty() const { return added.empty() && removed.empty() && changed.empty(); }
    };
    Garden& World() const;
    const GardenDecoItem* NowDeco() const;         // in hand; null: a fixed place is
    GardenCells NowFootprint() const;
    void TouchDown();
    void Touching();
    void Tapped();
    void TappedPreview(Vec2 point);
    void PickUp(GardenCell cell);
    void StartPreview(int id, GardenCell pos, BuildEdit edit, bool flip);
    void ShowPreview();
    void PlaceBar();
    void ClosePreview();
    bool FitsAt(GardenCell place) const;
    GardenCell NearestFree(GardenCell place) const;
    bool CheckAndPlaceItem();
    void PutDown(PlaceItem& item, GardenCell pos, bool flip);
    void TakeUp(const PlaceItem& item);            // its cells are free
    PlaceItemPtr Create(int id, GardenCell pos, bool flip);
    PlaceItem* AddPlaceItem(int id, GardenCell pos, bool flip);
    void DeletePlaceData(PlaceItem& item);
    void AddBuildRecord(const BuildRecord& record) { buildRecords.push_back(record); }
    void Undo(const BuildRecord& record);
    PlaceItem* FindItem(const BuildRecord& record, GardenCell pos) const;
    PlaceDataList Saved(bool isConst) const;
    Changes CheckChange(bool isConst) const;
    void Accepted(const PlaceDataList& decorations, PlaceDataList consts);
    void ReadAgain(const Done& then);
    std::string WallGround() const;                // of the cat's house

    std::vector<BuildRecord> buildRecords;
    BuildEdit editType = BuildEdit::none;
    int nowPlaceID = 0;
    GardenCell tempPlacePos;
    bool tempFlip = false, editingConst = false, dragingItem = false;
    Ref<PlaceItem> tempEditing;                    // what was picked up
    std::string savedWallGround;
    Vec2 placeOffsets;                             // from the preview to the finger
    friend class GardenGridMarks;
};

// Shows while something is in hand where it may stand.
class GardenGridMarks : public Component {
public:
    void Draw(Painter& painter) override;
};

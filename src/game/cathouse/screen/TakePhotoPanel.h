// A photo has been taken: it develops, and can be kept or shown to others. Of one that there is already, the better one stays.
#pragma once
#include "engine/Routine.h"
#include "game/cathouse/screen/CatHouseMenu.h"

class TakePhotoPanel : public CatHousePanel {
public:
    // After the photo's number, of a cat: the cat, what it does, since how many seconds, and whether it looks to the right.
    void Open(const Args& args) override;
    bool LeavesByBackdrop() override { return mayLeave_; }

private:
    Routine Develop();
    void Sway();
    void TuckAway();
    void Keep();
    void Share() const;
    void CompareWithOld();
    const CatHouseLoader::CatPhoto* photo_ = nullptr;
    CatHousePlayerData::PhotoInfo moment_;
    Life swaying_;
    bool gleams_ = false;
    bool mayLeave_ = false;                              // it could not be kept
};

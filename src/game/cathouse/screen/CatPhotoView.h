// A photo from a trip: the place, and the cat as it stood there at that moment.
#pragma once
#include "game/cathouse/CatHousePlayerData.h"

class CatPhotoView : public Component {
public:
    void Show(const CatHouseLoader::CatPhoto& photo, const CatHousePlayerData::PhotoInfo& moment) const;
};

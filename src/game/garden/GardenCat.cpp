#include "game/garden/GardenCat.h"

#include "game/garden/Garden.h"

GardenCat::GardenCat(Garden& garden, int id, GardenCell cell) : id(id), point(cell), realPos(cell.Point()), garden_(garden) {}
void GardenCat::Show(bool) {}
void GardenCat::Update(float) {}
void GardenCat::PlayAniDependOnState() {}
void GardenCat::CommandGoPlay(bool, GardenCell, bool, int, bool, float, const std::string&) {}

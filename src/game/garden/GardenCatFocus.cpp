// Playing with one cat, seen from near.
#include "game/garden/Garden.h"

void Garden::InitCatFocus() {}
void Garden::CatFocusing(TouchType) {}
void Garden::OnCatFocused(GardenCat&) {}
void Garden::OnCatFocusLeft() {}
void Garden::SetAllCatsWait(bool) {}

// A guest that moves: any figure becomes one of that kind.
#pragma once

class Figure;
void DressGuest(Figure& figure, int customType, bool otherCoat = false);  // from scratch: nothing plays yet

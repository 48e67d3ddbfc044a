// What the garden asks of the server: its shop, its litter, its wishes.
#include "game/garden/Garden.h"

void Garden::Req_TakeGarbage(int) {}

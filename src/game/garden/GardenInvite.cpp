// Cats that are called with a barbecue.
#include "game/garden/Garden.h"

void Garden::InitInvite() {}
void Garden::InviteProgress() {}

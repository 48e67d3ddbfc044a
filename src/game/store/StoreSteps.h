// Buying and adverts without the screens that will offer them: "buy 202" asks for the money, "advert" plays one for a ticket, and what it
// brought pops in. "owned" shows all that the player has.
#pragma once

void AddStoreSteps();

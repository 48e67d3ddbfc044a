// The pop-ups that screens share and what moves in them, by the names that templates use.
#pragma once
void RegisterPopUps();

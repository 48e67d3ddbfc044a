// The widgets that screens share, by the names that templates use.
#pragma once
void RegisterWidgets();

// The components that templates attach for their looks.
#pragma once

void RegisterEffects();

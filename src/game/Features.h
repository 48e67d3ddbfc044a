// Each feature names its managers, player-data modules, tables, components and pooled objects in an Install of its own, which stands
// in Features.inc.
#pragma once

void InstallFeatures();

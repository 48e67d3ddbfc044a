#pragma once

void AddCatHouseSteps();  // "house build", "house invite 5", …: see CatHouseSteps.cpp

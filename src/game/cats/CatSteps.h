#pragma once

void AddCatSteps();  // "dress 1 15001 14002": gives cat 1 these clothes and puts them on; "pieces 9 12": 12 pieces of cat 9

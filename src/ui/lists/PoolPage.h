// A page of a board that shows eggs or cats: in two rows, large, while all of them fit on it like that; else in three.
#pragma once
#include "engine/Layout.h"

class PoolPage : public GridLayout {
public:
    static constexpr int most = 18;
    void FitAll(int total) {  // on all pages, which then look alike
        constexpr int few = 10;
        columns = total <= few ? 5 : 6;
        cell = total <= few ? Vec2{160, 188} : Vec2{132, 122};
        Object().MarkLayout();
    }
};

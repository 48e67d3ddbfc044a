// A cat has come closer: its bar fills up, with a flash for each level that is passed, and fades when all has been shown. Any card may
// carry it:
//
//     <Template name="Closeness" use="Cats/ClosenessProgress"/>
//     card.Need<UIClosenessProgress>("Closeness").DoShow(CatClosenessManager::CatClosenessGrow(cat, gain, CatClosenessSrc::Adventure));
#pragma once
#include "engine/GameObject.h"
#include "engine/Routine.h"
#include "game/cats/CatsExcelLoader.h"

class UIClosenessProgress : public Component {
public:
    float progressSpeed = 5.5f;                // of what is left, in a second
    void Fields(FieldVisitor& field) override;
    void DoShow(const GrowResult& growResult);
    void OnDisable() override { showing_.Renew(); }

private:
    Routine Play(GrowResult growResult);
    Routine Fill(int level, float to);
    void Flash();
    Life showing_;
};

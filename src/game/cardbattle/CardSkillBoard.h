// The team's card skills during a fight: what each does and wants, and which one a dragged card is held over.
#pragma once
#include <map>
#include <vector>

#include "engine/Tween.h"
#include "game/cardbattle/CardSkillManager.h"

class CardSkillBoard : public Component {
public:
    void LoadCatsSkillReq(const CardSkillManager& skills);   // a fight begins; the skills stay where they are until the next
    void RefreshCatSkill(int cat, bool showLimitsZero = false);
    void RefreshAll();                                       // a round begins
    void ShowSkillBoad();
    void HideSkillBoad();

    // --- while a card is dragged ---
    void CheckDarkSkillBoard(const ACard& card);             // those that don't take it
    void SetSkillBoadDark(bool isDark);
    void RefreshSkillBlockSizeOnDrag(Vec2 world);            // the nearest; it grows when it takes the card
    void ResetAimBlockSize();
    int GetNowNearestSkillHostCat() const { return aim_; }   // 0: none within reach

    Vec2 GetBlockPos(int cat) const { return Block(cat).WorldPosition(); }
    Sequence AimBlockDoSkill(int cat);                       // it is used, for the last time in this round or not

private:
    GameObject& Slot(const CardSkillManager::CatSkill& own) const { return Need(std::to_string(own.seat)); }
    GameObject& Block(int cat) const { return Slot(*skills_->GetCatCardSkill(cat)).Need("Button"); }
    void SetConsumeCardSkillUI(GameObject& list, const CardSkillManager::CatSkill& own);
    void SetCumulateCardSkillUI(GameObject& list, const CardSkillManager::CatSkill& own);
    void Grow(int cat, Vec2 scale);

    const CardSkillManager* skills_ = nullptr;
    int aim_ = 0;
};

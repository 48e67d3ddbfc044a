// All suits of furniture in one list, with their pieces: the store for whoever wants to see everything at once.
#pragma once
#include "ui/menus/UIBase.h"

struct DecoSuit;
struct FurnitureItem;

class FurnitureStoreMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override;
    void DoOnResuming() override;

private:
    void ShowSuit(GameObject& row, const DecoSuit& suit);
    void ShowPiece(GameObject& slot, const DecoSuit& suit, const FurnitureItem& piece);
    void AskBuy(const FurnitureItem& piece);
    void AskFitment();
    void Refresh();
};

// How much of each suit the player has; the fullest first.
class FurnCollectionMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override;
};

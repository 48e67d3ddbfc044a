// A cat before the mirror. What the player owns for it is tried on, piece by piece or in whole sets; nothing counts before it is saved.
#pragma once
#include <map>
#include <vector>

#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/cats/CatDressLoader.h"

class DressRoomPanel : public CatHousePanel {
public:
    // The cat, else who lives in the house on show; true: it is at home there, and will show its new clothes.
    void Open(const Args& args) override;
    void Resume() override;
    bool LeavesByBackdrop() override;

private:
    enum class DrSkinTypeTag { 套装 = 0, 饰品, 服装 };
    using Dress = std::map<CatSkin, int>;                // what is worn where
    struct Entry {                                       // of the list
        const CatDressLoader::CatDecoSetInfo* set = nullptr;
        std::vector<const CatDecoItem*> pieces;          // of the set, or the only one
    };
    struct DrType {                                      // a part of the body
        const char *icon, *name;
        std::vector<CatSkin> slots;
    };
    static const std::vector<DrType>& TypesOf(bool isCat, DrSkinTypeTag tag);

    void SetTypeTag(DrSkinTypeTag tag);
    void ClickType(int type);
    void RefreshShopList();
    std::vector<Entry> Entries() const;
    void ShowEntry(GameObject& cell, const Entry& entry);
    void TryOn(const Entry& entry);
    CatSkin SlotOf(const CatDecoItem& item) const;       // the two that are no cats wear some things in the same place
    bool Wears(const Entry& entry) const;
    void Wear(Dress dress);
    void PlayDressAni();
    void Save();
    void TellSecret() const;                             // whoever wears what it likes best does

    int nowDressCatId = 0;
    bool isCat_ = true, dressEnterFromCathouse = false, changedDress = false;
    DrSkinTypeTag nowSkinTypeTag{};
    int nowSkinType = 0;                                 // of the tag's types; -1: all of them
    std::vector<Entry> nowDrList;
    Dress dr_tempDressing, dr_dressOri;                  // tried on, and saved
};

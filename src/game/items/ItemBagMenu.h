// The bag: what the player owns, in five tabs, sixteen items to a page. Gift packs are opened here; anything else tells about itself.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/ItemType.h"
#include "lib/OwnedCall.h"
#include "ui/menus/UIBase.h"

enum class ItemBagType { Material = 0, Product = 1, Cultivate = 2, Task = 3, Treasure = 4 };

// Somebody takes a thing from the bag.
struct BagOffer {
    std::string title;
    std::function<std::string(const std::string& itemId)> question;  // goes on after "是否消耗" and the thing's name
    std::function<bool(const std::string& itemId)> isTaken = [](const std::string&) { return true; };
};

class ItemBagMenu : public UIBase {
public:
    // The others choose a material. An OwnedCall<std::string> in the second place gets it, when the bag has closed.
    enum class EnterType { None = 0, GardenWishPool = 1, GuildContributePool = 2 };
    static void SetOffer(EnterType type, BagOffer offer);
    static constexpr int PageSize = 16;

    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnExiting() override { ClearNewTag(_CurMode); }
    void OnFrame() override;
    void SwitchModeTo(ItemBagType tab);
    void ChooseItem(const std::string& itemId);

private:
    void Refresh();
    void ShowTabs();
    void LoadItemsInPage(GameObject& page, int index);
    void FillCell(GameObject& cell, const std::string& itemId);
    void ClearNewTag(ItemBagType tab);
    void OpenPack(const std::string& itemId);
    void AskFor(const std::string& itemId);
    std::vector<std::string> ItemsOf(ItemBagType tab) const;
    EnterType enterType = EnterType::None;
    const BagOffer* offer_ = nullptr;              // of that type; null: the player just looks
    OwnedCall<std::string> onChosen_;
    ItemBagType _CurMode{};
    bool changed_ = false;                         // since it was shown
    std::vector<std::string> _SortedAllItems;
};

/*
 * Fills a scroll list with one card for each guest in the custom table and shows what part of them
 * the player has met. Entering the menu gathers the guests and hands LoopScroll a callback, which
 * dresses a card from the table and GuestPlayerData. The two edge lines follow the scroll position
 * frame by frame.
 */
#include "game/guests/CustomCollectionMenu.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/guests/CustomLoader.h"
#include "game/cats/CatSpine.h"
#include "game/guests/GuestPlayerData.h"
#include "game/guests/NewCustomMenu.h"
#include "ui/lists/LoopScroll.h"

namespace {
// Sets both states of each part, so a card that showed another guest before keeps nothing of it.
void ShowCard(GameObject& card, const CustomData& guest, const Owner& owner) {
    const bool met = Data<GuestPlayerData>().IsGuestUnlock(guest.customType);
    Image& icon = card.Need<Image>("Icon");
    icon.SetSprite(ResManager::GetSprite(ResType::Customer, "C" + std::to_string(guest.resID) + "_Idle_1"));
    CommonUtils::SetUnknownCat(icon, Color::Hex(0xc4a78c), met ? 0 : 1);
    card.Need("Lock").SetActive(!met);
    card.Need("New").SetActive(met && Data<GuestPlayerData>().IsGuestNew(guest.customType));
    card.Need<Text>("Name").SetText(met ? guest.name : "???");
    card.Need<Button>().interactable = met;
    card.Need<Button>().fades = false;
    card.Need<Button>().OnClick(owner, [&card, type = guest.customType] {
        SceneManager::GetInstance().PushUIPanel("NewCustomMenu", {static_cast<int>(NewCustomMenu::Collect), type});
        // The tag goes from the data and, by hand, from this card, as nothing here draws the list
        // again.
        Data<GuestPlayerData>().ClearNewTag(type);
        card.Need("New").SetActive(false);
    });
}
}  // namespace

void CustomCollectionMenu::DoOnEntering(const Args&) {
    const auto& table = Table<CustomLoader>();
    std::vector<const CustomData*> guests;
    for (const auto& [type, guest] : table.GetAllCustomData()) guests.push_back(&guest);
    // An empty table would divide by zero; otherwise the fraction is dropped, so 7 of 30 guests
    // give 23.
    const int percent = guests.empty() ? 0 : Data<GuestPlayerData>().GetUnlockCount() * 100 / table.GetCustomCount();
    Need<Text>("BG/Percent/Text").SetText("已认识 " + std::to_string(percent) + "%");
    Need<LoopScroll>("BG/ScrollView").Show(static_cast<int>(guests.size()), Showing(), [this, guests](GameObject& card, int i) {
        ShowCard(card, *guests.at(i), Showing());
    });
}
// There is more above, or below.
void CustomCollectionMenu::OnFrame() {
    const auto& view = Need<LoopScroll>("BG/ScrollView");
    // Content that fits needs no lines; halfway down, both show.
    const bool scrolls = view.content->GetRect().height > view.viewport->GetRect().height;
    Need("BG/Line_Top").SetActive(scrolls && view.Progress() > 0.02f);
    Need("BG/Line_Down").SetActive(scrolls && view.Progress() < 0.98f);
}

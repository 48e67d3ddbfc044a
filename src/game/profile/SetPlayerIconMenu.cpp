/*
 * Runs the menu with the decoration tabs and a quick choice of the burst beside them. Entering
 * reads the burst in use, opens the first tab and listens to onChanged, so that a change made in
 * either place shows in both. The quick choice only tries a burst out until Use is pressed.
 * Leaving puts the chosen one back.
 */
#include "game/profile/SetPlayerIconMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/items/ItemPlayerData.h"
#include "game/profile/PersonalDecorationPlayerData.h"
#include "game/profile/SPI_Boards.h"

namespace {
// The index is the tab number. ShowRedDots lists its flags in the same order, and effects is the
// index of TapEffect, so the three must change together.
constexpr ItemType kinds[] = {ItemType::Avatar, ItemType::AvatarFrame, ItemType::PlayerTitle, ItemType::TapEffect};  // by tab
constexpr int effects = 3;
PersonalDecorationPlayerData& Mine() { return Data<PersonalDecorationPlayerData>(); }
std::string NumberOf(const std::string& itemId) { return itemId.substr(itemId.find('_') + 1); }
}  // namespace

void SetPlayerIconMenu::InitData() {
    auto& tabs = Need<BaseTagMenu>("Content");
    tabs.InitData();
    for (int i = 0; i < tabs.TagCount(); ++i) tabs.GetTag(i)->Need<Button>().OnClick(this, [this, i] { SwitchMode(i); });
    OnTap("Content/TapEF/Next", [this] { ShowNextTapEF(); });
    // The quick choice keeps only the number, while the request needs the whole item id: "3" is
    // sent as "22_3".
    OnTap("Content/TapEF/Use", [this] { Mine().ReqSetDecoration("22_" + onShowTapEFId); });
}

void SetPlayerIconMenu::DoOnEntering(const Args&) {
    onShowTapEFId = NumberOf(Mine().GetPrefDecoId(ItemType::TapEffect));
    SetTapEFImg();
    SwitchMode(0);
    Mine().onChanged.Add(Showing(), [this] {             // here or on the page
        // The burst on display stays; only its Used and Use marks are worked out again.
        SetTapEFImg();
        auto& tabs = Need<BaseTagMenu>("Content");
        if (tabs.CurrentShowType() == effects) dynamic_cast<SPI_BaseBoard&>(tabs.OnShowBoard()).Refresh();
    });
}
void SetPlayerIconMenu::DoOnExiting() {
    // Comes before the tabs are closed, because ClearNew asks them which tab is open.
    ClearNew();
    Need<BaseTagMenu>("Content").DoOnExiting();
    Mine().EnableTapEffect();                            // a preview ends here
}

// --- tabs ---

void SetPlayerIconMenu::SwitchMode(int tab) {
    auto& tabs = Need<BaseTagMenu>("Content");
    if (tab == tabs.CurrentShowType()) return;
    // Needs the old tab, so it runs before tabs.SwitchMode. The dots are drawn after it and no
    // longer count what was new there.
    ClearNew();
    ShowRedDots();
    tabs.SwitchMode(tab);
}
void SetPlayerIconMenu::ClearNew() {
    const int tab = Need<BaseTagMenu>("Content").CurrentShowType();
    // A negative number means that no tab is open yet, and there is nothing to clear.
    if (tab >= 0) Data<ItemPlayerData>().ClearNewTag(kinds[tab]);
    Data<ItemPlayerData>().CheckUserProfileRD();
}
void SetPlayerIconMenu::ShowRedDots() {
    const auto& bag = Data<ItemPlayerData>();
    const bool news[] = {bag.IsAvatarHasNewGet(), bag.IsAvatarFrameHasNewGet(), bag.IsPlayerTitleHasNewGet(), bag.IsTapEffictHasNewGet()};
    for (int i = 0; i < static_cast<int>(std::size(news)); ++i) Need<BaseTagMenu>("Content").GetTag(i)->Need("RD").SetActive(news[i]);
}

// --- the quick choice of a burst ---

void SetPlayerIconMenu::SetTapEFImg() {
    const bool used = Mine().IsDecoOnUsed(ItemType::TapEffect, onShowTapEFId);
    Need<Image>("Content/TapEF/Icon").SetSprite(ResManager::GetSprite(ResType::Item_AdvBonus, "22_" + onShowTapEFId));
    Need("Content/TapEF/Used").SetActive(used);
    Need("Content/TapEF/Use").SetActive(!used);
}
void SetPlayerIconMenu::ShowNextTapEF() {
    const std::vector<std::string> owned = Data<ItemPlayerData>().GetPerfDecoList(ItemType::TapEffect);
    if (owned.empty()) return;
    const auto shown = std::ranges::find(owned, "22_" + onShowTapEFId);
    // Goes round the owned ones: with 22_3 and 22_5, "3" leads to "5" and "5" back to "3". If the
    // one on display is not owned, the first is taken.
    onShowTapEFId = NumberOf(shown == owned.end() || shown + 1 == owned.end() ? owned.front() : shown[1]);
    Mine().EnableTapEffect(onShowTapEFId);               // the next touch anywhere tries it
    SetTapEFImg();
}

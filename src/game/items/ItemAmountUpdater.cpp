/*
 * Keeps one item's icon and count on screen in step with the bag. Enabling draws the icon,
 * subscribes to the item and currency events and paints the number; each event then reads the
 * amount again, so no count is stored here.
 */
#include "game/items/ItemAmountUpdater.h"

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Text.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/MyButton.h"

void ItemAmountUpdater::Fields(FieldVisitor& field) {
    field("itemId", itemId);
    field("icon", icon);
    field("tmp", tmp);
}

void ItemAmountUpdater::OnEnable() {
    if (!FindTable<AdvBonusLoader>()) return;  // nobody plays yet
    if (icon) icon->SetSprite(ItemPictures::GetAdvBonusSpriteById(itemId));
    // Enabling can run again through ChangeItemId, so the owner of the registrations is renewed
    // before they are made anew.
    shown_.Renew();
    for (const int event : {ClientMessageConst::itemModifySuccess, ClientMessageConst::currencyModifySuccess})
        QEventSystem::GetInstance().Register(event, shown_, [this](int, const Json&) { Refresh(); });
    if (Button* button = Get<Button>()) button->OnClick(this, [this] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Box_ItemInfo, {itemId}); });
    Refresh();
}

void ItemAmountUpdater::ChangeItemId(const std::string& id) {
    itemId = id;
    // While the object is inactive only the id is stored; the next OnEnable picks it up.
    if (Object().ActiveInHierarchy()) OnEnable();
}

void ItemAmountUpdater::Refresh() {
    const int amount = Data<ItemPlayerData>().GetItemAmount(itemId);
    (tmp ? *tmp : Need<Text>("Text")).SetText(MyStringUtil::MoneyToText(amount));
}

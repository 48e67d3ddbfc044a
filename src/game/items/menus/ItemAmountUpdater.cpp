/*
 * Keeps a label equal to the amount of one item that the player owns. Enabling it sets the
 * picture, listens for item and currency changes, and shows the amount at once; each later event
 * goes through Refresh, which counts up or down to the new amount. Disabling ends both the
 * listening and the counting.
 */
#include "game/items/menus/ItemAmountUpdater.h"

#include <cmath>
#include <utility>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Text.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "ui/animation/CommonAnimation.h"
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
    // ChangeItemId runs this again without a disable in between.
    shown_.Renew();
    for (const int event : {ClientMessageConst::itemModifySuccess, ClientMessageConst::currencyModifySuccess})
        QEventSystem::GetInstance().Register(event, shown_, [this](int, const Json&) { Refresh(true); });
    if (Button* button = Get<Button>()) button->OnClick(this, [this] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Box_ItemInfo, {itemId}); });
    Refresh(false);
}

void ItemAmountUpdater::ChangeItemId(const std::string& id) {
    itemId = id;
    // While hidden only the id is kept; the next OnEnable applies it.
    if (Object().ActiveInHierarchy()) OnEnable();
}

// A gain or a price is seen to arrive.
void ItemAmountUpdater::Refresh(bool counts) {
    constexpr float seconds = 0.4f;
    Text& label = tmp ? *tmp : Need<Text>("Text");
    const auto show = [&label](float amount) { label.SetText(MyStringUtil::MoneyToText(std::llround(amount))); };
    // amount_ holds the target from here on, even while the label still counts. Going from 10 to
    // 15 and then to 18, the second count starts at 15.
    const int before = std::exchange(amount_, Data<ItemPlayerData>().GetItemAmount(itemId));
    // Another event with the same amount must not cut short the count that is already heading
    // there.
    if (before == amount_ && counting_.Active()) return;
    counting_.Kill();
    if (!counts || before == amount_) return show(static_cast<float>(amount_));
    counting_ = Sequence(this);
    counting_.Append(Tween::Value(this, static_cast<float>(before), static_cast<float>(amount_), seconds, show));
    if (icon) CommonAnimation::DoJumpAni(icon->Object());
}

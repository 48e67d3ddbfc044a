/*
 * Turns a set of elements transparent and back at each press, along with the button's own image.
 */
#include "ui/menus/UIHider.h"

#include "ui/widgets/MyButton.h"
#include "ui/widgets/UITools.h"

void UIHider::Fields(FieldVisitor& field) {
    field("UIList", UIList);
    field("button", button);
}

void UIHider::OnCreate() {
    if (!button) button = Get<Button>();
    // Last resort, so that the handler below has a button in any case.
    if (!button) button = &Object().Add<MyButton>();
    button->OnClick(this, [this] { OnHideUI(); });
}

void UIHider::OnHideUI() {
    hide = !hide;
    // Transparent rather than inactive: an inactive button could not be pressed to bring the rest
    // back.
    const float alpha = hide ? 0.0f : 1.0f;
    for (const Ref<GameObject>& element : UIList)
        if (element) CommonUtils::SetCanvasFade(*element, alpha);
    if (Image* image = button->Get<Image>()) image->color = Color().WithAlpha(alpha);
}

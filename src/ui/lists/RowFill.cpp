/*
 * Hands one row to the screen's call, after taking back what the same owner had listened to on the
 * row's controls, so that a reused row does not answer for its earlier entry as well.
 */
#include "ui/lists/RowFill.h"

#include "lib/Log.h"
#include "ui/widgets/MyButton.h"
#include "ui/widgets/ObjectPool.h"

namespace {
template <class T, class... Signals>
void Forget(GameObject& row, const Owner& owner, Signals T::*... signals) {
    for (T* control : row.GetInChildren<T>()) ((control->*signals).Remove(owner), ...);
}
}  // namespace

void RowFill::Set(const Owner& owner, Call call) {
    owner_ = owner;
    call_ = std::move(call);
}

void RowFill::operator()(GameObject& row, int index) const {
    BeginUse(row);
    // call_ is tested first: until Set has run, owner_ holds nothing to ask.
    if (!call_ || !owner_->Alive()) return;
    Forget(row, *owner_, &Button::onClick);
    Forget(row, *owner_, &MyButton::onLongClick, &MyButton::onLongUp, &MyButton::onMyClick);
    Forget(row, *owner_, &Toggle::onChange);
    Forget(row, *owner_, &Slider::onChange);
    Forget(row, *owner_, &InputField::onChange, &InputField::onSubmit);
    Guard([&] { return row.Path() + ", entry " + std::to_string(index); }, [&] { call_(row, index); });
}

/*
 * Slides a bar with its picture in and out at the edge and switches it between an undone and a
 * done look. Init sets it up for a new wish and folds it after a moment, SetCount feeds it, and
 * SetDone celebrates. Click makes each of these moves; shown_ flips at once there, so it tells
 * where the bar is heading, not where it is.
 */
#include "game/tasks/TaskHints.h"

#include "core/GameManager.h"
#include "engine/Controls.h"
#include "engine/Graphic.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"

namespace {
constexpr float away = -208, peeping = -137, slide = 0.4f, settle = 0.15f, firstLook = 1.5f;
}

void TaskHints::Fields(FieldVisitor& field) {
    field("itemId", itemId);
    field("need", need);
    field("Done", Done);
    field("Undone", Undone);
}
void TaskHints::OnCreate() {
    Need<Button>("Bar").OnClick(this, [this] { Click(); });
    Need<Image>("Bar").SetSprite(Undone);
    Need("Bar/Hide").SetActive(false);
}
GameObject& TaskHints::Label() const { return Need(isDone_ ? "Bar/DoneText" : "Bar/Text"); }
void TaskHints::Say(int left) { Need<Text>("Bar/Text").SetText("收集 " + std::to_string(left) + " 个" + Table<AdvBonusLoader>().GetAdvBItemName(itemId)); }
void TaskHints::ShowContent(bool show) {
    Need("Bar/Hide").SetActive(!show);
    Label().SetActive(show);
    Need("ImageWithBold").SetActive(show);
}

void TaskHints::Init() {
    if (isDone_) SetUnDone();
    Need<Image>("ImageWithBold").SetSprite(ItemPictures::GetAdvBonusSpriteById(itemId));
    Say(need);
    if (!shown_) Click();
    // A timer left from an earlier Init would fold the new wish too soon.
    firstLook_.Kill();
    firstLook_ = Sequence(this).Wait(firstLook).AppendCall([this] { if (shown_) Click(); });
}
void TaskHints::SetCount(int count) {
    // With a need of 5, a count of 3 writes 2 and a count of 5 calls SetDone; 6 is ignored, and so
    // are all counts after that until SetUnDone.
    if (count > need || isDone_) return;
    count == need ? SetDone() : Say(need - count);
}

void TaskHints::Click() {
    GameObject &bar = Need("Bar"), &picture = Need("ImageWithBold");
    shown_ = !shown_;
    // A second tap may come in the middle of a slide; the old movement must not pull against the
    // new one.
    Tweens::Kill(bar);
    Tweens::Kill(picture);
    if (!shown_) {
        Sequence(&picture).Append(Tween::MoveX(picture, away, slide));
        // The content is swapped at -208, the far end, before the bar comes back to -137 as a
        // stub.
        Sequence(&bar).Append(Tween::MoveX(bar, away, slide)).AppendCall([this] { ShowContent(false); }).Append(Tween::MoveX(bar, peeping, settle));
    } else {
        Sequence(&bar).Append(Tween::MoveX(bar, away, settle)).AppendCall([this, &picture] {
            ShowContent(true);
            Sequence(&picture).Append(Tween::MoveX(picture, 0, slide));
        }).Append(Tween::MoveX(bar, 0, slide));
    }
}

// It comes out, is glad, and goes again.
void TaskHints::SetDone() {
    if (isDone_) return;
    // Label picks its node by isDone_, so the old text has to be hidden before the flag changes.
    Label().SetActive(false);
    isDone_ = true;
    GameObject& bar = Need("Bar");
    bar.Need<Image>().SetSprite(Done);
    if (!shown_) Click();
    else Label().SetActive(true);
    constexpr float beat = 0.4f;
    Sequence glad(this);
    // Unfolding takes 0.15 + 0.4 = 0.55 seconds; the pulse of four beats of 0.2 waits for it.
    glad.Wait(shown_ ? slide + settle : 0);
    for (const float size : {1.2f, 1.0f, 1.2f, 1.0f}) glad.Append(Tween::Scale(bar, size, beat / 2));
    glad.OnComplete([this] { if (shown_) Click(); });
}
void TaskHints::SetUnDone() {
    Label().SetActive(false);
    isDone_ = false;
    Need<Image>("Bar").SetSprite(Undone);
    Label().SetActive(shown_);
}

/*
 * Asks one question at a time, held as an options object. ShowView stores it and SetBtnType shows
 * a button for each callback that is set. Press is where a choice ends up: it checks that the
 * question still stands, closes the box if wanted, and then runs the action. OnFrame closes a
 * question that time has answered.
 */
#include "ui/popups/CommonMSGBox.h"

#include "engine/Controls.h"
#include "engine/Time.h"
#include "ui/popups/BugView.h"
#include "ui/widgets/UITools.h"

// The buttons are bound once, to members of the options and not to callbacks, so a press finds
// whatever the box holds at that moment. The layouts must be named ButtonType_0, ButtonType_1 and
// so on without a gap, and from the second on each needs a BtnReport.
void CommonMSGBox::InitData() {
    GameObject& layouts = Need("ButtonTypeList");
    for (int i = 0; i < layouts.ChildCount(); ++i) {
        GameObject& layout = layouts.Need("ButtonType_" + std::to_string(i));
        btnTypeList.push_back(&layout);
        layout.Need<Button>("BtnDone").OnClick(this, [this] { Press(&BaseCommonMSGType::successCall); });
        layout.Need<Button>("BtnCancle").OnClick(this, [this] { Press(&BaseCommonMSGType::cancleCall); });
        // The report goes out at once, and reportCall has its turn when the player closes the
        // report page; until then the box stays as it is.
        if (i > 0) layout.Need<Button>("BtnReport").OnClick(this, [this] { Need<BugView>("BugView").QuickUp([this] { Press(&BaseCommonMSGType::reportCall); }, "2"); });
    }
    Need<BugView>("BugView").InitData();
    for (const char* area : {"BG", "Tap"}) Need<Button>(area).OnClick(this, [this] {
        // The second tap of a double tap that opened the box would otherwise land on the
        // background and close it.
        if (Time::SinceStart() - shownAt_ >= Pointer::DoubleTap) Press(&BaseCommonMSGType::bgCall);
    });
    SetActive(false);
}

void CommonMSGBox::ShowView(const std::string& title, const std::string& content, const BaseCommonMSGType& options) {
    DoOnShow();
    SetActive(true);
    Pointer::Renewed(Object());  // one question may follow another, with its buttons in the same places
    shownAt_ = Time::SinceStart();
    Need("BugView").SetActive(false);  // it belongs to the message before
    Need<Text>("Board/Title").SetText(title);
    CommonUtils::SetScrollText(Need<ScrollView>("Board/ContentView"), content);
    // Must come before SetBtnType, which reads texts and callbacks from here.
    nowShowCommonMSGType = options;
    SetBtnType();
}

void CommonMSGBox::HideView() {
    DoOnHide();
    SetActive(false);
    nowShowCommonMSGType = BaseCommonMSGType(this);  // with whatever the question held
}

void CommonMSGBox::SetBtnType() {
    const auto wanted = static_cast<std::size_t>(nowShowCommonMSGType.msgBtnType);
    for (std::size_t i = 0; i < btnTypeList.size(); ++i) btnTypeList[i]->SetActive(i == wanted);
    // MSGBtnType is the index of the layout: Center is 1, so ButtonType_1 shows and ButtonType_0
    // stays hidden.
    GameObject& layout = *btnTypeList.at(wanted < btnTypeList.size() ? wanted : 0);
    layout.Need<Text>("BtnDone/Text").SetText(nowShowCommonMSGType.yes);
    layout.Need<Text>("BtnCancle/Text").SetText(nowShowCommonMSGType.no);
    layout.Need("BtnDone").SetActive(nowShowCommonMSGType.successCall != nullptr);
    layout.Need("BtnCancle").SetActive(nowShowCommonMSGType.cancleCall != nullptr);
    if (GameObject* report = layout.Find("BtnReport")) report->SetActive(nowShowCommonMSGType.reportCall != nullptr);
    Need<Button>("BG").interactable = nowShowCommonMSGType.bgCall != nullptr;
    // With a bgCall neither button gets the flag. Without one BtnCancle has it, and BtnDone too
    // when there is no cancleCall, as BtnCancle is hidden then.
    layout.Need<Button>("BtnCancle").back = !nowShowCommonMSGType.bgCall;  // beside it lies what changes nothing
    layout.Need<Button>("BtnDone").back = !nowShowCommonMSGType.bgCall && !nowShowCommonMSGType.cancleCall;  // the only way on
    const auto& type = nowShowCommonMSGType;
    Need("Tap").SetActive(type.bgCall && !type.successCall && !type.cancleCall && !type.reportCall);  // a box without buttons
    for (const char* part : {"CatHead", "Board/Paws"}) Need(part).SetActive(nowShowCommonMSGType.useCatHead);
}

void CommonMSGBox::OnFrame() {
    // The owner is asked first, since stillTrue may use what belongs to it. With the owner gone
    // the box stays until a press, which then runs no action.
    if (nowShowCommonMSGType.stillTrue && nowShowCommonMSGType.owner.Alive() && !nowShowCommonMSGType.stillTrue()) HideView();
}

// It closes first: an action that opens another window sees the menu below resumed.
void CommonMSGBox::Press(std::function<void()> BaseCommonMSGType::*action) {
    // A copy, because HideView replaces the stored options and the action may show a new question;
    // either would destroy the function in use.
    const BaseCommonMSGType pressed = nowShowCommonMSGType;
    // A question that no longer holds closes here without its action, whichever button was pressed
    // and even when autoClose is off.
    if (pressed.stillTrue && pressed.owner.Alive() && !pressed.stillTrue()) return HideView();
    if (pressed.autoClose) HideView();
    // An empty callback or a dead owner makes the press a mere closing.
    if (pressed.*action && pressed.owner.Alive()) (pressed.*action)();
}

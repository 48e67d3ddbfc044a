/*
 * Asks the player for a name, typed or proposed, and hands it on once it passes. InitData ties the
 * buttons to the field, and OnFrame swaps the proposal out and in as the field gains and loses the
 * focus. ClickDoneBtn sorts the outcomes: an unchanged name goes straight to Rejoice, an objection
 * from WhyNot becomes a tip, and the rest goes through the text check to Rename.
 */
#include "game/texts/NamingMenu.h"

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Pointer.h"
#include "engine/Tween.h"
#include "game/texts/TextCheckApi.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/StoryHooks.h"
#include "ui/popups/UINewsBox.h"

namespace {
constexpr const char *field = "Content/Board/InputField", *doneBtn = "Content/Board/BtnList/DoneBtn", *cat = "Content/CatSpine";
constexpr const char* randomBtn = "Content/Board/BtnList/RandomBtn";
}  // namespace

void NamingMenu::InitData() {
    OnTap(doneBtn, [this] { ClickDoneBtn(); });
    OnTap("Content/Board/BtnList/CancleBtn", [this] {
        // Without this OnFrame would put the dropped proposal back as soon as the empty field is
        // left.
        proposal_.clear();
        Need<InputField>(field).SetText("");
        Need<InputField>(field).Focus();
    });
    Need<Button>(randomBtn).OnClick(this, [this] { Propose(); });
    Need<InputField>(field).onChange.Add(this, [this](const std::string& name) { Need<Button>(doneBtn).interactable = !name.empty(); });
}

void NamingMenu::DoOnEntering(const Args&) {
    Need("Content/Board/QuitBtn").SetActive(!storyHooks.isPlaying());
    proposal_.clear();
    Need<InputField>(field).SetText(Current());
    Need<Button>(doneBtn).interactable = !Current().empty();
    SkeletonGraphic& glad = Need<SkeletonGraphic>(cat);
    glad.Play(0, "Start", false);
    glad.Queue(0, "Idle_1", true);
}

void NamingMenu::Propose() {
    CommonAnimation::DoQuickJumpAni(Need(randomBtn));
    InputField& name = Need<InputField>(field);
    name.Leave();
    // Draws until the name differs from the one in the field, so that a tap shows a change.
    // Proposal must therefore have more than one name to give.
    do proposal_ = Proposal();
    while (proposal_ == name.GetText());
    name.SetText(proposal_);
}
void NamingMenu::OnFrame() {
    InputField& name = Need<InputField>(field);
    const bool isTyping = InputField::Focused() == &name;
    if (!isTyping && Pointer::Held()) return;  // a button that woke up below the finger would take the old name
    // Acts on a change of focus alone. A change during a press isn't recorded above, so it is
    // dealt with in the first frame after the release.
    if (isTyping == std::exchange(isTyping_, isTyping)) return;
    // An untouched proposal makes room for typing and returns if nothing was typed; a name of the
    // player's own stays in both cases.
    if (isTyping && name.GetText() == proposal_) name.SetText("");
    else if (!isTyping && name.GetText().empty()) name.SetText(proposal_);
}

void NamingMenu::ClickDoneBtn() {
    const std::string name = Need<InputField>(field).GetText();
    // An empty field isn't sent: it gets the last proposal, and the player has to confirm again.
    if (name.empty()) return Need<InputField>(field).SetText(proposal_);
    if (name == Current()) return Rejoice();  // it costs nothing, and a story that was interrupted goes on
    if (const char* why = WhyNot()) {
        Need<InputField>(field).SetText(Current());  // which is free: a story can go on with it
        return SceneManager::ShowCommonLineTip(why);
    }
    TextCheckApi::TextCheck_Async(name, [&] { Rename(name); }, [this](TextCheckApi::RequestCall) { PopUp<UINewsBox>().DoShow(Unfit()); });
}

void NamingMenu::Rejoice() {
    SkeletonGraphic& glad = Need<SkeletonGraphic>(cat);
    glad.Play(0, "Success", false);
    // Leaving waits for the length of "Success", so the cat finishes before the screen goes and
    // the tutorial moves on.
    Sequence(Showing()).Wait(glad.Length("Success")).AppendCall([this, work = Work()] {
        DoExit_WithAction([] { QEventSystem::GetInstance().Send(ClientMessageConst::GoNextTutorial, Json::object()); });
    });
}

/*
 * Lets the player type, clear or draw a name for the hotel and saves it. The done button is there
 * only while the field holds text. A changed name is handed to the text check first, and DoChange
 * passes it to RenameHotel; an unchanged one skips both. Rejoice is the common end: it plays the
 * cat's animation, leaves and sends GoNextTutorial, while a rejected name keeps the menu open.
 */
#include "game/hotel/SetNameMenu.h"

#include <array>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "engine/Tween.h"
#include "game/hotel/RoomsData.h"
#include "game/story/NewStoryManager.h"
#include "game/texts/TextCheckApi.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/popups/UINewsBox.h"

namespace {
constexpr std::array firstStrings{"五星级", "海景的", "连锁的", "百年的"}, secondStrings{"度假", "精品", "温泉", "豪华"};
constexpr const char *field = "Content/Board/InputField", *doneBtn = "Content/Board/BtnList/DoneBtn", *cat = "Content/CatSpine";

// The upper bound of the draw has to match the 4 words of each array.
const char* Any(const std::array<const char*, 4>& words) { return words[static_cast<std::size_t>(Random::Range(0, 4))]; }
}  // namespace

void SetNameMenu::InitData() {
    OnTap(doneBtn, [this] { ClickDoneBtn(); });
    OnTap("Content/Board/BtnList/CancleBtn", [this] {
        Need<InputField>(field).SetText("");
        Need<InputField>(field).Focus();
    });
    Need<Button>("Content/Board/BtnList/RandomBtn").OnClick(this, [this] { ClickRandomBtn(); });
    Need<InputField>(field).onChange.Add(this, [this](const std::string& name) { Need(doneBtn).SetActive(!name.empty()); });
}

void SetNameMenu::DoOnEntering(const Args& args) {
    const auto* stories = GameManager::GetInstance().GetBaseManager<NewStoryManager>(BaseManagerKind::NewStory);
    // Hidden while a story is playing; a null story manager counts as no story.
    Need("Content/Board/QuitBtn").SetActive(!stories || !stories->isPlayingStory);
    Need<InputField>(field).SetText(Data<RoomsData>().HotelName);
    Need(doneBtn).SetActive(!Data<RoomsData>().HotelName.empty());
    if (args.empty() && Data<RoomsData>().HotelName.empty()) ClickRandomBtn();
    SkeletonGraphic& glad = Need<SkeletonGraphic>(cat);
    glad.Play(0, "Start", false);
    glad.Queue(0, "Idle_1", true);
}

void SetNameMenu::ClickRandomBtn() {
    CommonAnimation::DoQuickJumpAni(Need("Content/Board/BtnList/RandomBtn"));
    InputField& name = Need<InputField>(field);
    std::string proposal;
    // Draws until the proposal differs from the field's text, so a tap always changes the name.
    // With 4 x 4 = 16 different pairs there is always another one to find.
    do proposal = std::string(Any(firstStrings)) + Any(secondStrings);
    while (proposal == name.GetText());
    name.SetText(proposal);
}

void SetNameMenu::ClickDoneBtn() {
    const std::string name = Need<InputField>(field).GetText();
    if (name.empty()) return;
    if (name == Data<RoomsData>().HotelName) return Rejoice();  // it costs nothing, and a story that was interrupted goes on
    TextCheckApi::TextCheck_Async(name, [this, &name] { DoChange(name); }, [](TextCheckApi::RequestCall) {
        PopUp<UINewsBox>().DoShow("你的名称不符合规则\n请修改再试");
    });
}

void SetNameMenu::DoChange(const std::string& name) {
    // Both callbacks hold a copy, so the hold outlives this method and lasts until they are
    // released.
    const Lock::Hold work = Work();
    Data<RoomsData>().RenameHotel(name, Showing(), [this, work](const Json&) { Rejoice(); },
                        [this, work](const Json&) {
        PopUp<UINewsBox>().DoShow("你的名称不符合规则,请修改再试");
        if (const std::string& kept = Data<RoomsData>().HotelName; !kept.empty()) Need<InputField>(field).SetText(kept);  // which is free: a story can go on with it
    });
}

void SetNameMenu::Rejoice() {
    SkeletonGraphic& glad = Need<SkeletonGraphic>(cat);
    glad.Play(0, "Success", false);
    // The callback keeps its own hold through the whole animation, and the exit starts only when
    // "Success" has played to its end.
    Sequence(Showing()).Wait(glad.Length("Success")).AppendCall([this, work = Work()] {
        DoExit_WithAction([] { QEventSystem::GetInstance().Send(ClientMessageConst::GoNextTutorial, Json::object()); });
    });
}

/*
 * Names the hotel through the flow of NamingMenu, supplying the current name, a proposal and the
 * request that renames it. Success leads to Rejoice; a refusal brings a message and puts the
 * current name, if there is one, back into the field.
 */
#include "game/hotel/menus/SetNameMenu.h"

#include <array>

#include "core/GameManager.h"
#include "engine/Controls.h"
#include "engine/Random.h"
#include "game/building/RoomsData.h"
#include "ui/popups/UINewsBox.h"

namespace {
constexpr std::array firstStrings{"五星级", "海景的", "连锁的", "百年的"}, secondStrings{"度假", "精品", "温泉", "豪华"};
}  // namespace

void SetNameMenu::DoOnEntering(const Args& args) {
    NamingMenu::DoOnEntering(args);
    if (args.empty() && Current().empty()) Propose();
}

std::string SetNameMenu::Current() const { return Data<RoomsData>().HotelName; }
// One word from each list, such as 海景的 and 温泉 for 海景的温泉; four by four give 16 names.
std::string SetNameMenu::Proposal() const { return std::string(Random::Any(firstStrings)) + Random::Any(secondStrings); }

void SetNameMenu::Rename(const std::string& name) {
    const Lock::Hold work = Work();
    Data<RoomsData>().RenameHotel(name, Showing(), [this, work](const Json&) { Rejoice(); },
                                   [this, work](const Json&) {
        PopUp<UINewsBox>().DoShow("你的名称不符合规则,请修改再试");
        if (!Current().empty()) Need<InputField>("Content/Board/InputField").SetText(Current());  // which is free: a story can go on with it
    });
}

// What every settings page offers: the volumes, a row of services, leaving the game, deleting the account.
#pragma once
#include "lib/Life.h"
#include "ui/menus/CommonMenu.h"

class Slider;

namespace AccountServices {
enum class Service { BugReport, ProblemReport, Help, CustomerService, ChatGroup, Forum };
void Open(Service service, const Owner& owner);
void BindVolumes(Slider& music, Slider& effects, const Owner& owner);  // as they are now, and from now on
void AskToQuit(const Owner& owner);                  // the next start asks who plays
void AskToDelete(const Owner& owner);                // twice
}  // namespace AccountServices

// The help text.
class HelpView : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Setting/HelpView"};
    void InitData() override;
    void DoShow(const std::string& text);
};
